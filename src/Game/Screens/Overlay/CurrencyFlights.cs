using Vantor.Engine;
using Vantor.Engine.Audio;
using Vantor.Engine.Interface;
using Vantor.Saving;
using Vantor.Ui;

namespace Halvik;

/// <summary>
/// Lets the coins of an award fly to the purses of the HUD. It alone sets `Currency.Offset`, so that the balance which the
/// player sees grows with every coin that arrives, and is right again however a flight ends.
/// </summary>
public sealed class CurrencyFlights : Component
{
    const int DingSources = 4;

    /// <summary>
    /// The least seconds from one ding to the next, in which each source rings out before its next turn. The dings of a heap of coins
    /// would add up to a roar.
    /// </summary>
    const double DingPause = .08;

    readonly HUDController hud;
    readonly List<ParticleCurrencyDispenser> flying = [],
        levelReward = [];
    readonly AudioSource?[] coinDingSources = new AudioSource[DingSources];
    int dings;
    double nextDing;
    Action? landed;

    /// <summary>The save game whose level rose and whose level-up screen was not shown yet.</summary>
    SaveGame? toCelebrate;

    public CurrencyFlights(HUDController hud) => this.hud = hud;

    /// <summary>
    /// Pays an award and saves the game. `pay` gives it to the save game and notes that it was claimed; the coins start at the
    /// widget. False when the save game cannot take it: then nothing has happened. Without a HUD on the screen it is simply paid.
    ///
    /// A level that the award brings is celebrated when the coins have landed and no dialog is in the way. `then` runs after
    /// that; whoever passes it has closed their dialog.
    /// </summary>
    public static bool Pay(SaveGame saveGame, AwardData award, Widget? from, Func<bool> pay, Action? then = null)
    {
        // Checked before the coins are taken out of the balance, since they would make room for themselves.
        if (!award.IsValid(saveGame))
            return false;
        var flights = Overlay.ActiveOverlay.OrNull()?.HUD.Flights;
        if (!(from != null && flights is { IsRunning: true } ? flights.PayWithCoins(saveGame, award, from, pay) : pay()))
            return false;
        saveGame.SaveNow();
        if (then != null)
            WhenLanded(() => LevelUpController.DisplayIfNecessary(saveGame, _ => then()));
        return true;
    }

    bool PayWithCoins(SaveGame saveGame, AwardData award, Widget from, Func<bool> pay)
    {
        var level = saveGame.GameData.Player.Level;
        var coins = Hold(saveGame, award);
        if (!pay())
        {
            foreach (var flight in coins)
                End(flight);
            return false;
        }
        Send(coins, from);
        // The coins that a new level pays are left to the level-up screen.
        if (saveGame.GameData.Player.Level > level && saveGame.Prestor.LastLevelUpReward is { } reward)
        {
            levelReward.AddRange(Hold(saveGame, reward));
            toCelebrate = saveGame;
        }
        return true;
    }

    /// <summary>
    /// Asks for the level-up screen, which takes the held reward over. While it cannot open, the reward is free to be spent. It follows
    /// a lesson, during which nothing else can be bought.
    /// </summary>
    protected override void OnLateUpdate()
    {
        if (toCelebrate is not { } saveGame || IsFlying || saveGame.Tutorials.ActiveTutorial.Exists())
            return;
        if (MessageQueueManager.Instance.ActiveQueue == null && !StaticDialog.ActiveStaticDialog.Exists())
        {
            toCelebrate = null;
            LevelUpController.DisplayIfNecessary(saveGame);
        }
        if (!LevelUpController.ShouldDisplay(saveGame))
        {
            toCelebrate = null;
            return;
        }
        foreach (var flight in levelReward)
            End(flight);
        levelReward.Clear();
    }

    /// <summary>
    /// Drops the request for the level-up screen. Without the HUD no coins are held, and the next screen shows a new level by
    /// itself.
    /// </summary>
    protected override void OnDisable() => toCelebrate = null;

    /// <summary>Takes the money of an award out of the visible balance until its coins are sent.</summary>
    public IReadOnlyList<ParticleCurrencyDispenser> Hold(SaveGame saveGame, AwardData award)
    {
        var held = new List<ParticleCurrencyDispenser>();
        foreach (
            var money in award
                .OfType<AwardEntryCurrency>()
                .Select(entry => entry.GetEntryForTransaction(saveGame))
                .OfType<AwardEntryCurrency>()
        )
        {
            var flight = new ParticleCurrencyDispenser(
                saveGame.Currency.GetCurrency(money.Type),
                money.Amount,
                hud.PurseOf(money.Type).Opening
            )
            {
                Size = new(60),
            };
            flight.Arrived = () => CoinArrived(flight);
            flight.Stopped = () => End(flight);
            held.Add(flight);
            flying.Add(flight);
            SetOffset(flight.Currency);
            Object.Add(flight.Object);
        }
        return held;
    }

    public static void Send(IEnumerable<ParticleCurrencyDispenser> held, Widget from)
    {
        var start = from.Box.CenterInWindow;
        foreach (var flight in held)
            (flight.At, flight.IsHeld) = (Place.On(start.X, start.Y), false);
    }

    /// <summary>Whether coins are flying; those that are held back do not count.</summary>
    public bool IsFlying => flying.Exists(static flight => !flight.IsHeld);

    /// <summary>Calls back when nothing flies any more, maybe at once.</summary>
    public static void WhenLanded(Action callback)
    {
        if (Overlay.ActiveOverlay.OrNull()?.HUD.Flights is { IsFlying: true } flights)
            flights.landed += callback;
        else
            callback();
    }

    /// <summary>Ends all flights at once, so that the balances are right.</summary>
    public void Land()
    {
        toCelebrate = null;
        levelReward.Clear();
        foreach (var flight in flying.ToArray())
            End(flight);
    }

    void CoinArrived(ParticleCurrencyDispenser flight)
    {
        PlayDing();
        if (flight.TotalUnclaimedValue == 0)
            End(flight);
        else
            SetOffset(flight.Currency);
    }

    void End(ParticleCurrencyDispenser flight)
    {
        if (!flying.Remove(flight))
            return;
        SetOffset(flight.Currency);
        flight.Object.Destroy();
        if (IsFlying)
            return;
        var waiting = landed;
        landed = null;
        waiting?.Invoke();
    }

    void SetOffset(Currency currency)
    {
        var onTheWay = 0;
        foreach (var flight in flying)
            if (flight.Currency == currency)
                onTheWay += flight.TotalUnclaimedValue;
        currency.Offset = -onTheWay;
    }

    /// <summary>Plays the sound of a coin. Several sources take turns, so that many coins still sound like single ones.</summary>
    void PlayDing()
    {
        if (Clock.UnscaledTimePrecise < nextDing)
            return;
        nextDing = Clock.UnscaledTimePrecise + DingPause;
        ref var source = ref coinDingSources[dings++ % DingSources];
        if (!source.Exists())
            source = SoundManager.GetAudioSource(SoundCategory.UI);
        SoundManager.PlaySound(SoundEffect.CoinDing, source);
    }
}
