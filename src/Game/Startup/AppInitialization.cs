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

/// <summary>Brings the game's services up, each after those that it reads.</summary>
public sealed class AppInitialization : Component
{
    const string CatalogueLoadedNotification = ConfigurationFileLoader<VeveduZoz>.LoadedNotification;

    /// <summary>Only names the game: the offerwall on this computer asks for no secret.</summary>
    const string OfferWallKey = "00000000";

    public void DoInitialization()
    {
        StartUpLog.Run("FirebaseInitialization", FirebaseInitialization.InitializeFirebase);
        StartUpLog.Run("TimeUtil", TimeUtil.NeedAccurateTime);

        StartUpLog.Run("AppAdManager", AppAdManager.Initialize);

        StartUpLog.Run("HalvikAwardDataParser", static () => AwardDataParser.Instance = new HalvikAwardDataParser());
        StartUpLog.Run("VeveduZoz", static () => VeveduZoz.Reinitialize());
        if (VeveduZoz.Current != null)
            CatalogueLoaded(null);
        else
            NotificationCenter.DefaultCenter.AddObserver(CatalogueLoaded, CatalogueLoadedNotification);
    }

    static void UseRemoteValues()
    {
        _ = VantorConfiguration.Current;
        RemoteConfigFetcher.Instance.ArtificialDelay = static () =>
            GameplayConfigurationConstants.Instance.RemoteConfigFetcherArtificialDelaySeconds;
        if (HalvikSaveManager.Instance is { } saves)
            VeveduZoz.Initialize(saves.CurrentSaveGame);
    }

    /// <summary>A damaged catalogue is told to the player, who can try again; the start waits for that.</summary>
    void CatalogueLoaded(Notification? note)
    {
        NotificationCenter.DefaultCenter.RemoveObserver(this);

        StartUpLog.Run("DesignConsoleDisplayer", AppMainScreen.Install);

        StartUpLog.Run("RemoteBundleManager", static () => RemoteBundleManager.Instance.DefaultBucket = "halvik");

        StartUpLog.Note("AmazonCognito", "the cloud needs no preparation here");
        StartUpLog.Run(
            "HalvikSaveManager",
            static () => new HalvikSaveManager { Conflicts = { PresentConflict = ConflictSceneController.Present } }
        );
        StartUpLog.Run("Frame rate", static () => (App.TargetFrameRate, App.VerticalSync) = (60, true));
        if (!GameServices.ExplicitlyDontLogIn)
            StartUpLog.Run("GameServices", GameServices.Authenticate);
        if (
            HalvikSaveManager.Instance is { CurrentSaveGame: var save } saves
            && saves.Account.CheckForSigninError()
            && save.Tutorials.HasSeenTutorial(Tutorial.Fishing)
        )
            new FacebookSigninErrorFlow(save, FacebookSigninFlowType.Full, switchAccount: false, null).StartFlow();

        StartUpLog.Run(
            "HalvikLocalNotifications",
            static () => HalvikLocalNotifications.Initialize(HalvikSaveManager.Instance?.CurrentSaveGame)
        );

        StartUpLog.Run("Remote values", UseRemoteValues);

        HalvikSaveManager.Instance?.CurrentSaveGame.TeamPlay.LoginIfSignedIn();

        StartUpLog.Run(
            "RatingsPromptManager",
            static () => RatingsPromptManager.Initialize(new AppRatingsPromptDelegate(), TimeUtil.SharedTimeSource)
        );

        StartUpLog.Run("IronSourceManager", static () => IronSourceManager.InitializeIronSource(OfferWallKey, OfferWallKey));
    }
}
