using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Orvane.TeamPlay;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

/// <summary>
/// Keeps what the device has scheduled in step with the `Reminders`. Before `Initialize` nothing is scheduled. Main thread only.
/// </summary>
public static class HalvikLocalNotifications
{
    public const string TournamentIDKey = "tournamentID";

    /// <summary>The notification of each kept fish, found by reference, since equal fish may lie in two slots.</summary>
    static readonly Dictionary<FishCaughtData.FishCaughtEntry, LocalNotification> FishReady = new(ReferenceEqualityComparer.Instance);

    static SaveGame? saveGame;
    static bool hadServerTime;
    static DateTime tipSheetNotificationDate;
    static List<LocalNotification> reminderNotifications = [];

    static HalvikLocalNotifications() =>
        FreshStart.Add(static () =>
        {
            (saveGame, tipSheetNotificationDate, reminderNotifications) = (null, default, []);
            FishReady.Clear();
        });

    static Reminders Now => new(saveGame!, GameTime.Now, Clock.DeviceNow.ToLocalTime());

    public static void Initialize(SaveGame? current)
    {
        EngineLog.Assert(current != null, "Cannot schedule local notifications because app initialization is incomplete");
        if (current == null || NativeBridge.Instance == null)
            return;
        saveGame = current;
        PushManager.Initialize();
        PushManager.Instance!.AutoEnablePushes();
        ScheduleStartupNotifications();
        // Everything is scheduled anew when the game's clock is set, which may say 1970 yet, and when a sync brings another game.
        NotificationCenter.DefaultCenter.AddObserver(ScheduleAnew, AbstractSaveManager.DataDidReloadNotification);
        NotificationCenter.DefaultCenter.AddObserver(TimeReceived, TimeUtil.ServerTimeReceivedNotification);
    }

    static void TimeReceived(Notification note)
    {
        if (!hadServerTime)
            ScheduleAnew(note);
    }

    static void ScheduleAnew(Notification note)
    {
        saveGame = HalvikSaveManager.Instance?.CurrentSaveGame ?? saveGame;
        ScheduleStartupNotifications();
    }

    /// <summary>
    /// Schedules all reminders anew at the start. Only those for the starts of tournaments, which the player has asked for, are
    /// kept.
    /// </summary>
    static void ScheduleStartupNotifications()
    {
        hadServerTime = TimeUtil.HasServerTime;
        var askedFor = Scheduled(Reminders.TournamentStartNotificationIDBase);
        LocalNotificationManager.CancelAllLocalNotifications();
        FishReady.Clear();
        reminderNotifications = [];
        foreach (var start in askedFor)
            Schedule(new(start.ID, start.Title!, start.Action, start.Body!, start.FireDate), start.UserInfo);

        var reminders = Now;
        Schedule(reminders.FreeContent());
        (tipSheetNotificationDate, var tipSheet) = reminders.TipSheet();
        if (tipSheet != null)
            Schedule(tipSheet);
        RescheduleTidehaulNotifications(reminders);
        ScheduleTournamentEndNotifications();
        ScheduleGenericComeBackNotification();
        Schedule(reminders.SharkAttacks());
    }

    /// <summary>Schedules the invitations to come back, or removes them when the player has turned them off.</summary>
    public static void ScheduleGenericComeBackNotification()
    {
        Cancel([
            .. Scheduled(Reminders.ReturnForSponsorshipID),
            .. Scheduled(Reminders.CloseToLevelUpID),
            .. Scheduled(Reminders.GenericComeBackID),
        ]);
        if (saveGame != null && PushManager.Instance?.PushesEnabled != false)
            Schedule(Now.ComeBack());
    }

    static void RescheduleTidehaulNotifications(Reminders reminders)
    {
        var kept = saveGame!.GameData.Fish.RecentCatches.OfType<FishCaughtData.FishCaughtEntry>().ToArray();
        if (kept.Length == 0)
            return;
        var lastReady = Clock.DeviceNow.ToLocalTime();
        foreach (
            var fish in kept.Where(static fish => TidehaulManager.GetCurrentRedemptionPercent(fish) < 1)
                .OrderBy(TidehaulManager.GetRedemptionTime)
        )
            lastReady = (FishReady[fish] = Schedule(reminders.FishReady(fish))).FireDate;
        RescheduleTidehaulReminderNotifications(lastReady);
    }

