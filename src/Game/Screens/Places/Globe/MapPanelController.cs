/*
 * Fills a panel for the lake handed to Initialize, on which the rest depends. Initialize asks the
 * save game whether the lake is locked or licensed, and ShowLock, ShowLicense or OfferLicense then
 * writes the matching section. A finished purchase, a watched video and the end of the countdown
 * lead back to it through Reinitialize, so the panel is derived anew from the save game. Refresh
 * also has the owner's globe set up its lake icons.
 */
using Vantor.Config;
using Vantor.Config.File;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Util;

namespace Halvik;

/// <summary>
/// The panel that tells what a lake is like today, which fish live in it, and what it takes to go there: a level, a licence, or
/// nothing.
/// </summary>
public sealed class MapPanelController : Column
{
    readonly GameTypeSelector owner;
    readonly Picture mapIcon = new() { Size = new(60) };
    readonly Text unlockLevel = new("", 38);
    readonly Row expiration,
        term;
    readonly Text termLength = new("", 30);
    /// <summary>
    /// MaxValue keeps the countdown from finishing before ShowLicense has set a real end.
    /// </summary>
    readonly CountdownTimer expirationTimer = new() { ToDate = DateTime.MaxValue };
    /// <summary>
    /// Null until Initialize has run; UnlockItem and the click handlers read it without a check.
    /// </summary>
    Lake lake = null!;

    public MapPanelController(GameTypeSelector owner)
        : base(10)
    {
        (this.owner, Align, Pack) = (owner, Align.Stretch, Align.Start);
        UnlockButton = new BuyPlaceButton("Unlock", PurchaseLakeUnlockButtonClicked);
        BuyButton = new BuyPlaceButton("License", PurchaseLicenseButtonClicked) { Grow = 1 };
        WatchButton = new Button("Free", Face.Blue, Icons.Video, WatchLicensebuttonClicked)
        {
            Name = "Watch",
            Size = new(150, 88),
            LabelSize = 32,
        };
        WatchButton.Padding = 0;
        expiration = Remark(Icons.Clock, new Note("License ends in"), new Text("", 30) { Components = { expirationTimer } });
        term = Remark(Icons.Clock, new Note("Lasts"), termLength);
        LakeLocked.Add([Remark(Icons.Lock, new Note("Opens at", 32), unlockLevel), UnlockButton]);
        PurchasePermit.Add([BuyButton, WatchButton]);
        PermitExpiring.Add([
            expiration,
            new Button("Go Fish", Face.Orange, Icons.Hook, PurchaseLicenseButtonClicked) { Height = 88, LabelSize = 54 },
        ]);
        Children.Add([
            new Row(10) { mapIcon, Weather },
            new ScrollView(Fish) { Height = 86, Grow = 1 },
            LakeLocked,
            term,
            PurchasePermit,
            PermitExpiring,
        ]);
    }

    public WeatherCells Weather { get; } = new() { Grow = 1 };
    public FishGrid Fish { get; } = new();

    // One of these three columns is shown.
    public Column LakeLocked { get; } = new(8) { Align = Align.Stretch, Shown = false };
    public Row PurchasePermit { get; } = new(12) { Shown = false };
    public Column PermitExpiring { get; } = new(8) { Align = Align.Stretch, Shown = false };

    public BuyPlaceButton UnlockButton { get; }
    public BuyPlaceButton BuyButton { get; }
    public Button WatchButton { get; }

    SaveGame SaveGame => owner.SaveGame;
    /// <summary>
    /// Looked up in the store on each read, and null when the store has no such item.
    /// </summary>
    IStoreItem? UnlockItem => VeveduZoz.Instance.Store.Get(lake.PermanentUnlockID);

    static Row Remark(Sprite icon, Text note, Text value) =>
        new(10)
        {
            new Picture(icon, 32) { Colour = Palette.InkNote },
            note,
            value,
        };

    /// <summary>
    /// Refreshes the panel when the licence ends, a frame later, because the timer may end inside the call that sets its date.
    /// </summary>
    protected override void OnStart()
    {
        expirationTimer.OnCountdownFinished += () => Invoke(Reinitialize, 0);
        expirationTimer.OnTimeElapsed += ShowLongTime;
    }

    /// <summary>Nobody counts a week in hours and seconds.</summary>
    void ShowLongTime(TimeSpan left)
    {
        // With 8 days and 5.5 hours left this writes "8 days, 5 h". Below two days it writes
        // nothing and leaves the timer's text alone.
        if (left.TotalDays >= 2)
            expirationTimer.Timer!.Value = $"{left.Days} days, {left.Hours} h";
    }

