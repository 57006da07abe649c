/*
 * Shows one slot of the chest as the save game has it. Initialize reads the slot's status and
 * fish, fills in the matching look, shows one of the three state widgets and then calls Changed.
 * The concrete cell supplies those widgets and the displayer when it is created. Buying, and the
 * question whether a redemption is under way, go to the FishRedeemer found above the cell, so a
 * cell must be placed below one before it is initialized.
 */
using System.Globalization;
using Vantor.Config;
using Vantor.Config.File;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Ui;

namespace Halvik;

/// <summary>
/// A place for a kept fish in one of three looks: full, empty or locked. `SlotCard` and `SlotTile` lay it out large and small.
/// </summary>
public abstract class ClaimDialogTidehaulCell : Widget
{
    public const string UnlocksAtLevelFormat = "UNLOCKS AT LEVEL {0}";

    /// <summary>
    /// Indices count from 0 and names from 1, so index 0 is "Slot 1". The handler looks up Redeemer
    /// only when pressed, as the cell has no place in the tree yet while it is constructed.
    /// </summary>
    protected ClaimDialogTidehaulCell(int index, float buttonHeight)
    {
        (CellIndex, Name) = (index, $"Slot {index + 1}");
        PurchaseButton = new PriceButton("", Face.Green, () => Redeemer.PurchaseSlot(this), buttonHeight)
        {
            Name = $"Buy slot {index + 1}",
        };
    }

    public int CellIndex { get; }
    /// <summary>
    /// As of the last Initialize; a change in the save game shows only after another call.
    /// </summary>
    public TidehaulManager.SlotStatus Status { get; private set; }
    public FishCaughtData.FishCaughtEntry? DisplayedFish { get; private set; }
    public Colour BorderColor { get; private set; }

    /// <summary>Called whenever the cell has been set up anew.</summary>
    public Action? Changed { get; set; }

    public Picture FishIcon { get; } = new();
    public Picture LockIcon { get; } = new(Icons.Lock);
    public PriceButton PurchaseButton { get; }
    public TidehaulRewardDisplayer Displayer { get; protected init; } = null!;

    /// <summary>
    /// A subclass must set these three and Displayer, as Initialize uses them unchecked. The
    /// nullable widgets further down may be left out.
    /// </summary>
    protected Widget ActiveState { get; init; } = null!;
    protected Widget EmptyState { get; init; } = null!;
    protected Widget LockedState { get; init; } = null!;
    protected Text? FishName { get; init; }
    protected Text? UnlockLevel { get; init; }
    protected Sticker? SizeTitle { get; init; }

    protected FishRedeemer Redeemer => Object.GetAbove<FishRedeemer>()!;

    public static Colour ColorOf(FishSize.Level size) =>
        size switch
        {
            FishSize.Level.Large => Palette.Green,
            FishSize.Level.Monster => Palette.Orange,
            FishSize.Level.Legendary => Palette.PearlInk,
            _ => Palette.Teal,
        };

    public void Initialize(SaveGame saveGame)
    {
        Status = saveGame.Tidehaul.GetSlotStatus(CellIndex);
        DisplayedFish = saveGame.Tidehaul.GetFishInSlot(CellIndex);
        if (DisplayedFish is { } fish)
            SetupActiveFish(saveGame, fish);
        else if (Status == TidehaulManager.SlotStatus.Locked)
            SetupLockedState(saveGame);
        ActiveState.Shown = Status == TidehaulManager.SlotStatus.Full;
        EmptyState.Shown = Status == TidehaulManager.SlotStatus.Available;
        LockedState.Shown = Status == TidehaulManager.SlotStatus.Locked;
        // The icon stays hidden while the slot's fish is being redeemed, even if the cell is set
        // up again in the meantime.
        FishIcon.Shown = !Redeemer.IsRedeeming(CellIndex);
        // Comes last, so that the listener sees a finished cell. The page's listener may
        // initialize a cell again from here.
        Changed?.Invoke();
    }

    void SetupActiveFish(SaveGame saveGame, FishCaughtData.FishCaughtEntry fish)
    {
        var species = fish.Fish.ToFishEntry().ReferenceFish;
        BorderColor = ColorOf(fish.Fish.Level);
        SizeTitle?.Tint = BorderColor;
        SizeTitle?.Text.Value = fish.Fish.Level.ToString();
        FishName?.Value = species?.Name ?? TidehaulController.UnknownSpecies;
        if (species != null)
            species.LoadIcon(FishIcon.Await(Icons.Fish));
        else
            FishIcon.Sprite = Icons.FishMissing;
        Displayer.Initialize(saveGame, fish);
    }

    void SetupLockedState(SaveGame saveGame)
    {
        // Three cases follow. With no ware, the button shows without a price and cannot be
        // pressed. With a ware that is still locked, the level text replaces the button. Otherwise
        // the slot is for sale, once the chest's tutorial has been seen.
        var ware = TidehaulManager.GetInventoryItemForSlot(CellIndex)?.GetStoreItemIncludingUnavailable(saveGame) as StoreItem;
        var isTooEarly = ware?.GetUnlocked(saveGame) == false;
        LockIcon.Shown = true;
        PurchaseButton.Shown = !isTooEarly;
        PurchaseButton.Price.Shown = ware != null;
        PurchaseButton.Interactable = ware != null && saveGame.Tutorials.HasSeenTutorial(Tutorial.ClaimDialog);
        UnlockLevel?.Shown = isTooEarly;
        if (ware == null)
            return;
        PurchaseButton.Price.Show(ware);
        var level = VeveduZoz.Instance.GetIntValue(ware.UnlockedVariable, null, 0);
        UnlockLevel?.Value = string.Format(CultureInfo.CurrentCulture, UnlocksAtLevelFormat, level);
    }

    /// <summary>Animates a fish that has just been put into the slot.</summary>
    public void AnimateFishIntoPlace(float delay = .5f)
    {
        // Set to zero at once, so that the fish does not show during the delay; it then grows past
        // its size to 1.25 and settles at 1.
        FishIcon.Scale = 0;
        this.AddAction(delay + Tween.Scale(FishIcon.Transform, .25f, [0, 1.25f, 1]));
    }
}
