using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>
/// Keeps a picture of sky, land and far trees while the eye rests, and the camera's pictures begin as copies of it. What moves there moves by
/// less than a pixel until it is painted anew. A software renderer would spend a third of every frame on it.
/// </summary>
sealed class KeptScenery(LakeTerrain terrain) : CameraEffect
{
    const int Interval = 8;

    /// <summary>Metres a second up to which the eye rests: what lies far enough away to be kept then stays within a third of a pixel.</summary>
    const float Drift = .03f;

    /// <summary>All that changes the picture at once.</summary>
    readonly record struct Sight(
        Vector3 Forward,
        Vector3 Up,
        float Lens,
        Vector4? Covered,
        Vector3 SunColour,
        Vector3 FogColour,
        float Flash,
        float PixelError,
        float DetailReach
    );

    RenderTarget? picture;
    Sight sight;
    Vector3 position;
    int changedInFrame,
        drawnInFrame;
    bool isAtRest;

    /// <summary>After the mirror has sent the lake's colours.</summary>
    public override int Order => -5;

    protected override RenderTarget? FindBeginning(View view)
    {
        var now = new Sight(
            view.Forward,
            view.Up,
            view.FieldOfView,
            WorldLayer.Covered,
            SceneLight.SunColour,
            SceneLight.FogColour,
            SceneLight.Flash,
            terrain.heightmapPixelError,
            QualitySettings.Current.DetailReach
        );
        if (now != sight || Vector3.Distance(view.Position, position) > Drift * Clock.UnscaledDeltaTime)
            (sight, changedInFrame) = (now, Clock.PictureCount);
        position = view.Position;
        isAtRest =
            Clock.PictureCount - changedInFrame >= Interval
            && view.Position.Y > 0
            && Gpu.IsSoftware
            && Gpu.Samples == 1
            && !WorldLayer.IsFine
            && !Clock.IsStepped;
        return isAtRest && drawnInFrame > changedInFrame && Clock.PictureCount - drawnInFrame <= Interval && WorldLayer.FitsPicture(picture)
            ? picture
            : null;
    }

    protected override void BeforePicture(View view)
    {
        if (!isAtRest || drawnInFrame > changedInFrame && !IsDue(drawnInFrame, Interval, turn: 3))
            return;
        drawnInFrame = Clock.PictureCount;
        WorldLayer.DrawStill(view, ref picture);
    }

    protected override void OnDestroy() => picture?.Dispose();
}
