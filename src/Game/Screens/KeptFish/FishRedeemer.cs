/*
 * Takes a slot's fish from the press of a button to its award, and handles the sale of locked
 * slots. RedeemFish checks the slot and, for an early fish, asks first; DoRedeemFish then lists
 * the redemption as running and plays the effect, and FinalizeFishRedemption pays it out. Enabled
 * redeemers share a static list, so that a change to a slot reaches the cells of other screens
 * too. SaveGame must be set before any of this is used.
 */
using Vantor.Config;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Saving;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik;

/// <summary>
/// Redeems the fish of the slot cells below it, each with a little celebration, and sells the locked ones.
/// A redemption that is under way is finished at once when the game pauses, ends or reloads, or the screen goes.
/// </summary>
public sealed class FishRedeemer : Component
{
    public const string StartRedeemNotification = "FishRedeemerStartRedeem";
    public const string EndRedeemNotification = "FishRedeemerEndRedeem";
    const string PurchaseLocation = "RedeemFish";

    /// <summary>The priority of a pause, so that a redemption is finished before the game is saved.</summary>
    const int LeavingPriority = -1;

    static readonly List<FishRedeemer> ActiveRedeemers = [];

    /// <summary>
    /// Being in this list means that a redemption has still to be paid out; FinalizeFishRedemption
    /// takes it out before paying.
    /// </summary>
    readonly List<FishRedemption> running = [];
    /// <summary>
    /// Cells whose purchase has no result yet, in the order they were pressed.
    /// </summary>
    readonly List<ClaimDialogTidehaulCell> cellsToUnlock = [];
    /// <summary>
    /// The open question about an early fish, or null. While it is set, RedeemFish asks no other.
    /// </summary>
    PrefabDialogMessage? question;

    static FishRedeemer() => FreshStart.Add(ActiveRedeemers.Clear);

    public SaveGame SaveGame { get; set; } = null!;

    /// <summary>The object that shakes when a legendary fish is redeemed.</summary>
    public SceneObject? Table { get; set; }

    public IReadOnlyList<FishRedemption> ActiveRedemptionControllers => running;

    IEnumerable<ClaimDialogTidehaulCell> Cells => Object.GetAllBelow<ClaimDialogTidehaulCell>();

    public bool IsRedeeming(int slot) => running.Exists(redemption => redemption.Slot == slot);

    protected override void OnEnable()
    {
        ActiveRedeemers.Add(this);
        Zereze.Instance.RunOnPause(FinishAll, LeavingPriority);
        Zereze.Instance.RunOnShutdown(FinishAll, LeavingPriority);
        NotificationCenter.DefaultCenter.AddObserver(SaveWillReload, AbstractSaveManager.DataWillReloadNotification);
    }

    protected override void OnDisable()
    {
        // Leaves the list first, so that the redemptions finished below refresh only the cells of
        // other redeemers, not those of the screen that is going.
        ActiveRedeemers.Remove(this);
        Zereze.Instance.RemoveRunOnPause(FinishAll, LeavingPriority);
        Zereze.Instance.RemoveRunOnShutdown(FinishAll, LeavingPriority);
        NotificationCenter.DefaultCenter.RemoveObserver(this);
        // Decide has no case for Dismissed, so taking the question away neither redeems the fish
        // nor gives it up.
        if (question != null)
            MessageQueueManager.Instance.GameMessages.Remove(question, DialogResult.Dismissed);
        FinishAll();
    }

    void SaveWillReload(Notification note) => FinishAll();

    void FinishAll()
    {
        // Each call removes its entry, so the loop ends. Without a widget to start from, a failed
        // payout also stays silent.
        while (running.Count > 0)
            FinalizeFishRedemption(running[0], null);
    }

    /// <summary>Redeems the fish of a slot. For one that is not ready yet the player is asked first.</summary>
    public void RedeemFish(int slotIndex)
    {
        // Stops for a slot that is already being redeemed, an empty slot, or an award the save
        // game cannot take; in the last case CheckAward tells the player why.
        if (
            IsRedeeming(slotIndex)
            || SaveGame.Tidehaul.GetFishInSlot(slotIndex) is not { } fish
            || !FishRedemption.CheckAward(SaveGame, fish)
        )
            return;
        // A share of 1 or more is ready and costs nothing; at .6, say, the player is asked to pay.
        if (TidehaulManager.GetCurrentRedemptionPercent(fish) >= 1)
            DoRedeemFish(slotIndex, fish, price: 0);
        else if (question == null)
            AskAboutEarlyRedemption(slotIndex, fish);
    }

    void AskAboutEarlyRedemption(int slotIndex, FishCaughtData.FishCaughtEntry fish)
    {
        question = FishRedemption.AskForPrice(SaveGame, fish, Decide, AskAgain);

        void Decide(DialogResult answer, int price)
        {
            // Cleared before anything else, as AskAgain may follow this answer and can only ask
            // while no question is set.
            question = null;
            if (!IsRunning)
                return;
            // A Yes without enough pearls arrives here as Dismissed and changes nothing;
            // AskForPrice then offers more pearls and calls AskAgain.
            switch (answer)
            {
                case DialogResult.Yes:
                    DoRedeemFish(slotIndex, fish, price);
                    break;
                case DialogResult.No:
                    SaveGame.Tidehaul.TossFish(fish);
                    InitializeCellAcrossRedeemers(slotIndex);
                    Post(GenericClaimDialogRow.ClaimedNotification);
                    break;
                case DialogResult.Cancel:
                    InitializeCellAcrossRedeemers(slotIndex);
                    break;
            }
        }

        void AskAgain()
        {
            // Starts over with all checks, since the fish may be ready or gone by now.
            if (IsRunning)
                RedeemFish(slotIndex);
        }
    }

