using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>Keeps a control looking as if the pointer were on it, or pressing it.</summary>
sealed class Posed(bool isPressed = false) : Component
{
    static readonly PointerAction Nowhere = new();

    protected override void OnUpdate()
    {
        var control = Get<Control>()!;
        ((IHoverable)control).HoverChanged(true);
        if (isPressed && !control.IsPressed)
            ((IPressable)control).PressChanged(true, Nowhere);
    }
}

/// <summary>The states that a control can be in, side by side.</summary>
static class States
{
    public static readonly string[] All = ["Normal", "Pointed at", "Pressed", "Disabled"];

    public static IEnumerable<Control> Of(Func<Control> make, bool canBePressed = true)
    {
        yield return make();
        yield return Pose(make(), false);
        if (canBePressed)
            yield return Pose(make(), true);
        var disabled = make();
        disabled.Interactable = false;
        yield return disabled;
    }

    static Control Pose(Control control, bool isPressed)
    {
        control.Components.Add(new Posed(isPressed));
        return control;
    }
}
