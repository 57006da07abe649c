using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Interface;
using static Vantor.Ui.BezierAction;

namespace Vantor.Ui;

/// <summary>
/// Everyday motions. Each returns an action that still has to be added to a runner or a group, and starts from what
/// the object shows when its turn comes.
/// </summary>
public static class MotionExtensions
{
    public static TweenAction MoveTo(this Transform transform, float duration, Vector3 finalPos, bool useLocal = false) =>
        Tween.Position(transform, duration, [default, finalPos], OffsetType.FirstPointUnknown, useLocal);

    public static TweenAction MoveBy(this Transform transform, float duration, Vector3 offset, bool useLocal = false) =>
        Tween.Position(transform, duration, [default, offset], OffsetType.Relative, useLocal);

    /// <summary>Moves the object. The position is counted from where its anchors or its row put it.</summary>
    public static TweenAction MoveTo(this Box element, float duration, Vector2 finalPos) =>
        Tween.Position(element, duration, [default, finalPos], OffsetType.FirstPointUnknown);

    public static TweenAction MoveBy(this Box element, float duration, Vector2 offset) =>
        Tween.Position(element, duration, [default, offset], OffsetType.Relative);

    public static TweenAction ResizeTo(this Box element, float duration, Vector2 finalSize) =>
        Tween.Size(element, duration, [default, finalSize], OffsetType.FirstPointUnknown);

    public static TweenAction ResizeBy(this Box element, float duration, Vector2 offset) =>
        Tween.Size(element, duration, [default, offset], OffsetType.Relative);

    public static TweenAction ScaleTo(this Transform transform, float duration, Vector3 finalScale) =>
        Tween.Scale(transform, duration, [default, finalScale], OffsetType.FirstPointUnknown);

    public static TweenAction ScaleTo(this Transform transform, float duration, float finalScale) =>
        Tween.Scale(transform, duration, [0, finalScale], OffsetType.FirstPointUnknown);

    public static TweenAction RotateTo(this Transform transform, float duration, Quaternion target, bool useLocal = false) =>
        Tween.Rotation(transform, duration, [Quaternion.Identity, target], OffsetType.FirstPointUnknown, useLocal);

    public static TweenAction RotateBy(this Transform transform, float duration, Quaternion amount, bool useLocal = false) =>
        Tween.Rotation(transform, duration, [Quaternion.Identity, amount], OffsetType.Relative, useLocal);

    /// <summary>Moves the object to the place, scale and rotation that the target has now.</summary>
    public static TweenAction AnimateTo(this Transform transform, float duration, Transform target) =>
        Tween.Pose(transform, duration, [transform, target], OffsetType.FirstPointUnknown);

    /// <summary>Counts from the number that the text shows to another one.</summary>
    public static TweenAction CountTo(this Text text, float duration, int end, string? format = null, string style = "") =>
        Tween.Number(text, duration, [0, end], format, style, OffsetType.FirstPointUnknown);

    public static TweenAction Count(this Text text, float duration, int start, int end, string? format = null, string style = "") =>
        Tween.Number(text, duration, [start, end], format, style);
}
