/*
 * Runs the weekly report from opening to closing, including buying it and leaving for the shop.
 * Build assembles the template, ShowTipSheet clones it and hands over the inputs through
 * Initialize, and OnStart then picks the first page. Flip changes Page at once and starts the
 * animation, which calls LoadFlippedPage halfway to bring the visible pages in line with it. A
 * purchase, free or paid, ends in FinishPurchaseTipSheet, which turns from the offer to the first
 * lake. Closing destroys the object, so OnDestroy is where the observer is removed and onDismiss
 * called.
 */
using System.Globalization;
using Vantor.Config;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Saving;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik;

/// <summary>
/// The Halvik Report: a booklet with each lake's tip of the week and its recent catches. A player who doesn't have this week's
/// is offered it.
/// </summary>
public sealed class TipSheet : Component, ITakesEscape
{
    public const string Template = "Tip Sheet";
    public const string PurchaseSource = "Halvik Report";
    const string FlipPageLeft = "FlipPageLeft",
        FlipPageRight = "FlipPageRight";

    /// <summary>Seconds for which the pages cannot be turned again.</summary>
    const float InteractDelay = 1;
    /// <summary>
    /// Must stay below InteractDelay, so that a turn has ended before the next can begin; BeginTurn
    /// would otherwise replace the spare leaf in mid-turn.
    /// </summary>
    const float FlipSeconds = .9f;

    /// <summary>The number of the page with the offer, which lies before that of the first lake.</summary>
    const int OfferPage = -1;

    readonly Animator animator = new();
    readonly Booklet booklet = new();
    SaveGame saveGame = null!;
    DateTime now;
    Lake? lakeToShow;
    Lake[] lakes = [];
    Action? onPurchase,
        onDismiss;
    float interactDelay;
    bool isLeavingForShop;

    TipSheet()
    {
        BuyPage = new TipSheetBuyPage(BuyTipSheet);
        NormalPage = new TipSheetNormalPage(ViewLure);
        BackButton = new RoundButton(Icons.Back, Face.Cream, FlipLeft, radius: 46) { Name = "Previous page", At = Place.On(0, .5f, -84) };
        NextButton = new RoundButton(Icons.Next, Face.Cream, FlipRight, radius: 46) { Name = "Next page", At = Place.On(1, .5f, 84) };
    }

    public Text Date { get; } = new("", 34, Font.Bold);
    public TipSheetBuyPage BuyPage { get; }
    public TipSheetNormalPage NormalPage { get; }
    public Button BackButton { get; }
    public Button NextButton { get; }

    /// <summary>The index of the lake that is shown, or is being turned to.</summary>
    public int Page { get; private set; }

    static IExpirableItem? Item => VeveduZoz.Instance.Expirables.Get(HalvikExpirableItems.OneWeekTipSheetID);

    /// <summary>Opens the booklet. `onDismiss` is called when it has closed, for whatever reason.</summary>
    public static void ShowTipSheet(SaveGame saveGame, DateTime now, Action? onPurchase, Action? onDismiss, Lake? lakeToShow) =>
        PrefabLoader.Load(
            Template,
            template =>
            {
                // No booklet comes into being, so OnDestroy can't report the end; the caller is
                // told here instead.
                if (template == null)
                    onDismiss?.Invoke();
                template
                    ?.Clone(MessageQueueManager.Instance.DialogRoot!)
                    .Require<TipSheet>()
                    .Initialize(saveGame, now, onPurchase, lakeToShow, onDismiss);
            }
        );

