/*
 * Gives each happening in the game an event name, parameters and a choice of analytics targets,
 * and hands them to LogEvent. Callers use the public methods; most log directly, while tutorials,
 * outings, tournaments and challenges go through shared helpers that keep their names and
 * parameters alike. Nothing is remembered between calls, so the caller decides when an event is
 * due and sees to it that it is not logged twice. Event names and keys are plain strings that the
 * receivers see, so renaming one starts a separate series there.
 */
using Vantor.Analytics;
using Vantor.Saving;
using Vantor.Util;
using static Vantor.Analytics.AnalyticsManager;
using static Vantor.Analytics.AnalyticsTarget;

namespace Halvik;

/// <summary>The game's catalogue of events. `./tool events` prints what was logged.</summary>
public static class AnalyticsEvents
{
    /// <summary>
    /// Width of a range of tournament points. Ranges start at multiples of it: 0-19, 20-39, 40-59.
    /// </summary>
    const int PointsPerBucket = 20;

    /// <summary>The tutorials as events name them.</summary>
    public enum Tutorial
    {
        /// <summary>
        /// The member names become part of the event names through ToString, so renaming one
        /// renames its event. Inside this class Tutorial means this enum, not the type that
        /// SaveGame asks about with Tutorial.ToFirstGame.
        /// </summary>
        Intro,
        Casting,
        Retrieval,
        Challenge,
        Shop,
        Aiming,
        JigJig,
    }

    // Tutorials

    public static void LogTutorialStep(string tutorialName, string stepName) =>
        LogEvent(EngineFacebookFirebase, $"{tutorialName} Tutorial Step", ("step", stepName));

    /// <summary>
    /// Ends up in LogTutorialStep: for Casting the event is "Casting Tutorial Step" with the step
    /// "Tutorial Started".
    /// </summary>
    public static void TutorialStarted(Tutorial tutorial) => TutorialEventCompleted(tutorial, "Tutorial Started");

    public static void TutorialEventCompleted(Tutorial tutorial, string stepName) => LogTutorialStep(tutorial.ToString(), stepName);

    public static void TutorialCompleted(Tutorial tutorial) => TutorialEventCompleted(tutorial, "Tutorial Completed");

    /// <summary>
    /// Logs an event of its own that names no tutorial. The overload above logs only a step of one
    /// tutorial, and neither calls the other.
    /// </summary>
    public static void TutorialCompleted() => LogEvent(EngineFacebookFirebase, "Tutorial Completed");

    public static void UserFunnelExited() => LogEvent(EngineFacebookFirebase, "User Funnel Exited");

    // Outings

    public static void StartGame(Game game) => FishingStarted(game);

    /// <summary>
    /// Logs the same event as StartGame, so the number of "Fishing Started" events counts stretches
    /// of play, not outings.
    /// </summary>
    public static void ResumeGame(Game game) => FishingStarted(game);

    /// <summary>
    /// Differs from EndGame only in the gameOver parameter, which is what tells a break from the
    /// end of an outing.
    /// </summary>
    public static void PauseGame(Game game) => FishingEnded(game, gameOver: false);

    public static void EndGame(Game game) => FishingEnded(game, gameOver: true);

    public static void FishingStarted(Game game) => LogEvent(All, "Fishing Started", Outing(game));

    public static void FishingEnded(Game game, bool gameOver) =>
        LogEvent(All, "Fishing Stopped", [.. Outing(game), ("gameOver", gameOver)]);

    /// <summary>
    /// The weight is looked up in the reference fish by the size of the catch; without a reference
    /// fish both type and weight are null. The tackle is read from the player at the time of the
    /// call, so log the catch before the player can change it.
    /// </summary>
    public static void CaughtFish(Game game, FishEntry fish) =>
        LogEvent(
            All,
            "Fish Caught",
            1,
            [
                .. Outing(game),
                ("fishType", fish.ReferenceFish),
                ("fishWeight", fish.ReferenceFish?.Weight[fish.Size]),
                ("lure", game.Player.FinalLure),
                ("rod", game.Player.SelectedRod),
                ("reel", game.Player.SelectedReel),
                ("line", game.Player.SelectedLine),
            ]
        );

