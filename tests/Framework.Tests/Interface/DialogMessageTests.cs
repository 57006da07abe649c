/*
 * Follows messages from the queue to the dialog on screen and back to the callback with the
 * answer. Queueing a message makes it build a dialog below the DialogRoot, either from the shared
 * dialog template or from one it loads itself. Closing or destroying that dialog dismisses the
 * message, and Tell notes the result. PlainDialog stands for a real dialog without graphics or
 * animation. World.Step is needed before checking that a dialog is gone.
 */
using Vantor.Engine;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik.Tests;

public class DialogMessageTests : CleanTest
{
    readonly List<string> told = [];
    readonly SceneObject root;

    static MessageQueue Messages => MessageQueueManager.Instance.GameMessages;

    public DialogMessageTests()
    {
        // The root must be in a scene for dialogs to appear, and the template must be set before a
        // DialogMessage is shown.
        root = Scenes.Persistent.Add(new SceneObject("Root", new DialogRoot()));
        AbstractDialog.InitializeWithDialogPrefab(new SceneObject("Dialog").Add(new PlainDialog()));
    }

    sealed class PlainDialog : AbstractDialog
    {
        /// <summary>
        /// Keeps the press actions, so a test can press a button even after the dialog was
        /// answered.
        /// </summary>
        public readonly List<(string Title, Action Press)> Buttons = [];
        public bool IsStubborn;
        public override string Message { get; set; } = "";
        public override string TitleText { get; set; } = "";
        public override bool CanClose => !IsStubborn;

        public override void AddButton(string title, Action action) => Buttons.Add((title, action));

        protected override void AnimateIn() { }

        /// <summary>
        /// Destroys at once where a real dialog would animate first, so one step of the world is
        /// enough to remove it.
        /// </summary>
        protected override void AnimateOutAndDestroy() => Object.Destroy();
    }

    void Tell(MessageQueue.MessageResult result) => told.Add(result.Result.ToString());

    /// <summary>
    /// Looks the dialog up anew each time, since a message that returns gets another one.
    /// </summary>
    PlainDialog? Showing => root.GetBelow<PlainDialog>(includeInactive: false);

    [Fact]
    public void A_question_is_answered_once_by_its_buttons()
    {
        var message = Messages.QueueMessage("Row home?", "Late", Tell, "Yes", "No");
        // The ID is the title followed by the text, or the text alone when the title is null.
        Assert.Equal("LateRow home?", message.ID);
        var dialog = Showing!;
        Assert.Equal(("Row home?", "Late"), (dialog.Message, dialog.TitleText));
        Assert.Equal(["Yes", "No"], dialog.Buttons.Select(button => button.Title));
        dialog.Buttons[1].Press();
        // The dialog is answered already, so this press must not reach the callback a second time.
        dialog.Buttons[0].Press();
        Assert.Equal(["No"], told);
        World.Step();
        Assert.Null(Showing);
        Assert.Throws<InvalidOperationException>(() => message.Title = "Later");
        Assert.Equal("Hello", new DialogMessage("Hello", null, "OK").ID);
    }

    [Fact]
    public void A_covered_question_comes_back_as_a_new_dialog()
    {
        var message = Messages.QueueMessage(new DialogMessage("Row home?", null, "Yes"), Tell);
        var created = 0;
        // Subscribed after the first dialog was made, so the single creation counted below is the
        // one after the alert.
        message.OnCreate += _ => created++;
        var first = message.Dialog;
        var alert = MessageQueueManager.Instance.SystemMessages.QueueAlert("Save damaged", "Alert");
        World.Step();
        Assert.Same(alert.Dialog, Showing);
        alert.Dialog!.Yes();
        World.Step();
        // Being covered takes the dialog away but is not an answer; the callback waits for the
        // second dialog.
        Assert.Empty(told);
        Assert.Equal(1, created);
        Assert.NotSame(first, message.Dialog);
        message.Dialog!.Yes();
        Assert.Equal(["Yes"], told);
    }

