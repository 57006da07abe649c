using Vantor.Ui;

namespace Halvik;

/// <summary>A line of the guide that waits its turn among the other messages.</summary>
public sealed class ZAZDialogMessage(ZAZMessage message, ZAZFlags flags) : DialogMessage(message.Message, null, null)
{
    public ZAZMessage ZAZMessage => message;
    public ZAZFlags Flags => flags;
    public float FirstDisplayDelay { get; init; }

    protected override AbstractDialog? CreateAndDisplay()
    {
        ZAZDialog? shown = null;
        return shown = ZAZDialog.MakeZAZSay(message, FirstDisplayDelay, flags, () => DialogDismissed(shown, DialogResult.Dismissed));
    }
}

public static class ZAZMessageQueueExtensions
{
    /// <summary>Queues a line of the guide. One that the script lacks is passed over, and the callback runs all the same.</summary>
    public static void QueueZAZAlert(
        this MessageQueue queue,
        ZAZMessage? message,
        float displayDelay = 0,
        ZAZFlags flags = ZAZFlags.None,
        MessageQueue.MessageCallback? callback = null
    ) =>
        queue.QueueMessage<IQueueableMessage>(
            message is { Message: not "" }
                ? new ZAZDialogMessage(message, flags) { FirstDisplayDelay = displayDelay }
                : new InvisibleActionMessage(),
            callback
        );
}
