using Vantor.Engine;
using Vantor.Ui;
using Vantor.Util;

/// A large dialog that a screen opens itself, without a queue. While one is open the game behind it holds still.
public class StaticDialog : Dialog
{
    public const string ShownNotification = "StaticDialogShown";
    public const string HiddenNotification = "StaticDialogHidden";

    static SceneObject? activeStaticDialog;

    static StaticDialog() => FreshStart.Add(static () => activeStaticDialog = null);

    /// The one that is open. Other screens that behave like dialogs name themselves here too.
    public static SceneObject? ActiveStaticDialog
    {
        get => activeStaticDialog.OrNull();
        set
        {
            var wasShown = activeStaticDialog != null;
            activeStaticDialog = value;
            if (wasShown != (value != null))
                NotificationCenter.DefaultCenter.PostNotification(
                    value != null ? ShownNotification : HiddenNotification,
                    typeof(StaticDialog)
                );
        }
    }

    /// It may close even while a message lies over it.
    public bool DialogFinished { get; set; }

    public override bool CanClose => DialogFinished || MessageQueueManager.Instance.ActiveQueue == null;

    protected override void OnStart()
    {
        base.OnStart();
        ActiveStaticDialog = Object;
    }

    protected override void OnDestroy()
    {
        ActiveStaticDialog = null;
        base.OnDestroy();
    }
}
