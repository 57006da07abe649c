/*
 * Adds to the globe the tip sheet button with its countdown and sale banner, the live well button,
 * and the floating buttons for the day's prize. The constructor builds them through
 * `MakeCornerButtons` and `MakeDailySpinButtons`; `OnStart` later fills in their state, and has to
 * pick the prize button before anything reads `dailySpinIdx`. The two press handlers share
 * `showingTipSheet` and `showingLiveWell`, so that while one view is open neither can be opened
 * again.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Util;

namespace Halvik;

/// <summary>What the globe offers beside lakes: the tip sheet, the live well and the day's prize.</summary>
public sealed partial class GlobeMapController
{
    readonly CountdownTimer tipSheetTimer = new();
    readonly Pill tipSheetTime = new("", height: 36) { At = Place.On(.5f, 1, 0, 8), Shown = false };
    readonly SaleBanner tipSheetSaleBanner = new(22) { At = Place.On(.7f, 1) };
    /// <summary>
    /// Assigned in `MakeCornerButtons`, which the constructor calls, so it must not be touched
    /// before that.
    /// </summary>
    RoundButton tipSheetButton = null!;
    int dailySpinIdx;
    bool showingTipSheet,
        showingLiveWell;

    public PickOneInvokerButton[] DailySpinButtons { get; }

    Column MakeCornerButtons()
    {
        tipSheetButton = new RoundButton(Icons.Tip, Face.Blue, PressedTipSheet, TipSheet.PurchaseSource, radius: 52)
        {
            Name = TipSheet.PurchaseSource,
            Children = { tipSheetTime, tipSheetSaleBanner },
        };
        tipSheetTime.Text.Components.Add(tipSheetTimer);
        // When the countdown runs out, the button is worked out anew: the time disappears and the
        // sale banner can return.
        tipSheetTimer.OnCountdownFinished += SetupTipSheetButton;
        var liveWell = new RoundButton(Icons.LiveWell, Face.Blue, PressedLiveWell, "Live well", radius: 52) { Name = "Live well" };
        return new Column(80) { At = Place.TopLeft(48, 166), Children = { tipSheetButton, liveWell } };
    }

    void SetupTipSheetButton()
    {
        var isActive = SaveGame.Expirables.HasTipSheet(GameTime.Now);
        var item = VeveduZoz.Instance.Expirables.Get(HalvikExpirableItems.OneWeekTipSheetID)?.GetStoreItem();
        tipSheetTimer.RelatedExpirable = HalvikExpirableItems.OneWeekTipSheetID;
        if (isActive)
            tipSheetTimer.ToDate = SaveGame.Expirables.GetTipSheetExpirationDate();
        tipSheetTime.Shown = isActive;
        // A running tip sheet keeps the button visible even if the store item is missing or
        // locked. Without one, a missing item counts as not unlocked and hides the button.
        tipSheetButton.Shown = isActive || item?.GetUnlocked(SaveGame) == true;
        tipSheetSaleBanner.Initialize(isActive ? null : item);
    }

    /// <summary>
    /// Offers the tip sheet at a lower price and tells whether it did. A bundle that would charge without asking is not
    /// offered.
    /// </summary>
    bool ShowDiscountedTipSheet()
    {
        // An offer that is missing from the store fails the pattern too, so it ends here like a
        // hidden one.
        if (
            SaveGame.Expirables.HasTipSheet(GameTime.Now)
            || VeveduZoz.Instance.Store.Get("discountTipSheet") is not HalvikStoreItemBundle { ConfirmationText: not null } offer
            || offer.GetHidden(SaveGame)
        )
            return false;
        // The combined delegate runs in order: `FinishPurchaseTipSheet` refreshes the button
        // first, then `PressedTipSheet` opens the sheet.
        offer
            .Purchase(SaveGame, PurchaseSource)
            .HandlePurchaseResult(
                SaveGame,
                (Action)FinishPurchaseTipSheet + PressedTipSheet,
                null,
                () => SaveGame.GameData.Schedule.TipSheetDiscountAvailable = false
            );
        return true;
    }

    void FinishPurchaseTipSheet()
    {
        SaveGame.GameData.Schedule.TipSheetDiscountAvailable = true;
        SetupTipSheetButton();
    }

    public void PressedTipSheet()
    {
        if (showingLiveWell || showingTipSheet)
            return;
        showingTipSheet = true;
        TipSheet.ShowTipSheet(SaveGame, GameTime.Now, FinishPurchaseTipSheet, () => showingTipSheet = false, null);
    }

    public void PressedLiveWell()
    {
        if (showingLiveWell || showingTipSheet)
            return;
        showingLiveWell = true;
        Overlay.ActiveOverlay?.LoadOverlay(LiveWellController.Request(), _ => showingLiveWell = false);
    }

    /// <summary>Chooses which button for the day's prize is shown. It stays the same until new prizes are drawn.</summary>
    public int SetupDailySpinButton()
    {
        // The stored key seeds the generator, so an unchanged key gives the same index, from 0 to
        // 3 for the four buttons. A save without prize data gets an empty record first.
        dailySpinIdx = new Random((SaveGame.GameData.DailySpin ??= new()).GetRandomKey()).Next(DailySpinButtons.Length);
        for (var i = 0; i < DailySpinButtons.Length; i++)
            DailySpinButtons[i].Shown = i == dailySpinIdx;
        return dailySpinIdx;
    }

    /// <summary>The buttons for the day's prize: on the open sea, all within sight of the first lake.</summary>
    PickOneInvokerButton[] MakeDailySpinButtons() =>
        [
            new(this, "prizes/bottle", new(-50, 22), "yellowperch"),
            new(this, "prizes/crate", new(-124, 12), "northernpike"),
            new(this, "prizes/buoy", new(-38, 42), "brooktrout"),
            new(this, "prizes/paper-boat", new(-122, 14), "pumpkinseed"),
        ];

    public void OpenDailySpin()
    {
        // `LoadScene` queues this call for later, and by then the screen may be gone.
        if (this.Exists())
            DailySpinButtons[dailySpinIdx].OpenDialog();
    }

    /// <summary>
    /// Returns true when it opened the prize, which lets `OnStart` hold back the ratings prompt.
    /// </summary>
    bool PromptDailySpin()
    {
        if (!RemoteConfigQueries.AutoPromptLuckyStrikeOnMap(SaveGame))
            return false;
        OpenDailySpin();
        SaveGame.GameData.Schedule.LastAutoLuckyStrikePrompt = GameTime.Now;
        return true;
    }
}
