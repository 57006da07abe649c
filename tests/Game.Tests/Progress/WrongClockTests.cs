/*
 * Plays through starts of the game in which the device, or a server it visits, has a wrong clock,
 * and checks that licences, fish, streaks and prizes come out right once the time is known. Start
 * carries the save over into a fresh game with a chosen clock, Hear tells the right time, and
 * Visit gives the time of a game's server. Buy and PurchaseInGame add a licence in two different
 * stores, read by BoughtUntil and GrantedUntil. The field uptime must be set before Start, since
 * it tells whether two starts belong to the same run of the device.
 */
using Vantor.Config;
using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik.Tests;

/// <summary>A device whose clock is wrong for a start or two, and what the player owns when the time is right again.</summary>
public sealed class WrongClockTests : SavedGameTest
{
    /// <summary>
    /// Taken once at construction, so that each Start can point the new game at the same folder.
    /// </summary>
    readonly string folder;

    /// <summary>How long ago the device was switched on; null for anew before each start.</summary>
    TimeSpan? uptime;

    public WrongClockTests() => folder = DataFolder.Path;

    /// <summary>
    /// Looked up anew on each use, because Start loads the catalogue again.
    /// </summary>
    static IExpirableItem License => VeveduZoz.Instance.Expirables.Get("license")!;
    /// <summary>
    /// A grant is added to the end of what was bought before it, so one purchase followed by one
    /// grant gives 7 days for BoughtUntil and 14 here.
    /// </summary>
    DateTime GrantedUntil => Save.GameData.Expirables.GetExpirationDate("license");
    DateTime BoughtUntil => Save.Transactions.GetExpirationDate(License);

    /// <summary>Starts the game with the device's clock. Until a server tells the time, that stands in.</summary>
    void Start(DateTime clock, bool afterKill = false)
    {
        // The entries are copied out before the game is torn down, and a new SaveGame is built
        // from them below. Objects taken from the old Save, such as a fish entry, are stale after
        // this method.
        var stored = new MainData(Save, new Metadata(10700, 10700)).Entries.ToDictionary();
        World.Step();
        // A killed game gets no chance to do what it does on quitting, so it must manage with what
        // was stored before.
        if (!afterKill)
            App.RaiseQuitting();
        FreshStart.Now();
        Clock.IsStepped = true;
        Clock.StartAt(clock, uptime);
        DataFolder.Path = folder;
        // The duration of 604800 seconds is seven days, the unit in which the expected dates below
        // are counted.
        UseCatalogue(
            """
            {"expirables": [{"id": "license", "type": "duration", "duration": 604800}],
             "fish": [{"id": "perch", "gameResources": ""}]}
            """
        );
        Save = new SaveGame(new MainData(stored));
        Assert.True(Save.Validate(), ReflectionSerializable.ValidationLog);
        Save.BecomeCurrentGame();
        Pass(5);
        // Ends the wait for a server, so that what the test does next is dated by the device's
        // clock.
        TimeManager.Instance.TrustDeviceClock();
        World.Step();
    }

    void Hear(DateTime right)
    {
        // The need is announced first, then the time is given, and the step lets the game act on
        // it.
        TimeUtil.NeedAccurateTime();
        Now = right;
        World.Step();
    }

    /// <summary>Goes to a game's server, as one that a friend runs.</summary>
    static void Visit(DateTime told)
    {
        TimeUtil.NeedAccurateTime();
        TimeManager.Instance.SetServerTime(told, TimeManager.FavoredTimestampSource);
        World.Step();
    }

    /// <summary>
    /// Dated with GameTime.Latest, whereas Keep below dates its fish with GameTime.Now.
    /// </summary>
    void Buy(string sale) =>
        Save.Transactions.AddTransaction(new(Save, sale, GameTime.Latest) { Contents = Award("""{"exp": "license"}""") });

    void Keep(int slot, Fish? species = null) =>
        Save.GameData.Fish.RecentCatches[slot] = new(new FishEntry(species, new(FishSize.Level.Medium, .5f)), null, GameTime.Now);

