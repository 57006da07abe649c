/*
 * Checks how analytics calls travel from AnalyticsManager to the services and into the event diary
 * on disk. The first tests install small back ends that note what they hear; the later ones call
 * StartAnalytics and read the lines back through Diary, where each line begins with the name of a
 * service. Several tests log before analytics has started, because early calls must be kept and
 * delivered afterwards. The diary and the funnel file are shared through static paths, so tests
 * write broken files there before the code under test uses them.
 */
using Vantor;
using Vantor.Analytics;
using Vantor.Orvane;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik.Tests;

public sealed class AnalyticsTests : ServiceTest
{
    /// <summary>
    /// Notes each call as one word or pair, so that order and number can be compared as text. The
    /// flags make it claim to verify transactions or fail on events.
    /// </summary>
    sealed class BackEnd(bool verifies = false, bool throws = false) : IAnalytics
    {
        public List<string> Heard { get; } = [];
        public bool IsTransactionVerifier => verifies;

        public AnalyticsState GetState() => AnalyticsState.Running;

        public void SetCurrentScreen(string screenName) => Heard.Add(screenName);

        public void LogEvent(EventParameters parameters) =>
            Heard.Add(throws ? throw new InvalidOperationException("broken") : parameters.EventName);

        public void SetVariable(string variable, string? value) => Heard.Add($"{variable}={value}");

        public void LogTransaction(Product product, PurchaseReceipt? receipt) => Heard.Add("sale");

        public void LogVerifiedTransaction(Product product, PurchaseReceipt? receipt) => Heard.Add("verified");
    }

    static readonly Product Pearls = new(new("pearls"), new("Pearls", "", 1.99m, "$1.99", "USD"));

    /// <summary>
    /// Counts the notifications that an analytics instance was installed.
    /// </summary>
    int installed;

    void Installed(Notification note) => installed++;

    [Fact]
    public void EarlyCallsArriveInOrderAndTheInstanceStays()
    {
        StartAfresh();
        NotificationCenter.DefaultCenter.AddObserver(Installed, AnalyticsManager.AnalyticsManagerInitializedNotification);
        Assert.Equal(AnalyticsState.Uninitialized, AnalyticsManager.GetState());
        var early = new EventParameters(AnalyticsTarget.All, "early");
        AnalyticsManager.LogEvent(early);
        AnalyticsManager.SetVariable("a", "1");
        // The waiting call holds the event object and not a copy, so the later name is the one
        // that arrives.
        early.EventName = "changed";
        AnalyticsManager.AnalyticsInstance = null;
        var (first, second) = (new BackEnd(), new BackEnd());
        AnalyticsManager.AnalyticsInstance = first;
        AnalyticsManager.AnalyticsInstance = second;
        AnalyticsManager.SetCurrentScreen("late");
        // Setting null does not use up the waiting calls: they reach the first real instance, in
        // order. The second assignment does not replace it, since "late" also goes to the first.
        Assert.Equal(("changed a=1 late", 0, 2), (string.Join(' ', first.Heard), second.Heard.Count, installed));
    }

    [Fact]
    public void ABrokenBackEndStarvesNobody()
    {
        var last = new BackEnd();
        // The failing back end stands first, so the last one hears the event only if the loop goes
        // on after the exception.
        var compound = new CompoundAnalytics([new BackEnd(throws: true), last]);
        compound.LogEvent(new(AnalyticsTarget.All, "catch"));
        compound.LogTransaction(Pearls, null);
        // With no verifier among the back ends, one transaction is passed on both as a sale and as
        // a verified one. Two verifiers are refused when the compound is built.
        Assert.Equal(["catch", "sale", "verified"], last.Heard);
        Assert.Single(Logged, line => line.Contains("broken"));
        Assert.Throws<ArgumentException>(() => new CompoundAnalytics([new BackEnd(verifies: true), new BackEnd(verifies: true)]));
    }

