using System.Numerics;
using Vantor.Engine;

/// Shakes its object now and then, so that it isn't overlooked.
public sealed class LakeSpotShakeController : Component
{
    const float Degrees = 5,
        ShakesPerSecond = 4;

    float shakeTimer,
        randomRestPeriod;
    Quaternion rest;
    bool isShaking;

    /// Seconds.
    public float ShakePeriod { get; init; } = .8f;
    public float RestPeriod { get; init; } = 2.2f;

    /// Share of the rest that chance may add or take.
    public float RestPeriodRandomness { get; init; } = .5f;

    protected override void OnStart() => (randomRestPeriod, rest) = (RestPeriod, Transform.LocalRotation);

    protected override void OnUpdate()
    {
        shakeTimer += Clock.DeltaTime;
        if (shakeTimer > (isShaking ? ShakePeriod : randomRestPeriod))
        {
            shakeTimer = 0;
            isShaking = !isShaking;
            if (!isShaking)
            {
                randomRestPeriod = GlobalRandom.Range(RestPeriod * (1 - RestPeriodRandomness), RestPeriod * (1 + RestPeriodRandomness));
                Transform.LocalRotation = rest;
            }
        }
        if (!isShaking)
            return;
        // It swells and fades: no jump at either end.
        var strength = MathF.Sin(MathF.PI * shakeTimer / ShakePeriod);
        var degrees = Degrees * strength * MathF.Sin(shakeTimer * ShakesPerSecond * MathF.Tau);
        Transform.LocalRotation = rest * Quaternion.CreateFromAxisAngle(Vector3.UnitZ, degrees * Maths.ToRadians);
    }
}
