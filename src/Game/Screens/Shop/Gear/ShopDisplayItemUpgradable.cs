/*
 * Shows a family of rods or reels as one entry: the step on offer above, the player's own gear and
 * progress below. Initialize takes a GearLadder and fills in all parts from it. Use and
 * PurchaseFinished then act on that ladder and the visit's tackle box. A rod's entry also reads
 * its reel's entry, so the reel must be initialized first.
 */
using Vantor.Config.File;
using Vantor.Engine.Interface;
using Vantor.Saving;

namespace Halvik;

/// <summary>The entry of a family of rods or reels: the next step with what it adds, and below it the step that the player has.</summary>
public abstract class ShopDisplayItemUpgradable : ShopDisplayItem
{
    const float Inner = 724,
        PictureWidth = 224,
        TextWidth = Inner - PictureWidth - 20,
        BuyWidth = 270,
        ButtonHeight = 68;

    readonly Inset pictureCell;
    readonly Sticker nextSticker = new("Next", Face.Blue, 28) { At = Place.TopLeft(8, 8) };
    readonly Note description = new("", 26)
    {
        Size = new(TextWidth, 64),
        Align = TextAlign.Left,
        ShrinkToFit = true,
    };
    readonly Column facts = new(8);
    readonly Text owned = new("", 26, Font.Bold)
    {
        Align = TextAlign.Left,
        Wrap = false,
        ShrinkToFit = true,
    };
    readonly Meter progressBar = new(0, Face.Gold, 20) { Width = float.NaN };
    readonly UseButton useButton;
    readonly Note remark = new("", 28) { Width = BuyWidth };

    protected ShopDisplayItemUpgradable()
        : base(22, 42, ButtonHeight)
    {
        Padding = 0;
        Width = Inner;
        Title.Width = TextWidth;
        Title.Align = TextAlign.Left;
        BuyButton.Width = BuyWidth;
        Image.Size = new(204);
        useButton = new UseButton(Use, ButtonHeight) { Width = 160 };
        pictureCell = new Inset(0)
        {
            Size = new(PictureWidth, 244),
            Padding = 6,
            Children = { Image, nextSticker, Banner },
        };
        Children.Add(
            new Row(20)
            {
                pictureCell,
                new Column(6) { Title, description, facts },
            }
        );
        Children.Add(
            new Row(16)
            {
                Width = Inner,
                Height = ButtonHeight + 6,
                Children =
                {
                    new Column(4)
                    {
                        Grow = 1,
                        Align = Align.Stretch,
                        Children = { owned, progressBar },
                    },
                    useButton,
                    BuyButton,
                    remark,
                },
            }
        );
    }

    /// <summary>
    /// Null until Initialize has run; CurrentItem and PurchaseFinished read it without a check.
    /// </summary>
    public GearLadder Ladder { get; private set; } = null!;

    /// <summary>The highest step that the player has, or null.</summary>
    public InventoryItem? CurrentItem => GearLadder.GearOf(Ladder.Best);

