using System.Collections;
using Vantor.Engine.Interface;

namespace Vantor.Engine;

/// <summary>
/// A thing in a scene: a name, a place, children, and the components that make it do something.
/// Build a tree with initialisers; it comes to life when it is added to a living parent or scene:
/// <code>
/// parent.Add(new SceneObject("Boat") { Position = new(0, 0, 2), Components = { new Bobbing { Height = .1f } } });
/// </code>
/// </summary>
public sealed class SceneObject : EngineObject, IEnumerable<SceneObject>
{
    readonly List<SceneObject> children = [];
    readonly List<Component> components = [];
    bool active = true;

    public SceneObject()
        : this("Object") { }

    public SceneObject(string name, params ReadOnlySpan<Component> components)
    {
        Name = name;
        Components = new ComponentList(this);
        Transform = new Transform(this);
        foreach (var component in components)
            Add(component);
    }

    public Transform Transform { get; }

    /// <summary>The rectangle that the object fills on the screen. Asking for it makes the object part of the interface.</summary>
    public Box Box => BoxOrNull ?? MakeBox(inParents: true);
    internal Box? BoxOrNull { get; private set; }

    /// <summary>
    /// Makes the object's rectangle, and with `inParents` those of all objects above it up to the canvas, since layout needs
    /// them.
    /// </summary>
    internal Box MakeBox(bool inParents)
    {
        BoxOrNull = new Box(this);
        if (inParents)
            _ = Parent?.Box;
        return BoxOrNull;
    }

    /// <summary>Tag and layer: free labels that game code may filter by.</summary>
    public string Tag { get; set; } = "";
    public string Layer { get; set; } = "";

    public SceneObject? Parent { get; private set; }
    public Scene? Scene { get; internal set; }
    public IReadOnlyList<SceneObject> Children => children;

    /// <summary>The object's components, for initialisers; `Add` and `Get` do the same in code.</summary>
    public ComponentList Components { get; }
    internal List<Component> ComponentsInOrder => components;

    /// <summary>True from the moment the object entered a loaded scene.</summary>
    public bool IsAlive { get; private set; }

    public bool Active
    {
        get => active;
        set
        {
            if (active == value)
                return;
            active = value;
            BoxOrNull?.ParentNeedsLayout();
            if (IsAlive && (Parent?.ActiveInHierarchy ?? true))
                ActivityChanged(value);
        }
    }

    public bool ActiveInHierarchy => active && !IsDestroyed && (Parent?.ActiveInHierarchy ?? true);

    /// <summary>Index among its siblings; later ones are drawn above earlier ones.</summary>
    public int SiblingIndex
    {
        get => Siblings.IndexOf(this);
        set
        {
            var siblings = Siblings;
            siblings.Remove(this);
            siblings.Insert(Math.Clamp(value, 0, siblings.Count), this);
            BoxOrNull?.ParentNeedsLayout();
            Parent?.NotifyChildrenChanged();
        }
    }

    List<SceneObject> Siblings => Parent?.children ?? Scene?.RootList ?? [this];

    public void MoveToFront() => SiblingIndex = int.MaxValue;

    /// <summary>Adds a child that keeps its local pose.</summary>
    public SceneObject Add(SceneObject child)
    {
        child.SetParent(this, keepWorldPose: false);
        return child;
    }

    /// <summary>Adds a component. On a living object it is created and enabled before this returns.</summary>
    public T Add<T>(T component)
        where T : Component
    {
        if (component.HasObject)
            throw new InvalidOperationException($"{component} already belongs to {component.Object.Name}.");
        component.Attach(this);
        components.Add(component);
        if (IsAlive && ActiveInHierarchy)
            component.Wake();
        return component;
    }

    public T Add<T>()
        where T : Component, new() => Add(new T());

    /// <summary>A copy of the object and everything below it, not part of any scene yet.</summary>
    public SceneObject Clone() => Copying.Copy(this);

    /// <summary>A copy that stands under a parent, at the same place there as the original in its own.</summary>
    public SceneObject Clone(SceneObject parent) => parent.Add(Clone());

    public void SetParent(SceneObject? parent, bool keepWorldPose = true)
    {
        if (IsDestroyed || parent is { IsDestroyed: true })
            throw new InvalidOperationException($"{Name} or its new parent is destroyed.");
        for (var above = parent; above != null; above = above.Parent)
            if (above == this)
                throw new InvalidOperationException($"{Name} cannot become a child of itself.");

        var pose = keepWorldPose ? Transform.WorldPose : default;
        var wasActive = IsAlive && ActiveInHierarchy;
        if (BoxOrNull is { Canvas: null })
            _ = parent?.Box;
        var oldParent = Parent;
        var oldScene = Scene;
        BoxOrNull?.ParentNeedsLayout();
        Siblings.Remove(this);
        Parent = parent;
        if (parent != null)
        {
            parent.children.Add(this);
            SetScene(parent.Scene);
        }
        else
        {
            oldScene?.RootList.Add(this);
        }
        Transform.MarkMoved();
        BoxOrNull?.ParentNeedsLayout();
        if (keepWorldPose)
            Transform.WorldPose = pose;
        oldParent?.NotifyChildrenChanged();
        parent?.NotifyChildrenChanged();

        if (parent is { IsAlive: true } && !IsAlive)
            ComeAlive();
        else if (IsAlive && wasActive != ActiveInHierarchy)
            ActivityChanged(ActiveInHierarchy);
    }

