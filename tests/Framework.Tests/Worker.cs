using System.Runtime.ExceptionServices;

namespace Halvik.Tests;

/// <summary>Runs something on another thread and waits for its end.</summary>
static class Worker
{
    public static void Run(Action action)
    {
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
