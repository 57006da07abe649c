/*
 * Checks how remote values reach the catalogue and the settings, how they are kept for starts
 * without a service, and when the kept ones are refused. Fetch is one whole start: it switches on,
 * picks a file as the service, waits for the fetch to end and saves. A test that calls it several
 * times therefore plays several starts in a row, each finding the file and the save that the one
 * before left. HeaviestPerch serves as the gauge, as the example file doubles it.
 */
using Halvik.Desktop;
using Halvik.Tests.Mail;
using Vantor.Config;
using Vantor.Config.Engine;
using Vantor.Engine;
using Vantor.GameData;
using Vantor.Saving;
using Vantor.Startup;
using Vantor.Util;
using static Vantor.GameData.RemoteConfigFetcher;

namespace Halvik.Tests.News;

public sealed class RemoteValueTests : MailTest
{
    const double UsualPerch = 4.2;

    static string Example => ContentFolder.File("server", "remote-example.json");
    /// <summary>
    /// Goes through VeveduZoz.Instance on each reading, so it shows the catalogue that is current
    /// after the latest fetch.
    /// </summary>
    static double HeaviestPerch => VeveduZoz.Instance.Fish.Get("yellowperch")!.Weight[new FishSize(FishSize.Level.Legendary, 1)];

    /// <summary>
    /// Null stands for a start without a service. The flag decides whether the fetch ends before or
    /// after the catalogue gets the save, since either may come first and both must lead to the
    /// same values.
    /// </summary>
    void Fetch(string? file, bool beforeTheSave = false)
    {
        SwitchOn();
        RemoteConfigFetcher.Service = file == null ? null : new RemoteFile(file);
        if (!beforeTheSave)
            VeveduZoz.Initialize(Game);
        FirebaseInitialization.InitializeFirebase();
        // Failing counts as an end too, so starts with no service or a broken file get past this
        // point.
        Until(static () => RemoteConfigFetcher.Instance.ConfigFetchState is FetchState.Success or FetchState.Fail);
        if (beforeTheSave)
            VeveduZoz.Initialize(Game);
        Game.SaveNow();
    }