    /// <summary>
    /// The parameters that every outing event starts with. A key added here appears in the started,
    /// stopped and caught events alike.
    /// </summary>
    static (string, object?)[] Outing(Game game) =>
        [("location", game.Location.ID), ("type", GameType(game)), ("tournamentID", TournamentID(game))];

    /// <summary>
    /// A new kind of game is logged as "Other" until it gets a case here.
    /// </summary>
    static string GameType(Game game) =>
        game switch
        {
            SoloGame => "Solo",
            TournamentGame => "Tournament",
            _ => "Other",
        };

    /// <summary>
    /// Gives 0 for a game that is not a tournament, so the tournamentID key is sent with every
    /// outing.
    /// </summary>
    static long TournamentID(Game game) => (game as TournamentGame)?.Tournament.TournamentID ?? 0;

    // Tournaments

    public static void TournamentEntered(SaveGame saveGame, long tournamentID) =>
        TournamentEvent(saveGame, tournamentID, "Tournament Started");

    public static void TournamentEvent(SaveGame saveGame, long tournamentID, string eventName)
    {
        // Counted from the save at the time of the call, so whether a new entry is included
        // depends on its being recorded before the event is logged.
        var entries = saveGame.GameData.TeamPlay.GetNumberOfEntriesInTournament(tournamentID);
        LogEvent(All, eventName, entries, ("tournamentID", tournamentID), ("level", saveGame.GameData.Player.Level), ("entries", entries));
    }

    /// <summary>
    /// The "level" key carries the tournament's ID here, whereas TournamentEvent puts the player's
    /// level under it. The cast cuts off the fraction of the score: 12.9 is sent as 12.
    /// </summary>
    public static void SubmittedTournamentScore(SaveGame saveGame, float score, long tournamentID) =>
        LogEvent(
            Firebase,
            "post_score",
            ("level", tournamentID),
            ("character", saveGame.GameData.Player.PlayerName),
            ("score", (int)score)
        );

    public static void GainedTournamentPoints(int pointsBefore, int pointsAfter)
    {
        // Set on every call, even when no new range is reached and no event follows.
        FirebaseAnalytics.SetUserProperty("tournament_points", pointsAfter.ToStringInvariant());
        // Integer division rounds down to the start of the range: 47 / 20 * 20 is 40.
        var bucket = pointsAfter / PointsPerBucket * PointsPerBucket;
        // Logs only when this gain crossed into the range. From 35 to 47 it logs "40-59", from 41
        // to 47 nothing. A leap from 15 to 65 logs only "60-79", and the range from 0 is not
        // logged for a player who starts at 0.
        if (pointsBefore < bucket)
            LogEvent(EngineFacebookFirebase, "Tournament Points Bucket Reached", ("points", $"{bucket}-{bucket + PointsPerBucket - 1}"));
    }

    // Challenges

    public static void ChallengeStarted(Challenge challenge) => LogChallengeInteraction("Started", challenge);

    /// <summary>
    /// The tutorial challenge is logged without its awards; success in any other challenge carries
    /// both amounts.
    /// </summary>
    public static void ChallengeSucceeded(Challenge challenge) =>
        LogChallengeInteraction("Succeeded", challenge, includeCurrency: challenge.ID != ChallengeDatabase.TutorialChallengeID);

    public static void ChallengeFailed(Challenge challenge) => LogChallengeInteraction("Failed", challenge);

    public static void ChallengeSkipped(Challenge challenge) => LogChallengeInteraction("Skipped", challenge);

    static void LogChallengeInteraction(string interactionType, Challenge challenge, bool includeCurrency = false)
    {
        // Built as an object rather than passed directly, so that the awards can be added before
        // it is logged.
        var interaction = new EventParameters(All, $"Challenge {interactionType}") { ["challenge"] = challenge.NumericID };
        if (includeCurrency)
            (interaction["basicAward"], interaction["premiumAward"]) = (Award(CurrencyType.Basic), Award(CurrencyType.Premium));
        LogEvent(interaction);

        // A currency that the challenge does not award counts as 0, so both award keys are present
        // whenever awards are included.
        int Award(CurrencyType type) => challenge.Awards.GetCurrency(type) is { } entry ? entry.Amount : 0;
    }

