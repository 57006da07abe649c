/*
 * Connects the game to the update and rating prompts. ShowPrompt asks UpdateManager what is due
 * and ShowUpdateDialog queues the question; the player's answer arrives in Answered, which reports
 * it back before acting on it. The rating delegate keeps no state and judges afresh from the save
 * and the remote config.
 */
using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Orvane.Version;
using Vantor.Ui;
using Vantor.Util;
using static Vantor.Orvane.Version.UpdateManager;

namespace Halvik;

/// <summary>Asks the player to update the game.</summary>
public static class AppUpdateManagerConnector
{
    /// <summary>
    /// Asks for an update if one is due, and tells whether it does. `onComplete` runs once, unless the update is forced, which
    /// ends the game.
    /// </summary>
    public static bool ShowPrompt(Action? onComplete)
    {
        var prompt = UpdateManager.Instance.GetPromptToShow();
        // Feedback shows no dialog: it falls to the else branch below, so onComplete still runs
        // and the result is false.
        if (prompt == UpdatePromptType.Feedback)
            Log.TagD(nameof(UpdateManager), "No logic set up for showing a feedback prompt");
        if (prompt == UpdatePromptType.Update)
            ShowUpdateDialog(UpdateManager.Instance.IsForcedUpdate(), onComplete);
        else
            onComplete?.Invoke();
        return prompt == UpdatePromptType.Update;
    }

    public static void ShowUpdateDialog(bool forced, Action? onComplete)
    {
        Log.TagD(nameof(UpdateManager), "Showing update prompt");
        var message = forced
            ? new DialogMessage(
                $"There is an important update available for {GameInfo.Title}. You need to update now.",
                "Update Required",
                "Install"
            )
            : new DialogMessage($"There is an update available for {GameInfo.Title}.", "Update Available", "Install", "Later");
        MessageQueueManager.Instance.SystemMessages.QueueMessage(message, answer => Answered(answer.Result));

        void Answered(DialogResult result)
        {
            // Any answer but Yes or No counts as Dismiss, which for an optional update continues
            // the game just as Later does.
            var choice = result switch
            {
                DialogResult.Yes => UpdatePromptResult.Update,
                DialogResult.No => UpdatePromptResult.Later,
                _ => UpdatePromptResult.Dismiss,
            };
            UpdateManager.Instance.PromptShown(UpdatePromptType.Update, choice, forced);
            if (choice == UpdatePromptResult.Update)
                ApplicationUtils.OpenStorePage();
            // A forced update quits whatever the answer was, even after the store page has opened,
            // so onComplete is left out here.
            if (forced)
                ThreadingUtil.Instance.RunLater(App.Quit);
            else
                onComplete?.Invoke();
        }
    }
}

/// <summary>Lets the game ask for a rating only when the player has some experience, or has just landed a monster fish.</summary>
public sealed class AppRatingsPromptDelegate : RatingsPromptManager.IRatingsPromptDelegate
{
    public string MessagePrompt => "Would you kindly rate our fishing game, Halvik Fishing Tide Haul?";

    public bool ShouldShowPrompt(out string? whyNot)
    {
        // Without a save manager data is null, and the level counts as 0.
        var data = HalvikSaveManager.Instance?.CurrentSaveGame.GameData;
        var (level, least) = (data?.Player.Level ?? 0, RemoteConfigQueries.RatingsPromptMinPlayerLevel);
        // In "fish" mode the player's level is ignored. With no last catch the comparison involves
        // null and is false, so the prompt is refused. Any other setting uses the level: 4 against
        // a least of 5 gives "Not high enough level: 4 < 5".
        if (RemoteConfigQueries.RatingsPromptMinShowType == "fish")
            whyNot = data?.Fish.LastFishCaught?.Fish.Level > FishSize.Level.Large ? null : "last fish caught was not a monster";
        else
            whyNot = level >= least ? null : $"Not high enough level: {level} < {least}";
        return whyNot == null;
    }
}
