/*
 * Builds the console pages for trying out rewarded films, achievements and leaderboards on a
 * device. `AdsScreen` switches test settings and starts a film, whose result comes back as an
 * alert in the game's message queue. `GameServicesScreen` leads to the achievements, which work on
 * the save it was given, and to the leaderboards, where a score can be typed and submitted. Lists
 * are gathered when a page is created; the state of each achievement is read at every drawing.
 */
using Vantor;
using Vantor.DesignConsole;
using Vantor.Engine.Interface;
using Vantor.Orvane;
using Vantor.Ui;

namespace Halvik;

/// <summary>Pages that try out the game's films, achievements and leaderboards.</summary>
public static class PlatformScreens
{
    const string TestAdPoint = "devConsole";

    static GameplayConfigurationConstants Tuning => GameplayConfigurationConstants.Instance;
    static MessageQueue Messages => MessageQueueManager.Instance.GameMessages;

    public static DesignConsoleScreen AdsScreen() =>
        new(
            "Design Console AdMob Screen",
            static (form, console) =>
            {
                form.Toggle(
                    "Use Test Mediation Rewarded Video Ad Unit",
                    Tuning.UseTestIncentivizedVideoAdUnit,
                    static on => Tuning.UseTestIncentivizedVideoAdUnit = on
                );
                form.Text("(Change may require restart)\n");
                form.Button("Show Mediated Rewarded Video", () => ShowIncentivizedVideo(console));
                console.Link("AdMob Mediation Test Suite", ShowAdMobMediationTestSuite);
                form.Text("");
                form.Toggle("Test GDPR", Tuning.TestGDPR, SetTestGDPR);
            }
        );

    /// <summary>
    /// Adds this device's id as a test device to the request that the consent manager has begun.
    /// </summary>
    static DesignConsoleScreen ShowAdMobMediationTestSuite() =>
        AdScreens.MediationTestSuiteScreen(
            ConsentManager.Instance.CreateAdRequestBuilder().AddTestDevice(DeviceUID.GetAdMobTestDeviceID())
        );

    /// <summary>
    /// Stores the setting before it queues the alert, so the new value holds whether or not the
    /// alert has been read.
    /// </summary>
    static void SetTestGDPR(bool on)
    {
        Tuning.TestGDPR = on;
        Messages.QueueAlert("Restart the app for this change to fully take effect", "Restart Required");
    }

    /// <summary>Shows a film. The console closes for it, and opens again when its result has been read.</summary>
    static void ShowIncentivizedVideo(DesignConsoleDisplayer console)
    {
        // The console has to go first, since the film and the alert are shown outside it.
        console.CloseConsole();
        new AppIncentivizedVideoLoader(TestAdPoint, Report, HalvikSaveManager.Instance!.CurrentSaveGame).LoadVideo();

        // Called with the loader's result. The network name is looked up only now and stays blank
        // when there is no network.
        static void Report(IncentivizedAdResult result) =>
            Messages.QueueAlert(
                $"Ad Network: {AdDoors.Network?.RewardedVideo.NetworkName}\nResult: {result}",
                "Alert",
                delegate
                {
                    // Passed along with the alert, to bring the console back once that is done
                    // with.
                    DesignConsoleToggler.DisplayDesignConsole();
                }
            );
    }

    public static DesignConsoleScreen GameServicesScreen(SaveGame save) =>
        new(
            "Game Services",
            (form, console) =>
            {
                form.Button("Show Native Achievements", AchievementsManager.ShowAchievements);
                form.Button("Show Native Leaderboards", LeaderboardsManager.ShowLeaderboards);
                console.Link("View Achievements", () => AchievementsScreen(save));
                console.Link("View Leaderboards", LeaderboardsScreen);
            }
        );

    /// <summary>The page of achievements. Locking one again changes the save only; on the platform it stays unlocked.</summary>
    static DesignConsoleScreen AchievementsScreen(SaveGame save)
    {
        // Taken once for the page, in the catalogue's order.
        var achievements = VeveduZoz.Instance.AllActions.GetItems<EvaluatedAchievement>();
        return new(
            "Achievements",
            (form, _) =>
            {
                foreach (var achievement in achievements)
                {
                    var id = achievement.AchievementID;
                    // The two shares, .6 and .4, add up to one row: unlock on the left, reset on
                    // the right.
                    form.Beside(.6f);
                    form.Button(
                        $"Unlock {id} ({AchievementsManager.GetMetadata(id)?.Name})",
                        () => achievement.ForceUnlockAchievement(save)
                    );
                    form.Beside(.4f);
                    // A locked achievement has nothing to reset. The empty text uses up the
                    // right-hand share in its place, so the next achievement starts on a new row.
                    if (!save.GameData.Achievements[achievement.UniqueIndex])
                        form.Text("");
                    else if (form.Button($"Reset {id}"))
                        save.GameData.Achievements[achievement.UniqueIndex] = false;
                }
            }
        );
    }

    static DesignConsoleScreen LeaderboardsScreen()
    {
        // Groups the boards by type and sorts by that type, which becomes the heading on the page.
        var groups = VeveduZoz
            .Instance.AllActions.GetItems<EvaluatedLeaderboard>()
            .GroupBy(static board => board.Type)
            .OrderBy(static group => group.Key)
            .ToList();
        return new(
            "Leaderboards",
            (form, console) =>
            {
                foreach (var group in groups)
                {
                    form.Text($"{group.Key}");
                    // Boards that take no scores are passed over, but the heading of their type is
                    // still shown.
                    foreach (var board in group.Where(static board => board.CanSubmitScores))
                        console.Link($"{board.Location} {board.Fish}", () => LeaderboardSubmitScreen(board));
                }
            }
        );
    }

    static DesignConsoleScreen LeaderboardSubmitScreen(EvaluatedLeaderboard board)
    {
        // Lives as long as the page, outside the drawing code, so the number is kept from one
        // drawing to the next.
        var score = 0;
        return new(
            board.LeaderboardID,
            (form, console) =>
            {
                form.Text($"Type: {board.Type}, Location: {board.Location}, Fish: {board.Fish}");
                // Text that is no `int` turns the score into 0: "12a" does, and so does
                // 3000000000, which is too large. A negative number is accepted.
                form.Field("Score", $"{score}", typed => score = int.TryParse(typed, out var number) ? number : 0);
                if (!form.Button("Submit"))
                    return;
                // Reached only in the drawing in which the button is pressed. The page closes
                // without waiting for an answer.
                LeaderboardsManager.SubmitScore(board.LeaderboardID, score, null);
                console.PopScreen();
            }
        );
    }
}
