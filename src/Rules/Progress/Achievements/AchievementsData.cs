using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

/// <summary>Unlocked achievements, and the counters that rules raise while the player fishes.</summary>
public sealed class AchievementsData : ReflectionSerializable
{
    /// <summary>One bit for each achievement, by its unique index.</summary>
    ulong Unlocked;
    Dictionary<string, int> TrackedData = [];
    Dictionary<string, TrackedDate> TrackedDates = [];

    /// <summary>The streaks as they were by a server's time, of those that went on without one.</summary>
    [Optional, IgnoreDifferences]
    Dictionary<string, TrackedDate> KnownStreaks = [];

    /// <summary>How many days in a row a daily goal was met.</summary>
    public sealed record TrackedDate
    {
        public int Count { get; set; }

        /// <summary>The last day whose goal was met, or yesterday once today's counting has begun.</summary>
        public DateTime Date { get; set; }

        /// <summary>Whether today's counter has been cleared.</summary>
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

    /// <summary>Begins a new day: clears the counter once, and breaks a streak that missed a day.</summary>
    public void ResetOldTrackedDateAndData(string id, DateTime now)
    {
        var yesterday = now.Date.AddDays(-1);
        var streak = TrackedDates.GetValueOrDefault(id);
        if (streak != null && (streak.Date.IsDoneFor(now) || streak.Date == yesterday && streak.WasReset))
            return;
        KeepKnown(id, streak);
        TrackedDates[id] = new()
        {
            Count = streak?.Date == yesterday ? streak.Count : 0,
            Date = yesterday,
            WasReset = true,
        };
        TrackedData.Remove(id);
    }

    /// <summary>Notes that today's goal is met and returns the length of the streak.</summary>
    public int IncrementTrackedDate(string id, DateTime now)
    {
        var streak = TrackedDates.GetValueOrDefault(id);
        if (streak != null && streak.Date.IsDoneFor(now))
            return streak.Count;
        KeepKnown(id, streak);
        var count = streak?.Date == now.Date.AddDays(-1) ? streak.Count + 1 : 1;
        TrackedDates[id] = new() { Count = count, Date = now.Date };
        return count;
    }

    void KeepKnown(string id, TrackedDate? streak)
    {
        if (KnownTime.IsMissing && streak != null)
            KnownStreaks.TryAdd(id, streak);
    }

    /// <summary>Brings back streaks that went on, or ended, on days that cannot have been.</summary>
    public void CorrectDates(KnownTime time)
    {
        foreach (var (id, known) in KnownStreaks)
            if (TrackedDates.GetValueOrDefault(id) is { } streak && (streak.Date > time.Now || streak.Date < known.Date))
                TrackedDates[id] = known;
        KnownStreaks.Clear();
    }

    /// <summary>The length of the streak if today's goal is met already, else 0.</summary>
    public int GetStreak(string id, DateTime now) =>
        TrackedDates.GetValueOrDefault(id) is { } streak && streak.Date.IsDoneFor(now) ? streak.Count : 0;
}
