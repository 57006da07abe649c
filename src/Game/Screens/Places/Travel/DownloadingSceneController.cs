/*
 * Takes a requested outing to the fishing scene, by way of a download if the lake is not ready.
 * StartGameAfterDownload is the way in: it starts at once, waits for a cached lake to open, loads
 * this scene or shows an error. Once loaded, the scene takes the game from the request's user
 * info, asks the download manager for the job again and polls it in OnUpdate. The job ends in
 * StartGame, in an error, or in EscapePressed when the player cancels. A non-null Downloader is
 * what keeps the polling alive.
 */
using System.Collections;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik;

/// <summary>The way to every outing. A lake that is not on this device is fetched first, and this scene shows how far that is.</summary>
public sealed class DownloadingSceneController : SceneController
{
    public const string SceneName = "DownloadingScene";
    public const string LoadedNotification = "DownloadingSceneLoaded";
    public const string GameKey = "game";

    /// <summary>The line follows the download's reports with this lag, and fills no faster than this, in seconds.</summary>
    const float Lag = .15f,
        QuickestFill = .8f;

    /// <summary>
    /// The handle of the one StartWhenOpened routine that may be waiting. It is static because the
    /// wait takes place outside this scene.
    /// </summary>
    static object? opening;

    /// <summary>Asks for the fishing scene with an outing. Set at the start.</summary>
    public static Func<Game, SceneRequest> RequestOuting { get; set; } = null!;

    readonly Column view = new() { At = Place.Fill() };
    readonly Picture lakeLogo = new() { Size = new(170) };
    /// <summary>
    /// OnUpdate does the easing itself and reads the bar's value back as the share now shown, so
    /// the meter must not smooth it as well.
    /// </summary>
    readonly Meter progressBar = new(0) { Size = new(760, 36), IsSmooth = false };
    readonly Text title =
            new("", 50)
            {
                Width = 760,
                Wrap = false,
                ShrinkToFit = true,
            },
        progressPercent = new("", 38),
        sizes = new Note("", 30);
    (int Percent, int Bytes) told = (-1, 0);

    public Game? Game { get; private set; }
    public LevelDownloadDelegate? Downloader { get; private set; }

    public override string NotificationName => LoadedNotification;
    public override MusicSituation MusicSituation => MusicSituation.Previous;

    /// <summary>
    /// Starts an outing, after a download if that is needed. False, without any change, when the lake is missing and must not
    /// be fetched now.
    /// </summary>
    public static bool StartGameAfterDownload(Game game, LevelDownloadAllowance allowance)
    {
        // Either the lake is ready, or the manager has no job to wait for; both mean that the
        // outing can start now.
        if (
            LakeDownloadManager.Instance.IsLevelReady(game.Lake)
            || LakeDownloadManager.Instance.EnsureLevelReady(game.Lake, allowance) is not { } job
        )
        {
            StartGame(game);
            return true;
        }
        // Checked before anything is cancelled, so that a refused request leaves an earlier
        // waiting start alone.
        if (job.Disallowed)
            return false;
        // Without this, an outing chosen earlier could still start once its lake has opened.
        ThreadingUtil.Instance.CancelRunLater(opening);
        if (job.IsCached)
            opening = ThreadingUtil.Instance.RunLater(StartWhenOpened(game, job));
        else if (string.IsNullOrEmpty(job.Error))
            ShowDownload(game);
        else
            DisplayError(game, job);
        return true;
    }

    /// <summary>A lake that was fetched before is open in a moment, which needs no scene. A damaged copy is fetched anew.</summary>
    static IEnumerator StartWhenOpened(Game game, LevelDownloadDelegate job)
    {
        var from = Scenes.Active;
        while (job.IsUnderWay)
            yield return null;
        // The player has gone elsewhere during the wait and must not be pulled out of that scene.
        if (Scenes.Active != from)
            yield break;
        // Any end other than success leads to the download scene, which asks for the lake again
        // with downloads allowed.
        if (job.Status == LevelDownloadStatus.Success)
            StartGame(game);
        else
            ShowDownload(game);
    }

    /// <summary>
    /// The game travels in the user info under GameKey, where LoadScene looks for it.
    /// </summary>
    static void ShowDownload(Game game) =>
        SceneLoadHelper.Load(new SceneRequest(SceneName, LoadedNotification, new() { [GameKey] = game }), game.SaveGame);

    /// <summary>
    /// The load is handed over as a callback, so the scene changes only when LeftCatch.Decide calls
    /// it. The game needs a save game here.
    /// </summary>
    public static void StartGame(Game game) =>
        LeftCatch.Decide(game.SaveGame!, () => SceneLoadHelper.Load(RequestOuting(game), game.SaveGame));

    /// <summary>
    /// Expects a job with an error text. A retry goes through the whole start again and always
    /// allows the download, even if the first attempt did not.
    /// </summary>
    static void DisplayError(Game game, LevelDownloadDelegate downloader)
    {
        EngineLog.Write(LogLevel.Warning, downloader.Error!);
        MessageQueueManager.Instance.SystemMessages.QueueMessage(
            "The lake could not be downloaded. "
                + (
                    ServerSettings.IsInsideTheGame
                        ? $"Make room on the disk and try again. If that does not help, install {GameInfo.Title} again."
                        : "Check your internet connection and try again."
                ),
            "Error",
            answer =>
            {
                if (answer.Result == DialogResult.Yes)
                    StartGameAfterDownload(game, LevelDownloadAllowance.Always);
            },
            "Retry",
            "Cancel"
        );
    }

