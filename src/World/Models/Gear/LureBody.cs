using System.Numerics;

namespace Halvik;

public enum LurePartKind
{
    Treble,
    Hook,
    Ring,
    Lip,
    Blade,
    Spoon,
    Prop,
    Wire,
    Skirt,
    Hackle,
    Ball,
    Eyes,
    Worm,
    Curl,
    Claws,
    Cup,
}

/// <summary>
/// A lure: a record in content/gear/lures. A hard or soft body is painted like a fish; the rest is put together from parts.
/// </summary>
public sealed record LureBody
{
    public string Id { get; init; } = "";
    public string Name { get; init; } = "";

    /// <summary>What the shop says about the lure.</summary>
    public string Text { get; init; } = "";
    public string Family { get; init; } = "";

    /// <summary>The lure's length in metres, a little larger than life so that it can be seen under water.</summary>
    public float Length { get; init; } = .13f;
    public FishBody? Body { get; init; }
    public SortedDictionary<string, LurePart> Parts { get; init; } = [];

    /// <summary>The name that the catalogue knows the model by: "LureClassicDrifter".</summary>
    public string Template => ModelRecords.TemplateName("Lure", Name);
}

/// <summary>Places run from the nose (0) to the rear (100); heights and sizes are hundredths of the lure's length too.</summary>
public sealed record LurePart
{
    public LurePartKind Kind { get; init; }
    public Vector2 At { get; init; }
    public float Size { get; init; } = 20;

    /// <summary>The part's angle in degrees: 0 hangs down, 90 points to the rear.</summary>
    public float Angle { get; init; }
    public float Width { get; init; } = 10;
    public int Count { get; init; } = 24;
    public float Spread { get; init; } = .8f;

    /// <summary>For wires, worms and bodies of thread: pairs of place and height.</summary>
    public float[] Path { get; init; } = [];
    public Vector3 Colour { get; init; } = Tackle.Steel;
    public Vector3[] Colours { get; init; } = [];
    public bool Metal { get; init; }

    /// <summary>Whether blades and propellers turn in the water.</summary>
    public bool Spins { get; init; } = true;
}
