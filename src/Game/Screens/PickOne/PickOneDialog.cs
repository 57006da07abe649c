using System.Numerics;
using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Saving;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik;

/// <summary>
/// The day's prize: nine cards face down, of which the player turns one. The others are shown for a moment, and a video or a
/// pearl buys another pick from those that are left.
/// </summary>
public sealed partial class PickOneDialog : StaticDialog
{
    public const string Template = "PickOneDialog";
    public const string RetryAdPointName = "dailySpinner";
    public const int RetryCost = 1;
    const string GameName = "Daily prize",
        Source = "dailySpin";
    const int Columns = 3,
        ShuffleHops = 6;

    /// <summary>Seconds for which the other cards are shown, and other times.</summary>
    const float RevealTime = 2,
        PauseAfterReveal = 1,
        GatherTime = .25f,
        RestInPile = .5f,
        ShortestHop = .15f,
        LongestHop = .25f,
        DealTime = .3f,
        DealInterval = .06f;

    /// <summary>The cards that were not picked yet.</summary>
    readonly List<PickOneDialogOption> cards = [];

    /// <summary>Whether another screen opens now, which the countdown would cover.</summary>
    bool leadsOn;

    /// <summary>The key of the day on which the dialog was opened.</summary>
    public static int RandomKey { get; private set; }

    /// <summary>The save game; null where the dialog is only shown.</summary>
    public SaveGame? SaveGame { get; private set; }
    public DailySpinData DailySpin { get; private set; } = null!;

    /// <summary>The species on the backs of the cards.</summary>
    public string? FishID { get; private set; }

    public override bool CanClose => CanCloseWithEscape && base.CanClose;

    static MessageQueue Messages => MessageQueueManager.Instance.GameMessages;

    /// <summary>Opens the dialog. When all picks of the day are used it only tells when the next day begins.</summary>
    public static void Show(SaveGame saveGame, string? fishID)
    {
        if (!saveGame.Schedule.UpdateDailySpinAvailable())
        {
            DisplayNextAvailable(saveGame);
            return;
        }
        PrefabLoader.Load(
            Template,
            template =>
            {
                if (template == null || MessageQueueManager.Instance.DialogRoot is not { } root)
                    return;
                // An app action can ask for the dialog while it is open.
                if (root.GetAllBelow<PickOneDialog>().Any(static open => !open.Dismissed))
                    return;
                var made = template.Clone();
                made.Require<PickOneDialog>().Initialize(saveGame, fishID);
                root.Add(made);
            }
        );
    }

    /// <summary>Tells when the next day begins; nothing before the day's first pick.</summary>
    public static void DisplayNextAvailable(SaveGame saveGame)
    {
        var next = saveGame.Schedule.NextDailySpinAvailable;
        if (GameTime.Now >= next)
            return;
        var picksLeft = (saveGame.GameData.DailySpin ??= new()).TriesRemaining() switch
        {
            < 1 => "",
            1 => "You have 1 more daily prize catch!\n\n",
            var more => $"You have {more} more daily prize catches!\n\n",
        };
        var alert = new DialogMessage("", GameName, "OK");
        alert.OnCreate += made =>
        {
            if (made is not Dialog { MessageBox: { } text })
                return;
            text.Shown = true;
            made.Object.Add(
                new CountdownTimer
                {
                    Timer = text,
                    Format = $"{picksLeft}The next All New daily prize available in\n{{0}}:{{1:D2}}:{{2:D2}}",
                    ToDate = next,
                }
            );
        };
        Messages.QueueMessage(alert);
    }

    public void Initialize(SaveGame saveGame, string? fishID)
    {
        Object.Add(new GoesWithTheSave());
        (SaveGame, DailySpin, FishID) = (saveGame, saveGame.GameData.DailySpin ??= new(), fishID);
        RandomKey = DailySpin.GetRandomKey();
        // Saved at once, so that nobody gets other cards by ending the program.
        SaveGame.SaveNow();
    }

    protected override void OnStart()
    {
        base.OnStart();
        DailySpin ??= new();
        if (SaveGame != null)
            InvokeRepeating(CheckDay, 1, 1);
        Deal();
        if (cards.Count == DailySpinData.NumberOfOptions || DailySpin.HasRetry)
            DoneShuffling();
        else
            UpdateAfterChosen();
    }