    [Fact]
    public void EachServiceGetsItsOwnSpelling()
    {
        StartAnalytics();
        new FakeGamePlatform().SignIn();
        var lure = VeveduZoz.Instance.Inventory.Get("lure_b");
        AnalyticsManager.LogEvent(
            AnalyticsTarget.All,
            "Fish Caught",
            5,
            ("lure", lure),
            ("af_no rod", null),
            ("Big One", true),
            ("weight", 1.5f)
        );
        // One event in four spellings. The engine keeps names and gives the lure as a number,
        // firebase replaces spaces and writes null as text, appsflyer adds "af_" unless it is
        // already there and turns values into text, and the console gets just the step count.
        Assert.Equal(
            [
                "engine Fish Caught {'lure':1,'af_no rod':null,'Big One':true,'weight':1.5}",
                "firebase Fish_Caught {'lure':'lure_b','af_no_rod':'null','Big_One':'True','weight':1.5}",
                "appsflyer af_fish_caught {'af_lure':'lure_b','af_no rod':'','af_big_one':'True','af_weight':'1.5'}",
                "console fish_caught {'steps':5}",
            ],
            Diary("caught")
        );
        GameServices.LogOut();
        AnalyticsManager.LogEvent(AnalyticsTarget.Console, "Fish Caught");
        // The range skips the four lines from before the logout. Signed out, neither firebase nor
        // the console gets the event, though the console was its target.
        Assert.Equal(["engine", "appsflyer"], Diary("caught")[4..].Select(line => line.Split(' ')[0]));
    }

    [Fact]
    public void EventsThatDependOnWhatWentBefore()
    {
        StartAnalytics();
        VantorAnalyticsEvents.StartIncentivizedAd(CurrencyType.Premium, "shop");
        VantorAnalyticsEvents.CurrencyFromAds(CurrencyType.Premium, 1);
        VantorAnalyticsEvents.CurrencyFromAds(CurrencyType.Premium, 2);
        // The first reward uses up the remembered place "shop", so the second one is logged
        // without it.
        Assert.Equal([true, false], Diary("Currency from Ads").Select(line => line.Contains("'shop'")));

        // From 0 to 19 and from 40 to 59 the points stay within one bucket; from 39 to 40 they
        // enter "40-59". That gives one engine line from three calls, while firebase still gets
        // the value 59.
        foreach (var (before, after) in new[] { (0, 19), (39, 40), (40, 59) })
            AnalyticsEvents.GainedTournamentPoints(before, after);
        Assert.Equal(["engine Tournament Points Bucket Reached {'points':'40-59'}"], Diary("Points Bucket"));
        Assert.Contains("firebase tournament_points {'value':'59'}", Diary());

        AnalyticsEvents.SubmittedTournamentScore(Save, 12.9f, 7);
        // The score is cut and not rounded: 12.9 becomes 12.
        Assert.EndsWith("'score':12}", Diary("post_score").Single());

        VantorAnalyticsEvents.LogAdInteraction(
            "Not Displayed",
            false,
            false,
            0,
            null,
            "afterCatch",
            "Local",
            null,
            AnalyticsAdCategory.Interstitial
        );
        Assert.Empty(Diary("af_ad_"));
    }

    [Fact]
    public void OddNamesStayOneLineAndATornLineCostsOnlyItself()
    {
        StartAnalytics();
        EventDiary.Flush();
        Directory.CreateDirectory(EventDiary.Folder);
        // Half a JSON line without a line break, as an interrupted write would leave it. The flush
        // before it empties what was waiting, so nothing older is appended behind it.
        File.WriteAllText(EventDiary.FileOf("engine"), """{"n":1,"kind":"Ev""");
        const string name = "two\nlines \"quoted\" 🐟";
        // Half of a surrogate pair is not valid Unicode and NaN has no JSON number, yet neither
        // may cost the event.
        AnalyticsManager.LogEvent(AnalyticsTarget.Engine, name, ("half", "\ud83d"), ("nothing", float.NaN));
        Assert.Equal(name, EventDiary.Read().Single(entry => entry.Service == "engine").Name);
        // Two lines mean that the new entry did not continue the torn one, and that the line break
        // in its name was escaped.
        Assert.Equal(2, File.ReadAllLines(EventDiary.FileOf("engine")).Length);
    }

