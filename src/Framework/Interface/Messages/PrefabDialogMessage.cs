using Vantor.Engine;
using Vantor.Util;

namespace Vantor.Ui;

/// <summary>A dialog made from a template object that has to be loaded first.</summary>
public abstract class AbstractPrefabDialogMessage(Action<SceneObject>? configureCallback) : IQueueableMessage
{
    AbstractDialog? loadedDialog;

    /// <summary>How many loads are under way, and how many of those, the oldest ones, are not wanted any more.</summary>
    int loadingCount,
        hiddenCount;

    public abstract string ID { get; }
    public virtual IQueueableMessageDisplayer? Queue { get; set; }

    /// <summary>Loads the template; the callback gets null when there is none. It may be called before this returns.</summary>
    protected abstract void LoadPrefab(Action<SceneObject?> onLoaded);

    public virtual void Show()
    {
        loadingCount++;
        LoadPrefab(Display);
    }

    void Display(SceneObject? template)
    {
        loadingCount--;
        if (hiddenCount > 0)
        {
            hiddenCount--;
            return;
        }
        if (MessageQueueManager.Instance.DialogRoot is not { } root)
            return;
        SceneObject? made = null;
        try
        {
            made = template?.Clone() ?? throw new KeyNotFoundException("There is no such template.");
            var dialog = made.Require<AbstractDialog>();
            root.Add(made);
            configureCallback?.Invoke(made);
            dialog.Callback = DialogDismissed;
            loadedDialog = dialog;
        }
        catch (Exception e)
        {
            World.Report(e, $"The dialog \"{ID}\" cannot be shown");
            made?.Destroy();
            Queue?.MessageDismissed(this, DialogResult.Destroyed);
        }
    }

    public virtual void Hide()
    {
        if (loadedDialog is { } dialog)
        {
            loadedDialog = null;
            DialogMessage.Close(dialog);
        }
        else if (loadingCount > hiddenCount)
        {
            hiddenCount++;
        }
    }

    void DialogDismissed(AbstractDialog? dialog, DialogResult result)
    {
        dialog!.Callback = null;
        loadedDialog = null;
        Queue?.MessageDismissed(this, result, dialog.DismissedInfo);
    }
}

/// <summary>A dialog from the template of that name. The callback fills it in before it is seen.</summary>
public class PrefabDialogMessage(string prefabName, Action<SceneObject>? configureCallback = null)
    : AbstractPrefabDialogMessage(configureCallback)
{
    public override string ID => prefabName;

    protected override void LoadPrefab(Action<SceneObject?> onLoaded) => PrefabLoader.Load(prefabName, onLoaded);
}
