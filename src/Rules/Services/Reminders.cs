using System.Globalization;
using Vantor.Orvane.TeamPlay;
using Vantor.Util;

namespace Halvik;

/// <summary>A reminder. `Action` is the text of its button. `At` is UTC where it is marked so, otherwise the device's local time.</summary>
public sealed record Reminder(string ID, string Title, string? Action, string Body, DateTime At);

/// <summary>
/// What the player is reminded of, in which words, and when. `gameNow` is the game's clock (UTC), `deviceNow` the device's (local).
/// </summary>
public sealed class Reminders(SaveGame saveGame, DateTime gameNow, DateTime deviceNow)
{
    public const string ClaimNotificationID = "claim",
        TournamentEndNotificationIDBase = "tournament",
        TournamentStartNotificationIDBase = "startTournament",
        ReturnForSponsorshipID = "sponsor",
        TipSheetAvailableID = "tipSheet",
        GenericComeBackID = "comeback",
        CloseToLevelUpID = "levelUp",
        ComeBackForContentID = "freeContent",
        SharkAttackID = "sharkAttack";
    const string AwardNotificationTagPrefix = "notifyDay",
        ClaimTitle = "Claim Your Reward",
        AlmostOverTitle = "Tournament Almost Over",
        ComeBackTitle = "Play Halvik Fishing - Tide Haul",
        PlayNow = "PLAY NOW";
    const int LastRemindedLevel = 39;
    const float CloseToLevelUp = .85f;

    /// <summary>
    /// The reminders that a returning player is shown, the most important first, and how long each stays true. Invitations and
    /// presents are not among them: the player is back, and gets the presents anyway.
    /// </summary>
    static readonly (string IDStart, TimeSpan Life)[] News =
    [
        (ClaimNotificationID, TimeSpan.MaxValue),
        (TournamentEndNotificationIDBase, TimeSpan.MaxValue),
        (TournamentStartNotificationIDBase, TimeSpan.FromMinutes(15)),
        (SharkAttackID, TimeSpan.FromMinutes(15)),
        (TipSheetAvailableID, TimeSpan.FromHours(5)),
        (CloseToLevelUpID, TimeSpan.MaxValue),
        (ReturnForSponsorshipID, TimeSpan.MaxValue),
        (ComeBackForContentID, TimeSpan.Zero),
        (GenericComeBackID, TimeSpan.Zero),
        ("", TimeSpan.MaxValue),
    ];
    static readonly TimeSpan AlmostOverLife = TimeSpan.FromMinutes(10);

    static readonly TimeSpan FreeContentTime = new(9, 47, 0),
        ComeBackTime = new(17, 50, 0),
        EveningTime = new(18, 57, 0),
        SharkSaturdayTime = new(11, 0, 0),
        SharkMorningTime = new(8, 50, 0);

    static readonly int[] RewardReminderDays = [1, 2, 3, 4],
        GenericReminderDays = [5, 10, 21, 42, 84, 156, 228],
        FirstGameReminderDays = [3, 7, 14, 28, 84, 156, 228],
        SharkAttackNotificationDays = [0, 1, 2, 4, 8, 16, 32, 64, 128];

    static readonly string[] RewardReminderMessages =
    [
        "Don't forget to collect your reward for tide haul!",
        "Hi! Claim your winnings for your great catch!",
        "You have fish ready to sell! Time to go get paid 💰",
        "Don't 💋 your rewards goodbye!",
    ];
    static readonly string[] GenericGameMessages =
    [
        "Time to go 🎣!",
        "Go 🐟!",
        "☀ + 🎣 = 😊",
        "Big 🐟 eat little 🐟!",
        "Little 🐟, big 🐟, swimmin' in the water...",
        "Do you believe in monsters?",
        "Bass Friends Forever.",
    ];
    static readonly string[] FirstGameMessages =
    [
        "Forget Something? 🎣! Come back and enter your first tournament!",
        "Don't miss another week of tournaments and great rewards! 🎣!",
        "What are you waiting for? Reel in your first monster bass 🐟 on Lake Minnetonka!",
        "Real Halvik lures, Realtime tournaments, and Really big fish are waiting for you. It's time to cast a line. 🎣!",
    ];
    static readonly string[] HourTimes =
    [
        "",
        "hour",
        "two hours",
        "three hours",
        "four hours",
        "five hours",
        "six hours",
        "seven hours",
        "eight hours",
    ];

