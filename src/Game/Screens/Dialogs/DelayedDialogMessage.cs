using Vantor.Ui;

/// An alert or a question that appears only after a while.
public sealed class DelayedDialogMessage(
    string? message,
    string? title,
    string? yes,
    string? no,
    string? cancel,
    float delay,
    string? messageID = null
) : DialogMessage(message, title, yes, no, cancel, messageID)
{
    protected override AbstractDialog? CreateAndDisplay() =>
        global::Dialog.ShowAlert(MessageQueueManager.Instance.DialogRoot!, Message, Title, Yes, No, Cancel, DialogDismissed, delay);
}
