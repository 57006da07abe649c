using System.Numerics;
using Vantor.Engine;

namespace Halvik;

/// <summary>A boat that sails on and on, rocking.</summary>
public sealed class boatMover : Component
{
    /// <summary>Metres a second.</summary>
    public float sailSpeed { get; init; } = 1;

    /// <summary>Seconds until the hull rolls the other way.</summary>
    public float rockDuration { get; init; } = .7f;
    public float rollValue { get; init; } = .4f;

    /// <summary>How fast the hull climbs out of the water until it drops back.</summary>
    public float bobFactor { get; init; } = .001f;
    public bool rockRight { get; private set; }

    float timer;

    protected override void OnUpdate()
    {
        timer += Clock.DeltaTime;
        var place = Transform.Position + Transform.TransformDirection(new Vector3(0, bobFactor, sailSpeed) * Clock.DeltaTime);
        Transform.Position = place.Y > .01f ? place with { Y = 0 } : place;
        if (timer >= rockDuration)
            RockChange();
        Transform.LocalRotation *= Maths.Euler((rockRight ? rollValue : -rollValue) * Clock.DeltaTime, 0, 0);
    }

    public void RockChange() => (timer, rockRight) = (0, !rockRight);

    public void KillBoat() => Object.Destroy();
}

/// <summary>A duck that swims on a level course.</summary>
public sealed class duckSwim : Component
{
    public float swimSpeed { get; init; } = -.6f;
    public float InitialY { get; private set; }

    protected override void OnCreate() => InitialY = Transform.Position.Y;

    protected override void OnUpdate()
    {
        Transform.Position = (Transform.Position + Transform.Forward * (swimSpeed * Clock.DeltaTime)) with { Y = InitialY };
    }
}

/// <summary>An eagle that soars along its own up axis in wide bows, now to this side, now to that.</summary>
public sealed class @eagle : Component
{
    /// <summary>Metres that the eagle flies in a sixtieth of a second.</summary>
    public float speed { get; init; } = .1f;
    public float maxTurn { get; init; } = 20;

    /// <summary>Seconds from the beginning of one bow to that of the next.</summary>
    public float turnDuration { get; init; } = 7;
    public float straightTime { get; init; } = 5;
    public bool turnRight { get; private set; }
    public float turnAmount { get; private set; }

    float flightTimer;

    protected override void OnUpdate()
    {
        var steps = Clock.DeltaTime * 60;
        Transform.Position += Transform.Up * (speed * steps);
        Transform.LocalRotation *= Maths.Euler(0, 0, turnAmount * steps);
        flightTimer += Clock.DeltaTime;
        if (flightTimer >= turnDuration)
            NewFlight();
        else if (flightTimer >= straightTime)
            turnAmount = Math.Clamp(turnAmount + (turnRight ? Clock.DeltaTime : -Clock.DeltaTime), -maxTurn, maxTurn);
    }

    public void NewFlight() => (flightTimer, turnRight) = (0, !turnRight);
}
