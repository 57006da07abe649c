using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>
/// A button with a price on it, behind its label if it has one.
/// <code>buy = new PriceButton("Buy", Face.Orange, Purchase); buy.Price.Show(item);</code>
/// </summary>
public sealed class PriceButton : Button
{
    public PriceButton(string label, Face face, Action pressed, float height = 92)
        : base(label, face, pressed: pressed)
    {
        (Height, IsFinal) = (height, true);
        Children.Add(Price = new PriceView(height / 2));
    }

    public PriceView Price { get; }

    /// <summary>A double click pays once, and not also for the next, dearer thing that the button offers then.</summary>
    protected override void OnClick(PointerAction pointer)
    {
        base.OnClick(pointer);
        ComeUpAnew();
    }
}
