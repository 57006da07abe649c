using System.Numerics;

/// The look of one species: a record in content/fish. Lengths are hundredths of the body's length, measured from the
/// snout (0) to the root of the tail fin (100); heights from the body's axis; heights "on the body" from 0 (belly) to 1 (back).
public sealed record FishBody
{
    public string Id { get; init; } = "";
    public string Name { get; init; } = "";

    /// Metres from snout to tail root of a fish of scale 1.
    public float Length { get; init; } = .5f;

    /// The outline in side view, and half the thickness.
    public required Outline Back { get; init; }
    public required Outline Belly { get; init; }
    public required Outline Width { get; init; }

    /// Make the whole outline deeper or thicker.
    public float Deep { get; init; } = 1;
    public float Thick { get; init; } = 1;

    /// Swims on its side, with both eyes on the upper one, as flounders do.
    public bool Flat { get; init; }

    public MouthShape Mouth { get; init; } = new();
    public EyeShape Eye { get; init; } = new();
    public GillShape Gill { get; init; } = new();
    public SkinColours Skin { get; init; } = new();
    public ScaleRows Scales { get; init; } = new();
    public SwimStyle Swim { get; init; } = new();
    public SortedDictionary<string, FinShape> Fins { get; init; } = [];
    public SortedDictionary<string, Mark> Marks { get; init; } = [];
    public SortedDictionary<string, Barbel> Barbels { get; init; } = [];

    /// The name that the catalogue knows the model by: "FishLargemouthBass".
    public string Template => ModelRecords.TemplateName("Fish", Name);
}

public sealed record MouthShape
{
    /// Where the lips meet in front; behind a snout or bill the mouth begins underneath.
    public float Start { get; init; }
    public float Height { get; init; }

    /// The corner: place and height. A corner near the start is a mouth that does not open.
    public Vector2 Corner { get; init; } = new(12, -3);

    /// How far the lower jaw reaches beyond the upper one.
    public float Underbite { get; init; }

    /// The loose bone above the lip of basses and groupers.
    public bool Plate { get; init; }

    /// Their length; 0 for none to be seen.
    public float Teeth { get; init; }
    public int ToothCount { get; init; } = 9;

    /// Fangs that show when the mouth is shut.
    public bool ShowsTeeth { get; init; }
    public Vector3? Lip { get; init; }
}

public sealed record EyeShape
{
    public Vector2 At { get; init; } = new(12, 3);
    public float Size { get; init; } = 2;
    public Vector3 Iris { get; init; } = new(.85f, .64f, .25f);
    public float Pupil { get; init; } = .48f;

    /// How far out the eyes sit, for heads that carry them on wings.
    public float Aside { get; init; }
}

public sealed record GillShape
{
    public float At { get; init; } = 27;

    /// Open slits, as sharks have, instead of a cover.
    public int Slits { get; init; }
}

public sealed record SkinColours
{
    public Vector3 Back { get; init; } = new(.3f, .35f, .25f);
    public Vector3 Flank { get; init; } = new(.6f, .65f, .5f);
    public Vector3 Belly { get; init; } = new(.95f, .93f, .85f);
    public Vector3 Fins { get; init; } = new(.5f, .52f, .35f);
    public Vector3 FinEdge { get; init; } = new(.62f, .64f, .45f);

    /// Heights on the body where the belly's colour ends and the back's begins, and how softly.
    public float BellyTo { get; init; } = .3f;
    public float BackFrom { get; init; } = .72f;
    public float Soft { get; init; } = .14f;
    public float Gloss { get; init; } = 1;

    /// How much the flank mirrors like polished metal.
    public float Silver { get; init; }
}

public sealed record ScaleRows
{
    /// From belly to back; 0 for smooth skin.
    public float Rows { get; init; } = 26;
    public float Strength { get; init; } = 1;

    /// Coloured rims, from a place on towards the tail.
    public Vector3? Rim { get; init; }
    public float RimFrom { get; init; }
}

public sealed record SwimStyle
{
    /// 0 waves with the whole body like an eel, 1 only with the tail like a tuna.
    public float Stiff { get; init; } = .4f;
    public float Strength { get; init; } = 1;

    /// Tail beats a second at a leisurely pace.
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

/// A fin is a fan of rays between a first and a last one. Its name in the record says where it grows.
public sealed record FinShape
{
    /// Dorsal and anal fins: from where to where they stand on the outline.
    public Vector2 Along { get; init; }

    /// Pectoral and pelvic fins: the place of the root and its length.
    public Vector2 At { get; init; }
    public float Root { get; init; } = 3;

    /// Angle of the first and the last ray in degrees: 0 points backwards, 90 away from the body (up, for tail and pectoral fins).
    public Vector2 Slant { get; init; } = new(65, 30);

    /// Lengths from the first ray to the last, evenly spread.
    public float[] Rays { get; init; } = [6, 8, 6];

    /// Rays that can be seen; 0 for a fin of skin.
    public int Count { get; init; } = 12;

    /// How deep the skin is cut between the spines.
    public float Spines { get; init; }

    /// How far paired fins stand out, in degrees.
    public float Splay { get; init; } = 28;
    public float Thick { get; init; } = .6f;
    public Vector3? Colour { get; init; }
    public Vector3? Edge { get; init; }

    /// Rows of dark spots, and their strength.
    public float Spots { get; init; }
    public Vector3 SpotColour { get; init; } = new(.07f, .08f, .05f);

    /// A soft dark blotch near the last rays.
    public Vector3? Blotch { get; init; }

    /// The first ray's colour, the outer margin's, and the last ray's tip.
    public Vector3? Lead { get; init; }
    public Vector3? Margin { get; init; }
    public Vector3? Tip { get; init; }

    /// Small fins in a row, as behind a mackerel's, and how long each is.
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

/// Something painted on the skin.
public sealed record Mark
{
    public MarkKind Kind { get; init; }
    public Vector3 Colour { get; init; }
    public float Strength { get; init; } = 1;

    /// Heights on the body, and places along it. A streak runs from the first of both to the second.
    public Vector2 Height { get; init; } = new(0, 1);
    public Vector2 Along { get; init; } = new(0, 105);
    public float Size { get; init; } = 3;
    public int Count { get; init; } = 8;
    public int Seed { get; init; } = 1;
    public float Soft { get; init; } = .1f;

    /// A pale ring round spots.
    public Vector3? Halo { get; init; }

    /// How far bars lean back, in body lengths from belly to back.
    public float Lean { get; init; }

    /// Painted over the scales' shading rather than under it; for what lies on top, such as a black ear.
    public int Layer { get; init; }
}

/// A whisker: where it grows on the head, and how it hangs.
public sealed record Barbel
{
    public Vector2 At { get; init; }
    public float Length { get; init; } = 10;
    public float Down { get; init; } = .6f;
    public float Out { get; init; } = .3f;

    /// 1 at the side of the head, 0 in the middle.
    public float Side { get; init; } = 1;
    public float Thick { get; init; } = .7f;
}
