using System.Collections;
using Vantor;
using Vantor.Analytics;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik;

/// <summary>
/// Shows the title while the game starts, and then leads the player to the first scene. It comes back whenever another save
/// game takes the current one's place; then only the way is found anew.
/// </summary>
public sealed class GameSplashSceneController : Component
{
    public const string SceneName = HalvikSaveManager.SplashScene;

    const float LongestWaitForCloud = 4;

    public InitializationScript? InitializationScript { get; init; }

    /// <summary>Seconds before the services are started, so that the picture is on the screen by then.</summary>
    public float InitializationDelayTime { get; init; }

    /// <summary>The least seconds for which the title is shown after the start has ended.</summary>
    public float MinimumSplashDisplayTime { get; init; }
    public SceneObject? LoadingIndicator { get; init; }

    public static void Build(Scene scene)
    {
        var start = StartUpObject.Make(now: false);
        var indicator = TitleArt.MakeSpinner();
        scene.Add(start);
        scene.Add(new Canvas("Splash") { Children = { new Panorama(TitleArt.Lake), TitleArt.MakeWordMark(), indicator } });
        scene.Add(
            new SceneObject(
                "Controller",
                new GameSplashSceneController
                {
                    InitializationScript = start.Require<InitializationScript>(),
                    InitializationDelayTime = .05f,
                    MinimumSplashDisplayTime = 1.2f,
                    LoadingIndicator = indicator,
                }
            )
        );
    }

    protected override void OnStart() => StartRoutine(Run());

    protected override void OnUpdate() => LoadingIndicator?.Active = MessageQueueManager.Instance.ActiveQueue == null;

    /// <summary>Reads on another thread what the first screens need, while the title is shown.</summary>
    static void ReadAhead()
    {
        SoundLibrary.ReadAhead();
        App.StartJob(static () =>
            (
                EffectLibrary.All,
                FishBodies.All,
                GearRecords.Lures,
                GearRecords.Rods,
                GearRecords.Reels,
                AnglerModel.Bodies,
                HouseAngler.All,
                LakeMap.All,
                LakePlaces.All
            )
        );
    }

    IEnumerator Run()
    {
        ReadAhead();
        StartUpLog.Run("GameplayConfigurationConstants", GameplayConfigurationConstants.Initialize);

        ConsentManager.Instance.FetchConsentInfo();

        yield return Wait.Seconds(InitializationDelayTime);
        InitializationScript?.Initialize();
        // The player has been told that there is no catalogue, and can try again.
        while (VeveduZoz.Loader.IsWaiting)
            yield return null;
        VantorAnalyticsEvents.LoadingScreenShown();
        yield return MinimumSplashDisplayTime > 0 ? Wait.Seconds(MinimumSplashDisplayTime) : null;
        // The cloud's answer is waited for, because the first scene pays awards for coming back, which would make an old game
        // look as if it had been played.
        for (
            var waited = 0f;
            waited < LongestWaitForCloud && HalvikSaveManager.Instance is { Cloud.AwaitsFirstSync: true };
            waited += Clock.UnscaledDeltaTime
        )
            yield return null;
        // When the player must choose between two games, another scene replaces this one some frames later.
        while (HalvikSaveManager.Instance is { Conflicts.AwaitsChoice: true })
            yield return null;
        if (HalvikSaveManager.Instance is { Store.CopyOfLostGame: { } copy } saves)
            yield return OldSavesDialog.OfferCopyOfLostGame(saves, copy);
        if (HalvikSaveManager.Instance?.CurrentSaveGame is { } saveGame)
        {
            if (FacebookSigninDialogManager.MustAskWhoIsNext(saveGame))
                FacebookSigninDialogManager.DisplayFacebookDialog(saveGame, FacebookSigninFlowType.BeforeTutorial, null);
            else
                StartUpLog.Run("GotoFirstScene", saveGame.Prefs.GotoFirstScene);
            SlowStartupDetection.EndSlowStartupDetection(SlowStartupDetection.CheckPoint.AppLaunchSuccessful);
            VantorAnalyticsEvents.AppSuccessfullyLaunched();
        }
        else
        {
            TellThatNothingLoaded();
        }
    }

    static void TellThatNothingLoaded() =>
        MessageQueueManager.Instance.GameMessages.QueueMessage(
            new DialogMessage(
                ApplicationUtils.HasTemporaryFolder
                    ? "No data could be loaded. Please consider restarting the device."
                    : "File system could not be accessed. Please consider restarting the device. Make room on the disk or allow writing there.",
                "Initialization Error",
                "Quit"
            ),
            static _ => App.Quit()
        );
}
