using System.Numerics;

namespace Halvik;

/// <summary>
/// A place to fish at, as its record in content/places tells it. Metres and degrees; the boat lies at (0, 0) and looks
/// along z. Colours go from dark or near to bright or far.
/// </summary>
public sealed record LakePlace
{
    public string Id { get; init; } = "";
    public string Name { get; init; } = "";

    /// <summary>Pairs of bearing (-180 to 180, 0 ahead, 90 to the right, growing) and metres to the shore.</summary>
    public float[] Shore { get; init; } = [-180, 30, 0, 70];

    /// <summary>Land in the water: x, z and radius of each.</summary>
    public float[] Islands { get; init; } = [];

    /// <summary>How ragged the shoreline is.</summary>
    public float Rough { get; init; } = 1;

    /// <summary>The seed of everything that chance decides: another number gives other hills, plants and bottoms.</summary>
    public int Seed { get; init; }

    /// <summary>The depth of the open water in metres. Fish swim down to 9.</summary>
    public float Depth { get; init; } = 10.2f;

    public LandShape Land { get; init; } = new();
    public CliffShape? Cliffs { get; init; }

    /// <summary>The colours of beach, wet ground, two kinds of meadow, far ground, and snow if there is any.</summary>
    public Vector3[] Soil { get; init; } = [];

    /// <summary>The colours of rock: its dark side, its bright side, and moss.</summary>
    public Vector3[] Rock { get; init; } = [];

    /// <summary>
    /// The plants by their kind: how many, from and to metres from the shoreline, smallest and largest size, how much they
    /// leave empty (0 to 1).
    /// </summary>
    public Dictionary<string, float[]> Plants { get; init; } = [];

    /// <summary>The things that stand at a certain spot.</summary>
    public PlacedThing[] Things { get; init; } = [];

    public Skyline Skyline { get; init; } = new();
    public WaterLook Water { get; init; } = new();

    /// <summary>How the place looks at an hour of the day when the sun shines.</summary>
    public Dictionary<Hour, SkyLook> Skies { get; init; } = [];

    /// <summary>The hour at which people fish here.</summary>
    public Hour Hour { get; init; }

    /// <summary>Species of small fish that keep together where the lure is worked. The better the cast, the more of them show up.</summary>
    public string[] Schools { get; init; } = [];

    /// <summary>What one hears now and then: the ends of names of sounds that begin with "AMB_Shot_".</summary>
    public string[] Calls { get; init; } = ["FishRise", "Frog"];

    public PlaceLife Life { get; init; } = new();

    public Vessel Vessel { get; init; }
    public CastFan Cast { get; init; } = new();
    public Viewpoint Camera { get; init; } = new();

    public SkyLook SkyAt(Hour hour) => Skies.TryGetValue(hour, out var sky) ? sky : Skies.Values.First();
}

public enum Hour
{
    Morning,
    Noon,
    Evening,
}

public enum Vessel
{
    Rowboat,
    Skiff,
}

/// <summary>What stirs at a place by itself. Pairs are the least and the most.</summary>
public sealed record PlaceLife
{
    /// <summary>The species that jumps far off; null for none.</summary>
    public string? Jumper { get; init; }

    /// <summary>Seconds between two jumps of `Jumper`.</summary>
    public Vector2 Jumps { get; init; } = new(4, 11);

    /// <summary>Seconds between two strikes in heavy rain; "0 0" where it never thunders.</summary>
    public Vector2 Lightning { get; init; } = new(5, 15);

    /// <summary>Metres from the camera between which plants fade.</summary>
    public Vector2 PlantsFade { get; init; } = new(1, 3);
}

/// <summary>How the land rises from the water.</summary>
public sealed record LandShape
{
    /// <summary>How many metres the beach rises for each metre inland.</summary>
    public float Beach { get; init; } = .10f;

    /// <summary>How far the beach goes inland, in metres.</summary>
    public float BeachWidth { get; init; } = 2;

    /// <summary>Height of the step behind the beach.</summary>
    public float Bank { get; init; } = .55f;

    /// <summary>How many metres the land rises for each metre, from 5 m inland.</summary>
    public float Rise { get; init; } = .085f;

    /// <summary>How many metres the hills rise for each metre, from 16 m inland.</summary>
    public float Hills { get; init; } = .16f;

    /// <summary>The width of the shallows in metres.</summary>
    public float Shelf { get; init; } = 3;

    /// <summary>How many metres the shallows deepen for each metre from the shore.</summary>
    public float Shallows { get; init; } = .30f;
}

/// <summary>Rock walls in steps.</summary>
public sealed record CliffShape
{
    /// <summary>Three numbers for each step: metres from the shore, height of its top, raggedness.</summary>
    public float[] Steps { get; init; } = [];

