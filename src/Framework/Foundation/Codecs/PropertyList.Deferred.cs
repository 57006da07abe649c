/*
 * Lets a property list be read piece by piece: dictionaries hold placeholders, and a lookup
 * through the indexer or `TryGetValue` swaps one for its value. A placeholder reads through its
 * owning `PropertyList`, so it keeps that list's data alive and shares its table of loaded objects
 * and nesting level. Enumeration, `CopyTo` and `Values` hand placeholders out unread.
 */
using System.Collections;

namespace Vantor.Util;

public partial class PropertyList
{
    /// <summary>Stands for a dictionary's value that has not been read yet.</summary>
    public sealed class DeferredLoadObject(int id, PropertyList owner)
    {
        /// <summary>Reads the value; null when it is damaged.</summary>
        public object? Realize()
        {
            // A list or dictionary enters `loadedObjects` before its contents are read, so a
            // failed one must be taken out, or the next `Load` would return it half filled. `Load`
            // also skips its `level--` when it throws; without the reset, failures would add up to
            // `DeepestLevel`.
            try
            {
                return owner.Load(id);
            }
            catch (InvalidDataException)
            {
                (owner.loadedObjects[id], owner.level) = (null, 0);
                return null;
            }
        }
    }

    /// <summary>Reads a value when it is looked up by its key. Everything else sees the placeholders.</summary>
    public sealed class DeferredLoadDictionary(int capacity = 0) : IDictionary<string, object?>
    {
        readonly IDictionary<string, object?> wrapped = new ObjectDictionary(capacity);

        public ICollection<string> Keys => wrapped.Keys;
        public ICollection<object?> Values => wrapped.Values;
        public int Count => wrapped.Count;
        public bool IsReadOnly => false;

        public object? this[string key]
        {
            // The result replaces the placeholder, so a damaged value is tried once here and is
            // null from then on.
            get => wrapped[key] is DeferredLoadObject placeholder ? wrapped[key] = placeholder.Realize() : wrapped[key];
            set => wrapped[key] = value;
        }

        public bool TryGetValue(string key, out object? value)
        {
            // Going through the indexer realizes the placeholder; a damaged value still gives
            // true, with null.
            value = ContainsKey(key) ? this[key] : null;
            return ContainsKey(key);
        }

        public void Add(string key, object? value) => wrapped[key] = value;

        public void Add(KeyValuePair<string, object?> item) => wrapped.Add(item);

        public bool Remove(string key) => wrapped.Remove(key);

        public bool Remove(KeyValuePair<string, object?> item) => ReferenceEquals(wrapped[item.Key], item.Value) && Remove(item.Key);

        public bool ContainsKey(string key) => wrapped.ContainsKey(key);

        public bool Contains(KeyValuePair<string, object?> item) => wrapped.Contains(item);

        public void Clear() => wrapped.Clear();

        public void CopyTo(KeyValuePair<string, object?>[] array, int arrayIndex) => wrapped.CopyTo(array, arrayIndex);

        public IEnumerator<KeyValuePair<string, object?>> GetEnumerator() => wrapped.GetEnumerator();

        IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
    }
}
