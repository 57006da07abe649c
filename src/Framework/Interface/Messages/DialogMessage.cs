namespace Vantor.Ui;

/// <summary>An alert or a question. A null label leaves out its button.</summary>
public class DialogMessage(string? message, string? title, string? yes, string? no = null, string? cancel = null, string? messageID = null)
    : IQueueableMessage
{
    string? message = message,
        title = title,
        yes = yes,
        no = no,
        cancel = cancel;

    /// <summary>The message's id; unless one is given, it is made of the title and the message.</summary>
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

    /// <summary>Called each time that the dialog is shown.</summary>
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
        // The dialog is forgotten first, so that its answer no longer counts.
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
        // The callback may have queued the message again, so that it shows another dialog already.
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
