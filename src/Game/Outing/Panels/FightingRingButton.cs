using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;

namespace Halvik;

/// <summary>
/// The invisible area in which a press takes hold of the ring. It covers most of the water around the ring, so that a mouse finds it
/// quickly.
/// </summary>
public sealed class FightingRingButton : Graphic, IPressable
{
    public FightingRingButton()
    {
        Name = "RingButton";
        At = Place.Bottom(0);
        Size = new(1400, 900);
        TakesPointer = true;
        Shown = false;
    }

    public bool Touched { get; private set; }
    public bool Touching => IsRunning && Touched;

    void IPressable.PressChanged(bool held, PointerAction pointer) => Touched = held;

    void IPressable.Clicked(PointerAction pointer) { }

    protected override void OnUpdate() => Touched &= Pointer.IsHeld;

    protected override void OnDisable() => Touched = false;

    protected override void Paint(Painter painter, Area area) { }
}
