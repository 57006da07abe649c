using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;

namespace Halvik;

/// <summary>A portrait in the frame of its rank, from bronze to diamond.</summary>
public sealed class RankBorder : Graphic
{
    /// <summary>How far inside the frame's picture its window begins.</summary>
    const float Margin = 72;

    static readonly (Sprite Frame, Gradient Ground)[] Ranks =
    [
        ("ranks/bronze", new(Palette.Mist, Palette.Teal)),
        ("ranks/silver", new(Palette.Glass, Palette.Blue)),
        ("ranks/gold", new(Palette.Teal, Palette.Lake)),
        ("ranks/platinum", new(Palette.Blue, Palette.Deep)),
        ("ranks/diamond", new(Palette.PearlInk, Palette.Deep)),
    ];

    readonly Picture frame = new() { At = Place.Fill() };

    public RankBorder()
    {
        Size = new(400);
        Children.Add([PlayerFace, frame]);
    }

    public Picture PlayerFace { get; } = new() { At = Place.Fill(Margin) };

    /// <summary>The rank; 0 for bronze, which a player without a rank gets too.</summary>
    public int Rank { get; private set; }

    public int Level
    {
        set => frame.Sprite = Ranks[Rank = Math.Max(0, value - 1) % Ranks.Length].Frame;
    }

    protected override void Paint(Painter painter, Area area) => painter.Fill(area.Shrunk(Margin - 6), 30, Ranks[Rank].Ground);
}
