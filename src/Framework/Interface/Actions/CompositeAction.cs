using Vantor.Engine;

namespace Vantor.Ui;

/// <summary>Plays its parts together. It cannot be rewound.</summary>
public sealed class CompositeAction : DurationAction
{
    /// <summary>The parts. Those that still play come first, in the order in which they were added.</summary>
    IAction[] actions;
    int activeActionCount;

    /// <summary>Makes the group from an array, which is not copied.</summary>
    public CompositeAction(params IAction[] actions)
        : base(0)
    {
        this.actions = actions;
        Count = activeActionCount = actions.Length;
        foreach (var action in actions)
            Duration = MathF.Max(Duration, action.Duration);
    }

    public CompositeAction(IEnumerable<IAction> actions)
        : this([.. actions]) { }

    /// <summary>How many parts were ever added.</summary>
    public int Count { get; private set; }

    public CompositeAction And(IAction? with)
    {
        if (Elapsed > 0)
            EngineLog.Write(LogLevel.Info, "Adding an action to a CompositeAction that has already started. This is bad juju.");
        if (with == null)
            return this;
        if (activeActionCount == actions.Length)
            Array.Resize(ref actions, Math.Max(2, actions.Length * 2));
        actions[activeActionCount++] = with;
        Count++;
        Duration = MathF.Max(Duration, with.Duration);
        return this;
    }

    public override bool Update(float dt)
    {
        Elapsed += dt;
        var kept = 0;
        // A part may add others while it plays.
        for (var i = 0; i < activeActionCount; i++)
        {
            var action = actions[i];
            if (!action.Update(dt))
                actions[kept++] = action;
        }
        activeActionCount = kept;
        return kept == 0;
    }

    public override void Finish()
    {
        base.Finish();
        for (var i = 0; i < activeActionCount; i++)
            actions[i].Finish();
        activeActionCount = 0;
    }

    public override void Rewind() => throw new NotSupportedException("A CompositeAction cannot be rewound.");
}

public static class CompositeActionExtension
{
    public static CompositeAction And(this IAction first, IAction? with) =>
        (first, with) switch
        {
            (CompositeAction group, _) => with == null ? group : group.And(with),
            (_, null) => new CompositeAction(first),
            (_, CompositeAction group) => group.And(first),
            _ => new CompositeAction(first, with),
        };
}
