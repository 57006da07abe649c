using System.Numerics;
using Vantor.Engine;

namespace Halvik;

/// <summary>
/// A lake as a small diorama, as its record in content/maps tells it. The board reaches from -50 to 50 in x (to the right) and
/// from -36 to 36 in z (away from the viewer). Lines and outlines are pairs of x and z; their corners are rounded off.
/// </summary>
public sealed record LakeMap
{
    public const string Folder = "maps";
    public static readonly Vector2 Half = new(50, 36);

    static readonly FreshLazy<SortedDictionary<string, LakeMap>> Records = new(static () => ModelRecords.Read<LakeMap>(Folder));

    /// <summary>All maps by the name of their scene, which is also that of their file.</summary>
    public static IReadOnlyDictionary<string, LakeMap> All => Records.Value;

    public string Id { get; init; } = "";

    /// <summary>Outlines of open water.</summary>
    public float[][] Waters { get; init; } = [];

    /// <summary>Rivers and narrow arms: the width at the first and at the last point, then the line.</summary>
    public float[][] Channels { get; init; } = [];

    /// <summary>Outlines of land in the water; three numbers are x, z and radius of a round one.</summary>
    public float[][] Islands { get; init; } = [];

    /// <summary>How ragged the shore is; 1 is usual.</summary>
    public float Rough { get; init; } = 1;

    /// <summary>How wide the beach is; 1 is usual.</summary>
    public float Beach { get; init; } = 1;

    /// <summary>The hills, each as x, z, radius and height.</summary>
    public float[][] Hills { get; init; } = [];

    /// <summary>Height of the rock steps that rise from the water; 0 for gentle banks.</summary>
    public float Cliffs { get; init; }

    /// <summary>The height at which bare rock begins.</summary>
    public float Treeline { get; init; } = 7;

    /// <summary>The height at which snow begins.</summary>
    public float Snowline { get; init; } = 100;

    /// <summary>The plants by their kind: how many, their height, and how much of the land they leave empty (0 to 1).</summary>
    public Dictionary<string, float[]> Trees { get; init; } = [];

    /// <summary>Houses, boats and other landmarks.</summary>
    public PlacedThing[] Things { get; init; } = [];

    /// <summary>The places of the buttons for the lake's fishing spots, in the order of its locations.</summary>
    public Vector2[] Spots { get; init; } = [];

    /// <summary>The colours of the beach and of two kinds of ground.</summary>
    public Vector3[] Soil { get; init; } = [];

    /// <summary>The colours of the dark and the bright side of rock.</summary>
    public Vector3[] Rock { get; init; } = [];

    /// <summary>The colours of deep and of shallow water.</summary>
    public Vector3[] Water { get; init; } = [];

    /// <summary>The colours of the sky at its top and its bottom.</summary>
    public Vector3[] Sky { get; init; } = [];

    /// <summary>The bearing and height of the sun in degrees.</summary>
    public Vector2 Sun { get; init; } = new(-115, 42);
    public Vector3 SunColour { get; init; } = new(1, .9f, .7f);

    public IEnumerable<string> FindMistakes()
    {
        if (Soil.Length != 3 || Rock.Length != 2 || Water.Length != 2 || Sky.Length != 2)
            yield return $"{Id}: soil needs three colours; rock, water and sky need two";
        foreach (var (kind, numbers) in Trees)
            if (!PlantKind.All.ContainsKey(kind) || numbers.Length != 3)
                yield return $"{Id}: \"{kind}\" is no plant with count, height and gaps";
        foreach (var thing in Things.Where(static thing => !Landmark.All.ContainsKey(thing.Kind)))
            yield return $"{Id}: there is no \"{thing.Kind}\"";
        var ground = new MapGround(this);
        foreach (var spot in Spots.Where(spot => ground.ToShore(spot) >= 0))
            yield return $"{Id}: the spot at {spot.X} {spot.Y} lies on land";
    }
}