    /// <summary>
    /// The most important of the reminders that fell due while the game was not watched; null when none of them is news any more.
    /// </summary>
    public static LocalNotification? MostImportant(IEnumerable<LocalNotification> due, DateTime now)
    {
        return due.Select(static notification => (Notification: notification, Rank: RankOf(notification)))
            .Where(entry => now - entry.Notification.FireDate.ToUniversalTime() < LifeOf(entry.Notification, entry.Rank))
            .OrderBy(static entry => entry.Rank)
            // Of reminders about kept fish the first one counts, which names the fish; of all others the latest.
            .ThenBy(static entry => (entry.Rank == 0 ? 1 : -1) * entry.Notification.FireDate.Ticks)
            .FirstOrDefault()
            .Notification;

        static int RankOf(LocalNotification notification) =>
            Array.FindIndex(News, news => notification.ID.StartsWith(news.IDStart, StringComparison.Ordinal));

        static TimeSpan LifeOf(LocalNotification notification, int rank) =>
            notification.Title == AlmostOverTitle ? AlmostOverLife : News[rank].Life;
    }

    /// <summary>An own generator to choose among texts, because reminders must not change which fish bites.</summary>
    readonly Random random = new((int)deviceNow.Ticks);

    string Name => saveGame.GameData.Player.PlayerName is { Length: > 0 } name ? " " + name : "";

    /// <summary>The name of the lake at which the player fished last.</summary>
    string LastLake =>
        (
            VeveduZoz.Instance.LakeLocations.Get(saveGame.PreferencesData.LastLocation)?.Lake
            ?? VeveduZoz.Instance.Lakes.Get(saveGame.PreferencesData.LastLocation)
        )
            is { } lake
            ? " " + lake.Name
            : " the lake";

    DateTime OnDeviceDay(int days, TimeSpan time) => deviceNow.Date.AddDays(days) + time;

    /// <summary>Reminders of presents, by the device's clock. The condition of each is evaluated for the day on which it is due.</summary>
    public IEnumerable<Reminder> FreeContent()
    {
        foreach (var payout in VeveduZoz.Instance.AutoAwards.GetAllPayouts())
        {
            if (
                !payout.Metadata.StartsWith(AwardNotificationTagPrefix, StringComparison.Ordinal)
                || !int.TryParse(payout.Metadata[AwardNotificationTagPrefix.Length..], CultureInfo.InvariantCulture, out var day)
                || day <= saveGame.Schedule.DaysSinceFirstLaunch
            )
                continue;
            var context = new EvaluatorVariables { [RuleVocabulary.DaysSinceFirstLaunch] = day };
            saveGame.AddToContext(context);
            if (payout.Applies(context) && payout.GetAward(context) is var award && award.IsValid(saveGame))
                yield return new(
                    ComeBackForContentID,
                    "Free Stuff!",
                    "Go Fish",
                    $"You unlocked {award.GetList(" ", includeNothing: false)}! Check it out!",
                    OnDeviceDay(day - saveGame.Schedule.DaysSinceFirstLaunch, FreeContentTime)
                );
        }
    }

    /// <summary>
    /// The reminder of a new tip sheet next Thursday, by the game's clock, for players whose subscription lasts that long.
    /// </summary>
    public (DateTime Date, Reminder? Reminder) TipSheet()
    {
        if (
            !TimeUtil.HasServerTime
            || VeveduZoz.Instance.Expirables.Get(HalvikExpirableItems.SubscriptionTipSheetID) is not { } subscription
        )
            return default;
        var expiry = saveGame.Expirables.GetExpirationDate(subscription);
        if (expiry < gameNow)
            return default;
        // The evening is that of the player's own time zone.
        var thursday = DateTime.SpecifyKind(
            TimeUtil.GetNextDateOnDayOfWeek(gameNow.ToLocalTime().Date, DayOfWeek.Thursday).Date,
            DateTimeKind.Local
        );
        var at = thursday + EveningTime;
        if (expiry.ToLocalTime() < thursday.AddDays(1))
            return (at, null);
        var body =
            random.Next(2) == 1
                ? $"Hey{Name}, the tip sheet is yours today. 📰 Check out what is biting and improve your game. 🎣"
                : "The new Tip Sheet just came out. See what's biting this week 📰 🎣!";
        return (at, new(TipSheetAvailableID, "New Halvik Report", "Check The Report", body, at));
    }

    /// <summary>The reminder that a kept fish is ready. The time is the game's, converted to the device's clock.</summary>
    public Reminder FishReady(FishCaughtData.FishCaughtEntry fish) =>
        new(
            ClaimNotificationID,
            ClaimTitle,
            ClaimTitle,
            $"Your {VeveduZoz.Instance.Fish.Get(fish.Fish.FishID)?.Name} is ready! Get the reward now!",
            (deviceNow.ToUniversalTime() + (TidehaulManager.GetRedemptionTime(fish) - gameNow)).ToLocalTime()
        );

    /// <summary>
    /// Reminders to claim kept fish, by the device's clock: on the evenings after the last one is ready, but for that of the
    /// tip sheet.
    /// </summary>
    public static IEnumerable<Reminder> Claims(DateTime lastReady, DateTime tipSheetDate) =>
        RewardReminderDays
            .Zip(
                RewardReminderMessages,
                (days, body) => new Reminder(ClaimNotificationID, ClaimTitle, ClaimTitle, body, lastReady.Date.AddDays(days) + EveningTime)
            )
            .Where(reminder => reminder.At.Date != tipSheetDate.Date);

