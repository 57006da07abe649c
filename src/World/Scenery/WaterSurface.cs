using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>The water: a net of triangles that travels with the eye, fine near it and wide far out.</summary>
public sealed class WaterSurface : MeshRenderer
{
    const int Sectors = 16,
        PerSector = 9;

    static readonly ShaderProgram[] ForGpu = MakeShaders(),
        ForSoftware = MakeShaders("SOFTWARE");

    /// <summary>What a hole has been drawn with once. The first splash would have to wait for the compiler.</summary>
    static readonly HashSet<(ShaderProgram, ShaderKeywords)> Rehearsed = [];

    /// <summary>The net, which all waters share.</summary>
    static readonly Lazy<GpuMesh[]> Net = new(static () => [.. Enumerable.Range(0, Sectors).Select(BuildSector)]);

    readonly float[] bearings = new float[Sectors];

    public WaterSurface()
        : base(Net.Value[0], new Material(FindShader(isCoarse: false, hasHole: false), new RenderState(Blend.Alpha)))
    {
        Queue = DrawQueue.Water;
        Passes = DrawPass.Picture | DrawPass.Below;
        for (var i = 0; i < Sectors; i++)
            bearings[i] = (i + .5f) * MathF.Tau / Sectors;
    }

    /// <summary>The width of the reflection in pixels. It follows the window and the quality level until it is set.</summary>
    public int textureSize
    {
        get =>
            field > 0 ? field
            : WorldLayer.IsFine ? Window.Width
            : Window.Width / 2;
        set;
    }

    /// <summary>Frames from one reflection to the next when time is short: the blurrier it is, the less one sees it lag.</summary>
    public int FramesPerReflection =>
        textureSize > 320 ? 2
        : IsCoarse ? 4
        : 3;

    /// <summary>Whether the reflection is so small that the finest ripples can be left out as well.</summary>
    bool IsCoarse => textureSize <= 160;

    /// <summary>Whether the square that a splash moves is left out. Looking for it at every pixel takes time.</summary>
    public bool HasHole { get; set; }

    public override Sphere Bounds => new(Vector3.Zero, 1e4f);

    static ShaderProgram[] MakeShaders(params string[] defines) =>
        [
            new("water", defines),
            new("water", [.. defines, "COARSE"]),
            new("water", [.. defines, "HOLE"]),
            new("water", [.. defines, "COARSE", "HOLE"]),
        ];

    static ShaderProgram FindShader(bool isCoarse, bool hasHole) =>
        (Gpu.IsSoftware ? ForSoftware : ForGpu)[(isCoarse ? 1 : 0) + (hasHole ? 2 : 0)];

    /// <summary>Builds the net; for a thread that has the time.</summary>
    public static void Prepare() => _ = Net.Value;

    /// <summary>
    /// How far away each ring is, in metres. Farther rings would lie ever closer together in the picture, and a software renderer paints the
    /// pixels along an edge twice.
    /// </summary>
    static List<float> FindRings()
    {
        const float usual = 1.1345f,
            sparse = 1.5f,
            row = .005f;
        var rings = new List<float> { 0, .55f };
        while (rings[^1] < 942)
            rings.Add(rings[^1] * Math.Clamp(1 / MathF.Max(1 - rings[^1] * row, .1f), usual, sparse));
        return rings;
    }

    static GpuMesh BuildSector(int sector)
    {
        var rings = FindRings();
        var mesh = new MeshBuilder();
        for (var j = 0; j < PerSector; j++)
        {
            var (a, b) = (
                (sector + j / (float)PerSector) * MathF.Tau / Sectors,
                (sector + (j + 1) / (float)PerSector) * MathF.Tau / Sectors
            );
            mesh.Triangle(Point(a, 0), Point(a, 1), Point(b, 1), Vector3.One);
            for (var i = 1; i + 1 < rings.Count; i++)
                mesh.Quad(Point(a, i), Point(a, i + 1), Point(b, i + 1), Point(b, i), Vector3.One);
        }
        return mesh.ToGpu();

        Vector3 Point(float angle, int ring) => new Vector3(MathF.Sin(angle), 0, MathF.Cos(angle)) * rings[ring];
    }

    /// <summary>Sets the water's material for a view; from below only the underside is drawn.</summary>
    internal static void Apply(Material water, View view)
    {
        water.Apply();
        if (view.Position.Y < 0)
            Gpu.SetState(new RenderState(Blend.None, Cull.Front));
    }

    protected override void Draw(View view, DrawPass pass)
    {
        Apply(Material, view);
        var toWorld = Matrix4x4.CreateTranslation(view.Position.X, 0, view.Position.Z);
        // The picture's corners near the viewer's feet reach farthest around.
        var tangent = MathF.Tan(view.FieldOfView * Maths.ToRadians / 2);
        var down = MathF.Abs(view.Forward.Y);
        var ahead = MathF.Atan2(view.Forward.X, view.Forward.Z);
        var cornerAhead = MathF.Sqrt(1 - down * down) - down * tangent;
        var half = cornerAhead < .1f ? MathF.Tau : MathF.Atan(tangent * Window.Aspect / cornerAhead) + MathF.PI / Sectors + .03f;
        var shader = FindShader(IsCoarse, HasHole);
        for (var i = 0; i < Sectors; i++)
            if (MathF.Abs(MathF.IEEERemainder(bearings[i] - ahead, MathF.Tau)) < half)
                Gpu.Draw(Net.Value[i], shader, toWorld);
        Rehearse(FindShader(IsCoarse, hasHole: true));
    }

    static void Rehearse(ShaderProgram holed)
    {
        // Without any size nothing is seen of it.
        if (Rehearsed.Add((holed, ShaderProgram.Keywords)))
            Gpu.Draw(Net.Value[0], holed, default(Matrix4x4));
    }
}

/// <summary>A piece of water with a shape of its own.</summary>
sealed class WaterPatch(GpuMesh mesh, Material water) : OwnMeshRenderer(mesh, water)
{
    protected override void Draw(View view, DrawPass pass)
    {
        WaterSurface.Apply(Material, view);
        Gpu.Draw(Mesh, Material.Shader, Transform.ToWorld);
    }
}

/// <summary>
/// Keeps the lake out of a boat: it fills the hull's opening with distance but no colour. What is drawn after the water is hidden below it,
/// such as a fish that somebody aboard holds, so it comes down by `spare` metres where the boat lies still.
/// </summary>
sealed class HullLid(GpuMesh lid, float spare)
    : OwnMeshRenderer(
        lid,
        new Material(Vantor.Engine.Graphics.Material.Plain().Shader, new RenderState(Blend.None, Cull.None, ColourWrite: false))
    )
{
    public static HullLid Over(Vector3[] rim, float spare)
    {
        var mesh = new MeshBuilder();
        for (var i = 0; i + 1 < rim.Length; i++)
            mesh.Quad(rim[i], rim[i] with { X = -rim[i].X }, rim[i + 1] with { X = -rim[i + 1].X }, rim[i + 1], Vector3.One);
        return new HullLid(mesh.ToGpu(), spare)
        {
            Queue = DrawQueue.Water,
            Order = -1,
            Passes = DrawPass.Picture,
        };
    }

    protected override void Draw(View view, DrawPass pass)
    {
        Material.Apply();
        var lower = Get<RidesWaves>() is { LiesStill: true } ? spare : 0;
        Gpu.Draw(Mesh, Material.Shader, Matrix4x4.CreateTranslation(0, -lower, 0) * Transform.ToWorld);
    }
}
