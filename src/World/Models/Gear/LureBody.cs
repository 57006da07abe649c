using System.Numerics;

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

/// A lure: a record in content/gear/lures. A hard or soft body is painted like a fish; the rest is put together from parts.
public sealed record LureBody
{
    public string Id { get; init; } = "";
    public string Name { get; init; } = "";

    /// What the shop says about it.
    public string Text { get; init; } = "";
    public string Family { get; init; } = "";

    /// Metres, a little larger than life so that it can be seen under water.
    public float Length { get; init; } = .13f;
    public FishBody? Body { get; init; }
    public SortedDictionary<string, LurePart> Parts { get; init; } = [];

    /// The name that the catalogue knows the model by: "LureClassicDrifter".
    public string Template => ModelRecords.TemplateName("Lure", Name);
}

/// Places run from the nose (0) to the rear (100); heights and sizes are hundredths of the lure's length too.
public sealed record LurePart
{
    public LurePartKind Kind { get; init; }
    public Vector2 At { get; init; }
    public float Size { get; init; } = 20;

    /// Degrees: 0 hangs down, 90 points to the rear.
    public float Angle { get; init; }
    public float Width { get; init; } = 10;
    public int Count { get; init; } = 24;
    public float Spread { get; init; } = .8f;

    /// For wires, worms and bodies of thread: pairs of place and height.
    public float[] Path { get; init; } = [];
    public Vector3 Colour { get; init; } = Tackle.Steel;
    public Vector3[] Colours { get; init; } = [];
    public bool Metal { get; init; }

    /// Whether blades and propellers turn in the water.
    public bool Spins { get; init; } = true;
}
