using System.Runtime.ExceptionServices;

namespace Halvik.Tests;

/// <summary>Runs something on another thread and waits for its end.</summary>
static class Worker
{
    public static void Run(Action action)
    {
        // As in the program, which makes this service before another thread needs it.
        _ = Vantor.Util.ThreadingUtil.Instance;
        Exception? failure = null;
        var thread = new Thread(() =>
        {
            try
            {
                action();
            }
            catch (Exception e)
            {
                failure = e;
            }
        });
        thread.Start();
        thread.Join();
        if (failure != null)
            ExceptionDispatchInfo.Throw(failure);
    }
}
