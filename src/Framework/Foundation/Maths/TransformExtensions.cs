using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Vantor.Util;

public static class TransformExtensions
{
    public static Vector3 GetRelativePosition(this Transform t, Transform relative) => t.Position - relative.Position;

    public static void SetRelativePosition(this Transform t, Transform relative, Vector3 position) =>
        t.Position = relative.Position + position;

    public static bool IsInCameraFrustum(this Transform t, Camera camera) => VectorUtilities.IsInCameraFrustum(t.Position, camera);

    /// <summary>Where the object is in the window, 0..1 from its bottom left.</summary>
    public static Vector2 NormalizedPointOnScreen(this Transform t, Camera camera)
    {
        var (point, part) = (camera.WorldToViewport(t.Position), camera.ViewportRect);
        return new Vector2(part.X + point.X * part.Z, part.Y + point.Y * part.W);
    }

    public static bool IsInFrustum(
        this Transform t,
        Vector3 frustumPosition,
        Quaternion frustumRotation,
        Vector3 frustumScale,
        float fov,
        float aspectRatio,
        float nearPlane,
        float farPlane
    ) => VectorUtilities.IsInFrustum(t.Position, frustumPosition, frustumRotation, frustumScale, fov, aspectRatio, nearPlane, farPlane);

    public static bool IsInFrustum(
        this Transform t,
        Transform frustumTransform,
        float fov,
        float aspectRatio,
        float nearPlane,
        float farPlane
    ) =>
        t.IsInFrustum(
            frustumTransform.Position,
            frustumTransform.Rotation,
            frustumTransform.LocalScale,
            fov,
            aspectRatio,
            nearPlane,
            farPlane
        );

    public static void CopyFrom(this Transform t, Transform other)
    {
        t.LocalScale = other.LocalScale;
        t.Rotation = other.Rotation;
        t.Position = other.Position;
    }

    /// <summary>Has a widget laid out, and so clipped, anew.</summary>
    public static void FixInClippingArea(this Box? rect) => rect?.NeedsLayout();

    /// <summary>Gives a widget the size, turn and place on the screen of another one. It keeps its parent.</summary>
    public static void CopyRectTransform(this Box? copyTo, Box? copyFrom)
    {
        if (copyTo == null || copyFrom == null)
        {
            // Logged before the assertion, so that the line goes with its crash report.
            if ((copyTo ?? copyFrom) is { } present)
                Log.CrashlyticsLog($"{(present == copyTo ? nameof(copyTo) : nameof(copyFrom))}: {present.Object.Name}");
            EngineLog.Assert(copyTo != null, "copyTo is missing");
            EngineLog.Assert(copyFrom != null, "copyFrom is missing");
            return;
        }
        copyTo.At = Place.Center();
        copyTo.Size = copyFrom.Size;
        copyTo.Object.Transform.Rotation = copyFrom.Object.Transform.Rotation;
        if (Matrix3x2.Invert(copyTo.Object.Parent?.Box.ToScreen ?? Matrix3x2.Identity, out var toParent))
            copyTo.Position +=
                Vector2.Transform(copyFrom.Area.Center, copyFrom.ToScreen * toParent)
                - Vector2.Transform(copyTo.Area.Center, copyTo.ToScreen * toParent);
    }

    /// <summary>Puts an object exactly where another one is, also in the order of its siblings.</summary>
    public static void Replace(this SceneObject t, SceneObject other, bool destroyOther)
    {
        t.SetParent(other.Parent, keepWorldPose: false);
        if (t.Scene == null)
            other.Scene?.Add(t);
        t.Transform.CopyFrom(other.Transform);
        t.SiblingIndex = other.SiblingIndex;
        // At once, or it would be drawn beside the new one until the frame ends.
        if (destroyOther)
            other.DestroyNow();
    }
}
