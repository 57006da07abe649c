/*
 * Chooses the scene that follows start-up. An unfinished lake tutorial comes before everything
 * else; after it come awards and unlocks, then a launch notification, a tournament to return to,
 * and last the remembered place. Each attempt reports by its bool whether it has taken over, and
 * the main menu is the fallback when a tutorial or the remembered place does not open.
 */
using Vantor.Engine;
using Vantor.Util;

/// Where the player comes to after the start.
public sealed partial class Prefs
{
    public void GotoFirstScene()
    {
        if (!SaveGame.Tutorials.TutorialLakeFinished())
        {
            // A player who has seen the fishing lesson but not finished the lake tutorial goes on
            // with the second lesson, not the first.
            if (SaveGame.Tutorials.HasSeenTutorial(Tutorial.Fishing))
                GotoSecondTutorial();
            else
                GotoFirstTutorial();
            return;
        }
        StartUpLog.Run("PlayAwardManager", () => SaveGame.PlayAwards.CheckAwards());

        RewardNotificationDialog.DisplayIfNecessary(SaveGame);

        StartUpLog.Run("PrestorManager", SaveGame.Prestor.UnlockOnStart);

        // Gets this same method as its callback, so the steps above must bear being run again.
        if (HalvikLocalNotifications.HandleLaunchNotification(SaveGame, GotoFirstScene))
            return;

        if (!TournamentReturn.Begin(SaveGame, GotoUsualPlace))
            GotoUsualPlace();
    }

    void GotoUsualPlace()
    {
        if (!GotoLastPlace())
            GotoMainMenu();
    }

    public void GotoFirstTutorial() => GotoTutorial(TutorialGame.FishingTutorialIndex);

    public void GotoSecondTutorial() => GotoTutorial(TutorialGame.ChallengeTutorialIndex);

    void GotoTutorial(int index)
    {
        if (!GotoGame(new TutorialGame(SaveGame, index)))
            GotoMainMenu();
    }

    /// Forgotten before it is tried: a place that cannot be shown must not be in the way of the next start too.
    bool GotoLastPlace()
    {
        // Copied before SetLastLocation(null) below, which overwrites both fields with None and
        // null.
        var (type, id) = (Data.LastLocationType, Data.LastLocation);
        if (type == PreferencesData.SceneType.None)
            return false;
        SetLastLocation(null);
        HalvikSaveManager.Instance?.SaveData(synchronize: false);
        var isLocation = type == PreferencesData.SceneType.Location;
        // The type decides which catalogue the ID belongs to. A place that is found can still be
        // refused, for instance without a licence for its lake; the false then leads to the main
        // menu.
        if (isLocation ? VeveduZoz.Instance.LakeLocations.Get(id) != null : VeveduZoz.Instance.Lakes.Get(id) != null)
            return isLocation ? GotoLastLocation(id) : GotoLastLake(id);
        // The place has left the catalogue: the globe shows those that there are.
        SceneLoadHelper.Load(GlobeMapController.Request(), SaveGame);
        return true;
    }

    public bool GotoLastLocation(string? locationID)
    {
        if (
            VeveduZoz.Instance.LakeLocations.Get(locationID) is not { Lake: { ID: not LakeDatabase.TutorialLakeID } lake } location
            || !SaveGame.Lakes.HasLicenseForLake(lake)
        )
            return false;
        return GotoGame(new SoloGame(SaveGame, lake, location, GameTime.Now));
    }

    public bool GotoLastLake(string? lakeID)
    {
        if (VeveduZoz.Instance.Lakes.Get(lakeID) is not { } lake || !SaveGame.Lakes.HasLicenseForLake(lake))
            return false;
        SceneLoadHelper.Load(LakeMapController.Request(lake, GameTime.Now), SaveGame);
        return true;
    }

    /// <summary>
    /// With Never, a lake that would have to be fetched gives false instead of opening the download
    /// scene, so callers need a fallback.
    /// </summary>
    public bool GotoGame(Game game) => DownloadingSceneController.StartGameAfterDownload(game, LevelDownloadAllowance.Never);

    static void GotoMainMenu() => SceneLoadHelper.Load(MainMenuController.Request());
}
