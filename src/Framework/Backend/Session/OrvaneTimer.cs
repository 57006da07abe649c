using System.Collections;
using Vantor.Engine;
using Vantor.Util;

namespace Vantor.Orvane;

/// <summary>
/// Schedules the exchanges: one at the start, the next five minutes after each, and a last short one when it is stopped.
/// A send that starts at once builds and sends its request inside the call. Main thread only.
/// </summary>
public sealed class OrvaneTimer(OrvaneClient client)
{
    const float Timeout = 15,
        LastTimeout = 5;

    /// <summary>The lock. It must be re-entrant, since a send that starts at once takes it again.</summary>
    readonly object lockObject = new();
    float normalDelaySeconds = 300;
    bool running,
        pausedForTesting;
    int sendsUnderWay;

    /// <summary>The send that waits for its time or was started at once; null for one that the schedule has started.</summary>
    Routine? runLaterReceipt;

    static OrvaneTimer() => FreshStart.Add(static () => Sending = null);

    /// <summary>Raised at the start of every exchange with the backend.</summary>
    public static event Action? Sending;

    public bool IsSending => sendsUnderWay > 0;

    public bool IsRunning() => running;

    public void Start()
    {
        lock (lockObject)
        {
            running = true;
            Schedule(Timeout);
        }
    }

    public void Stop()
    {
        lock (lockObject)
        {
            if (!running || pausedForTesting)
                return;
            running = false;
            SendEarly(LastTimeout);
        }
    }

    /// <summary>Brings the next exchange forward.</summary>
    public void Trigger() => SendEarly(Timeout);

    public void PauseForTesting() => pausedForTesting = true;

    public void ResumeForTesting()
    {
        pausedForTesting = false;
        Trigger();
    }

    public void TestingSetNormalDelayAsSeconds(float seconds) => Schedule(Timeout, normalDelaySeconds = seconds);

    public bool UnitTestRunLaterReceiptIsNull() => runLaterReceipt == null;

    public object UnitTestGetLockObject() => lockObject;

    void SendEarly(float timeout)
    {
        lock (lockObject)
            if (runLaterReceipt != null)
                Schedule(timeout);
    }

    void Schedule(float timeout, float delay = 0)
    {
        lock (lockObject)
        {
            runLaterReceipt?.Stop();
            // A send that failed before it reached the network is over by now, and has scheduled the next one itself.
            if (ThreadingUtil.Instance.RunLater(Send(timeout, delay)) is Routine { IsDone: false } send)
                runLaterReceipt = send;
        }
    }

    IEnumerator Send(float timeout, float delay)
    {
        // The delay is in real seconds, because the game's own time stands still in a pause.
        if (delay > 0)
            yield return Wait.RealSeconds(delay);
        lock (lockObject)
            runLaterReceipt = null;
        sendsUnderWay++;
        try
        {
            Sending?.Invoke();
            yield return client.Send(timeout);
        }
        finally
        {
            sendsUnderWay--;
        }
        if (running)
            Schedule(Timeout, normalDelaySeconds);
    }
}
