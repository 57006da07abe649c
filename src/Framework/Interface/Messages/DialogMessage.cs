using System.Runtime.CompilerServices;

namespace Vantor.Ui;

/// <summary>An alert or a question. A label that is null is a button less.</summary>
public class DialogMessage(string? message, string? title, string? yes, string? no = null, string? cancel = null, string? messageID = null)
    : IQueueableMessage
{
    string? message = message,
        title = title,
        yes = yes,
        no = no,
        cancel = cancel;

    /// <summary>Without one given, the title and the message make it.</summary>
    public virtual string ID { get; } = messageID ?? title + message;

    public virtual IQueueableMessageDisplayer? Queue { get; set; }

    public string? Message
    {
        get => message;
        set => Change(out message, value);
    }
    public string? Title
    {
        get => title;
        set => Change(out title, value);
    }
    public string? Yes
    {
        get => yes;
        set => Change(out yes, value);
    }
    public string? No
    {
        get => no;
        set => Change(out no, value);
    }
    public string? Cancel
    {
        get => cancel;
        set => Change(out cancel, value);
    }

    /// <summary>Each time it comes to the screen.</summary>
    public event Action<AbstractDialog?>? OnCreate;

    public AbstractDialog? Dialog { get; private set; }

    void Change(out string? text, string? value)
    {
        if (Queue != null)
            throw new InvalidOperationException("Message already queued");
        text = value;
    }

    public virtual void Show()
    {
        Dialog = CreateAndDisplay();
        OnCreate?.Invoke(Dialog);
    }

    public virtual void Hide()
    {
        var dialog = Dialog;
        // Forgotten first: its answer no longer counts.
        Dialog = null;
        Close(dialog);
    }

    protected virtual AbstractDialog? CreateAndDisplay() =>
        AbstractDialog.ShowAlert(MessageQueueManager.Instance.DialogRoot!, Message, Title, Yes, No, Cancel, DialogDismissed);

    protected void DialogDismissed(AbstractDialog? closedDialog, DialogResult result)
    {
        if (closedDialog != Dialog)
            return;
        Queue?.MessageDismissed(this, result);
        // Its owner may have queued it again, and it is back already.
        if (Dialog == closedDialog)
            Dialog = null;
    }

    /// <summary>Takes a dialog off the screen even when it does not want to close.</summary>
    internal static void Close(AbstractDialog? dialog)
    {
        if (dialog is not { Dismissed: false, IsDestroyed: false })
            return;
        dialog.Callback = null;
        dialog.Dismiss();
        if (!dialog.Dismissed)
            dialog.Object.Destroy();
    }
}
