using System.Numerics;

namespace Vantor.Engine.Graphics;

/// <summary>
/// Draws a glow around all objects with a `HighlightObject`: a mask of their silhouettes, a blur, and one composite.
/// A component of the camera, in the world or in a `ModelView`.
/// </summary>
public sealed class HighlightsPostEffect : CameraEffect
{
    public enum HighlightType
    {
        Glow,
        Solid,
    }

    public enum FillType
    {
        Fill,
        Outline,
    }

    /// <summary>What the picture's size is divided by for the mask.</summary>
    public enum RTResolution
    {
        Full = 1,
        Half = 2,
        Quarter = 4,
    }

    /// <summary>The tag of parts that get no outline.</summary>
    public const string NoHighlight = "NoHighlight";

    static readonly HashSet<Renderer> Highlighted = [],
        Occluders = [];
    static readonly Pass Across = new("ACROSS"),
        Down = new("DOWN"),
        Composite = new("COMPOSITE");

    readonly List<Renderer> drawn = [];
    RenderTarget? mask,
        halfBlurred,
        outline;

    static HighlightsPostEffect() =>
        FreshStart.Add(static () =>
        {
            Highlighted.Clear();
            Occluders.Clear();
        });

    public HighlightType SelectionType { get; set; }
    public FillType Fill { get; set; } = FillType.Outline;
    public RTResolution Resolution { get; set; } = RTResolution.Full;
    public Colour HighlightColor { get; set; } = new(1, 0, 0, .65f);

    /// <summary>How far the glow reaches, as a share of the picture's height.</summary>
    public float Width { get; set; } = .026f;

    /// <summary>The renderers that have a silhouette in the mask now, for all cameras.</summary>
    public static IEnumerable<Renderer> Silhouettes => Highlighted.Where(IsShown);

    public override int Order => 950;
    protected internal override bool ChangesPicture => Highlighted.Count > 0;

    /// <summary>A warm rim of light, for a model in a panel.</summary>
    public static HighlightsPostEffect ForPreview() => new() { Resolution = RTResolution.Half, HighlightColor = "#FFE07AF0" };

    public static void AddHighlightObject(SceneObject thing) =>
        Highlighted.UnionWith(thing.GetAllBelow<Renderer>().Where(static renderer => renderer.Object.Tag != NoHighlight));

    public static void RemoveHighlightObject(SceneObject thing) => Remove(Highlighted, thing);

    public static void AddOccluder(SceneObject thing) => Occluders.UnionWith(thing.GetAllBelow<Renderer>());

    public static void RemoveOccluder(SceneObject thing) => Remove(Occluders, thing);

    static void Remove(HashSet<Renderer> from, SceneObject thing)
    {
        from.ExceptWith(thing.GetAllBelow<Renderer>());
        from.RemoveWhere(static renderer => renderer.IsDestroyed);
    }

    static bool IsShown(Renderer renderer) => renderer is { IsRunning: true, HasSilhouette: true };

    protected internal override void ChangePicture(View view, RenderTarget picture)
    {
        var destination = Gpu.Target;
        picture.CopyToTarget();
        Collect(Highlighted, view, float.PositiveInfinity);
        if (drawn.Count == 0)
            return;
        var reach = new Vector2(Width * picture.Height / picture.Width, Width);
        var (part, distance) = Measure(view, reach);

        Gpu.SetTarget(Sized(ref mask, picture));
        Gpu.Clear(null);
        DrawSilhouettes(view);
        // The blur reads a little beyond what it writes.
        Gpu.SetScissor(part + new Vector4(-reach.X, -reach.Y, reach.X, reach.Y) * 2, Sized(ref halfBlurred, picture));
        var shape = new Vector4(
            MathF.Max(1, Width * mask!.Height),
            Fill == FillType.Outline ? 1 : 0,
            SelectionType == HighlightType.Solid ? 1 : 0,
            0
        );
        Across.Draw(mask.Depth, null, shape, RenderState.Screen);
        Gpu.SetScissor(null, mask);
        Collect(Occluders, view, distance);
        DrawSilhouettes(view);
        Gpu.SetScissor(part + new Vector4(-reach.X, -reach.Y, reach.X, reach.Y), Sized(ref outline, picture));
        Down.Draw(halfBlurred!.Colour, mask.Depth, shape, RenderState.Screen);

        Gpu.SetScissor(part, destination);
        Composite.Draw(outline!.Colour, picture.Colour, HighlightColor.ToVector(), RenderState.Screen with { Blend = Blend.Alpha });
        Gpu.SetScissor(null, destination);
    }

