using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Saving;

/// <summary>Sends coins to a purse, one for each that was paid: many at first, the last ones singly.</summary>
public sealed class ParticleCurrencyDispenser : Particles
{
    // Coins a second, by how many are still to go.
    const float FewestASecond = 22,
        MostASecond = 900,
        ShareASecond = 2.5f;

    float emitTimer;

    public ParticleCurrencyDispenser(Currency currency, int amount, Widget purse)
        : base(currency.CurrencyType == CurrencyType.Basic ? Icons.Silver : Icons.Pearls)
    {
        (Currency, CurrencyLeft) = (currency, amount);
        (Target, UnscaledTime) = (purse, true);
        (Speed, Drag, Lifetime, PictureSize) = ((120, 480), 2, (.7f, 1.1f), (38, 46));
    }

    public Currency Currency { get; }

    /// <summary>Still to be sent.</summary>
    public int CurrencyLeft { get; private set; }

    /// <summary>What has not arrived yet.</summary>
    public int TotalUnclaimedValue => CurrencyLeft + Alive;

    /// <summary>Nothing leaves yet.</summary>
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

    /// <summary>Told when it is cut short: its screen has gone, or the next one has come.</summary>
    public Action? Stopped { get; set; }

    protected override void OnDisable() => Stopped?.Invoke();
}
