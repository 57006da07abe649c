/// The gear for the next cast is chosen.
public sealed class ChooseEquipmentPhase : GenericPhase
{
    public override bool Countdown => false;

    /// <summary>
    /// Does not wait for the player: once enabled, it tells CastLinePhase that the gear is set and
    /// switches to it.
    /// </summary>
    protected override void OnEnable()
    {
        base.OnEnable();
        Get<CastLinePhase>()!.SelectedEquipment();
        (Lake.Game as SoloGame)?.ChallengeSeen = true;
        SwitchToPhase<CastLinePhase>();
    }
}

/// The player against the fish.
public sealed class FightingPhase : InputPhase
{
    /// <summary>
    /// Null until StartFight, which has to come before the phase is enabled, since OnEnable puts
    /// the fish's name in its message.
    /// </summary>
    public FishSwimBehavior? Fish { get; private set; }

    public void StartFight(FishSwimBehavior fish, bool goodHook) => Fish = fish;

    protected override void OnEnable()
    {
        base.OnEnable();
        Lake.ResetToFirstPhase(GameFishingEndReason.None, $"You hooked a {Fish!.ReferenceFish!.Name}!");
    }
}

/// Shows what was caught.
public sealed class FishCaughtPhase : InputPhase
{
    public FishEntry? LastFishCaught { get; private set; }
    public Lure? LastLureWon { get; private set; }
    public override bool Countdown => false;
}

/// The fishing stands still.
public sealed class PausedPhase : GenericPhase
{
    public override bool Countdown => false;
    public void Pause() => SwitchToPhase<PausedPhase>();

    public void TogglePaused()
    {
        // Enabled means the game is paused now. Pausing during FightingPhase makes that the
        // PreviousPhase, so the next toggle finds its type there and switches back to it.
        if (Enabled)
            Controller.SwitchToPhase(Controller.PreviousPhase!.GetType());
        else
            Pause();
    }
}
