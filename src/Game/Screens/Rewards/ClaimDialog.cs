using System.Globalization;
using Vantor;
using Vantor.Engine;
using Vantor.Orvane.TeamPlay;
using Vantor.Saving;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik;

/// <summary>
/// The chest: rewards, kept fish and achievements, each on a tab with a badge. It closes for the scenes that open over its
/// owner, and opens again afterwards.
/// </summary>
public sealed partial class ClaimDialog : SaveGameDialog
{
    public const string Template = "ClaimDialog";
    public const string UnclaimedTransactionAddedNotification = "UnclaimedTransactionAdded";
    const int MostOnBadge = 99;

    public enum Section
    {
        Rewards,
        Tidehaul,
        Achievements,
    }

    static readonly string[] CoveringNotifications =
    [
        LevelUpController.LoadedNotification,
        ShopController.LoadedNotification,
        TidehaulController.LoadedNotification,
    ];

    static SceneObject? prototype;
    static ClaimDialog? latest;

    static ClaimDialog() => FreshStart.Add(static () => (prototype, latest) = (null, null));

    /// <summary>The open chest; null while it is closed.</summary>
    public static ClaimDialog? Current => latest is { IsDestroyed: false, Dismissed: false } ? latest : null;

    /// <summary>The controller that opened the chest; null when it is shown alone.</summary>
    public SceneController? Owner { get; private set; }
    public Section ShownSection { get; private set; }

    /// <summary>Opens the chest again in the way in which it was opened.</summary>
    public Action<SceneController> RedisplayAction { get; private set; } = Show;

    public bool ShowTournaments => Owner?.Outing == null;
    public bool OnlyShowChallenges => !SaveGame.Tutorials.HasSeenTutorial(Tutorial.ClaimDialog);

    static NotificationCenter Notifications => NotificationCenter.DefaultCenter;

    public static void Preload() => prototype ??= PrefabLoader.LoadObject<SceneObject>(Template);

    public static void Show(SceneController owner) => DoShow(owner, Show, null);

    public static void ShowAchievements(SceneController owner) =>
        DoShow(owner, ShowAchievements, Section.Achievements)?.AchievementsDisplayed();

    /// <summary>Shows the rewards alone, without the tabs.</summary>
    public static void ShowRewards(SceneController owner) => DoShow(owner, ShowRewards, Section.Rewards)?.tabs.Shown = false;

    public static void ShowTidehaul(SceneController owner) => ShowTidehaul(owner, null);

    /// <summary>Shows the slots for kept fish. `toPlace` goes into the first free one.</summary>
    public static void ShowTidehaul(SceneController owner, FishEntry? toPlace) =>
        DoShow(owner, ShowTidehaul, Section.Tidehaul)?.Tidehaul.SetFishToPlace(toPlace);

    static ClaimDialog? DoShow(SceneController owner, Action<SceneController> redisplay, Section? section)
    {
        Preload();
        if (prototype == null || MessageQueueManager.Instance.DialogRoot is not { } root)
            return null;
        var dialog = latest = Current ?? prototype.Clone(root).Require<ClaimDialog>();
        dialog.Initialize(owner, owner.SaveGame);
        dialog.RedisplayAction = redisplay;
        dialog.Select(section ?? (dialog.OnlyShowChallenges ? Section.Rewards : Section.Tidehaul));
        EngineLog.Write(LogLevel.Info, $"Showing with {dialog.TabOf(dialog.ShownSection).Name}");
        AnalyticsEvents.TutorialStarted(AnalyticsEvents.Tutorial.Shop);
        owner.SaveGame.Tutorials.Step(TutorialStep.ClaimDialogDisplayed);
        return dialog;
    }

    /// <summary>The number on the main menu's button.</summary>
    public static string TotalAwardableCount(SaveGame saveGame) => AlertNumber(RewardChest.CountWaiting(saveGame));

    public static int AwardCount(SaveGame saveGame, bool includeTournaments) =>
        RewardChest.Rewards(saveGame, includeTournaments).Count(static reward => reward.IsWaiting);

    public static int TidehaulCount(SaveGame saveGame) => RewardChest.CountWaiting(saveGame, RewardKind.Fish);

    public static int AchievementCount(SaveGame saveGame) => RewardChest.CountWaiting(saveGame, RewardKind.Achievement);

    public static string AlertNumber(int value) =>
        value < 1 ? ""
        : value > MostOnBadge ? $"{MostOnBadge}+"
        : value.ToString(CultureInfo.CurrentCulture);

    /// <summary>What a fish of that size pays, whatever its species.</summary>
    public static AwardData AwardForFish(SavableFishEntry fish, SaveGame saveGame) =>
        (AwardID.TidehaulMedium + (Enum.IsDefined(fish.Level) ? (int)fish.Level : 0)).GetAwardData(saveGame);

