/*
 * Turns a `LakeMap` into plain mesh data: the ground, the board's cut sides with the landmarks,
 * and one mesh with many copies for each kind of plant. `Prepare` runs the constructor as a
 * background job and keeps the latest one. The constructor's order matters, since the sides are
 * cut from the rim of the finished ground, and landmarks and plants need `ground` for their height
 * and `colours` for their paint. Chance comes from fixed seeds, so a map gives the same layout
 * each time.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>The meshes of a lake's diorama, worked out without the GPU on any thread.</summary>
public sealed class DioramaModel
{
    const int Columns = 220,
        Rows = 160;

    /// <summary>The exponent of the board's superellipse: higher is squarer.</summary>
    const float Squareness = 7;
    const float Thickness = 6.5f;

    /// <summary>The value of `Vertex.Extra.X` on everything that is no ground. On the ground it is the distance to the shore.</summary>
    const float Dry = 9;

    /// <summary>
    /// One entry, matched by reference: a map that is read anew gets a new model even if its values
    /// are equal.
    /// </summary>
    static (LakeMap Map, Job<DioramaModel> Model)? latest;

    readonly MapGround ground;

    /// <summary>Stands in for the place whose colours plants and landmarks take on.</summary>
    readonly LakePlace colours;

    static DioramaModel() => FreshStart.Add(static () => latest = null);

    DioramaModel(LakeMap map)
    {
        (Map, ground) = (map, new MapGround(map));
        // The map has three colours of soil and two of rock; they are repeated here to fill lists
        // of four, three and six.
        colours = new LakePlace
        {
            Soil = [map.Soil[0], map.Soil[0], map.Soil[1], map.Soil[2]],
            Rock = [.. map.Rock, map.Soil[1]],
            Cliffs = new() { Colours = [.. map.Rock, .. map.Rock, .. map.Rock] },
        };
        Ground = BuildGround();
        var solids = new MeshBuilder { Extra = new(Dry, 0) };
        BuildSides(solids);
        foreach (var thing in map.Things)
            Stand(solids, thing);
        Solids = solids.Build();
        // Kinds are worked on in parallel, but `AsOrdered` keeps the map's order, and the position
        // of a kind is its seed. Putting a new kind in front of others therefore scatters those
        // anew.
        Trees = [.. map.Trees.AsParallel().AsOrdered().Select((entry, seed) => Plant(entry.Key, entry.Value, seed))];
        // `Take(700)` bounds the endless `Scatter`, so a lake with little water yields fewer than
        // 110 points, or none. The second test looks 3 units plus half the cliffs' height towards
        // the viewer: with cliffs of 4, the water 5 units in front must be open too.
        OpenWater =
        [
            .. Scatter(new Random(1))
                .Take(700)
                .Where(at => ground.ToShore(at) < -1.2f && ground.ToShore(at - new Vector2(0, 3 + map.Cliffs / 2)) < 0)
                .Take(110),
        ];
    }

    public LakeMap Map { get; }
    public MeshData Ground { get; }

    /// <summary>The board's sides and the landmarks.</summary>
    public MeshData Solids { get; }
    /// <summary>
    /// In the order of `Map.Trees`. `DioramaCamera.Take` pairs its buffers with these by index.
    /// </summary>
    public (MeshData Mesh, Instance[] Copies)[] Trees { get; }

    /// <summary>Points of the water that no bank hides from the viewer.</summary>
    public Vector2[] OpenWater { get; }

    /// <summary>Starts modelling in the background. The latest model is kept, so asking early saves the wait later.</summary>
    public static Job<DioramaModel> Prepare(LakeMap map)
    {
        // A second call for the same map gets the same job, whether it is done or still running.
        if (!ReferenceEquals(latest?.Map, map))
            latest = (map, App.StartJob(() => new DioramaModel(map)));
        return latest!.Value.Model;
    }

    /// <summary>A point of the square from -1 to 1 as a point of the round-cornered board.</summary>
    static Vector2 OnBoard(float u, float v)
    {
        // The square's edge lands on the superellipse: (1, 0) stays at x = 50, while the corner
        // (1, 1) has a norm of 2^(1/7) ≈ 1.104 and is drawn in to about (45.3, 32.6). The centre
        // has a norm of 0 and is kept from dividing by it.
        var norm = MathF.Pow(MathF.Pow(MathF.Abs(u), Squareness) + MathF.Pow(MathF.Abs(v), Squareness), 1 / Squareness);
        return new Vector2(u, v) * LakeMap.Half * (norm > 0 ? MathF.Max(MathF.Abs(u), MathF.Abs(v)) / norm : 0);
    }

    static IEnumerable<Vector2> Scatter(Random random)
    {
        // Never ends, so callers must limit it with `Take`. The ranges stop short of 1 to keep
        // things off the rim.
        while (true)
            yield return OnBoard(random.Between(-.965f, .965f), random.Between(-.955f, .955f));
    }

    /// <summary>
    /// Clamping lets the normals ask for neighbours beyond the rim; they get the rim's own corner
    /// and so a one-sided difference.
    /// </summary>
    static int IndexOf(int column, int row) => Math.Clamp(row, 0, Rows) * (Columns + 1) + Math.Clamp(column, 0, Columns);

    MeshData BuildGround()
    {
        var corners = new Vertex[(Columns + 1) * (Rows + 1)];
        ForEachCorner(
            (column, row) =>
            {
                var at = OnBoard(column * 2f / Columns - 1, row * 2f / Rows - 1);
                var toShore = ground.ToShore(at);
                corners[IndexOf(column, row)] = new Vertex
                {
                    Position = new(at.X, ground.HeightAt(at, toShore), at.Y),
                    Extra = new(toShore, 0),
                };
            }
        );
        // A second pass, because a normal needs the positions of its neighbours. `Parallel.For`
        // returns when the whole first pass is done, and this one leaves positions alone.
        ForEachCorner(
            (column, row) =>
            {
                ref var corner = ref corners[IndexOf(column, row)];
                // On level ground this is z × x, which points up; swapping the two would turn the
                // normals down.
                var (across, away) = (At(column + 1, row) - At(column - 1, row), At(column, row + 1) - At(column, row - 1));
                corner.Normal = Vector3.Normalize(Vector3.Cross(away, across) + Shape.Up(1e-4f));
                corner.Colour = Rgba.From(
                    ground.ColourAt(new(corner.Position.X, corner.Position.Z), corner.Extra.X, corner.Position.Y, 1 - corner.Normal.Y)
                );
            }
        );
        var indices = new List<int>(Columns * Rows * 6);
        for (var row = 0; row < Rows; row++)
        for (var column = 0; column < Columns; column++)
        {
            // Two triangles a cell, wound alike: the first cell gives 0, 221, 1 and 1, 221, 222.
            var (near, far) = (IndexOf(column, row), IndexOf(column, row + 1));
            indices.AddRange(near, far, near + 1, near + 1, far, far + 1);
        }
        return new MeshData(corners, [.. indices]);

        Vector3 At(int column, int row) => corners[IndexOf(column, row)].Position;

        // Rows run at the same time, so `work` may write to its own corner but to no other.
        static void ForEachCorner(Action<int, int> work) =>
            Parallel.For(
                0,
                Rows + 1,
                row =>
                {
                    for (var column = 0; column <= Columns; column++)
                        work(column, row);
                }
            );
    }

    /// <summary>The cut through turf, earth and water on the three sides that can be seen, and the rock below it.</summary>
    void BuildSides(MeshBuilder mesh)
    {
        // Runs down the left side from the back, along the front and up the right side. The first
        // two ranges stop one short, so that the shared corners come once: 160 + 220 + 161 = 541
        // points.
        int[] rim =
        [
            .. Enumerable.Range(0, Rows).Select(static step => IndexOf(0, Rows - step)),
            .. Enumerable.Range(0, Columns).Select(static step => IndexOf(step, 0)),
            .. Enumerable.Range(0, Rows + 1).Select(static step => IndexOf(Columns, step)),
        ];
        var cuts = Array.ConvertAll(rim, index => CutBelow(Ground.Vertices[index]));
        // Joins neighbouring cuts layer by layer, which relies on `CutBelow` giving the same
        // number of points for water and land.
        for (var i = 1; i < cuts.Length; i++)
        for (var layer = 1; layer < cuts[i].Length; layer++)
        {
            var (a, b, c, d) = (cuts[i - 1][layer], cuts[i - 1][layer - 1], cuts[i][layer - 1], cuts[i][layer]);
            mesh.Quad(a.At, b.At, c.At, d.At, a.Colour, b.Colour, c.Colour, d.Colour);
        }
        // Done while the mesh holds nothing but the sides; the landmarks are added later.
        mesh.Smooth(0);
    }

    (Vector3 At, Vector3 Colour)[] CutBelow(Vertex edge)
    {
        var (at, toShore) = (edge.Position, edge.Extra.X);
        var wave = Noise.Smooth(at.X * .25f, at.Z * .25f);
        var (earth, clay) = (Shape.Mix(Shape.Hex("#A8703C"), Map.Rock[1], .2f), Shape.Hex("#7C4E2C"));
        // Under water the bed falls from 0 at the shore to -3.2 at 5 units from it. On land this
        // is the lower edge of the turf.
        var floor = toShore < 0 ? -3.2f * Maths.SmoothRamp(0, 5, -toShore) : at.Y - .5f - wave * .6f;
        var (top, bottom) = toShore < 0 ? (Map.Water[1], Map.Water[0]) : (edge.Colour.Rgb * .9f, edge.Colour.Rgb * .7f);
        // From top to bottom. Colours blend between two points, so a sharp change of layer needs
        // two points close together, such as .08 apart below the floor. With a `wave` of 0 the
        // deepest bed ends at -3.28, still above the earth's -3.6, so the layers do not cross.
        return
        [
            (at, top),
            (at with { Y = floor }, bottom),
            (at with { Y = floor - .08f }, toShore < 0 ? Map.Soil[0] : earth * .8f),
            (at with { Y = -3.6f - wave * .7f }, earth),
            (at with { Y = -3.7f - wave * .7f }, clay * 1.1f),
            (at with { Y = -Thickness }, clay),
            ((at * .98f) with { Y = -Thickness - .1f }, Map.Rock[0] * .6f),
            ((at * .95f) with { Y = -Thickness - 2 - wave * 4.5f }, Map.Rock[0]),
        ];
    }

    /// <summary>
    /// Turns about the thing's own origin before moving it; the other order would swing it around
    /// the board's centre.
    /// </summary>
    Matrix4x4 Standing(Vector2 at, float bearing) =>
        Matrix4x4.CreateRotationY(bearing * Maths.ToRadians)
        * Matrix4x4.CreateTranslation(at.X, ground.HeightAt(at, ground.ToShore(at)), at.Y);

    void Stand(MeshBuilder mesh, PlacedThing thing)
    {
        const float DockScale = .7f;
        // The mark must be taken before building, so that the changes below leave the sides and
        // earlier landmarks alone.
        var (from, landmark) = (mesh.Mark, Landmark.All[thing.Kind]);
        landmark.Build(mesh, thing, colours);
        // A landmark with a length gets the fixed scale here instead of its `Size`.
        mesh.Transform(
            from,
            Matrix4x4.CreateScale(landmark.HasLength ? DockScale : thing.Size) * Standing(new(thing.X, thing.Z), thing.Bearing)
        );
        mesh.Change(from, static corner => corner with { Extra = new(Dry, 0) });
    }

    (MeshData, Instance[]) Plant(string name, float[] numbers, int seed)
    {
        var (kind, random) = (PlantKind.All[name], new Random(seed + 7));
        var (count, height, gaps) = ((int)numbers[0], numbers[1], numbers[2]);
        var mesh = kind.Model(0, colours, false);
        mesh.Change(0, static corner => corner with { Extra = new(Dry, 0) });
        // Tries at most 12 points for each plant wanted, so crowded maps may get fewer. The chain
        // is lazy and `Scatter` and `Copy` draw from the same `random` in turn; collecting the
        // points first would change the layout.
        return (mesh.Build(), [.. Scatter(random).Take(count * 12).Where(Grows).Take(count).Select(Copy)]);

        bool Grows(Vector2 at)
        {
            // The clearing around a thing is centred 1.5 nearer the viewer: it reaches 6.1 units
            // in front of it but 3.1 behind, so that plants do not hide it.
            if (
                Noise.Smooth(at.X * .11f, at.Y * .11f, seed + 20) < gaps
                || Array.Exists(Map.Things, thing => Vector2.Distance(at, new(thing.X, thing.Z - 1.5f)) < 4.6f)
            )
                return false;
            var toShore = ground.ToShore(at);
            // Water plants keep to a strip along the shore. The cypress is placed by the rule for
            // land although its kind may be of the water.
            return kind.Where == PlantKind.Home.Water && name != "cypress"
                ? toShore is < -.2f and > -1.6f
                : toShore > Map.Beach + .3f && ground.HeightAt(at, toShore) < Map.Treeline;
        }

        // A height of 2 shrinks to 1.24 at the shore before chance varies it, and is kept whole
        // from 7 units inland. Plants in the water have a negative distance and so get the
        // smallest share.
        Instance Copy(Vector2 at)
        {
            // Trees are small near the shore, where they would hide the lake's outline.
            var size = height * random.Between(.75f, 1.2f) * float.Lerp(.62f, 1, Maths.SmoothRamp(1, 7, ground.ToShore(at)));
            var tint = Shape.Mix(new(.85f, .95f, 1), new(1.25f, 1.2f, .9f), random.NextSingle());
            return new(Matrix4x4.CreateScale(size * 1.3f, size, size * 1.3f) * Standing(at, random.Between(0, 360)), new Vector4(tint, 0));
        }
    }
}
