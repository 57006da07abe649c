using System.Numerics;

namespace Vantor.Engine.Graphics;

/// <summary>
/// Puts a mesh together from triangles and simple solids. Corners a, b, c run so that cross(b − a, c − a) points outwards.
/// Works without a window and on any thread.
/// </summary>
public sealed class MeshBuilder
{
    readonly List<Vertex> corners = [];

    /// <summary>The texture coordinates of the corners that are added from now on.</summary>
    public Vector2 Uv { get; set; }
    public Vector2 Extra { get; set; }

    /// <summary>Where the next triangle starts: pass it to the methods that change "everything since".</summary>
    public int Mark => corners.Count;
    public int TriangleCount => corners.Count / 3;

    public void Add(in Vertex a, in Vertex b, in Vertex c)
    {
        corners.Add(a);
        corners.Add(b);
        corners.Add(c);
    }

    public void Triangle(Vector3 a, Vector3 b, Vector3 c, Vector3 colourA, Vector3 colourB, Vector3 colourC)
    {
        var normal = Vector3.Cross(b - a, c - a);
        var length = normal.Length();
        if (length < 1e-9f)
            return;
        normal /= length;
        Add(Corner(a, colourA), Corner(b, colourB), Corner(c, colourC));

        Vertex Corner(Vector3 at, Vector3 colour) => new(at, normal, Uv, Extra, Rgba.From(colour));
    }

    public void Triangle(Vector3 a, Vector3 b, Vector3 c, Vector3 colour) => Triangle(a, b, c, colour, colour, colour);

    public void Quad(Vector3 a, Vector3 b, Vector3 c, Vector3 d, Vector3 colourA, Vector3 colourB, Vector3 colourC, Vector3 colourD)
    {
        Triangle(a, b, c, colourA, colourB, colourC);
        Triangle(a, c, d, colourA, colourC, colourD);
    }

    public void Quad(Vector3 a, Vector3 b, Vector3 c, Vector3 d, Vector3 colour) => Quad(a, b, c, d, colour, colour, colour, colour);

    /// <summary>Adds another builder's triangles, moved.</summary>
    public void Append(MeshBuilder other, in Matrix4x4 move)
    {
        var from = Mark;
        corners.AddRange(other.corners);
        Transform(from, move);
    }

    /// <summary>Four corners at one place, for a shader that spreads them along their texture coordinates, which are -1 and 1.</summary>
    public void Billboard(Vector3 place, Vector2 extra = default)
    {
        var (a, b, c, d) = (At(-1, -1), At(1, -1), At(1, 1), At(-1, 1));
        Add(a, b, c);
        Add(a, c, d);

        Vertex At(float x, float y) => new(place, Vector3.UnitY, new Vector2(x, y), extra, Rgba.White);
    }

    /// <summary>Changes each corner since the mark.</summary>
    public void Change(int from, Func<Vertex, Vertex> change)
    {
        for (var i = from; i < corners.Count; i++)
            corners[i] = change(corners[i]);
    }

    public void Transform(int from, Matrix4x4 move)
    {
        Change(
            from,
            v =>
                v with
                {
                    Position = Vector3.Transform(v.Position, move),
                    Normal = Vector3.Normalize(Vector3.TransformNormal(v.Normal, move)),
                }
        );
        if (move.GetDeterminant() < 0)
            TurnTriangles(from);
    }

    /// <summary>Smooths, then changes each corner, which is handed over with the normal that it had before.</summary>
    public void Smooth(int from, Func<Vertex, Vector3, Vertex> change)
    {
        var facets = corners.Skip(from).Select(static corner => corner.Normal).ToArray();
        Smooth(from);
        for (var i = from; i < corners.Count; i++)
            corners[i] = change(corners[i], facets[i - from]);
    }

