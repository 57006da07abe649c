/*
 * Feeds the player's input to a LineFight and shows its state on the line, the angler, the ring,
 * the panels and the sounds. StartFight must run before the phase is enabled, because OnEnable and
 * OnDisable use the fight it builds. Each frame OnUpdate advances the fight, then OnLateUpdate
 * lets FishOnLine follow; either can set the outcome, which End turns into a switch to the net,
 * snapped or spat phase. Events of the fight bring splashes, dart sounds and signs of flight, and
 * a notification can exchange the hooked fish midway.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik;

/// <summary>
/// The phase of the fight. Hold to reel, pull down to reel harder, pull against its run to tire it, and get the ring
/// to its side when it darts.
/// </summary>
[LateOrder(LateStep.Hands)]
public sealed class FightingPhase : InputPhase
{
    public const string LineSnappedNotification = "LineSnappedNotification";
    public const string LineSpitNotification = "LineSpitNotification";

    const float HighTension = .9f;
    const float SlowMotionTime = .1f;
    const int BigSplash = 100,
        LittleSplash = 25;

    // The phase is never enabled without a fight.
    LineFight fight = null!;
    FishOnLine hooked = null!;
    /// <summary>
    /// False from the start of a leap until its fall has been splashed. The drawn fish and the
    /// rules can each report the fall, and whichever comes first sets this, so that it splashes
    /// once.
    /// </summary>
    bool hasSplashedAgain = true;

    /// <summary>
    /// How the fight has ended. What follows begins with the next frame, so that all that depends on each other in its first picture is
    /// moved in order.
    /// </summary>
    FightOutcome outcome;

    public LineFight Fight => fight;

    /// <summary>The fish of the latest fight; null before the first one, and when the fish is gone.</summary>
    public FishFightBehavior? HookedFish => hooked?.Fish.OrNull();

    FishFightCameraController Eye => (FishFightCameraController)CameraController!;

    /// <summary>
    /// A legendary fish that also carries an awarded lure gets the legendary music, since that is
    /// tested first. Without a fish the result is NormalFish.
    /// </summary>
    public override MusicSituation MusicSituation =>
        HookedFish?.FishEntry.IsLegendary == true ? MusicSituation.LegendaryFish
        : HookedFish?.Swimming.AwardedLure != null ? MusicSituation.LuckyFish
        : MusicSituation.NormalFish;

    /// <summary>Begins a fight, to which the switch to this phase follows.</summary>
    public void StartFight(FishSwimBehavior fish, bool goodHook)
    {
        var player = Lake.Game.Player;
        fight = new LineFight(
            player.SelectedReel ?? Reel.DefaultReel,
            Lake.FishingLine.ReferenceLine ?? FishingLine.DefaultLine,
            Lake.Boat.Transform.Position,
            Lure!.Transform.Position,
            Lake.Game.CanFail
        );
        hooked = new FishOnLine(fight, Lure, Lake.LakeCastArea);
        outcome = FightOutcome.None;
        // Each call builds a new LineFight, so these handlers do not pile up on one fight.
        fight.DartEnded += DartEnded;
        fight.Splashed += Splashed;
        fight.AboutToFlee += AboutToFlee;
        Hook(fish);
        Lake.Game.FishHooked();
    }

    /// <summary>
    /// Serves the first fish and also one that takes it midway. In the second case the fight and
    /// its line go on as they are, and only the fish changes.
    /// </summary>
    void Hook(FishSwimBehavior fish)
    {
        var mayJump = Lake.SaveGame.Tutorials.HasSeenTutorial(Tutorial.LineTension);
        // Comes before the lines below, which read the mouth and the camera's target from
        // hooked.Fish. The fish may jump only once the lesson on line tension has been seen.
        hooked.Hook(fish, GlobalRandom.NewSeed("fights"), mayJump);
        fish.Get<FishStaging>()?.Role = FishStaging.Part.Hooked;
        Lake.Status.CurrentFish = fish;
        if (fish.Body is { } body)
            PutLureInMouth(body);
        else
            Lake.FishingLine.AttatchedTo = hooked.Fish.Mouth;
        Eye.Target = hooked.Fish;
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        Lake.Ring.Show(fight);
        Findicator.ShowFish();
        Lake.Status.SetResetButtonToNothing();
        Lake.Status.CutLineVisible = Lake.Game.CanFail;
        Lake.Fisherman.Animator.Fighting = true;
        NotificationCenter.DefaultCenter.AddObserver(FishBitMidFight, FishSwimBehavior.FishBitLureNotification);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        NotificationCenter.DefaultCenter.RemoveObserver(this);
        // Closes a dart that is still open when the phase is left, before the ring is hidden.
        fight.CheckDart(forceEnd: true);
        Lake.Ring.Hide();
        Lake.Status.Fighting = Lake.Status.CutLineVisible = false;
        (Lake.FishingLine.TensionPercent, Lake.FishingLine.ReelInPercent) = (0, 0);
        (Lake.Fisherman.Animator.Fighting, Lake.Fisherman.Animator.Tension) = (false, 0);
        Get<FishingSoundManager>()?.SetHighTension(false);
        SetReelSound(-1, false);
        // The fight can end while a leap has the panels hidden, so they are brought back here.
        SetPanelsVisible(true);
    }

    /// <summary>Called when a larger fish takes the fish on the hook.</summary>
    void FishBitMidFight(Notification notification)
    {
        // A bite is ignored while the hooked fish is in a leap, or when it is gone.
        if (HookedFish is not { Fight.Jumping: false })
            return;
        SoundManager.PlaySound(SoundEffect.SecondaryFishStrike);
        Lake.Game.Player.FinalLure = Lure!.ReferenceLure;
        var hunter = (FishSwimBehavior)notification.Sender!;
        Hook(hunter);
        // The article goes by the first capital: "Eel" gives "An Eel took it!" and "Pike" gives "A
        // Pike took it!".
        var name = hunter.ReferenceFish!.Name ?? "";
        Lake.Ring.Tell($"{(name is ['A' or 'E' or 'I' or 'O' or 'U', ..] ? "An" : "A")} {name} took it!");
    }

    /// <summary>Makes the fish dart now, for a lesson.</summary>
    public void QTEStart() => fight.StartDart();

    void AboutToFlee()
    {
        // The guide says to hold the reel, which must wait while the ring says to let go.
        if (!Lake.Ring.Warns)
            Lake.SaveGame.Tutorials.Step(TutorialStep.AboutToFlee);
        HookedFish?.ShowDistanceFlightEffects(fight.FleePercent);
    }

    void DartEnded(bool success)
    {
        SoundManager.PlaySound(success ? SoundEffect.QTESuccess : SoundEffect.QTEFailure);
        if (HookedFish?.ReferenceFish?.ID == FishDatabase.SharkID)
            Eye.Shake();
    }

    protected override bool InputActive => Lake.Ring.Input.Touching && !InputDisabled;

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (HookedFish is not { Fight: { } fish })
            return;
        // An outcome that OnLateUpdate left in the last frame is dealt with first, before the
        // fight could be advanced past its end.
        if (outcome != FightOutcome.None)
        {
            End();
            return;
        }
        // Measured from the finger back to where it began: from 5 to 3 gives +2. Without a touch
        // the fight receives the default input, in which nothing is held.
        var drag = StartPosition - CurrentPosition;
        var input = InputActive ? new FightInput(true, drag) { RingDrag = Lake.Tutorials.SetFightingPosition(drag) } : default;
        // While time stands still the fight only receives the input through Wait, so it reaches no
        // outcome here and the strain shown stays as it was.
        if (Clock.DeltaTime <= 0)
        {
            fight.Wait(input);
            return;
        }
        fight.CanDart = Lake.Tutorials.CanDart;
        // During a leap the panels stay only while the camera is under water. The hidden ring
        // keeps this condition true after the leap, so the next frame brings them back.
        if (fish.Jumping || !Lake.Ring.Shown)
            SetPanelsVisible(!fish.Jumping || Camera3D.Transform.Position.Y < 0);
        outcome = fight.Update(input);
        if (outcome != FightOutcome.None)
        {
            End();
            return;
        }
        ShowStrain(fish, fight.Input.Held);
    }

    void ShowStrain(FishFight fish, bool pulls)
    {
        Lake.Status.Fighting = pulls;
        var line = Lake.FishingLine;
        (line.RodPulling, line.FishPulling, line.TensionPercent) = (pulls, fish.Fighting, Maths.Clamp01(fight.TensionPercent));
        // Sound and vibration go by the raw tension, while the line and the angler get it cut to
        // 0..1: at 1.2 the line shows 1 and the device vibrates.
        Get<FishingSoundManager>()?.SetHighTension(fight.TensionPercent > HighTension);
        if (fight.TensionPercent >= 1)
            Lake.SaveGame.Prefs.Vibrate();
        SetReelSound(fish.SpeedPercent, fish.TakingOff);
        var angler = Lake.Fisherman.Animator;
        (angler.Tension, angler.Reeling) = (line.TensionPercent, pulls ? 1 : 0);
        // The ring's sideways place as a share of its reach: half the reach to one side gives .5
        // or -.5.
        angler.PullSide = Math.Clamp(fight.Ring.Position.X / FightRing.Reach, -1, 1);
    }

    void SetReelSound(float speed, bool takingOff)
    {
        ReelingSounds?.CurrentSpeed = speed;
        ReelingSounds?.FishTakingOff = takingOff;
    }

    protected override void OnLateUpdate()
    {
        // A phase that was disabled earlier in the frame must not write a new outcome after End
        // has cleared it.
        if (HookedFish is not { } fish || !Enabled)
            return;
        outcome = hooked.LateUpdate();
        // The drawn fish falls in a little before the rules end its leap.
        if (!hasSplashedAgain && fish.Get<FishStaging>()?.Leap is { HasTouchedWater: true })
        {
            hasSplashedAgain = true;
            Splash(fish);
        }
        var place = fish.Mouth.Transform.Position;
        var distance = Lake.DistanceFromBoat(place);
        // Depth is the height with its sign turned: a mouth at -3 is 3 deep.
        Findicator.SetFishPosition(distance, -place.Y);
        // Rises over the last 4 units to the boat: 0 at a distance of 4 or more, .75 at 1, and 1
        // at 0.
        Lake.FishingLine.ReelInPercent = 1 - Maths.Clamp01(distance / 4);
    }

    void End()
    {
        // Copied and cleared before the switch, so that one outcome is not handled twice or
        // carried into the next fight.
        var (fish, ended) = (hooked.Fish, outcome);
        outcome = FightOutcome.None;
        switch (ended)
        {
            case FightOutcome.Landed:
                fish.Enabled = false;
                SwitchToPhase<NetPhase>(net => net.SetFish(fish));
                Findicator.Hide();
                break;
            case FightOutcome.Snapped:
                NotificationCenter.DefaultCenter.PostNotification(LineSnappedNotification, this);
                // Read before Mend is called on the fight, and handed to the next phase as a copy.
                var trouble = fight.Trouble;
                fight.Mend();
                SwitchToPhase<LineSnappedPhase>(snapped =>
                {
                    snapped.SetFish(fish);
                    snapped.Trouble = trouble;
                });
                break;
            case FightOutcome.Spat:
                NotificationCenter.DefaultCenter.PostNotification(LineSpitNotification, this);
                fight.Mend();
                SwitchToPhase<LineSpitPhase>(spit => spit.SetFish(fish));
                break;
        }
    }

    /// <summary>Shows a leap in slow motion, with a splash where the fish leaves the water and one where it falls.</summary>
    void Splashed()
    {
        var tuning = GameplayConfigurationConstants.Instance;
        var slowed = fight.Fish.BigJump ? tuning.FishBigJumpTimeScale : tuning.FishLittleJumpTimeScale;
        Lake.SlowMotion.SetSlowMotion(fight.FishInAir ? slowed : 1, SlowMotionTime);
        if (fight.FishInAir || !hasSplashedAgain)
            Splash(hooked.Fish);
        hasSplashedAgain = !fight.FishInAir;
    }

    /// <summary>Throws up water behind a fish that leaves it, and ahead of one that falls back.</summary>
    void Splash(FishFightBehavior fish)
    {
        var (leap, body) = (fish.Object.Require<FishStaging>().Leap, fish.Swimming.Body!);
        var (nose, tail) = (body.End(Vector3.UnitZ), body.End(-Vector3.UnitZ));
        // A falling fish splashes at its lower end, moved 40% towards the middle of the body, and
        // the water goes along its way at half strength. A rising one splashes at the leap's
        // stage, against its way. A body of length 2 gives a size of .6 + .5 * 2 = 1.6.
        Lake.Splash(
            FishingEffects.JumpSplash,
            leap.HasTouchedWater ? Vector3.Lerp(nose.Y < tail.Y ? nose : tail, body.Center, .4f) : leap.Stage,
            fish.Fight.BigJump ? BigSplash : LittleSplash,
            .6f + .5f * body.Length,
            leap.Way * (leap.HasTouchedWater ? .5f : -1)
        );
    }

    void SetPanelsVisible(bool visible)
    {
        // The pause button and the ring also need the phase to be enabled; the other panels follow
        // the argument alone.
        Lake.Status.PauseButtonVisible = visible && Enabled && Lake.Tutorials.CanPause;
        Lake.Status.Object.Active = Findicator.Object.Active = Lake.Tutorials.Object.Active = visible;
        Lake.Ring.Shown = visible && Enabled;
    }

    /// <summary>Asks whether to cut the line.</summary>
    public override void Reset()
    {
        // Dropped while time is already stopped, as it is while the question is open, and while
        // the fish leaps or is gone.
        if (Clock.TimeScale == 0 || HookedFish is not { Fight.Jumping: false })
            return;
        StopTime();
        Lake.Status.PauseButtonVisible = false;
        var isFirst = !Lake.SaveGame.Tutorials.HasSeenTutorial(Tutorial.CutLine);
        MessageQueueManager.Instance.GameMessages.QueueMessage(
            isFirst ? "Are you sure you want to cut the line and lose your lure?" : "Cut Line?",
            isFirst ? "Cut Line" : null,
            answer =>
            {
                // Runs for either answer, so that time goes on after a No as well.
                Lake.Status.PauseButtonVisible = Enabled && Lake.Tutorials.CanPause;
                ResumeTime();
                if (answer.Result != DialogResult.Yes)
                    return;
                // Set only after a Yes: a player who declines gets the long question again next
                // time.
                Lake.SaveGame.Tutorials.SetHasSeenTutorial(Tutorial.CutLine, true);
                Findicator.Hide();
                SoundManager.PlaySound(SoundEffect.PlayerCutLine);
                Lake.Losses.CutLine();
            },
            "Yes",
            "No"
        );
    }
}
