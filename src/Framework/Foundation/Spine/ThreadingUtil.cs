using System.Collections;
using Vantor.Engine;

namespace Vantor.Util;

/// <summary>Where work changes threads and where main-thread work is put off. Delays are game seconds, save for background work.</summary>
public sealed class ThreadingUtil
{
    /// <summary>Delays below this, in seconds, count as none.</summary>
    const double Shortest = 0.0001;
    const double LongestBackgroundDelay = 2_147_483_520;

    static ThreadingUtil? instance;
    readonly Dispatcher dispatcher = Scenes.Persistent.Add(new SceneObject("ThreadingUtilBehaviour")).Add<Dispatcher>();

    static ThreadingUtil() => FreshStart.Add(() => instance = null);

    ThreadingUtil() { }

    public static ThreadingUtil Instance => instance ??= new();

    public bool IsMainThread => App.IsMainThread;

    /// <summary>Runs the action in the next frame or after the delay, never inside this call.</summary>
    public void RunOnEngineMainThread(Action action, float delaySeconds = 0)
    {
        RequireDelay(delaySeconds);
        dispatcher.Queue(action, delaySeconds);
    }

    /// <summary>Starts the routine in the next frame or after the delay.</summary>
    public void RunOnEngineMainThread(IEnumerator routine, float delaySeconds = 0)
    {
        RequireDelay(delaySeconds);
        dispatcher.Queue(() => dispatcher.StartRoutine(routine), delaySeconds);
    }

    /// <summary>
    /// Runs the action on the main thread: inside this call when that is the caller's. Otherwise it is queued, and waiting
    /// blocks until it has run or failed: never wait while the main thread waits for you.
    /// </summary>
    public void RunOnEngineMainThread(Action? action, bool waitForCompletion)
    {
        if (action == null)
            return;
        if (IsMainThread)
        {
            action();
            return;
        }
        if (!waitForCompletion)
        {
            RunOnEngineMainThread(action);
            return;
        }
        using var done = new ManualResetEventSlim();
        RunOnEngineMainThread(() =>
        {
            try
            {
                action();
            }
            finally
            {
                done.Set();
            }
        });
        done.Wait();
    }

    /// <summary>Runs the action after the delay, at the earliest in the next frame. The receipt is for `CancelRunLater`.</summary>
    public object RunLater(Action action, float delaySeconds = 0)
    {
        RequireDelay(delaySeconds);
        return dispatcher.StartRoutine(Run(action, delaySeconds));
    }

    /// <summary>Starts the routine after the delay; without one its first step runs inside this call.</summary>
    public object RunLater(IEnumerator routine, float delaySeconds = 0)
    {
        RequireDelay(delaySeconds);
        return delaySeconds < Shortest
            ? dispatcher.StartRoutine(routine)
            : dispatcher.StartRoutine(Run(() => dispatcher.StartRoutine(routine), delaySeconds));
    }

    /// <summary>Runs the action after the delay and then again and again, until it is cancelled or throws.</summary>
    public object RunLaterRepeating(Action action, float delaySeconds, float repeatDelaySeconds)
    {
        RequireDelay(delaySeconds);
        if (!(repeatDelaySeconds > 0))
            throw new ArgumentOutOfRangeException(nameof(repeatDelaySeconds), "repeatDelaySeconds must be positive");
        return dispatcher.StartRoutine(Run(action, delaySeconds, repeatDelaySeconds));
    }

    /// <summary>Cancels what a receipt stands for, from any thread. A null, and what has already run, are ignored.</summary>
    public void CancelRunLater(object? receipt)
    {
        if (receipt is not Routine routine || !dispatcher.Exists())
            return;
        if (IsMainThread)
            routine.Stop();
        else
            RunOnEngineMainThread(routine.Stop);
    }

    /// <summary>Runs the action on another thread. The delay is real time, and a failure is logged.</summary>
    public void RunOnBackgroundThread(Action action, float delaySeconds = 0)
    {
        RequireDelay(delaySeconds);
#pragma warning disable RS0030 // What has no result and no owner is no job.
        if (delaySeconds < Shortest)
            ThreadPool.QueueUserWorkItem(static action => RunGuarded(action), action, preferLocal: false);
        else
            Task.Delay(TimeSpan.FromMilliseconds(Math.Min(delaySeconds * 1000.0, LongestBackgroundDelay)))
                .ContinueWith(_ => RunGuarded(action), TaskScheduler.Default);
#pragma warning restore RS0030
    }

    /// <summary>Waits for the operations one after the other.</summary>
    public void RunAsyncOperation(params IWaitable[] operations) => dispatcher.StartRoutine(operations.GetEnumerator());

    /// <summary>Runs the action on the thread of the system's interface, which on a desktop is the main thread.</summary>
    public void RunOnUiThread(Action action) => RunOnEngineMainThread(action);

    /// <summary>One routine that runs the given one with all routines that it yields; only other values come out.</summary>
    public static IEnumerator FlattenCoroutine(IEnumerator? routine)
    {
        var waiting = new Stack<IEnumerator>();
        for (var current = routine; current != null; )
        {
            if (!current.MoveNext())
            {
                waiting.TryPop(out current);
            }
            else if (current.Current is IEnumerator nested)
            {
                waiting.Push(current);
                current = nested;
            }
            else
            {
                yield return current.Current;
            }
        }
    }

    public void CheckThread()
    {
        if (!IsMainThread)
            throw new InvalidOperationException("Attempting to start a coroutine from another thread");
    }

    static IEnumerator Run(Action action, float delay, float repeatDelay = -1)
    {
        yield return delay < Shortest ? null : Wait.Seconds(delay);
        do
        {
            RunReported(action);
            if (repeatDelay >= 0)
                yield return Wait.Seconds(repeatDelay);
        } while (repeatDelay >= 0);
    }

    static void RunReported(Action action)
    {
        using var cost = FrameCosts.Measure(action, "(put off)");
        try
        {
            action();
        }
        catch (Exception e)
        {
            EngineLog.Write(LogLevel.Error, $"Exception while trying to run code on the main Engine thread: {e}");
            throw;
        }
    }

    static void RunGuarded(Action action)
    {
        try
        {
            action();
        }
        catch (Exception e)
        {
            World.Report(e, "Work on a background thread failed");
        }
    }

    static void RequireDelay(float delaySeconds)
    {
        if (!(delaySeconds >= 0))
            throw new ArgumentOutOfRangeException(nameof(delaySeconds), "delaySeconds must not be negative");
    }

    /// <summary>Starts what other threads queued, once a frame. Producers fill one list while the other is worked off.</summary>
    sealed class Dispatcher : Component
    {
        readonly Lock gate = new();
        List<(Action Action, float Delay)> queued = [],
            starting = [];

        public void Queue(Action action, float delay)
        {
            lock (gate)
                queued.Add((action, delay));
        }

        protected override void OnUpdate()
        {
            if (queued.Count == 0)
                return;
            lock (gate)
                (queued, starting) = (starting, queued);
            foreach (var (action, delay) in starting)
                StartRoutine(delay < Shortest ? RunNow(action) : Run(action, delay));
            starting.Clear();
        }

        protected override void OnDestroy() => EngineLog.Write(LogLevel.Warning, "ThreadingUtilBehaviour destroyed! Don't do that.");

        static IEnumerator RunNow(Action action)
        {
            RunReported(action);
            yield break;
        }
    }
}
