/*
 * Lists the values in which two versions of a save differ, each with its dotted path and both
 * values as text. The collect methods append to the caller's list and compare lists by position
 * and dictionaries by key. The typed overloads wrap their helpers and call the untyped ones, which
 * send each pair of values through Add to a custom adder or to AddNewIfDifferent. An adder gets
 * the path so far as its prefix, so it can go deeper into nested records.
 */
using System.Collections;
using Vantor.Util;

namespace Vantor.Saving;

/// <summary>What a record walk passes along to records that need the whole save.</summary>
public sealed class CollectDifferencesContext
{
    /// <summary>The save game with the new values.</summary>
    public object? SaveGame;
}

/// <summary>One value that two versions of a save do not share, at its dotted path.</summary>
public sealed record Difference(string Path, string? OriginalValue, string? NewValue)
{
    /// <summary>
    /// Called for each pair of values, equal ones too, so an adder has to compare them itself.
    /// </summary>
    public delegate void DifferenceAdder<T>(List<Difference> differences, string? prefix, string name, T? originalValue, T? newValue);

    /// <summary>
    /// "Currency" and "3" give "Currency.3"; without a prefix the name stands alone, with no
    /// leading dot.
    /// </summary>
    public static string AppendPath(string? prefix, string name) => string.IsNullOrEmpty(prefix) ? name : $"{prefix}.{name}";

    public static void AddNewIfDifferent<T>(
        List<Difference> differences,
        string? prefix,
        string name,
        T? originalValue,
        T? newValue,
        Func<T?, string>? toString = null
    )
    {
        // Equals copes with null on either side. Types that do not override it compare by
        // reference, so two lists with the same content would count as different here.
        if (!Equals(originalValue, newValue))
            differences.Add(new(AppendPath(prefix, name), Text(originalValue, toString), Text(newValue, toString)));
    }

    /// <summary>Compares two lists by position; a side that has ended counts as null.</summary>
    public static void CollectEnumerableDifferences(
        List<Difference> differences,
        string listPrefix,
        IEnumerable? originalValue,
        IEnumerable? newValue,
        Func<object?, string>? toString = null,
        DifferenceAdder<object>? elementDifferenceAdder = null
    )
    {
        if (originalValue == null || newValue == null)
        {
            // At least one side is null, so this is true when just one is. The collection is then
            // one single difference: null against an empty list gives "null" and "{}". Two nulls
            // give nothing.
            if (originalValue != newValue)
                differences.Add(new(listPrefix, EnumerableToString(originalValue, toString), EnumerableToString(newValue, toString)));
            return;
        }
        // Arrays allow access by index and run through each source only once.
        var (before, after) = (originalValue.Cast<object?>().ToArray(), newValue.Cast<object?>().ToArray());
        // The longer side sets the count. From [1, 2] to [1, 3, 4], index 1 changes from 2 to 3
        // and index 2 from missing to 4. An insertion at the front shifts the rest: [1, 2] to [0,
        // 1, 2] gives three differences.
        for (var i = 0; i < Math.Max(before.Length, after.Length); i++)
            Add(
                differences,
                listPrefix,
                i.ToString(),
                before.ElementAtOrDefault(i),
                after.ElementAtOrDefault(i),
                toString,
                elementDifferenceAdder
            );
    }

    /// <summary>Compares two dictionaries: first the keys of the new one, then those that it lost.</summary>
    public static void CollectDictionaryDifferences(
        List<Difference> differences,
        string dictionaryPrefix,
        IDictionary? originalValue,
        IDictionary? newValue,
        Func<object?, string>? keyToString = null,
        Func<object?, string>? valueToString = null,
        DifferenceAdder<object>? valueDifferenceAdder = null
    )
    {
        if (originalValue == null || newValue == null)
        {
            if (originalValue != newValue)
                differences.Add(
                    new(
                        dictionaryPrefix,
                        DictionaryToString(originalValue, keyToString, valueToString),
                        DictionaryToString(newValue, keyToString, valueToString)
                    )
                );
            return;
        }
        // The untyped indexer returns null for a missing key instead of throwing, so a new key
        // appears with null as its old value.
        foreach (DictionaryEntry entry in newValue)
            Add(
                differences,
                dictionaryPrefix,
                Text(entry.Key, keyToString),
                originalValue[entry.Key],
                entry.Value,
                valueToString,
                valueDifferenceAdder
            );
        // Shared keys were handled above, so only lost ones are left. From {a=1, b=2} to {b=3,
        // c=4}, the first loop adds b and c, and this one adds a.
        foreach (DictionaryEntry entry in originalValue)
            if (!newValue.Contains(entry.Key))
                Add(differences, dictionaryPrefix, Text(entry.Key, keyToString), entry.Value, null, valueToString, valueDifferenceAdder);
    }

