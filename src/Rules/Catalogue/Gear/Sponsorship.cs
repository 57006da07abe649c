using Vantor.Config.File;

namespace Halvik;

/// <summary>A sponsor won in a tournament. Its place among the sponsorships is its bit in the player's public profile.</summary>
public sealed class Sponsorship(ItemSource source, int sortOrder) : InventoryItem(source, sortOrder)
{
    public const int MostInProfile = 64;

    public static IEnumerable<Sponsorship> All =>
        VeveduZoz.Instance.Inventory.GetItems<Sponsorship>().OrderBy(static sponsor => sponsor.SortOrder);

    public override string? AwardString => null;
}
