using Vantor.Saving;
using Vantor.Util;

/// Unlocked achievements, and the counters that rules raise while the player fishes.
public sealed class AchievementsData : ReflectionSerializable
{
    /// One bit for each achievement, by its unique index.
    ulong Unlocked;
    Dictionary<string, int> TrackedData = [];
    Dictionary<string, TrackedDate> TrackedDates = [];

    /// How many days in a row a daily goal was met.
    public sealed record TrackedDate
    {
        public int Count { get; set; }

        /// The last day that counted, or the day before today once today's counting has begun.
        public DateTime Date { get; set; }

        /// Today's counter has been cleared.
        public bool WasReset { get; set; }

        public bool Equals(TrackedDate? other) => other != null && Count == other.Count && Date == other.Date;

        public override int GetHashCode() => HashCode.Combine(Count, Date);
    }

    public bool this[int uniqueIndex]
    {
        get => BitSetUtil.IsBitSet(Unlocked, uniqueIndex);
        set => Unlocked = BitSetUtil.SetBit(Unlocked, uniqueIndex, value);
    }

    public ulong UnlockedAchievementSet => Unlocked;
    public IEnumerable<int> UnlockedAchievements => Enumerable.Range(0, EvaluatedAchievement.MaxCount).Where(index => this[index]);

    public int IncrementTrackedData(string id, int amount) => TrackedData[id] = GetTrackedData(id) + amount;

    public int GetTrackedData(string id) => TrackedData.GetValueOrDefault(id);

    public IEnumerable<string> GetTrackedDataIDs() => TrackedData.Keys;

    public void SetTrackedData(string id, int amount)
    {
        if (amount == 0)
            TrackedData.Remove(id);
        else
            TrackedData[id] = amount;
    }

    /// Begins a new day: clears the counter once, and breaks a streak that missed a day.
    public void ResetOldTrackedDateAndData(string id, DateTime now)
    {
        var yesterday = now.Date.AddDays(-1);
        var streak = TrackedDates.GetValueOrDefault(id);
        if (streak != null && (streak.Date.IsDoneFor(now) || streak.Date == yesterday && streak.WasReset))
            return;
        TrackedDates[id] = new()
        {
            Count = streak?.Date == yesterday ? streak.Count : 0,
            Date = yesterday,
            WasReset = true,
        };
        TrackedData.Remove(id);
    }

    /// Today's goal is met; returns the length of the streak.
    public int IncrementTrackedDate(string id, DateTime now)
    {
        var streak = TrackedDates.GetValueOrDefault(id);
        if (streak != null && streak.Date.IsDoneFor(now))
            return streak.Count;
        var count = streak?.Date == now.Date.AddDays(-1) ? streak.Count + 1 : 1;
        TrackedDates[id] = new() { Count = count, Date = now.Date };
        return count;
    }

    /// The length of the streak if today's goal is met already, else 0.
    public int GetStreak(string id, DateTime now) =>
        TrackedDates.GetValueOrDefault(id) is { } streak && streak.Date.IsDoneFor(now) ? streak.Count : 0;
}
