/*
 * Checks the local notifications that the game plans: their IDs, the times they fall due and which
 * of them a returning player gets to see. Most tests switch the game on, bring it into some state
 * and read the plan back through Scheduled. Expected times are built from the fixed Noon in local
 * time, because the reminders keep to hours of the player's own day. Two tests repeat their checks
 * after another start, so a plan that is lost or doubled by starting again fails.
 */
using System.Globalization;
using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Orvane.TeamPlay;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik.Tests.Mail;

public sealed class ReminderTests : MailTest
{
    readonly List<string> shown = [];

    public ReminderTests() => SwitchOn();

    static DateTime Today => Noon.ToLocalTime().Date;

    /// <summary>
    /// Matches by the beginning of the ID, so "tournament" finds "tournament7" but not
    /// "startTournament7". The result is sorted by date, which lets the tests use an index as the
    /// order in time.
    /// </summary>
    static List<LocalNotification> Scheduled(string id) =>
        [
            .. LocalNotificationManager
                .ScheduledLocalNotifications!.Where(one => one.ID.StartsWith(id, StringComparison.Ordinal))
                .OrderBy(static one => one.FireDate),
        ];

    /// <summary>
    /// The slot number is read before the fish goes in, since the same number is needed afterwards
    /// to fetch the entry that was made there.
    /// </summary>
    FishCaughtData.FishCaughtEntry Keep(FishSize.Level size)
    {
        var slot = Game.Tidehaul.FirstSlotAvailable;
        Assert.True(Game.Tidehaul.SaveFishForLaterRedemption(new(VeveduZoz.Instance.Fish.First(), new(size, .5f)), null, slot));
        return Game.Tidehaul.GetFishInSlot(slot)!;
    }

    void Listen() => EngineLog.LineLogged += line => shown.AddRange(line.Text.StartsWith("Notification: ") ? [line.Text] : []);

    [Fact]
    public void A_kept_fish_is_told_of_when_it_is_ready_and_on_four_evenings_until_it_is_claimed()
    {
        Play("Ann");
        var fish = Keep(FishSize.Level.Legendary);
        var ready = TidehaulManager.GetRedemptionTime(fish);
        // SwitchOn runs after each pass: the first pass sees the plan made on keeping the fish,
        // the second the plan after a new start.
        for (var start = 0; start < 2; start++, SwitchOn())
        {
            var claims = Scheduled("claim");
            Assert.Equal(ready, claims[0].FireDate, TimeSpan.FromSeconds(2));
            // If the fish is ready at any hour of the 10th, these are 18:57 on the 11th, 12th,
            // 13th and 14th, counted from the local date and not from the hour of readiness.
            Assert.Equal(
                Enumerable.Range(1, 4).Select(days => ready.ToLocalTime().Date.AddDays(days).AddHours(18).AddMinutes(57)),
                claims.Skip(1).Select(static claim => claim.FireDate.ToLocalTime())
            );
        }
        // The entry is looked up again because the game has been switched on twice since Keep
        // returned the first one.
        Game.Tidehaul.TossFish(Game.Tidehaul.GetFishInSlot(0));
        Assert.Empty(Scheduled("claim"));
    }

    [Fact]
    public void A_fish_that_is_thrown_back_after_a_journey_is_not_told_of()
    {
        Play("Ann");
        var fish = Keep(FishSize.Level.Legendary);
        // With a second fish still waiting, tossing the first may take away just one reminder. The
        // evening reminders have to stay for the other fish.
        Keep(FishSize.Level.Legendary);
        var claims = Scheduled("claim").Count;
        // The local time changes between planning and tossing, so a reminder that was looked up by
        // its local time would be missed.
        Travel("Asia/Tokyo");
        Game.Tidehaul.TossFish(fish);
        Assert.Equal(claims - 1, Scheduled("claim").Count);
    }

    [Fact]
    public void Presents_are_told_of_ahead_and_the_switch_for_coming_back_survives_a_start()
    {
        Assert.Equal(Today.AddDays(1).AddHours(9).AddMinutes(47), Scheduled("freeContent")[0].FireDate.ToLocalTime());
        // Days drops the hours, so a reminder on the evening of the third day counts as 3.
        Assert.Equal([3, 7, 14, 28, 84, 156, 228], Scheduled("comeback").Select(static one => (one.FireDate.ToLocalTime() - Today).Days));
        Game.Prestor.SetLevel(5);
        HalvikLocalNotifications.ScheduleGenericComeBackNotification();
        // Level 5 stretches the first four gaps and leaves the last three. There are still seven
        // entries, so planning again replaces the old ones instead of adding to them.
        Assert.Equal([5, 10, 21, 42, 84, 156, 228], Scheduled("comeback").Select(static one => (one.FireDate.ToLocalTime() - Today).Days));
        PushManager.Instance!.PushesEnabled = false;
        // The switch has to be read back by this start; otherwise the reminders for coming back
        // would be planned anew.
        SwitchOn();
        Assert.Empty(Scheduled("comeback"));
    }

    [Fact]
    public void On_a_Thursday_the_tip_sheet_is_next_weeks_and_takes_that_evening()
    {
        Award("""{"exp": ["tipSheet90"]}""").ApplyAwards(Game, "test");
        var (date, reminder) = new Reminders(Game, Noon, Noon.ToLocalTime()).TipSheet();
        Assert.Equal(Today.AddDays(7).AddHours(18).AddMinutes(57), reminder!.At);
        // A fish ready five days from now would have evenings on days 6, 7, 8 and 9. Day 7 belongs
        // to the tip sheet, which leaves three.
        Assert.Equal(3, Reminders.Claims(Today.AddDays(5), date).Count());
    }

