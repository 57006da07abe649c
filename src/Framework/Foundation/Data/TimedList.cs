namespace Vantor.Util;

/// <summary>
/// The recent past: elements with the time at which they were added, oldest overwritten first. The storage grows from
/// `capacity` to `maxCapacity` before that; `maxDuration` is how far back its owner means to look.
/// A reference time of 0 or less stands for the time of the newest entry.
/// </summary>
public sealed class TimedList<T>
{
    public readonly int MaxCapacity;
    public readonly float MaxDuration;

    // Entries fill slots 0 to Count - 1; once the storage is full they go round in it.
    double[] times;
    T?[] objects;
    int nextIndex;

    public TimedList(int capacity, int maxCapacity, float maxDuration)
    {
        if (capacity < 1)
            throw new ArgumentException("Must have positive capacity", nameof(capacity));
        MaxCapacity = Math.Max(capacity, maxCapacity);
        MaxDuration = maxDuration;
        times = new double[capacity];
        objects = new T[capacity];
    }

    public int Count { get; private set; }
    public bool Empty => Count == 0;

    /// <summary>Adds an element. False when the time is not positive or lies before the newest entry.</summary>
    public bool Add(T element, double time)
    {
        if (time <= 0 || time < times[SlotOf(0)])
            return false;
        if (nextIndex == times.Length && times.Length < MaxCapacity)
        {
            var length = Math.Min(MaxCapacity, times.Length * 3 / 2 + 1);
            Array.Resize(ref times, length);
            Array.Resize(ref objects, length);
        }
        else if (nextIndex == times.Length)
        {
            nextIndex = 0;
        }
        (times[nextIndex], objects[nextIndex]) = (time, element);
        nextIndex++;
        Count = Math.Min(Count + 1, times.Length);
        return true;
    }

    /// <summary>Moves an equal element to the newest place, or adds it. True when it was there less than the allowance ago.</summary>
    public bool UpdateOrAdd(T element, double time, float maximumAllowedTimePassedSinceReferenceTime)
    {
        if (time <= 0 || time < times[SlotOf(0)])
            return false;
        var age = Count - 1;
        while (age >= 0 && !Equals(objects[SlotOf(age)], element))
            age--;
        if (age < 0)
        {
            Add(element, time);
            return false;
        }
        var before = times[SlotOf(age)];
        for (; age > 0; age--)
            (times[SlotOf(age)], objects[SlotOf(age)]) = (times[SlotOf(age - 1)], objects[SlotOf(age - 1)]);
        (times[SlotOf(0)], objects[SlotOf(0)]) = (time, element);
        return before > time - maximumAllowedTimePassedSinceReferenceTime;
    }

    /// <summary>The oldest element within the allowance before the reference time; the newest one when none is.</summary>
    public T? GetOldestElement(float maximumAllowedTimePassedSinceReferenceTime, double referenceTime, out double time)
    {
        time = 0;
        if (Count == 0)
            return default;
        var slot = SlotOf(Math.Max(0, CountWithin(maximumAllowedTimePassedSinceReferenceTime, referenceTime) - 1));
        time = times[slot];
        return objects[slot];
    }

    public T? GetOldestElement(float maximumAllowedTimePassedSinceMostRecentEntry, double referenceTime) =>
        GetOldestElement(maximumAllowedTimePassedSinceMostRecentEntry, referenceTime, out _);

    /// <summary>The newest element; the list must not be empty.</summary>
    public T GetMostRecentElement() => objects[SlotOf(0)]!;

    public bool Contains(T element, float maximumAllowedTimePassedSinceReferenceTime, double referenceTime)
    {
        for (var age = CountWithin(maximumAllowedTimePassedSinceReferenceTime, referenceTime) - 1; age >= 0; age--)
            if (Equals(objects[SlotOf(age)], element))
                return true;
        return false;
    }

    public void Clear() => Count = nextIndex = 0;

    /// <summary>How many of the newest entries lie within the allowance.</summary>
    int CountWithin(float allowance, double referenceTime)
    {
        if (Count == 0)
            return 0;
        var threshold = Math.Max(0, (referenceTime > 0 ? referenceTime : times[SlotOf(0)]) - allowance);
        var count = 0;
        while (count < Count && times[SlotOf(count)] >= threshold)
            count++;
        return count;
    }

    /// <summary>The slot of the entry that is `age` places older than the newest.</summary>
    int SlotOf(int age)
    {
        var slot = nextIndex - 1 - age;
        return slot >= 0 ? slot : Math.Max(0, slot + Count);
    }

    static bool Equals(T? one, T? other) => EqualityComparer<T>.Default.Equals(one, other);
}
