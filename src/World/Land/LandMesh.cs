/*
 * Turns the heights and shore distances that LakeGround gives for a point into triangle meshes,
 * one set for the land and one for the bed. Build divides the square around LakeGround.Center into
 * chunks that are worked on in parallel, and AddCell hands each cell to one or both patches of its
 * chunk. A Patch cuts the cell into squares and asks HeightAt and ColourAt about each new corner.
 * Threads share no unfinished mesh, only ground, place and trees, which must not change while
 * Build runs.
 */
using System.Collections.Concurrent;
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>Models the ground of a place in squares, finer along the shore.</summary>
sealed class LandMesh(LakePlace place, LakeGround ground, IReadOnlyList<Vector3> trees)
{
    const float Cell = 2.5f;
    const int ChunkCells = 11;

    /// <summary>
    /// Metres from the boat from which a cell at the shore has two parts a side instead of three, and from which it is whole. Smaller ones
    /// would be flatter than a pixel.
    /// </summary>
    const float Plainer = 36,
        Plainest = 72;

    /// <summary>
    /// The height from which on down the water hides the ground from an eye above it. It is opaque from 0.9 m on, by a map that is less exact
    /// than the ground.
    /// </summary>
    const float Hidden = -1.9f;
    /// <summary>
    /// Chunks along one side of the square, each 11 * 2.5 = 27.5 m wide. The cast drops any
    /// remainder, so a strip narrower than a chunk would get no mesh.
    /// </summary>
    const int Chunks = (int)(2 * LakeGround.Half / (Cell * ChunkCells));

    /// <summary>Builds the land, which is seen from above the water, and the bed, which is seen from below it.</summary>
    public (List<MeshData> Land, List<MeshData> Bed) Build()
    {
        var (land, bed) = (new ConcurrentDictionary<int, MeshData>(), new ConcurrentDictionary<int, MeshData>());
        Parallel.For(
            0,
            Chunks * Chunks,
            at =>
            {
                var (above, below) = (new Patch(this, isLand: true), new Patch(this, isLand: false));
                for (var i = 0; i < ChunkCells; i++)
                for (var j = 0; j < ChunkCells; j++)
                    AddCell(at % Chunks * ChunkCells + i, at / Chunks * ChunkCells + j, above, below);
                if (above.Finish() is { } upper)
                    land[at] = upper;
                if (below.Finish() is { } lower)
                    bed[at] = lower;
            }
        );
        // Threads finish in any order, so sorting by chunk number is what makes the lists come out
        // alike each time.
        return (
            [.. land.OrderBy(pair => pair.Key).Select(pair => pair.Value)],
            [.. bed.OrderBy(pair => pair.Key).Select(pair => pair.Value)]
        );
    }

    void AddCell(int i, int j, Patch above, Patch below)
    {
        var corner = LakeGround.Center - new Vector2(LakeGround.Half) + new Vector2(i, j) * Cell;
        Span<float> shore = stackalloc float[4];
        var (low, high, nearest) = (float.MaxValue, float.MinValue, float.MaxValue);
        for (var k = 0; k < 4; k++)
        {
            shore[k] = ground.ToShore(corner.X + k % 2 * Cell, corner.Y + k / 2 * Cell);
            (low, high, nearest) = (MathF.Min(low, shore[k]), MathF.Max(high, shore[k]), MathF.Min(nearest, MathF.Abs(shore[k])));
        }
        // Exact heights reach 1.9 m from the shoreline, and a point on an edge is at most 1.25 m
        // from a corner. With a limit above their sum of 3.15 m, both cells at such an edge are
        // split.
        var isShore = nearest < 3.6f;
        if (high > -4.5f)
            above.Add(corner, isShore ? PartsAt((corner + new Vector2(Cell / 2)).Length()) : 1);
        // The bed overlaps the land around the shoreline and ends about 75 m from the origin. Its
        // shore cells have three parts at any distance, so it needs no blending at Plainer and
        // Plainest.
        if (low < 1 && corner.LengthSquared() < 75 * 75)
            below.Add(corner, isShore ? 3 : 1);
    }

