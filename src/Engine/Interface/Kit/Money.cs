using Vantor.Engine.Interface.Painting;

namespace Vantor.Engine.Interface;

/// <summary>An amount beside the picture of its currency, as in prices.</summary>
public class Price : Row
{
    public Price(Sprite currency, string amount, float fontSize = 40, Colour? ink = null)
        : base(fontSize * .2f)
    {
        Children.Add(Icon = new Picture(currency, fontSize * 1.15f));
        Children.Add(Amount = new Text(amount, fontSize));
        if (ink is { } colour)
            Amount.Colour = colour;
    }

    public Picture Icon { get; }
    public Text Amount { get; }
}

/// <summary>
/// What the player has of a currency: a dark strip with the picture over its left end and, where more can be had, a plus.
/// </summary>
public class Purse : Row
{
    public Purse(Sprite picture, string amount, Colour ink, Action? more = null, float width = 250, float pictureHeight = 100)
        : base(0)
    {
        (Width, Height, Pack) = (width, 68, Align.End);
        Padding = new Edges(pictureHeight * .6f, 0, more == null ? 26 : 48, 0);
        Children.Add(new Picture(picture, pictureHeight) { At = Place.On(0, .5f, 24, 4) });
        Children.Add(Amount = new Text(amount, 42) { Colour = ink, Align = TextAlign.Right });
        if (more != null)
            Children.Add(new RoundButton(Shapes.Plus, Face.Green, more, radius: 34) { Name = "More", At = Place.On(1, .5f, 8, 2) });
    }

    public Text Amount { get; }

    protected override void Paint(Painter painter, Area area) => painter.Bar(area);
}
