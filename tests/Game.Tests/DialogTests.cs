/*
 * Drives dialogs through the message queue frame by frame and checks when they appear, which
 * answers they accept and what they report. The constructor registers the features and opens the
 * dialog layer, so a test can queue a message straight away. Show queues a template and steps one
 * frame to get hold of the dialog it made. Answers reach the shared list through Tell and
 * notifications through Hear, and the tests compare that list as a whole, so an answer told twice
 * fails as surely as a missing one.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik.Tests;

public class DialogTests : CleanTest
{
    /// <summary>Frames after which a notice that nobody asked for takes an answer.</summary>
    const int UntilRead = 50;

    /// <summary>
    /// Holds answers and notification names in the order they came. xUnit makes a new instance for
    /// each test case, so it starts empty.
    /// </summary>
    readonly List<string> told = [];

    static MessageQueueManager Manager => MessageQueueManager.Instance;

    public DialogTests()
    {
        GameFeatures.Register();
        Dialogs.Open();
    }

    void Tell(MessageQueue.MessageResult answer) => told.Add(answer.Result.ToString());

    /// <summary>
    /// Hands back the dialog that the creation callback captured by the end of one frame. If none
    /// was made by then the result is null in spite of the return type, and the caller fails on
    /// first use.
    /// </summary>
    static T Show<T>(string template, MessageQueue.MessageCallback? answered = null)
        where T : Dialog
    {
        T? shown = null;
        Manager.GameMessages.QueueMessage(new PrefabDialogMessage(template, made => shown = made.Require<T>()), answered);
        World.Step();
        return shown!;
    }

    static float Opacity(Dialog dialog) => dialog.DialogBox!.Require<Group>().Opacity;

    public static TheoryData<string> Templates()
    {
        // xUnit reads member data without running the constructor, so the feature must be
        // registered here before the names are listed.
        DialogsFeature.Register();
        return [.. ScreenTemplates.Names];
    }

    [Theory]
    [MemberData(nameof(Templates))]
    public void Every_dialog_comes_forward_and_goes_away(string template)
    {
        var dialog = Show<Dialog>(template, Tell);
        // By 40 frames the opening fade and growth must be over; opacity and scale are both
        // compared with 1 to within a thousandth.
        World.Step(40);
        Assert.Equal(1, Opacity(dialog), 1e-3f);
        Assert.Equal(1, dialog.DialogBox!.Transform.LocalScale.X, 1e-3f);
        dialog.Dismiss();
        World.Step(30);
        Assert.False(dialog.Exists());
        Assert.Equal(["Dismissed"], told);
    }

    [Fact]
    public void Buttons_stand_in_the_order_cancel_no_yes()
    {
        // The labels go in as yes, no, cancel, the reverse of the order expected on screen. The
        // null is the title, which is why TitleBack must be inactive below.
        var message = Manager.GameMessages.QueueMessage(new DialogMessage("Well?", null, "Yes", "No", "Cancel"), Tell);
        var dialog = (Dialog)message.Dialog!;
        // Takes the active children of the buttons' common parent, so the order tested is that of
        // the layout and not that of the Buttons collection.
        var buttons = dialog
            .Buttons[0]
            .Object.Parent!.Children.Where(child => child.Active)
            .Select(child => child.Require<Button>())
            .ToArray();
        Assert.Equal(["Cancel", "No", "Yes"], buttons.Select(button => button.Label));
        Assert.False(dialog.TitleBack!.Active);
        buttons[0].Pressed();
        Assert.Equal(["Cancel"], told);
    }

    [Fact]
    public void A_dialog_closed_during_its_delay_is_never_seen()
    {
        // With game time stopped, the dialog must still close and go away.
        Clock.TimeScale = 0;
        var message = Manager.GameMessages.QueueMessage(new DelayedDialogMessage("Late", null, "OK", null, null, .5f));
        var dialog = (Dialog)message.Dialog!;
        // At 60 frames a second, 29 frames are .483 s, just short of the half-second delay.
        World.Step(29);
        Assert.Equal(0, Opacity(dialog));
        dialog.Yes();
        // These five frames pass the 30th, at which the delay would have run out, so a dialog that
        // ignored the early answer would begin to show here.
        World.Step(5);
        Assert.Equal(0, Opacity(dialog));
        World.Step(20);
        Assert.False(dialog.Exists());
    }

    [Fact]
    public void A_wait_dialog_without_a_way_out_keeps_escape_to_itself()
    {
        // Stands behind the dialog and counts each escape that gets past it.
        var behind = Scenes.Persistent.Add(new SceneObject("Scene")).Add(new EscapeCounter());
        var wait = Show<WaitDialog>("WaitDialog");
        wait.CancelButtonVisible = false;
        // Without this wait the refusal below could come from the reading time instead of the
        // hidden cancel button.
        World.Step(UntilRead);
        Hand.PressEscape();
        Assert.False(wait.Dismissed);
        wait.CancelButtonVisible = true;
        World.Step(UntilRead);
        Hand.PressEscape();
        Assert.True(wait.Dismissed);
        // Neither the refused press nor the one that closed the dialog was passed on.
        Assert.Equal(0, behind.Count);
        Hand.PressEscape();
        Assert.Equal(1, behind.Count);
    }

    [Fact]
    public void What_the_hand_was_about_to_do_is_no_answer_to_a_dialog_that_comes_unasked()
    {
        Manager.GameMessages.QueueMessage("It is getting away!", "Line Snapped!", Tell, "Keep it", "Let it go");
        World.Step(12);
        Hand.PressEscape();
        // A double click.
        Click("Let it go");
        Click("Let it go");
        Assert.Empty(told);
        World.Step(12);
        Click("Let it go");
        Assert.Equal(["No"], told);

        static void Click(string button)
        {
            // The place is looked up anew for each click, as the dialog may still be moving. A
            // button that cannot be found fails the test here.
            var place = Script.Find(button)!.Value;
            // Up, down, up over three frames: the first frame brings the pointer to the button
            // unpressed, so that the press is a new one.
            foreach (var held in (bool[])[false, true, false])
            {
                Pointer.Feed(place, held);
                World.Step();
            }
        }
    }

    sealed class EscapeCounter : Component, ITakesEscape
    {
        public int Count;

        /// <summary>
        /// Returning true claims the escape, so the count stands for presses that ended here.
        /// </summary>
        public bool TakeEscape()
        {
            Count++;
            return true;
        }
    }

    [Fact]
    public void Waiting_always_ends_with_the_dialog_gone_and_cancelling_is_told_once()
    {
        var cancelled = 0;
        // The two callbacks add 1 and 10, so the total tells who was called: 1 means the first
        // once and the second not at all, while 11 would mean that disposing also cancels.
        var first = WaitDialog.During("First", cancelled: () => cancelled++);
        using (WaitDialog.During("Second", cancelled: () => cancelled += 10))
            Assert.Equal(2, Manager.GameMessages.NumberOfMessages());
        Assert.Equal("First", Scenes.Persistent.Roots.SelectMany(root => root.GetAllBelow<WaitDialog>()).Single().Message);
        World.Step(UntilRead);
        Hand.PressEscape();
        // Disposing after the cancel must neither fail nor report a second time.
        first.Dispose();
        Assert.Equal(1, cancelled);
        Assert.Null(Manager.CurrentMessage);
    }

    [Fact]
    public void A_static_dialog_stays_while_a_message_lies_over_it()
    {
        var center = NotificationCenter.DefaultCenter;
        center.AddObserver(Hear, sender: typeof(StaticDialog));
        var settings = Open();
        var other = Open();
        // Two dialogs were opened but the showing is told once; the newer one is the active
        // dialog.
        Assert.Equal(["StaticDialogShown"], told);
        Assert.Same(other.Object, StaticDialog.ActiveStaticDialog);
        var alert = Manager.GameMessages.QueueAlert("Hello", null);
        // The alert lies on top, so this answer is ignored until the alert itself has been
        // answered.
        other.Yes();
        Assert.False(other.Dismissed);
        alert.Dialog!.Yes();
        other.Yes();
        World.Step(30);
        Assert.Equal(["StaticDialogShown", "StaticDialogHidden"], told);
        Manager.GameMessages.QueueAlert("Hello", null);
        // Marking the dialog as finished lets it close even with an alert over it, unlike the
        // other dialog above.
        settings.DialogFinished = true;
        settings.Yes();
        Assert.True(settings.Dismissed);

        static StaticDialog Open()
        {
            // Goes under the dialog root directly instead of through the queue, then takes one
            // frame to come up.
            var dialog = new StaticDialog();
            Manager.DialogRoot!.Add(dialog.OnCard("Settings"));
            World.Step();
            return dialog;
        }
    }

    void Hear(Notification notification) => told.Add(notification.Name);

    [Fact]
    public void A_profile_that_was_never_synced_says_so()
    {
        var dialog = Show<SignInErrorDialog>("SignBackInDialog");
        // The default value stands for never synced, and the text must follow at once, without a
        // frame in between.
        dialog.LastSynced = default;
        Assert.Contains(dialog.Object.GetAllBelow<Text>(), text => text.Value == "Last saved to the cloud: never");
    }
}
