/*
 * Shows a picture cropped to the widget's own area: the background colour is painted first, the
 * masked picture lies over it, and the frame comes last to cover the edges.
 */
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;

namespace Halvik;

/// <summary>The middle band of a place's picture, in a frame of paper that rounds its corners.</summary>
public sealed class PlacePhoto : Graphic
{
    readonly Picture picture;

    public PlacePhoto(float width)
    {
        // Shifted off the centre by a 21st of the width, about 22 for a photo 472 wide.
        picture = new() { At = Place.Center(0, -width / 21), Width = width };
        Children.Add([
            new Column
            {
                At = Place.Fill(),
                Components = { new Mask() },
                Children = { picture },
            },
            new Frame { At = Place.Fill() },
        ]);
    }

    public Sprite? Sprite
    {
        set => picture.Sprite = value;
    }

    protected override void Paint(Painter painter, Area area) => painter.Fill(area, 0, Palette.PictureCell);

    sealed class Frame : Graphic
    {
        protected override void Paint(Painter painter, Area area)
        {
            // Growing the area by 9 and the radius from 20 to 29 keeps the corners of both rings
            // concentric.
            painter.Ring(area.Shrunk(-9), 29, 10, Palette.Paper.Top);
            painter.Ring(area, 20, 3, Palette.CreamEdge);
        }
    }
}