    public static SceneObject Build()
    {
        var sheet = new TipSheet();
        var booklet = sheet.booklet;
        booklet.Left.Add([sheet.BuyPage.Cover, sheet.NormalPage.CatchesSide]);
        booklet.Right.Add([sheet.BuyPage, sheet.NormalPage]);
        var title = new Plank(PurchaseSource, 52)
        {
            At = Place.On(.5f, 1, 0, 52),
            Gap = 28,
            Children = { sheet.Date },
        };
        var close = new RoundButton(Icons.Cross, Face.Red, sheet.Dismiss, radius: 40) { Name = "Close", At = Place.On(1, 1, 14, 14) };
        booklet.Add([title, close, sheet.BackButton, sheet.NextButton]);

        var animator = sheet.animator;
        animator.State(
            "Open",
            new Clip(.3f) { { "", Change.Opacity, (0, 0), (.2f, 1) }, { nameof(Booklet), Change.Scale, (0, .8f), (.2f, 1.02f), (.3f, 1) } }
        );
        var turn = new Change(static (thing, share) => thing.Require<Booklet>().Turn(share));
        foreach (var trigger in (string[])[FlipPageLeft, FlipPageRight])
        {
            // Halfway, at .45 seconds, the eased curve reaches .5 and the new content is loaded.
            // The booklet and the method are given by name, hence nameof.
            animator.State(
                trigger,
                new Clip(FlipSeconds)
                {
                    { nameof(Booklet), turn, Curve.EaseInOut(0, 0, FlipSeconds, 1) },
                    { FlipSeconds / 2, nameof(LoadFlippedPage) },
                }
            );
            animator.Go(Animator.Anywhere, trigger, trigger);
        }
        return new Column
        {
            Name = Template,
            At = Place.Fill(),
            Components = { sheet, new Group(), animator },
            Children = { new Dimmer(), booklet },
        };
    }

    public void Initialize(SaveGame saveGame, DateTime now, Action? onPurchase = null, Lake? lakeToShow = null, Action? onDismiss = null)
    {
        this.saveGame = saveGame;
        this.now = now;
        this.onPurchase = onPurchase;
        this.lakeToShow = lakeToShow;
        this.onDismiss = onDismiss;
    }

    public static string DateLine(DateTime now) =>
        "For the Week of "
        + TimeUtil
            .GetLastDateOnDayOfWeek(now, WeeklyLakeBonusDatabase.FirstDayOfWeeklyBonus)
            .ToString("MMMM d, yyyy", CultureInfo.CurrentCulture);

    protected override void OnStart()
    {
        // The last one is the lake of the lessons.
        lakes = [.. VeveduZoz.Instance.Lakes.SkipLast(1)];
        (interactDelay, Date.Value) = (InteractDelay, DateLine(now));
        // A null or unknown lake gives -1 from IndexOf, which would mean the offer; Math.Max turns
        // it into the first lake.
        Page = saveGame.Expirables.HasTipSheet(now) ? Math.Max(0, Array.IndexOf(lakes, lakeToShow)) : OfferPage;
        ShowPage();
        // When the player comes back from the shop, the booklet is open at the same page.
        if (lakeToShow != null)
            animator.Play("Open", 1);

        Object.Add(new GoesWithTheSave());
        NotificationCenter.DefaultCenter.AddObserver(MakeWay, ShopController.LoadedNotification);
        StaticDialog.ActiveStaticDialog = Object;
    }

    protected override void OnUpdate() => interactDelay = Math.Max(0, interactDelay - Clock.DeltaTime);

    void MakeWay(Notification note) => Object.Destroy();

    /// <summary>
    /// Leaving for the shop ends here too, so onDismiss runs then and once more when the reopened
    /// booklet closes.
    /// </summary>
    protected override void OnDestroy()
    {
        NotificationCenter.DefaultCenter.RemoveObserver(this);
        StaticDialog.ActiveStaticDialog = null;
        onDismiss?.Invoke();
    }

    /// <summary>
    /// Fills the leaves for the current Page, which must be OfferPage or an index into `lakes`.
    /// Back is hidden on the first lake, so the offer isn't reached again once left.
    /// </summary>
    void ShowPage()
    {
        var isOffer = Page == OfferPage;
        BuyPage.Shown = BuyPage.Cover.Shown = isOffer;
        NormalPage.Shown = NormalPage.CatchesSide.Shown = !isOffer;
        (BackButton.Shown, NextButton.Shown) = (Page > 0, !isOffer && Page < lakes.Length - 1);
        if (isOffer)
        {
            // FreeTipSheetEarned is set once the free copy has been taken, so the offer is free
            // while it is false.
            BuyPage.Offer(Item?.GetStoreItem(), isFree: !saveGame.GameData.Schedule.FreeTipSheetEarned);
            return;
        }
        NormalPage.Initialize(lakes[Page], now);
        NormalPage.CatchesSide.LoadRecentCatches(lakes[Page]);
    }

