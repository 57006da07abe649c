/*
 * Starts outings, fetching the lake first where needed. StartGameAfterDownload is the entry: it
 * starts the game at once, refuses, reports an error, or opens this scene with the game in its
 * settings. LoadScene then takes up the download, and OnUpdate polls it each frame until it
 * succeeds, fails or is given up. Downloader is the state that matters: while it is null, OnUpdate
 * does nothing.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Ui;
using Vantor.Util;

/// The way to every outing. A lake that is not on this device is fetched first, and this scene shows how far that is.
public sealed class DownloadingSceneController : SceneController
{
    public const string SceneName = "DownloadingScene";
    public const string LoadedNotification = "DownloadingSceneLoaded";
    public const string GameKey = "game";

    readonly Picture lakeLogo = new() { Size = new(560, 340) };
    readonly Meter progressBar = new(0) { Size = new(620, 34) };
    readonly Text progressPercent = new("", 46),
        size = new Note("", 30);

    public Game? Game { get; private set; }
    public LevelDownloadDelegate? Downloader { get; private set; }

    public override string NotificationName => LoadedNotification;
    public override MusicSituation MusicSituation => MusicSituation.Previous;

    /// False when the lake is missing and must not be fetched now: then nothing has happened.
    public static bool StartGameAfterDownload(Game game, LevelDownloadAllowance allowance)
    {
        // EnsureLevelReady is only asked when the lake is not ready, and a null from it also means
        // that nothing needs fetching.
        if (
            LakeDownloadManager.Instance.IsLevelReady(game.Lake)
            || LakeDownloadManager.Instance.EnsureLevelReady(game.Lake, allowance) is not { } job
        )
        {
            StartGame(game);
            return true;
        }
        // Tested before the error, so that a refused download returns false without a dialog and
        // the caller can go elsewhere. After an error the result is true, although no game has
        // started: the player has been told.
        if (job.Disallowed)
            return false;
        if (string.IsNullOrEmpty(job.Error))
            SceneLoadHelper.Load(new SceneRequest(SceneName, LoadedNotification, new() { [GameKey] = game }), game.SaveGame);
        else
            DisplayError(game, job);
        return true;
    }

    public static void StartGame(Game game) => SceneLoadHelper.Load(LakeController.Request(game), game.SaveGame);

    static void DisplayError(Game game, LevelDownloadDelegate downloader)
    {
        EngineLog.Write(LogLevel.Warning, downloader.Error!);
        MessageQueueManager.Instance.SystemMessages.QueueMessage(
            "The lake could not be downloaded. Check your internet connection and try again.",
            "Error",
            answer =>
            {
                // A retry passes Always, even if the first attempt was made with Never, because
                // the player has now asked for the download.
                if (answer.Result == DialogResult.Yes)
                    StartGameAfterDownload(game, LevelDownloadAllowance.Always);
            },
            "Retry",
            "Cancel"
        );
    }

    public static void Build(Scene scene)
    {
        // Made before the canvas, because the card shows the controller's own widgets, the ones
        // LoadScene and ShowProgress write to later.
        var controller = new DownloadingSceneController();
        scene.Add(
            new Canvas(SceneName)
            {
                Children =
                {
                    new Backdrop(),
                    new Card("On the way")
                    {
                        Name = "Card",
                        At = Place.Center(),
                        Width = 760,
                        Children = { controller.lakeLogo, controller.progressBar, controller.progressPercent, controller.size },
                    },
                },
            }
        );
        scene.Add(new SceneObject("Controller", controller));
    }

    protected override void OnCreate()
    {
        // The base announces the scene, and LoadScene can run during that announcement. Game must
        // therefore be checked after this call, not before.
        base.OnCreate();
        if (Game != null)
            return;
        // Opened on its own, it shows what it looks like.
        VeveduZoz.Instance.Lakes.First().LoadIcon(lakeLogo);
        // Sample values: 58 << 20 is 58 MiB, so the bar stands at 42 percent and the text shows
        // about 24 of 58 MiB.
        ShowProgress(.42f, 58 << 20);
    }

    public override void LoadScene(SaveGame? saveGame, ObjectDictionary? userInfo)
    {
        base.LoadScene(saveGame, userInfo);
        Game = userInfo.Get<Game>(GameKey);
        if (Game == null)
            return;
        Game.Lake.LoadIcon(lakeLogo);
        // Asks again instead of being handed the job: a download that is already running for this
        // lake is returned, not started twice.
        Downloader = LakeDownloadManager.Instance.EnsureLevelReady(Game.Lake, LevelDownloadAllowance.Always);
        ShowProgress(0, 0);
        // It may have come in the meantime.
        if (Downloader == null)
            StartGame(Game);
    }

    /// <summary>
    /// The share runs from 0 to 1. A total of zero or less leaves the size text empty, as at the
    /// start, when LoadScene passes 0 for both.
    /// </summary>
    void ShowProgress(float share, long bytes)
    {
        progressBar.Value = share;
        progressPercent.Value = share.ToString("P0");
        size.Value = bytes <= 0 ? "" : $"{DataSizeUtil.FormatDataSize((long)(share * bytes))} of {DataSizeUtil.FormatDataSize(bytes)}";
    }

    protected override void OnUpdate()
    {
        if (Downloader is not { } job)
            return;
        switch (job.Status)
        {
            case LevelDownloadStatus.NotStarted or LevelDownloadStatus.Downloading:
                ShowProgress(job.PercentComplete, job.TotalSizeInBytes);
                break;
            case LevelDownloadStatus.Success:
                // Cleared first, so that a further frame before the scene changes does not start
                // the game again.
                Downloader = null;
                StartGame(Game!);
                break;
            case LevelDownloadStatus.Failed:
                DisplayError(Game!, job);
                // Cleared before EscapePressed, which would otherwise mark the failed job as
                // canceled. DisplayError comes earlier still, as it reads the error from the job.
                Downloader = null;
                EscapePressed();
                break;
        }
    }

    /// The player does not want to wait for it.
    public override void EscapePressed()
    {
        // Sets nothing when there is no job, so this also serves as the way out after a failure.
        Downloader?.Canceled = true;
        Downloader = null;
        // Leads back to the map of the lake that was to be fished, at the game's own reference
        // time. Without a game there is no lake to show, so the main menu opens.
        if (Game is { } game)
            GotoScene(LakeMapController.Request(game.Lake, game.ReferenceTime));
        else
            GotoScene(MainMenuController.Request());
    }
}