    protected override void AnimateOutAndDestroy()
    {
        base.AnimateOutAndDestroy();
        if (SaveGame != null && !leadsOn)
            DisplayNextAvailable(SaveGame);
    }

    /// <summary>Begins a new day when one is due, but not while a card is turning, which still belongs to the old one.</summary>
    void CheckDay()
    {
        if (!CanCloseWithEscape || Dismissed)
            return;
        SaveGame!.Schedule.UpdateDailySpinAvailable();
        if (DailySpin.GetRandomKey() != RandomKey)
            Dismiss();
    }

    public IReadOnlyList<PickOneDialogOption> AllOptions() => cards;

    /// <summary>The position of a cell; cell 0 is at the bottom left.</summary>
    public static Vector2 PosInGrid(int cell, Vector2 pos0, Vector2 offset) => pos0 + new Vector2(cell % Columns, cell / Columns) * offset;

    Vector2 PosInGrid(int cell) => PosInGrid(cell, FishContainer.CellSize / 2, FishContainer.CellSize + FishContainer.Gap);

    Vector2 Center => PosInGrid(DailySpinData.NumberOfOptions / 2);

    void Deal()
    {
        var (luck, indices, table) = (DailySpin.GetDailyLuck(), DailySpin.GetAvailableIndices(), new PickOnePrizes(SaveGame));
        var prizes = indices
            .Zip(luck)
            .Select(drawn => (table.GetAward(drawn.Second, PickOnePrizes.SizeOf(drawn.First)), drawn.First))
            .ToShuffledList();
        var species = VeveduZoz.Instance.Fish.Get(FishID) ?? VeveduZoz.Instance.Fish.ToList().RandomElement();
        foreach (var spare in cards[indices.Length..])
            Discard(spare);
        foreach (var (i, card) in cards.Index())
        {
            (card.Fish, card.Box.Position) = (species, Center);
            (card.Payout, card.Index) = prizes[i];
            card.AddAction(GatherTime + i * DealInterval + card.Box.MoveTo(DealTime, PosInGrid(indices[i])).EaseOut());
        }
    }

    void Discard(PickOneDialogOption card)
    {
        cards.Remove(card);
        card.Object.Destroy();
    }

    void SetCardsEnabled(bool enabled) => cards.ForEach(card => card.SetEnabled(enabled));

    void AllowClosing(bool allowed) => CanCloseWithEscape = closeButton.Shown = allowed;

    public void PickedOne(PickOneDialogOption option)
    {
        SetCardsEnabled(false);
        AllowClosing(false);
        ShowBelowCards(null);
        option.Object.SiblingIndex = FishContainer.Object.Children.Count - 1;
        option.GetActionRunner().RemoveAllActions();
        option.AddAction(option.Box.MoveTo(PickOneDialogOption.LiftTime, Center).EaseOut());
        option.Chosen(() => Award(option));
    }

    /// <summary>Pays the prize of a card. The pick counts even when the purse has no room for it.</summary>
    void Award(PickOneDialogOption card)
    {
        DailySpin.ChoseEntry(card.Index);
        var isRefused = false;
        if (SaveGame != null)
        {
            SaveGame.Schedule.DailySpinActivated();
            AnalyticsEvents.PickedLuckyStrike(DailySpin.TryCount);
            isRefused =
                !card.Payout.ApplyAwards(SaveGame, Source) && card.Payout.GetBasicCurrency() != null && SaveGame.Currency.Basic.MaxedOut;
            SaveGame.SaveNow();
        }
        AllowClosing(true);
        if (isRefused)
        {
            StandardDialog.ShowCurrencyMaxedOut(CurrencyType.Basic);
            Messages.QueueMessage(new InvisibleActionMessage(), _ => GoOnWithout(card));
            return;
        }
        Messages.QueueAlert(
            $"You won: {card.Payout.GetDisplayString(includeNothing: true)}",
            "",
            _ =>
            {
                if (this.Exists() && SaveGame is { } save && LevelUpController.DisplayIfNecessary(save, below => LeveledUp(save, below)))
                    MakeWay();
                GoOnWithout(card);
            }
        );
    }

    /// <summary>Tells when the next day begins, after the level-up screen for which the dialog has closed.</summary>
    static void LeveledUp(SaveGame save, SceneController? below)
    {
        if (below != null)
            DisplayNextAvailable(save);
    }

