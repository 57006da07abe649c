using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>A check box that a button may depend on: that one can be pressed only while the box is checked.</summary>
public sealed class Checkbox : Toggle
{
    public Checkbox(string label, bool startValue = false, Button? contingentButton = null)
        : base(label, startValue, isOn => contingentButton?.Interactable = isOn) => contingentButton?.Interactable = startValue;

    public void ToggleCheckbox() => IsOn = !IsOn;
}
