using Vantor.Engine;

namespace Vantor.Ui;

/// <summary>
/// Plays actions on a scene object, one after another or all at once. Screens reach it through `AddAction` and similar methods
/// of any object or component. It plays only while its object is active.
/// </summary>
public class ActionRunner : Component
{
    readonly List<IAction> actions = [];

    /// <summary>The entry that is being played while all are played at once.</summary>
    int currentUpdatingIndex = -1;
    bool currentIsQueued;

    public bool RunInParallel { get; set; }

    /// <summary>Whether the runner is destroyed when it has nothing left to do.</summary>
    public bool DisposeOnFinish { get; set; }

    /// <summary>Whether the actions can be skipped.</summary>
    public bool Finishable { get; set; } = true;

    /// <summary>Whether the actions also play while the game's time stands still.</summary>
    public bool UnscaledTime { get; set; }

    /// <summary>Whether the runner will be destroyed at the end of the frame.</summary>
    public bool Destroyed { get; private set; }

    public int Count => actions.Count;

    public List<IAction> GetActions() => [.. actions];

    /// <summary>Queues the action, or lets it play together with the last one in the queue.</summary>
    public virtual void AddAction(IAction? action, bool compositeWithLastAction = false)
    {
        EngineLog.Assert(action != null, "Adding null action");
        if (action == null)
            return;
        if (compositeWithLastAction && actions.Count > 0 && actions[^1] is not BreakPointAction)
            actions[^1] = new CompositeAction(actions[^1], action);
        else
            actions.Add(action);
    }

    /// <summary>
    /// Plays what brings something onto the screen. Its beginning is shown in this frame already, or the thing would flash up where it will
    /// be at the end.
    /// </summary>
    public void AddEntrance(DurationAction entrance)
    {
        entrance.Update(0);
        AddAction(entrance);
    }

    public virtual void AddAction(Action? callback)
    {
        EngineLog.Assert(callback != null, "Adding null runnable action");
        AddAction(new RunnableAction(callback));
    }

    public virtual void AddWait(float duration) => AddAction(new RunnableAction(null, duration));

    /// <summary>Marks the place that the next `FinishToNextBreakPoint` skips to.</summary>
    public void AddBreakPoint()
    {
        if (actions.Count > 0 && actions[^1] is not BreakPointAction)
            actions.Add(BreakPointAction.Instance);
    }

    /// <summary>Skips to the next break point, for a player who taps because it takes too long.</summary>
    public void FinishToNextBreakPoint()
    {
        if (!Finishable)
            return;
        while (actions.Count > 0)
        {
            var first = actions[0];
            RemoveAt(0);
            first.Finish();
            if (first is BreakPointAction)
                return;
        }
    }

    /// <summary>Removes an action without finishing it. False when it is not queued.</summary>
    public virtual bool RemoveAction(IAction action)
    {
        var index = actions.FindIndex(queued => ReferenceEquals(queued, action));
        if (index >= 0)
            RemoveAt(index);
        return index >= 0;
    }

    public virtual void RemoveAllActions()
    {
        actions.Clear();
        (currentUpdatingIndex, currentIsQueued) = (-1, false);
    }

    void RemoveAt(int index)
    {
        actions.RemoveAt(index);
        if (index > currentUpdatingIndex)
            return;
        currentIsQueued &= index != currentUpdatingIndex;
        currentUpdatingIndex--;
    }

    protected override void OnUpdate()
    {
        if (actions.Count > 0)
        {
            var dt = UnscaledTime ? Clock.UnscaledDeltaTime : Clock.DeltaTime;
            if (RunInParallel)
                UpdateAll(dt);
            else
                UpdateInTurn(dt);
        }
        if (!DisposeOnFinish || actions.Count > 0)
            return;
        Destroyed = true;
        Destroy();
    }

    /// <summary>Plays all actions at once. Callbacks may add and remove entries meanwhile.</summary>
    void UpdateAll(float dt)
    {
        for (currentUpdatingIndex = 0; currentUpdatingIndex < actions.Count; currentUpdatingIndex++)
        {
            currentIsQueued = true;
            if (actions[currentUpdatingIndex].Update(dt) && currentIsQueued)
                RemoveAt(currentUpdatingIndex);
        }
        currentUpdatingIndex = -1;
    }

    /// <summary>Plays the actions one after another. What is added meanwhile waits for the next frame.</summary>
    void UpdateInTurn(float dt)
    {
        for (var left = actions.Count; left > 0; left = Math.Min(left - 1, actions.Count))
        {
            var first = actions[0];
            var duration = first.Duration;
            if (dt <= 0 && duration > 0)
                return;
            var elapsed = first.Elapsed;
            if (!first.Update(dt))
                return;
            actions.Remove(first);
            dt -= MathF.Max(0, duration - elapsed);
        }
    }

    sealed class BreakPointAction : IAction
    {
        public static readonly BreakPointAction Instance = new();

        public float Duration => 0;
        public float Elapsed => 0;

        public bool Update(float dt) => true;

        public void Finish() { }

        public void Rewind() { }
    }
}

public static class EngineObjectActionRunnerAdditions
{
    /// <summary>The object's runner. One is made when there is none, and ends when it has nothing left to do.</summary>
    public static ActionRunner GetActionRunner(this SceneObject thing)
    {
        ActionRunner? last = null;
        foreach (var component in thing.Components)
            if (component is ActionRunner { Destroyed: false, IsDestroyed: false } runner)
                last = runner;
        return last ?? thing.Add(new ActionRunner { DisposeOnFinish = true });
    }

    public static ActionRunner GetActionRunner(this Component component) => component.Object.GetActionRunner();

    public static void AddAction(this SceneObject thing, IAction? action, bool compositeWithLastAction = false) =>
        thing.GetActionRunner().AddAction(action, compositeWithLastAction);

    public static void AddAction(this Component component, IAction? action, bool compositeWithLastAction = false) =>
        component.Object.AddAction(action, compositeWithLastAction);

    public static void AddEntrance(this Component component, DurationAction entrance) => component.GetActionRunner().AddEntrance(entrance);

    public static void AddAction(this SceneObject thing, Action? callback) => thing.AddAction(new RunnableAction(callback));

    public static void AddAction(this Component component, Action? callback) => component.Object.AddAction(callback);

    public static void AddWait(this SceneObject thing, float duration) => thing.GetActionRunner().AddWait(duration);

    public static void AddWait(this Component component, float duration) => component.Object.AddWait(duration);

    public static void AddBreakPoint(this SceneObject thing) => thing.GetActionRunner().AddBreakPoint();

    public static void AddBreakPoint(this Component component) => component.Object.AddBreakPoint();
}
