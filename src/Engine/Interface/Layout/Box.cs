using System.Numerics;

namespace Vantor.Engine.Interface;

/// <summary>Has a size of its own that a box can take on: a text, a picture, a row of things.</summary>
interface IContent
{
    /// <summary>The size it likes best when it may be so wide.</summary>
    Vector2 Measure(float maxWidth);

    /// <summary>Whether a crowded row may give it less width than it likes.</summary>
    bool CanShrink => false;
}

/// <summary>Puts the children of its object into their places.</summary>
interface IArranger
{
    void Arrange(Box box);
}

/// <summary>
/// The rectangle of an interface object, in units of a 1920 × 1080 screen, y upwards. Inside a row, column or grid the
/// parent places it; elsewhere, or once `At` is set, it hangs on its anchors. Without a width or height
/// of its own it is as large as what it holds.
/// </summary>
public sealed class Box(SceneObject owner)
{
    Vector2 anchorMin = new(.5f),
        anchorMax = new(.5f),
        pivot = new(.5f),
        position;
    float width = float.NaN,
        height = float.NaN;
    Vector2 size,
        reference;
    int measuredIn;
    float measuredFor;
    Vector2 measured;

    public SceneObject Object => owner;

    /// <summary>How far the pivot is from where the anchors, or the row it stands in, would put it.</summary>
    public Vector2 Position
    {
        get => position;
        set
        {
            position = value;
            owner.Transform.PlaceByLayout(reference + position);
        }
    }

    /// <summary>
    /// The size of the box on the screen. Setting it gives the box a size of its own;
    /// along a side that is stretched between two anchors, `SizeDelta` says how much larger than that it is.
    /// </summary>
    public Vector2 Size
    {
        get
        {
            FinishLayout();
            return size;
        }
        set => (Width, Height) = (value.X, value.Y);
    }

    public float Width
    {
        get => Size.X;
        set
        {
            width = value;
            NeedsLayout();
        }
    }
    public float Height
    {
        get => Size.Y;
        set
        {
            height = value;
            NeedsLayout();
        }
    }

    public Vector2 SizeDelta
    {
        get => new(float.IsNaN(width) ? 0 : width, float.IsNaN(height) ? 0 : height);
        set => (Width, Height) = (value.X, value.Y);
    }

    /// <summary>The size that was set; not a number (NaN) along a side that follows the content.</summary>
    public Vector2 OwnSize => new(width, height);

    /// <summary>The share it takes of the space that is left over in a row or column.</summary>
    public float Grow
    {
        get;
        set
        {
            field = value;
            NeedsLayout();
        }
    }

    /// <summary>Whether the row, column or grid around the box leaves its place alone.</summary>
    public bool IsFree
    {
        get;
        set
        {
            field = value;
            NeedsLayout();
        }
    }

    public Place At
    {
        set
        {
            // A side that the earlier anchors stretched follows its content again.
            width = anchorMin.X != anchorMax.X ? float.NaN : width;
            height = anchorMin.Y != anchorMax.Y ? float.NaN : height;
            anchorMin = value.AnchorMin;
            anchorMax = value.AnchorMax;
            pivot = value.Pivot;
            position = value.Offset;
            if (anchorMin.X != anchorMax.X)
                width = value.Stretch.X;
            if (anchorMin.Y != anchorMax.Y)
                height = value.Stretch.Y;
            IsFree = true;
        }
    }

    /// <summary>The rectangle counted from the pivot.</summary>
    public Area Area
    {
        get
        {
            FinishLayout();
            return AreaNow;
        }
    }

    internal Area AreaNow => new(-pivot.X * size.X, -pivot.Y * size.Y, size.X, size.Y);
    internal bool HasOwnWidth => !float.IsNaN(width);
    internal bool HasOwnHeight => !float.IsNaN(height);
    internal Canvas? Canvas { get; set; }

    /// <summary>Drawn and pressed in the order of its own canvas instead of in its parent's.</summary>
    internal bool IsLifted => Canvas is { IsDestroyed: false, Enabled: true };
    internal Vector2 SizeNow => size;

    /// <summary>The canvas that the box is drawn on, or null.</summary>
    public Canvas? FindCanvas()
    {
        for (var at = owner; at != null; at = at.Parent)
            if (at.BoxOrNull?.Canvas is { IsDestroyed: false } canvas)
                return canvas;
        return null;
    }

    /// <summary>The transform from the box's own space to window pixels, counted from the bottom left.</summary>
    public Matrix3x2 ToScreen
    {
        get
        {
            FinishLayout();
            if (Canvas is { IsDestroyed: false })
                return Canvas.ToScreen;
            return owner.Transform.InPlane * (owner.Parent?.BoxOrNull?.ToScreen ?? Matrix3x2.Identity);
        }
    }

