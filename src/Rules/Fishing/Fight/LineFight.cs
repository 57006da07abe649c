using System.Numerics;
using Vantor.Config;
using Vantor.Engine;

namespace Halvik;

public enum FightOutcome
{
    None,
    Landed,
    Snapped,
    Spat,
}

/// <summary>What a line breaks of.</summary>
public enum LineTrouble
{
    HeldTight,
    MissedDarts,
    PulledAgainstDart,
    FishBehindBoat,
}

/// <summary>
/// What the player does in a frame of the fight. `Drag` is how far the finger went to the left and down since it was put down.
/// </summary>
public readonly record struct FightInput(bool Held, Vector2 Drag)
{
    /// <summary>How far the ring follows the finger, when a lesson restricts that. The forces still follow `Drag`.</summary>
    public Vector2? RingDrag { get; init; }
}

/// <summary>
/// The fight between rod and fish: the reel's pull, the line's tension and what is left of it, the darts, and the fish's
/// chances to get away. Stepped before and after the fish. Places are in world metres.
/// </summary>
public sealed class LineFight
{
    /// <summary>The shortest drag that counts, and the one beyond which a longer one adds nothing.</summary>
    public const float RadialDeadZone = 2;
    public const float MaxRadialDistance = 6.5f;

    /// <summary>The share of the greatest tension from which on the player is warned.</summary>
    public const float WarningShare = .7f;

    /// <summary>The share of a dart's time from which on the player is warned that it runs out, and the line will be tight.</summary>
    public const float DartWarningShare = .45f;

    /// <summary>Degrees by which the line can be swung around the boat, and how fast.</summary>
    const float PullAngleSpread = 30;
    const float MaxPullDeltaDegrees = 3;

    const float ReelingSmoothTime = .2f;
    const float MinDartStart = .5f;

    /// <summary>How near the far edge of the water a fish may flee, in square metres as `DistanceFromLakeEdge` counts.</summary>
    const float FleeMargin = 250;
    const float FleeDecay = .5f;
    const float TimeBetweenFleeWarnings = .5f;

    const float LandingDistance = .3f;
    const float LandingDistanceOfTired = .91f;

    readonly Reel reel;
    readonly FishingLine line;
    readonly bool canFail;

    /// <summary>The boat's place on the surface.</summary>
    readonly Vector3 boat;
    readonly Vector3 mostLeft,
        mostRight;
    readonly float fleeTime;

    LineWeightMultiplierInfo lineForFish = null!;
    Vector2 drag;
    float reelForce,
        swing;
    float duration,
        fleeTimer,
        sinceFleeWarning = 100;
    float dartDuration,
        dartRemaining,
        reelingChange;
    int splashes;
    FishPull lastPull;

    /// <summary>Whether the line is tight because of a missed dart, and the hit points that this has cost so far.</summary>
    bool strainedByDart;
    float wornInDarts;

    /// <summary>Whether the reel was on the wrong side when the last dart was lost, which ends a dart at once.</summary>
    public bool PulledAgainstDart { get; private set; }

    public FishFight Fish { get; private set; } = null!;

    /// <summary>The place of the lure, which the fish takes along.</summary>
    public Vector3 Lure { get; private set; }
    public FightRing Ring { get; } = new();
    public FightInput Input { get; private set; }
    public FishPull Pull { get; private set; }
    public float Tension { get; private set; }
    public float MaxTension { get; private set; }
    public float TensionPercent => Tension / MaxTension;

    /// <summary>Whether the line will soon be at its greatest tension, so that the player should let go.</summary>
    public bool IsTight => TensionPercent > WarningShare && Fish.Fighting;

    /// <summary>The hit points that the line has left.</summary>
    public float HPLeft { get; private set; }

    /// <summary>What has cost the line most of its strength.</summary>
    public LineTrouble Trouble =>
        Fish.ForceLineSnap ? LineTrouble.FishBehindBoat
        : wornInDarts > (line.HP - HPLeft) / 2 ? (PulledAgainstDart ? LineTrouble.PulledAgainstDart : LineTrouble.MissedDarts)
        : LineTrouble.HeldTight;
    public float LinePercent => HPLeft / line.HP;
    public bool DartActive => Ring.DartSide != 0;
    public float DartShareLeft { get; private set; }

