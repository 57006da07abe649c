using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>Decides where the plants of a place stand. The same record always gives the same place.</summary>
sealed class Planting(LakePlace place, LakeGround ground, CliffMesh? cliffs)
{
    /// <summary>Metres between large shapes under water, and between their tops and the surface.</summary>
    const float LargeApart = 5.5f,
        BelowSurface = .25f;

    /// <summary>
    /// Metres around the boat without plants, and without floating ones, which would fill the picture of an eye at the surface.
    /// </summary>
    const float ClearOfBoat = 4,
        ClearOfLeaves = 8;

    readonly List<Vector2> large = [];
    readonly Dictionary<(string Kind, int Variant), List<Instance>> fields = [];

    /// <summary>x, height and z of each tree.</summary>
    public List<Vector3> Trees { get; } = [];

    public IEnumerable<(PlantKind Kind, string Name, int Variant, Instance[] Plants)> Fields =>
        fields.Select(group => (PlantKind.All[group.Key.Kind], group.Key.Kind, group.Key.Variant, group.Value.ToArray()));

    /// <summary>Boulders and trunks that stand in the water: x, radius and z. Foam gathers round them.</summary>
    public List<Vector3> Standing { get; } = [];

    public void Grow()
    {
        foreach (var (name, numbers) in place.Plants)
            Scatter(name, numbers);
    }

    void Scatter(string name, float[] numbers)
    {
        var kind = PlantKind.All[name];
        var count = (int)numbers[0];
        var from = numbers[1];
        var to = numbers[2];
        var smallest = numbers[3];
        var largest = numbers[4];
        var empty = numbers.Length > 5 ? numbers[5] : .3f;
        var random = new Random(place.Seed * 977 + name.Length * 131 + name[0]);
        var taken = new HashSet<(float, float)>();
        var clear = kind.Floats ? ClearOfLeaves : ClearOfBoat;
        for (int planted = 0, tries = 0; planted < count && tries < count * 160; tries++)
        {
            var (x, z) = Somewhere(kind, random);
            if (kind.Upright && !taken.Add((x, z) = (MathF.Round(x / 2) * 2, MathF.Round(z / 2.4f) * 2.4f)))
                continue;
            var toShore = ground.ToShore(x, z);
            // Steep banks under water are no place for loose things.
            if (toShore < from || toShore > (kind.Where == PlantKind.Home.Floor ? MathF.Min(to, -9) : to))
                continue;
            if (Noise.Fractal(x * .085f + name.Length * 7 + place.Seed, z * .085f, 51 + name[0], 2) < empty)
                continue;
            var size = random.Between(smallest, largest);
            if (kind.Apart > 0 && !HasRoom(x, z, kind.Apart, toShore))
                continue;
            if (HeightFor(kind, x, z) is not { } height || kind.Where != PlantKind.Home.Floor && x * x + z * z < clear * clear)
                continue;
            if (kind.IsLarge && large.Exists(other => Vector2.Distance(other, new(x, z)) < LargeApart))
                continue;
            if (kind is { Where: PlantKind.Home.Floor, Height: >= 3, IsLarge: false })
                size = MathF.Min(size, (-height - .9f) / 3.2f);
            Add(name, x, height, z, size, random);
            planted++;
        }
    }

    /// <summary>One plant at an exact place, for the composition of the picture.</summary>
    public void Put(string name, float x, float z, float bearing, float size, float up = 0)
    {
        var kind = PlantKind.All[name];
        var random = new Random((int)(x * 71 + z * 131));
        Add(
            name,
            x,
            kind.Where == PlantKind.Home.Water
                ? name == "cypress"
                    ? MathF.Max(ground.HeightAt(x, z), -1.2f)
                    : WaterLine(kind)
                : ground.HeightAt(x, z) + up,
            z,
            size,
            random,
            bearing
        );
    }

    /// <summary>A pillar from the floor up to something that stands in deep water. Answers by how much that is to be raised.</summary>
    public float Underpin(float x, float z, float size)
    {
        var floor = ground.HeightAt(x, z);
        if (floor < -1.5f)
            Put("pillar", x, z, 0, size);
        return MathF.Max(0, -BelowSurface - floor);
    }

