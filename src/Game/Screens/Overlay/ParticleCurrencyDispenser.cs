using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Saving;

namespace Halvik;

/// <summary>Sends coins to a purse, one for each that was paid: many at first, the last ones singly.</summary>
public sealed class ParticleCurrencyDispenser : Particles
{
    // The coins that are sent in a second, which depend on how many are left.
    const float FewestASecond = 22,
        MostASecond = 900,
        ShareASecond = 2.5f;

    float emitTimer;

    public ParticleCurrencyDispenser(Currency currency, int amount, Widget purse)
        : base(currency.CurrencyType == CurrencyType.Basic ? Icons.Silver : Icons.Pearls)
    {
        Currency = currency;
        CurrencyLeft = amount;
        Target = purse;
        UnscaledTime = true;
        Speed = (120, 480);
        Drag = 2;
        Lifetime = (.7f, 1.1f);
        PictureSize = (38, 46);
    }

    public Currency Currency { get; }

    /// <summary>How many coins are still to be sent.</summary>
    public int CurrencyLeft { get; private set; }

    /// <summary>How many coins have not arrived yet.</summary>
    public int TotalUnclaimedValue => CurrencyLeft + Alive;

    /// <summary>Whether the coins are held back.</summary>
    public bool IsHeld { get; set; } = true;

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (IsHeld)
            return;
        emitTimer += Clock.UnscaledDeltaTime * Math.Clamp(CurrencyLeft * ShareASecond, FewestASecond, MostASecond);
        var before = Alive;
        Emit(Math.Min((int)emitTimer, CurrencyLeft));
        CurrencyLeft -= Alive - before;
        emitTimer -= (int)emitTimer;
    }

    /// <summary>Called when the flight is cut short, because its screen has closed or the next one has opened.</summary>
    public Action? Stopped { get; set; }

    protected override void OnDisable() => Stopped?.Invoke();
}