    /// <summary>How near the player is to losing the fish at the far edge, 0 to 1.</summary>
    public float FleePercent => fleeTimer / fleeTime;

    /// <summary>How fast the reel's handle turns, up to 1; backwards while the fish takes line.</summary>
    public float ReelingPercent { get; private set; }

    /// <summary>Whether the fish is between the two splashes of a leap. The reel does nothing meanwhile.</summary>
    public bool FishInAir => splashes == 1;

    /// <summary>Whether the fish may dart, which lessons forbid until they have explained it.</summary>
    public bool CanDart { get; set; } = true;

    /// <summary>Tells that a dart is over, and whether the player has won it.</summary>
    public event Action<bool>? DartEnded;
    public event Action? DartStarted;
    public event Action? AboutToFlee;

    /// <summary>Tells that a leaping fish leaves the water or falls back; `FishInAir` says which.</summary>
    public event Action? Splashed;

    /// <summary>Prepares a fight. Without `canFail` the line never breaks, no dart is lost by time, and the fish does not flee.</summary>
    public LineFight(Reel reel, FishingLine line, Vector3 boat, Vector3 lure, bool canFail)
    {
        (this.reel, this.line, this.canFail) = (reel, line, canFail);
        (this.boat, Lure) = (boat with { Y = 0 }, lure);
        mostLeft = Vector3.Transform(lure - boat, Maths.Yaw(-PullAngleSpread / 2));
        mostRight = Vector3.Transform(lure - boat, Maths.Yaw(PullAngleSpread / 2));
        (HPLeft, MaxTension) = (line.HP, line.MaxTension);
        fleeTime = Math.Max(1, VeveduZoz.Instance.GetIntValue("FishFight.Flee.Time", null, 10));
    }

    /// <summary>Hooks the first fish, or a larger one that took it.</summary>
    public void Hook(FishFight fish)
    {
        if (DartActive)
            Ring.EndDart();
        Fish = fish;
        lineForFish = line.GetMultipliersForFish(fish.FishEntry);
    }

    float Rise => reel.LineTensionIncrease * lineForFish.LineTensionIncreaseMultiplier;
    float Fall => reel.LineTensionDecrease * lineForFish.LineTensionDecreaseMultiplier;

    /// <summary>Takes the player's part of a frame, before the fish moves.</summary>
    public FightOutcome Update(FightInput input)
    {
        FollowLeap();
        // A leap ends a dart without an outcome, since nobody can answer it meanwhile.
        if (FishInAir)
        {
            input = default;
            Ring.EndDart();
        }
        else if (Input.Held && !input.Held)
            CheckDart(forceEnd: true);
        Input = input;
        var dt = Clock.DeltaTime;
        duration += dt;
        Ring.Step(input.Held, input.RingDrag ?? input.Drag, Clock.UnscaledDeltaTime);
        if (DartActive)
        {
            dartRemaining -= dt;
            DartShareLeft = Maths.Clamp01(dartRemaining / dartDuration);
            CheckDart(forceEnd: dartRemaining <= 0);
        }
        ReadDrag(dt);
        if (WearLine(dt))
            return FightOutcome.Snapped;
        PullFish(dt);
        ReelingPercent = Maths.SmoothDamp(ReelingPercent, WantedReeling, ref reelingChange, ReelingSmoothTime, dt);
        return FightOutcome.None;
    }

    /// <summary>
    /// Takes the place of `Update` while time stands still. The ring follows the finger, and a lesson's dart can be won but not lost.
    /// </summary>
    public void Wait(FightInput input)
    {
        if (canFail)
            return;
        Ring.Step(input.Held, input.RingDrag ?? input.Drag, Clock.UnscaledDeltaTime);
        Ring.KeepTargetInReach();
        CheckDart(forceEnd: false);
    }

    void FollowLeap()
    {
        if (!Fish.Jumping)
        {
            splashes = 0;
            return;
        }
        var (rises, height) = (Fish.JumpElapsedPercent < .5f, Fish.Position.Y);
        if (splashes == 0 && rises && height > 0 || splashes == 1 && !rises && height < 0)
        {
            splashes++;
            Splashed?.Invoke();
        }
    }

