/*
 * Builds a screen with one button for each entry of a table of sample messages and one for each
 * screen template. A press queues or opens that dialog and hands it a callback into the room,
 * which adds the answer to a list and rewrites a line of text at the bottom. The room is made
 * before its buttons, whose actions capture it, and is then added to the canvas, so that routines
 * and delayed calls can run on it.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Saving;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik;

/// <summary>Every dialog by a press, filled with samples, and what the player answered last.</summary>
public sealed class DialogsRoom : Component
{
    /// <summary>
    /// A new entry here is enough to get a button, since Build walks the table. The table is static
    /// and has no room of its own, so each action is given one when pressed. "Purse is full"
    /// ignores it, so closing that dialog leaves the line of answers as it was.
    /// </summary>
    static readonly (string Name, Action<DialogsRoom> Open)[] Messages =
    [
        ("Alert", room => GameMessages.QueueAlert("The pike took your lure, your line and a little of your pride.", "Alert", room.Tell)),
        (
            "Question",
            room =>
                GameMessages.QueueMessage(
                    "There are 6 minutes left on your outing.<br>The 3 fish in your net go to market.",
                    "Row back to shore?",
                    room.Tell,
                    "Keep fishing",
                    "Row home"
                )
        ),
        (
            "Three buttons",
            room =>
                GameMessages.QueueMessage(
                    new DialogMessage("Your live well is full.", "Where to with it?", "Release", "Sell", "Cancel"),
                    room.Tell
                )
        ),
        ("Without a title", room => GameMessages.QueueAlert("Nothing is biting.", null, room.Tell)),
        (
            "A long story",
            room =>
                GameMessages.QueueAlert(
                    string.Concat(
                        Enumerable.Repeat("The wind turned, the line sang, and the old pike looked at me as if I owed her money. ", 10)
                    ),
                    "So there I was",
                    room.Tell
                )
        ),
        (
            "Delayed",
            room => GameMessages.QueueMessage(new DelayedDialogMessage("This took its time.", "Patience", "OK", null, null, .8f), room.Tell)
        ),
        ("Covered", Cover),
        ("First start", room => TemplateRoom.QueueDialog("TutorialOrLogin", room.Tell)),
        ("Wait for it", room => room.StartRoutine(room.WaitForIt())),
        ("Purse is full", _ => StandardDialog.ShowCurrencyMaxedOut(CurrencyType.Basic)),
        (
            "Before the game",
            room =>
                GUIDialog.ShowDialog(
                    room.Object,
                    "This window needs nothing of the game's own.",
                    "Plain",
                    "OK",
                    "Cancel",
                    result => room.Tell($"Plain: {result}")
                )
        ),
    ];

    /// <summary>
    /// Looked up at each use, so a press goes to the queue of the manager that exists then.
    /// </summary>
    static MessageQueue GameMessages => MessageQueueManager.Instance.GameMessages;

    /// <summary>Opens a dialog, and a moment later an alert of the system, which goes in front of it.</summary>
    static void Cover(DialogsRoom room)
    {
        GameMessages.QueueAlert("I was here first.", "From the game", room.Tell);
        // Both alerts report to the same room, so the line of answers also shows which of them was
        // closed first.
        room.Invoke(() => MessageQueueManager.Instance.SystemMessages.QueueAlert("But this cannot wait.", "From the system", room.Tell), 1);
    }

    System.Collections.IEnumerator WaitForIt()
    {
        // Set by the dialog's cancel callback and read by the loop once a frame, so a cancel ends
        // the wait at the next check.
        var isTired = false;
        // Counts down three seconds of unscaled time, so a slowed or halted game clock does not
        // prolong it. Leaving the loop either way disposes of the dialog before the outcome is
        // told.
        using (WaitDialog.During("Asking the harbor master...", "License", cancelled: () => isTired = true))
            for (var left = 3f; left > 0 && !isTired; left -= Clock.UnscaledDeltaTime)
                yield return null;
        Tell(isTired ? "Got tired of waiting" : "He says yes");
    }

    readonly Text told = new("Nothing answered yet", 38) { Name = "Told" };
    readonly List<string> answers = [];

    /// <summary>
    /// A message without a title, or one that is no DialogMessage, goes by its ID instead.
    /// </summary>
    void Tell(MessageQueue.MessageResult answer) =>
        Tell($"{(answer.Message as DialogMessage)?.Title ?? answer.Message.ID}: {answer.Result}");

    void Tell(string answer)
    {
        answers.Add(answer);
        // The list keeps all answers but only the last three are shown, oldest first: after A, B,
        // C and D the line reads B, C, D.
        told.Value = string.Join("   ·   ", answers.TakeLast(3));
    }

    public static void Build(Scene scene)
    {
        var room = new DialogsRoom();
        var templates = new Grid(4, 22) { CellSize = new(400, 92) };
        foreach (var name in ScreenTemplates.Names)
            templates.Add(new Button(name, Face.Blue, pressed: () => TemplateRoom.QueueDialog(name, room.Tell)) { LabelSize = 34 });
        var messages = new Grid(4, 22) { CellSize = new(400, 92) };
        foreach (var (name, open) in Messages)
            messages.Add(new Button(name, Face.Green, pressed: () => open(room)) { LabelSize = 34 });
        scene.Add(
            new Canvas("Dialogs")
            {
                Components = { room },
                Children =
                {
                    new Backdrop(),
                    new TopBar("Dialogs"),
                    new Column(26)
                    {
                        At = Place.Top(138),
                        Children =
                        {
                            Gallery.Part("Messages", messages),
                            Gallery.Part("Templates", new ScrollView(templates) { Height = 330 }),
                            room.told,
                        },
                    },
                },
            }
        );
    }
}