    void DoRedeemFish(int slotIndex, FishCaughtData.FishCaughtEntry fish, int price)
    {
        var redemption = new FishRedemption(SaveGame, slotIndex, price);
        // Listed before the effect starts, so that a second press is refused and a pause in
        // mid-effect can still finish the redemption.
        running.Add(redemption);
        Post(StartRedeemNotification);
        if (CellFromCellIndex(slotIndex) is { } cell)
            RedemptionEffectsController.Play(
                fish.Fish.Level,
                cell.FishIcon,
                Table,
                () => FinalizeFishRedemption(redemption, cell.FishIcon)
            );
        else
            FinalizeFishRedemption(redemption, null);
    }

    void FinalizeFishRedemption(FishRedemption redemption, Widget? from)
    {
        // Lets each redemption pay only once: when FinishAll was quicker, the effect's own
        // callback finds nothing to remove and stops here.
        if (!running.Remove(redemption))
            return;
        Post(EndRedeemNotification);
        var isPaid = redemption.Finish(from);
        // Comes after the removal, so that IsRedeeming is false and the cell shows its icon again.
        InitializeCellAcrossRedeemers(redemption.Slot);
        if (isPaid)
            Post(GenericClaimDialogRow.ClaimedNotification);
        else if (from != null && SaveGame.Tidehaul.GetFishInSlot(redemption.Slot) is { } fish)
            FishRedemption.CheckAward(SaveGame, fish);
    }

    void Post(string name) => NotificationCenter.DefaultCenter.PostNotification(name, this);

    void InitializeCellAcrossRedeemers(int cellIndex)
    {
        // Walks a copy, so that the loop survives a redeemer being enabled or disabled while cells
        // are set up.
        foreach (var redeemer in ActiveRedeemers.ToArray())
            redeemer.CellFromCellIndex(cellIndex)?.Initialize(SaveGame);
    }

    ClaimDialogTidehaulCell? CellFromCellIndex(int cellIndex)
    {
        // A missing cell is logged and returned as null; DoRedeemFish then pays without an effect,
        // and a refresh skips that redeemer.
        var cell = Cells.FirstOrDefault(cell => cell.CellIndex == cellIndex);
        if (cell == null)
            EngineLog.Write(LogLevel.Assertion, $"Tide haul cell not found. cellIndex: {cellIndex}, number of cells: {Cells.Count()}");
        return cell;
    }

    public void PurchaseSlot(ClaimDialogTidehaulCell cell)
    {
        // Stops when the slot has no item, the player owns it already, or the store does not offer
        // it.
        if (
            TidehaulManager.GetInventoryItemForSlot(cell.CellIndex) is not { } item
            || SaveGame.Inventory.OwnAny(item.ID)
            || item.GetStoreItem(SaveGame) is not { } ware
        )
            return;
        // Queued before the purchase begins, since its callbacks find the cell only through this
        // list.
        cellsToUnlock.Add(cell);
        cell.PurchaseButton.Interactable = false;
        ware.Purchase(SaveGame, PurchaseLocation, 1, null, false)
            .HandlePurchaseResult(SaveGame, UnlockNextQueuedCell, ClearCellUnlockList, null);
    }

    void UnlockNextQueuedCell()
    {
        // The callback does not name a cell, so the one that has waited longest is unlocked.
        if (cellsToUnlock is not [var cell, ..])
            return;
        cellsToUnlock.RemoveAt(0);
        // Saved before the effect, so that the purchase is kept even if the lock never finishes
        // bursting.
        SaveGame.SaveNow();
        if (cell.Exists())
            EffectLibrary.MakeSequence(EffectLibrary.LockBursts).Setup(cell.LockIcon, this, _ => ActuallyUnlockCell(cell.CellIndex), null);
    }

    /// <summary>Opens a slot; those after it may be for sale now.</summary>
    void ActuallyUnlockCell(int cellIndex)
    {
        // Opening slot 3 sets up 3 and all later cells here; on other screens only cell 3 is
        // refreshed.
        foreach (var cell in Cells.Where(cell => cell.CellIndex >= cellIndex).ToArray())
            cell.Initialize(SaveGame);
        foreach (var other in ActiveRedeemers.Where(redeemer => redeemer != this).ToArray())
            other.CellFromCellIndex(cellIndex)?.Initialize(SaveGame);
    }

    void ClearCellUnlockList()
    {
        // Makes the buttons that PurchaseSlot disabled usable again, for all cells in the queue.
        foreach (var cell in cellsToUnlock)
            cell.PurchaseButton.Interactable = true;
        cellsToUnlock.Clear();
    }
}
