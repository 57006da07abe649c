using Vantor.Engine;
using Vantor.Util;

namespace Vantor.Ui;

/// <summary>What every dialog on the screen has in common: a message, a title, buttons, and exactly one answer.</summary>
public abstract class AbstractDialog : Component
{
    /// <summary>Called with the answer. The dialog is null when the plain fallback window was shown in its place.</summary>
    public delegate void DialogDismissedCallback(AbstractDialog? dialog, DialogResult result);

    static AbstractDialog() => FreshStart.Add(static () => DialogPrefab = null);

    /// <summary>The template of alerts and questions.</summary>
    public static AbstractDialog? DialogPrefab { get; private set; }

    public DialogDismissedCallback? Callback { get; set; }
    public bool Dismissed { get; private set; }

    /// <summary>Seconds before the dialog appears.</summary>
    public float DisplayDelay { get; set; }

    /// <summary>More results than the answer, for dialogs that have any. It is filled before the dialog is dismissed.</summary>
    public ObjectDictionary? DismissedInfo { get; protected set; }

    public abstract string Message { get; set; }

    /// <summary>Whether the dialog can close. While it is false, it stays whatever is pressed.</summary>
    public virtual bool CanClose => true;
    public abstract string TitleText { get; set; }

    public abstract void AddButton(string title, Action action);

    protected override void OnStart() => AnimateIn();

    protected abstract void AnimateIn();

    /// <summary>Plays the dialog's end and destroys its object.</summary>
    protected abstract void AnimateOutAndDestroy();

    public virtual void Yes() => Dismiss(DialogResult.Yes);

    public virtual void No() => Dismiss(DialogResult.No);

    public virtual void Cancel() => Dismiss(DialogResult.Cancel);

    public virtual void Dismiss() => Dismiss(DialogResult.Dismissed);

    /// <summary>Answers whoever waits for this dialog, when it is destroyed without an answer.</summary>
    protected override void OnDestroy()
    {
        if (!Dismissed)
            End(DialogResult.Destroyed);
    }

    protected void Dismiss(DialogResult result)
    {
        if (!CanClose)
            return;
        if (Dismissed)
            EngineLog.Write(LogLevel.Info, $"Ignoring attempt to dismiss dialog a second time with result {result}");
        else
            End(result);
    }

    void End(DialogResult result)
    {
        Dismissed = true;
        if (result != DialogResult.Destroyed)
            AnimateOutAndDestroy();
        Callback?.Invoke(this, result);
    }

    /// <summary>Names in the log what the player reads. What comes twice shows there.</summary>
    protected static void LogTold(string words) => EngineLog.Write(LogLevel.Info, $"Told: {words.ReplaceLineEndings(" ").Trim()}");

    public static void InitializeWithDialogPrefab(AbstractDialog template) => DialogPrefab = template;

    /// <summary>
    /// Shows an alert or a question; a label that is missing is a button less. Null when there is no template yet and the
    /// plain fallback window is shown.
    /// </summary>
    public static AbstractDialog? ShowAlert(
        SceneObject parent,
        string? message,
        string? title,
        string? yes,
        string? no = null,
        string? cancel = null,
        DialogDismissedCallback? callback = null
    )
    {
        if (DialogPrefab == null)
        {
            EngineLog.Write(LogLevel.Warning, "Cannot show custom dialog since it has not been initialized. Using GUI dialog instead");
            GUIDialog.ShowDialog(parent, message, title, yes, no, result => callback?.Invoke(null, (DialogResult)result));
            return null;
        }
        var dialog = DialogPrefab.Object.Clone().Require<AbstractDialog>();
        dialog.InitializeAlert(parent, message, title, yes, no, cancel, callback);
        return dialog;
    }

    public void InitializeAlert(
        SceneObject parent,
        string? message,
        string? title,
        string? yes,
        string? no,
        string? cancel,
        DialogDismissedCallback? callback
    )
    {
        parent.Add(Object);
        Callback = callback;
        Message = message ?? "";
        LogTold($"{title} {message}");
        if (yes != null)
            AddButton(yes, Yes);
        if (no != null)
            AddButton(no, No);
        if (cancel != null)
            AddButton(cancel, Cancel);
        TitleText = title ?? "";
    }
}

/// <summary>Sits on the start-up object and names the template of alerts and questions.</summary>
public sealed class DialogInitialization : Component
{
    public required AbstractDialog DialogPrefab { get; init; }

    public void DoInitialization() => AbstractDialog.InitializeWithDialogPrefab(DialogPrefab);
}
