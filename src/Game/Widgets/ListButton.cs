using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;

namespace Halvik;

/// <summary>A flat entry of a list or a grid. It lights up under the pointer when a press leads somewhere.</summary>
public class ListButton(Face? face = null, string label = "") : Button(label, face ?? Face.Cream)
{
    const float Corner = 16;

    public Gradient Ground { get; set; } = Palette.PaperCell.WithAlpha(.75f);

    /// <summary>The chosen entry has an orange frame.</summary>
    public bool IsChosen { get; set; }

    public bool LeadsSomewhere { get; set; } = true;

    /// <summary>Whether the row is golden, as the player's own is.</summary>
    public bool StandsOut
    {
        get => Face == Face.Gold;
        set => Face = value ? Face.Gold : Face.Cream;
    }

    /// <summary>Without a size for a label there is less room at the sides than in a button, and more for the contents.</summary>
    protected override void OnCreate()
    {
        base.OnCreate();
        if (LabelSize == 0)
            (Padding, Gap) = ((12, 0), 14);
    }

    protected override void PaintFace(Painter painter, Area area, Face face, float lip, float sunk, float glow)
    {
        var light = LeadsSomewhere ? glow : 0;
        painter.Fill(area, Corner, (StandsOut ? face.Colours : Ground).Lighter(.15f * light).Faded(Interactable ? 1 : .4f));
        if (IsChosen || light > 0)
            painter.Ring(area, Corner, IsChosen ? 5 : 3, Face.Orange.Colours.Faded(IsChosen ? 1 : .6f * light));
    }

    /// <summary>Makes a line of text that takes the room that is left, and is written smaller when it needs more.</summary>
    protected static Text MakeLine(float fontSize, TextAlign align = TextAlign.Left) =>
        new("", fontSize, Font.Bold)
        {
            Align = align,
            Wrap = false,
            ShrinkToFit = true,
        };
}
