using System.Numerics;

namespace Halvik;

/// <summary>A step of a family of rods or reels: its trim, and what the shop says.</summary>
public sealed record GearStep(Vector3 Accent, string Text);

/// <summary>The steps of a family are told apart by their paint: the make's own, then green, blue, violet, gold and red.</summary>
static class GradePaint
{
    static readonly Vector3[] Colours =
    [
        new(.20f, .70f, .28f),
        new(.12f, .45f, .95f),
        new(.62f, .25f, .88f),
        new(1, .74f, .14f),
        new(.90f, .18f, .14f),
    ];

    public static Vector3 Over(Vector3 own, int step) => step == 0 ? own : Vector3.Lerp(own, Colours[(step - 1) % Colours.Length], .8f);
}

public enum TackleStyle
{
    Spinning,
    Casting,
    Fly,
    Trolling,
}

public enum Grip
{
    Cork,
    Foam,
    Wood,
}

/// <summary>Rods that are alike but for their trim: a record in content/gear/rods.</summary>
public sealed record RodFamily
{
    public string Id { get; init; } = "";
    public string Name { get; init; } = "";
    public TackleStyle Style { get; init; }

    /// <summary>Metres from the hand to the tip.</summary>
    public float Length { get; init; } = 2;
    public float Power { get; init; } = 1;
    public Vector3 Blank { get; init; }
    public Vector3 Wrap { get; init; }
    public Vector3 Seat { get; init; }
    public Grip Grip { get; init; }
    public GearStep[] Steps { get; init; } = [];
}

/// <summary>Reels that are alike but for their trim: a record in content/gear/reels.</summary>
public sealed record ReelFamily
{
    public string Id { get; init; } = "";
    public string Name { get; init; } = "";
    public TackleStyle Style { get; init; }
    public float Size { get; init; } = 1;
    public Vector3 Body { get; init; }
    public Vector3 Spool { get; init; }
    public Vector3 Knob { get; init; }
    public GearStep[] Steps { get; init; } = [];
}

/// <summary>Lines of one make, from the weakest to the strongest: a record in content/gear/lines.</summary>
public sealed record LineFamily
{
    public string Id { get; init; } = "";
    public string Name { get; init; } = "";
    public string Text { get; init; } = "";
    public Vector3 Line { get; init; }
    public Vector3 Label { get; init; }

    /// <summary>The strengths of the lines in pounds.</summary>
    public float[] Strengths { get; init; } = [];
}

/// <summary>One rod or reel that can be bought: `Step` counts from 0.</summary>
public readonly record struct RodBody(RodFamily Family, int Step)
{
    public string Id => $"{Family.Id}{Step + 1}";
    public string Name => $"{Family.Name} - {GearRecords.Roman(Step + 1)}";
    public GearStep Trim => Family.Steps[Step];

    /// <summary>The name that the catalogue knows the model by: "RodReedmasterII".</summary>
    public string Template => ModelRecords.TemplateName("Rod", Name);
}

public readonly record struct ReelBody(ReelFamily Family, int Step)
{
    public string Id => $"{Family.Id}{Step + 1}";
    public string Name => $"{Family.Name} - {GearRecords.Roman(Step + 1)}";
    public GearStep Trim => Family.Steps[Step];
}

public readonly record struct LineBody(LineFamily Family, int Step)
{
    public int Pounds => (int)Family.Strengths[Step];
    public string Id => $"{Family.Id}{Pounds}";
    public string Name => $"{Family.Name} {Pounds} Pound";
}