    public void Initialize(SceneController? owner, SaveGame saveGame)
    {
        (Owner, SaveGame) = (owner, saveGame);
        Tidehaul.Redeemer.SaveGame = saveGame;
        owner?.EnableHUD();
        owner?.UpdateGuide();
        CanCloseWithEscape = !OnlyShowChallenges;
        InitializeRewards();
        InitializeAchievements();
    }

    protected override void OnStart()
    {
        base.OnStart();
        // The bottom bar is hidden, as its buttons lead out of the scene, and the ticker would run across the card.
        Overlay.ActiveOverlay.OrNull()?.BottomBar.Shown = false;
        Notifications.AddObserver(AwardClaimed, GenericClaimDialogRow.ClaimedNotification);
        Notifications.AddObserver(RewardsChanged, UnclaimedTransactionAddedNotification);
        // What has ended shows only once the time is known.
        Notifications.AddObserver(RewardsChanged, TimeUtil.ServerTimeReceivedNotification);
        Notifications.AddObserver(RewardsChanged, ScheduleManager.DayBeganNotification);
        Notifications.AddObserver(RewardsChanged, Tournament.EndedNotification);
        Notifications.AddObserver(FishClaimCountChanged, FishRedeemer.StartRedeemNotification, Tidehaul.Redeemer);
        Notifications.AddObserver(FishClaimCountChanged, FishRedeemer.EndRedeemNotification, Tidehaul.Redeemer);
        foreach (var name in CoveringNotifications)
            Notifications.AddObserver(MakeWay, name);
        GameServices.Authenticated += HandleSignedIn;
        GameServices.UserSignedOut += HandleUserSignedOut;
        AchievementsManager.AchievementsReloaded += AchievementsReloaded;
    }

    /// <summary>Closes the chest when its scene has gone, which the layer of the dialogs outlives.</summary>
    protected override void OnUpdate()
    {
        if (Owner is { IsDestroyed: true })
            Object.Destroy();
    }

    protected override void OnDestroy()
    {
        // Cleared, or it would keep the scene in which it was shown in memory, which may be a whole lake.
        if (latest == this)
            latest = null;
        GameServices.Authenticated -= HandleSignedIn;
        GameServices.UserSignedOut -= HandleUserSignedOut;
        AchievementsManager.AchievementsReloaded -= AchievementsReloaded;
        if (Current == null && Overlay.ActiveOverlay.OrNull() is { } overlay)
        {
            Owner.OrNull()?.UpdateGuide();
            overlay.BottomBar.Shown = true;
            if (Owner is { IsDestroyed: false, NeedsHUD: false } && overlay.Owner == Owner)
                overlay.HUD.Shown = false;
        }
        base.OnDestroy();
    }

    void HandleSignedIn(object? sender, EventArgs e) => InitializeAchievements();

    void HandleUserSignedOut(object? sender, EventArgs e) => Object.Destroy();

    void RewardsChanged(Notification note) => InitializeRewards();

    public void InitializeRewards()
    {
        UpdateBadges();
        var rewards = RewardChest
            .Rewards(SaveGame, ShowTournaments)
            .Where(reward => !OnlyShowChallenges || reward.Kind == RewardKind.Challenge)
            .ToList();
        Fill(RewardView, rewards, MakeRow);
        ShowIfEmpty();
    }

    GenericClaimDialogRow MakeRow(PendingReward reward) =>
        reward switch
        {
            DoublePayoutOffer offer => new DoublePayoutRow(offer, WatchDoublePayoutVideo),
            TournamentReward tournament => new ClaimDialogTournamentRow(this).Setup(tournament),
            TransactionReward code => new ClaimDialogPromoCodeRow().Setup(SaveGame, code.Transaction, code.ForWithdrawal),
            _ => new ClaimDialogRow(reward),
        };

    /// <summary>Shows the achievements anew, a moment later, when the save game has dropped its old records of them.</summary>
    void AchievementsReloaded()
    {
        if (loadingAchievementsSpinner.Shown)
            Invoke(InitializeAchievements, .1f);
    }

    public void InitializeAchievements()
    {
        var isSignedIn = GameServices.IsLoggedIn();
        List<TieredAchievement> ladders = isSignedIn
            ? [.. SaveGame.Achievements.GetTieredAchievements().OrderByDescending(static ladder => ladder.ClaimableIndex)]
            : [];
        Fill(achievementView, ladders, static ladder => new TieredAchievementRow(ladder));
        (signedOut.Shown, loadingAchievementsSpinner.Shown) = (!isSignedIn, isSignedIn && ladders.Count == 0);
        logInForAchievementsLabel.Value = GameServices.GetGameServicesLoginPrompt("view achievements and claim rewards");
        nativeAchievementsButton.Shown = isSignedIn;
    }