    float WantedReeling
    {
        get
        {
            if (!Input.Held)
                return Fish.Fighting ? -1 : 0;
            var fastest = Fish.Fighting ? .5f : 1;
            return Math.Clamp(Input.Drag.Y / (MaxRadialDistance / 2), fastest / 2, fastest);
        }
    }

    void ReadDrag(float dt)
    {
        if (!Input.Held)
        {
            drag = default;
            Tension = Maths.MoveTowards(Tension, 0, Fall * dt);
            (reelForce, swing) = (0, Maths.MoveTowards(swing, 0, MaxPullDeltaDegrees * Maths.ToRadians * dt));
        }
        else if (!DartActive)
        {
            drag = new(WithDeadZone(Input.Drag.X), WithDeadZone(Input.Drag.Y));
            reelForce = (Maths.InverseLerp(0, MaxRadialDistance, drag.Y) + 1) * reel.Force;
            swing = dt * drag.X * 1.5f * MaxPullDeltaDegrees * Maths.ToRadians;
        }

        static float WithDeadZone(float way) =>
            MathF.Abs(way) < RadialDeadZone ? 0 : Math.Clamp(way, -MaxRadialDistance, MaxRadialDistance);
    }

    /// <summary>Wears the line at its greatest tension: it loses hit points, and holds less from then on. True when it snaps.</summary>
    bool WearLine(float dt)
    {
        strainedByDart &= TensionPercent > WarningShare;
        if (Tension < MaxTension)
            return false;
        var before = HPLeft;
        if (!Fish.Jumping)
            HPLeft -= TensionPercent * lineForFish.HPDecreaseMultiplier * dt;
        if (strainedByDart)
            wornInDarts += before - HPLeft;
        MaxTension = Maths.Lerp(.75f, 1, HPLeft / line.HP) * line.MaxTension;
        // A line is never tighter than what it still holds, so that letting go saves it at once.
        Tension = MathF.Min(Tension, MaxTension);
        return HPLeft <= 0 && canFail;
    }

    void PullFish(float dt)
    {
        var way = Maths.RotateTowards(Lure - boat, swing > 0 ? mostLeft : mostRight, MathF.Abs(swing), 0);
        Fish.ReelPull = Maths.MoveTowards(boat + way, boat, reelForce * reel.Speed * dt) - Lure;
        (Fish.ReelForce, Fish.ReelSpeed) = (reelForce, reel.Speed);
    }

    /// <summary>Takes what follows from the fish's move. `nose` is the point at which the line pulls.</summary>
    public FightOutcome LateUpdate(Vector3 nose)
    {
        var dt = Clock.DeltaTime;
        if (dt <= 0)
            return FightOutcome.None;
        Pull = Fish.SwimDirection;
        if (
            CanDart
            && !DartActive
            && !Fish.Panicky
            && Pull is FishPull.Left or FishPull.Right
            && Pull != lastPull
            && duration > MinDartStart
        )
            StartDart();
        lastPull = Pull;
        if (Fish.ForceLineSnap && canFail)
            return FightOutcome.Snapped;
        TightenLine(dt);
        if (Flees(dt))
            return FightOutcome.Spat;
        var distance = ((nose - boat) with { Y = 0 }).Length();
        if (distance < LandingDistance || Fish.DoneFighting && distance < LandingDistanceOfTired)
            return FightOutcome.Landed;
        Lure = nose;
        return FightOutcome.None;
    }

    void TightenLine(float dt)
    {
        Fish.ExhaustionForce = 0;
        if (!Fish.Fighting || Pull == FishPull.None)
        {
            Tension = Maths.MoveTowards(Tension, 0, Fall * dt);
            return;
        }
        var strain = MathF.Min(Fish.PullOnLine, reelForce) / 10;
        var (tension, exhaustion) = Strain();
        Fish.ExhaustionForce = exhaustion * strain;
        if (canFail && !Fish.Jumping)
            Tension += strain * tension * (strain * tension > 0 ? Rise : Fall) * dt;
    }

