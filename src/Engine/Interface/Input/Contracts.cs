using System.Numerics;

namespace Vantor.Engine.Interface;

/// <summary>What the pointer does to one widget, in units of the interface.</summary>
public sealed class PointerAction
{
    /// <summary>The pointer's place in the window, counted from its middle, y upwards.</summary>
    public Vector2 Position { get; internal set; }
    public Vector2 Moved { get; internal set; }
    public Vector2 Began { get; internal set; }

    /// <summary>Units a second, of the last moments of a drag.</summary>
    public Vector2 Velocity { get; internal set; }

    /// <summary>Counted from the pivot of the widget.</summary>
    public Vector2 In(Widget widget) =>
        Matrix3x2.Invert(widget.Box.ToScreen, out var back) ? Vector2.Transform(PointerRouter.ToPixel(Position), back) : default;
}

/// <summary>
/// A component that can be pressed. The frontmost one under the pointer gets the press, or the nearest one that it stands in.
/// </summary>
public interface IPressable
{
    /// <summary>
    /// Called when the pointer is pressed on the object, and when it no longer is: let go, moved into a drag, or switched off
    /// meanwhile.
    /// </summary>
    void PressChanged(bool held, PointerAction pointer);

    /// <summary>Pressed and let go on it.</summary>
    void Clicked(PointerAction pointer);
}

/// <summary>Told when the pointer enters and leaves (hover).</summary>
public interface IHoverable
{
    void HoverChanged(bool over);
}

/// <summary>A component that can be dragged, or has things in it that can. A drag takes the press away from what was pressed.</summary>
public interface IDraggable
{
    /// <summary>Whether the component takes a drag in that direction. Otherwise the drag is left to what lies around it.</summary>
    bool WantsDrag(Vector2 direction) => true;

    /// <summary>Pixels that the pointer must move first, where that is more than `PointerRouter.DragThreshold`.</summary>
    int Threshold => 0;
    void DragBegan(PointerAction pointer);
    void Dragged(PointerAction pointer);
    void DragEnded(PointerAction pointer);
}

/// <summary>Turns with the mouse wheel.</summary>
public interface IWheelTaker
{
    /// <summary>Notches, upwards is positive. False leaves them to what lies around it.</summary>
    bool WheelTurned(float notches);
}

/// <summary>
/// A component that may answer the Escape key. The one in front is asked first; the first that says true is the only one that
/// acts.
/// </summary>
public interface ITakesEscape
{
    bool TakeEscape();
}
