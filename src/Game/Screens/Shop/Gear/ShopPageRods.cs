/*
 * Pairs the rods and reels of each family and shows them side by side, with locked families as
 * cards below. Refresh builds two GearLadder objects for each family and splits the families by
 * IsOpen. Open ones go to FamilyRow, which fills the reel's entry before the rod's, and the others
 * to ComingCard. Open runs Refresh before it scrolls, because the rows come from there.
 */
using Vantor.Config;
using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>
/// A row for each family: its rods on the left, its reels on the right. Families that are still locked are announced below.
/// </summary>
public sealed class ShopPageRods : ShopPage
{
    public static readonly Colour SaltwaterColor = "#B5DCF0";

    sealed record Family(string? Tag, GearLadder Rods, GearLadder Reels)
    {
        /// <summary>
        /// Both sides need an open step, as an entry can't be filled from a ladder without one.
        /// </summary>
        public bool IsOpen => Rods.Steps.Length > 0 && Reels.Steps.Length > 0;
    }

    readonly Column rows = new(26);
    /// <summary>
    /// Three columns with gaps of 20; ComingCard takes its width from the same numbers, (PageWidth
    /// - 40) / 3, so the two must change together.
    /// </summary>
    readonly Grid coming = new(3, 20);
    readonly ScrollView scroll;

    public ShopPageRods() =>
        Children.Add(
            scroll = new ScrollView(
                new Column(30)
                {
                    Pack = Align.Start,
                    Padding = new Edges(0, 16, 0, 36),
                    Children = { rows, coming },
                }
            )
            {
                At = Place.Fill(),
            }
        );

    protected override void Open(IStoreItem? selectedItem)
    {
        Refresh();
        var family = (selectedItem as HalvikStoreItemBundle)?.Family;
        // Only open families have a row, so for a locked family, or a selected item of another
        // type, the search may find nothing and pass null.
        ScrollTo(
            scroll,
            rows.Object.GetAllBelow<FamilyRow>(includeInactive: false).FirstOrDefault(row => row.Rod.DisplayedItem.Family == family)
        );
    }

    public override void Refresh()
    {
        var save = Visit.SaveGame;
        // Hidden reels are removed before the ladders are built, since GearLadder expects bundles
        // that are not hidden, from the lowest step up.
        var reels = VeveduZoz
            .Instance.Store.GetItems("reel")
            .OfType<HalvikStoreItemBundle>()
            .Where(reel => !reel.GetHidden(save))
            .ToLookup(static reel => reel.Family);
        // A family needs at least one rod and one visible reel. This also guarantees that neither
        // ladder is built from an empty list.
        var families = Items
            .GroupBy(static rod => rod.Family)
            .Where(rods => Visit.Offers(rods.Key) && reels.Contains(rods.Key))
            .Select(rods => new Family(rods.Key, new(rods, save), new(reels[rods.Key], save)))
            .ToArray();
        rows.Fill(families.Where(static family => family.IsOpen), static () => new FamilyRow(), (row, family) => row.Show(Visit, family));
        // A closed family has a side without open steps, and all bundles of that side are locked,
        // so its NextLocked is not null. If both sides are closed the rod is announced.
        var locked = families
            .Where(static family => !family.IsOpen)
            .Select(static family => (family.Rods.Steps.Length == 0 ? family.Rods : family.Reels).NextLocked!);
        coming.Fill(locked.OrderBy(static step => step.UnlockLevel), static () => new ComingCard(), static (card, step) => card.Show(step));
    }

    sealed class FamilyRow : Card
    {
        readonly ShopDisplayItemReel reel = new();
        readonly Sticker saltwaterOnlyBanner = new("Saltwater only", Face.Blue, 26) { At = Place.On(.5f, 1, -110, -4) };

        public FamilyRow()
        {
            Padding = new Edges(22, 24, 22, 30);
            Radius = 32;
            IsFlat = true;
            Width = PageWidth;
            // The rod's entry keeps a reference to the reel's entry beside it, so that using the
            // rod also takes the best reel.
            Rod = new ShopDisplayItemRod(reel);
            var divider = new Inset(0)
            {
                Size = new(4, 330),
                Padding = 0,
                Radius = 2,
                Colour = Palette.PaperCell,
            };
            Children.Add([new Row(26) { Rod, divider, reel }, saltwaterOnlyBanner]);
        }

        public ShopDisplayItemRod Rod { get; }

        public void Show(ShopVisit visit, Family family)
        {
            // Checks whether the next rod's bundle contains the very reel that is next on the reel
            // ladder. If so, the reel's entry says that it comes with the rod and offers no
            // purchase of its own.
            var nextReel = family.Reels.Next?.PrimaryInventoryItem;
            var bringsReel = nextReel != null && family.Rods.Next?.Contents.GetInventory(nextReel) != null;
            // The reel goes first: initializing the rod asks for the reel's CurrentItem, which
            // would fail on a first showing and be out of date on later ones.
            reel.Initialize(visit, family.Reels, bringsReel ? family.Rods.Next : null);
            Rod.Initialize(visit, family.Rods);
            saltwaterOnlyBanner.Shown = family.Tag == TackleBox.Saltwater && visit.CurrentGame == null;
        }
    }

    sealed class ComingCard : Panel
    {
        readonly Picture picture = new() { Size = new(150) };
        readonly Text name = new("", 36)
        {
            Width = 270,
            Align = TextAlign.Left,
            Wrap = false,
            ShrinkToFit = true,
        };
        readonly Pill level = new("", Icons.Lock, height: 48);

        public ComingCard()
        {
            (Padding, Width, Radius) = (16, (PageWidth - 40) / 3, 24);
            var cell = new Inset(0)
            {
                Colour = Palette.PictureCell.WithAlpha(.55f),
                Padding = 8,
                Children = { picture },
            };
            Children.Add(
                new Row(20)
                {
                    cell,
                    new Column(10) { Align = Align.Start, Children = { name, level } },
                }
            );
        }

        /// <summary>
        /// Takes the step that still blocks the family, so the level shown is that of this rod or
        /// reel.
        /// </summary>
        public void Show(HalvikStoreItemBundle step)
        {
            (name.Value, level.Text.Value) = (step.Name ?? "", $"LVL {step.UnlockLevel}");
            step.LoadIcon(picture.Await());
        }
    }
}
