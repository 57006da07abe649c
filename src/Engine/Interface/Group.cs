namespace Vantor.Engine.Interface;

/// <summary>Fades its object and everything in it as one, and can block input to them.</summary>
public sealed class Group : Widget
{
    public float Opacity { get; set; } = 1;

    /// <summary>Buttons and other controls inside can be used.</summary>
    public bool Interactable { get; set; } = true;

    /// <summary>Presses stop here instead of passing through to what lies behind.</summary>
    public bool TakesPointer { get; set; } = true;
}

/// <summary>Cuts off what lies outside its box. Rounded corners of the cut are not drawn smooth: lay a frame over them.</summary>
public sealed class Mask : Widget
{
    /// <summary>How far around the box things still show, for shadows that reach over its sides.</summary>
    public Edges Reach { get; set; }

    internal Area Cut(Area area) =>
        new(area.Left - Reach.Left, area.Bottom - Reach.Bottom, area.Width + Reach.Across, area.Height + Reach.Along);
}
