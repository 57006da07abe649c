using Vantor.Config;
using Vantor.Util;

namespace Vantor.Saving;

/// <summary>The expiration dates of the timed items that were granted in play.</summary>
public sealed class ExpirableData : ReflectionSerializable
{
    Dictionary<string, DateTime> ExpirationDates = [];

    /// <summary>The items that were granted while the time was not known.</summary>
    [Optional, IgnoreDifferences]
    Dictionary<string, GuessedGrant> Guessed = [];

    /// <summary>The dates that were corrected.</summary>
    [Optional, IgnoreDifferences]
    Dictionary<string, CorrectedExpiration> Corrected = [];

    /// <summary>A corrected date, and what it was before. Two devices may correct the same one differently.</summary>
    public sealed record CorrectedExpiration
    {
        public DateTime Expires { get; set; }
        public DateTime Written { get; set; }
    }

    /// <summary>Grants whose dates are guesses, with what is needed to work the expiration date out again.</summary>
    public sealed record GuessedGrant
    {
        /// <summary>When the item expired without them.</summary>
        public DateTime Before { get; set; }

        /// <summary>The date of the first one, and its `KnownTime.GuessedAt`.</summary>
        public DateTime Start { get; set; }

        [Optional]
        public string? GuessedAt { get; set; }
        public int Count { get; set; }

        /// <summary>The purchases that the first one extended.</summary>
        [Optional]
        public List<string> Bought { get; set; } = [];

        [Optional]
        public List<LaterGrant> Later { get; set; } = [];
    }

    /// <summary>A grant after the first one: its date, and the purchases that it extended.</summary>
    public sealed record LaterGrant
    {
        public DateTime Start { get; set; }

        [Optional]
        public string? GuessedAt { get; set; }
        public List<string> Bought { get; set; } = [];
    }

    /// <summary>When an item expires; the minimum date for one that was never granted.</summary>
    public DateTime GetExpirationDate(string id) => ExpirationDates.GetValueOrDefault(id);

    /// <summary>Sets when an item expires. With a save game a notification is sent too.</summary>
    public void SetExpirationDate(string id, DateTime expiration, ISaveGameBase? saveGame)
    {
        ExpirationDates[id] = PropertyList.NearestPListDateTime(expiration);
        if (saveGame != null)
            ConfigManager.Instance.App?.Expirables.Get(id)?.UpdateExpirationDate(saveGame);
    }

    /// <summary>Notes that an item is about to be granted at a date that may be wrong.</summary>
    public void NoteGuess(string id, DateTime date, IEnumerable<string> bought)
    {
        var start = PropertyList.NearestPListDateTime(date);
        if (Guessed.TryGetValue(id, out var grant))
            grant.Later.Add(
                new()
                {
                    Start = start,
                    GuessedAt = KnownTime.GuessedAt,
                    Bought = [.. bought],
                }
            );
        else
            Guessed[id] = grant = new()
            {
                Before = GetExpirationDate(id),
                Start = start,
                GuessedAt = KnownTime.GuessedAt,
                Bought = [.. bought],
            };
        grant.Count++;
    }

    /// <summary>
    /// Works out anew when items expire that were granted by a guessed date. The ledger must be corrected before, since what was
    /// bought is extended by them.
    /// </summary>
    public void CorrectDates(KnownTime time, ISaveGameBase saveGame)
    {
        foreach (var (id, grant) in Guessed.ToArray())
        {
            if (ConfigManager.Instance.App?.Expirables.Get(id) is not { } item)
                continue;
            var end = grant.Before;
            for (var count = 0; count < grant.Count; count++)
            {
                var (start, guessedAt, bought) = grant.Later.ElementAtOrDefault(count - 1) is { } later
                    ? (later.Start, later.GuessedAt, later.Bought)
                    : (grant.Start, grant.GuessedAt, grant.Bought);
                var running = new[]
                {
                    end,
                    time.Correct(start, guessedAt),
                    saveGame.TransactionsBase.GetExpirationDate(item, bought),
                }.Max();
                end = item.CalculateExpirationDate(running);
            }
            Guessed.Remove(id);
            var written = WrittenDate(id);
            SetExpirationDate(id, end, saveGame);
            Corrected[id] = new() { Expires = GetExpirationDate(id), Written = written };
        }
    }

    /// <summary>When an item expires by the date that was written when it was granted.</summary>
    DateTime WrittenDate(string id) =>
        Corrected.GetValueOrDefault(id) is { } corrected && corrected.Expires == GetExpirationDate(id)
            ? corrected.Written
            : GetExpirationDate(id);

    /// <summary>The items that have not expired. While the time is not known, that may be any of them.</summary>
    Dictionary<string, DateTime> Running =>
        KnownTime.Current is { } time ? ExpirationDates.Where(entry => entry.Value >= time.Now).ToDictionary() : ExpirationDates;

    /// <summary>Whether two records differ; dates in the past make no difference.</summary>
    public override bool DiffersFrom(ReflectionSerializable? other) =>
        other is not ExpirableData data || !Running.DictionaryEquals(data.Running);

    /// <summary>Whether two records differ in more than dates that are corrected without any play.</summary>
    public bool DiffersInProgressFrom(ExpirableData other)
    {
        var corrected = Guessed.Keys.Concat(other.Guessed.Keys).ToHashSet();
        return !Sure(this).DictionaryEquals(Sure(other));

        Dictionary<string, DateTime> Sure(ExpirableData data) =>
            data.Running.Keys.Where(id => !corrected.Contains(id)).ToDictionary(id => id, data.WrittenDate);
    }

    public override bool HasNontrivialData() => Running.Count > 0;

    /// <summary>Dates in the past stay: a clock that is ahead would take those of running items too.</summary>
    public override bool Validate()
    {
        ExpirationDates ??= [];
        Guessed ??= [];
        Corrected ??= [];
        return true;
    }

    public override string ToString() =>
        $"[ExpirableData: {{{string.Join(", ", ExpirationDates.Select(entry => $"{entry.Key}={entry.Value}"))}}}]";
}