    /// <summary>
    /// The rows cover an attack announced ahead (15:00, told at 11:00), one told late because it
    /// starts early (06:30, told at 08:50), one told at its start, and one from 01:00 to 07:00 that
    /// is not told at all. The hours in the text are those left when it is told: 08:50 to 12:30
    /// reads as four, and 2.5 reads as two.
    /// </summary>
    [Theory]
    [InlineData("2026-12-26 15:00", 8, "11:00", "Sharks Spotted in the Gulf of Mexico. Go Fish 🦈🦈")]
    [InlineData("2026-12-22 06:30", 6, "08:50", "Sharks swimming in the Gulf of Mexico for the next four hours. Go Fish 🦈🦈")]
    [InlineData("2026-12-22 12:00", 2.5, "12:00", "Sharks swimming in the Gulf of Mexico for the next two hours. Go Fish 🦈🦈")]
    [InlineData("2026-12-22 01:00", 6, null, null)]
    public void A_shark_is_told_of_by_day(DateTime start, double hours, string? at, string? body)
    {
        var reminder = Reminders.SharkAttack(new(start, start.AddHours(hours), 1));
        Assert.Equal((at, body), (reminder?.At.ToString("HH:mm"), reminder?.Body));
    }

    [Fact]
    public void The_reminders_of_tournaments_are_there_after_the_next_start_too()
    {
        Play("Ann");
        Game.Prestor.SetLevel(4);
        var registered = false;
        Game.TeamPlay.Session.LocalPlayer.Name = "Ann";
        Game.TeamPlay.Session.LocalPlayer.Register(Game.TeamPlay.PlayerKey, (_, _) => registered = true);
        Until(() => registered);
        Game.GameData.TeamPlay.PlayerID = Game.TeamPlay.Session.LocalPlayer.PlayerID;
        HalvikTournament[]? all = null;
        Game.TeamPlay.Session.GetTournaments(1, 0, default, null, (_, _, found) => all = [.. found!.OfType<HalvikTournament>()]);
        Until(() => all != null);
        // The tournament that ends last leaves the most room for a reminder that is due an hour
        // before the end.
        var entered = all!.Where(static one => one.State == TournamentState.Active).MaxBy(static one => one.EndDate)!;
        var awaited = all!.First(static one => one.State == TournamentState.NotStarted);
        entered.Join(null, (_, _) => Game.TeamPlay.JoinTournament(entered));
        HalvikLocalNotifications.ScheduleTournamentStartNotification(awaited);
        // Planned twice on purpose: Assert.Single below demands that the second call replaces the
        // first.
        HalvikLocalNotifications.ScheduleTournamentStartNotification(awaited);
        // The game is saved before it is switched on again, so the second pass depends on what the
        // save says about the tournament entered.
        for (var start = 0; start < 2; start++, Game.SaveNow(), SwitchOn())
        {
            Pass(3);
            Assert.Equal(
                [entered.EndDate.AddHours(-1), entered.EndDate.AddHours(1)],
                Scheduled("tournament").Select(static one => one.FireDate)
            );
            Assert.Equal(awaited.StartDate.AddMinutes(1), Assert.Single(Scheduled("startTournament")).FireDate);
        }
    }

    /// <summary>
    /// Each text is an ID and the hours since it fell due. A claim 30 hours old wins over a present
    /// one hour old, so the latest does not simply win, nor does the first in the list, as levelUp
    /// shows. Where nothing matters any more the answer is null.
    /// </summary>
    [Theory]
    [InlineData("claim", "claim 30", "freeContent 1", "comeback 0")]
    [InlineData("levelUp", "freeContent 1", "sharkAttack 2", "levelUp 30")]
    [InlineData("tournament7", "tournament7 1", "freeContent 0")]
    [InlineData(null, "comeback 1", "startTournament7 3", "tipSheet 20")]
    public void Who_is_back_hears_what_matters_now(string? told, params string[] hoursAgo)
    {
        var due = hoursAgo.Select(static text =>
            text.Split(' ') is [var id, var hours]
                ? new LocalNotification { ID = id, FireDate = Noon.AddHours(-int.Parse(hours, CultureInfo.InvariantCulture)) }
                : throw new FormatException(text)
        );
        Assert.Equal(told, Reminders.MostImportant(due, Noon)?.ID);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_falls_due_waits_only_for_a_player_who_is_away(bool isMinimised)
    {
        Listen();
        // Both fall due within the 30 seconds that pass below. A player who was away then sees
        // only the later one, "25", and one who was playing sees neither.
        foreach (var seconds in (int[])[20, 25])
            LocalNotificationManager.ScheduleLocalNotification(
                new()
                {
                    Title = "After",
                    Body = $"{seconds}",
                    FireDate = Clock.DeviceNow.AddSeconds(seconds),
                }
            );
        App.SetPaused(isMinimised);
        Pass(30);
        Assert.Empty(shown);
        App.SetPaused(false);
        Pass(3);
        Assert.Equal(isMinimised ? ["Notification: After: 25"] : [], shown);
    }
}
