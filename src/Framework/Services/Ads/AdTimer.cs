using System.Collections;
using Vantor.Engine;
using Vantor.Util;

namespace Vantor.Orvane;

/// <summary>
/// One delayed call at a time, in real seconds: slow motion must not stretch the delays of advertisements, nor a pause stop them.
/// </summary>
public sealed class AdTimer
{
    object? receipt;

    public bool IsRunning => receipt != null;

    /// <summary>Replaces the pending call. The action runs on the main thread, in the next frame at the earliest.</summary>
    public void Start(float seconds, Action action)
    {
        Stop();
        receipt = ThreadingUtil.Instance.RunLater(Run(seconds, action));
    }

    public void Stop()
    {
        ThreadingUtil.Instance.CancelRunLater(receipt);
        receipt = null;
    }

    IEnumerator Run(float seconds, Action action)
    {
        yield return Wait.RealSeconds(seconds > 0 ? seconds : 0);
        receipt = null;
        action();
    }
}
