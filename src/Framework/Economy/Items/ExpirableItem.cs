/*
 * Turns catalogue entries into timed items that compute an end date from a start date; the dates
 * themselves are kept by the save. ExpirableItemDatabase builds its items while it is constructed,
 * looking up the entry's type in Kinds, and each subclass of ExpirableItem decides how the end
 * follows from the start.
 */
namespace Vantor.Config.File;

public abstract class ExpirableItem(ItemSource source, int sortOrder) : Item(source, sortOrder), IExpirableItem
{
    string[]? preferredStoreItems = source.GetTexts("storeItems");

    public bool AccurateTimeRequired { get; } = source.Get("accuracyRequired", false);

    /// <summary>
    /// Without a list in the catalogue, the bundles that include this item are searched on first
    /// use and the result is kept.
    /// </summary>
    public string[] PreferredStoreItems => preferredStoreItems ??= StoreItemBundle.SellersOf(bundle => bundle.IncludesExpirable(this));

    public abstract DateTime CalculateExpirationDate(DateTime startDate);

    public IStoreItem? GetStoreItem() =>
        PreferredStoreItems
            .Select(id => ConfigManager.Instance.App?.Store.Get<StoreItemBundle>(id))
            .FirstOrDefault(bundle => bundle != null && bundle.GetUnlocked(null) && !bundle.GetHidden(null));
}

/// <summary>An item that lasts a fixed time from its start.</summary>
public sealed class DurationItem(ItemSource source, int sortOrder) : ExpirableItem(source, sortOrder)
{
    const int Day = 86400;

    public TimeSpan Duration { get; } = TimeSpan.FromSeconds(source.Get("duration", Day));

    /// <summary>
    /// An extension comes in through the start: with two hours left, ExpirablesManager passes the
    /// running end, and a one-day item then lasts 26 hours from now.
    /// </summary>
    public override DateTime CalculateExpirationDate(DateTime startDate) => startDate + Duration;
}

public sealed class ExpirableItemDatabase : ItemDatabase<IExpirableItem, ExpirableItem>, IExpirableItemDatabase
{
    /// <summary>The classes of items by the "type" in the catalogue. The game adds its own before a catalogue is loaded.</summary>
    public static Dictionary<string, Func<ItemSource, int, ExpirableItem>> Kinds { get; } =
        new() { ["duration"] = (source, index) => new DurationItem(source, index) };

    public ExpirableItemDatabase(List<object?>? itemDefinitions) => Build(itemDefinitions);

    /// <summary>
    /// Null makes Build log the entry and skip it without using up a sort position.
    /// </summary>
    protected override ExpirableItem? MakeItem(int index, string? type, ItemSource source) =>
        type != null && Kinds.TryGetValue(type, out var make) ? make(source, index) : null;
}
