/*
 * Copies, fills and prunes lists through extension methods that work independently; only the copy
 * builds a new list, the others change the list they are called on.
 */
using System.Collections;

namespace Vantor.Util;

public static class ListExtensions
{
    /// <summary>A deep copy by the rules of `DictionaryExtensions.Clone`.</summary>
    public static List<object?> Clone(this IList list)
    {
        var copy = new List<object?>(list.Count);
        for (var i = 0; i < list.Count; i++)
            copy.Add(DictionaryExtensions.CloneValue(list[i]));
        return copy;
    }

    public static void AddIfUnique<T>(this IList<T> list, T addedElement)
    {
        if (!list.Contains(addedElement))
            list.Add(addedElement);
    }

    /// <summary>Stores the item into the empty slot nearest to the target; nothing happens when there is none.</summary>
    public static void AddToNearestNullPosition<T>(this IList<T?> list, int targetPosition, T item, bool forwardFirst)
        where T : class
    {
        // Distance 0 tests the target itself, then each round moves one slot outwards on both
        // sides: in a list of 5 with target 2 and forwardFirst, the order is 2, 3, 1, 4, 0. Slots
        // beyond either end are skipped.
        for (var distance = 0; distance < list.Count; distance++)
        {
            var (forward, backward) = (targetPosition + distance, targetPosition - distance);
            var (first, second) = forwardFirst ? (forward, backward) : (backward, forward);
            foreach (var slot in (ReadOnlySpan<int>)[first, second])
                if (slot >= 0 && slot < list.Count && list[slot] == null)
                {
                    list[slot] = item;
                    return;
                }
        }
    }

    public static void StrikeWhere<T>(this IList<T> list, Predicate<T> where)
    {
        // Goes backwards because RemoveAt shifts the later items down; those are tested already,
        // so none is skipped.
        for (var i = list.Count - 1; i >= 0; i--)
            if (where(list[i]))
                list.RemoveAt(i);
    }
}
