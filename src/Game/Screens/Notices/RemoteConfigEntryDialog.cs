/*
 * Builds the news dialog and queues remote messages for it. Show reads its texts when the dialog
 * is made, and the answer callback runs the message's app action only after a Yes.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik;

/// <summary>The dialog for messages among the remote values. A message may also name another template.</summary>
public static class RemoteConfigEntryDialog
{
    public const string Template = nameof(RemoteConfigEntryDialog);

    public static SceneObject Build()
    {
        var dialog = new Dialog();
        return dialog.OnCard(
            Template,
            "News",
            "Something is stirring on the lakes.",
            picture: new Picture(Icons.News, 120) { Colour = Palette.Orange },
            buttons: [new Button("Show me", Face.Orange, pressed: dialog.Yes), new Button("Close", Face.Blue, pressed: dialog.No)]
        );
    }

    public static void Show(ObjectDictionary message)
    {
        // Shared by both callbacks: LoadMessageData sets it once the dialog exists, and the answer
        // reads it later. It stays false for a dialog with fewer than two buttons, so no action
        // runs from there.
        var hasAction = false;
        MessageQueueManager.Instance.GameMessages.QueueMessage(
            new PrefabDialogMessage(Field("DialogPrefab"), made => LoadMessageData(made.Require<Dialog>())),
            answer =>
            {
                if (hasAction && answer.Result == DialogResult.Yes && Field("AppAction") is { Length: > 0 } action)
                    Overlay.ActiveOverlay.OrNull()?.HandleAppAction(action, Field("AppInfo"), null);
            }
        );

        // A single button closes the dialog, and stays as it is.
        void LoadMessageData(Dialog dialog)
        {
            (dialog.TitleText, dialog.Message) = (Field("MessageTitle"), Field("MessageText"));
            if (dialog.Buttons is not [var first, _, ..])
                return;
            // Without ButtonText the first button is hidden and the action is off, which leaves
            // the second button to close.
            first.Label = Field("ButtonText");
            first.Shown = hasAction = Field("ButtonText") != "";
        }

        // A missing field reads as empty text, so callers need no null checks.
        string Field(string name) => message.GetStringValue(name, "") ?? "";
    }
}
