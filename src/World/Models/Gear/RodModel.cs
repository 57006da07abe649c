/*
 * Builds the whole rod once, straight, in the constructor: grip and seat first, then the blank,
 * then the rings with their wrappings, all into one builder. `Radius` gives the blank's thickness
 * at any z, and the blank, wrappings and rings all take it from there, so they fit each other when
 * the taper changes. The finished data is kept in `Mesh` and also uploaded as `Straight`.
 * `RodBehavior` bends its own copy of the vertices and uses `Guides` for the way of the line and
 * the place of the tip.
 */
using System.Numerics;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>A rod's straight mesh: the reel seat at the origin, the tip along +z.</summary>
public sealed class RodModel : IDisposable
{
    static readonly Vector3 Cork = new(.80f, .62f, .42f),
        Foam = new(.13f, .13f, .14f),
        Wood = new(.50f, .30f, .16f),
        Polished = new(.78f, .81f, .84f);

    readonly MeshBuilder mesh = new();
    readonly RodFamily family;
    readonly Vector3 accent;

    /// <summary>Where the line runs: from the reel to the tip.</summary>
    public IReadOnlyList<Vector3> Guides { get; }
    public MeshData Mesh { get; }

    /// <summary>The mesh of the straight rod, for rods that nobody fishes with.</summary>
    internal GpuMesh Straight { get; }
    public RodBody Body { get; }

    public RodModel(RodBody rod)
    {
        (Body, accent) = (rod, rod.Trim.Accent);
        // A copy of the family with blank and seat repainted for the rod's step. The parts below
        // must read this field, as `Body.Family` still has the plain colours. It has to be set
        // before any part is added.
        family = rod.Family with { Blank = GradePaint.Over(rod.Family.Blank, rod.Step), Seat = GradePaint.Over(rod.Family.Seat, rod.Step) };
        AddGrip();
        AddBlank();
        Guides = AddGuides();
        Mesh = mesh.Build();
        Straight = new GpuMesh(Mesh);
    }

    /// <summary>
    /// Frees only the straight mesh on the GPU. The bending one belongs to `RodBehavior`, which
    /// disposes it itself.
    /// </summary>
    public void Dispose() => Straight.Dispose();

    /// <summary>The blank's radius, stout enough to be seen from afar.</summary>
    float Radius(float z) => (.0048f + .0135f * MathF.Pow(MathF.Max(0, 1 - z / family.Length), 1.2f)) * MathF.Sqrt(family.Power);

    /// <summary>
    /// Takes pairs of z and radius, like `Drum` for reels, but always along the rod's own axis and
    /// in one colour.
    /// </summary>
    void Tube(ReadOnlySpan<float> placeAndRadius, Vector3 colour, int sides = 12)
    {
        Span<Vector3> path = stackalloc Vector3[placeAndRadius.Length / 2];
        Span<float> radii = stackalloc float[path.Length];
        for (var i = 0; i < path.Length; i++)
            (path[i], radii[i]) = (new Vector3(0, 0, placeAndRadius[2 * i]), placeAndRadius[2 * i + 1]);
        mesh.Tube(path, radii, sides, _ => colour);
    }

    void AddGrip()
    {
        var fat = .9f + .14f * family.Power;
        // Stretches only the part behind the seat: it begins at -.187 for fly, -.476 for trolling
        // and -.34 for the rest.
        var longer =
            family.Style == TackleStyle.Fly ? .55f
            : family.Style == TackleStyle.Trolling ? 1.4f
            : 1;
        mesh.Extra = family.Grip == Grip.Cork ? Vector2.Zero : Tackle.Painted;
        // Rings of cork are never quite alike.
        var (from, to) = (-.34f * longer, -.07f);
        Handle(from, to, .0165f * fat, .0185f * fat);
        // The two handles end exactly where the seat begins and starts again, at -.07 and .075.
        Handle(.075f, family.Style == TackleStyle.Fly ? .26f : .17f, .019f * fat, .012f * fat);
        mesh.Extra = Tackle.Metal;
        Tube([from - .018f, .013f * fat, from - .014f, .020f * fat, from + .004f, .019f * fat], accent);
        mesh.Extra = new Vector2(.4f, 0);
        Tube([-.07f, .0155f, .075f, .0155f], family.Seat);
        mesh.Extra = Tackle.Metal;
        Tube([-.072f, .0195f, -.052f, .0205f, -.048f, .017f], accent);
        Tube([.046f, .017f, .050f, .0205f, .074f, .0195f], accent);
    }

