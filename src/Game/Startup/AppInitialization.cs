/*
 * Brings up the game's services in two stages. DoInitialization starts those that can run without
 * the catalogue and then asks for the catalogue itself. CatalogueLoaded does the rest, either at
 * once or when the loader's notification arrives. In that second stage the save manager comes
 * early, because notifications, remote values and team play read the current save from its shared
 * Instance. Most steps go through StartUpLog.Run under a name.
 */
using Vantor;
using Vantor.Config.Engine;
using Vantor.Config.File;
using Vantor.DesignConsole;
using Vantor.Engine;
using Vantor.GameData;
using Vantor.Orvane;
using Vantor.Saving;
using Vantor.Startup;
using Vantor.Util;

namespace Halvik;

/// <summary>Starts the game's services, each after those that it needs.</summary>
public sealed class AppInitialization : Component
{
    const string CatalogueLoadedNotification = ConfigurationFileLoader<VeveduZoz>.LoadedNotification;

    /// <summary>The game's name for the offerwall, which is no secret on a desktop.</summary>
    const string OfferWallKey = "00000000";

    public void DoInitialization()
    {
        StartUpLog.Run("FirebaseInitialization", FirebaseInitialization.InitializeFirebase);
        StartUpLog.Run("TimeUtil", TimeUtil.NeedAccurateTime);

        StartUpLog.Run("AppAdManager", AppAdManager.Initialize);

        // The game's own award parser is in place before the catalogue begins to load.
        StartUpLog.Run("HalvikAwardDataParser", static () => AwardDataParser.Instance = new HalvikAwardDataParser());
        StartUpLog.Run("VeveduZoz", static () => VeveduZoz.Reinitialize());
        // A catalogue that is there already needs no notification, so the second stage is called
        // directly, with null for the note; otherwise it waits to be notified.
        if (VeveduZoz.Current != null)
            CatalogueLoaded(null);
        else
            NotificationCenter.DefaultCenter.AddObserver(CatalogueLoaded, CatalogueLoadedNotification);
    }

    /// <summary>Asks the player about two versions of their game, but not on the water.</summary>
    public static void ShowConflicts(SaveConflicts conflicts)
    {
        // Both are functions that are called later: MayAsk looks at the loaded scenes at the
        // moment of asking, and says no while the lake is among them.
        conflicts.PresentConflict = ConflictSceneController.Present;
        conflicts.MayAsk = static () => !Scenes.IsLoaded(LakeController.SceneName);
    }

    static void UseRemoteValues()
    {
        // The value is dropped; only the access itself matters here.
        _ = VantorConfiguration.Current;
        // Given as a function, so the delay is read from the constants whenever it is asked for,
        // not fixed now.
        RemoteConfigFetcher.Instance.ArtificialDelay = static () =>
            GameplayConfigurationConstants.Instance.RemoteConfigFetcherArtificialDelaySeconds;
        // The catalogue is initialized again with the current save, which exists only if the save
        // manager was made; without one this is passed over.
        if (HalvikSaveManager.Instance is { } saves)
            VeveduZoz.Initialize(saves.CurrentSaveGame);
    }

    /// <summary>Goes on with the start when the catalogue is loaded. When it is damaged, the player is told and can try again.</summary>
    void CatalogueLoaded(Notification? note)
    {
        // Stops observing first, so that a later load of the catalogue does not run these steps a
        // second time.
        NotificationCenter.DefaultCenter.RemoveObserver(this);

        StartUpLog.Run("DesignConsoleDisplayer", AppMainScreen.Install);

        StartUpLog.Run("RemoteBundleManager", static () => RemoteBundleManager.Instance.DefaultBucket = "halvik");

        StartUpLog.Note("AmazonCognito", "the cloud needs no preparation here");
        // The new manager is not kept here, since the steps below reach it through Instance. Its
        // conflicts get their handlers in the same step.
        StartUpLog.Run("HalvikSaveManager", static () => ShowConflicts(new HalvikSaveManager().Conflicts));
        StartUpLog.Run("Frame rate", static () => App.TargetFrameRate = 60);
        if (!GameServices.ExplicitlyDontLogIn)
            StartUpLog.Run("GameServices", GameServices.Authenticate);
        // The sign-in dialog needs all three: a current save, a sign-in error on its account, and
        // a fishing tutorial that has been seen. A newcomer is therefore not interrupted by it.
        if (
            HalvikSaveManager.Instance is { CurrentSaveGame: var save } saves
            && saves.Account.CheckForSigninError()
            && save.Tutorials.HasSeenTutorial(Tutorial.Fishing)
        )
            new FacebookSigninErrorFlow(save, FacebookSigninFlowType.Full, switchAccount: false, null).StartFlow();

        // Runs without a save manager too, and then passes null for the save.
        StartUpLog.Run(
            "HalvikLocalNotifications",
            static () => HalvikLocalNotifications.Initialize(HalvikSaveManager.Instance?.CurrentSaveGame)
        );

        // Must follow the save manager's step, or the catalogue would not be given the current
        // save.
        StartUpLog.Run("Remote values", UseRemoteValues);

        HalvikSaveManager.Instance?.CurrentSaveGame.TeamPlay.LoginIfSignedIn();

        StartUpLog.Run(
            "RatingsPromptManager",
            static () => RatingsPromptManager.Initialize(new AppRatingsPromptDelegate(), TimeUtil.SharedTimeSource)
        );

        StartUpLog.Run("IronSourceManager", static () => IronSourceManager.InitializeIronSource(OfferWallKey, OfferWallKey));
    }
}
