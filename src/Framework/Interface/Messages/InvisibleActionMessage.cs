using Vantor.Engine;
using Vantor.Util;

namespace Vantor.Ui;

/// <summary>
/// Shows nothing and ends by itself. Its callback runs when everything queued before it has been answered;
/// with a delay it also keeps the queue waiting so long.
/// </summary>
public sealed class InvisibleActionMessage(float delay = 0) : IQueueableMessage
{
    static int autoIncrement = 1;
    readonly int idx = autoIncrement++;
    object? pending;

    static InvisibleActionMessage() => FreshStart.Add(static () => autoIncrement = 1);

    public string ID => $"invisibleMessage{idx}";
    public IQueueableMessageDisplayer? Queue { get; set; }

    public void Show()
    {
        if (delay <= 0)
            End();
        else
            pending = ThreadingUtil.Instance.RunLater(End, delay);
    }

    public void Hide()
    {
        ThreadingUtil.Instance.CancelRunLater(pending);
        pending = null;
    }

    void End()
    {
        pending = null;
        Queue?.MessageDismissed(this, DialogResult.Dismissed);
    }
}
