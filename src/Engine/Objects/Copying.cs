/*
 * Copies a tree of scene objects in two passes that share one map from originals to copies.
 * CopyTree builds the objects and transforms and enters a blank instance for each component;
 * CopyComponents then fills those instances field by field through reflection. Since the map
 * covers the whole tree before the first field is read, a reference to a sibling or a later child
 * already finds its copy. Follow decides whether a field's value is mapped, shared or copied in
 * depth, and recurses through CopyFields for what lies inside.
 */
using System.Collections;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Vantor.Engine;

/// <summary>Marks a helper object that belongs to one component alone, so that a copy of the component needs its own.</summary>
interface IPartOfComponent;

/// <summary>
/// Copies objects with everything below them. References among the copied things lead to the copies, other references
/// stay as they are; collections are copied, and so are the callbacks that components hold.
/// </summary>
sealed class Copying
{
    const BindingFlags Fields = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;
    static readonly Dictionary<Type, FieldInfo[]> KnownFields = [];
    /// <summary>
    /// Compares by identity, so two things that are equal but separate get separate copies.
    /// </summary>
    readonly Dictionary<object, object> copies = new(ReferenceEqualityComparer.Instance);

    public static SceneObject Copy(SceneObject original)
    {
        var copying = new Copying();
        var copy = copying.CopyTree(original);
        copying.CopyComponents(original, copy);
        return copy;
    }

    SceneObject CopyTree(SceneObject original)
    {
        var copy = new SceneObject(original.Name)
        {
            Tag = original.Tag,
            Layer = original.Layer,
            Active = original.Active,
        };
        copies[original] = copy;
        copies[original.Transform] = copy.Transform;
        if (original.BoxOrNull is { } box)
        {
            copies[box] = copy.Box;
            copy.Box.TakeFrom(box);
        }
        copy.Transform.LocalScale = original.Transform.LocalScale;
        copy.Transform.LocalRotation = original.Transform.LocalRotation;
        // With a box, the position is not set here: the copy's placement is left to what TakeFrom
        // took over.
        if (original.BoxOrNull == null)
            copy.Transform.LocalPosition = original.Transform.LocalPosition;
        // No constructor or field initialiser runs for these; even readonly fields such as Traits
        // get their values from CopyFields.
        foreach (var component in original.ComponentsInOrder)
            copies[component] = RuntimeHelpers.GetUninitializedObject(component.GetType());
        foreach (var child in original.Children)
            copy.Add(CopyTree(child));
        return copy;
    }

    void CopyComponents(SceneObject original, SceneObject copy)
    {
        foreach (var component in original.ComponentsInOrder)
        {
            var copied = (Component)copies[component];
            CopyFields(component, copied);
            // Has to come after CopyFields, which brings over the original's life cycle too: with
            // isCreated still true, CreateOnce would skip OnCreate for the copy.
            copied.BecomeNew();
            copy.Add(copied);
        }
        // Children are paired by index, which relies on CopyTree having added them in the
        // original's order.
        for (var i = 0; i < original.Children.Count; i++)
            CopyComponents(original.Children[i], copy.Children[i]);
    }

    void CopyFields(object from, object to)
    {
        foreach (var field in FieldsOf(from.GetType()))
            field.SetValue(to, Follow(field.GetValue(from)));
    }

