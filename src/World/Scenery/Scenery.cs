using System.Numerics;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>Materials for land and things of the landscape.</summary>
static class Scenery
{
    static readonly ShaderProgram Things = new("scenery"),
        Ground = new("scenery", "GROUND"),
        Rock = new("scenery", "WALL"),
        Bed = new("scenery", "CAUSTICS", "BED"),
        ThingsMirrored = new("scenery", "MIRRORED");

    /// <summary>The renderer of a mesh that takes its colours from its vertices.</summary>
    public static SceneryRenderer Of(MeshData mesh) => new(new GpuMesh(mesh), Things, ThingsMirrored);

    /// <summary>The renderer of meadows and beaches, with a fine grain.</summary>
    public static SceneryRenderer Land(MeshData mesh) => new(new GpuMesh(mesh), Ground, ThingsMirrored, Things);

    /// <summary>The renderer of cliffs, with layered stone.</summary>
    public static SceneryRenderer Cliff(MeshData mesh) => new(new GpuMesh(mesh), Rock, ThingsMirrored) { Picture = LakeTextures.Strata };

    /// <summary>The renderer of the lake's floor.</summary>
    public static SceneryRenderer Floor(MeshData mesh) => new(new GpuMesh(mesh), Bed, null, Things);
}

/// <summary>A piece of landscape. In the water's mirror, and far off, it is drawn with a cheaper material.</summary>
sealed class SceneryRenderer : Renderer
{
    readonly GpuMesh mesh;
    readonly ShaderProgram shader;
    readonly ShaderProgram? mirrored,
        plain;
    readonly Sampler? sampler;

    public SceneryRenderer(GpuMesh mesh, ShaderProgram shader, ShaderProgram? mirrored, ShaderProgram? plain = null)
    {
        this.mesh = mesh;
        this.shader = shader;
        this.mirrored = mirrored;
        this.plain = plain;
        sampler = shader.Sampler("picture");
        StaysKnown = true;
        Passes = DrawPass.Picture | DrawPass.Reflection;
    }

    public Texture? Picture { get; init; }

    /// <summary>Metres from which the `plain` material is used.</summary>
    public float PlainFrom { get; set; } = float.PositiveInfinity;

    /// <summary>Metres beyond which the water doesn't mirror it.</summary>
    public float MirroredUpTo { get; set; } = float.PositiveInfinity;

    public override Sphere Bounds => mesh.Bounds.Transformed(Transform.ToWorld);
    public override int TriangleCount => mesh.IndexCount / 3;

    protected override void OnCreate()
    {
        if (mirrored == null)
            Passes &= ~DrawPass.Reflection;
    }

    protected override void Draw(View view, DrawPass pass)
    {
        var distance = Vector3.Distance(Bounds.Center, view.Position) - Bounds.Radius;
        if (pass == DrawPass.Reflection && distance > MirroredUpTo)
            return;
        Gpu.SetState(RenderState.Solid with { Clips = pass == DrawPass.Reflection });
        if (sampler != null && Picture != null)
            sampler.Texture = Picture;
        var isFar = plain != null && distance > PlainFrom;
        Gpu.Draw(
            mesh,
            pass == DrawPass.Reflection && mirrored != null ? mirrored
                : isFar ? plain!
                : shader,
            Transform.ToWorld
        );
    }

    protected override void OnDestroy() => mesh.Dispose();
}