    /// <summary>The middle of the box in the window, 0..1 from the bottom left.</summary>
    public Vector2 CenterInWindow => Vector2.Transform(Area.Center, ToScreen) / new Vector2(Window.Width, Window.Height);

    /// <summary>The size it takes when it may be so wide; what is stretched has no say in its width.</summary>
    internal Vector2 Measure(float maxWidth, bool stretched = false)
    {
        if (measuredIn == Canvas.LayoutPass && measuredFor == maxWidth)
            return measured;
        var content = HasOwnWidth && HasOwnHeight && !stretched ? default : MeasureContent(HasOwnWidth && !stretched ? width : maxWidth);
        measured = new Vector2(HasOwnWidth ? width : content.X, HasOwnHeight ? height : content.Y);
        (measuredIn, measuredFor) = (Canvas.LayoutPass, maxWidth);
        return measured;
    }

    Vector2 MeasureContent(float maxWidth)
    {
        var largest = Vector2.Zero;
        var components = owner.ComponentsInOrder;
        for (var i = 0; i < components.Count; i++)
            if (components[i] is IContent content)
                largest = Vector2.Max(largest, content.Measure(maxWidth));
        return largest;
    }

    /// <summary>Takes its place, with the pivot counted from the parent's pivot, and places what is inside.</summary>
    internal void PlaceAt(Vector2 newReference, Vector2 newSize)
    {
        reference = newReference;
        size = newSize;
        owner.Transform.PlaceByLayout(reference + position);
        ArrangeInside();
    }

    /// <summary>Puts the lower left corner there, counted from the parent's lower left corner.</summary>
    internal void PlaceCorner(Box parent, Vector2 corner, Vector2 newSize) =>
        PlaceAt(corner + pivot * newSize - parent.pivot * parent.size, newSize);

    internal void ArrangeInside()
    {
        var components = owner.ComponentsInOrder;
        for (var i = 0; i < components.Count; i++)
            if (components[i] is IArranger arranger)
            {
                if (components[i].Enabled)
                    arranger.Arrange(this);
                else
                    LeaveChildren();
                PlaceFreeChildren(onlyFree: true);
                return;
            }
        PlaceFreeChildren(onlyFree: false);
    }

    /// <summary>A row or grid that is switched off leaves everything where it is.</summary>
    void LeaveChildren()
    {
        foreach (var child in owner.Children)
            if (child is { Active: true, BoxOrNull: { IsFree: false } box })
                box.PlaceAt(box.reference, box.size);
    }

    internal bool CanShrink =>
        !HasOwnWidth && owner.ComponentsInOrder.Exists(static component => component is IContent { CanShrink: true });

    void PlaceFreeChildren(bool onlyFree)
    {
        var children = owner.Children;
        for (var i = 0; i < children.Count; i++)
            if (children[i] is { Active: true, BoxOrNull: { } child } && (child.IsFree || !onlyFree))
                child.HangOnAnchors(this);
    }

    void HangOnAnchors(Box parent)
    {
        var span = (anchorMax - anchorMin) * parent.size;
        var (wide, high) = (anchorMin.X != anchorMax.X, anchorMin.Y != anchorMax.Y);
        var spanWidth = span.X + (HasOwnWidth ? width : 0);
        var liked = wide && high ? default : Measure(wide ? spanWidth : float.PositiveInfinity, wide);
        var newSize = new Vector2(wide ? spanWidth : liked.X, high ? span.Y + (HasOwnHeight ? height : 0) : liked.Y);
        PlaceAt((anchorMin + (anchorMax - anchorMin) * pivot - parent.pivot) * parent.size, newSize);
    }

    float lastScale,
        settledScale;

    /// <summary>The scale that sprites and letters are drawn for. It follows when the box has kept its scale for a frame.</summary>
    internal float SettleScale(float scale)
    {
        if (scale == lastScale)
            settledScale = scale;
        else if (settledScale == 0)
            settledScale = Canvas.PixelsPerUnit;
        lastScale = scale;
        return settledScale;
    }

    internal void MovedTo(Vector2 localPosition)
    {
        FinishLayout();
        position = localPosition - reference;
    }

    internal void TakeFrom(Box other)
    {
        anchorMin = other.anchorMin;
        anchorMax = other.anchorMax;
        pivot = other.pivot;
        position = other.position;
        width = other.width;
        height = other.height;
        Grow = other.Grow;
        IsFree = other.IsFree;
    }

    /// <summary>Marks the layout as dirty.</summary>
    public void NeedsLayout() => FindCanvas()?.NeedsLayout();

    internal void ParentNeedsLayout() => owner.Parent?.BoxOrNull?.NeedsLayout();

    internal void FinishLayout()
    {
        if (Canvas.AnyNeedsLayout)
            FindCanvas()?.FinishLayout();
    }
}