    /// <summary>Game clock.</summary>
    public IEnumerable<Reminder> TournamentEnds(IReadOnlyList<HalvikTournament> running) =>
        [
            .. running.Select(tournament => new Reminder(
                IDOf(TournamentEndNotificationIDBase, tournament),
                AlmostOverTitle,
                null,
                $"Hey{Name}! {tournament.Title} is ending in one hour ⏱️.",
                tournament.EndDate.AddHours(-1)
            )),
            .. running.Select(static tournament => new Reminder(
                IDOf(TournamentEndNotificationIDBase, tournament),
                "A tournament has ended",
                null,
                $"{tournament.Title} has ended. View your results and collect your winnings. 🏆",
                tournament.EndDate.AddHours(1)
            )),
        ];

    /// <summary>Game clock.</summary>
    public static Reminder TournamentStart(HalvikTournament tournament) =>
        new(
            IDOf(TournamentStartNotificationIDBase, tournament),
            "Tournament Started",
            "Enter the Tournament",
            $"{tournament.Title} has just started on {tournament.Lake?.Name}.",
            tournament.StartDate.AddMinutes(1)
        );

    public static string IDOf(string idBase, Tournament tournament) => idBase + tournament.TournamentID.ToStringInvariant();

    /// <summary>Device clock.</summary>
    public IEnumerable<Reminder> ComeBack()
    {
        var (action, body) = (saveGame.Inventory.GetSponsorships() < 1 ? -1 : random.Next(3)) switch
        {
            -1 => ("Play Now", $"Hi{Name}, did you know that sponsorships let you rack up huge tournament winnings?"),
            0 => ("Enter A Tournament", $"Hey{Name}, your sponsorships can help you win big!"),
            1 => ("Play Now", $"Hey{Name}, you can now unlock achievements to earn more sponsorships!"),
            _ => ("Enter A Tournament", $"Hey{Name}, there's a tournament at{LastLake} with your name on it! 💰"),
        };
        yield return new(ReturnForSponsorshipID, action, action, body, OnDeviceDay(6, ComeBackTime));

        var player = saveGame.GameData.Player;
        if (player.Level <= LastRemindedLevel && PrestorCalculator.CurrentLevelProgressForExperience(player.Prestor) > CloseToLevelUp)
            yield return new(
                CloseToLevelUpID,
                action,
                PlayNow,
                $"You're about to hit level {player.Level + 1}! Gain your last few rep points now and see what you unlock!",
                OnDeviceDay(1, ComeBackTime)
            );

        var (days, messages, title) =
            player.Level < 1
                ? (FirstGameReminderDays, FirstGameMessages, $"{ComeBackTitle}!")
                : (GenericReminderDays, GenericGameMessages, ComeBackTitle);
        for (var i = 0; i < days.Length; i++)
            yield return new(GenericComeBackID, title, PlayNow, messages[i % messages.Length], OnDeviceDay(days[i], ComeBackTime));
    }

    /// <summary>Reminders of shark visits, by the game's clock, for players who have met one.</summary>
    public IEnumerable<Reminder> SharkAttacks()
    {
        if (!saveGame.GameData.Schedule.HasExpendedFirstTimeSharkEncounter)
            yield break;
        var previous = gameNow;
        foreach (var from in SharkAttackNotificationDays.Select(days => gameNow.AddDays(days)))
        {
            var attack = saveGame.Schedule.GetNextSharkAttack(from > previous ? from : previous);
            if (SharkAttack(attack) is { } reminder)
                yield return reminder;
            previous = attack.Start.ToUniversalTime();
        }
    }

    /// <summary>The reminder of a shark, which never comes at night. Null when the shark has left by the morning.</summary>
    public static Reminder? SharkAttack(SharkAttackInfo attack)
    {
        const string title = "Shark Alert!";
        var start = attack.Start;
        var at =
            start.DayOfWeek == DayOfWeek.Saturday ? start.Date + SharkSaturdayTime
            : start.Hour <= SharkMorningTime.Hours ? start.Date + SharkMorningTime
            : start;
        var hours = (int)Math.Round((attack.End - at).TotalHours);
        if (hours <= 0)
            return null;
        var news =
            hours < HourTimes.Length
                ? $"Sharks swimming in the Gulf of Mexico for the next {HourTimes[hours]}"
                : "Sharks Spotted in the Gulf of Mexico";
        return new(SharkAttackID, title, title, $"{news}. Go Fish {string.Concat(Enumerable.Repeat("🦈", attack.LocationIndex + 1))}", at);
    }
}
