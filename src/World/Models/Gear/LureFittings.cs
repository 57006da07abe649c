/*
 * Turns the part list of a lure into meshes, all within the constructor. `Add` chooses by the
 * part's kind: what keeps its place goes into the one shared `still` mesh, while blades and
 * propellers get a mesh of their own around the origin and are listed in `Turning` with their
 * pivot. Parts shaped at the origin of the shared mesh are moved from a `Mark` taken before them,
 * so that earlier parts stay where they are. `LureModel` scales these meshes in place, so an
 * instance serves one model.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>Builds the parts of a lure. Lengths are in lure lengths, the nose looks along +z.</summary>
public sealed class LureFittings
{
    readonly MeshBuilder still = new();

    /// <summary>Parts that turn around a point of their own.</summary>
    public List<(string Name, MeshBuilder Mesh, Vector3 Pivot, bool IsPropeller)> Turning { get; } = [];
    public MeshBuilder Still => still;

    public LureFittings(LureBody lure)
    {
        foreach (var (name, part) in lure.Parts)
            Add(name, part);
    }

    /// <summary>
    /// Points lie in the middle plane, x 0: place 25 at height 10 gives y .1 and z
    /// `FishForm.Middle` - .25.
    /// </summary>
    static Vector3 Place(Vector2 at) => new(0, at.Y / 100, FishForm.Middle - at.X / 100);

    /// <summary>
    /// A unit vector in the middle plane: 0 degrees gives (0, -1, 0), 90 gives (0, 0, -1) and 180
    /// points up.
    /// </summary>
    static Vector3 Way(float angle)
    {
        var (sin, cos) = MathF.SinCos(angle * Maths.ToRadians);
        return new Vector3(0, -cos, -sin);
    }

    /// <summary>
    /// Takes the numbers by twos, so [0, 0, 50, 10] gives two points; a last number without a
    /// partner is dropped by the integer division.
    /// </summary>
    static Vector3[] Path(LurePart part)
    {
        var path = new Vector3[part.Path.Length / 2];
        for (var i = 0; i < path.Length; i++)
            path[i] = Place(new Vector2(part.Path[2 * i], part.Path[2 * i + 1]));
        return path;
    }

    void Add(string name, LurePart part)
    {
        var (at, size, way) = (Place(part.At), part.Size / 100, Way(part.Angle));
        // Holds at least one colour, so the cases below can take `colours[0]` and `colours[^1]`
        // without a check.
        var colours = part.Colours.Length > 0 ? part.Colours : [part.Colour];
        // `Extra` stays on the shared builder from part to part, so it is set afresh here, and a
        // case that needs another value overrides it before it builds.
        still.Extra = part.Metal ? Tackle.Metal : Tackle.Rubber;
        switch (part.Kind)
        {
            case LurePartKind.Treble:
                still.Extra = Tackle.Metal;
                still.Loop(at, size * .13f, size * .03f, Vector3.UnitX, Tackle.Steel, 10);
                // Starts .18 of the size along its way, just beyond the ring's radius of .13, so
                // that it hangs from the ring.
                still.Treble(at + way * (size * .18f), way, size, part.Colour);
                break;
            case LurePartKind.Hook:
                still.Extra = Tackle.Metal;
                // The cross product stays in the middle plane: for a hook that hangs down it
                // points to the rear, for one that points to the rear it points up.
                still.Hook(at, way, Vector3.Cross(Vector3.UnitX, way), size, part.Colour, part.Width / 220);
                break;
            case LurePartKind.Ring:
                still.Extra = Tackle.Metal;
                still.Loop(at, size / 2, size * .12f, Vector3.UnitX, part.Colour, 12);
                break;
            case LurePartKind.Lip:
                AddLip(part, at, size);
                break;
            case LurePartKind.Spoon:
                AddSpoon(part, size, colours);
                break;
            case LurePartKind.Blade:
                AddBlade(name, part, at, size);
                break;
            case LurePartKind.Prop:
                AddPropeller(name, part, at, size);
                break;
            case LurePartKind.Wire:
                still.Extra = Tackle.Metal;
                still.Wire(Path(part), part.Width / 1000, part.Colour);
                break;
            case LurePartKind.Skirt:
                still.Strands(at, way, size, part.Spread, part.Count, part.Width / 1000, colours, name.Length, .05f);
                break;
            case LurePartKind.Hackle:
                still.Strands(at, way, size, 2.6f, part.Count, part.Width / 1000, colours, name.Length);
                break;
            case LurePartKind.Ball:
                still.Extra = part.Metal ? Tackle.Metal : Tackle.Painted;
                still.Ball(
                    at,
                    new Vector3(part.Width / 200, part.Width / 200, size / 2),
                    18,
                    12,
                    t => Maths.Lerp(colours[0], colours[^1], t * 1.6f - .3f)
                );
                break;
            case LurePartKind.Eyes:
                AddEyes(part, at, size);
                break;
            case LurePartKind.Worm:
                AddWorm(part, colours);
                break;
            case LurePartKind.Curl:
                AddCurl(part, at, size, colours);
                break;
            case LurePartKind.Claws:
                AddClaws(part, at, size, colours);
                break;
            case LurePartKind.Cup:
                still.Extra = Tackle.Painted;
                still.Ball(at, new Vector3(size / 2, size / 2, size * .10f), 18, 8, _ => part.Colour);
                // Half as deep as it is far forward, .06 each, this ball reaches .12 of the size,
                // past the .10 of the outer one, so the darker inside shows at the front.
                still.Ball(
                    at + new Vector3(0, 0, size * .06f),
                    new Vector3(size * .40f, size * .40f, size * .06f),
                    18,
                    8,
                    _ => colours[^1] * .8f
                );
                break;
        }
    }

    /// <summary>The clear plate that makes a crankbait dive.</summary>
    void AddLip(LurePart part, Vector3 at, float size)
    {
        var from = still.Mark;
        still.Extra = new Vector2(.35f, 0);
        // The outline starts at .55 of the width, swells to nearly all of it around t .7, and the
        // eighth power then rounds it off to about .47 at the end.
        still.Leaf(
            size,
            part.Width / 100,
            .06f,
            t => .55f + .45f * MathF.Sin(MathF.Min(1, t * 1.1f) * MathF.PI * .62f) - MathF.Pow(t, 8) * .5f,
            (_, _) => part.Colour,
            10,
            .03f
        );
        // The leaf is coloured without alpha, so the plate is made see-through afterwards, from
        // the mark on.
        still.Change(from, v => v with { Colour = Rgba.From(v.Colour.Rgb, .62f) });
        // The turn comes before the move; the other way round the plate would swing about the
        // origin and miss its place.
        still.Transform(from, Matrix4x4.CreateRotationX((180 + part.Angle) * Maths.ToRadians) * Matrix4x4.CreateTranslation(at));
    }

    void AddSpoon(LurePart part, float size, Vector3[] colours)
    {
        var from = still.Mark;
        still.Extra = new Vector2(part.Metal ? 1 : .45f, 0);
        // With a lean of .78 the outline is widest at about t .41, where t to that power is one
        // half.
        still.Leaf(size, part.Width / 100, .10f, static t => Almond(t, .78f, .62f), (t, _) => Stripe(colours, t), 44);
        // An S-bend makes it wobble.
        still.Change(
            from,
            v => v with { Position = v.Position + new Vector3(0, .05f * size * MathF.Sin(v.Position.Z / size * MathF.Tau), 0) }
        );
        // Moved only after the bend, which is reckoned from z at the origin.
        still.Transform(from, Matrix4x4.CreateTranslation(Place(part.At)));
        // The bend shifted positions alone, so smoothing has to follow it.
        still.Smooth(from);
    }

    /// <summary>The outline of blades and spoons; `lean` below 1 puts the widest part near the front.</summary>
    static float Almond(float t, float lean, float round) => MathF.Pow(MathF.Max(0, MathF.Sin(MathF.PI * MathF.Pow(t, lean))), round);

    /// <summary>
    /// Runs through the colours twice along the part: with two of them t .3 gives index 1 and t .6
    /// gives 2, which wraps to 0. The clamp to .999 keeps the end from starting a third round.
    /// </summary>
    static Vector3 Stripe(Vector3[] colours, float t) =>
        colours.Length == 1 ? colours[0] : colours[(int)(Math.Clamp(t, 0, .999f) * colours.Length * 1.999f) % colours.Length];

    void AddBlade(string name, LurePart part, Vector3 pivot, float size)
    {
        var mesh = new MeshBuilder { Extra = Tackle.Metal };
        // The second colour fills a hard-edged patch in the middle, as the blend is either 0 or 1;
        // without a second colour the patch is not seen.
        mesh.Leaf(
            size,
            part.Width / 100,
            .16f,
            static t => Almond(t, .70f, .75f),
            (t, u) =>
                Maths.Lerp(
                    part.Colour,
                    part.Colours.Length > 0 ? part.Colours[0] : part.Colour,
                    MathF.Abs(u) < .3f && t is > .3f and < .8f ? 1 : 0
                )
        );
        // A blade that spins is lifted .012 off the pivot after it is tilted; others lie on the
        // pivot.
        mesh.Transform(
            0,
            Matrix4x4.CreateRotationX(-part.Angle * Maths.ToRadians) * Matrix4x4.CreateTranslation(0, part.Spins ? .012f : 0, 0)
        );
        mesh.Loop(new Vector3(0, .01f, 0), .018f, .004f, Vector3.UnitX, Tackle.Steel, 8);
        Turning.Add((name, mesh, pivot, false));
    }

    void AddPropeller(string name, LurePart part, Vector3 pivot, float size)
    {
        var mesh = new MeshBuilder { Extra = Tackle.Metal };
        for (var side = 0; side < 2; side++)
        {
            var from = mesh.Mark;
            mesh.Leaf(size / 2, size * .34f, .1f, static t => .45f + .55f * MathF.Sin(t * MathF.PI * .8f), (_, _) => part.Colour, 8);
            // The .6 radians, about 34 degrees, give the blade its pitch and must come first,
            // while its length still lies along z. The quarter turns then send the two blades
            // opposite ways along y, which leaves z as the axis to turn about.
            mesh.Transform(
                from,
                Matrix4x4.CreateRotationZ(.6f)
                    * Matrix4x4.CreateRotationX(side == 0 ? MathF.PI / 2 : -MathF.PI / 2)
                    * Matrix4x4.CreateRotationY(side * .001f)
            );
        }
        mesh.Ball(Vector3.Zero, new Vector3(size * .07f, size * .07f, size * .09f), 10, 6, _ => part.Colour);
        Turning.Add((name, mesh, pivot, true));
    }

    void AddEyes(LurePart part, Vector3 at, float size)
    {
        still.Extra = new Vector2(.3f, 0);
        foreach (var side in (ReadOnlySpan<int>)[1, -1])
        {
            // `Width` is the distance between the eyes, so 10 puts them .05 to either side.
            var center = at + new Vector3(side * part.Width / 200, 0, 0);
            still.Ball(center, new Vector3(size * .3f, size / 2, size / 2), 12, 8, _ => part.Colour);
            // Reaches .16 + .18 = .34 of the size sideways, past the eye's .30, so the pupil
            // stands out of it.
            still.Ball(
                center + new Vector3(side * size * .16f, 0, 0),
                new Vector3(size * .18f, size * .26f, size * .26f),
                10,
                6,
                _ => Tackle.Black
            );
        }
    }

    /// <summary>A soft body along its path, ringed like a worm.</summary>
    void AddWorm(LurePart part, Vector3[] colours)
    {
        // The path needs two points or more, since each stretch of the curve runs between two
        // corners.
        var corners = Path(part);
        const int perPart = 8;
        // Three corners give 2 * 8 + 1 = 17 points, the last one closing the final stretch.
        var path = new Vector3[(corners.Length - 1) * perPart + 1];
        var radii = new float[path.Length];
        for (var i = 0; i < path.Length; i++)
        {
            var t = (float)i / (path.Length - 1);
            // The cap matters for the last point: with three corners, i 16 would give stretch 2,
            // but stays in stretch 1 at t 1, on the last corner.
            var k = Math.Min(i / perPart, corners.Length - 2);
            path[i] = Soft(corners, k, (float)i / perPart - k);
            // Rounds both ends: the radius starts at about a quarter, is full from t .07 to .90,
            // and falls again to under a quarter.
            var end = MathF.Sqrt(MathF.Min(1, MathF.Min(t * 14 + .06f, (1 - t) * 10 + .05f)));
            // Beyond the rounding, the body thins by 35% towards the rear, and each odd ring is
            // drawn in to .88.
            radii[i] = part.Width / 200 * end * (1 - .35f * t) * (i % 2 == 0 ? 1 : .88f);
        }
        still.Tube(
            path,
            radii,
            10,
            i => Maths.Lerp(colours[0], colours[^1], (float)i / path.Length * 1.6f - .5f) * (i % 2 == 0 ? 1 : .86f)
        );
    }

    /// <summary>
    /// A Catmull-Rom curve: it passes through `p[k]` at t 0 and `p[k + 1]` at t 1. At the ends the
    /// missing neighbour is replaced by the end corner itself.
    /// </summary>
    static Vector3 Soft(Vector3[] p, int k, float t)
    {
        var (a, b, c, d) = (p[Math.Max(k - 1, 0)], p[k], p[k + 1], p[Math.Min(k + 2, p.Length - 1)]);
        return .5f * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t * t + (3 * b - a - 3 * c + d) * t * t * t);
    }

    /// <summary>The sickle tail of a grub: a thin band that curls up and flutters.</summary>
    void AddCurl(LurePart part, Vector3 at, float size, Vector3[] colours)
    {
        const int steps = 20;
        var before = still.Extra;
        var (heading, step) = (0f, size * 1.7f / steps);
        var (inner, outer) = (at, at);
        for (var i = 0; i <= steps; i++)
        {
            var t = (float)i / steps;
            // Turns from -.25 to 3.85 radians: the band sets out to the rear and slightly down,
            // climbs, and comes back over itself.
            heading = 4.1f * MathF.Pow(t, 1.25f) - .25f;
            var (sin, cos) = MathF.SinCos(heading);
            // Widest near the middle and zero at the tip; the `Max` keeps a rounding error below
            // zero out of the root.
            var half = part.Width / 200 * MathF.Sqrt(MathF.Max(0, MathF.Sin(MathF.PI * MathF.Min(1, t * .96f + .04f))));
            var (nextInner, nextOuter) = (at + new Vector3(0, cos, sin) * half, at - new Vector3(0, cos, sin) * half);
            // The first round only sets the starting edge, so 21 edges make 20 quads.
            if (i > 0)
            {
                var from = still.Mark;
                still.Quad(inner, outer, nextOuter, nextInner, Maths.Lerp(colours[0], colours[^1], t));
                // The second number of `Extra` grows from the root to .05 at the tip, for the
                // newest quad alone.
                still.Change(from, v => v with { Extra = new Vector2(v.Extra.X, .05f * t) });
            }
            (inner, outer) = (nextInner, nextOuter);
            at += new Vector3(0, sin, -cos) * step;
        }
        still.Extra = before;
    }

    /// <summary>Legs and claws on both sides, as crayfish and frogs have.</summary>
    void AddClaws(LurePart part, Vector3 at, float size, Vector3[] colours)
    {
        foreach (var side in (ReadOnlySpan<int>)[1, -1])
        {
            var (sin, cos) = MathF.SinCos(part.Angle * Maths.ToRadians);
            // Angles differ from `Way` here: 0 points straight out to the side and 90 to the rear,
            // with a slight drop either way.
            var way = new Vector3(side * cos, -.12f, -sin);
            var elbow = at + way * (size * .5f);
            var tip = elbow + Vector3.Normalize(new Vector3(side * cos * .35f, 0, -sin - .25f)) * (size * .25f);
            still.Tube([at, elbow, tip], [part.Width / 400, part.Width / 320, part.Width / 300], 8, _ => colours[0]);
            var from = still.Mark;
            still.Ball(
                Vector3.Zero,
                new Vector3(part.Width / 170, part.Width / 400, size * .26f),
                12,
                8,
                t => Maths.Lerp(colours[0], colours[^1], t)
            );
            // The claw is turned to follow the last joint and set .18 of the size beyond the tip.
            // As it is .26 long to each side of its middle, it overlaps the leg by .08 and leaves
            // no gap.
            still.Transform(
                from,
                Matrix4x4.CreateFromQuaternion(MeshBuilder.FromTo(-Vector3.UnitZ, Vector3.Normalize(tip - elbow)))
                    * Matrix4x4.CreateTranslation(tip + Vector3.Normalize(tip - elbow) * size * .18f)
            );
        }
    }
}
