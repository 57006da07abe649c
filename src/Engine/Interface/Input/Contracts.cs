using System.Numerics;

namespace Vantor.Engine.Interface;

/// What the pointer does to one widget, in units of the interface.
public sealed class PointerAction
{
    /// In the window, counted from its middle, y upwards.
    public Vector2 Position { get; internal set; }
    public Vector2 Moved { get; internal set; }
    public Vector2 Began { get; internal set; }

    /// Units a second, of the last moments of a drag.
    public Vector2 Velocity { get; internal set; }

    /// Counted from the pivot of the widget.
    public Vector2 In(Widget widget) =>
        Matrix3x2.Invert(widget.Box.ToScreen, out var back)
            ? Vector2.Transform(Position * Canvas.PixelsPerUnit + new Vector2(Window.Width, Window.Height) / 2, back)
            : default;
}

/// Can be pressed. The frontmost one under the pointer gets the press, or the nearest one that it stands in.
public interface IPressable
{
    /// Held down on it, or no more: let go, moved into a drag, or switched off meanwhile.
    void PressChanged(bool held, PointerAction pointer);

    /// Pressed and let go on it.
    void Clicked(PointerAction pointer);
}

/// Told when the pointer enters and leaves (hover).
public interface IHoverable
{
    void HoverChanged(bool over);
}

/// Can be dragged, or things in it can. A drag takes the press away from what was pressed.
public interface IDraggable
{
    /// False leaves a drag in that direction to what lies around it.
    bool WantsDrag(Vector2 direction) => true;

    /// Pixels that the pointer must move first, where that is more than `PointerRouter.DragThreshold`.
    int Threshold => 0;
    void DragBegan(PointerAction pointer);
    void Dragged(PointerAction pointer);
    void DragEnded(PointerAction pointer);
}

/// Turns with the mouse wheel.
public interface IWheelTaker
{
    /// Notches, upwards is positive. False leaves them to what lies around it.
    bool WheelTurned(float notches);
}

/// May answer the Escape key. The one in front is asked first; the first to say true is the only one that acts.
public interface ITakesEscape
{
    bool TakeEscape();
}
