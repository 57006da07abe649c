using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>Sand, gravel, stones and plants of a place, small enough for a tank. The eye is at the origin and looks along z.</summary>
static class TankFloor
{
    const float Level = -.66f,
        Nearest = 1.05f,
        Farthest = 5.2f;

    /// <summary>The least distance of pebbles. Nearer ones would be hidden behind the shelf, even in a tall window.</summary>
    const float NearestPebble = 1.25f;
    const int Pebbles = 480;

    /// <summary>The number of variants of each plant. The fourth coral is left out, as it looks coarse from so near.</summary>
    const int PlantVariants = 3;

    /// <summary>
    /// Where plants stand, as bearing (-1 is the left edge of the picture, 1 the right), distance and size. The fish has the middle.
    /// </summary>
    static readonly Vector3[] Beds =
    [
        new(-.50f, 2.3f, 1.1f),
        new(-.40f, 2.7f, .9f),
        new(-.28f, 3.6f, 1.1f),
        new(-.52f, 3.9f, 1.5f),
        new(-.05f, 4.3f, 1.1f),
        new(.16f, 3.1f, .5f),
        new(.30f, 4.6f, 1.3f),
        new(.52f, 3.9f, 1),
        new(.70f, 2.9f, .8f),
        new(.80f, 4.2f, 1.6f),
        new(.92f, 2.5f, 1.2f),
        new(1.0f, 2.15f, 1),
    ];

    public static MeshBuilder Build(LakePlace place)
    {
        var (mesh, random) = (new MeshBuilder(), new Random(place.Seed));
        LaySand(mesh, place.Soil[0]);
        for (var i = 0; i < Pebbles; i++)
        {
            var at = On(random.Between(-.62f, 1.05f), random.Between(NearestPebble, 3.3f));
            var (size, tone) = (random.Between(.012f, .034f), random.Between(.75f, 1.15f));
            var colour = (i % 3 == 0 ? place.Soil[0] : place.Rock[i % 2]) * tone;
            mesh.Ball(at, new(size * random.Between(1, 1.5f), size * .7f, size), 5, 3, height => colour * (.6f + .5f * height));
        }
        foreach (
            var (i, stone) in (
                (Vector3[])[new(.78f, 3.1f, .42f), new(.60f, 2.7f, .2f), new(-.1f, 2.75f, .13f), new(.1f, 4.4f, .55f)]
            ).Index()
        )
            Put(Rocks.Build(place.Seed + i, place.Rock, near: true), stone, 1);
        if (place.Plants.ContainsKey("sunkenlog"))
            Put(PlantKind.All["sunkenlog"].Model(1, place, true), new(-.3f, 3.05f, .26f), 1, yaw: .3f);

        string[] kinds = [.. ((string[])["weed", "kelp", "coral"]).Where(place.Plants.ContainsKey).DefaultIfEmpty("weed")];
        foreach (var (i, bed) in Beds.Index())
        {
            var kind = PlantKind.All[kinds[i % kinds.Length]];
            Put(kind.Model(i % PlantVariants, place, true), bed, .55f / MathF.Sqrt(kind.Height), random.Between(0, MathF.Tau));
        }
        return mesh;

        void Put(MeshBuilder thing, Vector3 bed, float scale, float yaw = 0) =>
            mesh.Append(
                thing,
                Matrix4x4.CreateScale(bed.Z * scale) * Matrix4x4.CreateRotationY(yaw) * Matrix4x4.CreateTranslation(On(bed.X, bed.Y))
            );
    }

    static void LaySand(MeshBuilder mesh, Vector3 colour)
    {
        const int Steps = 16;
        for (var x = 0; x < Steps; x++)
        for (var z = 0; z < Steps; z++)
            mesh.Quad(Corner(x, z), Corner(x, z + 1), Corner(x + 1, z + 1), Corner(x + 1, z), colour);
        mesh.Smooth(0);

        static Vector3 Corner(int x, int z) => On(x * 2.6f / Steps - 1.3f, float.Lerp(Nearest - .1f, Farthest, (float)z / Steps));
    }

    static Vector3 On(float bearing, float distance)
    {
        var x = bearing * distance * .62f;
        return new(x, Level + .1f * Noise.Smooth(x * 1.3f + 9, distance * 1.3f, 2), distance);
    }
}