    public static void Build(Scene scene)
    {
        var controller = new DownloadingSceneController();
        scene.Add(controller.MakeCanvas());
        scene.Add(new SceneObject("Controller", controller));
    }

    Canvas MakeCanvas()
    {
        var progress = new Column
        {
            Gap = 12,
            Children =
            {
                title,
                progressBar,
                new Row
                {
                    Gap = 28,
                    Height = 46,
                    Children = { progressPercent, sizes },
                },
            },
        };
        var cancel = new Button("Cancel", Face.Blue, null, EscapePressed) { Size = new(220, 84) };
        var card = new Card
        {
            Name = "Card",
            At = Place.Bottom(56),
            Padding = (48, 30),
        };
        card.Add(new Row { Gap = 40, Children = { lakeLogo, progress, cancel } });
        return new Canvas(SceneName) { Children = { view, card } };
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // A game that is already set means LoadScene has filled the view, which the sample would
        // overwrite.
        if (Game != null)
            return;
        // When the scene is opened on its own, it shows a sample.
        var lake = VeveduZoz.Instance.Lakes.Last(static lake => !lake.Inaccessible);
        ShowPlace(lake, lake.GetLocations()[0]);
        // 280 << 10 is 286,720 bytes, so the sample reads 42% of 280 kibibytes.
        ShowProgress(.42f, 280 << 10);
    }

    public override void LoadScene(SaveGame? saveGame, ObjectDictionary? userInfo)
    {
        base.LoadScene(saveGame, userInfo);
        Game = userInfo.Get<Game>(GameKey);
        if (Game == null)
            return;
        ShowPlace(Game.Lake, Game.Location);
        ShowProgress(0, 0);
        // Asked for anew rather than handed over by the caller. Downloads are always allowed here,
        // because this scene exists to wait for one.
        Downloader = LakeDownloadManager.Instance.EnsureLevelReady(Game.Lake, LevelDownloadAllowance.Always);
        // The lake may have arrived in the meantime.
        if (Downloader == null)
            StartGame(Game);
    }

    void ShowPlace(Lake lake, LakeLocation location)
    {
        view.Add(new Panorama(PlacePictures.Find(location.LocationScene) ?? TitleArt.Lake));
        lake.LoadIcon(lakeLogo);
        title.Value = $"On the way to {lake.Name}";
    }

    /// <summary>
    /// The bar moves on every call, but the texts are rebuilt only when the rounded percentage or
    /// the total changes: .421 and .424 both count as 42. The first call always writes, since told
    /// starts at -1 percent.
    /// </summary>
    void ShowProgress(float share, int bytes)
    {
        progressBar.Value = share;
        var now = ((int)MathF.Round(share * 100), bytes);
        if (now == told)
            return;
        told = now;
        progressPercent.Value = share.ToString("P0");
        // A total of zero means that the size is not known yet, and the text stays empty.
        sizes.Value = bytes <= 0 ? "" : $"{DataSizeUtil.FormatDataSize((long)(share * bytes))} of {DataSizeUtil.FormatDataSize(bytes)}";
    }

    protected override void OnUpdate()
    {
        if (Downloader is not { } job)
            return;
        // Unscaled time keeps the bar moving while the game's clock is slowed or stopped.
        var (shown, seconds) = (progressBar.Value, Clock.UnscaledDeltaTime);
        switch (job.Status)
        {
            case LevelDownloadStatus.NotStarted or LevelDownloadStatus.Downloading:
                // Goes part of the way to the reported share, and the next line limits that step.
                // In a frame of 1/60 second with the bar at 0 and a report of .5, easing asks for
                // about .056, but the limit allows only .021. The clamp keeps a long frame from
                // overshooting.
                var eased = float.Lerp(shown, job.PercentComplete, Maths.Clamp01(seconds / Lag));
                ShowProgress(Maths.MoveTowards(shown, eased, seconds / QuickestFill), job.TotalSizeInBytes);
                break;
            // The download is done but the bar is not full. It is filled first, in .8 seconds at
            // most, so that the scene does not leave with a half-empty bar.
            case LevelDownloadStatus.Success when shown < 1:
                ShowProgress(Maths.MoveTowards(shown, 1, seconds / QuickestFill), job.TotalSizeInBytes);
                break;
            case LevelDownloadStatus.Success:
                // Cleared before the start, so that the next frame does not start the outing a
                // second time.
                Downloader = null;
                StartGame(Game!);
                break;
            case LevelDownloadStatus.Failed:
                DisplayError(Game!, job);
                // Cleared before leaving, so that EscapePressed does not mark the failed job as
                // cancelled.
                Downloader = null;
                EscapePressed();
                break;
        }
    }

    /// <summary>Leaves the scene when the player does not want to wait.</summary>
    public override void EscapePressed()
    {
        Downloader?.Canceled = true;
        Downloader = null;
        // Returns to the map of the outing's lake; without a game, as with the sample, only the
        // main menu is left.
        if (Game is { } game)
            GotoScene(LakeMapController.Request(game));
        else
            GotoScene(MainMenuController.Request());
    }
}
