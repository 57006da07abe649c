using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

/// <summary>
/// Keeps a picture of the sky and its clouds for a few frames while the eye does not turn. They are too far away for its steps to matter,
/// and drift by less than a pixel in the time. A software renderer would spend up to a sixth of every frame on them.
/// </summary>
sealed class KeptSky : CameraEffect
{
    const int Interval = 8;

    RenderTarget? target;
    (Vector3 Forward, Vector3 Up, float Lens) aim;
    int changedInFrame,
        drawnInFrame;

    /// <summary>What stands in for the sky in the picture that is being drawn, or null.</summary>
    public static Texture? Picture { get; private set; }

    /// <summary>After the mirror has sent the lake's colours.</summary>
    public override int Order => -5;

    protected override void BeforePicture(View view)
    {
        Picture = null;
        var now = (view.Forward, view.Up, view.FieldOfView);
        if (now != aim || SceneLight.Flash > 0)
            (aim, changedInFrame) = (now, Clock.FrameCount);
        var isAtRest = Clock.FrameCount - changedInFrame >= Interval;
        if (!isAtRest || view.Position.Y <= 0 || !Gpu.IsSoftware || WorldLayer.IsFine || Clock.IsStepped)
            return;
        if (drawnInFrame <= changedInFrame || IsDue(drawnInFrame, Interval, turn: 3) || !HasSize(target))
            Paint(view);
        Picture = target!.Colour;
    }

    static (int Width, int Height) Size => ((int)(Window.Width * WorldLayer.Resolution), (int)(Window.Height * WorldLayer.Resolution));

    static bool HasSize(RenderTarget? target) => target != null && (target.Width, target.Height) == Size;

    void Paint(View view)
    {
        if (!HasSize(target))
        {
            target?.Dispose();
            target = new RenderTarget(Size.Width, Size.Height, depth: false);
        }
        drawnInFrame = Clock.FrameCount;
        Gpu.SetTarget(target);
        WorldLayer.DrawWorld(view, DrawPass.Sky);
    }

    protected override void OnDisable() => Picture = null;

    protected override void OnDestroy() => target?.Dispose();
}