    void Handle(float from, float to, float radius, float end)
    {
        // Slices of about 16 mm, at least two: the usual rear grip of .27 gets 16. Each is a tube
        // of its own because a tube here has a single colour.
        var rings = Math.Max(2, (int)((to - from) / .016f));
        for (var i = 0; i < rings; i++)
        {
            float t0 = (float)i / rings,
                t1 = (i + 1f) / rings;
            var colour = family.Grip switch
            {
                Grip.Cork => Cork * (.90f + .20f * Grain.Hash(i, 7, (int)(from * 1000))),
                Grip.Wood => Wood * (.92f + .10f * MathF.Sin(i * 1.9f)),
                _ => Foam,
            };
            // Swells by a tenth in the middle and by nothing at the ends. One slice's end is the
            // next one's start, so the outline has no steps.
            float Shape(float t) => float.Lerp(radius, end, t) * (1 + .10f * MathF.Sin(t * MathF.PI));
            Tube([from + (to - from) * t0, Shape(t0), from + (to - from) * t1, Shape(t1)], colour, 14);
        }
    }

    void AddBlank()
    {
        const int joints = 26;
        mesh.Extra = new Vector2(.35f, 0);
        // Begins 5 to 10 mm inside the front handle, which ends at .17 or .26, so the blank's open
        // end is hidden.
        var begin = family.Style == TackleStyle.Fly ? .25f : .165f;
        Span<Vector3> path = stackalloc Vector3[joints + 1];
        Span<float> radii = stackalloc float[joints + 1];
        // The many rings are needed even though the rod is straight: bending only moves existing
        // vertices, and the taper is not linear.
        for (var i = 0; i <= joints; i++)
        {
            var z = float.Lerp(begin, family.Length, (float)i / joints);
            (path[i], radii[i]) = (new Vector3(0, 0, z), Radius(z));
        }
        mesh.Tube(path, radii, 8, _ => family.Blank);
        Wrap(begin + .02f, .05f, accent);
        Wrap(begin + .085f, .012f, family.Wrap);
    }

    void Wrap(float at, float length, Vector3 colour)
    {
        mesh.Extra = new Vector2(.3f, 0);
        // Measured at the start, where the blank is thickest. Even the ends, at .9 of this, are
        // about 1.026 times the blank plus half a millimetre, so the sleeve never sinks in.
        var radius = Radius(at) * 1.14f + .0006f;
        Tube([at, radius * .9f, at + length * .12f, radius, at + length * .88f, radius, at + length, radius * .9f], colour, 10);
    }

    List<Vector3> AddGuides()
    {
        var guides = new List<Vector3>();
        // Spinning and fly lines run below the rod, the others above it.
        var side = family.Style is TackleStyle.Casting or TackleStyle.Trolling ? 1 : -1;
        var count = family.Style == TackleStyle.Trolling ? 6 : 8;
        for (var i = 0; i < count; i++)
        {
            var t = (i + 1f) / count;
            // The power below 1 brings the rings closer together towards the tip. On a 2 m rod
            // with eight, the first gap is about .23 and the last .17. The last t is 1, which puts
            // that ring exactly at the tip.
            var z = float.Lerp(.32f, family.Length, MathF.Pow(t, .82f));
            var ring =
                float.Lerp(family.Style == TackleStyle.Spinning ? .019f : .012f, .0055f, MathF.Sqrt(t))
                * (family.Style == TackleStyle.Trolling ? 1.5f : 1);
            // Leaves .7 of a ring's radius free between blank and ring. The tip's ring sits much
            // closer, around the end of the blank.
            var center = new Vector3(0, side * (Radius(z) + ring * (i == count - 1 ? .3f : 1.7f)), z);
            mesh.Extra = Tackle.Metal;
            mesh.Loop(center, ring, ring * .16f + .0006f, Vector3.UnitZ, Polished, 14);
            if (i < count - 1)
            {
                // Two feet run from the ring's near edge to the blank, 22 mm before and behind it.
                // The wrappings below cover -34 to -10 mm and 12 to 36 mm, and so bind both.
                foreach (var foot in (ReadOnlySpan<float>)[-.022f, .022f])
                    mesh.Wire([center - new Vector3(0, side * ring, 0), new Vector3(0, side * Radius(z), z + foot)], .0011f, Polished, 5);
                Wrap(z - .034f, .024f, family.Wrap);
                Wrap(z + .012f, .024f, family.Wrap);
            }
            else
            {
                Wrap(z - .03f, .03f, accent);
            }
            // Kept in order from reel to tip; `RodBehavior` takes the last one as the tip.
            guides.Add(center);
        }
        return guides;
    }
}
