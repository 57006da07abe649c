using Vantor.Engine;

namespace Vantor.Util;

/// <summary>
/// Lists as stacks (top = last) and queues (front = first), random picks and shuffles.
/// The draws per call are fixed: callers with a seeded generator get the same result on every device.
/// </summary>
public static class CollectionUtil
{
    static Random? random;

    static CollectionUtil() => FreshStart.Add(static () => random = null);

    /// <summary>The random generator of every operation that is given none.</summary>
    public static Random CollectionUtilRandom
    {
        get => random ??= new Random(GlobalRandom.NewSeed());
        set => random = value;
    }

    public static void Push<T>(this IList<T> stack, T obj) => stack.Add(obj);

    public static T Peek<T>(this IList<T> stack) => stack[^1];

    public static void Enqueue<T>(this IList<T> queue, T obj) => queue.Add(obj);

    public static T Pop<T>(this IList<T> stack)
    {
        var top = stack[^1];
        stack.RemoveAt(stack.Count - 1);
        return top;
    }

    public static T Dequeue<T>(this IList<T> queue)
    {
        var front = queue[0];
        queue.RemoveAt(0);
        return front;
    }

    public static T? RandomElement<T>(this IList<T>? list, Random? rng = null) =>
        list is { Count: > 0 } ? list[(rng ?? CollectionUtilRandom).Next(list.Count)] : default;

    /// <summary>Picks with a chance proportional to each element's weight. Asks for every weight twice.</summary>
    public static T? RandomElementWeighted<T>(this IList<T>? list, Func<T, float> weightFunction, Random? rng = null)
    {
        if (list is not { Count: > 0 })
            return default;
        double total = 0;
        foreach (var element in list)
            total += weightFunction(element);
        var target = (float)total * (float)(rng ?? CollectionUtilRandom).NextDouble();
        float sum = 0;
        foreach (var element in list)
            if ((sum += weightFunction(element)) >= target)
                return element;
        return default;
    }

    public static void Shuffle<T>(this IList<T> list, Random? rng = null)
    {
        rng ??= CollectionUtilRandom;
        for (var i = 0; i < list.Count - 1; i++)
        {
            var j = rng.Next(i, list.Count);
            (list[i], list[j]) = (list[j], list[i]);
        }
    }

    public static List<T> ToShuffledList<T>(this IEnumerable<T> collection, Random? rng = null)
    {
        rng ??= CollectionUtilRandom;
        List<T> result = [];
        foreach (var element in collection)
        {
            var j = rng.Next(0, result.Count + 1);
            result.Add(element);
            (result[j], result[^1]) = (result[^1], result[j]);
        }
        return result;
    }
}
