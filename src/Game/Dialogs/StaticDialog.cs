using Vantor.Engine;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik;

/// <summary>A large dialog that a screen opens itself, without a queue. While one is open the game behind it holds still.</summary>
public class StaticDialog : Dialog
{
    public const string ShownNotification = "StaticDialogShown";
    public const string HiddenNotification = "StaticDialogHidden";

    static SceneObject? activeStaticDialog;

    static StaticDialog() => FreshStart.Add(static () => activeStaticDialog = null);

    /// <summary>The static dialog that is open. Other screens that behave like dialogs set themselves here too.</summary>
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

    /// <summary>Whether the dialog may close even while a message lies over it.</summary>
    public bool DialogFinished { get; set; }

    public override bool CanClose => DialogFinished || MessageQueueManager.Instance.ActiveQueue == null;

    /// <summary>
    /// Shows a copy of the template behind all messages. It cannot close before those have, as they must stay within reach.
    /// </summary>
    public static void Open<T>(string template, Action<T> configure)
        where T : StaticDialog =>
        PrefabLoader.Load(
            template,
            loaded =>
            {
                if (loaded == null || MessageQueueManager.Instance.DialogRoot is not { } root)
                    return;
                var made = root.Add(loaded.Clone());
                made.SiblingIndex = 0;
                configure(made.Require<T>());
            }
        );

    protected override void OnStart()
    {
        base.OnStart();
        ActiveStaticDialog = Object;
    }

    protected override void OnDestroy()
    {
        // The next dialog may have opened while this one faded.
        if (activeStaticDialog == Object || !activeStaticDialog.Exists())
            ActiveStaticDialog = null;
        base.OnDestroy();
    }
}
