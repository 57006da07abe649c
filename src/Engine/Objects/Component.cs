using System.Collections;

namespace Vantor.Engine;

/// <summary>
/// Behaviour of a scene object. Its life: created (fields are set by then), enabled, started once before its
/// first update, updated every frame, disabled, destroyed. Override only what is needed: what is not overridden costs nothing.
/// </summary>
public abstract class Component : EngineObject
{
    SceneObject? owner;
    bool enabled = true;
    bool isCreated;
    internal bool IsStarted;
    internal readonly ComponentTraits Traits;
    internal List<Routine>? Routines;
    JobList? jobs;

    protected Component() => Traits = ComponentTraits.Of(GetType());

    public SceneObject Object =>
        owner ?? MakeObject() ?? throw new InvalidOperationException($"{GetType().Name} is not part of an object yet.");
    public bool HasObject => owner != null;

    /// <summary>Makes the object of a component that may be written without one.</summary>
    private protected virtual SceneObject? MakeObject() => null;

    public Transform Transform => Object.Transform;
    public override string Name
    {
        get => owner?.Name ?? GetType().Name;
        set => Object.Name = value;
    }

    public bool Enabled
    {
        get => enabled;
        set
        {
            if (enabled == value)
                return;
            enabled = value;
            if (isCreated && Object.ActiveInHierarchy)
                SetRunning(value);
        }
    }

    /// <summary>Whether the component is enabled and on an active object in a living scene.</summary>
    public bool IsRunning { get; private set; }

    protected virtual void OnCreate() { }

    protected virtual void OnEnable() { }

    protected virtual void OnStart() { }

    /// <summary>Called in fixed steps of `Clock.PhysicsStep` game seconds.</summary>
    protected virtual void OnPhysics() { }

    protected virtual void OnUpdate() { }

    /// <summary>Called after all updates and due routines, in the order of `LateStep`.</summary>
    protected virtual void OnLateUpdate() { }

    protected virtual void OnDisable() { }

    protected virtual void OnDestroy() { }

    protected virtual void OnChildrenChanged() { }

    /// <summary>
    /// Starts a routine and runs its first step before returning. Yield null (next frame), a `Wait`,
    /// another routine or enumerator, or anything that is `IWaitable`.
    /// </summary>
    public Routine StartRoutine(IEnumerator steps) => World.Routines.Start(this, steps);

    public void StopAllRoutines()
    {
        foreach (var routine in Routines?.ToArray() ?? [])
            routine.Stop();
    }

    /// <summary>
    /// Does slow work on another thread (see `Job`). A routine can wait for it. It ends with the component, at once if that has gone already.
    /// </summary>
    public Job<T> StartJob<T>(Func<T> work)
    {
        var job = (jobs ??= new()).Start(work);
        if (IsDestroyed)
            jobs.End();
        return job;
    }

    /// <summary>Calls the action after a delay in game seconds. Ends with the component.</summary>
    public DelayedCall Invoke(Action action, float delay) => World.Timers.Add(this, action, delay);

    public DelayedCall InvokeRepeating(Action action, float delay, float interval) => World.Timers.Add(this, action, delay, interval);

    public void CancelInvoke(Action? action = null) => World.Timers.Cancel(this, action);

    public T? Get<T>()
        where T : class => Object.Get<T>();

    /// <summary>`SceneObject.SendMessage` to this component alone. False when it has no such method.</summary>
    public bool SendMessage(string name, object? argument = null) => Messages.Deliver(this, name, argument);

    public override void DestroyNow()
    {
        if (IsDestroyed)
            return;
        if (IsRunning)
            SetRunning(false);
        StopAllRoutines();
        World.Timers.Cancel(this, null);
        jobs?.End();
        IsDestroyed = true;
        if (isCreated)
            World.Guard(this, static component => component.OnDestroy(), nameof(OnDestroy));
        owner?.Forget(this);
    }

    internal virtual void Attach(SceneObject target) => owner = target;

    /// <summary>Resets a cloned component's life cycle to "not created".</summary>
    internal void BecomeNew()
    {
        owner = null;
        isCreated = false;
        IsStarted = false;
        IsRunning = false;
        IsDestroyed = false;
        Routines = null;
        jobs = null;
    }

    internal void Wake()
    {
        CreateOnce();
        ObjectActivityChanged(true);
    }

    internal void CreateOnce()
    {
        if (isCreated || IsDestroyed)
            return;
        isCreated = true;
        World.Guard(this, static component => component.OnCreate(), nameof(OnCreate));
    }

    internal void ObjectActivityChanged(bool active)
    {
        CreateOnce();
        if (enabled && !IsDestroyed && Object.ActiveInHierarchy == active)
            SetRunning(active);
    }

    internal void ChildrenChanged() => OnChildrenChanged();

    void SetRunning(bool running)
    {
        if (IsRunning == running)
            return;
        IsRunning = running;
        if (running)
        {
            World.Enlist(this);
            World.Guard(this, static component => component.OnEnable(), nameof(OnEnable));
        }
        else
        {
            World.Dismiss(this);
            World.Guard(this, static component => component.OnDisable(), nameof(OnDisable));
        }
    }

    internal void RunStart()
    {
        IsStarted = true;
        OnStart();
    }

    internal void RunPhysics() => OnPhysics();

    internal void RunUpdate() => OnUpdate();

    internal void RunLateUpdate() => OnLateUpdate();
}

/// <summary>Which of the per-frame calls a component class overrides, found out once per class.</summary>
sealed class ComponentTraits
{
    static readonly Dictionary<Type, ComponentTraits> Known = [];

    public readonly bool Starts,
        Physics,
        Updates,
        LateUpdates;
    public readonly LateStep LateStep;

    ComponentTraits(Type type)
    {
        Starts = Overrides("OnStart");
        Physics = Overrides("OnPhysics");
        Updates = Overrides("OnUpdate");
        LateUpdates = Overrides("OnLateUpdate");
        LateStep = ((LateOrderAttribute?)Attribute.GetCustomAttribute(type, typeof(LateOrderAttribute)))?.Step ?? LateStep.Usual;

        bool Overrides(string method) =>
            type.GetMethod(method, System.Reflection.BindingFlags.Instance | System.Reflection.BindingFlags.NonPublic, [])!.DeclaringType
            != typeof(Component);
    }

    public static ComponentTraits Of(Type type)
    {
        lock (Known)
            return Known.TryGetValue(type, out var traits) ? traits : Known[type] = new ComponentTraits(type);
    }
}
