using System.Numerics;
using Vantor.Engine;

/// Takes the fish out of the water: it fights before the net, comes over the rim head first and is lifted. A giant is led
/// along the boat and taken by the jaw. The catch begins when the eye has followed it above the surface.
public sealed class NetPhase : GenericPhase
{
    /// Degrees a second.
    const float RotateSpeed = 240;

    /// Shares of the whole a second.
    const float Speed = .27f;

    /// Shares of the whole: the fish is at the boat, in the net, and out of the water with the eye behind it.
    const float AtBoat = .34f,
        InNet = .58f,
        Out = .93f;

    /// In a swell the half of the lens that is under water would hide the net: the boat gives lee, so much of the waves is left,
    /// from this share of the whole on.
    const float InLee = .12f,
        CalmAt = .16f;

    /// It reaches the surface, beats about itself, and is lifted.
    static readonly float[] SplashesAt = [.28f, .50f, .74f];

    /// Metres from the angler: where the net waits, to the right and towards the eye, and how high it is lifted.
    const float Aside = .46f,
        Before = .95f,
        Lifted = .42f;

    /// Metres, and lengths of the fish: the lens is half under water, and hides what is just at the surface.
    const float Deep = .16f,
        DeepForLength = .12f;

    /// Degrees by which the opening has turned up when the net is lifted.
    const float Upturned = 64;

    FishFightBehavior? fish;
    FishAnimator animator = null!;
    RotateFishOnLine? sway;
    LandingNet? net;
    CatchSize size;
    Vector3 startPosition;
    float percentComplete;
    int splashes;

    public override bool Countdown => false;

    FishRenderer Body => fish!.Swimming.Body!;
    bool IsGiant => size.Hold == CatchHold.Alongside;

    public void SetFish(FishFightBehavior landed)
    {
        fish = landed;
        fish.Object.Add(sway = new RotateFishOnLine { Frequency = .7f, Magnitude = 30 });
        fish.Get<FishStaging>()?.Role = FishStaging.Part.Netted;
        fish.Get<FishThrashBehavior>()?.Enabled = true;
        animator = fish.Object.Require<FishAnimator>();
        startPosition = fish.Transform.Position;
        size = CatchSize.Of(fish.FishEntry);
        ((LandingCameraController)CameraController!).Fish = Body;
        Lake.Fisherman.Land(size);
        if (!IsGiant)
            Lake.GameplayContent.Add((net = LandingNet.Make()).Object);
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        Lake.Status.SetResetButtonToNothing();
        Lake.FishingLine.ReelInPercent = 1;
        Lake.WaterTransition.Enabled = true;
        (percentComplete, splashes) = (0, 0);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        net.OrNull()?.Object.Destroy();
        LakeWaves.Strength = 1;
    }

    public void ShowCatch()
    {
        if (!fish.Exists())
            return;
        (fish.Transform.LocalScale, animator.Bend) = (Vector3.One, default);
        fish.Object.Add(new RotateFishOnLine { Frequency = .5f, Magnitude = 20 });
        SwitchToPhase<FishCaughtPhase>()!.SetFish(fish);
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (!fish.Exists())
            return;
        if (Lake.WaterTransition.CenterAboveWater)
        {
            ShowCatch();
            return;
        }
        percentComplete += Speed * Clock.DeltaTime;
        LakeWaves.Strength = Maths.Lerp(1, InLee, percentComplete / CalmAt);
        var (place, rotation) = IsGiant ? AlongBoat() : IntoNet();
        fish.Transform.Position = Maths.Lerp(startPosition, place, Maths.SmoothRamp(0, AtBoat, percentComplete));
        fish.Transform.Rotation = Maths.RotateTowards(
            fish.Transform.Rotation,
            rotation * sway!.AppliedRotation,
            RotateSpeed * Clock.DeltaTime
        );
        Lure!.Transform.Position = Body.Mouth;
        Lake.FishingLine.Caught(Lake.Fisherman.Hand);
        ((LandingCameraController)CameraController!).Rises = percentComplete > Out;
        if (splashes < SplashesAt.Length && percentComplete > SplashesAt[splashes])
        {
            splashes++;
            Lake.Splash(FishingEffects.LureSplash, Body.Center, 8, .5f + Body.Length);
        }
    }

    /// Where the fish belongs now, and the net with it.
    (Vector3 Place, Quaternion Rotation) IntoNet()
    {
        var (angler, length) = (Lake.Fisherman, size.Length);
        var radius = MathF.Max(.17f, .27f * length);
        var lift = Maths.SmoothRamp(InNet, Out, percentComplete);
        var tilt = Upturned * lift * Maths.ToRadians;
        var opening = Vector3.Normalize(new Vector3(-MathF.Cos(tilt), MathF.Sin(tilt), -.22f));
        var rim = angler.Transform.Position + new Vector3(Aside + .34f * length, 0, -Before - radius);
        // On the sea a trough would bare the fish, and a crest hide the lifted net.
        rim.Y = LakeWaves.HeightAt(rim.X, rim.Z) + Maths.Lerp(-Deep - DeepForLength * length - .5f * radius, Lifted + .06f * length, lift);
        net!.Hold(rim, opening, radius, MathF.Max(.30f, .58f * length), angler.LeftHand);
        angler.HoldNet(rim);

        // It hangs back and turns its head away until the net is under it.
        var isFree = 1 - Maths.SmoothRamp(AtBoat, InNet, percentComplete);
        var (pull, shake) = (MathF.Sin(Clock.Time * 5.2f), MathF.Sin(Clock.Time * 8.3f));
        animator.Bend = new(0, (.15f + .45f * isFree) * shake + .5f * lift);
        var nose = Vector3.Transform(-opening, Maths.Yaw(26 * shake * isFree));
        var place = rim + opening * length * (.06f + isFree * (.80f + .12f * pull));
        return (place, Maths.LookRotation(nose, Body.Model.Body.Flat ? -Vector3.UnitZ : Vector3.UnitY));
    }

    (Vector3 Place, Quaternion Rotation) AlongBoat()
    {
        var angler = Lake.Fisherman;
        var isFar = 1 - Maths.SmoothRamp(.72f, Out, percentComplete);
        var shake = MathF.Sin(Clock.Time * 4.1f) * isFar;
        animator.Bend = new(0, .35f * shake);
        var place = angler.AlongBoat(Body) + new Vector3(.12f + .06f * shake, 0, -.12f) * (size.Length * isFar);
        place.Y = Maths.Lerp(place.Y, LakeWaves.HeightAt(place.X, place.Z) - 2 * Deep - Body.Extents.Y, isFar);
        return (place, Maths.Yaw(18 * shake) * angler.CatchRotation(Body));
    }
}
