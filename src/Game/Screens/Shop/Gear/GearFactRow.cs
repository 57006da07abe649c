/*
 * Draws one gear quality as a label and five rounded parts. Show stores the new value and the part
 * of it that the player already has, and Paint turns both into fills from left to right.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;

namespace Halvik;

/// <summary>A quality as a bar of five parts; what a purchase would add to it is green.</summary>
public sealed class GearFactRow : Row, IReadable
{
    const int Parts = 5;
    const float LabelWidth = 124,
        PartGap = 8,
        PartHeight = 16;

    readonly Text label = new("", 28)
    {
        Width = LabelWidth,
        Align = TextAlign.Left,
        Wrap = false,
    };
    float had,
        value;

    string IReadable.Reading => $"bar from {had:0.##} to {value:0.##}";

    public GearFactRow(float width)
        : base(0)
    {
        (Size, Pack) = (new(width, 32), Align.Start);
        Children.Add(label);
    }

    /// <summary>
    /// Capping `had` at the new value means that a loss is not drawn: .5 after .7 gives .5 and no
    /// green. Without earlier gear `had` equals the value, so the bar is plain orange.
    /// </summary>
    public void Show(GearFact fact, GearFact? before = null) =>
        (label.Value, value, had) = (fact.Name, fact.Value, MathF.Min(fact.Value, before?.Value ?? 1));

    protected override void Paint(Painter painter, Area area)
    {
        var length = (area.Width - LabelWidth - PartGap * (Parts - 1)) / Parts;
        for (var i = 0; i < Parts; i++)
        {
            var part = new Area(area.Left + LabelWidth + i * (length + PartGap), area.Center.Y - PartHeight / 2, length, PartHeight);
            painter.Fill(part, PartHeight / 2, Palette.CreamEdge.WithAlpha(.6f));
            // Green goes first, because the orange fill then covers the share that the player
            // already has.
            if (value > had)
                FillUpTo(painter, part, value * Parts - i, Palette.Green);
            FillUpTo(painter, part, had * Parts - i, Palette.Orange);
        }
    }

    /// <summary>
    /// The share is counted in parts: a value of .5 gives 2.5, 1.5, .5, -.5 and -1.5, so two parts
    /// are full, one is half filled and two stay empty. The width starts at the height to keep the
    /// ends round.
    /// </summary>
    static void FillUpTo(Painter painter, Area part, float share, Colour colour)
    {
        if (share > .05f)
            painter.Fill(
                new Area(part.Left, part.Bottom, float.Lerp(part.Height, part.Width, MathF.Min(1, share)), part.Height),
                part.Height / 2,
                colour
            );
    }
}
