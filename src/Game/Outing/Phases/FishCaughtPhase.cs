using System.Numerics;
using Vantor;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Saving;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik;

/// <summary>The phase that shows the catch, which the player can turn by dragging, and what it is worth.</summary>
[LateOrder(LateStep.Hands)]
public sealed class FishCaughtPhase : InputPhase
{
    const float SpinFromDrag = 300;

    /// <summary>The fastest spin, in degrees for each sixtieth of a second, and how much it slows down in a second.</summary>
    const float FastestSpin = 50,
        SpinDecay = 100;

    /// <summary>How fast a fish that was turned comes back to lie as it should, as a share of the way a second.</summary>
    const float Righting = 5;

    const float Gravity = 9.8f;
    const float PutAwayTime = .3f;

    /// <summary>How far a fish that is shown may still throw its body about, so that its flank and tail stay in view.</summary>
    const float HeldStill = .35f,
        HardlyMoves = .1f;

    /// <summary>How much of the waves is left around a giant beside the boat, which they would hide.</summary>
    const float BehindGiant = .12f;

    /// <summary>The same at sea around a boat in which a catch is held: the waves stay lower than its deck.</summary>
    const float AroundSeaBoat = .45f;

    /// <summary>Seconds between the tail beats of a fish that is shown lying in the water.</summary>
    const float TailBeats = 2.2f;

    /// <summary>The speed at which a released giant dives away.</summary>
    static readonly Vector3 Dive = new(-1.6f, -.9f, 0);

    /// <summary>The depth in metres at which a released fish is out of sight.</summary>
    const float Gone = 1;

    FishFightBehavior fish = null!;
    float spin,
        turned,
        beatsIn;
    Vector3 flight;
    bool isHeld,
        isTurning,
        hasNext;

    /// <summary>What is left to do of a catch that is only just being shown; see `Book`.</summary>
    Action? booking;

    public FishEntry LastFishCaught { get; private set; } = null!;
    public Lure? LastLureWon { get; private set; }
    public override bool Countdown => false;
    protected override bool UseViewportCoordinates => true;

    FishCaughtCameraController Eye => (FishCaughtCameraController)CameraController!;
    FishRenderer Body => fish.Swimming.Body!;

    public void SetFish(FishFightBehavior caught) =>
        (fish, LastFishCaught, LastLureWon) = (caught, caught.FishEntry, caught.Swimming.AwardedLure);

    protected override void OnEnable()
    {
        base.OnEnable();
        isHeld = true;
        hasNext = false;
        isTurning = false;
        spin = 0;
        turned = 0;
        Lake.Status.SetResetButtonToNothing();
        Lake.Status.CurrentFish = null;
        Lake.Status.Object.Active = false;
        Lake.FishCaught.Show();
        // The cast is over before the fish counts, so a challenge whose time has run out does not get it.
        Lake.Game.EndFishing(GameFishingEndReason.FishCaught);
        TakeCatch();
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        Book();
        Lake.FishCaught.Hide();
        Lake.Status.Object.Active = true;
        Lake.Fisherman.StopShowingCatch();
        LakeWaves.Strength = 1;
    }

    /// <summary>Compiles code that the first catch needs on another thread: for the boards' scores, and for the save.</summary>
    public static void WarmUp() =>
        App.StartJob(static () =>
            Array.ForEach(
                [
                    typeof(List<LeaderboardScope>),
                    typeof(Dictionary<LeaderboardScope, object>),
                    typeof(Dictionary<string, LakeData.LocationStatus>),
                    typeof(Dictionary<string, SecureValue>),
                    typeof(Dictionary<CurrencyType, SecureValue>),
                    typeof(Dictionary<string, ulong>),
                    typeof(Dictionary<string, float>),
                ],
                ObjectUtil.PreWarmMethods
            )
        );

    void TakeCatch()
    {
        Lake.Game.UpdateInventoryForLureFound(LastLureWon);
        var entry = LastFishCaught;
        fish.Get<FishThrashBehavior>()?.Enabled = true;
        Lake.Game.CaughtFish(entry);
        Frame();
        if (Lake.Fisherman.Animator.Holds != CatchHold.Alongside)
            Lake.FishingLine.AttatchedTo = null;
        Eye.ResumeAnimation();
        var name = entry.IsLegendary ? Fish.RandomLegendaryName(NamesOfLegends) : entry.ReferenceFish!.Name ?? "";
        Lake.FishCaught.SetFish(fish.Object, entry, LastLureWon, name);
        booking = () =>
        {
            Lake.Game.UpdateRecord(entry, name);
            AppAdManager.LoadAfterCatch(Lake.SaveGame, Lake.Game.ReferenceTime);
        };
    }

    /// <summary>
    /// Writes the catch into the records and saves. That happens in the frame after the first look, which has enough to do, or
    /// earlier for a player who leaves.
    /// </summary>
    public void Book()
    {
        var book = booking;
        booking = null;
        book?.Invoke();
    }

    void Frame()
    {
        var (angler, staging, body) = (Lake.Fisherman, fish.Object.Require<FishStaging>(), Body);
        staging.Role = FishStaging.Part.Shown;
        var size = CatchSize.Of(LastFishCaught);
        angler.ShowCatch(size);
        Turn();
        staging.Settle();
        angler.Carry(body);
        // A heavy fish hangs down on both sides of the arms.
        if (angler.Animator.Holds == CatchHold.OnArms)
            fish.Object.Require<FishAnimator>().Bend = new(0, -.45f * angler.Animator.Burden);
        var isGiant = angler.Animator.Holds == CatchHold.Alongside;
        fish.Object.Require<FishAnimator>().Room = isGiant || body.Model.Body.Flat ? HardlyMoves : HeldStill;
        (Eye.AltitudeDegrees, Eye.TailRoom, Eye.RoomAbove, Eye.Lens) = isGiant
            ? (6, .045f + .02f * body.Length, .6f, 58)
            : (5, .045f + .015f * body.Length, .3f, 44);
        LakeWaves.Strength =
            isGiant ? BehindGiant
            : Lake.Game.Lake.IsSaltwater ? AroundSeaBoat
            : 1;
        Eye.Share = size.ShareOfPicture;
        (Eye.Angler, Eye.Target) = (angler, body);
    }

