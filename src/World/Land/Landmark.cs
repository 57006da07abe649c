using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>What can stand or float at a certain spot of a place, apart from plants.</summary>
sealed record Landmark(Action<MeshBuilder, PlacedThing, LakePlace> Build)
{
    /// <summary>The least height at which the thing's foot stands.</summary>
    public float Least { get; init; }
    public float Sunk { get; init; }

    /// <summary>For things that ride the waves: the length and width that rest on the water.</summary>
    public (float Long, float Wide)? Floats { get; init; }

    /// <summary>Whether the size in a record is the thing's length instead of its scale.</summary>
    public bool HasLength { get; init; }

    /// <summary>Bare rock like that of the cliffs.</summary>
    public bool IsRock { get; init; }

    /// <summary>Half the width of the ground that rises to its foot under water.</summary>
    public float Footing { get; init; }

    /// <summary>Half the width of a thing that would hide the sky or a fish, for each metre of its size, or 0.</summary>
    public float Hides { get; init; }

    /// <summary>Whether the thing, in deep water, is given a post or a rock just below the surface to stand on.</summary>
    public bool Perches { get; init; }
    public bool Wades { get; init; }

    public static readonly Dictionary<string, Landmark> All = new()
    {
        ["cabin"] = Of(Buildings.Cabin) with { Hides = 4, Least = .35f },
        ["hut"] = new((mesh, thing, _) => Buildings.Hut(mesh, (int)(MathF.Abs(thing.X) + MathF.Abs(thing.Z))))
        {
            Hides = 3,
            Least = .1f,
            Sunk = .1f,
        },
        ["lodge"] = Of(Buildings.Lodge) with { Hides = 7, Least = .3f, Sunk = .1f },
        ["barn"] = Of(Villages.Barn) with { Hides = 5, Least = .3f, Sunk = .2f },
        ["villa"] = Of(Villages.Villa) with { Hides = 6, Least = .3f, Sunk = .2f },
        ["roundhut"] = Of(Villages.RoundHut) with { Least = .2f },
        ["pavilion"] = Of(Villages.Pavilion) with { Hides = 7, Least = .2f },
        ["chimney"] = Of(Villages.Chimney) with { Least = .1f },
        ["tower"] = Of(Villages.Watchtower) with { Hides = 3, Least = .5f },
        ["tents"] = Of(Villages.Tents) with { Least = .3f },
        ["dam"] = Of(Villages.Dam) with { Hides = 16, Least = 0 },
        ["lighthouse"] = Of(Buildings.Lighthouse) with { Sunk = .2f },
        ["pier"] = new((mesh, thing, _) => Buildings.Pier(mesh, thing.Size)) { Hides = .6f, HasLength = true },
        ["dock"] = new((mesh, thing, _) => Buildings.Dock(mesh, thing.Size)) { Hides = .6f, HasLength = true },
        ["rig"] = Of(Buildings.Rig) with { Hides = 9 },
        ["wreck"] = Of(FarBoats.Wreck) with { Hides = 7 },
        ["glacier"] = Of(Ice.Glacier) with { Hides = 20 },
        ["karst"] = new(
            (mesh, thing, place) =>
                Skylines.Tower(mesh, new Random((int)(thing.X * 7 + thing.Z)), default, 10, 3.4f, place.Rock[1], place.Rock[2], 36)
        )
        {
            Hides = 4,
            Least = -2,
            Footing = 3.5f,
        },
        ["butte"] = new((mesh, thing, place) => Stones.Butte(mesh, place.Cliffs!.Colours))
        {
            Hides = 12,
            Least = -2,
            Footing = 12,
            IsRock = true,
        },
        ["arch"] = new((mesh, thing, place) => Stones.Arch(mesh, place.Cliffs!.Colours))
        {
            Least = 0,
            Sunk = 1,
            IsRock = true,
        },
        ["heron"] = new((mesh, _, _) => Birds.Heron(mesh, white: false)) { Least = -.35f, Perches = true },
        ["egret"] = new((mesh, _, _) => Birds.Heron(mesh, white: true)) { Least = -.35f, Perches = true },
        ["bear"] = Of(Animals.Bear) with { Least = -.3f, Wades = true },
        ["log"] = new((mesh, _, _) => Rocks.Log(mesh, new(0, -.1f, 0), new(3.4f, .05f, 2.2f), .28f)) { Floats = (2, 2) },
        ["sailboat"] = new((mesh, thing, _) => Buildings.Sailboat(mesh, (int)MathF.Abs(thing.X))) { Floats = (2, 1) },
        ["canoe"] = Of(FarBoats.Canoe) with { Floats = (2, .6f) },
        ["longtail"] = Of(FarBoats.Longtail) with { Floats = (3, .8f) },
        ["rafthouse"] = Of(FarBoats.RaftHouse) with { Hides = 4, Floats = (3, 2.5f) },
        ["ferry"] = Of(FarBoats.Ferry) with { Hides = 8, Floats = (9, 3) },
        ["freighter"] = Of(FarBoats.Freighter) with { Hides = 20 },
        ["buoy"] = Of(FarBoats.Buoy) with { Floats = (.7f, .7f) },
        ["hippo"] = Of(Animals.Hippo) with { Floats = (1, 1) },
        ["whale"] = Of(Animals.Whale),
        ["floe"] = new((mesh, thing, _) => Ice.Floe(mesh, (int)(thing.X * 3 + thing.Z))) { Floats = (1, 1) },
    };

    /// <summary>The kind that stands for several rocks together.</summary>
    public const string RockGroup = "rocks";

    public static float FootingOf(PlacedThing thing) => All.TryGetValue(thing.Kind, out var known) ? known.Footing * thing.Size : 0;

    public static float HalfWidthOf(PlacedThing thing) => All.TryGetValue(thing.Kind, out var known) ? known.Hides * thing.Size : 0;

    static Landmark Of(Action<MeshBuilder> build) => new((mesh, _, _) => build(mesh));
}