    /// <summary>
    /// How much the direction of the player's pull strains the line, and how much it tires the fish. A pull against the fish's
    /// run does most of both.
    /// </summary>
    (float Tension, float Exhaustion) Strain()
    {
        if (!Input.Held || drag.X == 0 && drag.Y < 0)
            return Pull == FishPull.Away ? (-.125f, -.125f) : (0, 0);
        var aside = Maths.InverseLerp(RadialDeadZone, MaxRadialDistance, MathF.Abs(drag.X));
        var fingerAbove = drag.Y < 0;
        if (Pull == FishPull.Away)
        {
            var strain =
                drag.X == 0 ? 2
                : fingerAbove ? 1
                : 1.5f;
            return (strain, strain);
        }
        if (drag.X == 0)
            return (.33f, .33f);
        var withFish = drag.X > 0 == (Pull == FishPull.Left);
        if (withFish)
            return fingerAbove ? (Maths.Lerp(0, -.25f, aside), Maths.Lerp(0, -.25f, aside)) : (0, 0);
        var against = Maths.Lerp(1, 2, aside);
        return (against, against + 1);
    }

    /// <summary>Whether the fish is lost, as it is when it stays at the far edge for a while and nobody pulls it back.</summary>
    bool Flees(float dt)
    {
        if (!canFail)
            return false;
        if (Fish.DistanceFromLakeEdge > FleeMargin * (1 + FleePercent))
        {
            fleeTimer = MathF.Max(0, fleeTimer - FleeDecay * dt);
            return false;
        }
        if (Input.Held && drag.Y >= 0)
        {
            fleeTimer = sinceFleeWarning = 0;
            return false;
        }
        fleeTimer += dt;
        if (fleeTimer >= fleeTime)
            return true;
        sinceFleeWarning += fleeTime - fleeTimer < 1 ? 3 * dt : dt;
        if (sinceFleeWarning >= TimeBetweenFleeWarnings)
        {
            sinceFleeWarning = 0;
            AboutToFlee?.Invoke();
        }
        return false;
    }

    float DartDuration
    {
        get
        {
            var tuning = GameplayConfigurationConstants.Instance;
            var seconds = Fish.FishEntry.Size.FishLevel switch
            {
                FishSize.Level.Medium => tuning.MediumQTEDuration,
                FishSize.Level.Large => tuning.LargeQTEDuration,
                FishSize.Level.Monster => tuning.MonsterQTEDuration,
                _ => tuning.LegendaryQTEDuration,
            };
            return seconds * (float)VeveduZoz.Instance.GetValue($"FishFight.QTEDurationMultiplier.{Fish.ReferenceFish!.ID}", null, 1);
        }
    }

    public void StartDart()
    {
        if (DartActive)
            return;
        dartRemaining = dartDuration = DartDuration;
        DartShareLeft = 1;
        Ring.StartDart(left: Pull == FishPull.Left);
        DartStarted?.Invoke();
    }

    /// <summary>Ends the dart if it is decided. With `forceEnd`, as when the player lets go, an open one is lost.</summary>
    public void CheckDart(bool forceEnd)
    {
        if (!DartActive)
            return;
        if ((Fish.Panicky ? true : Ring.Outcome ?? (forceEnd ? false : null)) is not { } success)
            return;
        // A player who cannot fail may go on trying until the target is in its place.
        if (!success && !canFail && (!Ring.IsTargetInPlace || Clock.TimeScale == 0))
            return;
        PulledAgainstDart = Ring.Outcome == false;
        Ring.EndDart();
        Fish.RespondToQuickTimeEvent(success);
        if (!success && canFail)
            (Tension, strainedByDart) = (MaxTension, true);
        DartEnded?.Invoke(success);
    }

    /// <summary>
    /// Gives the player a second chance with a line as good as new. A running dart is ended first, as it would tighten the line
    /// again.
    /// </summary>
    public void Mend()
    {
        CheckDart(forceEnd: true);
        Tension = 0;
        HPLeft = line.HP;
        MaxTension = line.MaxTension;
        wornInDarts = 0;
        fleeTimer = 0;
        sinceFleeWarning = 100;
    }
}