    static int PartsAt(float distance) =>
        distance < Plainer ? 3
        : distance < Plainest ? 2
        : 1;

    /// <summary>Heights between the corners of a coarse cell: where fine and coarse cells meet there must be no gap.</summary>
    float HeightAt(Vector2 at, float toShore, bool isLand)
    {
        var exact = ground.HeightAt(at.X, at.Y, toShore);
        // 1 up to 1.1 m from the shoreline and 0 from 1.9 m on, where points between corners lie
        // on the flat cell.
        var fine = 1 - Maths.SmoothRamp(1.1f, 1.9f, MathF.Abs(toShore));
        // Drops to 0 within 2 m of both distances. Half a diagonal is 1.77 m, so edges between
        // cells of three and two parts are straight on both sides.
        if (isLand)
            fine *= AwayFrom(Plainer) * AwayFrom(Plainest);
        if (fine >= 1)
            return exact;
        var cell = (at - LakeGround.Center + new Vector2(LakeGround.Half)) / Cell;
        // The thousandth puts a point that rounding left at 3.9999 into cell 4, and the clamp
        // below turns its negative rest into 0.
        var low = new Vector2(MathF.Floor(cell.X + 1e-3f), MathF.Floor(cell.Y + 1e-3f));
        var (u, v) = (Math.Clamp(cell.X - low.X, 0, 1), Math.Clamp(cell.Y - low.Y, 0, 1));
        if (u < 2e-3f && v < 2e-3f)
            return exact;
        low = low * Cell + LakeGround.Center - new Vector2(LakeGround.Half);
        // On an edge u or v is 0, which leaves a straight line between two corners: a third of the
        // way from 3 m to 6 m gives 4 m, where the edge of a coarse neighbour runs too.
        var flat = float.Lerp(
            float.Lerp(ground.HeightAt(low.X, low.Y), ground.HeightAt(low.X + Cell, low.Y), u),
            float.Lerp(ground.HeightAt(low.X, low.Y + Cell), ground.HeightAt(low.X + Cell, low.Y + Cell), u),
            v
        );
        return float.Lerp(flat, exact, fine);

        // Cells change their parts up to half a diagonal from that distance.
        float AwayFrom(float distance) => Maths.SmoothRamp(Cell * .8f, Cell * 2, MathF.Abs(at.Length() - distance));
    }

    /// <summary>
    /// Each layer covers those before it, from inland soil over the beach to the waterline, so
    /// their order matters. A place needs at least five soil colours; a sixth adds patches, more of
    /// them on high ground.
    /// </summary>
    Vector3 ColourAt(Vector2 at, float height, float toShore)
    {
        var soil = place.Soil;
        var spots = Noise.Fractal(at.X * .35f, at.Y * .35f, 21, 3);
        var colour = Vector3.Lerp(soil[2], soil[3], Math.Clamp(spots * 1.5f - .25f, 0, 1));
        colour = Vector3.Lerp(colour, soil[4], Maths.SmoothRamp(3, 11, toShore + spots * 4));
        var beach = place.Land.BeachWidth;
        colour = Vector3.Lerp(soil[0], colour, Maths.SmoothRamp(beach * .25f, beach * .85f, toShore + spots * 1.2f - .4f));
        colour = Vector3.Lerp(soil[1], colour, Maths.SmoothRamp(-.5f, .25f, toShore));
        if (soil.Length > 5)
            colour = Vector3.Lerp(
                colour,
                soil[5],
                Maths.SmoothRamp(
                    .645f,
                    .665f,
                    Noise.Fractal(at.X * .09f + 8, at.Y * .09f, 33, 3) + .016f * MathF.Max(0, height - 9) - .004f * MathF.Max(0, 9 - height)
                ) * Maths.SmoothRamp(2.5f, 4, toShore)
            );
        if (toShore < -.5f)
        {
            var sand = Vector3.Lerp(soil[1] * .9f, soil[0], Maths.SmoothRamp(.25f, .7f, Noise.Fractal(at.X * .8f, at.Y * .8f, 31, 4)));
            return Vector3.Lerp(colour, sand, Maths.SmoothRamp(-.8f, -2.5f, toShore));
        }
        return colour * ShadeOfTrees(at);
    }