    static readonly DateTime NeverSet = new(2020, 1, 1, 0, 0, 0, DateTimeKind.Utc);

    /// <summary>
    /// Each row gives the wrong clock, the number of starts with it, and whether the right time is
    /// heard within each of these starts. Six days ahead still lies within the seven days of a
    /// licence.
    /// </summary>
    public static TheoryData<DateTime, int, bool> Clocks =>
        new()
        {
            { NeverSet, 1, false },
            { NeverSet, 1, true },
            { Noon.AddDays(-2), 3, false },
            { Noon.AddDays(-2), 3, true },
            { Noon.AddDays(6), 1, false },
            { Noon.AddDays(6), 1, true },
            { Noon.AddYears(10), 1, false },
        };

    [Theory, MemberData(nameof(Clocks))]
    public void What_the_player_owns_is_as_it_was_when_the_time_is_right_again(DateTime clock, int starts, bool isToldLate)
    {
        Start(Noon);
        Hear(Noon);
        Buy("sale");
        Save.Expirables.PurchaseInGame(License);
        Keep(0);
        Save.GameData.Schedule.ConsecutiveDays = 5;
        Save.GameData.Achievements.IncrementTrackedDate("daily", Noon);
        var (bought, granted, caught) = (BoughtUntil, GrantedUntil, Save.Tidehaul.GetFishInSlot(0)!.DateCaught);
        for (var start = 1; start <= starts; start++)
        {
            // Each wrong start runs on for a while and lets old tracked dates be reset, which is
            // where a wrong date could do damage. The right time, if told, is at most three hours
            // after Noon, still the same day.
            Start(clock);
            Pass(61);
            Save.GameData.Achievements.ResetOldTrackedDateAndData("daily", GameTime.Now);
            if (isToldLate)
                Hear(Noon.AddHours(start));
        }
        Start(Noon.AddDays(1));
        Hear(Noon.AddDays(1));
        Assert.Equal((bought, granted, caught), (BoughtUntil, GrantedUntil, Save.Tidehaul.GetFishInSlot(0)!.DateCaught));
        // The streak was 5 and the tracked count 1 on the first day. The wrong starts may neither
        // break nor lengthen them, so the next real day makes 6 and 2.
        Assert.Equal(
            (6, 2),
            (Save.GameData.Schedule.ConsecutiveDays, Save.GameData.Achievements.IncrementTrackedDate("daily", GameTime.Now))
        );
    }

    /// <summary>
    /// The device never heard the time before. When it does in the same start, or in the next one without having been switched off,
    /// the error of its clock is known.
    /// </summary>
    [Theory]
    [InlineData(-2000, true, false)]
    [InlineData(-2, true, false)]
    [InlineData(6, true, false)]
    [InlineData(-2000, false, true)]
    [InlineData(-2, false, true)]
    [InlineData(6, false, true)]
    [InlineData(-2000, false, false)]
    [InlineData(3650, false, false)]
    public void What_is_gained_by_a_wrong_clock_lasts_as_long_as_by_the_right_one(int daysOff, bool isToldLate, bool staysOn)
    {
        uptime = staysOn ? TimeSpan.FromHours(2) : null;
        Start(Noon.AddDays(daysOff));
        Buy("sale");
        Save.Expirables.PurchaseInGame(License);
        Save.Expirables.PurchaseInGame(License);
        Keep(0);
        var gained = Noon;
        if (!isToldLate)
        {
            // Adding to a null uptime leaves it null, so this counts just for a device that stayed
            // on. Its running time shows that the gains are an hour old. After a switch-off that
            // is unknown, and they count from the moment when the time is told.
            uptime += TimeSpan.FromHours(1);
            gained = staysOn ? Noon.AddHours(-1) : Noon;
            Start(Noon);
        }
        Hear(Noon);
        var tolerance = TimeSpan.FromSeconds(20);
        Assert.Equal(gained.AddDays(7), BoughtUntil, tolerance);
        // One purchase and two grants of seven days each make 21. The tolerance covers the short
        // time that Start lets pass.
        Assert.Equal(gained.AddDays(21), GrantedUntil, tolerance);
        Assert.Equal(gained, Save.Tidehaul.GetFishInSlot(0)!.DateCaught, tolerance);
        // What is corrected stays so.
        Start(Noon.AddDays(-1));
        // Another wrong start, a day behind, followed by the right time must not move the dates a
        // second time.
        Hear(Noon.AddDays(1));
        Assert.Equal(gained.AddDays(21), GrantedUntil, tolerance);
    }

