/*
 * Builds the whole mesh of one fish from its form and its skin picture. `Build` makes a mesher,
 * which adds the body first, then eyes, fins and barbels; every part appends points with `Add` and
 * joins them by the numbers it returns, so all of them share one vertex list and one index list.
 * The body also brings the mouth, cheeks and teeth, which reuse its lip points and its rings.
 * Points carry no normal until `Finish` sums them from the triangles, so it has to run after the
 * last part. The body must stay first, because the snout is rounded around vertex 0.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>What the fish shader does with a triangle; kept in the green part of a vertex's colour.</summary>
public static class FishMaterial
{
    /// <summary>
    /// These name a way of shading rather than a part of the fish: teeth and the wings of rays are
    /// added as Skin, barbels as Fin.
    /// </summary>
    public const float Skin = 0,
        Fin = .33f,
        Eye = .66f,
        Mouth = 1;
}

/// <summary>How finely a fish is modelled: for close-ups, with a third of the triangles, or with a twentieth of them.</summary>
public enum FishDetail
{
    Near,
    /// <summary>
    /// Keeps the mouth, cheeks and barbels but has no teeth.
    /// </summary>
    Far,
    /// <summary>
    /// Has neither mouth, cheeks and teeth nor barbels. The body still splits along the lips of a
    /// fish that opens its mouth, but nothing is built behind the slit.
    /// </summary>
    Tiny,
}

/// <summary>
/// Builds a fish's mesh. The head looks along +z. A vertex's colour says how it moves and shines: red is how far it trails
/// (fins), green the `FishMaterial`, blue how far it follows the lower jaw, alpha how solid it is. `Extra` is shade and flutter phase.
/// </summary>
public sealed class FishMesher
{
    readonly FishForm form;
    readonly SkinLayout layout;
    readonly FishDetail detail;
    /// <summary>
    /// The capacities only spare some regrowing; larger fish may exceed them.
    /// </summary>
    readonly List<Vertex> vertices = new(6000);
    readonly List<int> indices = new(30000);

    FishMesher(FishForm form, SkinLayout layout, FishDetail detail) => (this.form, this.layout, this.detail) = (form, layout, detail);

    int Pick(int near, int far, int tiny) =>
        detail switch
        {
            FishDetail.Near => near,
            FishDetail.Far => far,
            _ => tiny,
        };

    /// <summary>
    /// The layout must belong to the same form, since its `Fins` are read by the index of the
    /// form's fins. A fin with a patch of its own is a paired one and is built on both sides; one
    /// without lies upright in the middle plane and takes its colours from the side view.
    /// </summary>
    public static MeshData Build(FishForm form, SkinLayout layout, FishDetail detail = FishDetail.Near)
    {
        var mesher = new FishMesher(form, layout, detail);
        mesher.AddBody();
        mesher.AddEyes();
        for (var i = 0; i < form.Fins.Count; i++)
            if (layout.Fins[i] is { } patch)
            {
                mesher.AddPairedFin(form.Fins[i], patch, 1);
                mesher.AddPairedFin(form.Fins[i], patch, -1);
            }
            else
            {
                mesher.AddFin(form.Fins[i]);
            }
        if (detail != FishDetail.Tiny)
            mesher.AddBarbels();
        return new MeshData(mesher.Finish(), [.. mesher.indices]);
    }

    /// <summary>
    /// Turns place, height and side into a position and returns the new vertex's number. Place runs
    /// backwards while z runs forwards, so the snout (place 0) lands at z = .46 and the tail root
    /// (place 1) at -.54. The normal stays zero here; `Finish` fills it in.
    /// </summary>
    int Add(
        float place,
        float height,
        float side,
        Vector2 pixel,
        float material = FishMaterial.Skin,
        float jaw = 0,
        float trail = 0,
        float solid = 1,
        float shade = 1,
        float phase = 0
    )
    {
        vertices.Add(
            new Vertex(
                new Vector3(side, height, FishForm.Middle - place),
                default,
                layout.Uv(pixel),
                new Vector2(shade, phase),
                Rgba.From(new Vector4(trail, material, jaw, solid))
            )
        );
        return vertices.Count - 1;
    }

    Vector3 At(int vertex) => vertices[vertex].Position;

    /// <summary>
    /// A triangle that names a vertex twice is dropped, so callers may pass a quad with two equal
    /// corners and get a single triangle. Points that merely lie in the same spot are kept; they
    /// have no area and add nothing to the normals.
    /// </summary>
    void Triangle(int a, int b, int c)
    {
        if (a == b || b == c || a == c)
            return;
        indices.Add(a);
        indices.Add(b);
        indices.Add(c);
    }

    /// <summary>
    /// The corners go round the rim, and their order decides the front: it looks along the cross
    /// product of b - a and c - a. `Finish` takes its normals from the same order.
    /// </summary>
    void Quad(int a, int b, int c, int d)
    {
        Triangle(a, b, c);
        Triangle(a, c, d);
    }

    /// <summary>A quad whose front looks that way.</summary>
    void QuadFacing(Vector3 way, int a, int b, int c, int d)
    {
        // The normals of both halves are summed, so a quad with one half folded to nothing still
        // has a direction. Swapping b and d turns the front round while keeping the same diagonal.
        var normal = Vector3.Cross(At(b) - At(a), At(c) - At(a)) + Vector3.Cross(At(c) - At(a), At(d) - At(a));
        if (Vector3.Dot(normal, way) >= 0)
            Quad(a, b, c, d);
        else
            Quad(a, d, c, b);
    }

    /// <summary>
    /// Rings of skin from snout to tail. One row of points follows the lips; along the mouth it is double, so that the jaw can open.
    /// </summary>
    void AddBody()
    {
        // `lip` is the row that follows the mouth, counted down from the back; `around` counts the
        // points of a ring, both flanks together. Near has 28 points to a ring, with the lips at 8
        // and 20.
        int rings = Pick(58, 28, 11),
            half = Pick(14, 8, 4),
            lip = Pick(8, 5, 2),
            around = half * 2;
        var places = new float[rings + 1];
        // The power packs rings towards the head: with 58 of them the first step is about .001
        // long and the last about .029.
        for (var i = 0; i <= rings; i++)
            places[i] = MathF.Pow((float)i / rings, 1.7f);
        var first = form.MouthStart > 0 ? Snap(places, form.MouthStart) : 0;
        // Rings are moved onto the mouth's exact start and corner, or the slit would begin and end
        // between two rings. The corner is kept at least two rings behind the start, and the next
        // line puts that ring at the corner's place even if another was nearest. A mouth that does
        // not open gets corner = first, which switches off all the splitting below.
        var corner = form.Opens ? Math.Max(Snap(places, form.Corner.X), first + 2) : first;
        places[corner] = form.Opens ? form.Corner.X : places[corner];

        var upper = new int[rings + 1, around];
        var lower = new int[rings + 1, around];
        for (var i = 0; i <= rings; i++)
        {
            var place = places[i];
            float top = form.Back(place),
                bottom = form.Belly(place),
                middle = (top + bottom) / 2,
                reach = MathF.Max((top - bottom) / 2, 1e-5f);
            // The last argument is the angle at which the lip row rests where no mouth pulls it,
            // the one that spaces all rows evenly. For Near that is 90 - 180 * 8 / 14, about -13
            // degrees.
            var lipAngle = LipAngle(place, middle, reach, MathF.PI / 2 - MathF.PI * lip / half);
            for (var j = 0; j < around; j++)
            {
                // Row counts from the back (0) to the belly (`half`) on either flank, so j and
                // `around` - j mirror each other. The rows above the lip share the arc down to it,
                // those below share the rest.
                var row = j <= half ? j : around - j;
                var angle =
                    row <= lip
                        ? float.Lerp(MathF.PI / 2, lipAngle, (float)row / lip)
                        : float.Lerp(lipAngle, -MathF.PI / 2, (row - lip) / (float)(half - lip));
                var sine = MathF.Sin(angle);
                var height = middle + reach * sine;
                var side = row == 0 || row == half ? 0 : form.HalfWidth(place, sine) * (j <= half ? 1 : -1);
                // A pixel inside the edge, where the fins' colours begin.
                var inset = 1 - .6f / (reach * layout.Scale + 1);
                var pixel = layout.Pixel(new Vector2(MathF.Max(place, .014f), middle + reach * FishForm.Unroll(sine) * inset));
                // The -x half of a flat fish takes one single pixel, so the side view is painted
                // on the +x half alone.
                if (form.Body.Flat && j > half)
                    pixel = layout.Whisker;
                var shade = .80f + .20f * Maths.SmoothRamp(-1, .2f, sine);
                // From the first ring up to, but not including, the corner the lip points are
                // double: the upper copy stays, the lower one follows the jaw. At the corner there
                // is one point again, which closes the slit.
                var split = row == lip && i >= first && i < corner;
                var jaw = row > lip ? form.JawShare(place) : 0;
                upper[i, j] = lower[i, j] = Add(place, height, side, pixel, jaw: i == first && first > 0 ? 0 : jaw, shade: shade);
                // Where the mouth begins underneath, the first ring is doubled below the lips as
                // well. The snout in front of it ends in copies with a jaw share of 0, so an
                // opening jaw does not drag the snout's skin along.
                if (split || (i == first && first > 0 && row > lip))
                    lower[i, j] = Add(place, height, side, pixel, jaw: form.JawShare(place), shade: shade);
                if (form.Opens && i >= first && i < corner && (row > lip || split))
                    PushLowerJaw(lower[i, j], place, split);
            }
        }
        for (var i = 0; i < rings; i++)
        for (var j = 0; j < around; j++)
        {
            var next = (j + 1) % around;
            // The strips between the two lip rows, from the first ring backwards, use the lower
            // copies. Behind the corner both arrays hold the same numbers, so the choice makes no
            // difference there.
            var below = j >= lip && j < around - lip && i >= first;
            var skin = below ? lower : upper;
            Quad(skin[i, j], skin[i, next], skin[i + 1, next], skin[i + 1, j]);
        }
        if (corner > first && detail != FishDetail.Tiny)
        {
            AddMouth(places, upper, lower, first, corner, lip, around - lip);
            AddCheek(1);
            AddCheek(-1);
            AddTeeth();
        }
    }

    /// <summary>
    /// Moves the nearest ring to the wanted place and returns its index; the array is changed. On a
    /// tie the ring nearer the snout is taken.
    /// </summary>
    static int Snap(float[] places, float to)
    {
        var nearest = 0;
        for (var i = 0; i < places.Length; i++)
            if (MathF.Abs(places[i] - to) < MathF.Abs(places[nearest] - to))
                nearest = i;
        places[nearest] = to;
        return nearest;
    }

    /// <summary>
    /// The angle of the lip row on a ring. Ahead of a mouth that begins underneath it is -90
    /// degrees, so the upper rows wrap the whole snout and the lower ones shrink to the belly line.
    /// Along the mouth it comes from the height of the mouth line; behind the corner it eases back
    /// to the resting angle over .22 of the body.
    /// </summary>
    float LipAngle(float place, float middle, float reach, float resting)
    {
        if (!form.Opens)
            return resting;
        if (place < form.MouthStart - 1e-5f)
            return -MathF.PI / 2;
        var sine = (form.MouthLine(MathF.Min(place, form.Corner.X)) - middle) / reach;
        // The clamp keeps the lip row off back and belly, so the rows beyond it do not collapse. A
        // mouth under a snout may go down to -1, because its line starts on the belly itself.
        var atLips = MathF.Asin(Math.Clamp(sine, form.MouthStart > 0 ? -1 : -.93f, .93f));
        return float.Lerp(atLips, resting, Maths.SmoothRamp(form.Corner.X, form.Corner.X + .22f, place));
    }

    /// <summary>How far the lower jaw is drawn out; its tip moves as a whole, or it would end in a needle.</summary>
    float Reach(float place)
    {
        // Divides by the mouth's length, so it is only called for mouths that open. An underbite
        // of .02 gives .02 at the front, .015 halfway and 0 at the corner, where both jaws must
        // meet.
        var t = Maths.Clamp01((place - form.MouthStart) / (form.Corner.X - form.MouthStart));
        return form.Underbite * (1 - t * t);
    }

    /// <summary>
    /// Slides a point of the lower jaw forward and lifts or lowers it by as much as the mouth line
    /// changes on the way, so the drawn-out lip still follows that line. Ahead of the snout it
    /// rises by a twentieth of the overshoot. Lip points get up to .0012 more, fading towards the
    /// corner.
    /// </summary>
    void PushLowerJaw(int vertex, float place, bool lip)
    {
        var forward = Reach(place);
        var there = place - forward;
        var rise = form.MouthLine(there) - form.MouthLine(place) + (there < 0 ? there * -.05f : 0);
        if (lip)
            rise += .0012f * Math.Clamp(1 - place / form.Corner.X, 0, 1);
        vertices[vertex] = vertices[vertex] with { Position = At(vertex) + new Vector3(0, rise, forward) };
    }

    /// <summary>Palate and floor of the mouth, meeting in a dark throat.</summary>
    void AddMouth(float[] places, int[,] upper, int[,] lower, int first, int corner, int left, int right)
    {
        const int steps = 6;
        // Both sheets run across from the lip on +x to the lip on -x, one row for each body ring,
        // and start from the lip points already placed. So they follow an underbite only if the
        // jaw has been pushed before.
        var (roof, floor) = (new int[corner + 1, steps + 1], new int[corner + 1, steps + 1]);
        for (var i = first; i <= corner; i++)
        for (var k = 0; k <= steps; k++)
        {
            var place = places[i];
            // 0 at either lip and 1 in the middle, rising steeply at the sides. The inner `Max`
            // guards the root against a sine of pi that rounds to just below 0.
            float across = (float)k / steps,
                arch = MathF.Sqrt(MathF.Max(0, MathF.Sin(across * MathF.PI)));
            var deep = (place - form.MouthStart) / (form.Corner.X - form.MouthStart);
            var shade = float.Lerp(1, .26f, Maths.SmoothRamp(.1f, 1, deep) * .9f + .1f * arch);
            var pixel = layout.Mouth(deep + (k is 0 or steps ? 0 : .18f));

            var at = Vector3.Lerp(At(upper[i, left]), At(upper[i, right]), across);
            var up = (form.Back(place) - at.Y) * .55f;
            roof[i, k] = Add(FishForm.Middle - at.Z, at.Y + up * arch, at.X * .97f, pixel, FishMaterial.Mouth, shade: shade);

            at = Vector3.Lerp(At(lower[i, left]), At(lower[i, right]), across);
            var down = MathF.Max(0, at.Y - form.Belly(place)) * .6f;
            // A ridge along the middle of the floor that starts a little behind the lips. The
            // second limit cancels the floor's own hollow of .8 * `down`, so the tongue's top
            // never stands more than .02 above the line between the lower lips.
            var tongue =
                MathF.Min((up * .75f + down * .8f) * MathF.Exp(-(across - .5f) * (across - .5f) * 14), down * .8f + .02f)
                * Maths.SmoothRamp(.12f, .45f, deep);
            // The skin's lip points at the corner do not follow the jaw, so the floor's outer
            // points there must hold still too, or the lining would tear away from them.
            var jaw = i == corner && k is 0 or steps ? 0 : form.JawShare(place);
            floor[i, k] = Add(
                FishForm.Middle - at.Z,
                at.Y - down * arch * .8f + tongue,
                at.X * .97f,
                pixel,
                FishMaterial.Mouth,
                jaw,
                shade: shade
            );
        }
        for (var k = 0; k < steps; k++)
        {
            for (var i = first; i < corner; i++)
            {
                // Roof and floor are wound in opposite orders, so that the roof looks down and the
                // floor up. The quad after the loop closes the throat and looks forwards.
                Quad(roof[i, k], roof[i, k + 1], roof[i + 1, k + 1], roof[i + 1, k]);
                Quad(floor[i, k], floor[i + 1, k], floor[i + 1, k + 1], floor[i, k + 1]);
            }
            Quad(roof[corner, k], roof[corner, k + 1], floor[corner, k + 1], floor[corner, k]);
        }
    }

    /// <summary>The skin that stretches between the jaws; folded flat while the mouth is shut.</summary>
    void AddCheek(int side)
    {
        const int rows = 6,
            columns = 5;
        var length = form.Corner.X - form.MouthStart;
        // Two sheets .0008 apart, one seen from outside and one from within the mouth.
        foreach (var face in (ReadOnlySpan<int>)[1, -1])
        {
            var grid = new int[rows + 1, columns + 1];
            for (var r = 0; r <= rows; r++)
            for (var c = 0; c <= columns; c++)
            {
                float down = (float)r / rows,
                    reach = .40f + .26f * MathF.Pow(MathF.Abs(2 * down - 1), 2);
                // Every row starts at the corner and runs forwards. The rows at the lips cover .66
                // of the mouth's length, the middle one .40, so the front edge is hollow like a
                // stretched web.
                var place = form.Corner.X - length * reach * c / columns;
                var forward = Reach(place) * down;
                var bulge = MathF.Sin(down * MathF.PI);
                var width = form.HalfWidthAt(place, form.MouthLine(place)) * (1 - .10f * bulge) - .0015f + face * .0004f;
                var shade = .92f - .34f * bulge * (1 - .5f * c / columns);
                grid[r, c] = Add(
                    place - forward,
                    form.MouthLine(place - forward),
                    side * width,
                    layout.Mouth(.34f + .30f * bulge),
                    FishMaterial.Mouth,
                    form.JawShare(place) * down,
                    shade: shade
                );
                // It has no area when shut, so its normal is set by hand.
                vertices[grid[r, c]] = vertices[grid[r, c]] with
                {
                    Normal = new Vector3(face * side * 1e3f, 0, 0),
                };
            }
            for (var r = 0; r < rows; r++)
            for (var c = 0; c < columns; c++)
                if (face * side > 0)
                    Quad(grid[r, c], grid[r, c + 1], grid[r + 1, c + 1], grid[r + 1, c]);
                else
                    Quad(grid[r, c], grid[r + 1, c], grid[r + 1, c + 1], grid[r, c + 1]);
        }
    }

    void AddTeeth()
    {
        var mouth = form.Body.Mouth;
        if (mouth.Teeth == 0 || detail != FishDetail.Near)
            return;
        var length = form.Corner.X - form.MouthStart;
        // Relative to the skin's half width: 1.01 puts the teeth just outside the lips, .93 hides
        // them behind.
        var inside = mouth.ShowsTeeth ? 1.01f : .93f;
        for (var i = 0; i < mouth.ToothCount; i++)
        for (var which = 0; which < 4; which++)
        {
            var (isLower, side) = (which < 2, which % 2 == 0 ? 1 : -1);
            // Lower teeth stand half a step behind the upper ones, so the rows interlock. With 9
            // teeth the first upper one is at .06 of the mouth's length, the first lower one at
            // .103, the next upper one at .147.
            var place = form.MouthStart + length * (.06f + .78f * (i + (isLower ? .5f : 0)) / mouth.ToothCount);
            var forward = isLower ? Reach(place) : 0;
            var height = form.MouthLine(place - forward);
            // Every third tooth, beginning with the second, is larger, and all shrink towards the
            // corner. Teeth of length 2 make the second of 9 about .024 long.
            var size = mouth.Teeth / 100 * (i % 3 == 1 ? 1.25f : .8f) * (1 - .5f * i / mouth.ToothCount);
            var width = form.HalfWidthAt(place, form.MouthLine(place)) * inside;
            AddTooth(place - forward, height, side * width, isLower ? size : -size, size * .32f, isLower ? form.JawShare(place) : 0);
        }
    }

    /// <summary>
    /// A three-sided spike without a base. `up` is negative for upper teeth, which points the tip
    /// down and sets the foot above the lip; the foot goes .15 of the length into the jaw. Turning
    /// the spike over mirrors it, hence the two windings.
    /// </summary>
    void AddTooth(float place, float height, float side, float up, float radius, float jaw)
    {
        var pixel = layout.Tooth;
        var tip = Add(place + radius * .5f, height + up, side * .98f, pixel, jaw: jaw);
        var foot = new int[3];
        for (var k = 0; k < 3; k++)
        {
            var (sin, cos) = MathF.SinCos(k * MathF.Tau / 3);
            foot[k] = Add(place + cos * radius, height - up * .15f, side + sin * radius, pixel, jaw: jaw);
        }
        for (var k = 0; k < 3; k++)
            if (up > 0)
                Triangle(foot[k], foot[(k + 1) % 3], tip);
            else
                Triangle(foot[(k + 1) % 3], foot[k], tip);
    }

    /// <summary>Low domes set on the skin.</summary>
    void AddEyes()
    {
        var (place, height, radius) = (form.Eye.X, form.Eye.Y, form.EyeRadius);
        var out0 = form.HalfWidthAt(place, height);
        // The slopes of the skin along and up the body, measured across the eye and damped to .8,
        // tilt the dome with the head. Eyes carried on wings get no tilt, and `aside` replaces the
        // skin's half width.
        var along = (form.HalfWidthAt(place + radius, height) - form.HalfWidthAt(place - radius, height)) / (2 * radius) * .8f;
        var up = (form.HalfWidthAt(place, height + radius) - form.HalfWidthAt(place, height - radius)) / (2 * radius) * .8f;
        int rings = Pick(5, 2, 1),
            spokes = Pick(18, 10, 5);
        var aside = form.Body.Eye.Aside / 100;
        foreach (var side in (ReadOnlySpan<int>)[1, -1])
        {
            if (form.Body.Flat)
            {
                // Both eyes on the right, one above the other.
                AddEye(
                    1,
                    place + (side > 0 ? 0 : radius * 1.2f),
                    height + (side > 0 ? 0 : radius * 2.5f),
                    radius,
                    out0,
                    along,
                    up,
                    rings,
                    spokes
                );
                continue;
            }
            AddEye(side, place, height, radius, aside > 0 ? aside : out0, aside > 0 ? 0 : along, aside > 0 ? 0 : up, rings, spokes);
        }
    }

    void AddEye(int side, float place, float height, float radius, float away0, float along, float up, int rings, int spokes)
    {
        int[] inner = [];
        for (var q = 0; q <= rings; q++)
        {
            var away = (float)q / rings;
            // The dome's height in eye radii: .32 in the centre and about -.04 at the rim, which
            // sinks the edge into the skin and leaves no gap.
            var bulge = MathF.Sqrt(1 - away * away * .98f) * .42f - .10f;
            var ring = new int[q == 0 ? 1 : spokes];
            for (var k = 0; k < ring.Length; k++)
            {
                var (dy, dx) = MathF.SinCos(k * MathF.Tau / spokes);
                (dx, dy) = (dx * away, dy * away);
                var pixel = layout.EyeCenter + new Vector2(dx, -dy) * layout.EyeRadius * .98f;
                ring[k] = Add(
                    place + dx * radius,
                    height + dy * radius,
                    side * (away0 + (along * dx + up * dy + bulge) * radius),
                    pixel,
                    FishMaterial.Eye
                );
            }
            for (var k = 0; q > 0 && k < spokes; k++)
            {
                var next = (k + 1) % spokes;
                // The first ring surrounds a single centre point, which is passed twice;
                // `Triangle` drops the empty half and leaves a fan.
                QuadFacing(new Vector3(side, 0, 0), q == 1 ? inner[0] : inner[k], q == 1 ? inner[0] : inner[next], ring[next], ring[k]);
            }
            inner = ring;
        }
    }

    /// <summary>An upright fin: two skins that meet at the rim. Back faces are not drawn, so the two never fight.</summary>
    void AddFin(FinFan fin)
    {
        // Near has one cell for each gap between the fin's roots, and no level goes beyond that.
        // Fins with spines keep up to 40 cells at Far, since 11 would skip the cuts between them.
        int cells = Math.Min(fin.Roots.Length - 1, Pick(int.MaxValue, fin.Shape.Spines > 0 ? 40 : 11, 4)),
            depth = Pick(5, 3, 2);
        foreach (var skin in (ReadOnlySpan<int>)[1, -1])
            Weave(
                cells,
                depth,
                new Vector3(skin, 0, 0),
                (across, outwards) =>
                {
                    var at = fin.At(across, outwards);
                    // The short rays in a tail's fork hold still, or the body would show beside them.
                    var trail = fin.Kind == FinKind.Tail ? .5f * Vector2.Distance(fin.At(across, 0), at) / fin.Longest : .55f * outwards;
                    return Add(
                        at.X,
                        at.Y,
                        skin * FinThickness(across, outwards, fin.Shape.Thick),
                        layout.Pixel(at),
                        FishMaterial.Fin,
                        trail: trail,
                        solid: Solidity(fin, outwards),
                        phase: fin.Shape.Along.X * .07f + across * 2
                    );
                }
            );
    }

    void AddPairedFin(FinFan fin, FinPatch patch, int side)
    {
        var shape = fin.Shape;
        int cells = Math.Min(fin.Roots.Length - 1, Pick(int.MaxValue, 8, 3)),
            depth = Pick(5, 3, 2);
        var root = shape.At / 100;
        var isPelvic = fin.Kind == FinKind.Pelvic;
        if (isPelvic)
            root.Y = form.Belly(root.X) + .014f;
        // Less than the full half width, so the root starts inside the body and no gap shows.
        // Pelvic fins first have their height replaced by one just above the belly.
        var rootWidth = form.HalfWidthAt(root.X, root.Y) * (isPelvic ? .75f : .93f);
        var (splaySin, splayCos) = MathF.SinCos(shape.Splay * Maths.ToRadians);
        var isWing = fin.Kind == FinKind.Wing;
        // How far the fin moves outwards for each unit of its height. Together with the splay this
        // tilts the flat fan away from the flank; `cup` then bends the tip back in, by a tenth of
        // the longest ray at the rim.
        var slope =
            isWing ? 1
            : isPelvic ? .38f
            : shape.Count == 0 ? .95f
            : .30f;
        // Fins of skin are wings rather than paddles: they stand out more than they hang.
        var drop = shape.Count == 0 ? .62f : 1;
        // Fins with rays have a fixed thickness; the record's value counts only for fins of skin.
        var thick = shape.Count > 0 ? .45f : shape.Thick;
        foreach (var skin in (ReadOnlySpan<int>)[1, -1])
            Weave(
                cells,
                depth,
                isWing ? new Vector3(0, skin, 0) : new Vector3(skin * side, 0, 0),
                (across, outwards) =>
                {
                    var at = fin.At(across, outwards);
                    var cup = .10f * outwards * outwards * fin.Longest;
                    if (isWing)
                    {
                        // The wings of a ray stand out level, so their thickness is up and down.
                        var half =
                            skin * thick / 200 * MathF.Sqrt(MathF.Max(0, 1 - MathF.Pow(2 * across - 1, 2))) * (1 - MathF.Pow(outwards, 8));
                        return Add(
                            root.X + at.X,
                            root.Y + half,
                            side * (rootWidth * .3f - at.Y),
                            patch.Pixel(at),
                            FishMaterial.Skin,
                            shade: skin > 0 ? 1 : .85f
                        );
                    }
                    var away =
                        rootWidth
                        + MathF.Abs(at.X) * splaySin
                        + MathF.Abs(at.Y) * slope
                        - cup
                        + skin * FinThickness(across, outwards, thick);
                    return Add(
                        root.X + at.X * splayCos,
                        root.Y + at.Y * drop,
                        side * away,
                        patch.Pixel(at),
                        FishMaterial.Fin,
                        trail: outwards * .9f,
                        solid: Solidity(fin, outwards),
                        shade: .92f,
                        phase: 3 + side * .6f + across
                    );
                }
            );
    }

    /// <summary>
    /// `depth` counts points, not cells: 3 gives the rows 0, .5 and 1. It must be at least 2 and
    /// `cells` at least 1, as both serve as divisors. The winding is settled by `facing`, so `add`
    /// may place its points on either side.
    /// </summary>
    void Weave(int cells, int depth, Vector3 facing, Func<float, float, int> add)
    {
        var grid = new int[cells + 1, depth];
        for (var i = 0; i <= cells; i++)
        for (var k = 0; k < depth; k++)
            grid[i, k] = add((float)i / cells, k / (depth - 1f));
        for (var i = 0; i < cells; i++)
        for (var k = 0; k + 1 < depth; k++)
            QuadFacing(facing, grid[i, k], grid[i, k + 1], grid[i + 1, k + 1], grid[i + 1, k]);
    }

    /// <summary>How thick a fin is at a point: most at the root, nothing at the rim.</summary>
    static float FinThickness(float across, float outwards, float thick)
    {
        // Full thickness is reached a ninth of the way in from the first and last ray. `thick` is
        // in hundredths and split between two skins, hence the 200: .6 gives .003 to each side at
        // the root.
        var edge = MathF.Min(1, MathF.Min(across, 1 - across) * 9);
        return thick / 200 * (1 - MathF.Pow(outwards, 1.6f)) * edge;
    }

    /// <summary>
    /// Fins of skin are solid throughout; those with rays thin out towards the rim, paired ones
    /// more.
    /// </summary>
    static float Solidity(FinFan fin, float outwards) => fin.Shape.Count == 0 ? 1 : float.Lerp(1, fin.IsPaired ? .66f : .82f, outwards);

    void AddBarbels()
    {
        foreach (var barbel in form.Body.Barbels.Values)
        {
            AddBarbel(barbel, 1);
            // A barbel in the middle of the head is added once only.
            if (barbel.Side != 0)
                AddBarbel(barbel, -1);
        }
    }

    void AddBarbel(Barbel barbel, int side)
    {
        const int joints = 14,
            round = 5;
        var (at, length) = (barbel.At / 100, barbel.Length / 100);
        var width = form.HalfWidthAt(at.X, at.Y) * barbel.Side;
        int[]? before = null;
        for (var i = 0; i <= joints; i++)
        {
            var t = (float)i / joints;
            var radius = barbel.Thick / 100 * MathF.Pow(1 - t, .7f) + .0010f;
            // Each offset is a curve in t, so the whisker leaves the head outwards and then trails
            // back. With the default length, `Down` and `Out` its tip ends about .08 behind the
            // root, .033 below and .021 further out.
            var place = at.X + length * (t * .25f + t * t * .65f) - .01f;
            var height = at.Y - length * barbel.Down * (t - .45f * t * t);
            var away = width * .9f + length * barbel.Out * (t * 1.3f - .6f * t * t);
            var ring = new int[round];
            for (var k = 0; k < round; k++)
            {
                var (sin, cos) = MathF.SinCos(k * MathF.Tau / round);
                ring[k] = Add(
                    place,
                    height + cos * radius,
                    side * (away + sin * radius),
                    layout.Whisker,
                    FishMaterial.Fin,
                    trail: t * .9f,
                    phase: 5 + at.X * 30 + side
                );
            }
            for (var k = 0; before != null && k < round; k++)
            {
                var next = (k + 1) % round;
                // The other side is a mirror image, which would turn the tube inside out if the
                // winding stayed the same.
                if (side > 0)
                    Quad(before[k], before[next], ring[next], ring[k]);
                else
                    Quad(before[k], ring[k], ring[next], before[next]);
            }
            before = ring;
        }
    }

    Vertex[] Finish()
    {
        // Cross products are summed unscaled, so large triangles weigh more. Vertices shared by
        // neighbours come out smooth, while separate copies, as at the lips, keep an edge.
        var normals = new Vector3[vertices.Count];
        for (var i = 0; i < normals.Length; i++)
            normals[i] = vertices[i].Normal;
        for (var i = 0; i < indices.Count; i += 3)
        {
            var (a, b, c) = (indices[i], indices[i + 1], indices[i + 2]);
            var normal = Vector3.Cross(At(b) - At(a), At(c) - At(a));
            normals[a] += normal;
            normals[b] += normal;
            normals[c] += normal;
        }
        var finished = vertices.ToArray();
        for (var i = 0; i < finished.Length; i++)
            finished[i].Normal = normals[i].LengthSquared() > 1e-20f ? Vector3.Normalize(normals[i]) : Vector3.UnitZ;
        RoundSnout(finished);
        return finished;
    }

    /// <summary>The points that meet at the tip of the snout share one normal.</summary>
    static void RoundSnout(Vertex[] finished)
    {
        // Vertex 0 is the back's point on the first ring of skin. Points within about .00003 of it
        // lose the sideways part of their normal and gain two units forwards: one that looked
        // straight up becomes (0, .45, .89). The weights count on normals of length 1, so this
        // comes after normalizing.
        var tip = finished[0].Position;
        for (var i = 0; i < finished.Length; i++)
            if (Vector3.DistanceSquared(finished[i].Position, tip) < 1e-9f)
                finished[i].Normal = Vector3.Normalize(finished[i].Normal with { X = 0 } + Vector3.UnitZ * 2);
    }
}