    [Fact]
    public void A_dialog_destroyed_without_an_answer_says_so_even_when_it_must_not_be_closed()
    {
        Messages.QueueAlert("Hello", null, Tell);
        Showing!.IsStubborn = true;
        // A dialog that cannot close ignores the answer and stays. Destroying its object from
        // outside bypasses that, and the message reports Destroyed so that the queue is not left
        // waiting.
        Showing.Yes();
        Assert.Empty(told);
        Showing.Object.Destroy();
        World.Step();
        Assert.Equal(["Destroyed"], told);
    }

    [Fact]
    public void The_owner_of_a_message_may_queue_it_again_in_its_callback()
    {
        var retries = 0;
        var message = new DialogMessage("No connection", null, "Retry");
        void Retry(MessageQueue.MessageResult _)
        {
            if (++retries < 3)
                Messages.QueueMessage(message, Retry);
        }
        Messages.QueueMessage(message, Retry);
        for (var i = 0; i < 3; i++)
        {
            message.Dialog!.Yes();
            World.Step();
        }
        Assert.Equal(3, retries);
        Assert.Null(Showing);
    }

    /// <summary>A message whose template is loaded when the test says so.</summary>
    sealed class SlowMessage(List<Action<SceneObject?>> loads) : AbstractPrefabDialogMessage(null)
    {
        public override string ID => "slow";

        /// <summary>
        /// Holds on to the callback instead of loading, which lets the test decide when, and in
        /// which order, loads complete.
        /// </summary>
        protected override void LoadPrefab(Action<SceneObject?> onLoaded) => loads.Add(onLoaded);
    }

    [Fact]
    public void A_template_dialog_hidden_while_it_loads_never_shows_and_the_next_load_does()
    {
        var loads = new List<Action<SceneObject?>>();
        var template = AbstractDialog.DialogPrefab!.Object;
        Messages.QueueMessage(new SlowMessage(loads), Tell);
        // Put in front, the alert hides the slow message before its template arrives. Once the
        // alert is answered the message is shown again and asks for a second load.
        var alert = Messages.InsertMessage(0, new DialogMessage("In front", null, "OK"));
        alert.Dialog!.Yes();
        World.Step();
        Assert.Equal(2, loads.Count);
        // This load belongs to the showing that was hidden, so its result is dropped; otherwise
        // two dialogs would appear for one message.
        loads[0](template);
        Assert.Null(Showing);
        loads[1](template);
        Showing!.Cancel();
        Assert.Equal(["Cancel"], told);
    }

    [Fact]
    public void A_template_is_filled_in_before_it_shows_and_one_that_cannot_be_is_not_left_behind()
    {
        var bundle = new TemplateBundle("test");
        bundle.Add("Card", () => new SceneObject("Card", new PlainDialog()));
        bundle.Add("No dialog", () => new SceneObject("No dialog"));
        PrefabLoader.AddAssetBundle(bundle);
        // Raises the threshold above exceptions, so the errors provoked here are not printed.
        EngineLog.PrintFrom = LogLevel.Exception + 1;
        // One template has no dialog on it and one fails while it is filled in. Both are answered
        // with Destroyed, and the third gets its turn.
        Messages.QueueMessage(new PrefabDialogMessage("No dialog"), Tell);
        Messages.QueueMessage(new PrefabDialogMessage("Card", _ => throw new InvalidOperationException("on purpose")), Tell);
        Messages.QueueMessage(new PrefabDialogMessage("Card", card => card.Require<PlainDialog>().Message = "Filled"), Tell);
        World.Step();
        Assert.Equal(["Destroyed", "Destroyed"], told);
        // Finding a single dialog shows that the copy whose setup threw was removed too.
        Assert.Equal("Filled", Assert.Single(root.GetAllBelow<PlainDialog>()).Message);
    }
}