    /// <summary>The clock is two days slow. A licence from before has run out when the next one is granted.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void What_is_granted_by_a_slow_clock_lasts_its_whole_time(bool hadOneBefore)
    {
        uptime = TimeSpan.FromHours(2);
        if (hadOneBefore)
        {
            // The device says Noon less ten days but it is really eight, so this licence ends a
            // day before the real Noon. The next one therefore starts fresh and is not added to
            // it.
            Start(Noon.AddDays(-10));
            Save.Expirables.PurchaseInGame(License);
            uptime += TimeSpan.FromDays(8);
        }
        Start(Noon.AddDays(-2));
        Save.Expirables.PurchaseInGame(License);
        Hear(Noon);
        Assert.Equal(Noon.AddDays(7), GrantedUntil, TimeSpan.FromSeconds(20));
    }

    /// <summary>
    /// The game goes by the time of a friend's server, which may be wrong. The licences are from that day, or from days without a network.
    /// </summary>
    [Theory]
    [InlineData(-2000, true)]
    [InlineData(-500, true)]
    [InlineData(-500, false)]
    [InlineData(-100, true)]
    [InlineData(-100, false)]
    [InlineData(-2, true)]
    [InlineData(400, true)]
    [InlineData(400, false)]
    public void A_server_whose_clock_is_wrong_shortens_no_licence(int daysOff, bool isTimeKnown)
    {
        var today = Noon.AddYears(2);
        Start(today);
        if (isTimeKnown)
            Hear(today);
        Buy("sale");
        Save.Expirables.PurchaseInGame(License);
        var (bought, granted) = (BoughtUntil, GrantedUntil);
        for (var start = 1; start <= 2; start++)
        {
            // The device's own clock is right in both starts; just the server visited is off. The
            // dates must be exactly the same afterwards, with no tolerance.
            Start(today.AddHours(start));
            Visit(today.AddHours(start).AddDays(daysOff));
        }
        Start(today.AddDays(1));
        Hear(today.AddDays(1));
        Assert.Equal((bought, granted), (BoughtUntil, GrantedUntil));
    }

    /// <summary>The device is as many days off as the first number says, and a game's server as many as the second.</summary>
    [Theory]
    [InlineData(0, 0, false, true)]
    [InlineData(0, 400, false, false)]
    [InlineData(0, -2, false, false)]
    [InlineData(0, 400, true, false)]
    [InlineData(-2, 0, false, false)]
    [InlineData(-2, 0, true, true)]
    [InlineData(3650, 0, true, true)]
    [InlineData(-2500, -2500, false, false)]
    public void The_game_goes_by_its_server_and_knows_the_time_when_another_clock_agrees(
        int device,
        int server,
        bool hasTimeServer,
        bool isKnown
    )
    {
        Start(Noon.AddDays(device));
        Visit(Noon.AddDays(server));
        if (hasTimeServer)
            TimeManager.Instance.SetServerTime(Noon, TimeManager.SourceNTP);
        // Whether or not the time counts as known, the game runs by the server it visits.
        Assert.Equal(Noon.AddDays(server), GameTime.Now, TimeSpan.FromMinutes(1));
        Assert.Equal(isKnown, !KnownTime.IsMissing);
    }

