/*
 * A button that shows one balance. `HUDController` calls `Follow` in every frame; it eases
 * `displayed` towards the balance and rewrites the text only when the rounded number changes.
 * Silver also fills a jar up to the limit of the purse, while pearls have a plain picture. `Clear`
 * puts it back to the state before any balance was known.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;
using Vantor.Saving;

namespace Halvik;

/// <summary>What the player has of a currency. The amount runs to a new balance, and the picture gives a leap when it grows.</summary>
public sealed class HudPurse : Button
{
    const float SmoothTime = .1f;
    const float MinTimeBetweenPulses = .1f;

    readonly CurrencyType type;
    readonly Column picture;
    readonly Picture? coins;
    readonly Text amount;
    readonly SFXPackageController gain;
    /// <summary>
    /// Below zero means that nothing is shown yet, so the next `Follow` jumps to the balance.
    /// `speed` is what `SmoothDamp` carries from one call to the next.
    /// </summary>
    float displayed = -1,
        speed;
    double timeOfLastPulse;
    int shown = -1;

    public HudPurse(CurrencyType type, float width, Action pressed)
        : base("", pressed: pressed)
    {
        this.type = type;
        Size = new(width, 68);
        var isBasic = type == CurrencyType.Basic;
        Children.Add(
            amount = new Text("", 42)
            {
                Colour = isBasic ? Palette.Amount : Palette.Pearl,
                Align = TextAlign.Right,
                At = Place.Right(isBasic ? 48 : 28),
            }
        );
        Children.Add(picture = new Column(0) { At = Place.On(0, .5f, 24, 4), Size = new(100) });
        picture.Children.Add(new Picture(isBasic ? Icons.EmptyJar : Icons.Pearls, isBasic ? 100 : 78) { At = Place.Center() });
        if (isBasic)
            picture.Children.Add(coins = new Picture(Icons.JarCoins, 100) { At = Place.Center(), FillFrom = FillFrom.Bottom });
        gain = EffectLibrary.AddTo(picture, isBasic ? EffectLibrary.CoinLands : EffectLibrary.PearlLands);
    }

    /// <summary>The widget to which coins fly.</summary>
    public Widget Opening => picture;

    public void Clear()
    {
        displayed = -1;
        speed = 0;
        shown = -1;
        amount.Value = "";
    }

    /// <summary>Moves the shown amount towards the balance. The jar's picture shows how full it is.</summary>
    public void Follow(int balance, int maxBalance, float seconds)
    {
        if (displayed == balance)
            return;
        displayed = displayed < 0 ? balance : Maths.SmoothDamp(displayed, balance, ref speed, SmoothTime, seconds);
        var rounded = Maths.RoundToInt(displayed);
        // Ends the easing within half a unit: 99.6 on the way to 100 becomes 100, and the check at
        // the top then stops the work. The text takes the whole number itself, as a float cannot
        // hold every large one.
        if (MathF.Abs(displayed - balance) < .5f)
            (displayed, speed, rounded) = (balance, 0, balance);
        Fill(maxBalance);
        if (rounded == shown)
            return;
        // No leap for the first amount, for a rise from zero or for a loss.
        if (shown > 0 && rounded > shown && Clock.TimePrecise - timeOfLastPulse > MinTimeBetweenPulses)
            Pulse();
        shown = rounded;
        amount.Value = type == CurrencyType.Basic ? rounded.ToString("N0") : CurrencyTypeExtensions.ShortAmount(rounded);
    }

    /// <summary>
    /// 150 of 600 fills a quarter. The lower bound of 1 avoids dividing by zero.
    /// </summary>
    public void Fill(int maxBalance) => coins?.Fill = displayed / Math.Max(1, maxBalance);

    void Pulse()
    {
        timeOfLastPulse = Clock.TimePrecise;
        gain.TriggerAll();
    }

    protected override void PaintFace(Painter painter, Area area, Face face, float lip, float sunk, float glow)
    {
        painter.Bar(area);
        if (glow > 0)
            painter.Ring(area.Shrunk(-3), area.Height / 2 + 3, 4, Palette.Cream.Faded(glow * .8f));
    }
}
