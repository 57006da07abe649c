/*
 * Tests the order in which messages are shown, hidden and answered across the queues of
 * MessageQueueManager. System messages come before game messages and these before low priority
 * ones, and one message is shown at a time, provided there is a DialogRoot. Note writes its Show
 * and Hide calls into told, where callbacks and notifications land as well, so one string shows
 * the whole sequence. TakeTold empties the list, so each check covers what happened since the last
 * one.
 */
using Vantor.Engine;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik.Tests;

public class MessageQueueTests : CleanTest
{
    readonly List<string> told = [];

    static MessageQueueManager Manager => MessageQueueManager.Instance;

    /// <summary>
    /// Several tests provoke exceptions that get logged; this keeps them out of the output.
    /// </summary>
    public MessageQueueTests() => EngineLog.PrintFrom = LogLevel.Exception + 1;

    /// <summary>A message that writes down what happens to it.</summary>
    sealed class Note(string id, List<string> told, Action<Note>? shown = null) : IQueueableMessage
    {
        public string ID => id;
        /// <summary>
        /// Set by the queue that takes the message, and null until then, so Answer needs a queued
        /// note.
        /// </summary>
        public IQueueableMessageDisplayer? Queue { get; set; }

        public void Show()
        {
            // Written before the hook runs, so a note that throws or answers itself while showing
            // still has its entry first.
            told.Add($"show {id}");
            shown?.Invoke(this);
        }

        public void Hide() => told.Add($"hide {id}");

        public void Answer(DialogResult result = DialogResult.Yes) => Queue!.MessageDismissed(this, result);
    }

    Note MakeNote(string id, Action<Note>? shown = null) => new(id, told, shown);

    void Tell(MessageQueue.MessageResult result) => told.Add($"{result.Message.ID}: {result.Result}");

    static DialogRoot OpenRoot() => Scenes.Persistent.Add(new SceneObject("Root")).Add(new DialogRoot());

    string TakeTold()
    {
        var text = string.Join(", ", told);
        told.Clear();
        return text;
    }

    [Fact]
    public void The_most_urgent_message_shows_and_the_one_it_covers_comes_back_without_an_answer()
    {
        OpenRoot();
        var first = MakeNote("first");
        var second = MakeNote("second");
        var urgent = MakeNote("urgent");
        var system = MakeNote("system");
        var low = MakeNote("low");
        Manager.LowPriorityGameMessages.QueueMessage(low, Tell);
        Manager.GameMessages.QueueMessage(first, Tell);
        Manager.GameMessages.QueueMessage(second, Tell);
        // second leaves no trace, as it waits behind first in the same queue.
        Assert.Equal("show low, hide low, show first", TakeTold());
        // Index 0 is the place of the message now showing, which is hidden but keeps its place
        // behind the new one.
        Manager.GameMessages.InsertMessage(0, urgent, Tell);
        Manager.SystemMessages.QueueMessage(system, Tell);
        Assert.Equal("hide first, show urgent, hide urgent, show system", TakeTold());
        Assert.Same(Manager.SystemMessages, Manager.ActiveQueue);

        // Answers in the order of urgency. For each note the callback comes first, then Hide, then
        // the next message; first and low are shown a second time because they were covered.
        foreach (var note in new[] { system, urgent, first, second, low })
            note.Answer();
        Assert.Equal(
            "system: Yes, hide system, show urgent, urgent: Yes, hide urgent, show first, first: Yes, hide first, "
                + "show second, second: Yes, hide second, show low, low: Yes, hide low",
            TakeTold()
        );
        Assert.Null(Manager.CurrentMessage);
        Assert.Null(Manager.ActiveQueue);
        // The note has left its queue, so a late answer calls nobody.
        low.Answer();
        Assert.Empty(told);
    }

    [Fact]
    public void Without_a_root_a_message_waits_and_roots_hand_it_over()
    {
        var center = NotificationCenter.DefaultCenter;
        center.AddObserver(Hear);
        var note = MakeNote("note");
        Manager.GameMessages.QueueMessage(note);
        // The message is announced and becomes the current one, but Show has to wait for a root.
        Assert.Equal("MessageQueueHasMessagesChanged, MessageQueueWillDisplayMessage", TakeTold());
        Assert.Same(note, Manager.CurrentMessage!.Message);

        var root = OpenRoot();
        Assert.Equal("show note, MessageQueueDidDisplayMessage, MessageQueueStarted", TakeTold());
        // The newer root takes over, so the message moves: it is hidden and shown again there.
        // Disabling the old root then has no effect.
        OpenRoot();
        Assert.Equal("hide note, show note, MessageQueueDidDisplayMessage", TakeTold());
        root.Enabled = false;
        Assert.Empty(told);
        Manager.DialogRoot = null;
        Assert.Equal("hide note, MessageQueueSuspended", TakeTold());
        OpenRoot();
        TakeTold();

        note.Answer();
        Assert.Equal("hide note, MessageQueueDidDismissMessage, MessageQueueSuspended", TakeTold());
        World.Step();
        // That the queue ran empty is told one frame after the answer, not together with it.
        Assert.Equal("MessageQueueHasMessagesChanged", TakeTold());

        Manager.GameMessages.QueueMessage(note);
        note.Answer();
        // Filled again before the next frame, the queue has not become empty from outside, so the
        // pending notice must not be sent.
        Manager.GameMessages.QueueMessage(note);
        TakeTold();
        World.Step(2);
        Assert.Empty(told);
    }

