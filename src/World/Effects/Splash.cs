using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>
/// Water that something threw up by breaking the surface. Put it there at height 0; it is gone by itself.
/// Its water is painted as soft blobs into a picture of its own, where they flow together into ropes and sheets; the
/// picture then stands in the lake in two layers, one behind what leaps and one before it.
/// </summary>
public sealed class Splash : Renderer
{
    const int Ropes = 34,
        RopeParts = 36,
        Fingers = 40,
        FingerParts = 9,
        Drops = 300,
        Beads = 70,
        FoamCells = 8;
    const float Duration = 2.4f;

    /// <summary>The slowest pace of the water, whatever slow motion there is: it must rise with the fish, and fall before it.</summary>
    const float SlowestPace = .62f;

    /// <summary>Kinds of blobs, as the shader knows them.</summary>
    const float Rope = 0,
        Finger = 1,
        Drop = 2,
        Bead = 3;

    static readonly ShaderProgram BlobShader = new("splashblobs"),
        FoamShader = new("splashfoam"),
        WaterShader = new("splash");
    static readonly Uniform<Vector4> Thrown = BlobShader.Uniform<Vector4>("thrown"),
        Right = BlobShader.Uniform<Vector4>("right"),
        Up = BlobShader.Uniform<Vector4>("up"),
        Sides = BlobShader.Uniform<Vector4>("sides"),
        Spread = FoamShader.Uniform<Vector4>("spread"),
        Layer = WaterShader.Uniform<Vector4>("layer"),
        PlaneRight = WaterShader.Uniform<Vector4>("planeRight"),
        PlaneUp = WaterShader.Uniform<Vector4>("planeUp");
    static readonly Sampler Field = WaterShader.Sampler("field");

    /// <summary>Render targets that no splash uses now.</summary>
    static readonly Stack<RenderTarget> Free = [];
    static readonly List<Splash> Running = [];
    static GpuMesh? blobs,
        foam,
        plane;
    RenderTarget? picture;
    Vector3 right,
        up;
    Vector2? seenFrom;
    float time,
        seed;

    static Splash() =>
        FreshStart.Add(static () =>
        {
            Running.Clear();
            while (Free.TryPop(out var unused))
                unused.Dispose();
            blobs?.Dispose();
            foam?.Dispose();
            plane?.Dispose();
            (blobs, foam, plane) = (null, null, null);
        });

    /// <summary>The splash's radius in metres where it leaves the water.</summary>
    public float Radius { get; init; } = .4f;
    public float Height { get; init; } = 1.2f;

    /// <summary>
    /// The level direction to which most of the water is thrown. Its length, from 0 to 1, says how much of it; the rest goes to all
    /// sides.
    /// </summary>
    public Vector3 Way { get; set; }

    float Size => Transform.WorldScale.X;

    /// <summary>Half the width of the picture and its height, before scaling.</summary>
    Vector2 Extent => new(Height * 1.25f + Radius * 2, Height * 1.35f + Radius);

    public Splash()
    {
        Queue = DrawQueue.Transparent;
        Order = -1;
        Passes = DrawPass.Picture;
    }

    public override Sphere Bounds => new(Transform.Position, (Radius * 4 + Height * 1.5f) * Size);

    protected override void OnStart()
    {
        seed = GlobalRandom.NewSeed() % 1000 / 1000f;
        Transform.Rotation = Maths.Yaw(seed * 360);
        Object.Add(new SceneObject("Front", new SplashFront(this)));
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        Running.Add(this);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        Running.Remove(this);
        if (picture != null)
            Free.Push(picture);
        picture = null;
    }

    protected override void OnUpdate()
    {
        time += Clock.TimeScale > 0 ? Clock.DeltaTime * MathF.Max(1, SlowestPace / Clock.TimeScale) : 0;
        if (time > Duration)
            Object.Destroy();
    }

    /// <summary>Compiles the shaders and builds the meshes, so that the first splash does not make a frame late.</summary>
    internal static void Prepare()
    {
        BlobShader.Prepare();
        FoamShader.Prepare();
        WaterShader.Prepare();
        if (Free.Count == 0)
            Free.Push(MakePicture());
    }

    static RenderTarget MakePicture() => new(768, 512, hdr: true);

    /// <summary>Paints all splashes into their own pictures, before the world is drawn.</summary>
    internal static void PaintAll(View view)
    {
        foreach (var splash in Running)
            if (view.Sees(splash.Bounds))
                splash.Paint(view);
    }

    void Paint(View view)
    {
        if (picture == null && !Free.TryPop(out picture))
            picture = MakePicture();
        var toEye = Vector3.Normalize(view.Position - Transform.Position);
        right = Vector3.Normalize(Vector3.Cross(toEye, Vector3.UnitY));
        up = Vector3.Cross(right, toEye);
        if (up.Y < 0)
            up = -up;
        // The water before what leaps stays low; it must not change its mind when the eye moves on.
        seenFrom ??= Vector2.Normalize(new Vector2(toEye.X, toEye.Z) + new Vector2(0, -1e-4f));
        var extent = Extent;
        Sides.Value = new Vector4(Way.X, Way.Z, seenFrom.Value.X, seenFrom.Value.Y);
        Thrown.Value = new Vector4(time, MathF.Sqrt(2 * 7.5f * Height), Radius, seed);
        Right.Value = new Vector4(right, 1 / extent.X);
        Up.Value = new Vector4(up, 1 / extent.Y);
        Gpu.SetTarget(picture);
        Gpu.Clear(Vector4.Zero);
        Gpu.SetState(RenderState.Glow with { DepthTest = false });
        Gpu.Draw(blobs ??= BuildBlobs(), BlobShader, Matrix4x4.Identity);
    }

