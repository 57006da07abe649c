namespace Vantor.Engine.Interface;

/// Fades its object and everything in it as one, and can block input to them.
public sealed class Group : Widget
{
    public float Opacity { get; set; } = 1;

    /// Buttons and other controls inside can be used.
    public bool Interactable { get; set; } = true;

    /// Presses stop here instead of passing through to what lies behind.
    public bool TakesPointer { get; set; } = true;
}

/// Cuts off what lies outside its box. Rounded corners of the cut are not drawn smooth: lay a frame over them.
public sealed class Mask : Widget
{
    /// Shows so much more than the box, for shadows that reach over its sides.
    public Edges Reach { get; set; }

    internal Area Cut(Area area) =>
        new(area.Left - Reach.Left, area.Bottom - Reach.Bottom, area.Width + Reach.Across, area.Height + Reach.Along);
}
