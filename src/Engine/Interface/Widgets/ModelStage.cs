/*
 * Renders the model of a ModelView into an off-screen picture that can be shown as a sprite. While
 * enabled it is a frame layer: Prepare aims the camera, collects the renderers, draws them into
 * the first target, runs the camera's effects and puts the result into Picture. Fit measures a
 * model, moves its middle onto the pivot and sets the radius from which Aim takes the camera's
 * distance. Fit and Prepare share the list of renderers, and both clear it before they call
 * Collect.
 */
using System.Numerics;
using Vantor.Engine.Graphics;

namespace Vantor.Engine.Interface;

/// <summary>
/// The little world of a `ModelView`: a root object with a pivot, a camera and the render target. It is drawn before the interface.
/// </summary>
sealed class ModelStage : Component, ISeparateWorld, IFrameLayer
{
    const float FieldOfView = 30;
    const int LargestSide = 4096;

    readonly ModelView owner;
    readonly View view = new();
    /// <summary>
    /// Two, because an effect reads one while it writes the other. The sprites go by the same
    /// index.
    /// </summary>
    readonly RenderTarget?[] targets = new RenderTarget?[2];
    readonly Sprite?[] sprites = new Sprite?[2];
    readonly List<Renderer> renderers = [];
    /// <summary>
    /// Of the ball around the model, as Fit last found it.
    /// </summary>
    float radius = 1;

    public ModelStage(ModelView owner)
    {
        this.owner = owner;
        _ = new SceneObject("ModelStage", this) { Pivot, new SceneObject("RenderCamera", Camera) };
    }

    public SceneObject Pivot { get; } = new("Pivot");

    /// <summary>The stage's camera. It is switched off, so that it never counts among the world's cameras.</summary>
    public Camera Camera { get; } = new() { Enabled = false, FieldOfView = FieldOfView };

    /// <summary>The picture of the model; null until the first frame is drawn.</summary>
    public Sprite? Picture { get; private set; }

    int IFrameLayer.Order => FrameLayers.Interface - 1;

    protected override void OnEnable() => FrameLayers.Add(this);

    protected override void OnDisable()
    {
        FrameLayers.Remove(this);
        // Its sprite shows a target that is disposed below. Target makes new ones when Prepare
        // next asks.
        Picture = null;
        for (var i = 0; i < targets.Length; i++)
        {
            targets[i]?.Dispose();
            targets[i] = null;
        }
    }

    public void Fit(SceneObject model)
    {
        renderers.Clear();
        Collect(model);
        // Renderers without any extent would distort the middle. If none has any, radius and
        // position stay as they were.
        var balls = renderers.Select(static renderer => renderer.Bounds).Where(static ball => ball.Radius > 0).ToArray();
        if (balls.Length == 0)
            return;
        var low = balls.Select(static ball => ball.Center - new Vector3(ball.Radius)).Aggregate(Vector3.Min);
        var high = balls.Select(static ball => ball.Center + new Vector3(ball.Radius)).Aggregate(Vector3.Max);
        var middle = (low + high) / 2;
        // Two balls of radius 1 at x = 0 and x = 4 reach from -1 to 5, so the middle is 2 and the
        // radius 2 + 1 = 3.
        radius = balls.Max(ball => Vector3.Distance(ball.Center, middle) + ball.Radius);
        model.Transform.Position += Pivot.Transform.Position - middle;
    }

    /// <summary>Collects the renderers below an object in the order in which they are drawn.</summary>
    void Collect(SceneObject thing)
    {
        // Leaves out everything below it as well.
        if (!thing.Active)
            return;
        var components = thing.ComponentsInOrder;
        for (var i = 0; i < components.Count; i++)
            if (components[i] is Renderer { Enabled: true } renderer)
            {
                var at = renderers.Count;
                // Sorts while inserting. Renderers of equal rank do not pass each other, so they
                // keep the order of the tree.
                while (at > 0 && IsDrawnAfter(renderers[at - 1], renderer))
                    at--;
                renderers.Insert(at, renderer);
            }
        for (var i = 0; i < thing.Children.Count; i++)
            Collect(thing.Children[i]);

        static bool IsDrawnAfter(Renderer one, Renderer other) =>
            one.Queue != other.Queue ? one.Queue > other.Queue : one.Order > other.Order;
    }

    void IFrameLayer.Prepare()
    {
        var pixels = Vector2.Min(owner.Size * Canvas.PixelsPerUnit, new Vector2(LargestSide));
        var (width, height) = ((int)MathF.Round(pixels.X), (int)MathF.Round(pixels.Y));
        // Without a model or a whole pixel there is nothing to draw, and Picture stays as it was.
        if (owner.Model == null || width < 1 || height < 1)
            return;
        Aim((float)width / height);
        // Collected anew, since objects and renderers may have been switched on or off since the
        // last frame.
        renderers.Clear();
        Collect(Object);
        Gpu.Begin();
        try
        {
            SceneLight.SendStudio(owner.TowardsLight);
            Gpu.SetTarget(Target(0, width, height));
            Gpu.Clear(Vector4.Zero);
            WorldLayer.DrawAlone(view, renderers);
            Picture = sprites[ApplyEffects(width, height)];
        }
        finally
        {
            // Also reached after an exception, so that Begin is matched by its End.
            Gpu.End();
        }
    }

    void Aim(float aspect)
    {
        // In a picture narrower than high, the width limits the angle. A greater zoom widens the
        // angle and so brings the camera closer.
        var halfAngle = MathF.Atan(MathF.Tan(FieldOfView * Maths.ToRadians / 2) * MathF.Min(1, aspect) * owner.Zoom);
        // The sine makes the edge of the view touch the ball. A square picture at zoom 1 gives
        // radius / sin 15° = 3.86 radii; one half as wide as high gives about 7.5.
        var distance = radius / MathF.Sin(halfAngle);
        Camera.Transform.LocalPosition = new Vector3(0, 0, -distance);
        (Camera.Aspect, Camera.Near, Camera.Far) = (aspect, distance / 20, distance + radius * 4);
        // Comes last, because the view is set from the camera as it stands now.
        view.Set(Camera);
    }

    /// <summary>Runs the camera's effects and returns the index of the target that holds the finished picture.</summary>
    int ApplyEffects(int width, int height)
    {
        var finished = 0;
        var components = Camera.Object.ComponentsInOrder;
        for (var i = 0; i < components.Count; i++)
            if (components[i] is CameraEffect { IsRunning: true, ChangesPicture: true } effect)
            {
                Gpu.SetTarget(Target(1 - finished, width, height));
                Gpu.Clear(Vector4.Zero);
                effect.ChangePicture(view, targets[finished]!);
                // After one effect the picture is in target 1, after two in target 0 again.
                finished = 1 - finished;
            }
        return finished;
    }

    RenderTarget Target(int index, int width, int height)
    {
        if (targets[index] is { } known && known.Width == width && known.Height == height)
            return known;
        targets[index]?.Dispose();
        // The model itself is drawn into target 0, which therefore gets several samples for smooth
        // edges.
        var made = targets[index] = new RenderTarget(width, height, samples: index == 0 ? 4 : 1);
        // The sprite shows this target's texture, so the two have to be replaced together.
        sprites[index] = Sprite.Of(Name, made.Colour);
        return made;
    }
}
