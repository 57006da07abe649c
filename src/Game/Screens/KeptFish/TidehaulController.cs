/*
 * Runs the screen of a single kept fish, from its countdown to its redemption. `LoadScene` takes
 * the entry, which must happen before `OnCreate` shows it and connects the displayer's events. The
 * view's buttons call back into this class, and both ways to collect end in `RedeemFish`. A
 * successful claim sets `DontDismiss`, which blocks further claims and closing. Once the coins
 * have landed and the fish has burst, `Leave` lifts the block and closes the screen.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Saving;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik;

/// <summary>One kept fish on a screen of its own: its story, what patience will bring, and the ways to redeem it.</summary>
public sealed class TidehaulController : OverlaySceneController
{
    public const string SceneName = "RedeemFish";
    public const string LoadedNotification = "TidehaulSceneLoaded";
    public const string FishCaughtEntryKey = "fish";
    public const string RedeemFishBonusAdPoint = "redeemFishBonus";
    public const string FinishRedeemFishWaitAdPoint = "finishRedeemFishWait";
    public const string UnknownSpecies = "Untitled Fish";

    readonly Canvas canvas = new(SceneName);
    readonly TidehaulView view;
    /// <summary>
    /// Must be the very object held in the save's recent catches, since `RedeemFish` finds the slot
    /// by reference. A copy would not be found.
    /// </summary>
    FishCaughtData.FishCaughtEntry entry = null!;
    TimeSpan finishTimeThreshold;
    /// <summary>
    /// The two animations end in either order, so each sets its own flag and the later one closes
    /// the screen.
    /// </summary>
    bool haveCoinsLanded,
        hasFishBurst;

    TidehaulController() => canvas.Add(view = new TidehaulView(this));

    /// <summary>Whether the screen must stay, as from a claim until it closes by itself.</summary>
    public bool DontDismiss { get; private set; }

    public override string NotificationName => LoadedNotification;
    public override bool CanOpenPlayerCard => false;
    public override bool CanOpenShop => !DontDismiss && base.CanOpenShop;

    public static ObjectDictionary Settings(FishCaughtData.FishCaughtEntry entry) => new() { [FishCaughtEntryKey] = entry };

    public static SceneRequest Request(FishCaughtData.FishCaughtEntry entry) => new(SceneName, LoadedNotification, Settings(entry));

    public static void Build(Scene scene)
    {
        var controller = new TidehaulController();
        scene.Add(controller.canvas);
        scene.Add(new SceneObject("Controller", controller));
        scene.Add(new SceneObject("Overlay", new Overlay { Owner = controller, HasBack = true }));
    }

    public override void LoadScene(SaveGame? saveGame, ObjectDictionary? userInfo)
    {
        base.LoadScene(saveGame, userInfo);
        // If the dictionary or the key is missing, or the value has another type, the entry stays
        // as it was.
        entry = userInfo?.GetValueOrDefault(FishCaughtEntryKey) as FishCaughtData.FishCaughtEntry ?? entry;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // When the scene is opened on its own, it shows a sample fish.
        entry ??= SampleRewards.MakeSave().Tidehaul.GetFishInSlot(1)!;
        finishTimeThreshold = TimeSpan.FromMinutes(VeveduZoz.Instance.GetValue("Tidehaul.FinishTimeThreshold", null, 10));
        view.Show(entry);
        view.Displayer.BecameReady = DisplayBonusButton;
        // Each tick passes the time left, so the button appears by itself once the wait falls
        // below the threshold.
        view.Displayer.Timer.OnTimeElapsed += CheckForFinishButton;
        ShowProgress();
    }

    /// <summary>
    /// Runs at the opening and again after a wait was cut short. `IsWaiting` is valid only after
    /// `Initialize`. The buttons are set here directly, because no tick may have come yet and
    /// `BecameReady` is called only when a countdown runs out.
    /// </summary>
    void ShowProgress()
    {
        view.Displayer.Initialize(SaveGame, entry);
        if (view.Displayer.IsWaiting)
            CheckForFinishButton(TidehaulManager.GetRedemptionTime(entry) - GameTime.Now);
        else
            DisplayBonusButton();
    }

    /// <summary>
    /// The limit itself does not count: with a threshold of 10 minutes, 10 minutes left hides the
    /// button and 9 shows it.
    /// </summary>
    void CheckForFinishButton(TimeSpan remaining) => view.FinishWaitingButton.Shown = remaining < finishTimeThreshold;

    void DisplayBonusButton()
    {
        // The factor multiplies the whole payout, so only the part above 1 is the bonus. 1.25 puts
        // .25 into the label, and 1 or less hides the button.
        var factor = VeveduZoz.Instance.GetValue("Tidehaul.PayoutBonus", new EvaluatorVariables { ["bonus"] = 1 }, 0);
        view.BonusCollectionButton.Shown = factor > 1;
        view.BonusLabel.Value = $"Collect\n+{Units.Percent(factor - 1)} Bonus";
    }

    /// <summary>Redeems the fish. Before it is ready this costs as much as in the chest.</summary>
    public void RedeemFishNow()
    {
        if (DontDismiss || !CheckAward())
            return;
        // A ready fish costs nothing, so the question is skipped.
        if (TidehaulManager.GetCurrentRedemptionPercent(entry) >= 1)
        {
            RedeemFish(includeBonus: false);
            return;
        }
        view.HideFish();
        // The last argument starts the whole method again, so a fish that became ready meanwhile
        // is redeemed without a price.
        FishRedemption.AskForPrice(SaveGame, entry, Decide, () => this.OrNull()?.RedeemFishNow());

        // Yes redeems at the quoted price, No tosses the fish and closes the screen, and any other
        // answer only brings the fish back. The screen may be gone by the time the answer comes.
        void Decide(DialogResult answer, int price)
        {
            if (!this.Exists())
                return;
            view.ShowFish();
            if (answer == DialogResult.Yes)
            {
                RedeemFish(includeBonus: false, price);
            }
            else if (answer == DialogResult.No)
            {
                SaveGame.Tidehaul.TossFish(entry);
                EscapePressed();
            }
        }
    }

    public void RedeemFishNowWithBonus()
    {
        // The award is checked before the video, so nobody watches one for an award that cannot be
        // taken. `RedeemFish` checks again afterwards.
        if (!DontDismiss && CheckAward())
            AfterVideo(RedeemFishBonusAdPoint, () => RedeemFish(includeBonus: true));
    }

    public void FinishWaiting()
    {
        if (DontDismiss)
            return;
        AfterVideo(
            FinishRedeemFishWaitAdPoint,
            () =>
            {
                // Saved at once, so the shortened wait survives if the game ends here.
                // `ShowProgress` then reads the entry anew.
                TidehaulManager.FinishWaitingForFish(entry);
                SaveGame.SaveNow();
                ShowProgress();
            }
        );
    }

    /// <summary>
    /// Hides the fish during the video and shows it again whatever the outcome. `watched` runs only
    /// if the video was seen and the screen still exists.
    /// </summary>
    void AfterVideo(string adPoint, Action watched)
    {
        view.HideFish();
        new AppIncentivizedVideoLoader(adPoint, Answered, SaveGame).LoadVideo();

        void Answered(bool isWatched)
        {
            if (!this.Exists())
                return;
            view.ShowFish();
            if (isWatched)
                watched();
        }
    }

    /// <summary>Checks whether the award can be taken. While the reason against it is shown, the fish is hidden.</summary>
    bool CheckAward()
    {
        if (FishRedemption.CheckAward(SaveGame, entry))
            return true;
        view.HideFish();
        // The invisible message takes its place in the queue, and its callback brings the fish
        // back.
        MessageQueueManager.Instance.GameMessages.QueueMessage(new InvisibleActionMessage(), _ => view.OrNull()?.ShowFish());
        return false;
    }

    void RedeemFish(bool includeBonus, int price = 0)
    {
        var slot = Array.FindIndex(SaveGame.GameData.Fish.RecentCatches, kept => ReferenceEquals(kept, entry));
        // The order matters: `Finish` carries out the redemption, so it comes last, after both
        // checks have passed. If it returns false, the screen stays open and usable.
        if (
            DontDismiss
            || !CheckAward()
            || !new FishRedemption(SaveGame, slot, price, includeBonus).Finish(view.FishContainer, CoinsLanded)
        )
            return;
        DontDismiss = true;
        view.AnimateRedeem(entry.Fish.Level, FinishedAnimatingRedeem);
    }

    void CoinsLanded()
    {
        haveCoinsLanded = true;
        LeaveWhenAllIsSeen();
    }

    void FinishedAnimatingRedeem()
    {
        hasFishBurst = true;
        LeaveWhenAllIsSeen();
    }

    /// <summary>
    /// Called by both animations. The first call finds the other flag unset and does nothing.
    /// </summary>
    void LeaveWhenAllIsSeen()
    {
        if (haveCoinsLanded && hasFishBurst && this.Exists())
            Invoke(Leave, .1f);
    }

    void Leave()
    {
        // Must be cleared first, or `EscapePressed` would ignore the call.
        DontDismiss = false;
        EscapePressed();
    }

    public override void SetSceneContentVisible(bool visible) => canvas.Shown = visible;

    public override void EscapePressed()
    {
        if (!DontDismiss)
            base.EscapePressed();
    }
}