    static string FileOf(string json)
    {
        File.WriteAllText(DataFolder.File("remote.json"), json);
        return DataFolder.File("remote.json");
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Fetched_values_count_and_outlast_the_service(bool beforeTheSave)
    {
        Fetch(Example, beforeTheSave);
        Assert.Equal(6, VeveduZoz.Instance.Store.Get("lure_SlateFin")!.Price);
        Assert.Equal(28800, VeveduZoz.Instance.GetValue("DailySpin.Delay", null, 0));
        Assert.Equal(3600, VantorConfiguration.Current.RatingsPrompt.MinTotalSessionTime);
        Assert.Equal(7, RemoteConfigQueries.RatingsPromptMinPlayerLevel);
        Assert.True(RemoteConfigFetcher.Instance.CheckFlag("flag_perchWeekend"));
        // Without a service the values come from what the fetch before has kept, so the perch
        // still weighs 8.4.
        Fetch(null);
        Assert.Equal(2 * UsualPerch, HeaviestPerch, 3);
        // The JSON breaks off in its second entry. The first one is complete but must not be used
        // either, so the kept values stay.
        Fetch(FileOf("""{"fish__2__weight": "1", "breaks": """));
        Assert.Equal(2 * UsualPerch, HeaviestPerch, 3);
        // An empty object is a valid answer that sets nothing. It replaces the kept values, and
        // the perch is back at 4.2.
        Fetch(FileOf("{}"));
        Assert.Equal(UsualPerch, HeaviestPerch, 3);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Another_save_or_a_cut_file_is_not_trusted(bool isCut)
    {
        Fetch(Example);
        // Nine characters fewer and the file no longer matches the hash in the save. The other
        // branch keeps the file whole and takes the hash away, as in a save that never fetched it.
        if (isCut)
            File.WriteAllText(VeveduZoz.RemoteConfigFilepath, File.ReadAllText(VeveduZoz.RemoteConfigFilepath)[..^9]);
        else
            Game.GameData.RemoteConfigHash = null;
        Game.SaveNow();
        Fetch(null);
        Assert.Equal(UsualPerch, HeaviestPerch, 3);
    }

    [Fact]
    public void Odd_entries_cost_the_others_nothing()
    {
        SwitchOn();
        RemoteConfigFetcher.UseFirebaseTestParams = true;
        Fetch(
            FileOf(
                """
                {"broken": "one\ntwo", "none": null, "flag_odd": "maybe", "brace": "{ no", "test_a__b": "test", "a__b": "plain",
                 "AllowTutorialSkip": "1", "RealPrizeTournamentID": 639158148000000001}
                """
            )
        );
        // The line break, the null, the odd flag and the open brace each sit in one entry. The
        // good entries beside them have to come through.
        var root = VeveduZoz.Instance.Root;
        Assert.False(
            root.ContainsKey("broken") || RemoteConfigFetcher.Instance.CheckFlag("flag_odd") || RemoteConfigQueries.AllowTutorialSkip
        );
        // The double underscore leads into a child dictionary, so "a__b" is b within a, and the
        // entry with "test_" in front wins over the plain one. The long number must keep its last
        // digit, which a double could not hold.
        Assert.Equal(
            ("{ no", "test", 639158148000000001),
            (root["brace"], root.GetChildDictionary("a")["b"], RemoteConfigQueries.RealPrizeTournamentID)
        );
        Assert.Equal(["a", "b"], VeveduZoz.DictionaryFromCache("0\na\n1\n1\nb\n2\n2").Keys);
    }

    [Fact]
    public void A_message_is_not_forgotten_while_the_values_are_on_their_way()
    {
        Fetch(Example);
        // The first question is answered with true and uses the message up. The save that follows
        // carries this over, and each later question here gets false.
        Assert.True(RemoteConfigQueries.ShouldShowFreeTipSheetMessage(Game));
        Game.SaveNow();

        SwitchOn();
        RemoteConfigFetcher.Service = new RemoteFile(Example);
        VeveduZoz.Initialize(Game);
        FirebaseInitialization.InitializeFirebase();
        // Asked before the fetch has ended, when the new values are not yet there to say whether
        // the message was given.
        Assert.False(RemoteConfigQueries.ShouldShowFreeTipSheetMessage(Game));
        Until(static () => RemoteConfigFetcher.Instance.HasSucceeded);
        Assert.False(RemoteConfigQueries.ShouldShowFreeTipSheetMessage(Game));

        // Neither the service nor what it last said is there.
        File.Delete(VeveduZoz.RemoteConfigFilepath);
        Fetch(null);
        Assert.False(RemoteConfigQueries.ShouldShowFreeTipSheetMessage(Game));
        Fetch(Example);
        Assert.False(RemoteConfigQueries.ShouldShowFreeTipSheetMessage(Game));

        Fetch(FileOf("{}"));
        Assert.False(RemoteConfigQueries.ShouldShowFreeTipSheetMessage(Game));
        // Once the service no longer names the message, nothing about it stays behind in the save.
        Assert.Empty(Game.GameData.RemoteConfigEntries);
    }

    [Theory]
    [InlineData("Pacific/Auckland", 11)]
    [InlineData("America/Los_Angeles", 8)]
    public void The_daily_prize_is_offered_once_on_a_day_of_the_players_own_calendar(string zone, int midnight)
    {
        Fetch(FileOf("{\"AutoPromptLuckyStrike\": true}"));
        Game.Prestor.SetLevel(2);
        var usual = Environment.GetEnvironmentVariable("TZ");
        UseZone(zone);
        try
        {
            // The hour in UTC at which the next day begins in the zone: 11 for Auckland and 8 for
            // Los Angeles.
            var day = Noon.Date.AddDays(1).AddHours(midnight);
            Game.GameData.Schedule.LastAutoLuckyStrikePrompt = day.AddHours(-23);
            // The last prompt was at 01:00 local time. At 02:00 and 23:54 it is still the same
            // day; at 00:06 a new one has begun, although fewer than 24 hours have passed.
            Assert.Equal([false, false, true], new[] { -22, -.1, .1 }.Select(IsOffered));

            bool IsOffered(double hours)
            {
                Now = day.AddHours(hours);
                return RemoteConfigQueries.AutoPromptLuckyStrikeOnMap(Game);
            }
        }
        finally
        {
            // The variable belongs to the whole process, so it is put back even when an assertion
            // fails.
            UseZone(usual);
        }

        static void UseZone(string? zone)
        {
            Environment.SetEnvironmentVariable("TZ", zone);
            // TimeZoneInfo remembers the local zone, so a change of TZ would go unnoticed without
            // this.
            TimeZoneInfo.ClearCachedData();
        }
    }

    [Fact]
    public void A_fetch_rebuilds_the_catalogue_once()
    {
        SwitchOn();
        VeveduZoz.Initialize(Game);
        var rebuilt = 0;
        // Subscribed after Initialize, so that only rebuilding caused by the fetch is counted. The
        // five seconds below give a second one time to show.
        VeveduZoz.Loader.InstanceChanged += _ => rebuilt++;
        ConfigManager.Instance.PublishSuccessfulFetch(new() { ["FreeTipSheet"] = "1" });
        Pass(5);
        Assert.Equal(1, rebuilt);
    }
}
