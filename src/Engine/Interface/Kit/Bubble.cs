/*
 * Each paint lays three layers in a fixed order: the tail's darker edge, the sheet from
 * `KitPainting.Paper`, then the tail's face, which covers the seam where the two overlap. Y grows
 * upwards, so negative moves go down. The optional name tag is a child that paints itself, and
 * `SpeakerIsRight` places both it and the side tail.
 */
using System.Numerics;
using Vantor.Engine.Interface.Painting;

namespace Vantor.Engine.Interface;

/// <summary>What somebody says: paper with a tail towards the speaker, whose name is on its upper edge.</summary>
public class Bubble : Column, ISurface
{
    const float Radius = 32,
        TailHeight = 64,
        TailWidth = 80;
    readonly NameTag? tag;

    public Bubble(string speaker = "", float gap = 18)
        : base(gap)
    {
        TakesPointer = true;
        Padding = new Edges(48, speaker == "" ? 36 : 52, 48, 40);
        if (speaker != "")
            Children.Add(tag = new NameTag(speaker));
        // Set after the tag exists, because the setter is what gives the tag its place; earlier it
        // would find null and leave the tag unplaced.
        SpeakerIsRight = false;
    }

    public bool SpeakerIsRight
    {
        get;
        set
        {
            field = value;
            if (tag != null)
                tag.At = (value ? Place.TopRight(36, -30) : Place.TopLeft(36, -30));
        }
    }

    /// <summary>The tail hangs from the lower edge.</summary>
    public bool SpeakerIsBelow { get; set; }

    /// <summary>Where the tail stands, 0..1 from the lower edge, or from the left one when the speaker is below.</summary>
    public float TailAt { get; set; } = .55f;

    Colour ISurface.Ink => Palette.Ink;
    Colour ISurface.NoteInk => Palette.InkNote;
    Colour ISurface.InkShadow => Colour.Clear;

    protected override void Paint(Painter painter, Area area)
    {
        if (SpeakerIsBelow)
        {
            // The tail is turned by 270 degrees, so its width of 80 runs downwards: from 76 below
            // the edge to 4 inside the sheet.
            var hanging = Area.Around(
                new(area.Left + area.Width * TailAt, area.Bottom - TailWidth / 2 + 4),
                new Vector2(TailWidth, TailHeight)
            );
            painter.DrawTurned(Shapes.Tail, hanging.Moved(0, -6), Palette.CreamEdge, 270);
            painter.Paper(area, Radius);
            painter.DrawTurned(Shapes.Tail, hanging.Moved(0, 4), Palette.Paper.Bottom, 270);
            return;
        }
        // Keeps the tail off the rounded corners. At height 300 the centre stays within 64..236
        // above the bottom, and .55 gives 165. Below height 128 the upper limit would fall under
        // the lower one and `Math.Clamp` would throw, hence the `Max`.
        var y = Math.Clamp(
            area.Bottom + area.Height * TailAt,
            area.Bottom + Radius + TailHeight / 2,
            MathF.Max(area.Bottom + Radius + TailHeight / 2, area.Top - Radius - TailHeight / 2)
        );
        var tail = new Area(SpeakerIsRight ? area.Right - 4 : area.Left - TailWidth + 4, y - TailHeight / 2, TailWidth, TailHeight);
        // The drop of 6 matches the edge that `Paper` shows under its sheet, so both look equally
        // thick.
        painter.Draw(Shapes.Tail, tail.Moved(0, -6), Palette.CreamEdge, SpeakerIsRight);
        painter.Paper(area, Radius);
        painter.Draw(Shapes.Tail, tail, Palette.Cream, SpeakerIsRight);
    }

    sealed class NameTag : Row, ISurface
    {
        public NameTag(string name)
            : base(0)
        {
            Padding = (44, 5);
            Children.Add(new Text(name, 42));
        }

        Colour ISurface.Ink => Face.Blue.Ink;
        Colour ISurface.NoteInk => Face.Blue.Ink;
        Colour ISurface.InkShadow => Face.Blue.Lip.WithAlpha(.75f);

        protected override void Paint(Painter painter, Area area)
        {
            painter.DropShadow(area, area.Height / 2, large: false);
            painter.Fill(area, area.Height / 2, Face.Blue.Colours);
        }
    }
}
