using System.Numerics;
using Vantor.Engine;

namespace Halvik;

/// <summary>
/// The phase that takes the fish out of the water: it fights before the net, comes over the rim head first and is lifted. A giant is led
/// along the boat on a short line. The catch begins when the eye has followed it above the surface.
/// </summary>
public sealed class NetPhase : GenericPhase
{
    /// <summary>How much of the waves is left beside the boat, where the eye is at the surface.</summary>
    const float InLee = .02f;

    FishFightBehavior fish = null!;
    RotateFishOnLine sway = null!;
    Landing landing = null!;

    public override bool Countdown => false;

    LandingCameraController Eye => (LandingCameraController)CameraController!;

    public void SetFish(FishFightBehavior landed) => fish = landed;

    protected override void OnEnable()
    {
        base.OnEnable();
        Lake.Status.SetResetButtonToNothing();
        Lake.FishingLine.ReelInPercent = 1;
        Lake.WaterTransition.Enabled = true;
        LakeWaves.Strength = InLee;
        fish.Object.Add(sway = new RotateFishOnLine { Frequency = .7f, Magnitude = 30 });
        fish.Get<FishThrashBehavior>()?.Enabled = true;
        // At the frame's end would be too late: the landing's first picture would still show them.
        foreach (var warning in fish.Object.GetAllBelow<FishAttractionSonar>().ToList())
            warning.Object.DestroyNow();
        var staging = fish.Object.Require<FishStaging>();
        staging.Role = FishStaging.Part.Netted;
        staging.Settle();
        var size = CatchSize.Of(fish.FishEntry);
        Lake.Fisherman.Land(size);
        landing = size.Hold == CatchHold.Alongside ? new LandingAlongside(Lake, fish, size) : new LandingInNet(Lake, fish, size);
        Step(0);
        // Net and line come to the hands that now reach for them.
        Lake.Fisherman.Animator.Settle();
        Step(0);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        landing.End();
        LakeWaves.Strength = 1;
    }

    public void ShowCatch()
    {
        if (!fish.Exists())
            return;
        (fish.Transform.LocalScale, fish.Object.Require<FishAnimator>().Bend) = (Vector3.One, default);
        fish.Object.Add(new RotateFishOnLine { Frequency = .5f, Magnitude = 20 });
        SwitchToPhase<FishCaughtPhase>(caught => caught.SetFish(fish));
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
        Step(Clock.DeltaTime);
    }

    void Step(float seconds)
    {
        landing.Step(seconds, Eye);
        fish.Transform.Rotation *= sway.AppliedRotation;
        Lure!.Transform.Position = fish.Swimming.Body!.Mouth;
        Lake.FishingLine.Caught(Lake.Fisherman.Hand);
    }
}