    public void Initialize(Lake selectedLake)
    {
        lake = selectedLake;
        lake.LoadLakeMapIcon(mapIcon.Await());
        Weather.Show(lake, GameTime.Now);
        Fish.Show(
            FishGrid
                .Find(lake.GetLocations().SelectMany(static location => location.GetFishInLocation()))
                .OrderBy(static fish => fish.SortOrder)
        );

        // The lock is asked first and wins: a locked lake counts as unlicensed, so exactly one of
        // the three sections is shown below.
        var locked = SaveGame.Lakes.GetLakeStatus(lake) == LakeData.LocationStatus.Locked;
        var licensed = !locked && SaveGame.Lakes.HasLicenseForLake(lake);
        owner.Tournaments.Interactable = !locked;
        if (locked)
            ShowLock();
        else if (licensed)
            ShowLicense();
        else
            OfferLicense();
        (LakeLocked.Shown, PermitExpiring.Shown, PurchasePermit.Shown) = (locked, licensed, !locked && !licensed);
        // Reads PurchasePermit.Shown, so it must follow the line above. The type test is the one
        // under which OfferLicense writes the term, so an old text is not shown for a licence
        // without a duration.
        term.Shown = PurchasePermit.Shown && lake.License is DurationItem;
    }

    public void Reinitialize() => Initialize(lake);

    void ShowLock()
    {
        unlockLevel.Value = $"LVL {lake.UnlockLevel}";
        // The button gets null when the unlock is not for sale; the level stays as the way in.
        UnlockButton.Show(BuyPlaceButton.IsForSale(UnlockItem, SaveGame) ? UnlockItem : null);
    }

    void ShowLicense()
    {
        expirationTimer.RelatedExpirable = SaveGame.Lakes.ActiveLicenseIDForLake(lake);
        // A new player has no licence yet.
        if (expirationTimer.RelatedExpirable != null)
            expirationTimer.ToDate = SaveGame.Lakes.ExpirationDateForLakeLicense(lake);
        // A lake can count as licensed without an active licence ID. The timer then keeps its
        // former date, and the row is hidden so that nobody sees it.
        expiration.Shown = expirationTimer.RelatedExpirable != null;
    }

    /// <summary>
    /// Hours are used below two days: 36 hours give "36 hours", 48 hours give "2 days". Fractions
    /// are rounded.
    /// </summary>
    static string TermOf(DurationItem license) =>
        license.Duration.TotalDays < 2 ? $"{license.Duration.TotalHours:0} hours" : $"{license.Duration.TotalDays:0} days";

    void OfferLicense()
    {
        BuyButton.Show(lake.License?.GetStoreItem());
        // Must be set before the term is written, which reads it: a week's licence with a free day
        // reads "7 days, or 24 hours free". The test for null is also what lets the click handler
        // use ShortLicense unchecked.
        WatchButton.Shown = SaveGame.Tutorials.HasSeenTutorial(Tutorial.ToFirstGame) && lake.ShortLicense != null;
        if (lake.License is DurationItem license)
            termLength.Value =
                TermOf(license) + (WatchButton.Shown && lake.ShortLicense is DurationItem free ? $", or {TermOf(free)} free" : "");
    }

    public void PurchaseLakeUnlockButtonClicked()
    {
        // After a quick second click the lake may be open already.
        if (SaveGame.Lakes.GetLakeStatus(lake) == LakeData.LocationStatus.Locked)
            UnlockItem?.Purchase(SaveGame, GlobeMapController.PurchaseSource).HandlePurchaseResult(SaveGame, Refresh, null, null);
    }

    /// <summary>
    /// Serves both the License and the Go Fish button. Nothing is bought in here; the owner's
    /// screen is asked to go to the lake's map.
    /// </summary>
    public void PurchaseLicenseButtonClicked() => owner.Owner?.GotoLakeMapForSoloPlay(lake);

    public void WatchLicensebuttonClicked()
    {
        if (!GlobeMapController.CanUseLicense(lake))
            return;
        // Taken before the video starts, because the panel may show another lake by the time it
        // ends. The reward is still the licence that was offered at the click.
        var (saveGame, license) = (SaveGame, lake.ShortLicense!);
        WatchButton.Interactable = false;
        new AppIncentivizedVideoLoader(
            "lakeLicense",
            (bool isWatched) =>
            {
                // Enabled again before the result is looked at, so a video broken off can be tried
                // once more.
                WatchButton.Interactable = true;
                if (!isWatched)
                    return;
                saveGame.Expirables.PurchaseInGame(license);
                Refresh();
            }
        ).LoadVideo();
    }

    void Refresh()
    {
        // Purchases and videos may finish after the panel is gone. The globe's icons are brought
        // up to date even then, provided the owner's screen still exists.
        if (this.Exists())
            Reinitialize();
        owner.Owner.OrNull()?.SetupLakeIcons();
    }
}
