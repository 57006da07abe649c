/*
 * Turns a command that came in as text into something the game does. `Overlay.HandleAppAction`
 * builds a `Call` and passes it to `Run`, which looks up the handler by the type and returns its
 * answer; true marks the event as handled. Handlers that need a scene give false when the call has
 * no owner. Ways to the globe all go through `GoToGlobe`, and text that names nothing known ends
 * in `Refuse` or in an alert to the player.
 */
using System.Globalization;
using Vantor.Engine;
using Vantor.Orvane.TeamPlay;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik;

/// <summary>What the game does for an app action: a short command from the ticker, a letter or an advertisement.</summary>
public static class AppActions
{
    /// <summary>
    /// Counted in characters before line breaks become spaces, which cannot make the text longer.
    /// </summary>
    const int LongestLogged = 60;

    /// <summary>`Source` names what raised it. `Owner` leads the screen, if anybody does.</summary>
    public readonly record struct Call(Overlay Overlay, SceneController? Owner, string Info, string Source);

    /// <summary>
    /// The function for each type of action. It returns whether the action counts as handled, which closes what raised it.
    /// </summary>
    static readonly Dictionary<string, Func<Call, bool>> Handlers = new()
    {
        ["OpenAchievements"] = static call => OpenChest(call, ClaimDialog.ShowAchievements),
        ["OpenLuckyStrike"] = OpenLuckyStrike,
        ["OpenOfferwall"] = OpenOfferwall,
        ["OpenRewards"] = static call => OpenChest(call, ClaimDialog.Show),
        ["OpenTidehaul"] = static call => OpenChest(call, ClaimDialog.ShowTidehaul),
        ["ViewLake"] = ViewLake,
        ["ViewPlayerCard"] = ViewPlayerCard,
        ["ViewShop"] = ViewShop,
        ["ViewTournament"] = ViewTournament,
        ["ViewWorldMap"] = static call => GoToGlobe(call, GlobeMapController.Request()),
    };

    /// <summary>
    /// The match is exact, including upper and lower case. Unlike `Run`, it throws on null, as the
    /// dictionary takes no null key.
    /// </summary>
    public static bool Knows(string type) => Handlers.ContainsKey(type);

    /// <summary>
    /// A null type is looked up as empty text, which has no entry, so it is refused and logged
    /// instead of throwing.
    /// </summary>
    public static bool Run(string? type, Call call) =>
        Handlers.TryGetValue(type ?? "", out var handler) ? handler(call) : Refuse("type", type ?? "");

    /// <summary>Logs why an action is refused. The text comes from outside, so only its beginning is logged, on one line.</summary>
    static bool Refuse(string what, string text)
    {
        EngineLog.Write(
            LogLevel.Info,
            $"App action with an unknown {what}: {text[..Math.Min(text.Length, LongestLogged)].ReplaceLineEndings(" ")}"
        );
        return false;
    }

    /// <summary>
    /// True means that leaving was asked for, not that the globe is open: `Overlay.LeaveFor` puts
    /// the question to the controller of the full screen first.
    /// </summary>
    static bool GoToGlobe(Call call, SceneRequest request)
    {
        if (call.Owner != null)
            Overlay.LeaveFor(request, call.Owner.SaveGame);
        return call.Owner != null;
    }

    static bool OpenChest(Call call, Action<SceneController> show)
    {
        if (call.Owner != null)
            show(call.Owner);
        return call.Owner != null;
    }

    static bool OpenLuckyStrike(Call call)
    {
        GoToGlobe(call, GlobeMapController.Request(showLuckyStrike: true));
        return true;
    }

    static bool ViewLake(Call call)
    {
        var lakes = VeveduZoz.Instance.Lakes;
        // An id without a lake falls back to the first lake, so the action still leads somewhere
        // instead of being refused.
        return GoToGlobe(call, GlobeMapController.Request(lakes.Get(call.Info) ?? lakes.Get(LakeData.FirstLakeID), showLakeAsPoster: true));
    }

    /// <summary>
    /// Works without an owner, since the overlay opens the shop itself. The source is passed on, so
    /// the shop learns what led to it.
    /// </summary>
    static bool ViewShop(Call call)
    {
        if (VeveduZoz.Instance.Store.Get(call.Info) is not { } item)
            return Refuse("store item", call.Info);
        call.Overlay.DisplayShop(call.Source, item);
        return true;
    }

    static bool ViewPlayerCard(Call call)
    {
        if (call.Owner == null)
            return false;
        // No id means the player's own card. The HUD decides whether it may open now; the action
        // counts as handled either way.
        if (call.Info == "")
        {
            call.Overlay.HUD.DisplayPlayerCard();
            return true;
        }
        if (!ulong.TryParse(call.Info, CultureInfo.InvariantCulture, out var id))
            return Refuse("player", call.Info);
        var players = call.Owner.SaveGame.TeamPlay.Session.PlayerFactory;
        // The lookup hands its player to the dialog through `show`. It passes the time one hour
        // ago where `ViewTournament` passes `NoTimeRequirement`.
        PlayerCardDialog.LoadAndShowPlayer(show =>
            players.Get(id, TimeUtil.BestGuessCurrentDateTime.AddHours(-1), default, (_, player) => show(player))
        );
        return true;
    }

    static bool ViewTournament(Call call)
    {
        if (call.Owner == null)
            return false;
        var teamPlay = call.Owner.SaveGame.TeamPlay;
        if (!teamPlay.TournamentsAvailable)
            return Alert($"Unlock tournaments at level {TeamPlay.TournamentsUnlockLevel}!");
        // Zero and negative numbers parse, but are no ids: "17" goes on, while "0", "-3" and "17a"
        // end in the alert.
        if (!long.TryParse(call.Info, CultureInfo.InvariantCulture, out var id) || id <= 0)
            return Alert("Sorry, the tournament couldn't be found.");
        teamPlay.LoginWithWaitDialog(() =>
        {
            if (teamPlay.Session.LocalPlayer.RegistrationState != LocalPlayerRegistrationState.Unknown)
                teamPlay.Session.TournamentFactory.Get(id, TeamPlaySession.NoTimeRequirement, null, (_, tournament) => Show(tournament));
        });
        // Handled from here on, whatever the login and the lookup bring; a tournament that is not
        // found then only shows an alert.
        return true;

        // Runs when the lookup answers. The scene that led the screen may be gone by then, so the
        // owner is checked again before leaving for the globe.
        void Show(Tournament? tournament)
        {
            if (tournament == null)
                Alert(
                    "Sorry, the tournament couldn't be found. "
                        + (ServerSettings.IsInsideTheGame ? "It may be over." : "Make sure you are connected to the internet.")
                );
            else if (call.Owner.Exists())
                GoToGlobe(call, GlobeMapController.Request(tournamentToShow: tournament as HalvikTournament, showTournamentAsPoster: true));
        }

        // Returns false so that a check can show its message and refuse the action in one
        // statement.
        static bool Alert(string text)
        {
            MessageQueueManager.Instance.GameMessages.QueueAlert(text, "Alert");
            return false;
        }
    }

    /// <summary>Opens the offerwall. Returns false on purpose, so that the letter that led there stays open.</summary>
    static bool OpenOfferwall(Call call)
    {
        IronSourceManager.ShowOfferWall();
        return false;
    }
}
