using System.Collections;
using Vantor.Config;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Orvane;
using Vantor.Ui;

namespace Halvik;

/// <summary>
/// What lies over the scenes: the HUD, the ways back and to the shop, and whole scenes of its own that open on top of the
/// current one. Each scene that wants it adds one, with what it shows there. The first stays for good and does the work;
/// the others only tell it who leads the screen now.
/// </summary>
public sealed class Overlay : Component
{
    /// <summary>The order of the overlay's canvas: in front of all scenes, behind the dialogs.</summary>
    const int Order = 500;

    /// <summary>The state of the overlay before an overlay scene was opened, which is restored when that closes.</summary>
    public sealed class OverlayState(SceneController? owner, bool hadHud, bool hadBack, bool hadShop)
    {
        public SceneController? Owner => owner;
        public bool HadHud => hadHud;
        public bool HadBack => hadBack;
        public bool HadTicker { get; init; }
        public MainTickerMessageSource? TickerMessages { get; init; }
        public bool HadShop => hadShop;
        public bool IsUnderShop { get; init; }
        public Action<SceneController?>? OnRestore { get; set; }
    }

    readonly Stack<OverlayState> pushedStates = [];
    readonly Queue<Func<IEnumerator?>> changes = [];
    Canvas? canvas;

    static Overlay() => FreshStart.Add(static () => ActiveOverlay = null);

    /// <summary>The overlay; null before the first scene that uses it.</summary>
    public static Overlay? ActiveOverlay { get; private set; }

    /// <summary>The controller of the frontmost scene.</summary>
    public required SceneController? Owner { get; set; }
    public bool HasHud { get; init; } = true;
    public bool HasTicker { get; init; }
    public bool HasBack { get; init; }
    public bool HasShop { get; init; }

    public HUDController HUD { get; private set; } = null!;
    public BottomBar BottomBar { get; private set; } = null!;

    /// <summary>The controller of the full screen, however many overlay scenes cover it.</summary>
    public SceneController? Leader =>
        pushedStates.Select(static state => state.Owner).Prepend(Owner).LastOrDefault(static owner => owner.Exists());

    /// <summary>The outing of the fishing scene; null on land.</summary>
    public Game? CurrentGame => Leader?.Outing;

    /// <summary>The shop, while it is open.</summary>
    public ShopController? ActiveShop { get; private set; }

    /// <summary>Whether the shop is open; also true while it loads.</summary>
    public bool HasShopOpen => ActiveShop.Exists() || pushedStates.Any(static state => state.IsUnderShop);

    protected override void OnStart()
    {
        if (!ActiveOverlay.Exists())
        {
            ActiveOverlay = this;
            Object.KeepAcrossScenes();
            EffectStage.Require();
            AdvertisingEvents.Instance.AppAction += AppActionRaised;
            AdvertisingEvents.Instance.PurchaseAction += HandlePurchaseAction;
            AdvertisingEvents.Instance.SupportAction += HandleSupportAction;
            canvas = new Canvas("Bars", Order) { Children = { (BottomBar = new BottomBar(this)), (HUD = new HUDController(this)) } };
            Object.Add(canvas.Object);
        }
        ActiveOverlay!.NewScene(this);
        if (ActiveOverlay != this)
            Object.Destroy();
    }

    protected override void OnDestroy()
    {
        AdvertisingEvents.Instance.AppAction -= AppActionRaised;
        AdvertisingEvents.Instance.PurchaseAction -= HandlePurchaseAction;
        AdvertisingEvents.Instance.SupportAction -= HandleSupportAction;
    }

    void AppActionRaised(object? sender, AdvertisingEvents.AdvertisingAppEventArgs e)
    {
        AnalyticsEvents.InboxActionUsed(e.ActionType, e.ActionInfo);
        HandleAppAction(e.ActionType, e.ActionInfo, e);
    }

    /// <summary>Runs an app action. `e` is null when the game itself does. The actions are listed in `AppActions`.</summary>
    public void HandleAppAction(string? actionType, string? actionInfo, AdvertisingEvents.AdvertisingAppEventArgs? e)
    {
        if (AppActions.Run(actionType, new(this, Owner.OrNull(), actionInfo ?? "", e?.SourceObject?.ToString() ?? "AppAction")))
            e?.Handled = true;
    }

    /// <summary>Buys an item for an app action, in the same way as the shop does.</summary>
    void HandlePurchaseAction(object? sender, AdvertisingEvents.AdvertisingPurchaseEventArgs e)
    {
        if (Owner.OrNull()?.SaveGame is not { } saveGame || VeveduZoz.Instance.Store.FirstOrDefault(Sells) is not { } item)
            return;
        e.Handled = true;
        item.Purchase(saveGame, e.SourceObject?.ToString() ?? "AppAction").HandlePurchaseResult(saveGame, Thank, null, null);

        void Thank()
        {
            if (item is HalvikStoreItemBundle { Contents: var goods } bundle)
                MessageQueueManager.Instance.GameMessages.QueueAlert(
                    $"You've received {goods.GetDisplayString(includeNothing: true)}!",
                    bundle.Name
                );
        }

        bool Sells(IStoreItem offered) => offered.Product?.ProductID == e.ProductId;
    }

    void HandleSupportAction(object? sender, AdvertisingEvents.AdvertisingActionEventArgs e)
    {
        HalvikInbox.LoadSupportRequest(null);
        e.Handled = true;
    }

