using System.Numerics;
using Vantor.Engine;

namespace Halvik;

/// <summary>Makes a lure wobble in its own way, the more the faster it moves.</summary>
public sealed class LureAnimation : Component
{
    /// <summary>One swing about an axis.</summary>
    public sealed record AnimationEntry
    {
        public Vector3 Axis { get; init; } = Vector3.UnitY;

        /// <summary>Swings a second.</summary>
        public float Frequency { get; init; } = 1;

        /// <summary>Degrees from one end to the other.</summary>
        public float Magnitude { get; init; } = 15;

        /// <summary>How much the lure's speed changes the frequency; 0 for not at all.</summary>
        public float FrequencyVelocityMultiplier { get; init; }

        /// <summary>How much the lure's speed changes the magnitude; 0 for not at all.</summary>
        public float MagnitudeVelocityMultiplier { get; init; } = 1;

        /// <summary>Degrees that a fast lure leans.</summary>
        public float AdditionalAngleVelocityMultiplier { get; init; }
    }

    /// <summary>How the lures of each family move: crankbaits shiver and dig, spoons roll, jigs nod.</summary>
    static readonly Dictionary<string, AnimationEntry[]> Ways = new()
    {
        ["crankbait"] = [Swing(Vector3.UnitY, 5, 34), Swing(Vector3.UnitZ, 5, 26), Swing(Vector3.UnitX, .4f, 5, lean: 14)],
        ["minnow"] = [Swing(Vector3.UnitY, 3.6f, 26), Swing(Vector3.UnitZ, 3.6f, 38), Swing(Vector3.UnitX, .5f, 6, lean: 6)],
        ["topwater"] = [Swing(Vector3.UnitY, 1.7f, 62), Swing(Vector3.UnitX, 1.7f, 8, lean: -10)],
        ["spoon"] = [Swing(Vector3.UnitZ, 1.9f, 130), Swing(Vector3.UnitY, 1.9f, 42)],
        ["spinner"] = [Swing(Vector3.UnitZ, 2.2f, 18), Swing(Vector3.UnitY, 1.1f, 10)],
        ["jig"] = [Swing(Vector3.UnitX, 1.1f, 34, lean: -12), Swing(Vector3.UnitY, .7f, 14)],
        ["softbait"] = [Swing(Vector3.UnitY, 2.6f, 30), Swing(Vector3.UnitX, .8f, 14)],
        ["fly"] = [Swing(Vector3.UnitX, 1.4f, 26), Swing(Vector3.UnitZ, .9f, 16)],
    };

    /// <summary>Degrees from the line of sight at which a lure shows its side.</summary>
    const float ThreeQuarters = 62;

    Vector3 lastPos;
    float sideTurn,
        side = -1;

    /// <summary>How far each swing has come, in radians.</summary>
    float[] periodOffsets = [];

    public required SceneObject Target { get; init; }
    public AnimationEntry[] Animations { get; init; } = [];
    public float VelocityMultiplier { get; set; } = 50;

    /// <summary>How fast the wobble dies away, a second.</summary>
    public float MaxSpeedDecay { get; init; } = .5f;
    public float DecayingSpeed { get; set; }

    /// <summary>Wobbles as it did last, whatever the lure does: for lures on show.</summary>
    public bool IgnorePosition { get; set; }

    /// <summary>Whether the cast lure is turned away from the line of sight, so that one sees its side.</summary>
    public bool ShowsSide { get; set; }
    public Vector3 Velocity { get; private set; }

    public static AnimationEntry[] For(LureBody lure) => Ways.GetValueOrDefault(lure.Family) ?? Ways["minnow"];

    static AnimationEntry Swing(Vector3 axis, float frequency, float magnitude, float lean = 0) =>
        new()
        {
            Axis = axis,
            Frequency = frequency,
            Magnitude = magnitude,
            AdditionalAngleVelocityMultiplier = lean,
        };

    protected override void OnStart() => lastPos = Target.Transform.Position;

    protected override void OnUpdate()
    {
        var time = Clock.DeltaTime;
        if (time <= 0)
            return;
        // `VelocityMultiplier` is meant for sixty frames a second.
        Velocity = (Target.Transform.Position - lastPos) * (VelocityMultiplier / 60 / time);
        lastPos = Target.Transform.Position;
    }

    protected override void OnPhysics() => Wobble(Clock.PhysicsStep);

    float TurnToSide()
    {
        if (!ShowsSide || Camera.Main?.Transform is not { } eye)
            return 0;
        var heading = Maths.DeltaAngle(Maths.ToEuler(eye.Rotation).Y, Maths.ToEuler(Transform.Rotation).Y);
        if (MathF.Abs(heading) is > 30 and < 150)
            side = MathF.Sign(heading);
        return Maths.DeltaAngle(heading, side * Math.Clamp(MathF.Abs(heading), ThreeQuarters, 180 - ThreeQuarters));
    }

    public void Wobble(float seconds)
    {
        if (!IgnorePosition)
            DecayingSpeed = Velocity.Length() switch
            {
                var speed when speed > DecayingSpeed => speed,
                // A lure that stops begins to slow down from a full wobble, however fast it was.
                < 1 when DecayingSpeed > 1 => 1,
                var speed => Maths.MoveTowards(DecayingSpeed, speed, MaxSpeedDecay * seconds),
            };
        var share = Maths.Clamp01(DecayingSpeed);
        var turn = Maths.Yaw(sideTurn = Maths.MoveTowards(sideTurn, TurnToSide(), 420 * seconds));
        Array.Resize(ref periodOffsets, Animations.Length);
        for (var i = 0; i < Animations.Length; i++)
        {
            var swing = Animations[i];
            var frequency =
                swing.FrequencyVelocityMultiplier > 0 ? swing.Frequency * share * swing.FrequencyVelocityMultiplier : swing.Frequency;
            var magnitude =
                swing.MagnitudeVelocityMultiplier > 0 ? swing.Magnitude * share * swing.MagnitudeVelocityMultiplier : swing.Magnitude;
            periodOffsets[i] = (periodOffsets[i] + frequency * seconds * MathF.Tau) % MathF.Tau;
            var angle = share * swing.AdditionalAngleVelocityMultiplier + magnitude * .5f * MathF.Sin(periodOffsets[i]);
            turn *= Quaternion.CreateFromAxisAngle(swing.Axis, angle * Maths.ToRadians);
        }
        Target.Transform.LocalRotation = turn;
    }
}