    /// <summary>Keeps the object when the next scene replaces this one.</summary>
    public void KeepAcrossScenes() => Scenes.Keep(this);

    public T? Get<T>()
        where T : class
    {
        foreach (var component in components)
            if (component is T wanted && !component.IsDestroyed)
                return wanted;
        return null;
    }

    public T Require<T>()
        where T : class => Get<T>() ?? throw new InvalidOperationException($"{Name} has no {typeof(T).Name}.");

    /// <summary>Components of this object and everything below it, in tree order.</summary>
    public IEnumerable<T> GetAllBelow<T>(bool includeInactive = true)
        where T : class
    {
        if (!includeInactive && !active)
            yield break;
        foreach (var component in components.ToArray())
            if (component is T wanted && !component.IsDestroyed)
                yield return wanted;
        foreach (var child in children.ToArray())
        foreach (var found in child.GetAllBelow<T>(includeInactive))
            yield return found;
    }

    public T? GetBelow<T>(bool includeInactive = true)
        where T : class => GetAllBelow<T>(includeInactive).FirstOrDefault();

    public T? GetAbove<T>()
        where T : class => Get<T>() ?? Parent?.GetAbove<T>();

    /// <summary>The first object of that name below this one, in tree order.</summary>
    public SceneObject? Find(string name)
    {
        foreach (var child in children)
            if ((child.Name == name ? child : child.Find(name)) is { } found)
                return found;
        return null;
    }

    /// <summary>
    /// Calls the method `name` of every component here, in their order. Components without it are skipped;
    /// a disabled component is reached, an inactive object is not.
    /// </summary>
    public void SendMessage(string name, object? argument = null)
    {
        if (!ActiveInHierarchy)
            return;
        foreach (var component in components.Snapshot())
            if (!component.IsDestroyed)
                Messages.Deliver(component, name, argument);
    }

    public override void DestroyNow()
    {
        if (IsDestroyed)
            return;
        if (IsAlive && ActiveInHierarchy)
            ActivityChanged(false);
        foreach (var child in children.Snapshot())
            child.DestroyNow();
        foreach (var component in components.Snapshot())
            component.DestroyNow();
        IsDestroyed = true;
        BoxOrNull?.ParentNeedsLayout();
        Siblings.Remove(this);
        Parent?.NotifyChildrenChanged();
        Parent = null;
    }

    internal void ComeAlive()
    {
        if (IsAlive)
            return;
        App.RequireMainThread("An object that comes to life");
        MarkAlive();
        if (ActiveInHierarchy)
            ActivityChanged(true);
    }

    void MarkAlive()
    {
        IsAlive = true;
        foreach (var child in children)
            child.MarkAlive();
    }

    internal void SetScene(Scene? scene)
    {
        if (Scene == scene)
            return;
        Scene = scene;
        foreach (var child in children)
            child.SetScene(scene);
    }

    /// <summary>Everything below is created first and enabled afterwards, so that enabling code finds its neighbours ready.</summary>
    void ActivityChanged(bool nowActive)
    {
        if (nowActive)
            CreateActive();
        EnableActive(nowActive);
    }

    void CreateActive()
    {
        foreach (var component in components.Snapshot())
            component.CreateOnce();
        foreach (var child in children.Snapshot())
            if (child.active)
                child.CreateActive();
    }

    void EnableActive(bool nowActive)
    {
        foreach (var component in components.Snapshot())
            component.ObjectActivityChanged(nowActive);
        foreach (var child in children.Snapshot())
            if (child.active)
                child.EnableActive(nowActive);
    }

    internal void Forget(Component component) => components.Remove(component);

    void NotifyChildrenChanged()
    {
        if (!IsAlive)
            return;
        foreach (var component in components)
            component.ChildrenChanged();
    }

    IEnumerator<SceneObject> IEnumerable<SceneObject>.GetEnumerator() => children.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => children.GetEnumerator();

    /// <summary>Lets object initialisers add components: `Components = { new Boat(), new Bobbing() }`.</summary>
    public sealed class ComponentList(SceneObject owner) : IEnumerable<Component>
    {
        public void Add(Component component) => owner.Add(component);

        public IEnumerator<Component> GetEnumerator() => owner.components.GetEnumerator();

        IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
    }
}
