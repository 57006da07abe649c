/*
 * Draws a dark band with a thin light line on its upper edge and lays two children on it: the
 * running ticker and, over its left end, a tab with the heading. The ticker is public so that
 * others can give it messages.
 */
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;

namespace Halvik;

/// <summary>The dark band along the bottom of the screen that carries the ticker.</summary>
public sealed class NewsStrip : Graphic
{
    public const float StripHeight = 68;
    const float TabWidth = 216,
        TabPoint = 26;

    public NewsStrip()
    {
        (At, Height, TakesPointer) = (Place.FillBottom(), StripHeight, true);
        // The ticker begins at 216 - 26 = 190, under the tab's point, so labels slip out of sight
        // behind it. The tab must therefore be added after the ticker.
        Children.Add(
            Ticker = new Ticker
            {
                At = Place.Fill(new Edges(TabWidth - TabPoint, 0, 0, 0)),
                Speed = 150,
                Padding = 34,
                Components = { new Mask() },
            }
        );
        Children.Add(new Tab { At = Place.FillLeft(), Width = TabWidth });
    }

    public Ticker Ticker { get; }

    protected override void Paint(Painter painter, Area area)
    {
        painter.Fill(area, 0, Palette.Night.WithAlpha(.94f));
        // Starts one unit above the band, so the line of 3 straddles its edge.
        painter.Fill(new Area(area.Left, area.Top - 1, area.Width, 3), 0, Palette.Glass.WithAlpha(.38f));
    }

    sealed class Tab : Graphic
    {
        static readonly Sprite Shape = "shapes/news-tab";

        public Tab() => Children.Add(new Text("NEWS", 36) { At = Place.Center(-8), ShadowColour = Face.Orange.Lip });

        protected override void Paint(Painter painter, Area area) => painter.Draw(Shape, area, Face.Orange.Colours);
    }
}
