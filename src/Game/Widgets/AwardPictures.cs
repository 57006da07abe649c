using Vantor.Config.File;
using Vantor.Engine.Interface;
using Vantor.Saving;

namespace Halvik;

/// <summary>A picture of each thing in an award, side by side, in the order in which its text lists them.</summary>
public sealed class AwardPictures(float height) : Row(height * .2f)
{
    public static readonly Sprite MoneyTree = "prizes/money-tree";

    /// <summary>The gap between the things of a list on one line, whose names would run together with a single blank.</summary>
    public const string ListGap = "      ";

    public void Show(AwardData? award) =>
        this.Fill(award?.OrderBy(static entry => entry.DisplayOrder).Select(Depict).OfType<Picture>() ?? [], static picture => picture);

    public static Sprite Of(CurrencyType currency) => currency == CurrencyType.Premium ? Icons.Pearls : Icons.Silver;

    /// <summary>The catalogue item whose icon stands for an entry; for a location its lake.</summary>
    public static Item? ItemOf(AwardEntry entry) =>
        entry switch
        {
            AwardEntryInventory thing => VeveduZoz.Instance.Inventory.Get<Item>(thing.ItemID),
            AwardEntryExpirable timed => VeveduZoz.Instance.Expirables.Get<Item>(timed.ExpirableItemID),
            AwardEntryLakeLocation place => VeveduZoz.Instance.LakeLocations.Get(place.LocationID)?.Lake,
            _ => null,
        };

    Picture? Depict(AwardEntry entry)
    {
        if (ItemOf(entry) is { IconResource.Length: > 0 } item)
        {
            var picture = new Picture { Size = new(height * (entry is AwardEntryInventory ? 1.5f : 1), height) };
            item.LoadIcon(picture);
            return picture;
        }
        return entry switch
        {
            AwardEntryCurrency money => new Picture(Of(money.Type), height * .85f),
            AwardEntryTrustFund => new Picture(MoneyTree, height),
            AwardEntryPrestor => new Picture(Icons.Reputation, height * .85f) { Colour = Palette.Blue },
            _ => null,
        };
    }
}