    /// <summary>Nobody had told the time for a month before. It is told an hour later, or on another device, which knows nothing of the visit.</summary>
    [Theory]
    [InlineData(-30, false)]
    [InlineData(-10, false)]
    [InlineData(-10, true)]
    [InlineData(200, false)]
    [InlineData(200, true)]
    public void What_is_gained_at_a_friends_whose_clock_is_wrong_lasts_as_long_as_it_should(int daysOff, bool isOnOtherDevice)
    {
        Start(Noon);
        Hear(Noon);
        Start(Noon.AddDays(30));
        Visit(Noon.AddDays(30 + daysOff));
        Buy("sale");
        Save.Expirables.PurchaseInGame(License);
        // While still at the friend's, the licences must be valid by the friend's time too.
        Assert.True(BoughtUntil > GameTime.Now && GrantedUntil > BoughtUntil);
        var later = Noon.AddDays(30).AddHours(1);
        // Clears what this device has noted about clocks, while the save is kept, as if it had
        // been loaded on another one.
        if (isOnOtherDevice)
            Preferences.DeleteAll();
        Start(later);
        Hear(later);
        // The visit was on day 30, so one licence leads to day 37 and the grant on top of it to
        // day 44. Two hours of tolerance allow for counting from the visit or from an hour later.
        Assert.Equal(Noon.AddDays(37), BoughtUntil, TimeSpan.FromHours(2));
        Assert.Equal(Noon.AddDays(44), GrantedUntil, TimeSpan.FromHours(2));
    }

    [Theory, InlineData(400), InlineData(-100), InlineData(-2)]
    public void What_is_gained_without_a_network_survives_a_friends_wrong_clock(int daysOff)
    {
        uptime = TimeSpan.FromHours(2);
        Start(Noon);
        Hear(Noon);
        Save.Expirables.PurchaseInGame(License);
        // Uptime and clock both move on by an hour from start to start, so all four starts belong
        // to one run of the device, and the time heard in the first one carries over.
        uptime = TimeSpan.FromHours(3);
        Start(Noon.AddHours(1));
        Save.Expirables.PurchaseInGame(License);
        Keep(0);
        uptime = TimeSpan.FromHours(4);
        Start(Noon.AddHours(2));
        Visit(Noon.AddHours(2).AddDays(daysOff));
        uptime = TimeSpan.FromHours(5);
        Start(Noon.AddHours(3));
        Hear(Noon.AddHours(3));
        var tolerance = TimeSpan.FromSeconds(20);
        // The second grant extends the first: 7 + 7 days from Noon. The visit to the wrong server
        // in between changes neither this nor the date of the fish.
        Assert.Equal(Noon.AddDays(14), GrantedUntil, tolerance);
        Assert.Equal(Noon.AddHours(1), Save.Tidehaul.GetFishInSlot(0)!.DateCaught, tolerance);
    }

    [Fact]
    public void Days_that_the_device_was_off_are_not_taken_from_what_was_gained_by_a_clock_that_was_never_set()
    {
        Start(Noon);
        Hear(Noon);
        // With uptime null, nothing tells how long the device was off before this start.
        Start(new(2020, 1, 1, 0, 0, 0, DateTimeKind.Utc));
        TimeManager.Instance.TrustDeviceClock();
        Buy("sale");
        Save.Expirables.PurchaseInGame(License);
        Start(Noon.AddDays(3));
        Hear(Noon.AddDays(3));
        var tolerance = TimeSpan.FromMinutes(1);
        // Both count from day 3, when the time is told: 3 + 7 and 3 + 14. Counting from the last
        // known time at Noon would have cost three days.
        Assert.Equal(Noon.AddDays(10), BoughtUntil, tolerance);
        Assert.Equal(Noon.AddDays(17), GrantedUntil, tolerance);
    }

    [Theory, InlineData(6, -100), InlineData(3650, 400)]
    public void Days_that_a_clock_was_ahead_are_not_given_back_after_a_server_that_was_wrong_as_well(int ahead, int serverOff)
    {
        Start(Noon.AddDays(ahead));
        Buy("sale");
        Save.Expirables.PurchaseInGame(License);
        Start(Noon.AddHours(1));
        Visit(Noon.AddDays(serverOff));
        Start(Noon.AddDays(2));
        Hear(Noon.AddDays(2));
        var tolerance = TimeSpan.FromMinutes(1);
        // The licences count from day 2, when the right time is heard, and not from the wrong
        // clock or the wrong server: 2 + 7 and 2 + 14.
        Assert.Equal(Noon.AddDays(9), BoughtUntil, tolerance);
        Assert.Equal(Noon.AddDays(16), GrantedUntil, tolerance);
    }