    void MakeWay()
    {
        leadsOn = DialogFinished = true;
        Dismiss();
    }

    /// <summary>Goes to the shop, where a full jar finds room again, and then back to the cards.</summary>
    void SpendSilver()
    {
        if (!CanClose || Overlay.ActiveOverlay.OrNull() is not { } overlay)
            return;
        MakeWay();
        overlay.DisplayShop(Source, null);
        overlay.AddOnDismissOverlayCallback(static below => (below as GlobeMapController)?.OpenDailySpin());
    }

    void GoOnWithout(PickOneDialogOption picked)
    {
        if (!this.Exists() || Dismissed)
            return;
        Discard(picked);
        UpdateAfterChosen();
    }

    void UpdateAfterChosen()
    {
        if (DailySpin.TryCount >= DailySpinData.MaxTryCount)
        {
            RevealMissedPrizes();
            ShowBelowCards(NoRetryOptions);
            return;
        }
        ShowBelowCards(revealHint);
        this.AddAction(RevealMissedPrizes);
        this.AddWait(RevealTime);
        this.AddAction(() => cards.ForEach(static card => card.HideMissedPrize()));
        this.AddWait(PauseAfterReveal);
        this.AddAction(EnableRetry);
    }

    void RevealMissedPrizes() => cards.ForEach(static card => card.RevealMissedPrize());

    void EnableRetry()
    {
        if (DailySpin.HasRetry)
        {
            Reshuffle();
            return;
        }
        foreach (var label in RetryCountLabels)
            label.Value = $"{DailySpin.TryCount} out of {DailySpinData.MaxTryCount - 1}";
        ShowBelowCards(RetryWithVideoOptions);
    }

    public void WatchVideo()
    {
        ShowBelowCards(null);
        new AppIncentivizedVideoLoader(RetryAdPointName, VideoEnded).LoadVideo();
    }

    void VideoEnded(IncentivizedAdResult result)
    {
        if (!this.Exists())
            return;
        if (result == IncentivizedAdResult.Completed)
            DoRetry();
        else if (result == IncentivizedAdResult.ContentUnavailable)
            Messages.QueueAlert(
                $"Sorry, no videos could be found to play. {IncentivizedVideoLoader.PauseText}".TrimEnd(),
                "Content Unavailable",
                _ => ShowBelowCards(RetryWithPaymentOptions)
            );
        else
            ShowBelowCards(RetryWithVideoOptions);
    }

    public void PurchaseRetry()
    {
        if (SaveGame == null || SaveGame.Currency.Premium.Spend(RetryCost, Source))
        {
            DoRetry();
            return;
        }
        Dismiss();
        new HalvikPurchaseResultInsufficientCurrency(
            CurrencyType.Premium,
            RetryCost - SaveGame.Currency.Premium.Balance,
            Source
        ).HandlePurchaseResult(SaveGame, null, null, null);
    }

    void DoRetry()
    {
        DailySpin.PurchasedRetry();
        SaveGame?.SaveNow();
        Reshuffle();
    }

    /// <summary>Mixes the cards. The prizes are drawn anew, so that following a card with the eyes is of no use.</summary>
    void Reshuffle()
    {
        ShowBelowCards(null);
        var order = Enumerable.Range(0, DailySpinData.NumberOfOptions).ToShuffledList();
        var longest = 0f;
        foreach (var (k, card) in cards.Index())
        {
            card.SwapPrizeWith(cards[GlobalRandom.Range(k, cards.Count)]);
            card.AddAction(card.Box.MoveTo(GatherTime, Center).EaseOut());
            card.AddWait(RestInPile);
            var total = GatherTime + RestInPile;
            for (var hop = 0; hop <= ShuffleHops; hop++)
            {
                var cell = hop < ShuffleHops ? GlobalRandom.Range(0, DailySpinData.NumberOfOptions) : order[k];
                var seconds = GlobalRandom.Range(ShortestHop, LongestHop);
                card.AddAction(card.Box.MoveTo(seconds, PosInGrid(cell)).EaseInEaseOut());
                total += seconds;
            }
            longest = Math.Max(longest, total);
        }
        this.AddWait(longest);
        this.AddAction(DoneShuffling);
    }

    void DoneShuffling()
    {
        SetCardsEnabled(true);
        ShowBelowCards(pickHint);
    }
}
