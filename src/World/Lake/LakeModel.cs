/*
 * Works out the meshes, fish models and water map of one `LakePlace` in its constructor, which
 * returns when all of it is ready. Independent jobs run side by side there; the largest,
 * `BuildLand`, first lays out ground, things and plants in order, then splits into parallel jobs
 * again. These share the finished layout for reading, and each fills properties of its own.
 * `MapDepths` condenses heights and distances into one texture for the water's shader.
 */
using System.Numerics;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>Everything of a place that can be worked out without the GPU, on any thread.</summary>
public sealed class LakeModel
{
    const int MapSize = 512;

    public LakePlace Place { get; }
    public LakeGround Ground { get; private set; } = null!;
    public List<MeshData> Land { get; private set; } = null!;
    public List<MeshData> Floor { get; private set; } = null!;
    public List<MeshData> Cliffs { get; private set; } = [];
    /// <summary>
    /// Split by direction around x = 0, z = 25 into parts 0 to 14. The factor 14.999 keeps a full
    /// turn, where the angle is π, from opening a part 15.
    /// </summary>
    public List<MeshData> Skyline { get; private set; } = null!;
    /// <summary>
    /// In the order of the planting's fields, which `AsOrdered` keeps although the models are
    /// fetched in parallel.
    /// </summary>
    internal List<(string Name, PlantKind Kind, GpuMesh Near, GpuMesh Far, Instance[] Plants)> Plants { get; private set; } = null!;
    public MeshData? Things { get; private set; }

    /// <summary>The models of the small fish in schools.</summary>
    public List<FishModel> Schools { get; private set; } = null!;
    /// <summary>
    /// Null where the place's life names no jumper.
    /// </summary>
    public FishModel? Jumper { get; private set; }
    internal List<(PlacedThing Thing, Landmark Kind, MeshData Mesh)> Floating { get; private set; } = null!;
    public List<PlacedThing> Living { get; private set; } = null!;
    internal Boats.Hull Hull { get; private set; } = null!;
    public MeshData HullMesh { get; private set; } = null!;

    /// <summary>Height of the floor and distance to whatever stands in the water, for the water's shader.</summary>
    public Texture Depths { get; private set; } = null!;

    /// <summary>The square of water that a splash moves.</summary>
    public MeshData Splashed { get; private set; } = null!;

    public LakeModel(LakePlace place)
    {
        Place = place;
        // Blocks until all jobs are done, which is why the properties may start as `null!`. The
        // jobs run in no fixed order, so none may read what another one sets.
        Parallel.Invoke(
            BuildLand,
            () => Skyline = Skylines.Build(place).BuildParts(at => (int)((MathF.Atan2(at.X, at.Z - 25) + MathF.PI) / MathF.Tau * 14.999f)),
            () =>
            {
                Hull = place.Vessel == Vessel.Skiff ? Boats.Skiff() : Boats.Rowboat();
                // Needs the hull from the line before, so both stay in one job.
                HullMesh = Hull.Mesh.Build();
            },
            () => Schools = [.. place.Schools.Select(species => new FishModel(FishBodies.Find(species), 256))],
            () => Jumper = place.Life.Jumper is { } species ? new FishModel(FishBodies.Find(species), 128) : null,
            LakeTextures.Prepare,
            WaterSurface.Prepare,
            Ambience.Prepare,
            () => Splashed = rippleSharp.MakeGrid(2 * LakeWorld.SplashReach)
        );
    }

