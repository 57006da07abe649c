/*
 * Builds a page with one button for each kind of advertisement and shows what came back. Build
 * binds the buttons to one component, which sits on the canvas so that it gets OnStart and
 * OnUpdate. The results reach Hear, either from a callback or, for the offerwall, from
 * notifications. The balance of pearls is polled instead, so a reward shows up whichever way it
 * was paid.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Orvane;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik;

/// <summary>Every road of the advertisements, and what its caller heard. `--ads` and `--offers` lead onto the unhappy ones.</summary>
public sealed class AdsRoom : Component
{
    readonly Text answer = new("No answer yet", 48),
        pearls = new("", 48);
    /// <summary>
    /// Starts at -1 so that a first balance of 0 still differs and gets written.
    /// </summary>
    int answers,
        shownBalance = -1;

    static SaveGame Save => HalvikSaveManager.Instance!.CurrentSaveGame;

    public static void Build(Scene scene)
    {
        var room = new AdsRoom();
        var buttons = new Row(24)
        {
            new Button("Video", Face.Orange, Icons.Video, room.PlayVideo),
            new Button("Plain ad", Face.Blue, Icons.Play, room.PlayInterstitial),
            new Button("Poster", Face.Blue, Icons.News, room.ShowPoster),
            new Button("Offerwall", Face.Blue, Icons.Gift, IronSourceManager.ShowOfferWall),
        };
        var page = new Column(50)
        {
            At = Place.Center(),
            Children = { new Heading("Intermissions", 84), buttons, room.answer, room.pearls },
        };
        scene.Add(new Canvas("Ads") { Components = { room }, Children = { new Backdrop(), page } });
    }

    protected override void OnStart()
    {
        // Asks for the same ad point that PlayInterstitial shows later, so loading can begin
        // before the button is pressed.
        AdManager.Instance.EnsureInterstitialLoading(AppAdManager.AfterCatchAdPointName);
        // The offerwall button passes no callback, so its end is heard here, whether it closed or
        // failed.
        NotificationCenter.DefaultCenter.AddObserver(HearWall, IronSourceManager.OfferWallClosedNotification);
        NotificationCenter.DefaultCenter.AddObserver(HearWall, IronSourceManager.OfferWallFailedNotification);
    }

    protected override void OnUpdate()
    {
        // The manager is tested first because Save dereferences it. The text is rebuilt only when
        // the balance has changed.
        if (HalvikSaveManager.Instance != null && Save.Currency.Premium.Balance != shownBalance)
            pearls.Value = $"Pearls: {shownBalance = Save.Currency.Premium.Balance}";
    }

    void PlayVideo() =>
        new AppIncentivizedVideoLoader("devConsole", (bool isDue) => Hear(isDue ? "rewarded" : "not rewarded"), Save).LoadVideo();

    void PlayInterstitial() => AdManager.Instance.ShowInterstitial(AppAdManager.AfterCatchAdPointName, () => Hear("done"), skipTimer: true);

    void ShowPoster() =>
        MessageQueueManager.Instance.SystemMessages.QueueMessage(
            new PrefabDialogMessage(StaticAdDialog.Template),
            end => Hear($"{end.Result}")
        );

    void HearWall(Notification note) => Hear(note.Name);

    /// <summary>
    /// The running number tells two equal answers apart: "done" twice reads as Answer 1 and Answer
    /// 2.
    /// </summary>
    void Hear(string what) => answer.Value = $"Answer {++answers}: {what}";
}