    void Add(string name, float x, float height, float z, float size, Random random, float? bearing = null)
    {
        var kind = PlantKind.All[name];
        var variant = random.Next(kind.Variants);
        if (!fields.TryGetValue((name, variant), out var group))
            fields[(name, variant)] = group = [];
        var isTree = kind.Apart > 0;
        var upright = size * (isTree ? 1 : random.Between(.85f, 1.15f));
        if (kind.IsLarge)
        {
            upright = (-height - BelowSurface) / SunkenShapes.Depth;
            large.Add(new(x, z));
        }
        var turn = bearing * MathF.PI / 180 ?? (kind.Upright ? 0 : random.Between(0, MathF.Tau));
        var at = new Vector3(x, height - kind.Sunk * size * (isTree ? .2f : 1), z);
        var toWorld =
            Matrix4x4.CreateScale(size * kind.Width, upright, size * kind.Width)
            * Matrix4x4.CreateRotationX(isTree ? random.Between(-.03f, .03f) : 0)
            * Matrix4x4.CreateRotationY(turn)
            * Matrix4x4.CreateTranslation(at);
        var own = random.NextSingle();
        group.Add(new Instance(toWorld, new Vector4(own, random.Between(.88f, 1.12f), x * .35f + z * .27f + own * 3, kind.Girth * size)));
        if (isTree)
            Trees.Add(new Vector3(x, size, z));
        // Where a rock stands deep its waist is narrower.
        var dry = Math.Clamp(1 + at.Y / (size * .58f), 0, 1);
        if (name == "cypress" || name == "rock" && dry > 0)
            Standing.Add(new Vector3(x, name == "rock" ? size * .68f * MathF.Sqrt(dry) : size * .072f, z));
    }

    /// <summary>Leaves lie a little above the water, or waves would wash over them.</summary>
    static float WaterLine(PlantKind kind) => kind.Floats ? .055f : 0;

    (float X, float Z) Somewhere(PlantKind kind, Random random)
    {
        if (kind.Small)
        {
            var (angle, far) = (random.Between(0, MathF.Tau), 2 + 34 * random.NextSingle() * MathF.Sqrt(random.NextSingle()));
            return (MathF.Sin(angle) * far, MathF.Cos(angle) * far + 4);
        }
        if (kind.Where == PlantKind.Home.Floor)
        {
            // The plants of the floor stand in front of the boat, where lures go.
            var (bearing, far) = (random.Between(-1.05f, 1.05f), 3 + 48 * MathF.Sqrt(random.NextSingle()));
            return (MathF.Sin(bearing) * far, MathF.Cos(bearing) * far);
        }
        var wide = kind.Apart > 0 ? 92 : 60;
        return (random.Between(-wide, wide), random.Between(kind.Apart > 0 ? -55 : -30, kind.Apart > 0 ? 135 : 95));
    }

    float? HeightFor(PlantKind kind, float x, float z)
    {
        if (kind.Where == PlantKind.Home.Water)
            return kind.Apart > 0 ? MathF.Max(ground.HeightAt(x, z), -1.3f) : WaterLine(kind);
        var height = ground.HeightAt(x, z);
        if (cliffs == null || kind.Where == PlantKind.Home.Floor)
            return height;
        // Plants grow on rock only where a ledge is wide enough.
        var top = cliffs.TopAt(x, z);
        foreach (var (dx, dz) in (ReadOnlySpan<(float, float)>)[(.9f, 0), (-.9f, 0), (0, .9f), (0, -.9f)])
            if (cliffs.TopAt(x + dx, z + dz) != top)
                return null;
        return top > 19 ? null : MathF.Max(height, top);
    }

    bool HasRoom(float x, float z, float apart, float toShore)
    {
        var fromBoat = x * x + z * z;
        if (fromBoat < 100)
            return false;
        // Keep the view from the boat open.
        if (z > 0 && z < 45 && MathF.Abs(x) < 2.6f + z * .25f && toShore < 8)
            return false;
        foreach (var tree in Trees)
            if ((tree.X - x) * (tree.X - x) + (tree.Z - z) * (tree.Z - z) < apart * apart)
                return false;
        return true;
    }
}
