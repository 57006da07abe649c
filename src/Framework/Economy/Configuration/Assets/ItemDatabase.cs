using System.Collections;
using System.Text.RegularExpressions;
using Vantor.Config.File;
using Vantor.Engine;

namespace Vantor.Config.Engine;

/// <summary>A catalogue item that is an asset. Its name is its id.</summary>
public abstract class Item : Asset, IItem
{
    static readonly ItemResourceLoader Resources = new();

    public string ID => (field ??= AssetName) ?? "";

    public static ItemResourceLoader GetItemResourceLoader() => Resources;

    /// <summary>Called when remote values have added the item, with the id of the one that it was put behind.</summary>
    public virtual void RuntimeInitialize(string? after) { }
}

public interface IEngineItemDatabase
{
    Type GenericItemType { get; }

    /// <summary>Inserts an item behind another one, or at the end when `after` names none. An item of another kind is ignored.</summary>
    void Insert(Item item, string? after);
    bool Contains(string id);
    Item? Get(string? id);

    /// <summary>Finds an id by a key of remote values, which have "_" for its blanks and commas.</summary>
    string? GetIDFromSanitizedID(string sanitizedID);
}

/// <summary>Items in their authored order. Of two with one id the first stays, and the slot of the other is emptied.</summary>
public abstract class ItemDatabase<TConfig, TObject> : Asset, IEngineItemDatabase, IItemDatabase<TConfig>
    where TConfig : class, IItem
    where TObject : Item, TConfig
{
    readonly Dictionary<string, TObject> byID = [];
    readonly Dictionary<string, string> bySanitizedID = [];
    readonly Dictionary<Type, Array> byKind = [];

    public List<TObject?> Items = [];

    /// <summary>The number of slots, empty ones included.</summary>
    public int Count => Items.Count;
    public Type GenericItemType => typeof(TObject);

    public override void OnEnable()
    {
        byID.Clear();
        bySanitizedID.Clear();
        for (var slot = 0; slot < Items.Count; slot++)
        {
            if (Items[slot] is not { ID: var id } item)
                continue;
            if (!byID.TryAdd(id, item))
                Items[slot] = null;
            if (!id.AsSpan().ContainsAny(' ', ','))
                continue;
            var sanitized = Regex.Replace(id, "[ ,_]+", "_");
            EngineLog.Assert(!byID.ContainsKey(sanitized) && !bySanitizedID.ContainsKey(sanitized), $"Two items answer to {sanitized}");
            bySanitizedID[sanitized] = id;
        }
    }

    public void Insert(Item item, string? after)
    {
        if (item is not TObject fitting)
            return;
        var before = Items.FindIndex(other => other != null && other.ID == after);
        Items.Insert(before < 0 ? Items.Count : before + 1, fitting);
        OnEnable();
    }

    public bool Contains(string id) => Items.Exists(item => item?.ID == id);

    public TConfig? Get(string? id) => id == null ? null : byID.GetValueOrDefault(id);

    public TResult? Get<TResult>(string? id)
        where TResult : class => Get(id) as TResult;

    Item? IEngineItemDatabase.Get(string? id) => Get<Item>(id);

    public string? GetIDFromSanitizedID(string sanitizedID) =>
        byID.ContainsKey(sanitizedID) ? sanitizedID : bySanitizedID.GetValueOrDefault(sanitizedID);

    /// <summary>All items of a kind. Every caller gets the same array: never change it.</summary>
    public T[] GetItems<T>()
        where T : class, TConfig => (T[])(byKind[typeof(T)] = GetItems(typeof(T)));

    public Array GetItems(Type type) => byKind.GetValueOrDefault(type) ?? Items.ItemsOfKind(type);

    public IEnumerator<TConfig> GetEnumerator() => Items.OfType<TConfig>().GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
