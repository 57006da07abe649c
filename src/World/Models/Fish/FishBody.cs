using System.Numerics;

namespace Halvik;

/// <summary>
/// The look of one species: a record in content/fish. Lengths are hundredths of the body's length, measured from the
/// snout (0) to the root of the tail fin (100); heights from the body's axis; heights "on the body" from 0 (belly) to 1 (back).
/// </summary>
public sealed record FishBody
{
    public string Id { get; init; } = "";
    public string Name { get; init; } = "";

    /// <summary>Metres from snout to tail root of a fish of scale 1.</summary>
    public float Length { get; init; } = .5f;

    /// <summary>The line of the back in side view.</summary>
    public required Outline Back { get; init; }

    /// <summary>The line of the belly in side view.</summary>
    public required Outline Belly { get; init; }

    /// <summary>Half the thickness of the body, along it.</summary>
    public required Outline Width { get; init; }

    /// <summary>Makes the whole outline deeper.</summary>
    public float Deep { get; init; } = 1;

    /// <summary>Makes the whole body thicker.</summary>
    public float Thick { get; init; } = 1;

    /// <summary>Whether the fish swims on its side, with both eyes on the upper one, as flounders do.</summary>
    public bool Flat { get; init; }

    /// <summary>
    /// Degrees by which the fish is turned about its long axis to show its upper side to whoever looks at it, where that says more
    /// of its shape than the flank.
    /// </summary>
    public float Lean =>
        Flat ? 68
        : Eye.Aside > 0 ? 36
        : 0;

    public MouthShape Mouth { get; init; } = new();
    public EyeShape Eye { get; init; } = new();
    public GillShape Gill { get; init; } = new();
    public SkinColours Skin { get; init; } = new();
    public ScaleRows Scales { get; init; } = new();
    public SwimStyle Swim { get; init; } = new();
    public SortedDictionary<string, FinShape> Fins { get; init; } = [];
    public SortedDictionary<string, Mark> Marks { get; init; } = [];
    public SortedDictionary<string, Barbel> Barbels { get; init; } = [];

    /// <summary>The name that the catalogue knows the model by: "FishLargemouthBass".</summary>
    public string Template => ModelRecords.TemplateName("Fish", Name);
}

public sealed record MouthShape
{
    /// <summary>The place where the lips meet in front; behind a snout or bill the mouth begins underneath.</summary>
    public float Start { get; init; }
    public float Height { get; init; }

    /// <summary>The corner of the mouth: place and height. With a corner near the start the mouth does not open.</summary>
    public Vector2 Corner { get; init; } = new(12, -3);

    /// <summary>How far the lower jaw reaches beyond the upper one.</summary>
    public float Underbite { get; init; }

    /// <summary>The loose bone above the lip of basses and groupers.</summary>
    public bool Plate { get; init; }

    /// <summary>The length of the teeth; 0 for none to be seen.</summary>
    public float Teeth { get; init; }
    public int ToothCount { get; init; } = 9;

    /// <summary>Whether fangs show when the mouth is shut.</summary>
    public bool ShowsTeeth { get; init; }
    public Vector3? Lip { get; init; }
}

public sealed record EyeShape
{
    public Vector2 At { get; init; } = new(12, 3);
    public float Size { get; init; } = 2;
    public Vector3 Iris { get; init; } = new(.85f, .64f, .25f);
    public float Pupil { get; init; } = .48f;

    /// <summary>How far out the eyes sit, for heads that carry them on wings.</summary>
    public float Aside { get; init; }
}

public sealed record GillShape
{
    public float At { get; init; } = 27;

    /// <summary>The number of open gill slits, as sharks have; 0 for a gill cover.</summary>
    public int Slits { get; init; }
}

public sealed record SkinColours
{
    public Vector3 Back { get; init; } = new(.3f, .35f, .25f);
    public Vector3 Flank { get; init; } = new(.6f, .65f, .5f);
    public Vector3 Belly { get; init; } = new(.95f, .93f, .85f);
    public Vector3 Fins { get; init; } = new(.5f, .52f, .35f);
    public Vector3 FinEdge { get; init; } = new(.62f, .64f, .45f);

    /// <summary>The height on the body at which the belly's colour ends.</summary>
    public float BellyTo { get; init; } = .3f;

    /// <summary>The height on the body at which the back's colour begins.</summary>
    public float BackFrom { get; init; } = .72f;
    public float Soft { get; init; } = .14f;
    public float Gloss { get; init; } = 1;

    /// <summary>How much the flank mirrors like polished metal.</summary>
    public float Silver { get; init; }
}