    [Fact]
    public void ALogKeepsItsNewestLines()
    {
        for (var i = 0; i < 60; i++)
        {
            EventDiary.Add("engine", DiaryEntryKind.Event, $"{i}", [("filler", new string('x', 100_000))]);
            EventDiary.Flush();
        }
        // Sixty entries of over 100,000 bytes come to more than 6 MB, which forces trimming. The
        // lower bound shows that trimming removes only a little at a time.
        Assert.InRange(new FileInfo(EventDiary.FileOf("engine")).Length, EventDiary.MostBytes * .85, EventDiary.MostBytes);
        var kept = EventDiary.Read();
        // As many entries as lines means that the cut falls between lines and leaves no torn one
        // at the start.
        Assert.Equal(("59", File.ReadAllLines(EventDiary.FileOf("engine")).Length), (kept[^1].Name, kept.Count));
    }

    [Fact]
    public void WhatCannotBeWrittenIsDroppedWithoutAWord()
    {
        // A file where the folder should be makes it impossible to create the folder or write into
        // it.
        File.WriteAllText(EventDiary.Folder, "in the way");
        StartAnalytics();
        // Cleared after the start, so the empty log below speaks for the event alone.
        Logged.Clear();
        AnalyticsEvents.LevelUp(2);
        Assert.Empty(Diary());
        Assert.Empty(Logged);
    }

    /// <summary>
    /// No file, or one of zero bytes, counts as a first launch and is told once. A file that
    /// already names the step, or says "--complete", stays as it is and nothing is told.
    /// </summary>
    [Theory]
    [InlineData(null, 1, "App Launched\n")]
    [InlineData("App Launched\n", 0, "App Launched\n")]
    [InlineData("--complete", 0, "--complete")]
    [InlineData("\0\0\0", 1, "App Launched\n")]
    public void TheFirstLaunchIsToldOnce(string? before, int told, string after)
    {
        if (before != null)
            File.WriteAllText(UserFunnelLogger.FunnelPath, before);
        // Comes before analytics starts, as at a real launch, so the event has to wait for the
        // services.
        UserFunnelLogger.AppLaunch();
        StartAnalytics();
        Assert.Equal((told, after), (Diary("App Launched").Length, File.ReadAllText(UserFunnelLogger.FunnelPath)));
        // Only the unreadable file is set aside under another name.
        Assert.Equal(before == "\0\0\0", File.Exists(UserFunnelLogger.FunnelPath + ".damaged"));
    }

    [Fact]
    public void SkippedFunnelStepsAreNumbered()
    {
        StartAnalytics();
        UserFunnelLogger.ActivateFunnelEvent("step C");
        UserFunnelLogger.SetUserFunnelOrder(["step A", "step B", "step C", "step D"]);
        // Step C is activated before and after the order is known but appears once. Steps A and B
        // were skipped on the way to it, so they are filled in as automatic 1 and 2; D follows C
        // directly and needs no filling.
        UserFunnelLogger.ActivateFunnelEvent("step C");
        UserFunnelLogger.ActivateFunnelEvent("step D");
        UserFunnelLogger.ExitFunnel();
        Assert.Equal(
            ["engine step A {'automatic':1}", "engine step B {'automatic':2}", "engine step C {}", "engine step D {}"],
            Diary().Where(line => line.StartsWith("engine"))
        );
        Assert.Equal("--complete", File.ReadAllText(UserFunnelLogger.FunnelPath));
    }
}
