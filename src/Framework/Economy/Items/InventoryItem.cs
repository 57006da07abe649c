/*
 * Turns catalogue entries into countable goods, choosing the constructor from Kinds by the entry's
 * type, and serves them by class. The database is filled during construction, while the array for
 * a class is made when GetItems first asks for it.
 */
namespace Vantor.Config.File;

public class InventoryItem(ItemSource source, int sortOrder) : Item(source, sortOrder), IInventoryItem
{
    string[]? preferredStoreItems = source.GetTexts("storeItems");

    public string CustomData { get; } = source.GetText("customData", "") ?? "";
    public virtual bool UnlimitedUse => false;
    public virtual string? AwardString => Name;

    public string[] PreferredStoreItems => preferredStoreItems ??= StoreItemDatabase.SellersOf(this);
}

public sealed class InventoryItemDatabase : ItemDatabase<IInventoryItem, InventoryItem>, IInventoryItemDatabase
{
    readonly Dictionary<Type, Array> byKind = [];

    /// <summary>The classes of items by the "type" in the catalogue. The game adds its own before a catalogue is loaded.</summary>
    public static Dictionary<string, Func<ItemSource, int, InventoryItem>> Kinds { get; } =
        new() { ["generic"] = (source, index) => new InventoryItem(source, index) };

    public InventoryItemDatabase(List<object?>? itemDefinitions) => Build(itemDefinitions);

    public T[] GetItems<T>()
        where T : class, IInventoryItem
    {
        // The sorting matters after a duplicate id: the replacement keeps the earlier place in the
        // dictionary but has a later SortOrder, so entries A, B, A come out as B, A.
        if (!byKind.TryGetValue(typeof(T), out var items))
            byKind[typeof(T)] = items = this.OfType<InventoryItem>().OrderBy(item => item.SortOrder).OfType<T>().ToArray();
        return (T[])items;
    }

    /// <summary>
    /// Reuses the array of the generic overload if that was asked for first, but stores none of its
    /// own.
    /// </summary>
    public Array GetItems(Type type) =>
        byKind.GetValueOrDefault(type) ?? this.OfType<InventoryItem>().OrderBy(item => item.SortOrder).ItemsOfKind(type);

    protected override InventoryItem? MakeItem(int index, string? type, ItemSource source) =>
        type != null && Kinds.TryGetValue(type, out var make) ? make(source, index) : null;
}
