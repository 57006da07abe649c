/*
 * Builds one mesh of the far scenery round a place, for the kind of skyline its record names.
 * Build picks one builder, which appends coloured triangles to a shared MeshBuilder; At turns
 * bearing and distance into a point, while Round and Gap shape heights by bearing. Random
 * sequences start from the place's seed, so an added or moved draw changes everything drawn after
 * it. Several builders note mesh.Mark, add geometry and then set normals from that mark on, so
 * those steps must keep their order.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;
using static Halvik.Shape;

namespace Halvik;

/// <summary>What stands around a place from 70 m outwards, all the way round.</summary>
static class Skylines
{
    /// <summary>
    /// Centre of the rings, 25 m along +z from the origin, where the boat lies. A ring of 72 m thus
    /// passes 97 m from the origin at bearing 0, but 47 m behind it.
    /// </summary>
    static readonly Vector3 Middle = new(0, 0, 25);

    /// <summary>
    /// The builders index line.Colours directly, so the record must bring enough of them: two for
    /// Coast, three for Mesas, four for the others that draw. Too few ends in an index error rather
    /// than in a missing row.
    /// </summary>
    public static MeshBuilder Build(LakePlace place)
    {
        var mesh = new MeshBuilder();
        var line = place.Skyline;
        switch (line.Kind)
        {
            case SkylineKind.Peaks:
                Peaks(mesh, line, place.Seed);
                break;
            case SkylineKind.Mesas:
                Mesas(mesh, line, place.Seed);
                break;
            case SkylineKind.Coast:
                Coast(mesh, line, place.Seed);
                break;
            case SkylineKind.Trees:
                Trees(mesh, line, place.Seed);
                break;
            case SkylineKind.Towers:
                Towers(mesh, line, place.Seed);
                break;
            // Needs its own empty case: without it, Open would fall through to the default and get
            // wooded hills instead of an empty mesh.
            case SkylineKind.Open:
                break;
            default:
                Ridges(mesh, line, place.Seed);
                break;
        }
        return mesh;
    }

    /// <summary>A point at a bearing in radians.</summary>
    static Vector3 At(float bearing, float far, float height) =>
        Middle + new Vector3(MathF.Sin(bearing) * far, height, MathF.Cos(bearing) * far);

    /// <summary>Noise that closes on itself all the way round.</summary>
    static float Round(float bearing, float hills, int seed, int octaves = 4) =>
        Noise.Fractal(MathF.Cos(bearing) * hills + seed * 3.1f + 20, MathF.Sin(bearing) * hills + seed * 1.7f + 20, seed, octaves);

    /// <summary>1 in the direction where the skyline opens for the low sun.</summary>
    static float Gap(float bearing, float gap, float width)
    {
        // The gap comes in degrees, the bearing in radians. The remainder folds their difference
        // into half a turn either way, so a gap near north works across the seam: bearing 6.2 and
        // a gap of 5 degrees differ by 6.11, folded to -.17, which at width .21 gives about .52
        // instead of nearly 0.
        var turn = MathF.IEEERemainder(bearing - gap * MathF.PI / 180, MathF.Tau);
        return MathF.Exp(-MathF.Pow(turn / width, 2));
    }

    /// <summary>
    /// Trees is the number of tree belts on the slope, and also decides how the hill is made: a row
    /// with 0 gets more steps, finer noise and a pale tint on its high parts, since no trees cover
    /// it.
    /// </summary>
    sealed record Row(float Far, float Base, float Height, int Trees, int Seed, float Hills);

    /// <summary>
    /// Farthest first. The index also picks the colour in line.Colours, so rows and colours must
    /// keep the same order, and a fifth row would need a fifth colour.
    /// </summary>
    static readonly Row[] Rows =
    [
        new(430, 40, 92, 0, 3, 2.6f),
        new(320, 24, 58, 0, 14, 3.1f),
        new(225, 14, 30, 4, 17, 3.4f),
        new(150, 5, 19, 5, 29, 3.8f),
    ];

    /// <summary>Wooded hills in four rows, paler with distance.</summary>
    static void Ridges(MeshBuilder mesh, Skyline line, int seed)
    {
        const int levels = 4;
        for (var r = 0; r < Rows.Length; r++)
        {
            var (row, colour) = (Rows[r], line.Colours[r]);
            var steps = row.Trees > 0 ? 180 : 260;
            // Marks where this row begins, so that the normals set below leave the earlier rows
            // and their trees alone.
            var from = mesh.Mark;
            for (var i = 0; i < steps; i++)
            for (var k = 0; k < levels; k++)
            {
                // The last b is a full turn, not 0. The ring still closes, because sine, cosine
                // and the noise in Round come back to the same values there.
                var (a, b) = (MathF.Tau * i / steps, MathF.Tau * (i + 1) / steps);
                var (low, high) = (k / (float)levels, (k + 1) / (float)levels);
                mesh.Quad(
                    Point(b, low),
                    Point(a, low),
                    Point(a, high),
                    Point(b, high),
                    Colour(b, low),
                    Colour(a, low),
                    Colour(a, high),
                    Colour(b, high)
                );
            }
            mesh.Smooth(from);
            // Tilts the normals upwards so the slopes take more light from above. It builds on the
            // smoothed normals, so it comes after Smooth, and before the trees, which set normals
            // of their own.
            mesh.Change(from, v => v.With(v.Normal + Up(.25f)));

            var random = new Random(row.Seed + seed);
            // Each pass plants one belt lower down the slope: the first between .90 and 1 of the
            // way up, the fifth between .22 and .32. With FarTrees.None the hills stay bare.
            for (var k = 0; k < row.Trees && line.Trees != FarTrees.None; k++)
            {
                // The count grows with the distance, so the trees stand equally dense in each row:
                // about 2 m apart for firs and 3.5 m for others, measured at row.Far. The row at
                // 150 m gets 480 firs in a belt.
                var count = (int)(row.Far * (line.Trees == FarTrees.Firs ? 3.2f : 1.8f));
                for (var i = 0; i < count; i++)
                {
                    var bearing = MathF.Tau * (i + random.Between(-.6f, .6f)) / count;
                    Tree(
                        mesh,
                        line.Trees,
                        random,
                        Point(bearing, 1 - .17f * k - random.Between(0, .10f)),
                        bearing,
                        random.Between(3.2f, 6.6f) * (row.Far > 200 ? 1.25f : 1),
                        colour
                    );
                }
            }

            // Height of the crest. In the gap the hill shrinks to .38 but the base only to about
            // .72, so a low shore remains. For the row at 150 m, noise of .5 gives a hill of .53
            // and a crest of 15 m, or 7.5 m in the middle of the gap, before line.Height.
            float Height(float bearing)
            {
                var hill = Math.Clamp((Round(bearing, row.Hills, row.Seed + seed, row.Trees > 0 ? 2 : 4) - .22f) * 1.9f, 0, 1.2f);
                var open = 1 - .62f * Gap(bearing, line.Gap, .21f);
                return (row.Base * (.55f + .45f * open) + row.Height * hill * open) * line.Height;
            }

            // Up runs from 0 at the foot to 1 at the crest. The foot lies 3 m under water at .80
            // of the distance, so the slope leans away from the boat and shows no lower edge. The
            // sine lets the folds fade out at foot and crest, which keeps both lines clean.
            Vector3 Point(float bearing, float up) =>
                At(
                    bearing,
                    row.Far * (.80f + .20f * up)
                        + (Round(bearing + .14f * up, 16, row.Seed + 5, 3) - .45f) * row.Far * .16f * MathF.Sin(up * 3.14f),
                    -3 + (Height(bearing) + 3) * MathF.Pow(up, .9f)
                );

            Vector3 Colour(float bearing, float up) =>
                row.Trees > 0
                    ? Mix(colour, Hex("#8FA65E"), .30f * Noise.Fractal(bearing * 30, up * 6, row.Seed, 2))
                    : Mix(
                        colour,
                        Hex("#C9CFC0"),
                        .35f
                            * Maths.SmoothRamp(
                                .50f,
                                .95f,
                                up * (Height(bearing) / (row.Base + row.Height)) + .14f * Round(bearing, 9, 3, 2)
                            )
                    );
        }
    }

    /// <summary>
    /// A kind without a branch adds nothing. Coast leans on that, as it calls this without testing
    /// for FarTrees.None. Palms take no notice of height and draw their own.
    /// </summary>
    static void Tree(MeshBuilder mesh, FarTrees kind, Random random, Vector3 foot, float bearing, float height, Vector3 colour)
    {
        if (kind == FarTrees.Palms)
            FarPalm(mesh, random, foot, bearing, colour * random.Between(.75f, 1.05f));
        else if (kind == FarTrees.Leafy)
            Crown(mesh, random, foot, bearing, height, colour);
        else if (kind == FarTrees.Firs)
            Fir(mesh, random, foot, bearing, height, colour);
    }

    /// <summary>A round treetop, cut out of paper.</summary>
    static void Crown(MeshBuilder mesh, Random random, Vector3 foot, float bearing, float height, Vector3 colour)
    {
        // Horizontal and at right angles to the bearing, so the flat tree turns its broad side to
        // the middle of the rings. Its length is half the width of the crown.
        var side = new Vector3(MathF.Cos(bearing), 0, -MathF.Sin(bearing)) * (height * random.Between(.30f, .62f));
        var green = Mix(
            colour * new Vector3(random.Between(.78f, 1.16f), random.Between(.80f, 1.12f), random.Between(.70f, 1.10f)),
            Hex("#A2AE5C"),
            random.Between(0, .22f)
        );
        var (left, right) = (foot - side + Up(height * .42f), foot + side + Up(height * .42f));
        var (upperLeft, upperRight) = (foot - side * .62f + Up(height * .86f), foot + side * .50f + Up(height * .92f));
        var from = mesh.Mark;
        // The brightness painted into the corners, from .50 at the foot to 1.22 at the tip, does
        // the shading. Light cannot do it, since all corners get the same normal below.
        mesh.Quad(foot + side * .55f, foot - side * .55f, left, right, green * .50f, green * .50f, green * .92f, green * .80f);
        mesh.Quad(right, left, upperLeft, upperRight, green * .9f, green, green * 1.2f, green * 1.08f);
        mesh.Triangle(upperRight, upperLeft, foot + Up(height), green * 1.08f, green * 1.2f, green * 1.22f);
        // One normal for the whole tree, whatever its bearing. With the true normals of the paper,
        // trees would turn brighter or darker on their way round the horizon.
        mesh.Change(from, v => v.With(new Vector3(-.2f, .8f, -.4f)));
    }

    /// <summary>Two triangles that read as a tree from afar.</summary>
    static void Fir(MeshBuilder mesh, Random random, Vector3 foot, float bearing, float height, Vector3 colour)
    {
        var side = new Vector3(MathF.Cos(bearing), 0, -MathF.Sin(bearing)) * (height * random.Between(.20f, .28f));
        var green = Mix(colour * random.Between(.80f, 1.12f), Hex("#93A95C"), random.Between(0, .28f));
        // Sinks the foot into the slope so no gap shows beneath it. A fir of 4 m therefore rises
        // 3.2 m above the point it was given.
        foot -= Up(.8f);
        var from = mesh.Mark;
        // The halves meet in a middle line, one painted bright and one dark, so the flat shape
        // seems to have a sunny and a shaded side.
        mesh.Triangle(foot, foot - side, foot + Up(height), green, green * 1.12f, green * 1.2f);
        mesh.Triangle(foot + side, foot, foot + Up(height), green * .78f, green * .80f, green * .95f);
        mesh.Change(from, v => v.With(new Vector3(-.2f, .8f, -.4f)));
    }

    /// <summary>Stepped table mountains.</summary>
    static void Mesas(MeshBuilder mesh, Skyline line, int seed)
    {
        (float Up, float Wide, string Colour)[] profile =
        [
            (0, 1.75f, "#D9A07C"),
            (.30f, 1.28f, "#D9A07C"),
            (.34f, 1.08f, "#B8583A"),
            (.56f, 1.03f, "#D98A62"),
            (.58f, .95f, "#E8B894"),
            (.64f, .90f, "#C46A48"),
            (.66f, .80f, "#B8583A"),
            (.93f, .76f, "#E0A078"),
            (1, .74f, "#EBC4A0"),
            (1, .02f, "#E8B894"),
        ];
        const int sides = 26;
        var random = new Random(21 + seed);
        for (var i = 0; i < 34; i++)
        {
            // Taking the ranges in turn spreads each of them round the whole horizon, instead of
            // giving each a sector of its own.
            var row = i % 3;
            var (nearest, farthest, low, high, wide) = row switch
            {
                0 => (330, 420, 64, 110, 52),
                1 => (230, 290, 44, 70, 34),
                _ => (165, 195, 26, 40, 20),
            };
            var center = At(MathF.Tau * i / 34 + random.Between(-.05f, .05f), random.Between(nearest, farthest), 0);
            var (height, radius) = (random.Between(low, high) * line.Height, random.Between(.7f, 1.5f) * wide);
            // Seven of the 34 become needles, a little taller and about a third as wide.
            if (i % 5 == 1)
                (height, radius) = (height * 1.15f, radius * .34f);
            var rings = new Vector3[profile.Length][];
            for (var k = 0; k < rings.Length; k++)
            {
                // The rings start 2 m under water, so a height of 100 puts the head at 98. The
                // last two share that level and shrink from .74 to .02 of the radius, which makes
                // the flat top and leaves no need for a cap.
                rings[k] = MeshBuilder.Ring(
                    Up(profile[k].Up * height - 2),
                    radius * profile[k].Wide,
                    radius * profile[k].Wide * .8f,
                    sides,
                    3
                );
                for (var j = 0; j < sides; j++)
                {
                    var way = Around(j * MathF.Tau / sides);
                    // Does not depend on k, so a bulge runs from foot to head and the layers stay
                    // parallel. It is applied before the centre is added; afterwards it would move
                    // the whole mountain.
                    var bulge = .80f + .42f * Noise.Smooth(way.X * 2.2f + i * 5, way.Z * 2.2f, i) + .10f * (Noise.Hash(j, i) - .5f);
                    rings[k][j] = center + rings[k][j] * new Vector3(bulge, 1, bulge);
                }
            }
            mesh.Loft(
                rings,
                (k, j) => Mix(line.Colours[row], Hex(profile[k].Colour), .6f) * (.94f + .12f * Noise.Hash(j, k, i)),
                caps: false,
                smooth: false
            );
        }
    }

    /// <summary>Steep limestone towers with woods on their heads. Colours: far, middle and near rock, woods.</summary>
    static void Towers(MeshBuilder mesh, Skyline line, int seed)
    {
        var random = new Random(31 + seed);
        for (var i = 0; i < 46; i++)
        {
            var row = i % 3;
            var (near, far, low, high) = row switch
            {
                0 => (300, 420, 60f, 120f),
                1 => (200, 270, 40f, 85f),
                _ => (138, 185, 24f, 58f),
            };
            // The shift is at most .4 of a step, so neighbours keep their order and stay at least
            // .2 of a step apart, about 1.6 degrees.
            var bearing = MathF.Tau * (i + random.Between(-.4f, .4f)) / 46;
            var open = 1 - .55f * Gap(bearing, line.Gap, .16f);
            // The radius below is taken from this height, after the gap has lowered it. A tower of
            // 80 m in the middle of the gap becomes 36 m and slimmer to match, not a squat stump.
            var height = random.Between(low, high) * line.Height * open;
            Tower(
                mesh,
                random,
                At(bearing, random.Between(near, far), -1),
                height,
                height * random.Between(.26f, .42f),
                line.Colours[row],
                line.Colours[3],
                13
            );
        }
    }

    /// <summary>
    /// Foot is a point in the world, and the profile is given in shares of height and radius, so
    /// the same shape serves at different sizes. It draws from the caller's random, so each call
    /// also changes what the caller draws next.
    /// </summary>
    public static void Tower(
        MeshBuilder mesh,
        Random random,
        Vector3 foot,
        float height,
        float radius,
        Vector3 rock,
        Vector3 woods,
        int sides
    )
    {
        // Rock falls straight down; woods hold on to the ledges and the head.
        (float Up, float Wide, float Green)[] profile =
        [
            (0, .90f, 0),
            (.03f, .80f, 0),
            (.05f, 1, 0),
            (.17f, 1.02f, .1f),
            (.22f, .92f, .8f),
            (.26f, .93f, 0),
            (.44f, .90f, 0),
            (.48f, .80f, .8f),
            (.52f, .80f, .1f),
            (.68f, .74f, 0),
            (.72f, .62f, .9f),
            (.80f, .54f, .9f),
            (.90f, .38f, 1),
            (.97f, .20f, 1),
            (1, .03f, 1),
        ];
        // The number shifts the noise so that towers differ. The lean grows with the way up: the
        // foot stays in place, while the head of a 50 m tower moves by up to 6 m along x and z.
        var (own, lean) = (random.Next(1000), new Vector3(random.Between(-.12f, .12f), 0, random.Between(-.12f, .12f)) * height);
        var rings = new Vector3[profile.Length][];
        for (var k = 0; k < rings.Length; k++)
        {
            // Laid round the origin at height 0, so that the factor for the flutes changes only
            // the width. Foot, lean and height are added after it.
            rings[k] = MeshBuilder.Ring(Vector3.Zero, radius * profile[k].Wide, radius * profile[k].Wide * .8f, sides);
            for (var j = 0; j < sides; j++)
            {
                var way = Around(j * MathF.Tau / sides);
                // Deep flutes from top to bottom, and ledges that do not run level.
                var fluted =
                    .66f
                    + .42f * Noise.Smooth(way.X * 2.2f + own, way.Z * 2.2f, own)
                    + .26f * Noise.Smooth(way.X * 6 + own, way.Z * 6 + profile[k].Up * 1.5f, own + 1);
                // Tilts rings 3 to 12 only; the foot and the tip stay level. The shift is the same
                // for those ten rings at one side, so they move together and keep their distances
                // instead of crossing.
                var ledge = (Noise.Smooth(way.X * 3 + own, way.Z * 3, own + 2) - .5f) * .17f * height * (k is > 2 and < 13 ? 1 : 0);
                rings[k][j] = foot + lean * profile[k].Up + rings[k][j] * fluted + Up(profile[k].Up * height + ledge);
            }
        }
        mesh.Loft(
            rings,
            (k, j) =>
            {
                // The larger share depends on the side alone and so runs down the whole rock as a
                // streak. It also moves the edge of the woods: on a bare ring, a streak of 1 still
                // gives .4 of green.
                var streak = Noise.Hash(j, 0, own) * .6f + Noise.Hash(j, k, own) * .4f;
                return Mix(
                    rock * (.66f + .52f * streak),
                    woods * (.72f + .56f * Noise.Hash(j, k, own + 1)),
                    Math.Clamp(profile[k].Green + (streak - .5f) * .8f, 0, 1)
                );
            },
            caps: false,
            smooth: false
        );
    }

    /// <summary>Low shores with palms beyond the sea, with gaps through which the open sea shows.</summary>
    static void Coast(MeshBuilder mesh, Skyline line, int seed)
    {
        const int steps = 120;
        var sand = Hex("#EBD9AE");
        var random = new Random(5 + seed);
        for (var row = 0; row < 2; row++)
        {
            var (far, green, r) = (row == 0 ? 420f : 235f, line.Colours[row], row);
            var from = mesh.Mark;
            for (var i = 0; i < steps; i++)
            {
                // The shores reach about 92 degrees to either side of +z, so the sea stays open
                // behind the boat.
                var (a, b) = (-1.6f + 3.2f * i / steps, -1.6f + 3.2f * (i + 1) / steps);
                // A stretch whose two ends add up to less than .2 m is left out together with its
                // beach, and the open sea shows there.
                if (Height(a) + Height(b) < .2f)
                    continue;
                // The beach climbs from 1 m under water to 1.2 m, and the green slope starts on
                // exactly that edge. Both strips must share these numbers, or a slit opens between
                // them.
                mesh.Quad(At(b, far - 12, -1), At(a, far - 12, -1), At(a, far - 6, 1.2f), At(b, far - 6, 1.2f), sand);
                mesh.Quad(At(b, far - 6, 1.2f), At(a, far - 6, 1.2f), At(a, far, Height(a) + 1.2f), At(b, far, Height(b) + 1.2f), green);
            }
            mesh.Smooth(from);

            // Noise of .5 gives .7, which is 6.3 m for the far shore and 2.24 m for the near one,
            // before line.Height. The ramp runs backwards, from 1 inside 1.1 radians to 0 at 1.55,
            // so the shores sink into the sea at their ends.
            float Height(float bearing) =>
                (r == 0 ? 9 : 3.2f)
                * MathF.Max(0, .3f + 1.5f * Round(bearing, r == 0 ? 7 : 10, r + 3 + seed, 3) - .35f)
                * Maths.SmoothRamp(1.55f, 1.1f, MathF.Abs(bearing + .05f))
                * line.Height;

            // Palms stand on the near shore only. The 260 are attempts: where the land rises .4 m
            // or less, none is planted.
            for (var i = 0; row == 1 && i < 260; i++)
            {
                var bearing = random.Between(-1.2f, 1.1f);
                if (Height(bearing) > .4f)
                    Tree(
                        mesh,
                        line.Trees,
                        random,
                        At(bearing, far - random.Between(2, 10), Height(bearing) * .6f + .5f),
                        bearing,
                        random.Between(5, 9),
                        green
                    );
            }
        }
    }

    static void FarPalm(MeshBuilder mesh, Random random, Vector3 foot, float bearing, Vector3 green)
    {
        var side = new Vector3(MathF.Cos(bearing), 0, -MathF.Sin(bearing));
        var height = random.Between(5, 10);
        var from = mesh.Mark;
        // The trunk leans: its top lies between .3 and .5 m to the side, and the crown sits at .4,
        // in the middle of it.
        mesh.Quad(foot + side * .14f, foot - side * .14f, foot + side * .3f + Up(height), foot + side * .5f + Up(height), Hex("#A08A70"));
        var crown = foot + side * .4f + Up(height);
        for (var k = 0; k < 5; k++)
        {
            // Steps of about 45 degrees spread the five leaves over half a turn. The outer tips
            // hang .6 m below the crown, and the middle one stands .6 m above it.
            var (sin, cos) = MathF.SinCos(k * .78f);
            var tip = crown + side * (cos * 2.4f) + Up(sin * 1.2f - .6f);
            // Drawn in both directions, because the tip swings from one side of the crown to the
            // other and that reverses the order of the corners. With one triangle, part of the fan
            // would face away from the boat.
            mesh.Triangle(crown - Up(.25f), tip, crown + Up(.35f), green);
            mesh.Triangle(crown + Up(.35f), tip, crown - Up(.25f), green);
        }
        mesh.Change(from, v => v.With(new Vector3(-.2f, .8f, -.4f)));
    }

    /// <summary>Walls of swamp trees, cut out of paper and paler with distance.</summary>
    static void Trees(MeshBuilder mesh, Skyline line, int seed)
    {
        var random = new Random(9 + seed);
        // Farthest first, in the order of line.Colours. The number of trees follows the distance,
        // 187 at 150 m and 90 at 72 m, so they stand about 5 m apart in each row.
        float[] distances = [150, 118, 92, 72];
        for (var row = 0; row < 4; row++)
        for (int i = 0, count = (int)(distances[row] * 1.25f); i < count; i++)
        {
            var bearing = MathF.Tau * (i + random.Between(-.5f, .5f)) / count;
            CutOut(
                mesh,
                random,
                At(bearing, distances[row] + random.Between(-6, 6), -.3f),
                bearing,
                line.Colours[row] * random.Between(.90f, 1.08f),
                random.Between(13, 23) * line.Height,
                near: row > 1
            );
        }
    }

    static void CutOut(MeshBuilder mesh, Random random, Vector3 foot, float bearing, Vector3 colour, float height, bool near)
    {
        var side = new Vector3(MathF.Cos(bearing), 0, -MathF.Sin(bearing));
        var lean = random.Between(-.4f, .4f);
        var width = height * .016f;
        var from = mesh.Mark;
        // The foot narrows to 1.3 widths at .12 of the height, just where the trunk starts with
        // the same width. Change these numbers together or the outline gets a step.
        Slab(-width * 4.5f, width * 4.5f, 0, width * 1.3f, height * .12f, colour * .8f);
        Slab(-width * 1.3f, width * 1.3f, height * .12f, width * .5f, height * .95f, colour * .85f);
        var tiers = near ? 6 : 4;
        for (var t = 0; t < tiers; t++)
        {
            // Tiers climb from .42 to .98 of the height while their reach shrinks to half. Both
            // divide by tiers - 1, so there must be at least two tiers.
            var up = height * (.42f + .56f * t / (tiers - 1f));
            var reach = height * .15f * (1 - .50f * t / (tiers - 1f)) * random.Between(.7f, 1.3f);
            var thick = height * .045f;
            // Alternate tiers hang out to opposite sides of the trunk, which keeps the crown
            // ragged and lets sky through.
            var middle = (t % 2 == 0 ? 1 : -1) * random.Between(.15f, .75f) * reach;
            for (var k = 0; k < (near ? 5 : 3); k++)
            {
                var (x, half, y) = (
                    middle + random.Between(-.8f, .8f) * reach,
                    reach * random.Between(.25f, .55f),
                    up + random.Between(-.6f, .6f) * thick
                );
                Flat(
                    x - half,
                    y - thick * random.Between(.1f, .7f),
                    x + half,
                    y - thick * random.Between(.1f, .7f),
                    x + random.Between(-.3f, .3f) * half,
                    y + thick * random.Between(.5f, 1.1f),
                    colour * .88f,
                    colour * random.Between(1.05f, 1.22f)
                );
            }
            // Strands hanging from the tiers, on the two nearer rows only.
            for (var k = 0; near && k < 2; k++)
            {
                var (x, hang) = (middle + random.Between(-.9f, .9f) * reach, random.Between(.05f, .12f) * height);
                Flat(
                    x + .22f,
                    up - thick * .2f,
                    x - .16f,
                    up - thick * .2f,
                    x + .05f,
                    up - thick * .2f - hang,
                    colour * .92f,
                    colour * .92f
                );
            }
        }
        mesh.Change(from, v => v.With(new Vector3(0, .7f, -.4f)));

        // Maps the flat drawing, x sideways and y upwards, into the world. The lean grows with y,
        // so the foot stays where it was set.
        Vector3 On(float x, float y) => foot + side * (x + lean * y / height) + Up(y);

        void Slab(float left, float right, float low, float top, float high, Vector3 c) =>
            mesh.Quad(On(right, low), On(left, low), On(-top, high), On(top, high), c);

        // Takes the left corner first but passes on the right one first, so the triangles face the
        // same way as those of Slab.
        void Flat(float x0, float y0, float x1, float y1, float x2, float y2, Vector3 low, Vector3 high) =>
            mesh.Triangle(On(x1, y1), On(x0, y0), On(x2, y2), low, low, high);
    }

    /// <summary>Sharp mountains with snow where it can lie. Colours: dark rock, bright rock, snow, meadow.</summary>
    static void Peaks(MeshBuilder mesh, Skyline line, int seed)
    {
        const int around = 300,
            rows = 28;
        // One column more than there are steps: the last repeats the first after a full turn, so
        // the ring closes without wrapping the index.
        var points = new Vector3[around + 1, rows + 1];
        // Each call fills only its own column, so the calls do not get in each other's way.
        // Triangles are added afterwards on one thread, which keeps their order the same from run
        // to run.
        Parallel.For(
            0,
            around + 1,
            i =>
            {
                for (var j = 0; j <= rows; j++)
                    points[i, j] = Point(MathF.Tau * i / around, Far(j));
            }
        );
        for (var i = 0; i < around; i++)
        for (var j = 0; j < rows; j++)
        {
            var (a, b, c, d) = (points[i, j], points[i + 1, j], points[i + 1, j + 1], points[i, j + 1]);
            // The diagonal changes from one cell to the next, so the slopes show no common grain.
            // Each triple is ordered to give a normal that points up, which Face needs for rock
            // and snow.
            if ((i + j) % 2 == 0)
            {
                Face(a, c, b);
                Face(a, d, c);
            }
            else
            {
                Face(a, d, b);
                Face(b, d, c);
            }
        }
        // Mostly the facet's own normal, so edges stay sharp. It starts at 0 and so covers the
        // whole mesh; the firs must come later, or they would lose their normals.
        mesh.Smooth(0, static (v, facet) => v.With(v.Normal * .35f + facet * .75f));

        var random = new Random(3 + seed);
        var green = Mix(line.Colours[3], Hex("#3E6A50"), .6f);
        for (var i = 0; i < 2400; i++)
        {
            var (bearing, far) = (random.Between(0, MathF.Tau), random.Between(125, 215));
            var foot = Point(bearing, far);
            // Only attempts that land above the water and below 30 m become firs, which leaves the
            // high rock bare.
            if (foot.Y is > 0 and < 30)
                Fir(mesh, random, foot, bearing, random.Between(4, 8), green);
        }

        // Rings lie closer together near the boat, where detail shows: the first step is 5.6 m,
        // the last about 24 m. They run from 123 to 543 m, with the middle one at 265 m.
        static float Far(int j) => 123 + j / (float)rows * (.35f + .65f * j / rows) * 420;

        Vector3 Point(float bearing, float far)
        {
            var (x, z) = (MathF.Sin(bearing) * far + seed * 71, MathF.Cos(bearing) * far);
            float sum = 0,
                part = 1,
                scale = .0068f,
                weight = 1;
            for (var octave = 0; octave < 5; octave++)
            {
                // Folds the noise so that .5 becomes a crest of 1, and squaring makes it sharp:
                // .25 gives .5, then .25. The result weights the next octave, so crests get fine
                // detail and valleys stay smooth.
                var ridge = 1 - MathF.Abs(2 * Noise.Smooth(x * scale + 50, z * scale + 50, 70 + octave) - 1);
                ridge *= ridge;
                sum += ridge * part * weight;
                (weight, part, scale) = (Math.Clamp(ridge * 1.6f, 0, 1), part * .5f, scale * 2.1f);
            }
            // Mountains rise between 120 and 330 m and sink a little behind 430 m. Two gaps lower
            // them: one at line.Gap, and a shallower one 52 degrees beside it.
            var rise =
                Maths.SmoothRamp(120, 330, far)
                * (1 - .35f * Maths.SmoothRamp(430, 540, far))
                * (1 - .50f * Gap(bearing, line.Gap, .22f))
                * (1 - .42f * Gap(bearing, line.Gap - 52, .26f));
            // Starts 4 m under water, so the near edge is hidden. With a full rise, a sum of 1.55
            // and line.Height 1 a summit stands at 142 m, plus up to 9 m of foothills, which
            // line.Height does not scale.
            return At(
                bearing,
                far,
                -4
                    + rise * (18 + 128 * MathF.Pow(sum / 1.55f, 1.25f)) * line.Height
                    + Maths.SmoothRamp(115, 200, far) * 9 * Noise.Fractal(x * .03f + 9, z * .03f + 9, 5, 3)
            );
        }

        void Face(Vector3 a, Vector3 b, Vector3 c)
        {
            var normal = Vector3.Normalize(Vector3.Cross(b - a, c - a));
            var at = (a + b + c) / 3;
            var spots = Noise.Fractal(at.X * .05f + 30, at.Z * .05f + 30, 4, 3);
            var rock = Mix(line.Colours[0], line.Colours[1], normal.Y * .9f + spots * .5f - .3f);
            // Snow needs ground that is both flat and high enough. Height makes up for steepness:
            // with neutral noise, snow begins at a normal.Y of .56 at 60 m, but at .26 at 160 m.
            // The second ramp keeps it off the low slopes.
            var snow =
                Maths.SmoothRamp(
                    .56f,
                    .62f,
                    normal.Y
                        + .0030f * (at.Y - 60)
                        + .30f * (spots - .45f)
                        + .42f * (Noise.Fractal(at.X * .13f + 7, at.Z * .13f + 3, 8, 2) - .38f)
                ) * Maths.SmoothRamp(34, 46, at.Y + 26 * (spots - .5f));
            // Meadow gives way to rock and snow between 16 and 34 m. The noise shifts that border
            // by up to 11 m either way, so it does not follow a level line.
            mesh.Triangle(
                a,
                b,
                c,
                Mix(
                    line.Colours[3] * (.8f + .5f * spots),
                    Mix(rock, line.Colours[2], snow),
                    Maths.SmoothRamp(16, 34, at.Y + 22 * (spots - .5f))
                )
            );
        }
    }
}
