/*
 * Lays out the slots of the chest and puts waiting fish into them. Its FishRedeemer is a component
 * of the page, where the cells find it by looking upwards. InitializeCells runs at the start and
 * on each change of level; during an outing it first tries to store ToPlace. Outside an outing, a
 * cell's Changed leads to PlaceLeftCatch, which stores the catch still in hand.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

/// <summary>The chest's page with the six slots.</summary>
public sealed class ClaimDialogTidehaulPage : Grid
{
    public const string FishRedeemOverlayDismissedNotification = "FishRedeemOverlayDismissed";

    readonly ClaimDialog owner;
    /// <summary>
    /// Ordered by slot, so that an index into the list is also the slot's number.
    /// </summary>
    readonly List<SlotCard> cells = [];

    public ClaimDialogTidehaulPage(ClaimDialog owner)
        : base(3, 22)
    {
        this.owner = owner;
        CellSize = new(400, 346);
        for (var slot = 0; slot < FishCaughtData.MaxRecentFishCount; slot++)
            cells.Add(
                new SlotCard(slot, GotoFishRedeemScreen) { Changed = PlaceLeftCatch, Displayer = { BecameReady = owner.UpdateBadges } }
            );
        Components.Add(Redeemer);
        Children.Add(cells);
    }

    public FishRedeemer Redeemer { get; } = new();

    /// <summary>A fish that waits for a free slot.</summary>
    public FishEntry? ToPlace { get; private set; }

    public bool HasBeenShown { get; private set; }

    /// <summary>
    /// Only remembers the fish; the next InitializeCells tries to store it.
    /// </summary>
    public void SetFishToPlace(FishEntry? toPlace) => ToPlace = toPlace;

    protected override void OnStart()
    {
        HasBeenShown = true;
        InitializeCells();
        NotificationCenter.DefaultCenter.AddObserver(LevelChanged, PrestorManager.LevelChangedNotification);
    }

    protected override void OnDestroy() => NotificationCenter.DefaultCenter.RemoveObserver(this);

    void LevelChanged(Notification note) => InitializeCells();

    /// <summary>Puts a catch that the player left the water with into a slot as soon as one is free.</summary>
    void PlaceLeftCatch()
    {
        var saveGame = owner.SaveGame;
        // Goes on only with an owner that has no outing, a catch in hand and a free slot; a
        // negative number means that none is free.
        if (
            owner.Owner is not { Outing: null }
            || saveGame.GameData.Fish.InHand == null
            || saveGame.Tidehaul.FirstSlotAvailable is not (>= 0 and var slot)
        )
            return;
        // The slot was read before this call, which fills it. The catch is stored and saved before
        // the cell is set up, because Initialize raises Changed and so enters this method again.
        saveGame.Tidehaul.PutCatchOnIce();
        saveGame.SaveNow();
        cells[slot].Initialize(saveGame);
        cells[slot].AnimateFishIntoPlace();
    }

    public void InitializeCells()
    {
        var (saveGame, placed) = (owner.SaveGame, -1);
        // Needs a running outing, while PlaceLeftCatch needs none, so the two never compete for a
        // slot. If storing fails, ToPlace is kept for the next call.
        if (ToPlace != null && owner.Owner is { IsDestroyed: false, Outing: { } outing })
        {
            placed = saveGame.Tidehaul.FirstSlotAvailable;
            if (saveGame.Tidehaul.SaveFishForLaterRedemption(ToPlace, outing, placed))
                ToPlace = null;
        }
        foreach (var cell in cells)
            cell.Initialize(saveGame);
        // Without a fish to place, the number is still -1 and no cell matches.
        cells.Find(cell => cell.CellIndex == placed)?.AnimateFishIntoPlace();
    }

    /// <summary>Opens the fish's own screen, for which the chest closes.</summary>
    public void GotoFishRedeemScreen(ClaimDialogTidehaulCell cell)
    {
        // An empty cell opens nothing, and neither does any cell while a redemption is running.
        if (cell.DisplayedFish is { } fish && Redeemer.ActiveRedemptionControllers.Count == 0)
            Overlay
                .ActiveOverlay.OrNull()
                ?.LoadOverlay(
                    TidehaulController.Request(fish),
                    _ => NotificationCenter.DefaultCenter.PostNotification(FishRedeemOverlayDismissedNotification, this)
                );
    }
}