    void Hear(Notification notification) => told.Add(notification.Name);

    [Fact]
    public void Messages_may_end_and_queue_others_while_they_are_shown()
    {
        OpenRoot();
        Manager.GameMessages.QueueMessage(
            MakeNote(
                "first",
                note =>
                {
                    // The new message must wait until Show of the first has returned and the first
                    // is dismissed, although it is queued in the middle of that call.
                    Manager.GameMessages.QueueMessage(MakeNote("second"), Tell);
                    note.Answer(DialogResult.No);
                }
            ),
            Tell
        );
        Assert.Equal("show first, first: No, hide first, show second", TakeTold());
    }

    [Fact]
    public void An_observer_may_put_something_in_front_of_what_is_announced()
    {
        OpenRoot();
        // Limited to the announcements of the game queue, so the system message queued by the
        // observer does not trigger it again.
        NotificationCenter.DefaultCenter.AddObserver(PutInFront, MessageQueue.WillDisplayMessageNotification, Manager.GameMessages);
        Manager.GameMessages.QueueMessage(MakeNote("game"));
        // The game message was announced but never shown, as the choice is made anew after the
        // observers have run.
        Assert.Equal("show system", TakeTold());
    }

    void PutInFront(Notification notification)
    {
        Assert.Equal("game", ((IQueueableMessage)notification.UserInfo![MessageQueue.MessageKey]!).ID);
        Manager.SystemMessages.QueueMessage(MakeNote("system"));
    }

    [Fact]
    public void What_fails_never_blocks_the_messages_behind_it()
    {
        OpenRoot();
        // An exception in Show counts as an answer of Destroyed, and Hide is still called to clean
        // up. A missing template ends the same way, and an exception in a callback does not keep
        // the next message from showing.
        Manager.GameMessages.QueueMessage(MakeNote("cannot be shown", _ => throw new InvalidOperationException("on purpose")), Tell);
        Manager.GameMessages.QueueMessage(new PrefabDialogMessage("there is no such template"), Tell);
        var failing = Manager.GameMessages.QueueMessage(MakeNote("failing"), _ => throw new InvalidOperationException("on purpose"));
        failing.Answer();
        Manager.GameMessages.QueueMessage(MakeNote("last"), Tell);
        Assert.Equal(
            "show cannot be shown, cannot be shown: Destroyed, hide cannot be shown, there is no such template: Destroyed, "
                + "show failing, hide failing, show last",
            TakeTold()
        );
    }

    [Fact]
    public void The_first_of_two_messages_with_one_id_gets_the_answer()
    {
        OpenRoot();
        Manager.GameMessages.QueueMessage(MakeNote("same"), _ => told.Add("first"));
        var second = Manager.GameMessages.QueueMessage(MakeNote("same"), _ => told.Add("second"));
        TakeTold();
        // Messages are matched by ID and not by instance, so answering the second one dismisses
        // the first, which is the one showing.
        second.Answer();
        Assert.Equal("first, hide same, show same", TakeTold());
        Assert.Equal(1, Manager.GameMessages.NumberOfMessages());
        // One message is left, so index 2 lies beyond the end.
        Assert.Throws<ArgumentOutOfRangeException>(() => Manager.GameMessages.InsertMessage(2, second));
    }

    [Fact]
    public void Other_threads_queue_for_the_next_frame()
    {
        OpenRoot();
        var note = MakeNote("from outside");
        // Queueing from another thread only records the request. The note has no queue until the
        // next step of the world carries it out, and Remove below works the same way.
        Worker.Run(() => Manager.GameMessages.QueueMessage(note));
        Assert.Null(note.Queue);
        World.Step();
        Assert.Equal("show from outside", TakeTold());
        Worker.Run(() => Manager.GameMessages.Remove(note, DialogResult.Cancel));
        World.Step();
        Assert.Equal(0, Manager.GameMessages.NumberOfMessages());
    }

    [Fact]
    public void An_invisible_message_calls_back_when_everything_before_it_is_answered()
    {
        OpenRoot();
        var note = Manager.GameMessages.QueueMessage(MakeNote("note"));
        Manager.GameMessages.QueueMessage(new InvisibleActionMessage(), Tell);
        Manager.GameMessages.QueueMessage(new InvisibleActionMessage(.5f), Tell);
        TakeTold();
        note.Answer();
        // The first invisible message is dismissed as soon as it is its turn. The second starts
        // its half second now.
        Assert.Equal("hide note, invisibleMessage1: Dismissed", TakeTold());
        World.Step(20);
        // Covered meanwhile, it waits anew.
        Manager.SystemMessages.QueueMessage(new InvisibleActionMessage());
        World.Step(20);
        Assert.Empty(told);
        // The 20 steps before the cover do not count, or the callback would have come within the
        // next 20. Twelve more make 32 since then, just past half a second.
        World.Step(12);
        Assert.Equal("invisibleMessage2: Dismissed", TakeTold());
    }
}
