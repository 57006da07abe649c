using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;

/// <summary>A flat entry of a list or a grid that can be pressed. The chosen one has an orange frame.</summary>
public class ListButton(Face face) : Button("", face)
{
    const float Corner = 16;

    public Gradient Ground { get; set; } = Palette.PaperCell.WithAlpha(.75f);
    public bool IsChosen { get; set; }

    /// <summary>Its contents need the room that a button leaves at its sides.</summary>
    protected override void OnCreate() => (Padding, Gap) = ((12, 0), 14);

    protected override void PaintFace(Painter painter, Area area, Face face, float lip, float sunk, float glow)
    {
        painter.Fill(area, Corner, Ground.Lighter(.15f * glow).Faded(Interactable ? 1 : .4f));
        if (IsChosen || glow > 0)
            painter.Ring(area, Corner, IsChosen ? 5 : 3, Face.Orange.Colours.Faded(IsChosen ? 1 : .6f * glow));
    }

    /// <summary>One line that takes the room that is left, and is written smaller when it needs more.</summary>
    protected static Text MakeLine(float fontSize, TextAlign align = TextAlign.Left) =>
        new("", fontSize, Font.Bold)
        {
            Align = align,
            Wrap = false,
            ShrinkToFit = true,
        };
}
