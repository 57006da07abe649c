using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;

namespace Halvik;

/// <summary>A golden frame round a widget, with a hand that taps it.</summary>
public sealed class TapMarker : Graphic
{
    const float TapsPerSecond = 1.1f;

    /// <summary>The widget that is framed. Without one the marker frames its own area.</summary>
    public Widget? Target { get; set; }
    public bool HasHand { get; init; } = true;

    /// <summary>The area of a widget on the screen, in the units of `space`.</summary>
    public static Area AreaOf(Widget widget, Box space)
    {
        Matrix3x2.Invert(space.ToScreen, out var fromScreen);
        var (area, into) = (widget.Box.Area, widget.Box.ToScreen * fromScreen);
        var (low, high) = (Vector2.Transform(new(area.Left, area.Bottom), into), Vector2.Transform(new(area.Right, area.Top), into));
        return Area.Around((low + high) / 2, Vector2.Abs(high - low));
    }

    protected override void Paint(Painter painter, Area area)
    {
        if (Target is { IsDestroyed: true })
            return;
        var framed = Target == null ? area : AreaOf(Target, Box);
        var raised = .5f + .5f * MathF.Sin(Clock.UnscaledTime * TapsPerSecond * MathF.Tau);
        painter.Ring(framed.Shrunk(-12 - 6 * raised), 32, 8, Palette.Gold);
        if (HasHand)
            TutorialFinger.PaintHand(painter, framed.Center + framed.Size * new Vector2(.3f, -.15f), raised, 1);
    }
}