    // Levels and staying with the game

    public static void LevelUp(int newLevel)
    {
        // One level-up goes out as three events, as each target has its own event name and key for
        // it. A change to what is reported has to be made in all three.
        LogEvent(Facebook, "fb_mobile_level_achieved", ("fb_level", newLevel));
        LogEvent(EngineFacebookFirebase, "level_up", 1, ("level", newLevel));
        LogEvent(AppsFlyer, "af_level_achieved", ("af_level", newLevel));
    }

    /// <summary>
    /// Checks nothing itself: the level is a fixed value, so the caller must call this only when
    /// level ten is reached. The same holds for the two milestones below.
    /// </summary>
    public static void ReachedLevelTen() => LogEvent(AppsFlyer, "Reached Level 10", ("level", 10));

    public static void PlayedOneMonth() => LogEvent(AppsFlyer, "Played One Month", ("time", "one month"));

    public static void MadeSecondPurchase() => LogEvent(AppsFlyer, "Made Second Purchase", ("purchase number", 2));

    public static void PickedLuckyStrike(int tryCount) => LogEvent(EngineFacebookFirebase, "Daily Strike Chosen", ("try", tryCount));

    public static void UnlockedAchievement(string achievementID) =>
        LogEvent(AppsFlyer, "af_achievement_unlocked", ("af_achievement_id", achievementID));

    // Inbox, tip sheet and shop

    public static void InboxActionUsed(string actionType, string? actionInfo)
    {
        // The action type is part of the name here, so each type is an event of its own. The
        // second event has a fixed name and carries the type as a parameter, which lets all types
        // be counted together.
        LogEvent(EngineFacebookFirebase, $"Inbox Action: {actionType}", ("Action Info", actionInfo));
        LogEvent(Firebase, "Ad Requested", ("Inbox Action", actionType), ("Action Info", actionInfo));
    }

    public static void InboxAdDisplayed(string source) => LogEvent(EngineFacebookFirebase, "Inbox Ad Displayed", ("adTypeName", source));

    public static void InboxAdNotDisplayed(string source) =>
        LogEvent(EngineFacebookFirebase, "Inbox Ad Not Displayed", ("adTypeName", source));

    public static void InboxAdClicked(string source) => LogEvent(AppsFlyer, "Inbox Ad Clicked", ("adTypeName", source));

    public static void TipSheetAdDisplayed(string page) => LogEvent(EngineFacebookFirebase, "Tipsheet Ad Displayed", ("page", page));

    public static void TipSheetAdNotDisplayed(string page) => LogEvent(EngineFacebookFirebase, "Tipsheet Ad Not Displayed", ("page", page));

    /// <summary>
    /// The key is adTypeName, as for inbox ads, while the two events above it use page.
    /// </summary>
    public static void TipSheetAdClicked(string source) => LogEvent(AppsFlyer, "Tipsheet Ad Clicked", ("adTypeName", source));

    public static void LureSelected(string itemId) =>
        LogEvent(EngineFacebookFirebase, "select_content", ("content_type", "lure"), ("item_id", itemId));

    /// <summary>
    /// Shares the event name with LureSelected; content_type tells them apart. No single item is
    /// chosen with a category, hence the "N/A".
    /// </summary>
    public static void StoreCategorySelected(string category) =>
        LogEvent(EngineFacebookFirebase, "select_content", ("content_type", category), ("item_id", "N/A"));

    public static void OfferPresented(string itemId, string? itemName, string? itemCategory) =>
        LogEvent(EngineFacebookFirebase, "present_offer", ("item_id", itemId), ("item_name", itemName), ("item_category", itemCategory));

    public static void AllAnalyticsPlusFirebasePrototypeEvent()
    {
        // Serves as both the event name and the key of its only parameter.
        const string name = "All Analytics Plus Firebase Prototype Event";
        LogEvent(EngineFacebookFirebase, name, (name, 1));
    }
}
