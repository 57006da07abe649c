using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;

namespace Halvik;

/// <summary>A medal with a place on it: gold, silver and bronze for the first three, plain for the others.</summary>
public sealed class Medal : Row
{
    static readonly Face[] Metals = [Face.Gold, Face.Grey, Face.Wood];

    readonly Picture? icon;
    readonly Text? number;
    Face? metal;

    /// <summary>Makes a medal. An icon is shown in place of the number.</summary>
    public Medal(float size, Sprite? icon = null)
        : base(0)
    {
        Size = new(size);
        Children.Add(icon != null ? this.icon = new Picture(icon, size * .6f) : number = new Text("", size * .6f) { Wrap = false });
    }

    public void Show(int place)
    {
        metal = Metals.ElementAtOrDefault(place - 1);
        var ink =
            metal == null ? Palette.InkNote
            : metal == Face.Gold ? metal.Ink
            : Palette.Cream;
        number?.Value = $"{place}.";
        ((Graphic?)number ?? icon!).Colour = ink;
    }

    protected override void Paint(Painter painter, Area area)
    {
        if (metal == null)
            return;
        painter.Circle(area.Center, area.Width / 2, metal.Lip);
        painter.Circle(area.Center, area.Width / 2 - 3, metal.Colours);
    }
}

/// <summary>The main button of a poster or of the standings: what it does, and what that costs.</summary>
public sealed class EntryButton : Button
{
    readonly PriceView fee = new(50);
    readonly Picture video = new(Icons.Video, 52);

    public EntryButton(string label, Action pressed)
        : base(label, Face.Orange, pressed: pressed)
    {
        (Name, Height, IsFinal) = ("Entry", 100, true);
        Children.Add([fee, video]);
    }

    public void Show(HalvikTournament tournament, bool isPaid = false)
    {
        fee.Show(tournament.EntryFeeCurrency, tournament.EntryFee);
        (fee.Shown, video.Shown) = (!isPaid && !tournament.EntryFeeIsVideo, !isPaid && tournament.EntryFeeIsVideo);
    }
}
