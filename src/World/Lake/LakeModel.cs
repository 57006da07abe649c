using System.Numerics;
using Vantor.Engine.Graphics;

/// <summary>Everything of a place that can be worked out without the GPU, on any thread.</summary>
public sealed class LakeModel
{
    const int MapSize = 512;

    public LakePlace Place { get; }
    public LakeGround Ground { get; }
    public List<MeshData> Land { get; }
    public List<MeshData> Floor { get; }
    public List<MeshData> Cliffs { get; } = [];
    public List<MeshData> Skyline { get; }
    internal List<(PlantKind Kind, GpuMesh Near, GpuMesh Far, Instance[] Plants)> Plants { get; }
    public MeshData? Things { get; }

    /// <summary>The models of the small fish in schools.</summary>
    public List<FishModel> Schools { get; }
    public FishModel? Jumper { get; }
    internal List<(PlacedThing Thing, Landmark Kind, MeshData Mesh)> Floating { get; }
    public List<PlacedThing> Living { get; }
    internal Boats.Hull Hull { get; }
    public MeshData HullMesh { get; }

    /// <summary>Height of the floor and distance to whatever stands in the water, for the water's shader.</summary>
    public Texture Depths { get; }

    /// <summary>The square of water that a splash moves.</summary>
    public MeshData Splashed { get; }

    public LakeModel(LakePlace place)
    {
        Place = place;
        var skyline = Task.Run(() =>
            Skylines.Build(place).BuildParts(at => (int)((MathF.Atan2(at.X, at.Z - 25) + MathF.PI) / MathF.Tau * 14.999f))
        );
        var hull = Task.Run(() =>
        {
            var built = place.Vessel == Vessel.Skiff ? Boats.Skiff() : Boats.Rowboat();
            return (built, built.Mesh.Build());
        });
        var schools = Task.Run(() => place.Schools.Select(species => new FishModel(FishBodies.Find(species), 256)).ToList());
        var jumper = Task.Run(() => place.Life.Jumper is { } species ? new FishModel(FishBodies.Find(species), 128) : null);
        var textures = Task.Run(LakeTextures.Prepare);
        var (water, air) = (Task.Run(WaterSurface.Prepare), Task.Run(Ambience.Prepare));
        var splashed = Task.Run(static () => rippleSharp.MakeGrid(2 * LakeWorld.SplashReach));
        Ground = new LakeGround(place);
        var cliffs = place.Cliffs == null ? null : new CliffMesh(place, Ground);
        var planting = new Planting(place, Ground, cliffs);
        var things = new Things(place, Ground, planting);
        foreach (var thing in place.Things)
            things.Put(thing);
        (Floating, Living) = (things.Floating, things.Living);
        planting.Grow();
        var land = Task.Run(() => new LandMesh(place, Ground, planting.Trees).Build());
        var depths = Task.Run(() => MapDepths(planting.Standing));
        if (cliffs != null)
            Cliffs = cliffs.Build();
        if (things.Rock.TriangleCount > 0)
            Cliffs.Add(things.Rock.Build());
        Plants =
        [
            .. planting
                .Fields.AsParallel()
                .AsOrdered()
                .Select(field =>
                    (
                        field.Kind,
                        PlantModels.Get(field.Name, field.Variant, place, near: true),
                        PlantModels.Get(field.Name, field.Variant, place, near: false),
                        field.Plants
                    )
                ),
        ];
        Things = things.Mesh.TriangleCount > 0 ? things.Mesh.Build() : null;
        (Land, Floor) = land.Result;
        Skyline = skyline.Result;
        Schools = schools.Result;
        Jumper = jumper.Result;
        Task.WaitAll(textures, water, air);
        (Hull, HullMesh) = hull.Result;
        Depths = depths.Result;
        Splashed = splashed.Result;
    }

    Texture MapDepths(List<Vector3> standing)
    {
        const float texel = 2 * LakeGround.Half / MapSize;
        var corner = LakeGround.Center - new Vector2(LakeGround.Half);
        var map = new float[MapSize * MapSize * 4];
        Parallel.For(
            0,
            MapSize,
            j =>
            {
                for (var i = 0; i < MapSize; i++)
                {
                    var (x, z) = (corner.X + (i + .5f) * texel, corner.Y + (j + .5f) * texel);
                    var toShore = Ground.ToShore(x, z);
                    var at = (j * MapSize + i) * 4;
                    (map[at], map[at + 1], map[at + 3]) = (
                        toShore < 0 ? Ground.FloorAt(x, z, -toShore) : Ground.HeightAt(x, z, toShore),
                        -toShore * .8f,
                        1
                    );
                }
            }
        );
        foreach (var thing in standing)
        {
            const int reach = 14;
            var (ci, cj) = ((int)((thing.X - corner.X) / texel), (int)((thing.Z - corner.Y) / texel));
            for (var j = Math.Max(0, cj - reach); j < Math.Min(MapSize, cj + reach); j++)
            for (var i = Math.Max(0, ci - reach); i < Math.Min(MapSize, ci + reach); i++)
            {
                var (dx, dz) = (corner.X + (i + .5f) * texel - thing.X, corner.Y + (j + .5f) * texel - thing.Z);
                ref var distance = ref map[(j * MapSize + i) * 4 + 1];
                distance = MathF.Min(distance, MathF.Sqrt(dx * dx + dz * dz) - thing.Y);
            }
        }
        return new Texture(MapSize, MapSize, map);
    }
}
