/*
 * Decides where the player lands after the start by trying destinations in a fixed order. An
 * unfinished tutorial comes first, then awards are brought up to date, and then a launch
 * notification or a tournament may take over. Otherwise it is the last place visited, and the main
 * menu when nothing else can be shown. The Goto methods that return a bool report false when they
 * went nowhere, which lets the caller fall back.
 */
using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

/// <summary>Finds the scene that follows the start.</summary>
public static class FirstScene
{
    extension(Prefs prefs)
    {
        public void GotoFirstScene()
        {
            if (!prefs.SaveGame.Tutorials.TutorialLakeFinished())
            {
                // Having seen the fishing tutorial without finishing the tutorial lake means that
                // the second one is still to come.
                if (prefs.SaveGame.Tutorials.HasSeenTutorial(Tutorial.Fishing))
                    prefs.GotoSecondTutorial();
                else
                    prefs.GotoFirstTutorial();
                return;
            }
            StartUpLog.Run("PlayAwardManager", () => prefs.SaveGame.PlayAwards.CheckAwards());

            RewardNotificationDialog.DisplayIfNecessary(prefs.SaveGame);

            StartUpLog.Run("PrestorManager", prefs.SaveGame.Prestor.UnlockOnStart);

            // True means that the notification has taken over. It receives this method as its
            // callback, and calling that runs the whole sequence again from the tutorial check.
            if (LaunchNotification.HandleLaunchNotification(prefs.SaveGame, prefs.GotoFirstScene))
                return;

            // When Begin returns true, going on to the usual place is left to the callback;
            // calling it here as well would load two scenes.
            if (!TournamentReturn.Begin(prefs.SaveGame, prefs.GotoUsualPlace))
                prefs.GotoUsualPlace();
        }

        void GotoUsualPlace()
        {
            if (!prefs.GotoLastPlace())
                GotoMainMenu();
        }

        public void GotoFirstTutorial() => prefs.GotoTutorial(TutorialGame.FishingTutorialIndex);

        public void GotoSecondTutorial() => prefs.GotoTutorial(TutorialGame.ChallengeTutorialIndex);

        void GotoTutorial(int index)
        {
            if (!prefs.GotoGame(new TutorialGame(prefs.SaveGame, index)))
                GotoMainMenu();
        }

        /// <summary>
        /// Goes to the player's last place. That is cleared first, so that a place which cannot be shown does not break the
        /// next start too.
        /// </summary>
        bool GotoLastPlace()
        {
            // Both values are copied before the stored place is cleared below.
            var (type, id) = (prefs.Data.LastLocationType, prefs.Data.LastLocation);
            if (type == PreferencesData.SceneType.None)
                return false;
            prefs.SetLastLocation(null);
            // Saved before the attempt, because a crash while loading would otherwise leave the
            // old place stored.
            prefs.SaveGame.SaveNow();
            // Whatever is neither None nor Location is treated as a lake.
            return type == PreferencesData.SceneType.Location ? prefs.GotoLastLocation(id) : prefs.GotoLastLake(id);
        }

        public bool GotoLastLocation(string? locationID)
        {
            // Fails for an unknown id, a location without a lake, the tutorial lake, and a lake
            // the player has no licence for.
            if (
                VeveduZoz.Instance.LakeLocations.Get(locationID) is not { Lake: { ID: not LakeDatabase.TutorialLakeID } lake } location
                || !prefs.SaveGame.Lakes.HasLicenseForLake(lake)
            )
                return false;
            return prefs.GotoGame(new SoloGame(prefs.SaveGame, lake, location, GameTime.Now));
        }

        public bool GotoLastLake(string? lakeID)
        {
            if (VeveduZoz.Instance.Lakes.Get(lakeID) is not { } lake || !prefs.SaveGame.Lakes.HasLicenseForLake(lake))
                return false;
            SceneLoadHelper.Load(LakeMapController.Request(lake, GameTime.Now), prefs.SaveGame);
            return true;
        }

        // Nothing is downloaded during the start: a lake that would have to be fetched gives
        // false, and the caller chooses another place.
        public bool GotoGame(Game game) => DownloadingSceneController.StartGameAfterDownload(game, LevelDownloadAllowance.Never);

        static void GotoMainMenu() => SceneLoadHelper.Load(MainMenuController.Request());
    }
}