    object? Follow(object? value)
    {
        if (value == null)
            return null;
        // Must precede the type checks below: they return any EngineObject as it is, which is
        // right only for those outside the copied tree.
        if (copies.TryGetValue(value, out var known))
            return known;
        var type = value.GetType();
        if (type.IsPrimitive || type.IsEnum || value is string or EngineObject or Type)
            return value;
        if (value is Delegate callback)
            return Follow(callback);
        if (value is Array array)
        {
            var copy = (Array)array.Clone();
            copies[value] = copy;
            // Clone is shallow, so elements are followed one by one; arrays of higher rank keep
            // the very elements of the original.
            if (array.Rank == 1 && !type.GetElementType()!.IsPrimitive)
                for (var i = 0; i < copy.Length; i++)
                    copy.SetValue(Follow(array.GetValue(i)), i);
            return copy;
        }
        if (type.IsValueType)
        {
            if (!HoldsReferences(type))
                return value;
            // The value is boxed already: its fields can be changed in place, on a copy.
            var copy = RuntimeHelpers.GetObjectValue(value)!;
            CopyFields(value, copy);
            return copy;
        }
        if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(HashSet<>))
            return CopySet(value, type);
        if (type.IsGenericType && type.GetGenericTypeDefinition() == typeof(Dictionary<,>))
            return CopyDictionary((IDictionary)value, type);
        var isClosure = type.IsDefined(typeof(CompilerGeneratedAttribute), false) && !type.Name.StartsWith("<>f__AnonymousType");
        // Instances of ordinary classes stay shared between original and copy; only marked
        // helpers, closures and iterators, and collections with their nodes go on.
        if (value is not IPartOfComponent && !isClosure && !IsPartOfCollection(value, type))
            return value;
        var made = RuntimeHelpers.GetUninitializedObject(type);
        // Entered before its fields are followed, so that a cycle, such as linked nodes that point
        // at each other, ends at the map.
        copies[value] = made;
        CopyFields(value, made);
        return made;
    }

    /// <summary>A generic collection, or one of the nodes that it is made of.</summary>
    static bool IsPartOfCollection(object value, Type type) =>
        type.IsGenericType
        && (value is IList or IDictionary || (type.Namespace == "System.Collections.Generic" && !type.Name.Contains("Comparer")));

    // Hashed collections are filled anew: a copied key has another hash than its original.
    object CopySet(object set, Type type)
    {
        var copy = MakeEmpty(set, type);
        var add = type.GetMethod("Add")!;
        foreach (var item in (IEnumerable)set)
            add.Invoke(copy, [Follow(item)]);
        return copy;
    }

    object CopyDictionary(IDictionary dictionary, Type type)
    {
        var copy = (IDictionary)MakeEmpty(dictionary, type);
        foreach (DictionaryEntry entry in dictionary)
            copy[Follow(entry.Key)!] = Follow(entry.Value);
        return copy;
    }

    /// <summary>
    /// Enters the empty copy in the map before it is filled, so a collection that contains itself
    /// resolves. The comparer is shared, not copied.
    /// </summary>
    object MakeEmpty(object hashed, Type type) =>
        copies[hashed] = Activator.CreateInstance(type, type.GetProperty("Comparer")!.GetValue(hashed))!;

    /// <summary>
    /// Rebinds each call of a multicast delegate by itself: one whose target was copied moves to
    /// the copy, while static methods and shared targets stay.
    /// </summary>
    Delegate Follow(Delegate callback)
    {
        var calls = callback.GetInvocationList();
        for (var i = 0; i < calls.Length; i++)
            if (calls[i].Target is { } target && Follow(target) is { } followed && followed != target)
                calls[i] = Delegate.CreateDelegate(callback.GetType(), followed, calls[i].Method);
        return Delegate.Combine(calls)!;
    }

    /// <summary>
    /// Looks into nested structs: a Vector3 holds only floats and gives false, a struct with a
    /// string gives true. Primitives must be stopped first, as an int has a field of type int and
    /// would recurse forever.
    /// </summary>
    static bool HoldsReferences(Type type) =>
        Array.Exists(
            FieldsOf(type),
            static field =>
                !field.FieldType.IsPrimitive
                && !field.FieldType.IsEnum
                && (!field.FieldType.IsValueType || HoldsReferences(field.FieldType))
        );

    static FieldInfo[] FieldsOf(Type type)
    {
        if (KnownFields.TryGetValue(type, out var known))
            return known;
        var fields = new List<FieldInfo>();
        // Reflection on a derived type leaves out the private fields of its bases, so each level
        // is asked for its own.
        for (var at = type; at != null && at != typeof(object); at = at.BaseType)
            fields.AddRange(at.GetFields(Fields));
        return KnownFields[type] = [.. fields];
    }
}
