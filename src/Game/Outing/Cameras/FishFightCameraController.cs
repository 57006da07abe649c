using System.Numerics;
using Vantor.Engine;

namespace Halvik;

/// <summary>Follows the hooked fish from the boat's side, keeps it inside a band of the picture, and comes up with its leaps.</summary>
public sealed class FishFightCameraController : SurfaceCameraController
{
    /// <summary>The height over the ground, in metres, that the camera goes to, and the least on its way there.</summary>
    const float AboveWeeds = 1.3f,
        AboveFloor = .5f;

    const float NearestShare = .9f;

    /// <summary>
    /// The lens for a leap in degrees, the speed at which it changes, and the distance in lengths of the fish, with what comes off it for a
    /// slender one.
    /// </summary>
    const float LeapLens = 54,
        LeapLensSpeed = 180,
        LeapDistance = 1.1f,
        LongerIsNearer = .03f;

    /// <summary>The least distance from a leaping fish, in its lengths, at which one that stands upright still fits into the picture.</summary>
    const float LeastLeapDistance = 1.02f;

    /// <summary>
    /// The height above the water that the camera looks at during a leap, in lengths of the fish, and the share by which it follows the
    /// fish.
    /// </summary>
    const float LeapAim = .52f,
        FollowsLeap = .5f;

    /// <summary>The depth of the camera, in metres, from which on it looks ahead and no more at a fish below it when it leaves the water.</summary>
    const float Emerging = .8f;

    /// <summary>The least height of the camera over the waves, in metres.</summary>
    const float OverWaves = .26f;

    /// <summary>The share of their height that waves keep during a leap, and how fast they change: a swell would hide its foot.</summary>
    const float CalmAtLeap = .35f,
        Calming = 1.6f;

    /// <summary>Seconds in which the camera follows a leap, counted without slow motion.</summary>
    const float LeapSmoothTime = .14f;

    const float ShakeRoll = 10,
        ShakePitch = 4;
    const float RollSpeed = 50,
        PitchSpeed = 25;

    Vector3 positionVelocity;
    float pitch,
        yaw,
        pitchVelocity,
        yawVelocity;
    float shakeMagnitude,
        shakePhase;

    public FishFightBehavior? Target { get; set; }

    static GameplayConfigurationConstants Tuning => GameplayConfigurationConstants.Instance;

    public void Shake() => (shakeMagnitude, shakePhase) = (1, 0);

    protected override void OnEnable()
    {
        base.OnEnable();
        var turn = Maths.ToEuler(Eye.Rotation);
        (pitch, yaw) = (turn.X, turn.Y);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        LakeWaves.Strength = 1;
    }

    protected override void OnLateUpdate()
    {
        var dt = Clock.DeltaTime;
        if (!Target.Exists() || dt <= 0)
            return;
        var leap = Target.Get<FishStaging>()?.Leap;
        LakeWaves.Strength = Maths.MoveTowards(LakeWaves.Strength, leap is { IsWatched: true } ? CalmAtLeap : 1, Calming * RealStep);
        if (leap is { IsWatched: true })
        {
            WatchLeap(leap, Target.Swimming.Body!);
            return;
        }
        Zoom(dt);
        var fish = Target.Transform.Position;
        var body = Target.Swimming.Body!;
        var fitting = DistanceToFit(body);
        var goal = InOpenWater(new(fish.X, fish.Y + .3f, fish.Z - MathF.Max(Tuning.CameraFightingDistance, fitting)), AboveWeeds);
        var place = Maths.SmoothDamp(Eye.Position, goal, ref positionVelocity, Tuning.CameraFightingPositionSmoothTime, dt);
        // A fish that is hauled in comes faster than the camera moves back.
        place.Z = MathF.Min(place.Z, fish.Z - fitting * NearestShare);
        Eye.Position = InOpenWater(place, AboveFloor);

        var seen = Camera.WorldToViewport(fish);
        var aim = Camera.ViewportToWorld(
            new(
                ComputeLookAtForScreenCoordinate(seen.X, vertical: false),
                ComputeLookAtForScreenCoordinate(seen.Y, vertical: true),
                MathF.Max(seen.Z, .1f)
            )
        );
        var wanted = Maths.ToEuler(Maths.LookRotation(aim - Eye.Position));
        pitch = Maths.SmoothDampAngle(pitch, wanted.X, ref pitchVelocity, Tuning.CameraFightingRotationSmoothTime, dt);
        yaw = Maths.SmoothDampAngle(yaw, wanted.Y, ref yawVelocity, Tuning.CameraFightingRotationSmoothTime, dt);
        Eye.Rotation = Maths.Euler(pitch, yaw, 0);
        KeepInView(Visible(body.Center), body.Length * .55f);
        var kept = Maths.ToEuler(Eye.Rotation);
        (pitch, yaw) = (kept.X, kept.Y);
        Eye.Rotation *= ShakeNow(dt);
    }

