using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Saving;

/// Sends coins to a purse, one for each that was paid: many at first, the last ones singly.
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

    /// Still to be sent.
    public int CurrencyLeft { get; private set; }

    /// What has not arrived yet.
    public int TotalUnclaimedValue => CurrencyLeft + Alive;

    /// Nothing leaves yet.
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

    /// Told when it is cut short: its screen has gone, or the next one has come.
    public Action? Stopped { get; set; }

    protected override void OnDisable() => Stopped?.Invoke();
}
