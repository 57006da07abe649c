/*
 * Checks when the player is asked for a rating, for feedback or to update. The class is itself the
 * delegate of the ratings manager, while a fake device gives the player's answer and a fake time
 * source supplies the date and the time played. Ratings tests build a new manager for each
 * question, so whatever must hold across starts has to come from storage. The feedback and update
 * tests drive UpdateManager through its configuration, the preferences and the session time.
 */
using Vantor.Config.Engine;
using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Orvane.Version;
using Vantor.Util;
using static Vantor.Orvane.Version.UpdateManager;

namespace Halvik.Tests;

public sealed class PromptTests : CleanTest, RatingsPromptManager.IRatingsPromptDelegate
{
    readonly FakeDevice device = new();
    /// <summary>
    /// Session time counts in milliseconds, so this is 50 minutes.
    /// </summary>
    readonly FakeTimeSource time = new() { BestGuessCurrentDateTime = new(2026, 6, 1), AppTotalSessionTime = 3_000_000 };
    /// <summary>
    /// These values keep the session length and the count per version out of the way, so that a
    /// test meets only the rule it is about.
    /// </summary>
    readonly RatingsPromptConfiguration rules = new() { MinCurrentSessionTime = 0, SameVersionPromptCount = 5 };

    public PromptTests() => NativeBridge.Instance = device;

    public string MessagePrompt => "Rate?";

    /// <summary>Whether the prompt would come after a new start of the game.</summary>
    bool IsDue => new RatingsPromptManager(this, rules, time).ShouldShowRatingsPrompt();

    /// <summary>
    /// Assigns the out parameter and yields true in one expression, so this delegate has no
    /// objection to a prompt.
    /// </summary>
    public bool ShouldShowPrompt(out string? whyNot) => (whyNot = null) == null;

    void Answer(string rate)
    {
        var (manager, completed) = (new RatingsPromptManager(this, rules, time), false);
        device.Rating = rate;
        // Forcing skips the rules, so a test can place an answer even where no prompt is due. The
        // frames after it give the answer time to arrive.
        manager.ShowRatingsPromptMessage(force: true, () => completed = true);
        for (var frame = 0; frame < 3; frame++)
            World.Step();
        Assert.True(completed);
        Assert.False(manager.ShouldShowRatingsPrompt());
    }

    /// <summary>
    /// Later is counted in time played: 1799 seconds are too few and 1800 enough, and 400 days
    /// change nothing. No is counted by the calendar: with a delay of 86400 seconds one day is
    /// enough without any play, while a delay of 0 means for good. A date that was set back does
    /// not end the wait.
    /// </summary>
    [Theory]
    [InlineData("Later", 0, 1799, 400, false)]
    [InlineData("Later", 0, 1800, 0, true)]
    [InlineData("No", 0, 9999, 400, false)]
    [InlineData("No", 86400, 9999, 0, false)]
    [InlineData("No", 86400, 0, 1, true)]
    [InlineData("No", 86400, 9999, -3, false)]
    public void An_answer_holds_for_its_time(string rate, int delayAfterNo, int secondsPlayed, int daysLater, bool isDue)
    {
        rules.DelayAfterNo = delayAfterNo;
        Assert.True(IsDue);
        Answer(rate);
        time.AppTotalSessionTime += secondsPlayed * 1000L;
        time.BestGuessCurrentDateTime += TimeSpan.FromDays(daysLater);
        Assert.Equal(isDue, IsDue);
    }

    [Fact]
    public void A_year_has_few_prompts_and_a_version_few_answers()
    {
        (rules.MaxPromptsPerYear, rules.DelayAfterLater, rules.SameVersionPromptCount) = (2, 0, 1);
        // Two times Later uses up the two prompts of the year but not the single answer of the
        // version, as the prompt is due again a year later. OK does use up that answer, until the
        // version changes.
        Answer("Later");
        Answer("Later");
        Assert.False(IsDue);
        time.BestGuessCurrentDateTime = time.BestGuessCurrentDateTime.AddYears(1);
        Assert.True(IsDue);
        Answer("OK");
        Assert.False(IsDue);

        var nextVersion = new RatingsPromptManager(this, rules, time);
        nextVersion.TestVersionReset();
        Assert.True(IsDue);
        nextVersion.TestFakeResponse("StoreKit");
        Assert.False(nextVersion.CanShowPopupForThisVersion(out _));
    }

    [Fact]
    public void Feedback_is_asked_once_and_only_of_those_who_began_with_an_earlier_version()
    {
        var config = new UpdateManagerConfiguration
        {
            Feedback = new() { MinDelay = 600, MaxDelay = 900 },
            ShowFeedbackPrompt = new() { ForAppVersion = App.Version },
        };
        var manager = UpdateManagerForTest();
        // Without a stored earlier version the player counts as new and is not asked.
        Assert.Contains("First app version", WhyNot());
        Preferences.SetText(FirstAppVersionKey, "0.1");
        // 590 lies below the smallest delay and 910 above the largest, so the outcome does not
        // depend on which delay between 600 and 900 applies.
        PlayFor(590);
        Assert.Contains("delay not reached", WhyNot());
        PlayFor(910);
        Assert.Equal(UpdatePromptType.Feedback, manager.GetPromptToShow(config));
        manager.PromptShown(UpdatePromptType.Feedback, UpdatePromptResult.Dismiss, isForced: false);
        Assert.Contains("Last shown feedback version", WhyNot());

        // Moves the total stored for the last version back from the present one, so that their
        // difference is the given number of seconds.
        void PlayFor(int seconds) =>
            manager.SetLastVersionTotalSessionTimeForTest(TimeSpan.FromMilliseconds(TimeUtil.AppTotalSessionTime - seconds * 1000));

        string? WhyNot() => manager.CanShowFeedbackPrompt(config, out var whyNot) ? null : whyNot;
    }

    [Fact]
    public void Only_a_known_newer_version_is_offered()
    {
        var config = new UpdateManagerConfiguration { RequestUpdate = new() { ToAppVersion = "9.8.0" } };
        // The wanted version is not among the known ones yet, so nothing is offered.
        Assert.Equal(UpdatePromptType.None, Instance.GetPromptToShow(config));
        config.SetVersionsFromConfiguration(
            Json.ParseObject("""{"UpdateManager": {"Version_9_8_0": {}, "Version_1_0": {}, "Version_9.9": {}, "Version_": {}}}""")!
        );
        // Underscores in a key become dots. A key that already has a dot and one without a number
        // are left out.
        Assert.Equal(["9.8.0", "1.0"], config.Versions.Keys);
        Assert.Equal((UpdatePromptType.Update, false), (Instance.GetPromptToShow(config), Instance.IsForcedUpdate(config)));
        config.ForceUpdate = config.RequestUpdate;
        Assert.True(Instance.IsForcedUpdate(config));
        // Version 1.0 is known but not newer. As the forced update it goes before RequestUpdate,
        // which still names 9.8.0, so nothing is offered.
        config.ForceUpdate = new() { ToAppVersion = "1.0" };
        Assert.Equal(UpdatePromptType.None, Instance.GetPromptToShow(config));
    }
}
