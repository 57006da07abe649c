/*
 * Open adds the canvas for dialogs to the persistent scene and takes over the alerts of the save
 * system. ShowSaveAlert queues each alert as a dialog message and returns an action that withdraws
 * it.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Saving;
using Vantor.Ui;

namespace Halvik;

/// <summary>The layer in front of every scene on which dialogs appear.</summary>
public static class Dialogs
{
    const int Order = 1000;

    public static void Open()
    {
        Scenes.Persistent.Add(new Canvas("Dialogs", Order) { Components = { new DialogRoot() } });
        SaveDoors.ShowAlert = ShowSaveAlert;
    }

    static Action ShowSaveAlert(SaveAlert alert)
    {
        var messages = MessageQueueManager.Instance.SystemMessages;
        var isTakenAway = false;
        var message = new DialogMessage(alert.Text, alert.Title, alert.Button);
        // An alert without a button must not be closed by the player, so Escape is turned off once
        // its dialog exists.
        if (alert.Button == null)
            message.OnCreate += static dialog => (dialog as Dialog)?.CanCloseWithEscape = false;
        messages.QueueMessage(
            message,
            _ =>
            {
                if (!isTakenAway)
                    alert.Pressed?.Invoke();
            }
        );
        return () =>
        {
            // Set before Remove, so that if removal runs the callback, it does not count as a
            // press.
            isTakenAway = true;
            messages.Remove(message, DialogResult.Dismissed);
        };
    }
}
