namespace Vantor.Util;

/// <summary>
/// The shape of all data from outside: text keys in the order in which they were first set, values of any kind.
/// Read it through `DictionaryExtensions`.
/// </summary>
public sealed class ObjectDictionary : OrderedDictionary<string, object?>
{
    public ObjectDictionary() { }

    public ObjectDictionary(int capacity)
        : base(capacity) { }

    public ObjectDictionary(IEnumerable<KeyValuePair<string, object?>> entries)
        : base(entries) { }
}
