using System.Collections;
using Vantor.Engine;
using Vantor.Util;

namespace Vantor.Config.File;

/// <summary>The items of one list of the signed file. Callers see them as `TConfig`.</summary>
public abstract class ItemDatabase<TConfig, TObject> : IItemDatabase<TConfig>, ICheckedDatabase
    where TConfig : class, IItem
    where TObject : Item, TConfig
{
    readonly OrderedDictionary<string, TObject> items = [];
    readonly List<(string ID, ItemSource Source)> sources = [];
    readonly List<string> mistakes = [];

    protected ItemDatabase() { }

    public int Count => items.Count;

    IEnumerable<(string ID, ItemSource Source)> ICheckedDatabase.Sources => sources;
    IEnumerable<string> ICheckedDatabase.Mistakes => mistakes;

    public TConfig? Get(string? id) => Find(id);

    public TResult? Get<TResult>(string? id)
        where TResult : class => Find(id) as TResult;

    TObject? Find(string? id) => id == null ? null : items.GetValueOrDefault(id);

    public IEnumerator<TConfig> GetEnumerator() => items.Values.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>Makes an item; null for a type that the database does not know.</summary>
    protected abstract TObject? MakeItem(int index, string? type, ItemSource source);

    /// <summary>
    /// Makes the items; derived classes call it in their constructor. A broken entry is logged and left out; a later duplicate
    /// replaces the earlier item.
    /// </summary>
    protected void Build(List<object?>? itemDefinitions)
    {
        if (itemDefinitions == null)
        {
            EngineLog.Write(
                LogLevel.Warning,
                $"No item data in configuration file for {typeof(TConfig).Name}. Game may not work properly if it requires this type of items."
            );
            return;
        }
        var index = 0;
        foreach (var definition in itemDefinitions)
        {
            if (definition is not ObjectDictionary entry)
                continue;
            try
            {
                var source = new ItemSource(entry);
                if (MakeItem(index, entry.Get("type", (string?)null), source) is not { } item)
                {
                    Complain(
                        LogLevel.Info,
                        $"Failed to make item: {entry.GetStringValue("name", "<No name>")} ({entry.GetStringValue("id", "<No ID>")}) of type {entry.GetStringValue("type", "<No Type>")}"
                    );
                    continue;
                }
                sources.Add((item.ID, source));
                if (items.TryGetValue(item.ID, out var known))
                    Complain(LogLevel.Error, $"ID {item.ID} is being reused. {known} is being replaced by {item}");
                Replace(item);
                index++;
            }
            catch (Exception e)
            {
                Complain(LogLevel.Warning, $"Failed to make item: {e.Message}");
            }
        }
    }

    /// <summary>Puts an item in the place of an earlier one with the same id.</summary>
    protected void Replace(TObject item) => items[item.ID] = item;

    protected void Complain(LogLevel level, string text)
    {
        mistakes.Add(text);
        EngineLog.Write(level, text);
    }
}

/// <summary>A list of the catalogue as `./tool check` sees it.</summary>
public interface ICheckedDatabase
{
    IEnumerable<(string ID, ItemSource Source)> Sources { get; }

    /// <summary>Entries that were left out or replaced.</summary>
    IEnumerable<string> Mistakes { get; }
}