    [Fact]
    public void A_friends_clock_that_is_months_behind_ends_no_licence_on_a_device_that_never_heard_the_time()
    {
        Start(Noon.AddYears(10));
        Save.Expirables.PurchaseInGame(License);
        Start(Noon);
        Visit(Noon.AddDays(-100));
        Start(Noon.AddHours(1));
        Hear(Noon.AddHours(1));
        // Seven days from the moment when the right time is first heard, an hour after Noon; the
        // visit before that does not count as hearing it.
        Assert.Equal(Noon.AddDays(7).AddHours(1), GrantedUntil, TimeSpan.FromMinutes(1));
    }

    /// <summary>
    /// The licences were gained by a clock that was months ahead, a friend's or the device's. The player comes back day by day until that day.
    /// </summary>
    [Theory, InlineData(true), InlineData(false)]
    public void A_wrong_date_does_not_come_back_when_its_day_comes(bool isFriends)
    {
        Start(isFriends ? Noon : Noon.AddDays(60));
        if (isFriends)
            Visit(Noon.AddDays(60));
        Buy("sale");
        Save.Expirables.PurchaseInGame(License);
        // Each start is told the right time, up to the very day on which the licences were dated.
        // If the wrong date were kept or taken up again, they would end around day 67 and day 74
        // and not within the first two weeks.
        for (var day = 0; day <= 60; day += 10)
        {
            Start(Noon.AddDays(day));
            Hear(Noon.AddDays(day));
        }
        Assert.True(BoughtUntil < Noon.AddDays(8), $"{BoughtUntil}");
        Assert.True(GrantedUntil < Noon.AddDays(15), $"{GrantedUntil}");
    }

    /// <summary>A purchase does not extend what was granted before it, also where both count from the moment when the time is known.</summary>
    [Theory]
    [InlineData(-2000)]
    [InlineData(6)]
    public void A_licence_that_was_granted_and_then_bought_lasts_no_longer_than_by_the_right_clock(int daysOff)
    {
        Start(Noon.AddDays(daysOff));
        Save.Expirables.PurchaseInGame(License);
        Buy("sale");
        Start(Noon);
        Hear(Noon);
        // Both licences are moved to begin at Noon and so run side by side. The end is seven days
        // later, not fourteen.
        Assert.Equal(Noon.AddDays(7), Save.Expirables.GetExpirationDate(License), TimeSpan.FromSeconds(20));
    }

    [Theory]
    [InlineData(-2000)]
    [InlineData(6)]
    public void Each_grant_extends_what_was_bought_before_it(int daysOff)
    {
        Start(Noon.AddDays(daysOff));
        Save.Expirables.PurchaseInGame(License);
        Buy("first");
        Buy("second");
        Save.Expirables.PurchaseInGame(License);
        Hear(Noon);
        // The first grant and the first purchase both run from Noon to day 7. The second purchase
        // leads on to day 14 and the last grant to day 21, so four licences give three weeks.
        Assert.Equal(Noon.AddDays(21), Save.Expirables.GetExpirationDate(License), TimeSpan.FromSeconds(20));
    }

    [Fact]
    public void A_licence_from_the_end_of_a_month_without_a_network_runs_from_there()
    {
        Start(Noon);
        Save.Expirables.PurchaseInGame(License);
        Start(Noon.AddDays(30));
        Save.Expirables.PurchaseInGame(License);
        Start(Noon.AddDays(31));
        Hear(Noon.AddDays(31));
        // The first licence ended on day 7. The second is dated by the device on day 30 and ends
        // on day 37, although the time is first told on day 31.
        Assert.Equal(Noon.AddDays(37), Save.Expirables.GetExpirationDate(License), TimeSpan.FromSeconds(20));
    }

