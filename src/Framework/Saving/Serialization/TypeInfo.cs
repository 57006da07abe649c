/*
 * Supplies the rules by which saved values are compared, judged trivial, validated and listed as
 * differences. The constructor looks up by reflection which of these methods a type offers, and Of
 * caches the result per type. Each operation tries the type's own method, then the list or
 * dictionary rules, then a plain fallback. Entries of collections go back through Of with their
 * runtime type, so nested collections and records follow their own rules.
 */
using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;
using System.Runtime.CompilerServices;
using Vantor.Util;

namespace Vantor.Saving;

/// <summary>
/// How the values of one type are compared and checked: by the type's own methods when it has them, by element for collections,
/// plainly for the rest.
/// </summary>
public sealed class TypeInfo
{
    static readonly ConcurrentDictionary<Type, TypeInfo> TypeCache = new();

    /// <summary>
    /// Null where the type has no fitting public method.
    /// </summary>
    readonly MethodInfo? differsFrom,
        hasNontrivialData,
        hasNontrivialDataBeside,
        validate,
        collectDifferences;
    readonly bool isList,
        isDictionary;

    public object? DefaultValue { get; }

    TypeInfo(Type type)
    {
        // A secure value of all zero bits is a corrupt one, not 0.
        DefaultValue =
            type == typeof(SecureValue) ? new SecureValue(0)
            : type.IsValueType ? RuntimeHelpers.GetUninitializedObject(type)
            : null;
        // The binder also accepts a parameter of a base type, so a record finds the DiffersFrom
        // that takes a ReflectionSerializable.
        differsFrom = FindMethod(type, nameof(DiffersFrom), type);
        hasNontrivialDataBeside = FindMethod(type, nameof(ReflectionSerializable.HasNontrivialData), typeof(object));
        hasNontrivialData = FindMethod(type, nameof(ReflectionSerializable.HasNontrivialData));
        validate = FindMethod(type, nameof(Validate));
        // The return type is not checked, as the result is not used.
        collectDifferences = type.GetMethod(
            nameof(CollectDifferences),
            [type, typeof(List<Difference>), typeof(string), typeof(CollectDifferencesContext)]
        );
        isList = typeof(IList).IsAssignableFrom(type);
        // A type that is both counts as a list, so just one set of collection rules applies.
        isDictionary = !isList && typeof(IDictionary).IsAssignableFrom(type);
    }

    public static TypeInfo Of(Type type) => TypeCache.GetOrAdd(type, static type => new TypeInfo(type));

    static MethodInfo? FindMethod(Type type, string name, params Type[] parameters) =>
        type.GetMethod(name, parameters) is { } method && method.ReturnType == typeof(bool) ? method : null;

    /// <summary>
    /// Exceptions from the called method come through as they were thrown, without a reflection
    /// wrapper.
    /// </summary>
    static bool Ask(MethodInfo method, object value, params object?[] arguments) =>
        (bool)method.Invoke(value, BindingFlags.DoNotWrapExceptions, null, arguments, null)!;

    public bool DiffersFrom(object? a, object? b)
    {
        // With at least one null, the two are equal only when both are null.
        if (a == null || b == null)
            return a != b;
        if (differsFrom != null)
            return Ask(differsFrom, a, b);
        // Order and length count: [1, 2] differs from [2, 1].
        if (isList)
            return !((IList)a).Cast<object?>().SequenceEqual(((IList)b).Cast<object?>(), SameElements.Comparer);
        if (!isDictionary)
            return !a.Equals(b);
        var (mine, theirs) = ((IDictionary)a, (IDictionary)b);
        // With equal counts, finding all of one side's keys in the other proves that the key sets
        // match, so the other side needs no walk. Order does not count.
        return mine.Count != theirs.Count
            || mine.Keys.Cast<object>().Any(key => !theirs.Contains(key) || ElementsDiffer(mine[key], theirs[key]));
    }

    /// <summary>
    /// Values of different runtime types differ even when they look alike, such as an int 1 and a
    /// long 1.
    /// </summary>
    static bool ElementsDiffer(object? a, object? b) =>
        a == null || b == null ? a != b : a.GetType() != b.GetType() || Of(a.GetType()).DiffersFrom(a, b);

    sealed class SameElements : IEqualityComparer<object?>
    {
        public static readonly SameElements Comparer = new();

        public new bool Equals(object? a, object? b) => !ElementsDiffer(a, b);