    /// <summary>Compares two lists with typed helpers, which get the default of the type for a value that one side lacks.</summary>
    public static void CollectEnumerableDifferences<T>(
        List<Difference> differences,
        string listPrefix,
        IEnumerable<T>? originalValue,
        IEnumerable<T>? newValue,
        Func<T?, string>? toString,
        DifferenceAdder<T>? elementDifferenceAdder = null
    ) =>
        CollectEnumerableDifferences(
            differences,
            listPrefix,
            (IEnumerable?)originalValue,
            newValue,
            Untyped(toString),
            Untyped(elementDifferenceAdder)
        );

    /// <summary>
    /// Typed front for the method above; the cast to IDictionary makes the call choose the untyped
    /// overload instead of this one.
    /// </summary>
    public static void CollectDictionaryDifferences<TKey, TValue>(
        List<Difference> differences,
        string dictionaryPrefix,
        Dictionary<TKey, TValue>? originalValue,
        Dictionary<TKey, TValue>? newValue,
        Func<TKey?, string>? keyToString,
        Func<TValue?, string>? valueToString = null,
        DifferenceAdder<TValue>? valueDifferenceAdder = null
    )
        where TKey : notnull =>
        CollectDictionaryDifferences(
            differences,
            dictionaryPrefix,
            (IDictionary?)originalValue,
            newValue,
            Untyped(keyToString),
            Untyped(valueToString),
            Untyped(valueDifferenceAdder)
        );

    /// <summary>
    /// Null or a value of another type becomes the default, so for int a missing element reaches
    /// the typed helper as 0.
    /// </summary>
    static T? Typed<T>(object? value) => value is T typed ? typed : default;

    /// <summary>
    /// A null helper stays null, so that Text still falls back to its own conversion. The wrapper
    /// affects only the text; AddNewIfDifferent still compares the untyped values.
    /// </summary>
    static Func<object?, string>? Untyped<T>(Func<T?, string>? toString) => toString == null ? null : value => toString(Typed<T>(value));

    static DifferenceAdder<object>? Untyped<T>(DifferenceAdder<T>? adder) =>
        adder == null
            ? null
            : (differences, prefix, name, before, after) => adder(differences, prefix, name, Typed<T>(before), Typed<T>(after));

    /// <summary>
    /// A null list gives "null", an empty one "{}", and one with 1 and 2 gives "{1, 2}".
    /// </summary>
    public static string EnumerableToString(IEnumerable? values, Func<object?, string>? toString = null) =>
        values == null ? "null" : $"{{{string.Join(", ", values.Cast<object?>().Select(value => Text(value, toString)))}}}";

    /// <summary>
    /// Written like "{a=1, b=2}", in the order in which the dictionary returns its keys.
    /// </summary>
    public static string DictionaryToString(
        IDictionary? values,
        Func<object?, string>? keyToString = null,
        Func<object?, string>? valueToString = null
    ) =>
        values == null
            ? "null"
            : $"{{{string.Join(", ", values.Keys.Cast<object>().Select(key => $"{Text(key, keyToString)}={Text(values[key], valueToString)}"))}}}";

    static void Add(
        List<Difference> differences,
        string prefix,
        string name,
        object? before,
        object? after,
        Func<object?, string>? toString,
        DifferenceAdder<object>? adder
    )
    {
        // An adder replaces the plain comparison entirely, and toString is then not used for the
        // element.
        if (adder != null)
            adder(differences, prefix, name, before, after);
        else
            AddNewIfDifferent(differences, prefix, name, before, after, toString);
    }

    /// <summary>
    /// A given toString is called for null as well, so it has to accept null.
    /// </summary>
    static string Text<T>(T? value, Func<T?, string>? toString) =>
        toString == null ? StringUtil.SafeToString(value) ?? "" : toString(value);

    public override string ToString() => $"[Difference: Path={Path}; OriginalValue={OriginalValue}, NewValue={NewValue}]";
}
