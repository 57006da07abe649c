using System.Collections;
using Vantor.Engine;
using Vantor.Orvane.TeamPlay;
using Vantor.Util;

namespace Halvik;

/// <summary>
/// One wait dialog for a chain of calls to the server. It goes away whatever happens: when the chain ends it, the player
/// cancels, a step throws or the time is up. From then on late answers are dropped.
/// </summary>
public sealed class ServerWait
{
    /// <summary>The time limit for the whole chain, in seconds.</summary>
    const float TimeLimit = 30;

    readonly IDisposable dialog;
    readonly Action<Response> failed;
    readonly object? timer;
    bool isOver,
        hasFailed;

    /// <summary>Opens the dialog. `failed` is called when a step throws and when the time is up.</summary>
    public ServerWait(string message, string title, Action<Response> failed, bool mayCancel = false, float delay = 0, bool inFront = false)
    {
        this.failed = failed;
        dialog = WaitDialog.During(message, title, mayCancel ? End : null, delay, inFront: inFront);
        timer = ThreadingUtil.Instance.RunLater(GiveUpInTime());
    }

    /// <summary>Runs a step of the chain: its beginning, or what is done with an answer.</summary>
    public void Step(Action step)
    {
        if (!isOver)
            Guard(step);
    }

    /// <summary>Runs a step and reports what it throws, also after the dialog has closed.</summary>
    void Guard(Action step)
    {
        try
        {
            step();
        }
        catch (Exception e)
        {
            World.Report(e, "A step of a wait for the server failed");
            Fail(new(ErrorType.BadResponse, e));
        }
    }

    /// <summary>Closes the dialog and goes on, unless it is closed already.</summary>
    public void Finish(Action next) => Step((Action)End + next);

    void End()
    {
        if (isOver)
            return;
        isOver = true;
        ThreadingUtil.Instance.CancelRunLater(timer);
        dialog.Dispose();
    }

    void Fail(Error error)
    {
        End();
        if (hasFailed)
            return;
        hasFailed = true;
        Guard(() => failed(new() { Error = error }));
    }

    /// <summary>Ends the wait when the time is up. It counts real time, as the game may stand still behind the dialog.</summary>
    IEnumerator GiveUpInTime()
    {
        yield return Wait.RealSeconds(TimeLimit);
        Step(() => Fail(new(ErrorType.NetworkError, "No answer in time")));
    }
}
