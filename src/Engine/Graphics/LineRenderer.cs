using System.Numerics;

namespace Vantor.Engine.Graphics;

/// <summary>
/// A ribbon through points of the world that always faces the viewer, soft at its edges. One that is thinner than the
/// picture can show gets fainter instead.
/// </summary>
public sealed class LineRenderer : Renderer
{
    const int Across = 3;

    readonly Vector3[] points;
    Vertex[] corners = [];
    GpuMesh? mesh;

    /// <summary>The ribbon's width in metres at its first point.</summary>
    public float StartWidth { get; set; } = .01f;

    /// <summary>The ribbon's width in metres at its last point.</summary>
    public float EndWidth { get; set; } = .01f;
    public Colour StartColour { get; set; } = Colour.White;
    public Colour EndColour { get; set; } = Colour.White;
    public Material Material { get; set; } = Material.Plain(lit: false, state: RenderState.Glass);

    /// <summary>The least width that is drawn, in pixels; a thinner line gets fainter instead.</summary>
    public float LeastPixels { get; set; } = 1.4f;

    /// <summary>The largest width that is drawn, in pixels, for lines that may pass close to the eye.</summary>
    public float MostPixels { get; set; } = float.PositiveInfinity;

    /// <summary>Metres before the eye within which it fades away, so that it does not end in a stub at the lens.</summary>
    public float FadesWithin { get; set; }

    public LineRenderer(int mostPoints)
    {
        points = new Vector3[mostPoints];
        Queue = DrawQueue.Transparent;
        Passes = DrawPass.Picture | DrawPass.Below;
    }

    protected override void OnCreate()
    {
        corners = new Vertex[points.Length * Across];
        var indices = new List<int>();
        for (var i = 0; i < points.Length - 1; i++)
        for (var k = 0; k < Across - 1; k++)
        {
            var at = i * Across + k;
            indices.AddRange([at, at + Across, at + 1, at + 1, at + Across, at + Across + 1]);
        }
        mesh = new GpuMesh(new MeshData(corners, [.. indices]), changes: true);
    }

    public int Count { get; private set; }
    public ReadOnlySpan<Vector3> Points => points.AsSpan(0, Count);

    public void Set(ReadOnlySpan<Vector3> line)
    {
        Count = Math.Min(line.Length, points.Length);
        line[..Count].CopyTo(points);
    }

    public override bool HasSilhouette => false;

    public override Sphere Bounds
    {
        get
        {
            if (Count == 0)
                return default;
            var (low, high) = (points[0], points[0]);
            foreach (var point in Points)
                (low, high) = (Vector3.Min(low, point), Vector3.Max(high, point));
            return new Sphere((low + high) / 2, Vector3.Distance(low, high) / 2 + MathF.Max(StartWidth, EndWidth));
        }
    }

    protected internal override void Draw(View view, DrawPass pass)
    {
        if (Count < 2)
            return;
        var pixel = 2 * MathF.Tan(view.FieldOfView * Maths.ToRadians / 2) / Gpu.TargetHeight;
        for (var i = 0; i < Count; i++)
        {
            var along = points[Math.Min(i + 1, Count - 1)] - points[Math.Max(i - 1, 0)];
            var toEye = view.Position - points[i];
            var side = Vector3.Cross(along, toEye);
            side = side.LengthSquared() < 1e-12f ? view.Right : Vector3.Normalize(side);
            var share = i / (Count - 1f);
            var least = LeastPixels * pixel * toEye.Length();
            var width = MathF.Min(float.Lerp(StartWidth, EndWidth, share), least * (MostPixels / LeastPixels));
            // The soft edge lies outside the line's own width.
            var drawn = MathF.Max(width, least) + least * .5f;
            // A ribbon that runs past the eye would cover the picture.
            var ahead = Vector3.Dot(-toEye, view.Forward);
            var clear = FadesWithin > 0 ? Maths.InverseLerp(FadesWithin / 3, FadesWithin, ahead) : 1;
            var colour = Colour
                .Lerp(StartColour, EndColour, share)
                .Faded(clear * MathF.Min(1, width / least + .35f) * Maths.Clamp01(ahead / drawn / 4 - .5f));
            corners[i * Across] = Corner(-1, 0);
            corners[i * Across + 1] = Corner(0, 1);
            corners[i * Across + 2] = Corner(1, 0);

            Vertex Corner(float aside, float opacity) =>
                new(
                    points[i] + side * (aside * drawn / 2),
                    Vector3.UnitY,
                    new Vector2(share, aside),
                    default,
                    Rgba.From(colour.Faded(opacity).ToVector())
                );
        }
        mesh!.Rewrite(corners);
        mesh.DrawnIndices = (Count - 1) * (Across - 1) * 6;
        Material.Apply();
        Gpu.Draw(mesh, Material.Shader, Matrix4x4.Identity);
    }

    protected override void OnDestroy() => mesh?.Dispose();
}