        /// <summary>
        /// A constant never contradicts Equals, and SequenceEqual does not use hashes.
        /// </summary>
        public int GetHashCode(object? value) => 0;
    }

    public bool IsTrivialDefault(object? value) => IsTrivial(value, DefaultValue);

    public bool IsTrivial(object? value, object? trivialValue)
    {
        // There is no object to ask, so null counts as trivial here whatever the trivial value is.
        if (value == null && (hasNontrivialDataBeside ?? hasNontrivialData) != null)
            return true;
        // This overload receives the trivial value and decides alone; the equality test below is
        // not reached.
        if (hasNontrivialDataBeside != null)
            return !Ask(hasNontrivialDataBeside, value!, trivialValue);
        // Compares boxed values, so a marker of 5 does not match a long 5. For lists and
        // dictionaries without an Equals of their own, it matches only the same instance or two
        // nulls.
        if (Equals(trivialValue, value))
            return true;
        if (hasNontrivialData != null)
            return !Ask(hasNontrivialData, value!);
        // Null gets here only when the trivial value is something else; it is then trivial just
        // for collections. A list [0, 0] is trivial and [0, 1] is not. Keys count too, so a
        // dictionary from 3 to 0 is not trivial.
        return value switch
        {
            null => isList || isDictionary,
            IList list when isList => AllTrivial(list),
            IDictionary dictionary when isDictionary => AllTrivial(dictionary.Keys) && AllTrivial(dictionary.Values),
            _ => false,
        };
    }

    /// <summary>
    /// Null entries are trivial, and so is an empty collection.
    /// </summary>
    static bool AllTrivial(ICollection values)
    {
        foreach (var value in values)
            if (value != null && !Of(value.GetType()).IsTrivialDefault(value))
                return false;
        return true;
    }

    public bool Validate(object? value, bool nullAllowed, bool nullEntriesAllowed)
    {
        if (value == null)
            return nullAllowed;
        if (validate != null)
            return Ask(validate, value);
        if (isList)
            return AllValid((IList)value, nullEntriesAllowed);
        // A plain value that is not null is valid.
        return !isDictionary
            || AllValid(((IDictionary)value).Keys, nullEntriesAllowed) && AllValid(((IDictionary)value).Values, nullEntriesAllowed);
    }

    static bool AllValid(ICollection values, bool nullsAllowed)
    {
        // The flag is passed on for both purposes, so collections inside this one follow the same
        // rule about nulls.
        foreach (var value in values)
            if (value == null ? !nullsAllowed : !Of(value.GetType()).Validate(value, nullsAllowed, nullsAllowed))
                return false;
        return true;
    }

    /// <summary>
    /// Takes the newer value first, while the methods of Difference and AddElement take the older
    /// one first; keep the swap in the calls below.
    /// </summary>
    public void CollectDifferences(
        object? updated,
        object? original,
        List<Difference> differences,
        string? prefix,
        string name,
        CollectDifferencesContext context
    )
    {
        if (collectDifferences != null)
        {
            // The type's own method needs two values of the same type. Otherwise the member is
            // handed over as a whole, also when both are null.
            if (updated == null || updated.GetType() != original?.GetType())
                Difference.AddNewIfDifferent(differences, prefix, name, original, updated);
            else
                collectDifferences.Invoke(
                    updated,
                    BindingFlags.DoNotWrapExceptions,
                    null,
                    [original, differences, Difference.AppendPath(prefix, name), context],
                    null
                );
        }
        else if (isList)
            Difference.CollectEnumerableDifferences(
                differences,
                Difference.AppendPath(prefix, name),
                (IEnumerable?)original,
                (IEnumerable?)updated,
                null,
                AddElement
            );
        else if (isDictionary)
            Difference.CollectDictionaryDifferences(
                differences,
                Difference.AppendPath(prefix, name),
                (IDictionary?)original,
                (IDictionary?)updated,
                null,
                null,
                AddElement
            );
        else
            Difference.AddNewIfDifferent(differences, prefix, name, original, updated);

        void AddElement(List<Difference> found, string? path, string element, object? before, object? after)
        {
            // Entries of the same runtime type are compared in depth under their own path; an
            // added, removed or retyped one is handed over whole.
            if (before == null || before.GetType() != after?.GetType())
                Difference.AddNewIfDifferent(found, path, element, before, after);
            else
                Of(before.GetType()).CollectDifferences(after, before, found, path, element, context);
        }
    }
}
