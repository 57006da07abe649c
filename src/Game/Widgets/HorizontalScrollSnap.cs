using System.Collections;
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>Lets a scroll view come to rest on whole pages. A quick swipe turns to the next one.</summary>
public sealed class HorizontalScrollSnap : Component
{
    public enum SnapDirection
    {
        Horizontal,
        Vertical,
    }

    Routine? snapper;

    /// <summary>The scroll view; unless it is set, the one on the same object.</summary>
    public ScrollView? ScrollRect { get; set; }
    public SnapDirection Direction { get; set; }
    public Curve Curve { get; set; } = Curve.Linear(0, 0, 1, 1);

    /// <summary>How fast the view comes to rest, in whole lengths of the content a second.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>The speed from which a swipe turns the page, in units a second.</summary>
    public float MinSwipeToNextPageSpeed { get; set; } = 200;

    protected override void OnCreate()
    {
        ScrollRect ??= Get<ScrollView>() ?? throw new InvalidOperationException("Scroll Rect can not be null");
        ScrollRect.Grabbed += OnBeginDrag;
        ScrollRect.LetGo += OnEndDrag;
    }

    public void OnBeginDrag() => snapper?.Stop();

    public void OnEndDrag()
    {
        snapper?.Stop();
        snapper = StartRoutine(Snap(ScrollRect!));
    }

    IEnumerator Snap(ScrollView view)
    {
        var pages = (int)MathF.Round(view.Content.Size.X / view.Size.X);
        var swipe = view.Velocity.X;
        if (pages < 2)
            yield break;
        var step = 1f / (pages - 1);
        var start = Direction == SnapDirection.Vertical ? view.Position.Y : view.Position.X;
        var target =
            (int)MathF.Round(start / step)
            + (
                swipe > MinSwipeToNextPageSpeed ? -1
                : swipe < -MinSwipeToNextPageSpeed ? 1
                : 0
            );
        if (target < 0 || target >= pages)
            yield break;
        view.Velocity = default;
        var end = step * target;
        var duration = MathF.Max(1e-3f, MathF.Abs(end - start) / Speed);
        for (var t = 0f; t < 1; )
        {
            t = MathF.Min(1, t + Clock.UnscaledDeltaTime / duration);
            var now = start + (end - start) * Curve.Evaluate(t);
            view.Position = Direction == SnapDirection.Vertical ? new Vector2(view.Position.X, now) : new Vector2(now, view.Position.Y);
            yield return null;
        }
    }
}