    public void BuyTipSheet()
    {
        // After a purchase Page has moved on from the offer, so a second press during the turn
        // buys nothing.
        if (Page != OfferPage || Item is not { } item)
            return;
        var schedule = saveGame.GameData.Schedule;
        if (schedule.FreeTipSheetEarned)
        {
            item.GetStoreItem()?.Purchase(saveGame, PurchaseSource).HandlePurchaseResult(saveGame, FinishPurchaseTipSheet, null, null);
            return;
        }
        // The flag is set before SaveNow, so that the item and the used-up free copy reach the
        // save together.
        schedule.FreeTipSheetEarned = true;
        saveGame.Expirables.PurchaseInGame(item);
        saveGame.SaveNow();
        FinishPurchaseTipSheet();
    }

    void FinishPurchaseTipSheet()
    {
        // Told first, since a purchase counts even if the booklet has gone.
        onPurchase?.Invoke();
        // The booklet may have closed for the shop meanwhile.
        if (!this.Exists())
            return;
        // The offer may have been open since last week.
        now = GameTime.Now;
        Date.Value = DateLine(now);
        BuyPage.Offer(null, isFree: false);
        // Flip returns early while the delay runs, and a purchase within a second of opening would
        // then leave the offer in view.
        interactDelay = 0;
        FlipRight();
    }

    public void FlipLeft() => Flip(-1);

    public void FlipRight() => Flip(1);

    void Flip(int step)
    {
        if (interactDelay > 0)
            return;
        interactDelay = InteractDelay;
        // ElementAtOrDefault gives null for an index below 0 or past the end, and then no page is
        // turned. From the offer, -1 + 1 gives 0, the first lake.
        if (lakes.ElementAtOrDefault(Page + step) is not { } lake)
            return;
        Page += step;
        // A passing page for the spare leaf: turning forwards uncovers the coming lake's right
        // side, backwards its catches on the left. The booklet's own pages keep the old lake until
        // the turn is halfway.
        var coming = new TipSheetNormalPage(null);
        coming.Initialize(lake, now);
        booklet.BeginTurn(forwards: step > 0, step > 0 ? coming : coming.CatchesSide);
        animator.SetTrigger(step > 0 ? FlipPageRight : FlipPageLeft);
    }

    /// <summary>Fills the pages anew while the turning one stands upright.</summary>
    public void LoadFlippedPage()
    {
        // PassUpright copies the sinking leaf with its old content, so it must run before ShowPage
        // overwrites that leaf.
        booklet.PassUpright();
        ShowPage();
    }

    /// <summary>The shop opens at the lure, chosen for that fish. Afterwards the booklet comes back at the same page.</summary>
    public void ViewLure(Lure lure, Fish? relevantFish)
    {
        if (Overlay.ActiveOverlay.OrNull() is not { } overlay || isLeavingForShop)
            return;
        isLeavingForShop = true;
        var (preferences, lake) = (saveGame.PreferencesData, lakes[Page]);
        var (chosenBefore, chosenNow) = (preferences.LastSelectedFish, relevantFish?.ID ?? "");
        preferences.LastSelectedFish = chosenNow;
        overlay.DisplayShop(PurchaseSource, lure.GetStoreItemIncludingUnavailable(saveGame));
        overlay.AddOnDismissOverlayCallback(_ =>
        {
            isLeavingForShop = false;
            // The booklet is still there when the shop could not be opened.
            if (!this.Exists())
                ShowTipSheet(saveGame, now, onPurchase, onDismiss, lake);
            // Restores the earlier choice only if the one made here still stands; a fish chosen in
            // the meantime is kept.
            if (preferences.LastSelectedFish == chosenNow)
                preferences.LastSelectedFish = chosenBefore;
        });
    }

    public void Dismiss() => Object.Destroy();

    bool ITakesEscape.TakeEscape()
    {
        // While a message queue is active the booklet stays open, yet true is returned either way,
        // so the key counts as taken.
        if (MessageQueueManager.Instance.ActiveQueue == null)
            Dismiss();
        return true;
    }
}
