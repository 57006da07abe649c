using System.Numerics;
using Vantor.Engine;

/// Lifts the fish out of the water to where the angler holds it.
public sealed class NetPhase : GenericPhase
{
    const float RotateSpeed = 180;

    /// Shares of the way a second.
    const float RiseSpeed = .5f;

    FishFightBehavior? fish;
    Vector3 startPosition;
    float percentComplete;

    public override bool Countdown => false;

    public void SetFish(FishFightBehavior landed)
    {
        fish = landed;
        fish.Object.Add(new RotateFishOnLine { Frequency = .7f, Magnitude = 30 });
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        Lake.Status.SetResetButtonToNothing();
        Lake.FishingLine.ReelInPercent = 1;
        startPosition = Lure!.Transform.Position;
        percentComplete = 0;
        Lake.WaterTransition.Enabled = true;
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        if (!fish.Exists())
            return;
        var hanging = Maths.Euler(-90, 0, 0);
        fish.Transform.Rotation = Maths.RotateTowards(fish.Transform.Rotation, hanging, RotateSpeed * Clock.DeltaTime);
        var above = Lake.WaterTransition.CenterAboveWater;
        percentComplete = above ? 1 : percentComplete + RiseSpeed * Clock.DeltaTime;
        var mouth = Maths.Lerp(startPosition, Lake.Fisherman.DisplayFishPosition.Transform.Position, percentComplete);
        Lure!.Transform.Position = mouth;
        fish.Transform.Position += mouth - fish.Mouth.Transform.Position;
        if (above)
            SwitchToPhase<FishCaughtPhase>()!.SetFish(fish);
    }
}

/// A fish that hangs on the line sways. Several of these add up.
public sealed class RotateFishOnLine : Component
{
    float time;
    Quaternion applied = Quaternion.Identity;

    /// Swings a second, and degrees to each side.
    public float Frequency { get; init; } = 1;
    public float Magnitude { get; init; } = 45;

    protected override void OnLateUpdate()
    {
        time += Clock.DeltaTime;
        var sway = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Sin(MathF.Tau * Frequency * time) * Magnitude * Maths.ToRadians);
        Transform.LocalRotation = Transform.LocalRotation * Quaternion.Inverse(applied) * sway;
        applied = sway;
    }
}
