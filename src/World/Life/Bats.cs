using System.Collections;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>Sends out a group of bats now and then.</summary>
public sealed class BatLauncher : Component
{
    public required SceneObject batPrefab { get; init; }
    public int flightGroup { get; private set; }
    public float spawnInterval { get; private set; }

    float timer;

    protected override void OnStart() => Draw();

    protected override void OnUpdate()
    {
        timer += Clock.DeltaTime;
        if (timer >= spawnInterval)
            Launch();
    }

    void Launch()
    {
        for (var i = 0; i < flightGroup; i++)
            batPrefab.Clone(Object);
        timer = 0;
        Draw();
    }

    void Draw() => (spawnInterval, flightGroup) = (GlobalRandom.Range(3f, 80f), GlobalRandom.Range(2, 20));
}

/// <summary>A bat flies backwards along its own z axis, with sudden turns. It is gone when nobody has seen it for a while.</summary>
public sealed class BatSense : Component
{
    const float SecondsOutOfSight = 3;

    public float flightSpeed { get; init; } = 1.25f;

    /// <summary>The most degrees by which a bat turns to either side at a time.</summary>
    public float orientRange { get; init; } = 45;

    /// <summary>The height in metres below which a bat climbs.</summary>
    public float minHeight { get; init; } = .5f;
    public float newXturn { get; private set; }
    public float newYturn { get; private set; }

    float straightDuration,
        timer;
    bool wasVisible = true;

    protected override void OnStart() => straightDuration = GlobalRandom.Range(1f, 3f);

    protected override void OnUpdate()
    {
        Transform.Position -= Transform.Forward * (flightSpeed * Clock.DeltaTime);
        if (Transform.Position.Y < 0)
            Object.Destroy();
        timer += Clock.DeltaTime;
        if (timer >= straightDuration)
            Turn();
        Watch();
    }

    void Turn()
    {
        var isLow = Transform.Position.Y <= minHeight;
        newXturn = isLow ? 20 : GlobalRandom.Range(-orientRange, orientRange);
        newYturn = GlobalRandom.Range(-orientRange, orientRange);
        Transform.LocalRotation *= Maths.Euler(newXturn, newYturn, 0);
        straightDuration = isLow ? GlobalRandom.Range(.5f, 3f) : GlobalRandom.Range(2f, 10f);
        timer = 0;
    }

    void Watch()
    {
        var isVisible = Object.GetBelow<Renderer>() is { IsVisible: true };
        if (isVisible == wasVisible)
            return;
        wasVisible = isVisible;
        if (isVisible)
            StopAllRoutines();
        else
            StartRoutine(DestroyLater(SecondsOutOfSight));
    }

    IEnumerator DestroyLater(float delay)
    {
        yield return Wait.Seconds(delay);
        Object.Destroy();
    }

    protected override void OnDisable() => Object.Destroy();
}
