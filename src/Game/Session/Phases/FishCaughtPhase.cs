using Vantor.Engine;

/// Shows the catch, which the player can turn by dragging, and what it is worth.
public sealed class FishCaughtPhase : InputPhase
{
    const float SpinFromDrag = 300;
    const float FastestSpin = 50;
    const float SpinDecay = 100;

    FishFightBehavior? fish;
    float spin, lastX;

    public FishEntry? LastFishCaught { get; private set; }
    public Lure? LastLureWon { get; private set; }
    public override bool Countdown => false;
    protected override bool UseViewportCoordinates => true;

    protected override void OnEnable()
    {
        base.OnEnable();
        Lake.Status.SetResetButtonToNothing();
        Lake.Status.CurrentFish = null;
        Lake.Game.EndFishing(GameFishingEndReason.FishCaught);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        Lake.WaterTransition.Enabled = false;
    }

    public void SetFish(FishFightBehavior caught)
    {
        fish = caught;
        LastLureWon = caught.Swimming.AwardedLure;
        Lake.Game.UpdateInventoryForLureFound(LastLureWon);
        LastFishCaught = caught.FishEntry;
        caught.Get<FishThrashBehavior>()?.Enabled = true;
        Lake.Game.CaughtFish(LastFishCaught);
        Invoke(PressedNext, 4);
    }

    public void PressedNext() => Lake.ResetToFirstPhase(GameFishingEndReason.None);

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (!fish.Exists())
            return;
        spin = InputActive
            ? Math.Clamp((lastX - CurrentPosition.X) * SpinFromDrag, -FastestSpin, FastestSpin)
            : Maths.MoveTowards(spin, 0, SpinDecay * Clock.DeltaTime);
        lastX = CurrentPosition.X;
        fish.Transform.Rotation = Maths.Yaw(spin * 60 * Clock.DeltaTime) * fish.Transform.Rotation;
    }
}