    void NewScene(Overlay from)
    {
        Owner = from.Owner;
        // A full screen takes the place of all overlay scenes.
        if (Owner is not OverlaySceneController)
            pushedStates.Clear();
        BottomBar.Setup(from.HasTicker, from.HasBack, from.HasShop);
        BottomBar.Ticker.NewScene(Owner);
        HUD.NewScene(from.HasHud);
        // The threshold grows with the screen's resolution, or a click would more easily become a drag on a fine one.
        PointerRouter.DragThreshold = Math.Max(PointerRouter.DragThreshold, (int)(Window.Dpi / 96 * 10));
    }

    /// <summary>Hides the overlay in scenes that do not use it.</summary>
    protected override void OnLateUpdate() => canvas?.Shown = Owner.Exists();

    /// <summary>
    /// The way out of whatever the player is doing, for all who stand beside it. The scene's own controller goes by itself.
    /// </summary>
    public static void Leave(Action leave)
    {
        if (ActiveOverlay.OrNull()?.Leader is { } leader)
            leader.AskToLeave(leave);
        else
            leave();
    }

    public static void LeaveFor(SceneRequest request, SaveGame? saveGame) =>
        Leave(() => SceneLoadHelper.LoadWithBusyIndicator(request, saveGame));

    public void PressedBack() => Owner?.EscapePressed();

    public void PressedShop()
    {
        if (Owner.Exists() && Owner.CanOpenShop)
            DisplayShop("ShopButton", null);
    }

    /// <summary>Opens the shop. The item is what the player wants to buy; null for the page that they always begin with.</summary>
    public void DisplayShop(string source, IStoreItem? item) => OpenShop(source, item, null);

    /// <summary>Opens the shop where silver and pearls are sold.</summary>
    public void DisplayFundsShop(string source)
    {
        if (!Owner.Exists() || Owner.SaveGame.Tutorials.HasSeenTutorial(Tutorial.ToFirstGame))
            OpenShop(source, null, ShopController.DefaultShowFunds);
    }

    public void DisplayOfferwall(string source) => OpenShop(source, null, ShopController.DefaultShowOffers);

    void OpenShop(string source, IStoreItem? item, string? defaultPage) =>
        Change(() =>
        {
            if (!ActiveShop.Exists())
                return Open(
                    ShopController.Request(CurrentGame, source, item, defaultPage) with
                    {
                        OnLoaded = shop => ActiveShop = (ShopController)shop,
                    },
                    null
                );
            ActiveShop.Show(item, defaultPage);
            return null;
        });

    /// <summary>
    /// Opens a scene on top of the current one. `onDismiss` gets the controller that leads the screen again when it has closed.
    /// </summary>
    public void LoadOverlay(SceneRequest request, Action<SceneController?>? onDismiss = null) => Change(() => Open(request, onDismiss));

    /// <summary>Closes the frontmost overlay scene; a full screen stays.</summary>
    public void DismissOverlay()
    {
        if (Owner is not OverlaySceneController { IsLeaving: false } top || !top.Exists())
            return;
        top.IsLeaving = true;
        Change(() => Close(top));
    }

    /// <summary>Adds a callback for when the frontmost overlay scene closes.</summary>
    public void AddOnDismissOverlayCallback(Action<SceneController?> onDismiss)
    {
        if (pushedStates.TryPeek(out var top))
            top.OnRestore += onDismiss;
    }

    /// <summary>Opens or closes overlay scenes one after another; further requests wait for their turn.</summary>
    void Change(Func<IEnumerator?> change)
    {
        changes.Enqueue(change);
        if (changes.Count == 1)
            StartRoutine(MakeChanges());
    }

    IEnumerator MakeChanges()
    {
        try
        {
            while (changes.TryPeek(out var change))
            {
                yield return change();
                changes.Dequeue();
            }
        }
        finally
        {
            changes.Clear();
        }
    }

    IEnumerator Open(SceneRequest request, Action<SceneController?>? onDismiss)
    {
        var below = Owner.OrNull();
        pushedStates.Push(
            new(below, HUD.Shown, BottomBar.HasBack, BottomBar.HasShop)
            {
                OnRestore = onDismiss,
                IsUnderShop = request.SceneName == ShopController.SceneName,
                HadTicker = BottomBar.HasTicker,
                TickerMessages = BottomBar.Ticker.Messages,
            }
        );
        Action<SceneController> hideBelow = _ => below?.SetSceneContentVisible(false);
        var loading = SceneLoadHelper.LoadAdditive(request with { OnLoaded = hideBelow + request.OnLoaded }, below?.SaveGame);
        yield return loading;
        if (loading.Error != null)
            Restore();
    }

    IEnumerator Close(OverlaySceneController top)
    {
        yield return Wait.EndOfFrame;
        if (top.Exists())
        {
            var scene = top.Object.Scene!;
            if (Scenes.Next != null)
            {
                // It stays until that screen takes its place, so that the one below is not seen between them.
                scene.Add(SceneLoadSpinner.Build());
                yield break;
            }
            Scenes.Unload(scene.Name);
            // For the same reason, what is to open next does so in the moment in which this one goes.
            while (changes.Count == 1 && Scenes.IsLoaded(scene.Name))
                yield return null;
        }
        Restore();
    }

    void Restore()
    {
        if (!pushedStates.TryPop(out var state))
            return;
        Owner = state.Owner.OrNull();
        if (Owner != null)
            MusicManager.CurrentSituation = Owner.MusicSituation;
        HUD.Shown = state.HadHud;
        HUD.FreeGiftBanner.NewScene();
        BottomBar.Setup(state.HadTicker, state.HadBack, state.HadShop);
        BottomBar.Ticker.Messages = state.TickerMessages;
        state.OnRestore?.Invoke(Owner);
        Owner?.SetSceneContentVisible(true);
    }
}
