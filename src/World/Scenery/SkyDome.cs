using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>Shows the scene's sky, and the open water when the eye is in it, wherever the eye goes.</summary>
sealed class SkyDome : Renderer
{
    static readonly ShaderProgram Shader = new("sky");

    /// <summary>
    /// Degrees above the level of the eye down to which the sky is seen over the water, and down to which the water mirrors it. What lies
    /// lower is only in sight of an eye below the surface or high above it.
    /// </summary>
    const float Horizon = -1.2f,
        Mirrored = -8;

    /// <summary>The height of the eye, in metres, from which the water no longer reaches up to `Horizon`.</summary>
    const float High = 12;

    readonly GpuMesh sky = Build(Horizon, 90, 7),
        haze = Build(Mirrored, Horizon, 1),
        ground = Build(-90, Mirrored, 7);

    public SkyDome()
    {
        Queue = DrawQueue.Sky;
        Passes |= DrawPass.Still;
    }

    public override Sphere Bounds => new(Vector3.Zero, 1e4f);

    /// <summary>A sky for `RenderSettingsData.Skybox`.</summary>
    public static Material NewSky() => new(Shader, new RenderState(Blend.None, Cull.None, DepthWrite: false));

    /// <summary>The part of the ball between two heights, in degrees.</summary>
    static GpuMesh Build(float from, float to, int levels)
    {
        const float radius = 850;
        var mesh = new MeshBuilder();
        var rings = new Vector3[levels + 1][];
        for (var i = 0; i <= levels; i++)
        {
            var (sin, cos) = MathF.SinCos(float.Lerp(from, to, (float)i / levels) * Maths.ToRadians);
            rings[i] = MeshBuilder.Ring(new Vector3(0, sin * radius, 0), cos * radius, cos * radius, 24);
        }
        mesh.Loft(rings, static (_, _) => Vector3.One, caps: false);
        return mesh.ToGpu();
    }

    protected override void Draw(View view, DrawPass pass)
    {
        if (SceneLight.Sky is not { } material)
            return;
        material.Apply();
        Draw(sky);
        var isHigh = view.Position.Y > High;
        if (pass is DrawPass.Reflection or DrawPass.Below || isHigh)
            Draw(haze);
        if (pass == DrawPass.Below || isHigh)
            Draw(ground);

        void Draw(GpuMesh mesh) => Gpu.Draw(mesh, material.Shader, Matrix4x4.Identity);
    }

    protected override void OnDestroy()
    {
        sky.Dispose();
        haze.Dispose();
        ground.Dispose();
    }
}

/// <summary>Heaped clouds around the horizon that drift slowly, and a glow round the sun.</summary>
sealed class Clouds : OwnMeshRenderer
{
    static readonly ShaderProgram Shader = new("clouds");

    /// <summary>`heaps`: how many to each of two rows, and their size.</summary>
    public static Clouds Around(Vector2 heaps, int seed)
    {
        var mesh = new MeshBuilder();
        var random = new Random(6 + seed);
        for (var row = 0; row < 2; row++)
        for (var i = 0; i < (int)heaps.X; i++)
        {
            var bearing = MathF.Tau * (i + random.Between(-.28f, .28f) + row * .5f) / heaps.X;
            var size = (row == 0 ? random.Between(60, 90) : random.Between(110, 165)) * heaps.Y;
            var up = row == 0 ? random.Between(.07f, .11f) : random.Between(.22f, .36f);
            var far = row == 0 ? 760 : 640;
            var center = new Vector3(MathF.Sin(bearing) * far, up * far + size * .25f, MathF.Cos(bearing) * far);
            var picture = random.Next(3);
            Sprite(
                mesh,
                center,
                size * 1.35f,
                size * .45f,
                picture / 3f + .002f,
                (picture + 1) / 3f - .002f,
                row == 0 ? .75f : .95f,
                row == 0 ? .92f : .97f
            );
        }
        return new Clouds(mesh.ToGpu());
    }

    Clouds(GpuMesh mesh)
        : base(mesh, new Material(Shader, RenderState.Glass).Set("picture", LakeTextures.Clouds))
    {
        Queue = DrawQueue.Sky;
        Order = 1;
        Passes = DrawPass.Picture | DrawPass.Reflection | DrawPass.Still;
        StaysKnown = true;
    }

    public override Sphere Bounds => new(Vector3.Zero, 1e4f);

    static void Sprite(MeshBuilder mesh, Vector3 center, float width, float height, float bottom, float top, float near, float cover)
    {
        var right = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, center)) * width;
        var up = Vector3.Normalize(Vector3.Cross(center, right)) * height;
        var colour = new Rgba((byte)(near * 255), 255, 255, (byte)(cover * 255));
        var (a, b, c, d) = (Corner(-1, -1, 0, bottom), Corner(1, -1, 1, bottom), Corner(1, 1, 1, top), Corner(-1, 1, 0, top));
        mesh.Add(a, b, c);
        mesh.Add(a, c, d);

        Vertex Corner(float x, float y, float u, float v) =>
            new(center + right * x + up * y, Vector3.UnitY, new Vector2(u, v), default, colour);
    }

    protected override void Draw(View view, DrawPass pass)
    {
        // Hard torn edges would flicker between the ripples of the water that mirrors them.
        Material.Set("softness", pass == DrawPass.Reflection ? 3.2f : 0);
        Material.Apply();
        // The clouds go round with the wind, a turn in two hours.
        Gpu.Draw(
            Mesh,
            Shader,
            Matrix4x4.CreateRotationY((float)(Clock.TimePrecise * .00085))
                * Matrix4x4.CreateTranslation(view.Position.X, 0, view.Position.Z)
        );
    }
}
