using Vantor.Engine;

namespace Halvik;

/// <summary>Shakes its object now and then, so that it isn't overlooked.</summary>
public sealed class LakeSpotShakeController : Component
{
    float shakeTimer,
        randomRestPeriod;
    bool isShaking;

    /// <summary>The effect that is toggled for each shake; null for the usual effect of a sign.</summary>
    public SFXPackageController? ShakeController { get; set; }

    /// <summary>How long a shake lasts, in seconds.</summary>
    public float ShakePeriod { get; init; } = .8f;
    public float RestPeriod { get; init; } = 2.2f;

    /// <summary>The share of the rest between two shakes that chance may add or take.</summary>
    public float RestPeriodRandomness { get; init; } = .5f;

    protected override void OnStart()
    {
        ShakeController ??= EffectLibrary.AddTo(Object, EffectLibrary.SignShakes);
        randomRestPeriod = RestPeriod;
    }

    protected override void OnUpdate()
    {
        shakeTimer += Clock.DeltaTime;
        if (shakeTimer <= (isShaking ? ShakePeriod : randomRestPeriod))
            return;
        if (isShaking)
            randomRestPeriod = GlobalRandom.Range(RestPeriod * (1 - RestPeriodRandomness), RestPeriod * (1 + RestPeriodRandomness));
        (shakeTimer, isShaking) = (0, !isShaking);
        ShakeController!.ToggleTest = true;
    }
}