public sealed record ScaleRows
{
    /// <summary>How many rows of scales there are from belly to back; 0 for smooth skin.</summary>
    public float Rows { get; init; } = 26;
    public float Strength { get; init; } = 1;

    /// <summary>The colour of the scales' rims, from the place `RimFrom` on towards the tail.</summary>
    public Vector3? Rim { get; init; }
    public float RimFrom { get; init; }
}

public sealed record SwimStyle
{
    /// <summary>How stiff the fish swims: 0 waves with the whole body like an eel, 1 only with the tail like a tuna.</summary>
    public float Stiff { get; init; } = .4f;
    public float Strength { get; init; } = 1;

    /// <summary>Tail beats a second at a leisurely pace.</summary>
    public float Pace { get; init; } = 1.2f;
}

public enum FinKind
{
    Dorsal,
    Anal,
    Tail,
    Pectoral,
    Pelvic,
    Wing,
}

/// <summary>A fin is a fan of rays between a first and a last one. Its name in the record says where it grows.</summary>
public sealed record FinShape
{
    /// <summary>Dorsal and anal fins: from where to where they stand on the outline.</summary>
    public Vector2 Along { get; init; }

    /// <summary>Pectoral and pelvic fins: the place of the root and its length.</summary>
    public Vector2 At { get; init; }
    public float Root { get; init; } = 3;

    /// <summary>
    /// The angle of the first and the last ray in degrees: 0 points backwards, 90 away from the body (up, for tail and pectoral fins).
    /// </summary>
    public Vector2 Slant { get; init; } = new(65, 30);

    /// <summary>Lengths from the first ray to the last, evenly spread.</summary>
    public float[] Rays { get; init; } = [6, 8, 6];

    /// <summary>How many rays can be seen; 0 for a fin of skin.</summary>
    public int Count { get; init; } = 12;

    /// <summary>How deep the skin is cut between the spines.</summary>
    public float Spines { get; init; }

    /// <summary>How far paired fins stand out, in degrees.</summary>
    public float Splay { get; init; } = 28;
    public float Thick { get; init; } = .6f;
    public Vector3? Colour { get; init; }
    public Vector3? Edge { get; init; }

    /// <summary>How dark the rows of spots on the fin are, 0 to 1; 0 for none.</summary>
    public float Spots { get; init; }
    public Vector3 SpotColour { get; init; } = new(.07f, .08f, .05f);

    /// <summary>A soft dark blotch near the last rays.</summary>
    public Vector3? Blotch { get; init; }

    /// <summary>The colour of the first ray.</summary>
    public Vector3? Lead { get; init; }

    /// <summary>The colour of the outer margin.</summary>
    public Vector3? Margin { get; init; }

    /// <summary>The colour of the last ray's tip.</summary>
    public Vector3? Tip { get; init; }

    /// <summary>The number of small fins that follow in a row, as on a mackerel.</summary>
    public int Finlets { get; init; }
}

public enum MarkKind
{
    Band,
    Blotches,
    Bars,
    Lines,
    Spots,
    Ovals,
    Mottle,
    Worms,
    Patch,
    EyeSpot,
    Plates,
    Streak,
}

/// <summary>Something painted on the skin.</summary>
public sealed record Mark
{
    public MarkKind Kind { get; init; }
    public Vector3 Colour { get; init; }
    public float Strength { get; init; } = 1;

    /// <summary>
    /// The heights on the body between which the mark lies. A streak runs from the first height and place to the second ones.
    /// </summary>
    public Vector2 Height { get; init; } = new(0, 1);
    public Vector2 Along { get; init; } = new(0, 105);
    public float Size { get; init; } = 3;
    public int Count { get; init; } = 8;
    public int Seed { get; init; } = 1;
    public float Soft { get; init; } = .1f;

    /// <summary>The colour of the ring round spots; null for no ring.</summary>
    public Vector3? Halo { get; init; }

    /// <summary>How far bars lean back, in body lengths from belly to back.</summary>
    public float Lean { get; init; }

    /// <summary>1 paints the mark over the scales' shading instead of under it, for one that lies on top, such as a black ear.</summary>
    public int Layer { get; init; }
}

/// <summary>A whisker: where it grows on the head, and how it hangs.</summary>
public sealed record Barbel
{
    public Vector2 At { get; init; }
    public float Length { get; init; } = 10;
    public float Down { get; init; } = .6f;
    public float Out { get; init; } = .3f;

    /// <summary>Where the whisker grows: 1 at the side of the head, 0 in the middle.</summary>
    public float Side { get; init; } = 1;
    public float Thick { get; init; } = .7f;
}
