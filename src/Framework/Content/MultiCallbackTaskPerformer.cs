using System.Collections;
using Vantor.Engine;

namespace Vantor.Util;

/// <summary>Does a piece of work once for all who ask for it while it runs. Equal tasks are the same work.</summary>
public abstract class MultiCallbackTaskPerformer<TTask, TResult>
    where TTask : notnull
{
    readonly Dictionary<TTask, List<Action<TResult?>>> pendingTasks = [];

    /// <summary>Does the work. It hands its result to the callback before it ends, or the result is the default.</summary>
    protected abstract IEnumerator DoPerformTask(TTask task, Action<TResult?> loadedCallback);

    /// <summary>
    /// A routine that does the work, or ends at once when it is being done already. Everyone is answered in the order of
    /// asking, also when the work fails or is given up.
    /// </summary>
    public IEnumerator PerformTask(TTask task, Action<TResult?> callback)
    {
        if (pendingTasks.TryGetValue(task, out var waiting))
        {
            waiting.Add(callback);
            yield break;
        }
        pendingTasks[task] = waiting = [callback];
        TResult? result = default;
        try
        {
            for (var work = DoPerformTask(task, found => result = found); MoveOn(work, task); )
                yield return work.Current;
        }
        finally
        {
            // A callback may ask for the same again.
            pendingTasks.Remove(task);
            CallCallbacks(waiting, task, result);
        }
    }

    static bool MoveOn(IEnumerator work, TTask task)
    {
        try
        {
            return work.MoveNext();
        }
        catch (Exception e)
        {
            World.Report(e, $"The task {task} failed");
            return false;
        }
    }

    static void CallCallbacks(List<Action<TResult?>> callbacks, TTask task, TResult? result)
    {
        foreach (var callback in callbacks)
            try
            {
                using var cost = FrameCosts.Measure(callback, "(loaded)");
                callback(result);
            }
            catch (Exception e)
            {
                World.Report(e, $"Exception raised in callback after completing task {task}");
            }
    }
}
