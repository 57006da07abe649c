using System.Runtime.ExceptionServices;

namespace Vantor.Engine;

/// <summary>
/// Work on another thread, beside the frames. Whoever wants it begins it: with `StartJob` of a component, of a scene that is being built, or
/// of the `App`. It may read what it was given and data that never changes, and make something new; what belongs to the frames refuses it
/// (`App.RequireMainThread`). What it has made is the job's until `Result` hands it over, and is disposed when the owner has gone before.
/// A failure is reported once, and reaches whoever takes the result.
/// In a stepped run, which must repeat exactly, the work is done in the call that begins it.
/// </summary>
public abstract class Job : IWaitable, IDisposable
{
    static readonly HashSet<Task> Running = [];

    /// <summary>Whether the caller is a job's work, which in a stepped run is done on the main thread.</summary>
    [field: ThreadStatic]
    internal static bool IsWorking { get; private set; }

    private protected abstract Task Task { get; }

    public bool IsDone => Task.IsCompleted;

    /// <summary>What went wrong; null while all is well.</summary>
    public Exception? Error { get; private set; }

    internal bool IsTaken { get; private protected set; }

    /// <summary>Nobody wants the result any more. Work that has not begun is left out.</summary>
    public abstract void Dispose();

    private protected Task<T?> Begin<T>(Func<T?> work, Job? after)
    {
        App.RequireMainThread("Beginning a job");
        if (Clock.IsStepped)
            return Task.FromResult(work());
#pragma warning disable RS0030 // Everything else goes through here.
        var task = after == null ? Task.Run(work) : after.Task.ContinueWith(_ => work(), TaskScheduler.Default);
        lock (Running)
            Running.Add(task);
        task.ContinueWith(Forget, TaskContinuationOptions.ExecuteSynchronously);
#pragma warning restore RS0030
        return task;
    }

    static void Forget(Task task)
    {
        lock (Running)
            Running.Remove(task);
    }

    private protected T? Do<T>(Func<T> work)
    {
        IsWorking = true;
        try
        {
            return work();
        }
        catch (Exception e)
        {
            World.Report(e, "Work beside the frames failed");
            Error = e;
            return default;
        }
        finally
        {
            IsWorking = false;
        }
    }

    /// <summary>Waits for the work that is under way. False when that takes too long.</summary>
    internal static bool WaitForAll(TimeSpan longest)
    {
        Task[] running;
        lock (Running)
            running = [.. Running];
        return Task.WaitAll(running, longest);
    }
}

public sealed class Job<T> : Job
{
    readonly Task<T?> task;
    volatile bool isUnwanted;

    /// <summary>Begins the work, `after` another job where the two must not overlap.</summary>
    internal Job(Func<T> work, Job? after = null) => task = Begin(() => isUnwanted ? default : Do(work), after);

    private protected override Task Task => task;

    /// <summary>
    /// What was made, which from now on belongs to the caller. Waits for it where it is not done yet, and throws what the work has thrown.
    /// </summary>
    public T Result
    {
        get
        {
            ObjectDisposedException.ThrowIf(isUnwanted, this);
            IsTaken = true;
            var made = task.GetAwaiter().GetResult();
            if (Error != null)
                ExceptionDispatchInfo.Throw(Error);
            return made!;
        }
    }

    /// <summary>Calls back on the main thread when the job has ended, well or badly; at once if it has, and never when nobody wants it.</summary>
    public void WhenDone(Action<Job<T>> callback)
    {
        if (isUnwanted)
            return;
        if (IsDone)
            callback(this);
        else
            World.Routines.Start(null, Wait());

        System.Collections.IEnumerator Wait()
        {
            yield return this;
            if (!isUnwanted)
                callback(this);
        }
    }

    public override void Dispose()
    {
        if (IsTaken || isUnwanted)
            return;
        isUnwanted = true;
#pragma warning disable RS0030 // What is still being made is disposed by its own thread: nobody else has seen it.
        task.ContinueWith(static made => (made.Result as IDisposable)?.Dispose(), TaskContinuationOptions.ExecuteSynchronously);
#pragma warning restore RS0030
    }
}

/// <summary>The jobs that end with their owner.</summary>
sealed class JobList
{
    readonly List<Job> jobs = [];

    public Job<T> Start<T>(Func<T> work)
    {
        jobs.RemoveAll(static job => job.IsTaken);
        var job = new Job<T>(work);
        jobs.Add(job);
        return job;
    }

    public void End()
    {
        jobs.ForEach(static job => job.Dispose());
        jobs.Clear();
    }
}
