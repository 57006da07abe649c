using System.Globalization;
using Vantor.Engine;
using Vantor.Orvane.TeamPlay;
using Vantor.Util;

namespace Halvik;

/// <summary>Where a reminder leads that the player has answered.</summary>
public static class LaunchNotification
{
    static bool launchNotificationHandled;

    static LaunchNotification() => FreshStart.Add(static () => launchNotificationHandled = false);

    /// <summary>
    /// True when the game was started from a reminder that leads somewhere; only the first call looks. `normalStart` is the
    /// caller's own way, which is taken later if that one fails.
    /// </summary>
    public static bool HandleLaunchNotification(SaveGame current, Action normalStart)
    {
        if (launchNotificationHandled || NativeBridge.Instance == null)
            return false;
        launchNotificationHandled = true;
        if (LocalNotificationManager.ReceivedLocalNotifications is not [var answered, ..])
            return false;
        try
        {
            if (answered.ID == Reminders.ClaimNotificationID)
                GotoKeptFish();
            else if (TournamentOf(answered) is > 0 and var id)
                GotoTournament(current, id, normalStart);
            else
                return false;
            LocalNotificationManager.ClearReceivedLocalNotifications();
            return true;
        }
        catch (Exception e)
        {
            World.Report(e, "The reminder leads nowhere");
            return false;
        }
    }

    /// <summary>The tournament that a reminder is about. A reminder that the device no longer has comes with its id alone.</summary>
    static long TournamentOf(LocalNotification answered) =>
        answered.ID.StartsWith(Reminders.TournamentStartNotificationIDBase, StringComparison.Ordinal)
        && long.TryParse(answered.ID[Reminders.TournamentStartNotificationIDBase.Length..], CultureInfo.InvariantCulture, out var id)
            ? answered.UserInfo.Get(HalvikLocalNotifications.TournamentIDKey, id)
            : 0;

    public static void GotoKeptFish() =>
        SceneLoadHelper.Load(
            MainMenuController.Request() with
            {
                OnLoaded = static menu => ThreadingUtil.Instance.RunLater(() => ClaimDialog.ShowTidehaul(menu)),
            }
        );

    /// <summary>
    /// Leads to a tournament, or else the usual way. It never takes both, as the usual start may begin an outing, which the
    /// globe must not end.
    /// </summary>
    static void GotoTournament(SaveGame current, long id, Action normalStart)
    {
        var teamPlay = current.TeamPlay;
        teamPlay.Login(error =>
        {
            if (error == null && teamPlay.TournamentsAvailable)
                teamPlay.Session.TournamentFactory.Get(id, TeamPlaySession.NoTimeRequirement, null, (_, tournament) => Show(tournament));
            else
                normalStart();
        });

        void Show(Tournament? found)
        {
            if (found is not (null or HalvikTournament))
                Log.W($"Launched tournament is: {found} rather than a HalvikTournament");
            if (found is HalvikTournament tournament)
                SceneLoadHelper.LoadWithBusyIndicator(
                    GlobeMapController.Request(tournamentToShow: tournament, showTournamentAsPoster: true),
                    current
                );
            else
                normalStart();
        }
    }
}
