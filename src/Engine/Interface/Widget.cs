using System.Collections;
using System.Numerics;

namespace Vantor.Engine.Interface;

/// <summary>
/// Part of a screen. Written alone in a tree, a widget gets a scene object of its own; several may share one.
/// <code>
/// new Row(24) { new Picture(Icons.Clock), new Text("6:42") }
/// new Card { Width = 980, At = Place.Center(), Children = { new Heading("Row back to shore?"), … } }
/// </code>
/// </summary>
public abstract class Widget : Component, IEnumerable<SceneObject>
{
    public Box Box => Object.Box;

    /// <summary>The name that scripts and `Find` know it by.</summary>
    public new string Name
    {
        get => base.Name;
        set => Object.Name = value;
    }

    /// <summary>Anchors the widget in its parent instead of letting the parent's layout place it.</summary>
    public Place At
    {
        set => Box.At = value;
    }
    public Vector2 Size
    {
        get => Box.Size;
        set => Box.Size = value;
    }
    public float Width
    {
        get => Box.Width;
        set => Box.Width = value;
    }
    public float Height
    {
        get => Box.Height;
        set => Box.Height = value;
    }
    public float Grow
    {
        get => Box.Grow;
        set => Box.Grow = value;
    }

    /// <summary>Shown, with everything in it.</summary>
    public bool Shown
    {
        get => Object.Active;
        set => Object.Active = value;
    }

    /// <summary>Degrees, counter-clockwise.</summary>
    public float Tilt
    {
        set => Transform.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, value * Maths.ToRadians);
    }
    public float Scale
    {
        get => Transform.LocalScale.X;
        set => Transform.LocalScale = new Vector3(value, value, 1);
    }

    public virtual WidgetList Children => new(Object);

    /// <summary>More components on the same object.</summary>
    public SceneObject.ComponentList Components => Object.Components;

    /// <summary>
    /// Has the layout done anew, after a setter has changed the size that the widget wants. The widget may not have an object
    /// yet.
    /// </summary>
    private protected void Relayout()
    {
        if (HasObject)
            Box.NeedsLayout();
    }

    public void Add(SceneObject? child) => Children.Add(child);

    public void Add(Widget? child) => Children.Add(child);

    public void Add(IEnumerable<Widget?> children) => Children.Add(children);

    public static implicit operator SceneObject(Widget widget) => widget.Object;

    IEnumerator<SceneObject> IEnumerable<SceneObject>.GetEnumerator() => Object.Children.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => Object.Children.GetEnumerator();

    private protected override SceneObject MakeObject()
    {
        var made = new SceneObject(GetType().Name);
        made.Add(this);
        return made;
    }

    internal override void Attach(SceneObject target)
    {
        base.Attach(target);
        _ = target.BoxOrNull ?? target.MakeBox(inParents: this is not Canvas);
    }
}

/// <summary>Takes the children of a widget: objects, widgets, whole lists of them; nothing for null.</summary>
public sealed class WidgetList(SceneObject owner) : IEnumerable<SceneObject>
{
    public void Add(SceneObject? child)
    {
        if (child != null)
            owner.Add(child);
    }

    public void Add(Widget? child) => Add(child?.Object);

    public void Add(IEnumerable<Widget?> children)
    {
        foreach (var child in children)
            Add(child);
    }

    IEnumerator<SceneObject> IEnumerable<SceneObject>.GetEnumerator() => owner.Children.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => owner.Children.GetEnumerator();
}
