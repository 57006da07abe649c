/*
 * Holds the play-side counts that InventoryManager adds to the ledger: amounts earned, amounts
 * spent, and ids owned as a single unit. Owned ids are kept twice, in a list and in a set that
 * answers GetOwned, and whatever changes one must change the other. The default items are read
 * once from the static configuration; the constructor and Validate both hand them out.
 */
using Vantor.Config;
using Vantor.Engine;
using Vantor.Util;

namespace Vantor.Saving;

/// <summary>Items gained and used in play. One unit of an item that was never counted is kept as a bare id.</summary>
public sealed class InventoryData : ReflectionSerializable
{
    [IgnoreNonTrivialValue]
    Dictionary<string, SecureValue> inventoryEarned = [];
    Dictionary<string, SecureValue> inventorySpent = [];

    [IgnoreNonTrivialValue]
    List<string> owned = [];
    readonly HashSet<string> ownedSet = [];

    static IReadOnlyDictionary<string, int>? defaultItems;

    static InventoryData() => FreshStart.Add(() => defaultItems = null);

    /// <summary>The items that every player starts with.</summary>
    public static IReadOnlyDictionary<string, int> DefaultItems => defaultItems ??= ReadDefaultItems();

    public InventoryData() => SetDefaultsOwned();

    public int GetEarned(string id) => inventoryEarned.TryGetValue(id, out var amount) ? amount : 0;

    public int GetSpent(string id) => inventorySpent.TryGetValue(id, out var amount) ? amount : 0;

    public bool GetOwned(string id) => ownedSet.Contains(id);

    public void SetEarned(string id, int amount) => inventoryEarned[id] = amount;

    public void SetSpent(string id, int amount) => inventorySpent[id] = amount;

    public void SetOwned(string id, bool own)
    {
        // Add and Remove report whether the set changed, so a repeated call leaves the list alone
        // and no id enters it twice.
        if (own && ownedSet.Add(id))
            owned.Add(id);
        else if (!own && ownedSet.Remove(id))
            owned.Remove(id);
    }

    /// <summary>
    /// Drops the keys instead of writing zeros, so a default item counts as never had and the next
    /// SetDefaultsOwned gives it again.
    /// </summary>
    public void ResetInventory(string id)
    {
        inventorySpent.Remove(id);
        inventoryEarned.Remove(id);
        SetOwned(id, false);
    }

    public void ResetAllInventory()
    {
        inventorySpent.Clear();
        inventoryEarned.Clear();
        owned.Clear();
        ownedSet.Clear();
    }

    /// <summary>
    /// Gives the default items to a save. Those that joined the defaults later reach old saves too, but nobody gets an item
    /// again that they once had.
    /// </summary>
    public void SetDefaultsOwned()
    {
        foreach (var (id, count) in DefaultItems)
        {
            // A key counts even when nothing is left: a default unit that was owned and then spent
            // stays as earned 1 and spent 1, and so is not given again.
            if (GetOwned(id) || inventoryEarned.ContainsKey(id) || inventorySpent.ContainsKey(id))
                continue;
            if (count > 1)
                SetEarned(id, count);
            else
                SetOwned(id, true);
        }
    }

    public override void Deserialize(IDeserializer deserializer)
    {
        base.Deserialize(deserializer);
        // SetOwned removes only one list entry, so a duplicate in the stored list would outlast
        // the removal and bring the item back at the next load.
        owned = [.. owned.Distinct()];
        ownedSet.Clear();
        ownedSet.UnionWith(owned);
    }

    public override bool Validate()
    {
        var valid = base.Validate();
        SetDefaultsOwned();
        return valid;
    }

    public override bool HasNontrivialData() => base.HasNontrivialData() || DiffersFrom(new InventoryData());

    public override string ToString()
    {
        return $"[InventoryEarned: {{{Texts(inventoryEarned)}}}, InventorySpent: {{{Texts(inventorySpent)}}}, Owned: [{string.Join(", ", owned)}]]";

        static string Texts(Dictionary<string, SecureValue> amounts) =>
            string.Join(
                ", ",
                amounts.Select(entry =>
                    $"{ConfigManager.Instance.App?.Inventory.Get(entry.Key)?.Name ?? $"Unknown Item ({entry.Key})"}={entry.Value}"
                )
            );
    }

    /// <summary>
    /// Entries without an id or with a count below 1 are skipped, a missing count means 1, and of
    /// two valid entries with the same id the later one wins.
    /// </summary>
    static Dictionary<string, int> ReadDefaultItems()
    {
        var items = new Dictionary<string, int>();
        foreach (
            var item in (
                StaticConfigurationFile.StaticConfig.GetChildDictionary("Inventory").GetList("DefaultItems") ?? []
            ).OfType<ObjectDictionary>()
        )
            if (item.Get("id", "") is { Length: > 0 } id && item.Get("count", 1) is > 0 and var count)
                items[id] = count;
        return items;
    }
}