    /// <summary>Turns the fish as it is shown, by as much as it sways and as the player has turned it.</summary>
    void Turn() =>
        fish.Transform.Rotation =
            Lake.Fisherman.CatchRotation(Body)
            * Quaternion.CreateFromAxisAngle(Vector3.UnitZ, (fish.Object.Require<FishStaging>().VisibleSway + turned) * Maths.ToRadians);

    string[] NamesOfLegends =>
        [.. Lake.SaveGame.GameData.Fish.InterestingFish.Select(record => record.LegendaryName).OfType<string>().Where(name => name != "")];

    /// <summary>Releases the fish into the lake.</summary>
    public void LetGo()
    {
        (isHeld, flight) = (false, Lake.Fisherman.Animator.Holds == CatchHold.Alongside ? Dive : Lake.Fisherman.OverBoard(Body, Gravity));
        Lake.Fisherman.LetGo();
    }

    /// <summary>Takes the fish away to be kept on ice.</summary>
    public void PutAway()
    {
        isHeld = false;
        fish.Get<FishStaging>()?.Enabled = false;
        fish.Object.AddAction(fish.Transform.ScaleTo(PutAwayTime, 0).EaseIn() + Lake.Fisherman.LetGo + fish.Object.Destroy);
    }

    public void PressedNext()
    {
        if (!Enabled || hasNext)
            return;
        hasNext = true;
        PointerRouter.IsEnabled = false;
        if (AppAdManager.ShowAfterCatch(Lake.SaveGame, Lake.Game.ReferenceTime, GotoAfterCatch))
            Enabled = false;
    }

    void GotoAfterCatch()
    {
        IssueManager.LogIssue(IssueManager.IssueType.Ads, "After-catch ad logic completed. Going to next phase.");
        PointerRouter.IsEnabled = true;
        if (!this.Exists())
            return;
        switch (Lake.Game.AfterCatch)
        {
            case AfterCatch.Standings:
                IssueManager.LogIssue(IssueManager.IssueType.Ads, "Tournament game - switching to TournamentProgressPhase.");
                SwitchToPhase<TournamentProgressPhase>(progress => progress.SetCaughtFish(LastFishCaught));
                IssueManager.LogIssue(IssueManager.IssueType.Ads, "Switch to TournamentProgressPhase completed.");
                break;
            case AfterCatch.Leave:
                IssueManager.LogIssue(IssueManager.IssueType.Ads, "Tutorial game - ending tutorial.");
                Lake.Exit.EndTutorial();
                IssueManager.LogIssue(IssueManager.IssueType.Ads, "Ending tutorial completed.");
                break;
            default:
                IssueManager.LogIssue(IssueManager.IssueType.Ads, "Normal game - resetting to first phase.");
                Lake.ResetToFirstPhase(GameFishingEndReason.None);
                IssueManager.LogIssue(IssueManager.IssueType.Ads, "Reset to first phase completed.");
                break;
        }
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        Book();
        if (!isHeld || !fish.Exists())
            return;
        // A hand that was down before the catch was shown does not mean the fish.
        isTurning = InputActive && (isTurning || InputBegan);
        spin = isTurning
            ? Math.Clamp((PreviousPosition.X - CurrentPosition.X) * SpinFromDrag, -FastestSpin, FastestSpin)
            : Maths.MoveTowards(spin, 0, SpinDecay * Clock.DeltaTime);
        turned = MathF.IEEERemainder(turned + spin * 60 * Clock.DeltaTime, 360);
        if (!isTurning && spin == 0)
            turned *= MathF.Exp(-Righting * Clock.DeltaTime);
        Turn();
    }

    protected override void OnLateUpdate()
    {
        if (!fish.Exists())
            return;
        if (isHeld)
        {
            Lake.FishingLine.Caught(Lake.Fisherman.Hand);
            Lake.Fisherman.Carry(Body);
            beatsIn -= Clock.DeltaTime;
            if (beatsIn < 0 && Lake.Fisherman.Animator.Holds == CatchHold.Alongside)
            {
                beatsIn = TailBeats;
                Lake.Splash(FishingEffects.LureSplash, Body.Belly(.95f), 8, .3f * Body.Length);
            }
            return;
        }
        Lake.FishingLine.AttatchedTo = null;
        if (flight != default)
            Fall();
    }

    void Fall()
    {
        var dives = Lake.Fisherman.Animator.Holds == CatchHold.Alongside;
        if (!dives)
            flight.Y -= Gravity * Clock.DeltaTime;
        fish.Transform.Position += flight * Clock.DeltaTime;
        fish.Transform.Rotation = Maths.RotateTowards(fish.Transform.Rotation, Maths.LookRotation(flight), 300 * Clock.DeltaTime);
        if (fish.Transform.Position.Y > (dives ? -Gone : 0))
            return;
        if (!dives)
            Lake.Splash(FishingEffects.JumpSplash, fish.Transform.Position, 25, .4f + .8f * Body.Length);
        fish.Object.Destroy();
        flight = default;
    }
}