    /// <summary>Schedules the reminders that a fish is ready anew; those of an earlier fish stay.</summary>
    static void RescheduleTidehaulReminderNotifications(DateTime lastReady) =>
        reminderNotifications = Schedule(Reminders.Claims(lastReady.ToLocalTime(), tipSheetNotificationDate));

    /// <summary>Schedules the reminder for a fish that was put into a slot.</summary>
    public static void ScheduleTidehaulNotification(FishCaughtData.FishCaughtEntry? fish)
    {
        if (saveGame == null || fish == null)
            return;
        CancelTidehaulNotification(fish);
        RescheduleTidehaulReminderNotifications((FishReady[fish] = Schedule(Now.FishReady(fish))).FireDate);
    }

    /// <summary>Removes the reminder for a fish that has left its slot, and with the last one those to claim them.</summary>
    public static void CancelTidehaulNotification(FishCaughtData.FishCaughtEntry? fish)
    {
        if (saveGame == null || fish == null)
            return;
        if (FishReady.Remove(fish, out var notification))
        {
            Cancel([notification, .. FishReady.Count == 0 ? reminderNotifications : []]);
            if (FishReady.Count == 0)
                reminderNotifications = [];
        }
        if (Array.TrueForAll(saveGame.GameData.Fish.RecentCatches, static kept => kept == null))
            Cancel(Scheduled(Reminders.ClaimNotificationID));
    }

    /// <summary>
    /// Schedules the reminders for the ends of the tournaments that the player has entered; called whenever more is known of
    /// them.
    /// </summary>
    public static void ScheduleTournamentEndNotifications()
    {
        if (saveGame?.GameData.TeamPlay is not { ActiveTournamentCount: > 0 } entries)
            return;
        var session = saveGame.TeamPlay.Session;
        if (session.LocalPlayer.RegistrationState == LocalPlayerRegistrationState.Unknown)
            return;
        Cancel(Scheduled(Reminders.TournamentEndNotificationIDBase));
        var known = entries.Tournaments.Select(session.TournamentFactory.GetCached).OfType<HalvikTournament>();
        Schedule(Now.TournamentEnds([.. known.Where(static tournament => tournament.State == TournamentState.Active)]));
    }

    public static void ScheduleTournamentStartNotification(HalvikTournament tournament)
    {
        if (saveGame != null && tournament.State == TournamentState.NotStarted && !IsTournamentStartNotificationScheduled(tournament))
            Schedule(Reminders.TournamentStart(tournament), new() { [TournamentIDKey] = tournament.TournamentID });
    }

    public static bool IsTournamentStartNotificationScheduled(Tournament tournament)
    {
        var id = Reminders.IDOf(Reminders.TournamentStartNotificationIDBase, tournament);
        return Scheduled(id).Exists(notification => notification.ID == id);
    }

    static List<LocalNotification> Scheduled(string idStart) =>
        saveGame == null
            ? []
            : LocalNotificationManager.ScheduledLocalNotifications?.FindAll(notification =>
                notification.ID.StartsWith(idStart, StringComparison.Ordinal)
            )
                ?? [];

    static void Cancel(List<LocalNotification> notifications) => notifications.ForEach(LocalNotificationManager.CancelLocalNotification);

    static List<LocalNotification> Schedule(IEnumerable<Reminder> reminders) =>
        [.. reminders.Select(static reminder => Schedule(reminder))];

    static LocalNotification Schedule(Reminder reminder, ObjectDictionary? userInfo = null)
    {
        // The id is part of `UserInfo`, and so must be set after it.
        var notification = new LocalNotification
        {
            UserInfo = userInfo?.Clone(),
            ID = reminder.ID,
            Title = reminder.Title,
            Action = reminder.Action,
            Body = reminder.Body,
            // The device finds it by its date, also after a journey to another time zone.
            FireDate = reminder.At.ToUniversalTime(),
        };
        LocalNotificationManager.ScheduleLocalNotification(notification);
        return notification;
    }
}
