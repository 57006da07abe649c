using System.Numerics;
using Vantor.Engine.Interface.Painting;

namespace Vantor.Engine.Interface;

/// A widget that can be seen.
public abstract class Graphic : Widget
{
    /// Tints what is drawn; its opacity fades it.
    public virtual Colour Colour { get; set; } = Colour.White;

    /// Stops presses from reaching what lies behind. Pictures and texts let them through unless told otherwise.
    public bool TakesPointer { get; set; }

    /// Draws into the area, counted from the pivot, y upwards.
    protected abstract void Paint(Painter painter, Area area);

    internal void RunPaint(Painter painter, Area area) => Paint(painter, area);

    /// Whether a press at that point, counted from the pivot, is on the graphic.
    internal virtual bool IsHitAt(Vector2 point, Area area) => area.Contains(point);
}