    /// <summary>The device stays on for days, and its clock is set right in between. Then the game is killed.</summary>
    [Theory]
    [InlineData(2)]
    [InlineData(-2)]
    public void Each_purchase_is_corrected_by_the_clock_that_dated_it(int daysOff)
    {
        uptime = TimeSpan.FromHours(1);
        Start(Noon.AddDays(-4).AddDays(daysOff));
        // The uptime keeps growing through all four starts while the clock jumps, so the device
        // can tell that its clock was changed during one run.
        uptime += TimeSpan.FromDays(4);
        Start(Noon);
        Buy("right");
        uptime += TimeSpan.FromHours(1);
        Start(Noon.AddHours(1).AddDays(daysOff), afterKill: true);
        Save.Expirables.PurchaseInGame(License);
        uptime += TimeSpan.FromHours(1);
        Start(Noon.AddHours(2), afterKill: true);
        Hear(Noon.AddHours(2));
        // The purchase was dated while the clock was right and must not be shifted by the two days
        // that the clock is off afterwards. The grant was dated by the wrong clock, is corrected,
        // and extends the purchase to day 14.
        Assert.Equal(Noon.AddDays(7), BoughtUntil, TimeSpan.FromSeconds(20));
        Assert.Equal(Noon.AddDays(14), GrantedUntil, TimeSpan.FromSeconds(20));
    }

    [Fact]
    public void A_licence_whose_date_two_devices_correct_is_no_other_game()
    {
        Start(NeverSet);
        Save.Expirables.PurchaseInGame(License);
        // Copied before the phone's turn, because CorrectOn replaces Save and corrects its dates.
        // The tablet must begin from the same uncorrected state.
        var copy = new MainData(Save, new Metadata(10700, 10700)).Entries.ToDictionary();
        var (phone, phonesEnd) = CorrectOn(Noon);
        Save = new SaveGame(new MainData(copy));
        var (tablet, tabletsEnd) = CorrectOn(Noon.AddDays(1));
        Assert.NotEqual(phonesEnd, tabletsEnd);
        Assert.False(tablet.DiffersInProgressFrom(phone));
        // Save still holds the tablet's data, so this grant is real progress there, and now the
        // two games do differ.
        Save.Expirables.PurchaseInGame(License);
        Assert.True(tablet.DiffersInProgressFrom(phone));

        (GameData, DateTime) CorrectOn(DateTime day)
        {
            Start(day);
            Hear(day);
            return (Save.GameData, GrantedUntil);
        }
    }

    [Fact]
    public void What_was_known_when_the_device_was_switched_on_goes_before_its_clock()
    {
        uptime = TimeSpan.FromHours(2);
        Start(Noon);
        // The clock is three days fast. With three more hours of uptime in the next start, the
        // time is three hours after what was heard, whatever the clock says. It still counts as
        // missing, because no server has confirmed it.
        Hear(Noon.AddDays(-3));
        uptime = TimeSpan.FromHours(5);
        Start(Noon.AddYears(10));
        Assert.Equal(Noon.AddDays(-3).AddHours(3), GameTime.Now, TimeSpan.FromMinutes(1));
        Assert.True(KnownTime.IsMissing);
        // After it was off for an unknown time, only an earlier date is known to be wrong.
        uptime = null;
        Start(Noon.AddDays(-30));
        // Setting the hour to 12 compares just the day: a clock behind the last known time is held
        // at that day, while a later one is believed, as the next start shows.
        Assert.Equal(Noon.AddDays(-3), GameTime.Now.Date.AddHours(12));
        Start(Noon.AddDays(2));
        Assert.Equal(Noon.AddDays(2), GameTime.Now, TimeSpan.FromMinutes(1));
    }

    [Fact]
    public void What_an_older_game_has_sold_by_a_clock_that_was_never_set_counts_from_now()
    {
        Start(NeverSet);
        Buy("sale");
        // Sets the sale back to the state in which an older game would have stored it, without a
        // note of when its time was guessed.
        Save.Transactions.AllTransactions[^1].GuessedAt = null;
        Start(Noon);
        Hear(Noon);
        Assert.Equal(Noon.AddDays(7), BoughtUntil, TimeSpan.FromSeconds(20));
    }