    protected override void Draw(View view, DrawPass pass)
    {
        Spread.Value = new Vector4(time, Radius, Height, seed);
        Gpu.SetState(RenderState.Glass);
        Gpu.Draw(foam ??= BuildFoam(), FoamShader, Transform.ToWorld);
        DrawLayer(front: false);
    }

    internal void DrawLayer(bool front)
    {
        if (picture == null)
            return;
        var extent = Extent * Size;
        Layer.Value = new Vector4(front ? 1 : 0, time, Radius * Size, seed);
        PlaneRight.Value = new Vector4(right * extent.X, 0);
        PlaneUp.Value = new Vector4(up * extent.Y, 0);
        Field.Texture = picture.Colour;
        Gpu.SetState(RenderState.Glass);
        Gpu.Draw(plane ??= BuildPlane(), WaterShader, Matrix4x4.CreateTranslation(Transform.Position));
    }

    static GpuMesh BuildPlane()
    {
        var corners = new Vertex[4];
        for (var i = 0; i < 4; i++)
            corners[i] = new Vertex(default, default, new Vector2(i % 2, i / 2), default, Rgba.White);
        return new GpuMesh(new MeshData(corners, [0, 2, 1, 1, 2, 3]));
    }

    /// <summary>Builds the mesh of the foam, which follows the waves.</summary>
    static GpuMesh BuildFoam()
    {
        var (corners, indices) = (new List<Vertex>(), new List<int>());
        for (var i = 0; i <= FoamCells; i++)
        for (var k = 0; k <= FoamCells; k++)
        {
            corners.Add(new Vertex(default, default, new Vector2(k, i) / FoamCells * 2 - Vector2.One, default, Rgba.White));
            var at = i * (FoamCells + 1) + k;
            if (i < FoamCells && k < FoamCells)
                indices.AddRange([at, at + FoamCells + 1, at + 1, at + 1, at + FoamCells + 1, at + FoamCells + 2]);
        }
        return new GpuMesh(new MeshData([.. corners], [.. indices]));
    }

    /// <summary>
    /// A blob's corners hold the direction of its rope as a share of the circle, the rope's random number and its own (position), its
    /// place in the rope, the rope's phase and its own delay (normal), the corner (uv), and its size and kind (extra). The shader makes
    /// another splash of them each time.
    /// </summary>
    static GpuMesh BuildBlobs()
    {
        var (corners, indices, random) = (new List<Vertex>(), new List<int>(), new Random(5));
        var ropes = new (float Around, float Key)[Ropes];
        for (var i = 0; i < Ropes; i++)
            AddRope(ropes[i] = ((i + .8f * Next()) / Ropes, Next()), RopeParts, Rope);
        // Short blobs, side by side, make the sheet of water between the ropes.
        for (var i = 0; i < Fingers; i++)
            AddRope(((i + .4f * Next()) / Fingers, Next()), FingerParts, Finger);
        // Most drops come off the ends of the ropes.
        for (var i = 0; i < Drops; i++)
            Add(ropes[i % Ropes], new Vector3(Next(), Next(), Next()), .20f + .9f * MathF.Pow(Next(), 4), Drop);
        for (var i = 0; i < Beads; i++)
            Add((Next(), Next()), new Vector3(Next(), Next(), Next()), .25f + .75f * MathF.Pow(Next(), 3), Bead);
        return new GpuMesh(new MeshData([.. corners], [.. indices]));

        float Next() => random.NextSingle();

        void AddRope((float Around, float Key) rope, int parts, float kind)
        {
            var phase = Next();
            for (var part = 0; part < parts; part++)
                Add(rope, new Vector3((part + .5f) / parts, phase, phase), 1, kind);
        }

        void Add((float Around, float Key) rope, Vector3 place, float size, float kind)
        {
            var (first, own) = (corners.Count, Next());
            for (var k = 0; k < 4; k++)
                corners.Add(
                    new Vertex(
                        new Vector3(rope.Around, rope.Key, own),
                        place,
                        new Vector2(k % 2 * 2 - 1, k / 2 * 2 - 1),
                        new Vector2(size, kind),
                        Rgba.White
                    )
                );
            indices.AddRange([first, first + 2, first + 1, first + 1, first + 2, first + 3]);
        }
    }
}

/// <summary>The part of a splash that stands before what leaps out of it.</summary>
sealed class SplashFront : Renderer
{
    readonly Splash splash;

    public SplashFront(Splash splash)
    {
        this.splash = splash;
        (Queue, Order, Passes) = (DrawQueue.Transparent, 1, DrawPass.Picture);
    }

    public override Sphere Bounds => splash.Bounds;

    protected override void Draw(View view, DrawPass pass) => splash.DrawLayer(front: true);
}

/// <summary>Has the splashes painted before the world is.</summary>
sealed class SplashPainter : CameraEffect
{
    bool isPrepared;

    public override int Order => -20;

    protected override void BeforePicture(View view)
    {
        if (!isPrepared)
            Splash.Prepare();
        isPrepared = true;
        Splash.PaintAll(view);
    }
}
