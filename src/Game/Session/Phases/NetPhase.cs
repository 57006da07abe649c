using System.Numerics;
using Vantor.Engine;

/// Brings the fish out from under the boat and lifts it, with the net beneath, towards where the angler holds it.
public sealed class NetPhase : GenericPhase
{
    const float RotateSpeed = 180;

    /// Shares of the way a second. The way leads alongside first, and from there up.
    const float RiseSpeed = .38f;
    const float Alongside = .36f;

    /// Metres from the hand, outboard and down from the surface, at which the fish begins to rise.
    const float Outboard = .55f,
        BelowHull = .6f;

    /// Lengths of the fish: how far its mouth has risen when the way ends.
    const float Rise = 1.05f;

    /// By the mouth, with a side to the camera.
    public static readonly Quaternion Hanging = Maths.Euler(270, 270, 0);

    FishFightBehavior? fish;
    RotateFishOnLine? sway;
    LandingNet? net;
    Vector3 startPosition;
    float percentComplete;

    public override bool Countdown => false;

    public void SetFish(FishFightBehavior landed)
    {
        fish = landed;
        fish.Object.Add(sway = new RotateFishOnLine { Frequency = .7f, Magnitude = 30 });
        fish.Get<FishStaging>()?.Role = FishStaging.Part.Netted;
        startPosition = fish.Mouth.Transform.Position;
        ((LandingCameraController)CameraController!).Fish = fish.Swimming.Body;
        Lake.GameplayContent.Add((net = LandingNet.Make()).Object);
        PoseAngler(fish.FishEntry);
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        Lake.Status.SetResetButtonToNothing();
        Lake.FishingLine.ReelInPercent = 1;
        percentComplete = 0;
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        net.OrNull()?.Object.Destroy();
    }

    /// Also for a catch that was never in the net.
    public void PoseAngler(FishEntry caught)
    {
        Lake.WaterTransition.Enabled = true;
        Lake.Fisherman.ShowCatch(CatchSize.Of(caught));
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (!fish.Exists())
            return;
        var above = Lake.WaterTransition.CenterAboveWater;
        fish.Transform.Rotation = Maths.RotateTowards(
            fish.Transform.Rotation,
            Hanging * sway!.AppliedRotation,
            above ? 360 : RotateSpeed * Clock.DeltaTime
        );
        percentComplete = above ? 1 : percentComplete + RiseSpeed * Clock.DeltaTime;
        if (above)
        {
            fish.Transform.LocalScale = Vector3.One;
            fish.Object.Add(new RotateFishOnLine { Frequency = .5f, Magnitude = 20 });
        }
        var (angler, body) = (Lake.Fisherman, fish.Swimming.Body!);
        var display = angler.DisplayFishPosition.Transform.Position;
        var mouth = above ? display : OnTheWayTo(display, body.Length);
        if (fish.Mouth.Transform.Position.Y <= 0 && mouth.Y > 0 && !above)
            Lake.Splash(FishingEffects.LureSplash, mouth, 5, body.Length * .6f);
        Lure!.Transform.Position = mouth;
        fish.Transform.Position += mouth - fish.Mouth.Transform.Position;
        Lake.FishingLine.Caught(angler.Hand);
        var scoop = 1 - Maths.SmoothRamp(0, .8f, percentComplete);
        net!.Hold(
            mouth + new Vector3(scoop, -.85f - .5f * scoop, scoop) * body.Length,
            .3f * body.Length,
            angler.Transform.Position + Vector3.UnitY
        );
        if (above)
            SwitchToPhase<FishCaughtPhase>()!.SetFish(fish);
    }

    Vector3 OnTheWayTo(Vector3 display, float length)
    {
        var alongside = new Vector3(display.X - Outboard, -BelowHull, display.Z);
        return percentComplete < Alongside
            ? Maths.Lerp(startPosition, alongside, Maths.SmoothRamp(0, Alongside, percentComplete))
            : alongside + Vector3.UnitY * ((BelowHull + Rise * length) * Maths.InverseLerp(Alongside, 1, percentComplete));
    }
}
