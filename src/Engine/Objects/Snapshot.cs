using System.Buffers;

namespace Vantor.Engine;

/// <summary>A copy of a list in a borrowed array, for a `foreach` during which the list may change.</summary>
ref struct Snapshot<T>
{
    readonly T[] items;
    readonly int count;
    int at = -1;

    public Snapshot(List<T> list)
    {
        count = list.Count;
        items = ArrayPool<T>.Shared.Rent(count);
        list.CopyTo(items);
    }

    public readonly T Current => items[at];

    public readonly Snapshot<T> GetEnumerator() => this;

    public bool MoveNext() => ++at < count;

    public readonly void Dispose() => ArrayPool<T>.Shared.Return(items, clearArray: true);
}

static class SnapshotExtensions
{
    public static Snapshot<T> Snapshot<T>(this List<T> list) => new(list);
}