    /// <summary>Averages the normals of corners that touch, so that light runs softly over the edges.</summary>
    public void Smooth(int from)
    {
        var sums = new Dictionary<(int, int, int), Vector3>();
        for (var i = from; i + 2 < corners.Count; i += 3)
        {
            var weight = Vector3.Cross(corners[i + 1].Position - corners[i].Position, corners[i + 2].Position - corners[i].Position);
            weight /= MathF.Sqrt(weight.Length() + 1e-12f);
            for (var k = 0; k < 3; k++)
            {
                var place = Place(corners[i + k].Position);
                sums.TryGetValue(place, out var sum);
                sums[place] = sum + weight;
            }
        }
        Change(
            from,
            v => sums[Place(v.Position)] is var sum && sum.LengthSquared() > 1e-14f ? v with { Normal = Vector3.Normalize(sum) } : v
        );

        static (int, int, int) Place(Vector3 p) =>
            ((int)MathF.Round(p.X * 2000), (int)MathF.Round(p.Y * 2000), (int)MathF.Round(p.Z * 2000));
    }

    /// <summary>
    /// Joins rings of equal length to a skin. Rings run counter-clockwise seen from their upper side and follow each other upwards.
    /// </summary>
    public void Loft(IReadOnlyList<Vector3[]> rings, Func<int, int, Vector3> colour, bool caps = true, bool smooth = true)
    {
        var from = Mark;
        var count = rings[0].Length;
        for (var i = 0; i + 1 < rings.Count; i++)
        for (var j = 0; j < count; j++)
        {
            var k = (j + 1) % count;
            Quad(
                rings[i][j],
                rings[i][k],
                rings[i + 1][k],
                rings[i + 1][j],
                colour(i, j),
                colour(i, k),
                colour(i + 1, k),
                colour(i + 1, j)
            );
        }
        if (caps)
        {
            var (bottom, top) = (Center(rings[0]), Center(rings[^1]));
            for (var j = 0; j < count; j++)
            {
                var k = (j + 1) % count;
                Triangle(bottom, rings[0][k], rings[0][j], colour(0, j));
                Triangle(top, rings[^1][j], rings[^1][k], colour(rings.Count - 1, j));
            }
        }
        if (smooth)
            Smooth(from);
    }

    /// <summary>A level ring; `power` above 2 makes it squarer.</summary>
    public static Vector3[] Ring(Vector3 center, float radiusX, float radiusZ, int count, float power = 2, Quaternion? turn = null)
    {
        var ring = new Vector3[count];
        for (var j = 0; j < count; j++)
        {
            var (sin, cos) = MathF.SinCos(-j * MathF.Tau / count);
            var point = new Vector3(Squared(cos) * radiusX, 0, Squared(sin) * radiusZ);
            ring[j] = center + (turn is { } q ? Vector3.Transform(point, q) : point);
        }
        return ring;

        float Squared(float v) => power == 2 ? v : MathF.Sign(v) * MathF.Pow(MathF.Abs(v), 2 / power);
    }

    /// <summary>A tube along a path, with a radius for each point of it.</summary>
    public void Tube(ReadOnlySpan<Vector3> path, ReadOnlySpan<float> radii, int sides, Func<int, Vector3> colour, bool caps = true)
    {
        var rings = new Vector3[path.Length][];
        for (var i = 0; i < path.Length; i++)
        {
            var along = Vector3.Normalize(path[Math.Min(i + 1, path.Length - 1)] - path[Math.Max(i - 1, 0)]);
            rings[i] = Ring(path[i], radii[i], radii[i], sides, 2, FromTo(Vector3.UnitY, along));
        }
        Loft(rings, (i, _) => colour(i), caps);
    }

    /// <summary>The colour depends on the height in the ball, 0 at the bottom and 1 at the top.</summary>
    public void Ball(Vector3 center, Vector3 radii, int sides, int levels, Func<float, Vector3> colour)
    {
        var rings = new Vector3[levels + 1][];
        for (var i = 0; i <= levels; i++)
        {
            var (sin, cos) = MathF.SinCos(-MathF.PI / 2 + MathF.PI * i / levels);
            var width = MathF.Max(cos, .02f);
            rings[i] = Ring(center + new Vector3(0, sin * radii.Y, 0), radii.X * width, radii.Z * width, sides);
        }
        Loft(rings, (i, _) => colour((float)i / levels));
    }