    /// <summary>Collects the highlighted renderers of this camera's own world that begin nearer than `within`.</summary>
    void Collect(HashSet<Renderer> renderers, View view, float within)
    {
        drawn.Clear();
        var world = Object.GetAbove<ISeparateWorld>();
        foreach (var renderer in renderers)
            if (
                IsShown(renderer)
                && renderer.Object.GetAbove<ISeparateWorld>() == world
                && renderer.Bounds is var ball
                && view.Sees(ball)
                && Vector3.Dot(ball.Center - view.Position, view.Forward) < within
            )
                drawn.Add(renderer);
    }

    /// <summary>
    /// The part of the picture that the glow can reach (left, bottom, right, top in 0..1), and the depth of the farthest middle.
    /// </summary>
    (Vector4 Part, float Distance) Measure(View view, Vector2 reach)
    {
        var (low, high, distance) = (Vector2.One, Vector2.Zero, 0f);
        foreach (var renderer in drawn)
        {
            var (center, radius) = renderer.Bounds;
            distance = MathF.Max(distance, Vector3.Dot(center - view.Position, view.Forward));
            foreach (var side in (ReadOnlySpan<float>)[-radius, radius])
            {
                var corner = Vector4.Transform(center + (view.Right + view.Up) * side - view.Forward * (radius / 4), view.ToClip);
                var at = corner.W > 0 ? new Vector2(corner.X, corner.Y) / corner.W / 2 + new Vector2(.5f) : new Vector2(side > 0 ? 1 : 0);
                (low, high) = (Vector2.Min(low, at), Vector2.Max(high, at));
            }
        }
        (low, high) = (low - reach, high + reach);
        return (new Vector4(low.X, low.Y, high.X, high.Y), distance);
    }

    /// <summary>Draws the silhouettes with the objects' own shaders, which bend and sway them, but into the depth buffer alone.</summary>
    void DrawSilhouettes(View view)
    {
        Gpu.OnlyDepth = true;
        WorldLayer.DrawAlone(view, drawn);
        Gpu.OnlyDepth = false;
    }

    RenderTarget Sized(ref RenderTarget? target, RenderTarget picture)
    {
        var (width, height) = (Math.Max(1, picture.Width / (int)Resolution), Math.Max(1, picture.Height / (int)Resolution));
        if (target != null && target.Width == width && target.Height == height)
            return target;
        target?.Dispose();
        return target = new RenderTarget(width, height);
    }

    protected override void OnDisable()
    {
        mask?.Dispose();
        halfBlurred?.Dispose();
        outline?.Dispose();
        (mask, halfBlurred, outline) = (null, null, null);
    }

    sealed class Pass
    {
        readonly ShaderProgram shader;
        readonly Sampler picture,
            occludeMap;
        readonly Uniform<Vector4> settings;

        public Pass(string define)
        {
            shader = new ShaderProgram("highlight", define);
            (picture, occludeMap, settings) = (
                shader.Sampler("picture"),
                shader.Sampler("occludeMap"),
                shader.Uniform<Vector4>("settings")
            );
        }

        public void Draw(Texture from, Texture? cover, Vector4 values, RenderState state)
        {
            (picture.Texture, occludeMap.Texture, settings.Value) = (from, cover, values);
            Gpu.SetState(state);
            Gpu.DrawScreen(shader);
        }
    }
}

/// <summary>Gives its object, with the parts that it has when this is enabled, the outline of `HighlightsPostEffect`.</summary>
public sealed class HighlightObject : Component
{
    protected override void OnEnable() => HighlightsPostEffect.AddHighlightObject(Object);

    protected override void OnDisable() => HighlightsPostEffect.RemoveHighlightObject(Object);
}

/// <summary>Lets its object hide the outline of what is behind it.</summary>
public sealed class HighlightOccluder : Component
{
    protected override void OnEnable() => HighlightsPostEffect.AddOccluder(Object);

    protected override void OnDisable() => HighlightsPostEffect.RemoveOccluder(Object);
}