    /// <summary>
    /// Gift and prizes are taken and a fish is kept by a wrong clock, and the right time is told an hour later, or after two days. Then
    /// all wait for the player, unless the device has stayed on and knows that it was just now.
    /// </summary>
    [Theory]
    [InlineData(3650, false, true)]
    [InlineData(-2500, false, true)]
    [InlineData(3650, true, false)]
    [InlineData(-2500, true, false)]
    public void Nobody_waits_twice_for_what_a_wrong_clock_has_dated(int daysOff, bool staysOn, bool isThere)
    {
        // The free gift needs level 2. It can be set before Start, since the save is carried over.
        Save.Prestor.SetLevel(2);
        uptime = staysOn ? TimeSpan.FromHours(2) : null;
        Start(Noon.AddDays(daysOff));
        Save.GameData.Schedule.NoteFreeGift();
        Save.GameData.DailySpin!.ChoseEntry(2);
        Save.Schedule.DailySpinActivated();
        // A species from the catalogue gives the fish a waiting time; without one it could be
        // ready at once and the check would show nothing.
        Keep(0, VeveduZoz.Instance.Fish.Get("perch"));
        uptime += TimeSpan.FromHours(1);
        Start(staysOn ? Noon.AddHours(1) : Noon.AddDays(2));
        Hear(staysOn ? Noon.AddHours(1) : Noon.AddDays(2));
        // On a device that stayed on, just one hour has passed, too little for the gift, the
        // prizes or the fish. After two days without known uptime all three are ready.
        Assert.Equal(
            (isThere, isThere, isThere),
            (
                Save.Schedule.FreeGiftAvailable(),
                GameTime.Now > Save.Schedule.NextDailySpinAvailable,
                TidehaulManager.GetCurrentRedemptionPercent(Save.Tidehaul.GetFishInSlot(0)!) == 1
            )
        );
        Start(Noon.AddDays(3));
        Hear(Noon.AddDays(3));
        Assert.True(Save.Schedule.FreeGiftAvailable() && Save.Schedule.UpdateDailySpinAvailable());
    }

    [Fact]
    public void Prizes_that_a_fast_clock_has_laid_out_stay_when_the_time_is_known()
    {
        uptime = TimeSpan.FromHours(2);
        Start(Noon);
        Save.GameData.DailySpin!.ChoseEntry(2);
        Save.Schedule.DailySpinActivated();
        uptime += TimeSpan.FromHours(1);
        // One hour of uptime has passed but the clock moved on by a day, so it is 23 hours fast
        // and the 16 hours of waiting seem to be over.
        Start(Noon.AddDays(1));
        Assert.True(Save.Schedule.UpdateDailySpinAvailable());
        Hear(Noon.AddHours(1));
        // By the right time just one hour has gone by, yet prizes that were already offered are
        // not taken back.
        Assert.True(GameTime.Now > Save.Schedule.NextDailySpinAvailable);
    }

    /// <summary>No server tells the time in any of the starts.</summary>
    [Fact]
    public void Nothing_is_locked_for_years_on_a_device_that_never_hears_the_time()
    {
        Save.Prestor.SetLevel(2);
        Start(Noon.AddYears(10));
        Save.GameData.Schedule.NoteFreeGift();
        Save.GameData.DailySpin!.ChoseEntry(2);
        Save.Schedule.DailySpinActivated();
        Keep(0);
        Start(Noon);
        // Hear is not called at all, so the dates ten years ahead have to be seen through by
        // comparing them with the device's present clock.
        Assert.True(Save.Schedule.FreeGiftAvailable() && Save.Schedule.UpdateDailySpinAvailable());
        Assert.Equal(1, TidehaulManager.GetCurrentRedemptionPercent(Save.Tidehaul.GetFishInSlot(0)!));
    }
}
