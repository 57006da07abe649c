using System.Numerics;
using Vantor.Engine;

/// Lifts the fish out of the water to where the angler holds it.
public sealed class NetPhase : GenericPhase
{
    const float RotateSpeed = 180;

    /// Shares of the way a second.
    const float RiseSpeed = .5f;

    /// The angler turns to whoever looks on.
    const float AnglerFaces = 165;

    /// By the mouth, with a side to the camera.
    public static readonly Quaternion Hanging = Maths.Euler(270, 270, 0);

    FishFightBehavior? fish;
    RotateFishOnLine? sway;
    Vector3 startPosition;
    float percentComplete;

    public override bool Countdown => false;

    public void SetFish(FishFightBehavior landed)
    {
        fish = landed;
        fish.Object.Add(sway = new RotateFishOnLine { Frequency = .7f, Magnitude = 30 });
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        Lake.Status.SetResetButtonToNothing();
        Lake.FishingLine.ReelInPercent = 1;
        startPosition = Lure!.Transform.Position;
        percentComplete = 0;
        PoseAngler();
    }

    /// Also for a catch that was never in the net.
    public void PoseAngler()
    {
        Lake.WaterTransition.Enabled = true;
        Lake.Fisherman.Animator.ShowsCatch = true;
        Lake.Fisherman.Transform.Rotation = Maths.Yaw(AnglerFaces);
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
        var mouth = Maths.Lerp(startPosition, Lake.Fisherman.DisplayFishPosition.Transform.Position, MathF.Min(percentComplete, 1));
        Lure!.Transform.Position = mouth;
        fish.Transform.Position += mouth - fish.Mouth.Transform.Position;
        if (above)
            SwitchToPhase<FishCaughtPhase>()!.SetFish(fish);
    }
}
