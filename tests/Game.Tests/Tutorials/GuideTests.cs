/*
 * Exercises the guide's speech dialog, the checks on its script and the finger that demonstrates
 * swipes. The dialog and finger tests advance the world by hand, because callbacks and movements
 * need frames to happen.
 */
using Halvik.Tests.Fishing;
using Halvik.Tools;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Ui;
using static Halvik.ZAZFlags;

namespace Halvik.Tests.Tutorials;

public class GuideTests : LakeTest
{
    public GuideTests() => StartGame(seed: 1);

    [Fact]
    public void A_line_updates_the_last_one_unless_its_button_differs_and_every_caller_hears_of_the_end()
    {
        var (heard, queue) = (new List<string>(), MessageQueueManager.Instance.GameMessages);
        var first = ZAZDialog.MakeZAZSay(new("One", Dismiss: true), onDismiss: () => heard.Add("one"))!;
        // This alert comes through the queue, but has a button like the open line, so it reuses
        // that dialog and changes its text and face.
        queue.QueueZAZAlert(new("Two", Dismiss: true, CharacterPointing2), callback: _ => heard.Add("two"));
        World.Step(30);
        Assert.Equal((first, "Two", 4), (ZAZDialog.ActiveZAZDialog, first.Message, first.FaceIcon.FaceIndex));

        // Without a button the line cannot share the dialog, so a new one replaces it.
        var third = ZAZDialog.MakeZAZSay(new("Three"), onDismiss: () => heard.Add("three"));
        Assert.NotSame(first, third);
        // Escape does not close a line that has no button, and the queue is free again once its
        // alert was replaced.
        Play("wait .5", "key Escape", "wait .5", "expect Three", "expect-not Next");
        Assert.Null(MessageQueueManager.Instance.ActiveQueue);

        // An empty text closes the open line and shows nothing itself.
        ZAZDialog.MakeZAZSay(new(""));
        World.Step(30);
        Assert.Equal(["one", "two", "three"], heard);
        Assert.Empty(Scenes.FindAll<ZAZDialog>());
    }

    /// <summary>
    /// A name in the wrong case, or an empty one, falls back to the happy pose.
    /// </summary>
    [Theory]
    [InlineData("Pointing2", CharacterPointing2)]
    [InlineData("pointing", CharacterHappy)]
    [InlineData("", CharacterHappy)]
    public void A_remote_pose_must_be_spelt_exactly(string name, ZAZFlags pose) => Assert.Equal(pose, ZAZDialog.PoseFromString(name));

    /// <summary>
    /// Contains lets a script have further mistakes besides the one named here.
    /// </summary>
    [Theory]
    [InlineData(null, "missing, or no JSON object")]
    [InlineData("{\"WELCOME\": ", "missing, or no JSON object")]
    [InlineData("""{"welcome": {"str": "Hi"}}""", "no line called \"welcome\"")]
    [InlineData("""{"WELCOME": {"str": 7}}""", "WELCOME has no text")]
    [InlineData("""{"WELCOME": {"str": "Hi", "character": "HAPPY"}}""", "WELCOME must have \"dismiss\": true")]
    [InlineData("""{"RESCUE_BUY_LAKE": {"str": "Hi"}}""", "RESCUE_BUY_LAKE lacks its {0}")]
    public void The_check_finds_what_is_wrong_with_a_script(string? text, string mistake) =>
        Assert.Contains(LessonChecks.FindMistakes(new TutorialScript(text)), found => found.Contains(mistake));

    [Fact]
    public void Four_points_are_two_swipes()
    {
        var (finger, done) = (new TutorialFinger(), false);
        LureSwipeDirection[] swipes = [LureSwipeDirection.Right, LureSwipeDirection.Down];
        Scenes.Persistent.Add(new Canvas("Stage") { finger });
        finger.ShowSwipe(4, 4, .25f, .5f, 0, () => done = true, [.. swipes.SelectMany(TutorialFinger.JigSwipe)]);
        var seen = new List<LureSwipeDirection?> { null };
        // Notes a direction when it changes, with null for a lifted finger; the null between the
        // swipes proves that they are separate.
        for (var frame = 0; frame < 120; frame++, World.Step())
            if ((finger.IsTouching ? finger.Direction : null) is var now && now != seen[^1])
                seen.Add(now);
        Assert.Equal([null, swipes[0], null, swipes[1], null], seen);
        Assert.True(done);
    }
}
