namespace Vantor.Ui;

/// <summary>An alert or a question that appears only after a while.</summary>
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
    protected override AbstractDialog? CreateAndDisplay()
    {
        var dialog = base.CreateAndDisplay();
        dialog?.DisplayDelay = delay;
        return dialog;
    }
}