    /// <summary>Fills a list, whose rows are made as they come into view.</summary>
    static void Fill<T>(LazyScrollViewContentGenerator list, List<T> entries, Func<T, GenericClaimDialogRow> makeRow)
    {
        list.Clear();
        list.Initialize(new ListBasedContentProvider<SceneObject>(entries.Select(entry => (Func<SceneObject>)(() => makeRow(entry)))));
    }

    public void UpdateBadges()
    {
        var counts = (AwardCount(SaveGame, ShowTournaments), TidehaulCount(SaveGame), AchievementCount(SaveGame));
        (AwardCountLabel.Value, TidehaulCountLabel.Value, AchievementCountLabel.Value) = (
            AlertNumber(counts.Item1),
            AlertNumber(counts.Item2),
            AlertNumber(counts.Item3)
        );
        chest.IsFilled = counts != (0, 0, 0);
    }

    void AwardClaimed(Notification note)
    {
        UpdateBadges();
        chest.Hop();
        if (note.Sender is GenericClaimDialogRow and not TieredAchievementRow)
            FillGap();
        CurrencyFlights.WhenLanded(ShowNewLevel);
    }

    /// <summary>Shows the level-up screen. When that cannot open now, it does with the next claim, or when the chest has closed.</summary>
    void ShowNewLevel()
    {
        if (Current == this && !OnlyShowChallenges && CanClose && Tidehaul.Redeemer.ActiveRedemptionControllers.Count == 0)
            LevelUpController.DisplayIfNecessary(SaveGame);
    }

    /// <summary>Closes the gap of a row that was removed.</summary>
    public void FillGap()
    {
        if (!RewardView.AddContent())
            Invoke(ShowIfEmpty, .7f);
    }

    /// <summary>Says so when no reward is in sight. The row of a tournament may yet appear, and an offer is no reward.</summary>
    public void ShowIfEmpty() =>
        noRewards.Shown = RewardView
            .Object.GetAllBelow<GenericClaimDialogRow>()
            .All(static row => row is DoublePayoutRow || row.Hiding || !row.Shown);

    void FishClaimCountChanged(Notification note)
    {
        var isIdle = Tidehaul.Redeemer.ActiveRedemptionControllers.Count == 0;
        CloseButton.Interactable = RewardsToggle.Interactable = TidehaulToggle.Interactable = AchievementsToggle.Interactable = isIdle;
        CanCloseWithEscape = isIdle && !OnlyShowChallenges;
    }

    /// <summary>
    /// Closes the chest for a scene that opens over it, and opens it again afterwards: after a new level as it was opened,
    /// after the shop and a fish's own screen at the slots.
    /// </summary>
    void MakeWay(Notification note)
    {
        if (Dismissed)
            return;
        var (redisplay, toPlace) = (RedisplayAction, Tidehaul.ToPlace);
        if (note.Name != LevelUpController.LoadedNotification && Tidehaul.HasBeenShown)
            redisplay = owner => ShowTidehaul(owner, toPlace);
        Overlay.ActiveOverlay?.AddOnDismissOverlayCallback(below =>
        {
            if (below != null)
                redisplay(below);
        });
        DialogFinished = true;
        if (note.Name == ShopController.LoadedNotification)
            Yes();
        else
            Dismiss();
    }

    public override void Yes()
    {
        base.Yes();
        AnalyticsEvents.TutorialEventCompleted(AnalyticsEvents.Tutorial.Shop, "Rewards Closed");
        SaveGame.Tutorials.Step(TutorialStep.ClaimDialogDismissed);
    }

    void AchievementsDisplayed() => SaveGame.Tutorials.Step(TutorialStep.AchievementsDisplayed);

    public void WatchDoublePayoutVideo() => new AppIncentivizedVideoLoader("doublePayouts", DoublePayouts, SaveGame).LoadVideo();

    void DoublePayouts()
    {
        SaveGame.Schedule.ActivateDoublePayouts();
        SaveGame.SaveNow();
        if (IsDestroyed)
            return;
        InitializeRewards();
        InitializeAchievements();
    }

    public void GoToTournament(ClaimDialogTournamentRow row)
    {
        Yes();
        if (Owner.Exists())
            Overlay.LeaveFor(GlobeMapController.Request(tournamentToShow: row.Tournament, showTournamentAsPoster: true), SaveGame);
    }

    public void ViewTournamentResults(ClaimDialogTournamentRow row)
    {
        if (row.Tournament is { } tournament)
            TournamentStandingsDialog.Show(tournament, forGameOver: false, null);
    }
}
