using System.Numerics;

/// A place to fish at, as its record in content/places tells it. Metres and degrees; the boat lies at (0, 0) and looks
/// along z. Colours go from dark or near to bright or far.
public sealed record LakePlace
{
    public string Id { get; init; } = "";
    public string Name { get; init; } = "";

    /// Pairs of bearing (-180 to 180, 0 ahead, 90 to the right, growing) and metres to the shore.
    public float[] Shore { get; init; } = [-180, 30, 0, 70];

    /// Land in the water: x, z and radius of each.
    public float[] Islands { get; init; } = [];

    /// How ragged the shoreline is.
    public float Rough { get; init; } = 1;

    /// Another number gives other hills, plants and bottoms.
    public int Seed { get; init; }

    /// Depth of the open water. Fish swim down to 9 metres.
    public float Depth { get; init; } = 10.2f;

    public LandShape Land { get; init; } = new();
    public CliffShape? Cliffs { get; init; }

    /// Beach, wet ground, two kinds of meadow, far ground, and snow if there is any.
    public Vector3[] Soil { get; init; } = [];

    /// Dark side, bright side and moss.
    public Vector3[] Rock { get; init; } = [];

    /// By kind: how many, from and to metres from the shoreline, smallest and largest size, how much they leave empty (0 to 1).
    public Dictionary<string, float[]> Plants { get; init; } = [];

    /// What stands at a certain spot.
    public PlacedThing[] Things { get; init; } = [];

    public Skyline Skyline { get; init; } = new();
    public WaterLook Water { get; init; } = new();

    /// How the place looks at an hour of the day when the sun shines.
    public Dictionary<Hour, SkyLook> Skies { get; init; } = [];

    /// The hour at which people fish here.
    public Hour Hour { get; init; }

    /// Species of small fish that keep together where the lure is worked. The better the cast, the more of them show up.
    public string[] Schools { get; init; } = [];

    /// What one hears now and then: the ends of names of sounds that begin with "AMB_Shot_".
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

/// What stirs at a place by itself. Pairs are the least and the most.
public sealed record PlaceLife
{
    /// The species that jumps far off, if any does, and the seconds between two jumps.
    public string? Jumper { get; init; }
    public Vector2 Jumps { get; init; } = new(4, 11);

    /// Seconds between two strikes in heavy rain; "0 0" where it never thunders.
    public Vector2 Lightning { get; init; } = new(5, 15);

    /// Metres from the camera between which plants fade.
    public Vector2 PlantsFade { get; init; } = new(1, 3);
}

/// How the land rises from the water.
public sealed record LandShape
{
    /// Rise per metre on the beach, and how far it goes inland.
    public float Beach { get; init; } = .10f;
    public float BeachWidth { get; init; } = 2;

    /// Height of the step behind the beach.
    public float Bank { get; init; } = .55f;

    /// Rise per metre from 5 m inland, and of the hills from 16 m.
    public float Rise { get; init; } = .085f;
    public float Hills { get; init; } = .16f;

    /// Width of the shallows and how fast they deepen.
    public float Shelf { get; init; } = 3;
    public float Shallows { get; init; } = .30f;
}

/// Rock walls in steps.
public sealed record CliffShape
{
    /// Of each step: metres from the shore, height of its top, raggedness.
    public float[] Steps { get; init; } = [];

    /// One colour a step.
    public Vector3[] Colours { get; init; } = [];

    /// Pairs of bearing and metres by which the walls stand back there.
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

/// What grows on the skyline.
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

    /// From the farthest row to the nearest.
    public Vector3[] Colours { get; init; } = [];

    public float Height { get; init; } = 1;

    /// Where a dip lets the low sun through.
    public float Gap { get; init; } = -7;
}

public sealed record WaterLook
{
    public Vector3 Deep { get; init; }
    public Vector3 Shallow { get; init; }
    public Vector3 Foam { get; init; } = new(.96f, .95f, .89f);

    /// Strength of wide and of small ripples.
    public Vector2 Ripples { get; init; } = new(.16f, .12f);
    public float Mirror { get; init; } = .95f;
    public float Glitter { get; init; } = 1;
    public Waves Waves { get; init; } = Waves.Calm;

    /// Below the surface: looking down, ahead and up, and how far one sees.
    public Vector3[] Under { get; init; } = [];
    public float Sight { get; init; } = 15;
}

public sealed record SkyLook
{
    /// Zenith, middle, horizon and thin clouds.
    public Vector3[] Colours { get; init; } = [];

    /// Where thin clouds begin (0 to 1, lower is more), their softness, how much they cover.
    public float[] Streaks { get; init; } = [.53f, .10f, .85f];

    /// Bearing and height of the sun.
    public Vector2 Sun { get; init; }
    public Vector3 SunColour { get; init; } = Vector3.One;
    public float SunPower { get; init; } = 1;

    /// Glow around it.
    public float Glow { get; init; } = 1;

    /// Light from the sky and from the ground.
    public Vector3[] Ambient { get; init; } = [];

    /// Colour of the air away from the sun and towards it.
    public Vector3[] Air { get; init; } = [];
    public float Haze { get; init; } = .0046f;

    /// Low mist: how dense, how fast it thins with height, how thick at most.
    public float[] Mist { get; init; } = [.011f, .085f, .72f];

    /// Sunny and shaded side of heaped clouds.
    public Vector3[] Clouds { get; init; } = [];

    /// Number and size of heaped clouds.
    public Vector2 Heaps { get; init; }

    public float Contrast { get; init; } = .32f;
    public float Saturation { get; init; } = 1.10f;

    /// Added to dark and to bright parts of the picture: red, green and blue of each.
    public float[] Tint { get; init; } = [-.012f, .010f, .022f, .022f, .008f, -.018f];
}

/// The fan of water in front of the boat.
public sealed record CastFan
{
    /// The slices on which aiming is practised, in that order, and the share of their distance at which it is done.
    public static readonly (int Slice, float Share)[] PracticeHotspots = [(3, .5f), (2, .75f)];

    /// Of each slice from left to right: width of its hotspot, its share of the fan, its distance.
    public float[] Slices { get; init; } = [1, 1, 24, 1, 1.2f, 30, 1, 1.4f, 21, 1, 1.2f, 32, 1, 1, 26];
    public float Spread { get; init; } = 60;
    public float MaxSpread { get; init; } = 90;
    public float MaxDistance { get; init; } = 40;

    /// x, z and radius of the smart zone.
    public float[] SmartZone { get; init; } = [0, 14, 2.5f];

    /// Where fish live around a landed lure: height of the middle, width, height and depth.
    public float[] Population { get; init; } = [-4.5f, 8, 5, 8];
}

/// Where the player looks from while aiming.
public sealed record Viewpoint
{
    public float[] Position { get; init; } = [1, 3.05f, -4.95f];
    public float[] Target { get; init; } = [1.72f, .95f, 6];
    public float Lens { get; init; } = 46;
}