    /// <summary>A box with a small bevel.</summary>
    public void Box(Vector3 center, Vector3 size, Vector3 colour, Quaternion? turn = null, float bevel = .02f)
    {
        var from = Mark;
        var half = size / 2;
        var edge = MathF.Min(bevel, MathF.Min(half.X, MathF.Min(half.Y, half.Z)) * .6f);
        Loft(
            [Level(-half.Y, edge), Level(-half.Y + edge, 0), Level(half.Y - edge, 0), Level(half.Y, edge)],
            (i, _) =>
                colour
                * (
                    i == 3 ? 1.06f
                    : i == 0 ? .8f
                    : 1
                ),
            smooth: false
        );
        Transform(from, Matrix4x4.CreateFromQuaternion(turn ?? Quaternion.Identity) * Matrix4x4.CreateTranslation(center));

        Vector3[] Level(float y, float inset) =>
            [
                new(half.X - inset, y, half.Z - edge),
                new(half.X - inset, y, -half.Z + edge),
                new(half.X - edge, y, -half.Z + inset),
                new(-half.X + edge, y, -half.Z + inset),
                new(-half.X + inset, y, -half.Z + edge),
                new(-half.X + inset, y, half.Z - edge),
                new(-half.X + edge, y, half.Z - inset),
                new(half.X - edge, y, half.Z - inset),
            ];
    }

    /// <summary>The shortest turn that brings one direction to another.</summary>
    public static Quaternion FromTo(Vector3 from, Vector3 to)
    {
        var dot = Vector3.Dot(from, to);
        return dot < -.9999f
            ? Quaternion.CreateFromAxisAngle(Vector3.UnitX, MathF.PI)
            : Quaternion.Normalize(new Quaternion(Vector3.Cross(from, to), 1 + dot));
    }

    /// <summary>The finished mesh; equal corners are shared.</summary>
    public MeshData Build() => Share(corners);

    /// <summary>The mesh cut into chunks for frustum culling. `part` names the part that a point belongs to.</summary>
    public List<MeshData> BuildParts(Func<Vector3, int> part)
    {
        var parts = new SortedDictionary<int, List<Vertex>>();
        for (var i = 0; i + 2 < corners.Count; i += 3)
        {
            var key = part((corners[i].Position + corners[i + 1].Position + corners[i + 2].Position) / 3);
            if (!parts.TryGetValue(key, out var members))
                parts[key] = members = [];
            members.AddRange([corners[i], corners[i + 1], corners[i + 2]]);
        }
        return [.. parts.Values.AsParallel().AsOrdered().Select(Share)];
    }

    static MeshData Share(List<Vertex> corners)
    {
        var known = new Dictionary<Vertex, int>(corners.Count);
        var vertices = new List<Vertex>(corners.Count / 2);
        var indices = new int[corners.Count];
        for (var i = 0; i < indices.Length; i++)
        {
            if (!known.TryGetValue(corners[i], out var at))
            {
                known[corners[i]] = at = vertices.Count;
                vertices.Add(corners[i]);
            }
            indices[i] = at;
        }
        return new MeshData([.. vertices], indices);
    }

    public GpuMesh ToGpu() => new(Build());

    void TurnTriangles(int from)
    {
        for (var i = from; i + 2 < corners.Count; i += 3)
            (corners[i + 1], corners[i + 2]) = (corners[i + 2], corners[i + 1]);
    }

    static Vector3 Center(Vector3[] ring)
    {
        var sum = Vector3.Zero;
        foreach (var point in ring)
            sum += point;
        return sum / ring.Length;
    }
}