    /// <summary>Models the ground, and what stands, grows and floats there.</summary>
    void BuildLand()
    {
        Ground = new LakeGround(Place);
        var cliffs = Place.Cliffs == null ? null : new CliffMesh(Place, Ground);
        var planting = new Planting(Place, Ground, cliffs);
        var things = new Things(Place, Ground, planting);
        foreach (var thing in Place.Things)
            things.Put(thing);
        (Floating, Living) = (things.Floating, things.Living);
        // Comes after all things are put, as they work on the same planting, and before the jobs
        // below read its trees, standing things and fields.
        planting.Grow();
        Parallel.Invoke(
            () => (Land, Floor) = new LandMesh(Place, Ground, planting.Trees).Build(),
            () => Depths = MapDepths(planting.Standing),
            () =>
            {
                if (cliffs != null)
                    Cliffs = cliffs.Build();
                // Must follow the assignment above, which would otherwise throw the rock away.
                // Without cliffs the rock joins the empty list that the property starts with.
                if (things.Rock.TriangleCount > 0)
                    Cliffs.Add(things.Rock.Build());
                Things = things.Mesh.TriangleCount > 0 ? things.Mesh.Build() : null;
            },
            () =>
                Plants = [
                    .. planting
                        .Fields.AsParallel()
                        .AsOrdered()
                        .Select(field =>
                            (
                                field.Name,
                                field.Kind,
                                PlantModels.Get(field.Name, field.Variant, Place, near: true),
                                PlantModels.Get(field.Name, field.Variant, Place, near: false),
                                field.Plants
                            )
                        ),
                ]
        );
    }

    /// <summary>
    /// Measures each cell at its middle, row by row along z. In `standing`, X and Z are the place
    /// and Y is the radius, not a height.
    /// </summary>
    Texture MapDepths(List<Vector3> standing)
    {
        const float texel = 2 * LakeGround.Half / MapSize;
        var corner = LakeGround.Center - new Vector2(LakeGround.Half);
        var heights = new float[MapSize * MapSize];
        var distances = new float[MapSize * MapSize];
        // Each turn writes to its own row alone, so no lock is needed.
        Parallel.For(
            0,
            MapSize,
            j =>
            {
                for (var i = 0; i < MapSize; i++)
                {
                    var (x, z) = (corner.X + (i + .5f) * texel, corner.Y + (j + .5f) * texel);
                    var toShore = Ground.ToShore(x, z);
                    var at = j * MapSize + i;
                    // `toShore` is negative in the water and positive on land; the floor wants the
                    // distance as a positive number.
                    heights[at] = toShore < 0 ? Ground.FloorAt(x, z, -toShore) : Ground.HeightAt(x, z, toShore);
                    distances[at] = -toShore * .8f;
                }
            }
        );
        // Runs on one thread, since the squares of neighbouring things may overlap and the
        // smallest distance must win.
        foreach (var thing in standing)
        {
            const int reach = 14;
            var (ci, cj) = ((int)((thing.X - corner.X) / texel), (int)((thing.Z - corner.Y) / texel));
            // Cells further off than the reach keep their distance to the shore; the limits cut
            // the square off at the map's edge.
            for (var j = Math.Max(0, cj - reach); j < Math.Min(MapSize, cj + reach); j++)
            for (var i = Math.Max(0, ci - reach); i < Math.Min(MapSize, ci + reach); i++)
            {
                var (dx, dz) = (corner.X + (i + .5f) * texel - thing.X, corner.Y + (j + .5f) * texel - thing.Z);
                ref var distance = ref distances[j * MapSize + i];
                distance = MathF.Min(distance, MathF.Sqrt(dx * dx + dz * dz) - thing.Y);
            }
        }
        // A byte for each is enough, and quicker to look up than a float: the shader of the water needs them near the shore only.
        var map = new byte[MapSize * MapSize * 4];
        for (var i = 0; i < heights.Length; i++)
        {
            // 0 on land, nearing 1 with depth: about .53 at 1 below the surface and .95 at 4.
            var hidden = 1 - MathF.Exp(MathF.Min(heights[i], 0) * .75f);
            // Distances from -.6 to 2.4 fill 0 to 1 in green, and heights from .5 down to -1.2 do
            // so in blue.
            var (r, g, b, a) = Rgba.From(new Vector4(hidden, (distances[i] + .6f) / 3, (.5f - heights[i]) / 1.7f, 1));
            (map[4 * i], map[4 * i + 1], map[4 * i + 2], map[4 * i + 3]) = (r, g, b, a);
        }
        return new Texture(MapSize, MapSize, map);
    }
}
