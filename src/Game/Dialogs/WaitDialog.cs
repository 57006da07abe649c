using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Ui;

namespace Halvik;

/// <summary>Tells the player that something takes a moment.</summary>
public sealed class WaitDialog : Dialog
{
    public const string Template = "WaitDialog";

    /// <summary>Whether there is a button to cancel; without it the player must wait.</summary>
    public bool CancelButtonVisible
    {
        get => Buttons[1].Shown;
        set
        {
            (Buttons[1].Shown, CanCloseWithEscape) = (value, value);
            Buttons[1].Object.Parent!.Active = value;
        }
    }

    public static SceneObject Build()
    {
        var dialog = new WaitDialog();
        return dialog.OnCard(
            Template,
            "Please wait",
            width: 820,
            picture: new Column(0) { Padding = (0, 14), Children = { new Spinner(150) { Colour = Palette.Orange } } },
            buttons: [new Button("OK", Face.Orange) { Shown = false }, new Button("Cancel", Face.Blue, pressed: dialog.Cancel)]
        );
    }

    /// <summary>
    /// Shows a wait dialog while work is under way. Dispose what is returned when the work has ended, well or badly, to close
    /// the dialog. `cancelled` makes a button for the player who does not want to wait.
    /// <code>using (WaitDialog.During("Asking the harbor master...", cancelled: request.Stop)) yield return request;</code>
    /// </summary>
    public static IDisposable During(
        string message,
        string title = "",
        Action? cancelled = null,
        float displayDelay = 0,
        MessageQueue? queue = null,
        bool inFront = false
    ) => new Wait(message, title, cancelled, displayDelay, queue ?? MessageQueueManager.Instance.GameMessages, inFront);

    sealed class Wait : IDisposable
    {
        readonly WaitMessage message;
        readonly MessageQueue queue;
        bool isOver;

        public Wait(string text, string title, Action? cancelled, float displayDelay, MessageQueue queue, bool inFront)
        {
            this.queue = queue;
            message = queue.InsertMessage(
                inFront ? 0 : queue.NumberOfMessages(),
                new WaitMessage(made =>
                {
                    var dialog = made.Require<WaitDialog>();
                    (dialog.Message, dialog.TitleText, dialog.DisplayDelay) = (text, title, displayDelay);
                    dialog.CancelButtonVisible = cancelled != null;
                }),
                answer =>
                {
                    if (!isOver && answer.Result != DialogResult.Destroyed)
                        cancelled?.Invoke();
                    isOver = true;
                }
            );
        }

        public void Dispose()
        {
            if (isOver)
                return;
            isOver = true;
            queue.Remove(message, DialogResult.Dismissed);
        }
    }

    /// <summary>The message of one wait. There may be several at once, and each must close its own.</summary>
    internal sealed class WaitMessage(Action<SceneObject> configure) : PrefabDialogMessage(Template, configure)
    {
        static int count;

        public override string ID { get; } = $"{Template} {++count}";
    }
}