    /// <summary>The colour of each step.</summary>
    public Vector3[] Colours { get; init; } = [];

    /// <summary>Pairs of bearing and metres by which the walls stand back there.</summary>
    public float[] Gaps { get; init; } = [];
}

public enum SkylineKind
{
    Ridges,
    Peaks,
    Mesas,
    Coast,
    Trees,
    Towers,
    Open,
}

/// <summary>What grows on the skyline.</summary>
public enum FarTrees
{
    Firs,
    Leafy,
    Palms,
    None,
}

public sealed record Skyline
{
    public SkylineKind Kind { get; init; }
    public FarTrees Trees { get; init; }

    /// <summary>The colours of the rows, from the farthest to the nearest.</summary>
    public Vector3[] Colours { get; init; } = [];

    public float Height { get; init; } = 1;

    /// <summary>The bearing at which a dip lets the low sun through.</summary>
    public float Gap { get; init; } = -7;
}

public sealed record WaterLook
{
    public Vector3 Deep { get; init; }
    public Vector3 Shallow { get; init; }
    public Vector3 Foam { get; init; } = new(.96f, .95f, .89f);

    /// <summary>The strength of the wide and of the small ripples.</summary>
    public Vector2 Ripples { get; init; } = new(.16f, .12f);
    public float Mirror { get; init; } = .95f;
    public float Glitter { get; init; } = 1;
    public Waves Waves { get; init; } = Waves.Calm;

    /// <summary>The colours below the surface: looking down, ahead and up.</summary>
    public Vector3[] Under { get; init; } = [];

    /// <summary>How far one sees under water, in metres.</summary>
    public float Sight { get; init; } = 15;
}

public sealed record SkyLook
{
    /// <summary>The colours of the sky at the zenith, in the middle and at the horizon, and that of thin clouds.</summary>
    public Vector3[] Colours { get; init; } = [];

    /// <summary>The thin clouds: where they begin (0 to 1, lower is more), their softness, how much they cover.</summary>
    public float[] Streaks { get; init; } = [.53f, .10f, .85f];

    /// <summary>The bearing and height of the sun in degrees.</summary>
    public Vector2 Sun { get; init; }
    public Vector3 SunColour { get; init; } = Vector3.One;
    public float SunPower { get; init; } = 1;

    /// <summary>How strongly the sky glows around the sun.</summary>
    public float Glow { get; init; } = 1;

    /// <summary>The colours of the light from the sky and from the ground.</summary>
    public Vector3[] Ambient { get; init; } = [];

    /// <summary>The colours of the air away from the sun and towards it.</summary>
    public Vector3[] Air { get; init; } = [];
    public float Haze { get; init; } = .0046f;

    /// <summary>Low mist: how dense, how fast it thins with height, how thick at most.</summary>
    public float[] Mist { get; init; } = [.011f, .085f, .72f];

    /// <summary>The colours of the sunny and the shaded side of heaped clouds.</summary>
    public Vector3[] Clouds { get; init; } = [];

    /// <summary>The number and size of heaped clouds.</summary>
    public Vector2 Heaps { get; init; }

    public float Contrast { get; init; } = .32f;
    public float Saturation { get; init; } = 1.10f;

    /// <summary>Colours that are added to the dark and to the bright parts of the picture: red, green and blue of each.</summary>
    public float[] Tint { get; init; } = [-.012f, .010f, .022f, .022f, .008f, -.018f];
}

/// <summary>The fan of water in front of the boat.</summary>
public sealed record CastFan
{
    /// <summary>The slices on which aiming is practised, in that order, and the share of their distance at which it is done.</summary>
    public static readonly (int Slice, float Share)[] PracticeHotspots = [(3, .5f), (2, .75f)];

    /// <summary>Three numbers for each slice from left to right: width of its hotspot, its share of the fan, its distance.</summary>
    public float[] Slices { get; init; } = [1, 1, 24, 1, 1.2f, 30, 1, 1.4f, 21, 1, 1.2f, 32, 1, 1, 26];
    public float Spread { get; init; } = 60;
    public float MaxSpread { get; init; } = 90;
    public float MaxDistance { get; init; } = 40;

    /// <summary>The x, z and radius of the smart zone.</summary>
    public float[] SmartZone { get; init; } = [0, 14, 2.5f];

    /// <summary>Where fish live around a landed lure: height of the middle, width, height and depth.</summary>
    public float[] Population { get; init; } = [-4.5f, 7, 5, 6];
}

/// <summary>Where the player looks from while aiming.</summary>
public sealed record Viewpoint
{
    public float[] Position { get; init; } = [1, 3.05f, -4.95f];
    public float[] Target { get; init; } = [1.72f, .95f, 6];
    public float Lens { get; init; } = 46;
}
