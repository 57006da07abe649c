/*
 * Turns a place's cliff steps into rock meshes and tells how high the rock is at a point. Both
 * rest on Inside, a signed measure in metres that is above 0 where a step stands. Build samples it
 * on a grid for each step, AddCell follows its zero line through a cell and lays the flat top, and
 * Wall hangs a face along that line.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;
using static Halvik.Shape;

namespace Halvik;

/// <summary>Rock walls in steps: each follows a line of equal distance from the shore, cut straight down.</summary>
sealed class CliffMesh(LakePlace place, LakeGround ground)
{
    const float Cell = 1.6f,
        Half = 100;
    /// <summary>
    /// 125 cells, so the grids have 126 corners a side. They stay within the land that LakeGround
    /// models, as its Half is larger.
    /// </summary>
    const int Cells = (int)(2 * Half / Cell);
    /// <summary>
    /// Only a place that has cliffs may be given to this class.
    /// </summary>
    readonly CliffShape cliffs = place.Cliffs!;

    int Steps => cliffs.Steps.Length / 3;

    (float FromShore, float Top, float Ragged) Step(int k) => (cliffs.Steps[k * 3], cliffs.Steps[k * 3 + 1], cliffs.Steps[k * 3 + 2]);

    /// <summary>Height of the rock at a place, 0 where there is none.</summary>
    public float TopAt(float x, float z)
    {
        // Climbs from the lowest step and stops at the first that does not hold the point: with
        // tops of 4, 9 and 15 and a point inside the first two it gives 9.
        var toShore = ground.ToShore(x, z);
        var top = 0f;
        for (var k = 0; k < Steps && Inside(k, x, z, toShore) > 0; k++)
            top = Step(k).Top;
        return top;
    }

    /// <summary>How far a point lies inside of step `k`; above 0 where the step stands.</summary>
    float Inside(int k, float x, float z, float toShore)
    {
        var step = Step(k);
        var ragged = (Noise.Fractal(x * .13f + k * 1.7f + place.Seed, z * .13f, 40 + k / 2, 2) - .38f) * step.Ragged * 1.5f;
        // The absolute values make creases and can only take rock away. Steps with the same k / 2
        // or k / 3 share their noise, so grooves run on from one step into the next.
        var fluted =
            MathF.Abs(Noise.Smooth(x * .34f, z * .34f, 60 + k / 2) - .5f) * 1.7f
            + MathF.Abs(Noise.Smooth(x * .15f + 9, z * .15f, 64 + k / 3) - .5f) * 3;
        var valleys = Maths.SmoothRamp(.50f, .70f, Noise.Fractal(x * .030f + 4 + place.Seed, z * .030f, 77, 2)) * 9 * (k < 4 ? 1 : .4f);
        // At 12 m from the shore, with FromShore 5, ragged 1, fluted 1, no valley and a gap of 2,
        // this is 12 - 5 + 1 - 1.9 - 2 = 4.1.
        return toShore - step.FromShore + ragged - fluted * 1.9f - valleys - Gap(x, z);
    }

    /// <summary>
    /// Metres by which the walls draw back in a direction seen from the boat. Gaps holds pairs of
    /// bearing and metres with rising bearings; -40, 0, 0, 20, 40, 0 gives 20 straight ahead.
    /// Beyond both ends the first pair's metres hold, so a last pair with other metres makes the
    /// wall jump there.
    /// </summary>
    float Gap(float x, float z)
    {
        var gaps = cliffs.Gaps;
        if (gaps.Length < 4)
            return 0;
        var bearing = MathF.Atan2(x, z) * 180 / MathF.PI;
        for (var i = 0; i + 3 < gaps.Length; i += 2)
            if (bearing >= gaps[i] && bearing <= gaps[i + 2])
                return float.Lerp(gaps[i + 1], gaps[i + 3], Maths.SmoothRamp(gaps[i], gaps[i + 2], bearing));
        return gaps[1];
    }

    public List<MeshData> Build()
    {
        var toShore = new float[Cells + 1, Cells + 1];
        Parallel.For(
            0,
            Cells + 1,
            i =>
            {
                for (var j = 0; j <= Cells; j++)
                    toShore[i, j] = ground.ToShore(At(i).X, At(j).Y);
            }
        );
        var fields = new float[Steps][,];
        Parallel.For(
            0,
            Steps,
            k =>
            {
                fields[k] = new float[Cells + 1, Cells + 1];
                for (var i = 0; i <= Cells; i++)
                for (var j = 0; j <= Cells; j++)
                {
                    // A step never reaches further out than those below it.
                    var inside = Inside(k, At(i).X, At(j).Y, toShore[i, j]);
                    // Each step up costs another .25 m: where step 0 has 1 m inside, step 2 gets
                    // at most .5. The lower steps are worked out anew because their fields are
                    // filled in parallel and may not be ready.
                    for (var below = 0; below < k; below++)
                        inside = MathF.Min(inside, Inside(below, At(i).X, At(j).Y, toShore[i, j]) - .25f * (k - below));
                    fields[k][i, j] = inside;
                }
            }
        );
        const int chunk = 21;
        var meshes = new MeshData?[(Cells / chunk + 1) * (Cells / chunk + 1)];
        Parallel.For(
            0,
            meshes.Length,
            at =>
            {
                var mesh = new MeshBuilder();
                // Six chunks a side: number 7 begins at cell 21, 21. The last ones are cut short
                // at the edge of the grid.
                var (i0, j0) = (at % (Cells / chunk + 1) * chunk, at / (Cells / chunk + 1) * chunk);
                for (var k = 0; k < Steps; k++)
                for (var i = i0; i < Math.Min(i0 + chunk, Cells); i++)
                for (var j = j0; j < Math.Min(j0 + chunk, Cells); j++)
                    AddCell(mesh, fields, k, i, j);
                meshes[at] = mesh.TriangleCount > 0 ? mesh.Build() : null;
            }
        );
        return [.. meshes.OfType<MeshData>()];
    }

    static Vector2 At(int i) => LakeGround.Center + new Vector2(i * Cell - Half);

    void AddCell(MeshBuilder mesh, float[][,] fields, int k, int i, int j)
    {
        var field = fields[k];
        Span<(int I, int J)> corners = [(i, j), (i + 1, j), (i + 1, j + 1), (i, j + 1)];
        // Four corners and four crossings are the most that one cell can give.
        Span<Vector3> top = stackalloc Vector3[8],
            cut = stackalloc Vector3[4];
        var (topCount, cutCount, entersFirst) = (0, 0, false);
        for (var e = 0; e < 4; e++)
        {
            var ((a, b), (c, d)) = (corners[e], corners[(e + 1) % 4]);
            var (from, to) = (field[a, b], field[c, d]);
            if (from > 0)
                top[topCount++] = Point(a, b);
            if (from > 0 == to > 0)
                continue;
            if (cutCount == 0)
                entersFirst = from > 0;
            // The signs differ here, so the divisor is not 0. From 1 to -3 the crossing lies a
            // quarter of the way along.
            cut[cutCount++] = top[topCount++] = Vector3.Lerp(Point(a, b), Point(c, d), from / (from - to));
        }
        if (topCount == 0)
            return;
        var (low, high) = (k == 0 ? -.6f : Step(k - 1).Top, Step(k).Top);
        // The top is left out where the next step covers the whole cell with .4 to spare, as
        // nobody could see it.
        var covered =
            k + 1 < fields.Length
            && MathF.Min(
                MathF.Min(fields[k + 1][i, j], fields[k + 1][i + 1, j]),
                MathF.Min(fields[k + 1][i, j + 1], fields[k + 1][i + 1, j + 1])
            ) > .4f;
        if (!covered && high < 20)
        {
            var colour = Mix(place.Soil[2], place.Rock[1], .5f) * (.92f + .16f * Noise.Smooth(At(i).X * .3f, At(j).Y * .3f, 9));
            for (var t = 1; t + 1 < topCount; t++)
                mesh.Triangle(top[0] + Up(high), top[t + 1] + Up(high), top[t] + Up(high), colour);
        }
        // The first point is where the walk round the cell leaves the rock, the second where it
        // comes back, so that walls face outwards.
        for (var c = 0; c + 1 < cutCount; c += 2)
            Wall(mesh, field, k, entersFirst ? cut[c] : cut[c + 1], entersFirst ? cut[c + 1] : cut[c], low, high);

        static Vector3 Point(int a, int b) => new(At(a).X, 0, At(b).Y);
    }

    void Wall(MeshBuilder mesh, float[,] field, int k, Vector3 a, Vector3 b, float low, float high)
    {
        var (outA, outB) = (Outwards(field, a), Outwards(field, b));
        var colour = cliffs.Colours[k % cliffs.Colours.Length];
        // A wall of 9 m gets 6 rows, one of 3 m still gets 3. Rows, ledges and tones depend on
        // step and row alone, so the layers run on from cell to cell.
        var rows = Math.Max(3, (int)((high - low) / 1.5f));
        for (var row = 0; row < rows; row++)
        {
            // The lowest row reaches below the wall's foot, so that no slit opens above what it
            // stands on.
            var bottom = row == 0 ? low - (k == 0 ? .5f : 1.8f) : low + (high - low) * row / rows;
            var upper = low + (high - low) * (row + 1) / rows;
            var (l0, l1) = (Ledge(row), Ledge(row + 1));
            var tone = Mix(
                colour,
                Noise.Hash(row, k, 6) > .5f ? Mix(colour, Vector3.One, .4f) : colour * .72f,
                .45f * Noise.Hash(row, k, 7)
            );
            var foot = tone * (row == 0 ? .72f : 1);
            var from = mesh.Mark;
            mesh.Quad(
                b + outB * l0 + Up(bottom),
                a + outA * l0 + Up(bottom),
                a + outA * l1 + Up(upper),
                b + outB * l1 + Up(upper),
                foot,
                foot,
                tone,
                tone
            );
            mesh.Change(
                from,
                v =>
                {
                    var flat = v.Position with { Y = 0 };
                    var out_ = Vector3.DistanceSquared(flat, a) < Vector3.DistanceSquared(flat, b) ? outA : outB;
                    // Mixing in the outward direction of the nearer end softens the light round
                    // bends. A row that leans back has l0 above l1 and is turned up to the sky:
                    // .45 and .25 add .18.
                    return v.With(out_ * .55f + v.Normal * .60f + Up((l0 - l1) * .9f));
                }
            );

            // The wall leans out by .45 at the foot and less towards the top. A row's upper edge
            // is the next row's lower one, so they meet.
            float Ledge(int r) => (r == rows ? .10f : 0) + (Noise.Hash(r, k, 5) - .5f) * .55f + (1 - r / (float)rows) * .45f;
        }
    }

    static Vector3 Outwards(float[,] field, Vector3 at)
    {
        var (u, v) = ((at.X - LakeGround.Center.X + Half) / Cell, (at.Z - LakeGround.Center.Y + Half) / Cell);
        // Leaves room for the neighbours read on both sides; points at the rim use the slope a
        // little further in.
        var (i, j) = (Math.Clamp((int)u, 1, Cells - 2), Math.Clamp((int)v, 1, Cells - 2));
        var slope = new Vector3(
            field[i + 1, j] - field[i - 1, j] + field[i + 1, j + 1] - field[i - 1, j + 1],
            0,
            field[i, j + 1] - field[i, j - 1] + field[i + 1, j + 1] - field[i + 1, j - 1]
        );
        // The field grows into the rock, so outwards is against the slope. A flat field has no
        // direction to normalize and gets a fixed one.
        return slope.LengthSquared() < 1e-8f ? Vector3.UnitZ : -Vector3.Normalize(slope);
    }
}
