using System.Numerics;

namespace Vantor.Engine.Graphics;

/// <summary>The render queues in their order. Opaque things are drawn front to back, transparent ones back to front.</summary>
public enum DrawQueue
{
    Solid,
    Sky,
    Water,
    Transparent,
    Overlay,
}

/// <summary>A render pass; as flags, the passes that a renderer takes part in.</summary>
[Flags]
public enum DrawPass
{
    Picture = 1,
    Reflection = 2,
    Shadow = 4,

    /// <summary>The picture of an eye under water.</summary>
    Below = 8,

    /// <summary>A picture of only what stands still, which may be a few frames old.</summary>
    Still = 16,
}

/// <summary>Something visible on a scene object.</summary>
public abstract class Renderer : Component
{
    static readonly List<Renderer> Running = [];

    static Renderer() => FreshStart.Add(Running.Clear);

    internal static List<Renderer> All => Running;

    public DrawQueue Queue { get; set; }

    /// <summary>The renderer's place within its queue; smaller is drawn earlier. Distance only decides between equals.</summary>
    public int Order { get; set; }

    public DrawPass Passes { get; set; } = DrawPass.Picture | DrawPass.Below | DrawPass.Reflection;

    /// <summary>
    /// Whether the renderer stays listed while its object is switched off. Scenery on the far side of the water's surface is
    /// switched off, but an eye just at the surface sees both sides.
    /// </summary>
    public bool StaysKnown { get; init; }

    /// <summary>Whether a camera saw it in the last frame. Always true in a stepped run, which draws few frames.</summary>
    public bool IsVisible
    {
        get => field || Clock.IsStepped;
        internal set;
    }

    /// <summary>The bounding sphere in world space.</summary>
    public abstract Sphere Bounds { get; }

    /// <summary>The triangles of its model; 0 for what has none of its own.</summary>
    public virtual int TriangleCount => 0;

    /// <summary>Whether the renderer gets an outline, which particles, ribbons and light do not.</summary>
    public virtual bool HasSilhouette => true;

    protected internal abstract void Draw(View view, DrawPass pass);

    bool isKnown;

    protected override void OnEnable()
    {
        // A model in a `ModelView` is no part of the world, and the world's cameras must not see it.
        if (Object.GetAbove<ISeparateWorld>() != null)
            return;
        if (!isKnown)
            Running.Add(this);
        isKnown = true;
    }

    protected override void OnDisable()
    {
        IsVisible = false;
        if (StaysKnown)
            return;
        Running.Remove(this);
        isKnown = false;
    }

    internal static void ForgetDestroyed() => Running.RemoveAll(static renderer => renderer.IsDestroyed);
}

/// <summary>A shader with its state and its own values for the shader's uniforms.</summary>
public sealed class Material(ShaderProgram shader, RenderState state)
{
    List<Value> values = [];

    /// <summary>The material's shader. Another one takes over the values that were set, by their names.</summary>
    public ShaderProgram Shader
    {
        get => shader;
        set => (values, shader) = (values.ConvertAll(known => known.For(value)), value);
    }

    public RenderState State { get; set; } = state;

    /// <summary>Sets a uniform for what is drawn with this material.</summary>
    public Material Set<T>(string uniform, T value)
        where T : unmanaged
    {
        foreach (var known in values)
            if (known is Value<T> same && same.Uniform.Name == uniform)
            {
                same.Content = value;
                return this;
            }
        values.Add(new Value<T>(shader.Uniform<T>(uniform)) { Content = value });
        return this;
    }

    /// <summary>What was set for a uniform.</summary>
    public T Get<T>(string uniform, T otherwise = default)
        where T : unmanaged
    {
        foreach (var known in values)
            if (known is Value<T> same && same.Uniform.Name == uniform)
                return same.Content;
        return otherwise;
    }

    public Material Set(string sampler, Texture texture)
    {
        foreach (var known in values)
            if (known is TextureValue && known.Name == sampler)
            {
                known.Boxed = texture;
                return this;
            }
        values.Add(new TextureValue(shader.Sampler(sampler), texture));
        return this;
    }

    /// <summary>Every uniform and texture that was set, for tools.</summary>
    public IEnumerable<(string Name, object Content)> Values => values.Select(static value => (value.Name, value.Boxed));

    /// <summary>Changes one of `Values` to another of its type.</summary>
    public void Replace(string name, object? content) =>
        values.First(value => value.Name == name).Boxed = content ?? throw new ArgumentNullException(nameof(content));

    /// <summary>
    /// Lit colours from the mesh, or unlit ones, with or without a texture. With a blending state alpha means see-through,
    /// otherwise it darkens folds; see solid.glsl.
    /// </summary>
    public static Material Plain(Texture? texture = null, bool lit = true, RenderState? state = null)
    {
        var thin = state is { Blend: not Blend.None };
        var known = Standard[(texture != null ? 1 : 0) + (lit ? 0 : 2) + (thin ? 4 : 0)];
        var material = new Material(known, state ?? RenderState.Solid).Set("tint", Vector4.One);
        return texture == null ? material : material.Set("picture", texture);
    }

    static readonly ShaderProgram[] Standard =
    [
        new("solid"),
        new("solid", "TEXTURED"),
        new("solid", "UNLIT"),
        new("solid", "TEXTURED", "UNLIT"),
        new("solid", "THIN"),
        new("solid", "THIN", "TEXTURED"),
        new("solid", "THIN", "UNLIT"),
        new("solid", "THIN", "TEXTURED", "UNLIT"),
    ];

    public void Apply()
    {
        Gpu.SetState(State);
        for (var i = 0; i < values.Count; i++)
            values[i].Apply();
    }

    abstract class Value
    {
        public abstract string Name { get; }
        public abstract object Boxed { get; set; }

        public abstract Value For(ShaderProgram other);
        public abstract void Apply();
    }

    sealed class Value<T>(Uniform<T> uniform) : Value
        where T : unmanaged
    {
        public Uniform<T> Uniform => uniform;
        public T Content;

        public override string Name => uniform.Name;
        public override object Boxed
        {
            get => Content;
            set => Content = (T)value;
        }

        public override Value For(ShaderProgram other) => new Value<T>(other.Uniform<T>(Name)) { Content = Content };

        public override void Apply() => uniform.Value = Content;
    }

    sealed class TextureValue(Sampler sampler, Texture texture) : Value
    {
        public override string Name => sampler.Name;
        public override object Boxed
        {
            get => texture;
            set => texture = (Texture)value;
        }

        public override Value For(ShaderProgram other) => new TextureValue(other.Sampler(Name), texture);

        public override void Apply() => sampler.Texture = texture;
    }
}

/// <summary>Shows a mesh at the object's place.</summary>
public class MeshRenderer(GpuMesh mesh, Material material) : Renderer
{
    public GpuMesh Mesh { get; set; } = mesh;
    public Material Material { get; set; } = material;

    public override Sphere Bounds => Mesh.Bounds.Transformed(Transform.ToWorld);
    public override int TriangleCount => Mesh.IndexCount / 3;

    protected internal override void Draw(View view, DrawPass pass)
    {
        Material.Apply();
        Gpu.Draw(Mesh, Material.Shader, Transform.ToWorld);
    }
}
