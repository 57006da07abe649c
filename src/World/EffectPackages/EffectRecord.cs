using System.Numerics;

namespace Halvik;

/// <summary>An effect as its record in content/effects tells it: packages that act together, or the steps of a sequence.</summary>
public sealed record EffectRecord
{
    public string Id { get; init; } = "";

    /// <summary>The packages of the effect, each written with the settings of its class.</summary>
    public SFXLighting? Lighting { get; init; }
    public SFXShakeObject? Shake { get; init; }
    public SFXSizePulse? Pulse { get; init; }
    public SFXTranslate? Translate { get; init; }
    public SFXTriggerAnimator? Animator { get; init; }
    public SFXSound? Sound { get; init; }

    /// <summary>Names of the sounds among which `Sound` chooses.</summary>
    public string[] Clips { get; init; } = [];

    public ParticleRecord[] Particles { get; init; } = [];
    public bool RendersUnderAnchor { get; init; }

    /// <summary>Seconds after which a toggled effect switches itself off.</summary>
    public float? AutoOffTime { get; init; }

    public SequenceStep[] Steps { get; init; } = [];
    public float SequenceTime { get; init; } = 1;
    public float LifetimeAfterSequence { get; init; } = 15;

    public sealed record SequenceStep(string Effect, float StartPoint, bool Toggle);
}

/// <summary>One kind of particles of an effect. Pairs are the least and the most; the units are those of `Particles`.</summary>
public sealed record ParticleRecord
{
    public string[] Pictures { get; init; } = [];
    public Vantor.Engine.Colour[] Colors { get; init; } = [];

    /// <summary>How many particles a trigger throws, and how many come in a second while the effect is toggled on.</summary>
    public float Rate { get; init; } = 1;

    /// <summary>The size of the rectangle in which particles begin.</summary>
    public Vector2 Area { get; init; }
    public Vector2 Offset { get; init; }

    public Vector2 Lifetime { get; init; } = new(.4f, .7f);
    public Vector2 Size { get; init; } = new(20, 30);
    public float Growth { get; init; } = 1;
    public Vector2 Direction { get; init; } = new(0, 360);
    public Vector2 Speed { get; init; }
    public Vector2 Spin { get; init; }
    public Vector2 Gravity { get; init; }
    public float Drag { get; init; }
    public float FadeOut { get; init; } = .5f;
}