    /// <summary>
    /// X and Z of a tree are its position, Y its size. Shades multiply: at one trunk .55 of the
    /// light is left, under two .3, which the last line raises to .45.
    /// </summary>
    float ShadeOfTrees(Vector2 at)
    {
        var light = 1f;
        foreach (var tree in trees)
        {
            var (dx, dz) = (at.X - tree.X, at.Y - tree.Z);
            var far = dx * dx + dz * dz;
            if (far < tree.Y * tree.Y * .18f)
                light *= 1 - .45f * MathF.Exp(-far / (tree.Y * tree.Y * .045f));
        }
        return MathF.Max(light, .45f);
    }

    /// <summary>A growing mesh in which neighbouring triangles share their corners.</summary>
    sealed class Patch(LandMesh land, bool isLand)
    {
        readonly Dictionary<(int, int), int> known = [];
        readonly List<Vertex> vertices = [];
        readonly List<int> indices = [];

        public void Add(Vector2 corner, int parts)
        {
            var step = Cell / parts;
            for (var i = 0; i < parts; i++)
            for (var j = 0; j < parts; j++)
            {
                var at = corner + new Vector2(i, j) * step;
                var (a, b, c, d) = (
                    Corner(at),
                    Corner(at + new Vector2(step, 0)),
                    Corner(at + new Vector2(step)),
                    Corner(at + new Vector2(0, step))
                );
                // The corners exist by now, so a hidden square leaves them in the list unused. The
                // order of the indices turns both triangles upwards.
                if (!isLand || MathF.Max(MathF.Max(HeightOf(a), HeightOf(b)), MathF.Max(HeightOf(c), HeightOf(d))) > Hidden)
                    indices.AddRange([a, c, b, a, d, c]);
            }
        }

        /// <summary>
        /// Looks at the indices, since corners may exist without a square. Build leaves out a chunk
        /// that gives null.
        /// </summary>
        public MeshData? Finish() => indices.Count == 0 ? null : new MeshData([.. vertices], [.. indices]);

        float HeightOf(int corner) => vertices[corner].Position.Y;

        int Corner(Vector2 at)
        {
            // Cells reach the same corner by different sums, so it is rounded to centimetres.
            // Corners lie at least .83 m apart and can't be confused.
            var key = ((int)MathF.Round(at.X * 100), (int)MathF.Round(at.Y * 100));
            if (known.TryGetValue(key, out var index))
                return index;
            const float e = .6f;
            var ground = land.ground;
            var toShore = ground.ToShore(at.X, at.Y);
            var height = land.HeightAt(at, toShore, isLand);
            // Slopes come from the exact ground, 1.2 m across, and not from the blended height, so
            // the light agrees where patches meet.
            var normal = Vector3.Normalize(
                new Vector3(
                    ground.HeightAt(at.X - e, at.Y) - ground.HeightAt(at.X + e, at.Y),
                    2 * e,
                    ground.HeightAt(at.X, at.Y - e) - ground.HeightAt(at.X, at.Y + e)
                )
            );
            var colour = land.ColourAt(at, height, toShore);
            // No sand lies on steep banks under water.
            if (toShore < -.5f)
                colour = Vector3.Lerp(
                    colour,
                    Vector3.Lerp(land.place.Rock[0], land.place.Rock[1], Noise.Smooth(at.X * .4f, at.Y * .4f, 17)),
                    Maths.SmoothRamp(.85f, .55f, normal.Y) * Maths.SmoothRamp(-.5f, -2, toShore)
                );
            vertices.Add(new Vertex(new Vector3(at.X, height, at.Y), normal, default, default, Rgba.From(colour)));
            return known[key] = vertices.Count - 1;
        }
    }

    /// <summary>
    /// A Patch reads these through its LandMesh, which the parameters of a primary constructor do
    /// not allow.
    /// </summary>
    readonly LakeGround ground = ground;
    readonly LakePlace place = place;
}
