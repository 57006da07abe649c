using System.Runtime.InteropServices;

namespace Vantor.Engine;

/// <summary>
/// Plays clips on its object, one state at a time, and goes from state to state as named triggers and booleans say.
/// <code>
/// var animator = new Animator();
/// animator.State("Hidden", slideOut);
/// animator.State("Shown", slideIn);
/// animator.Go("Hidden", "Shown", "Visible");
/// animator.Go("Shown", "Hidden", "!Visible");
/// </code>
/// </summary>
public sealed class Animator : Component
{
    /// <summary>The name that stands for any state, as the source of a transition.</summary>
    public const string Anywhere = "*";

    /// <summary>Limits the transitions of one frame, so that a cycle of short states cannot hang it.</summary>
    const int MostStatesInAFrame = 16;

    readonly List<AnimatorState> states = [];
    readonly AnimatorState anywhere = new(Anywhere, null);
    readonly HashSet<string> trueNames = [],
        triggers = [],
        pulled = [];
    readonly Dictionary<string, SceneObject?> targets = [];
    float time;

    public float Speed { get; set; } = 1;
    public bool UnscaledTime { get; set; }
    public AnimatorState? Current { get; private set; }

    /// <summary>How much of the current clip has played, 0..1; beyond 1 while a clip that does not loop stands at its end.</summary>
    public float NormalizedTime => Current?.Clip is { Length: > 0 } clip ? time / clip.Length : 1;

    /// <summary>Adds a state; the animator begins in the first one.</summary>
    public AnimatorState State(string name, Clip? clip = null)
    {
        var state = new AnimatorState(name, clip);
        states.Add(state);
        return state;
    }

    public AnimatorState this[string name] => Find(name) ?? throw new KeyNotFoundException($"{this} has no state \"{name}\".");

    /// <summary>
    /// Adds a transition, taken when a trigger is set or a boolean is true ("!Name": false); without a name when the clip has ended.
    /// </summary>
    public void Go(string from, string to, string? parameter = null)
    {
        var wanted = parameter?.StartsWith('!') != true;
        var name = wanted ? parameter : parameter![1..];
        From(from).Ways.Add(new AnimatorState.Way(to, name, wanted));
    }

    /// <summary>A trigger stays set until a transition from the current state consumes it.</summary>
    public void SetTrigger(string name)
    {
        triggers.Add(name);
        pulled.Add(name);
    }

    public void SetBool(string name, bool value)
    {
        if (value)
            trueNames.Add(name);
        else
            trueNames.Remove(name);
    }

    public bool GetBool(string name) => trueNames.Contains(name);

    /// <summary>Shows a state at once, from that part of its clip on.</summary>
    public void Play(string name, float normalizedTime = 0)
    {
        Enter(this[name]);
        time = normalizedTime * (Current!.Clip?.Length ?? 0);
        Show();
    }

    /// <summary>Advances the animator by that many seconds; 0 applies the current pose at once.</summary>
    public void Advance(float seconds)
    {
        if (Current == null && states.Count > 0)
            Enter(states[0]);
        var left = seconds * Speed;
        for (var passed = 0; passed < MostStatesInAFrame && Current != null; passed++)
        {
            left = Run(Current, left);
            if (!TakeWay())
                break;
        }
    }

    protected override void OnEnable()
    {
        if (Current != null)
            Enter(states[0]);
        Advance(0);
    }

    protected override void OnUpdate() => Advance(UnscaledTime ? Clock.UnscaledDeltaTime : Clock.DeltaTime);

    /// <summary>Plays the clip on and answers what time is left when it has ended.</summary>
    float Run(AnimatorState state, float seconds)
    {
        if (state.Clip is not { } clip)
            return seconds;
        var before = time;
        time += seconds * state.Speed;
        var over = clip.Loops ? 0 : MathF.Max(0, time - clip.Length);
        if (clip.Loops && clip.Length > 0 && time >= clip.Length)
        {
            CallMoments(clip, before, clip.Length);
            (before, time) = (0, time % clip.Length);
        }
        Show();
        CallMoments(clip, before, time);
        return state.Speed > 0 ? MathF.Min(seconds, over / state.Speed) : 0;
    }

    void CallMoments(Clip clip, float from, float to)
    {
        for (var i = 0; i < clip.Moments.Count; i++)
        {
            var moment = clip.Moments[i];
            if ((moment.Time > from || (from == 0 && moment.Time == 0)) && moment.Time <= to && to > from && !IsDestroyed)
                Object.SendMessage(moment.Message, moment.Argument);
        }
    }

    void Show()
    {
        if (Current?.Clip is not { } clip)
            return;
        var at = clip.Loops ? time : MathF.Min(time, clip.Length);
        foreach (ref readonly var track in CollectionsMarshal.AsSpan(clip.Tracks))
            if (FindTarget(track.Path) is { } target)
                track.Change.Write(target, track.Curve.Evaluate(at));
    }

    SceneObject? FindTarget(string path)
    {
        if (path == "")
            return Object;
        if (targets.TryGetValue(path, out var known) && known.Exists())
            return known;
        return targets[path] = Object.Find(path);
    }

    bool TakeWay() => TakeWay(anywhere) || (Current != null && TakeWay(Current));

    bool TakeWay(AnimatorState from)
    {
        for (var i = 0; i < from.Ways.Count; i++)
        {
            var way = from.Ways[i];
            var isPulled = way.Parameter != null && pulled.Contains(way.Parameter);
            if (!IsOpen(way) || (from == anywhere && way.To == Current?.Name && !isPulled))
                continue;
            if (way.Parameter != null)
                pulled.Remove(way.Parameter);
            Enter(this[way.To]);
            Show();
            return true;
        }
        return false;
    }

    bool IsOpen(AnimatorState.Way way)
    {
        if (way.Parameter is not { } name)
            return NormalizedTime >= 1 && Current?.Clip?.Loops != true;
        return pulled.Contains(name) ? way.Value : GetBool(name) == way.Value && !triggers.Contains(name);
    }

    void Enter(AnimatorState next)
    {
        var last = Current;
        (Current, time) = (next, 0);
        last?.Left?.Invoke(last);
        next.Entered?.Invoke(next);
    }

    AnimatorState From(string name) => name == Anywhere ? anywhere : this[name];

    AnimatorState? Find(string name) => states.Find(state => state.Name == name);
}