    /// <summary>Fills in the entry. `includedIn` is the rod that brings the next step along, if one does.</summary>
    public void Initialize(ShopVisit visit, GearLadder ladder, HalvikStoreItemBundle? includedIn = null)
    {
        Ladder = ladder;
        // Needs a ladder with at least one open step. If Next is null all open steps are owned, so
        // Best can't be null.
        var shown = ladder.Next ?? ladder.Best!;
        // The base class comes first, because the banner and button states that it sets are
        // narrowed or replaced further down.
        Initialize(visit, shown);
        var (gear, current) = (GearLadder.GearOf(shown), CurrentItem);
        pictureCell.Colour = shown.Family == TackleBox.Saltwater ? ShopPageRods.SaltwaterColor : Palette.PictureCell;
        // The sticker gives way to the banner, which shares the picture cell, and is left out when
        // the player has no gear of this family yet.
        nextSticker.Shown = ladder.Next != null && current != null && !shown.ShowBanner;
        description.Value = GearFacts.GetDescriptionWithCorrectUnit(gear?.Description ?? shown.Description);
        // Facts are matched by position, which works because both pieces are of the same type.
        // Gifts can put Best above Next: with steps 1 and 3 owned, step 2 is compared with step 3
        // and its weaker qualities show no gain.
        var before = GearFacts.Of(current);
        facts.Fill(
            GearFacts.Of(gear),
            static () => new GearFactRow(TextWidth),
            (row, fact, at) => row.Show(fact, at < before.Length ? before[at] : null)
        );
        owned.Value = current == null ? "Not in your tackle box yet" : $"Yours: {current.Name}";
        progressBar.Value = ladder.Progress;
        // The button counts as in use only if all items from GetItemsToUse are, so a rod whose
        // partner reel is not in use can still be chosen.
        useButton.Show(
            visit,
            (current ?? gear)?.ID ?? "",
            current != null,
            GetItemsToUse().All(item => visit.TackleBox?.IsInUse(item) == true)
        );

        Banner.Shown &= ladder.Next != null;
        BuyButton.Shown = ladder.Next != null && includedIn == null;
        // The remark takes the place of the buy button. A step that comes with a rod is named
        // first, then the level of the next locked step, and only a family with nothing left to
        // open is called the finest.
        remark.Shown = !BuyButton.Shown;
        remark.Value =
            includedIn != null ? "Comes with the rod"
            : ladder.NextLocked is { } locked ? $"Next step at level {locked.UnlockLevel}"
            : "The finest of its kind";
    }

    /// <summary>
    /// Both the state of the use button and Use itself depend on this, so an override changes the
    /// two together. Empty when the player has no step of the family.
    /// </summary>
    protected virtual IEnumerable<InventoryItem> GetItemsToUse() => CurrentItem is { } item ? [item] : [];

    public void Use()
    {
        foreach (var item in GetItemsToUse())
            Visit.TackleBox?.Choose(item);
        ShopVisit.GoBack();
    }

    /// <summary>Puts the new step into use: for the next outing, and for this one when it replaces a step of the same family.</summary>
    protected override void PurchaseFinished(HalvikStoreItemBundle bought)
    {
        // Asked once before the loop, so that choosing one item can't change the answer for the
        // next. True only with a tackle box, which is why the loop may use it without a null
        // check.
        var replacesGearInUse = Ladder.Steps.Select(GearLadder.GearOf).Any(step => step != null && Visit.TackleBox?.IsInUse(step) == true);
        foreach (var entry in bought.Contents.GetInventory())
            if (VeveduZoz.Instance.Inventory.Get<InventoryItem>(entry.ItemID) is (Rod or Reel) and var gear)
            {
                // A bundle can hold both a rod and a reel, and each is remembered for the next
                // outing. Other contents are skipped.
                TackleBox.Remember(Visit.SaveGame.PreferencesData, gear, forSaltwater: bought.Family == TackleBox.Saltwater);
                if (replacesGearInUse)
                    Visit.TackleBox!.Choose(gear);
            }
        // The purchase itself was stored before the choice.
        Visit.SaveGame.SaveNow();
    }
}

public sealed class ShopDisplayItemReel : ShopDisplayItemUpgradable;

/// <summary>The entry of a family of rods. A rod is put into use together with the best reel of its family.</summary>
public sealed class ShopDisplayItemRod(ShopDisplayItemReel reel) : ShopDisplayItemUpgradable
{
    /// <summary>
    /// The reel is looked up at each call, so a better reel is picked up once the reel's entry has
    /// been initialized again. Without a reel the rod is used alone.
    /// </summary>
    protected override IEnumerable<InventoryItem> GetItemsToUse() =>
        reel.CurrentItem is { } partner ? base.GetItemsToUse().Append(partner) : base.GetItemsToUse();
}
