using System.Collections;
using Vantor.Engine;
using Vantor.Orvane.TeamPlay;
using Vantor.Util;

/// <summary>
/// One wait dialog over a chain of the server's answers. It goes away whatever happens: when the chain ends it, the player
/// cancels, a step throws or the time is up. From then on late answers are dropped.
/// </summary>
public sealed class ServerWait
{
    /// <summary>Seconds for the whole chain.</summary>
    const float TimeLimit = 30;

    readonly IDisposable dialog;
    readonly Action<Response> failed;
    readonly object? timer;
    bool isOver,
        hasFailed;

    /// <summary>`failed` hears of a step that threw and of the time limit.</summary>
    public ServerWait(string message, string title, Action<Response> failed, bool mayCancel = false, float delay = 0, bool inFront = false)
    {
        this.failed = failed;
        dialog = WaitDialog.During(message, title, mayCancel ? End : null, delay, inFront: inFront);
        timer = ThreadingUtil.Instance.RunLater(GiveUpInTime());
    }

    /// <summary>Wraps the beginning of the chain, and what is done with each answer.</summary>
    public void Step(Action step)
    {
        if (!isOver)
            Guard(step);
    }

    /// <summary>Also what throws after the dialog has gone is told.</summary>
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

    /// <summary>Takes the dialog away and goes on, unless it is gone already.</summary>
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

    /// <summary>On real time: the game may stand still behind the dialog.</summary>
    IEnumerator GiveUpInTime()
    {
        yield return Wait.RealSeconds(TimeLimit);
        Step(() => Fail(new(ErrorType.NetworkError, "No answer in time")));
    }
}