    /// <summary>Watches a leap from low over the water, so that the fish is seen against the sky.</summary>
    void WatchLeap(LeapStaging leap, FishRenderer body)
    {
        Camera.FieldOfView = Maths.MoveTowards(Camera.FieldOfView, LeapLens, LeapLensSpeed * RealStep);
        var back = Vector3.Transform(-Vector3.UnitZ, Maths.Yaw(leap.EyeAround));
        var goal = InOpenWater(leap.Middle + back * (leap.Length * (LeapDistance - LongerIsNearer * leap.Slenderness)), TransitionHeight);
        goal.Y = MathF.Max(0, CrestBetween(goal, leap.Stage)) + MathF.Max(OverWaves, leap.EyeHeight);
        Eye.Position = Maths.SmoothDamp(Eye.Position, goal, ref positionVelocity, LeapSmoothTime, RealStep);
        var aim = leap.Middle + new Vector3(0, leap.Length * LeapAim, 0);
        var fish = Visible(body.Center);
        // The fish may come out, and grow, faster than the eye moves back.
        var away = (Eye.Position - fish) with
        {
            Y = 0,
        };
        if (away.Length() is > .01f and var distance && distance < LeastLeapDistance * body.Length)
            Eye.Position += away * (LeastLeapDistance * body.Length / distance - 1);
        if (leap.IsInAir)
            aim = Vector3.Lerp(aim, fish, FollowsLeap);
        var wanted = Maths.ToEuler(Maths.LookRotation(aim - Eye.Position));
        pitch = Maths.SmoothDampAngle(pitch, wanted.X, ref pitchVelocity, LeapSmoothTime, RealStep);
        yaw = Maths.SmoothDampAngle(yaw, wanted.Y, ref yawVelocity, LeapSmoothTime, RealStep);
        Eye.Rotation = Maths.Euler(pitch, yaw, 0);
        KeepInView(fish, MathF.Max(body.Extents.Y, body.Length * .4f));
    }

    /// <summary>The fish, or the place where it is under water for an eye above it: that would see nothing but blue down there.</summary>
    Vector3 Visible(Vector3 fish) =>
        fish with
        {
            Y = Maths.Lerp(fish.Y, MathF.Max(fish.Y, 0), Maths.InverseLerp(-Emerging, 0, Eye.Position.Y)),
        };

    /// <summary>The highest wave between two points.</summary>
    static float CrestBetween(Vector3 from, Vector3 to)
    {
        const int Samples = 5;
        var crest = float.MinValue;
        for (var i = 0; i <= Samples; i++)
        {
            var at = Vector3.Lerp(from, to, (float)i / Samples);
            crest = MathF.Max(crest, LakeWaves.HeightAt(at.X, at.Z));
        }
        return crest;
    }

    Vector3 InOpenWater(Vector3 place, float aboveGround)
    {
        // Away from a bank, towards the middle of the water.
        var middle = Lake.Boat.Transform.Position.X;
        while (place.X != middle && Lake.LakeCastArea.DepthAt(place) < aboveGround + TransitionHeight)
            place.X = Maths.MoveTowards(place.X, middle, .05f);
        if (Lake.LakeCastArea.Floor is { } floor)
            place.Y = MathF.Max(place.Y, MathF.Min(floor(place.X, place.Z) + aboveGround, -TransitionHeight));
        return IsUnderHull(place) ? place with { Y = MathF.Min(place.Y, BelowKeel) } : place;
    }

    /// <summary>Narrows the lens while the fish swims away, and widens it when the fish comes nearer.</summary>
    void Zoom(float dt)
    {
        var lens = Tuning.CameraFightingZoomFOV;
        var goal = Target!.Fight.Resting
            ? lens
            : lens * Maths.Lerp(.65f, 1.1f, Maths.Clamp01(Maths.DeltaAngle(Target.Fight.SwimAngle, 90) / 180));
        Camera.FieldOfView = Maths.MoveTowards(Camera.FieldOfView, goal, Tuning.CameraFightingZoomSpeed * dt);
    }

    /// <summary>
    /// The point to look at so that the fish comes back to the edge of its band in the picture; the middle while it is inside.
    /// </summary>
    public float ComputeLookAtForScreenCoordinate(float coordinate, bool vertical)
    {
        if (vertical && Target is { Fight.Jumping: true })
            return coordinate;
        var edge = Tuning.CameraFightingScreenPercentEdge;
        var low = edge + (vertical ? Tuning.CameraFightingScreenPercentAddedFromBottom : 0);
        var high = MathF.Max(1 - edge, low);
        return coordinate < low ? coordinate + .5f - low
            : coordinate > high ? coordinate - .5f + edge
            : .5f;
    }

    Quaternion ShakeNow(float dt)
    {
        if (shakeMagnitude <= 0)
            return Quaternion.Identity;
        shakeMagnitude -= dt;
        shakePhase += dt;
        return Maths.Euler(
            MathF.Cos(shakePhase * PitchSpeed) * ShakePitch * shakeMagnitude,
            0,
            MathF.Sin(shakePhase * RollSpeed) * ShakeRoll * shakeMagnitude
        );
    }
}
