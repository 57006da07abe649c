using Vantor.Config;
using Vantor.Util;

namespace Vantor.Saving;

/// <summary>The expiration dates of the timed items that were granted in play.</summary>
public sealed class ExpirableData : ReflectionSerializable
{
    Dictionary<string, DateTime> ExpirationDates = [];

    /// <summary>When an item expires; the minimum date for one that was never granted.</summary>
    public DateTime GetExpirationDate(string id) => ExpirationDates.GetValueOrDefault(id);

    /// <summary>Sets when an item expires. With a save game a notification is sent too.</summary>
    public void SetExpirationDate(string id, DateTime expiration, ISaveGameBase? saveGame)
    {
        ExpirationDates[id] = PropertyList.NearestPListDateTime(expiration);
        if (saveGame != null)
            ConfigManager.Instance.App?.Expirables.Get(id)?.UpdateExpirationDate(saveGame);
    }

    /// <summary>
    /// Corrects dates after the clock was found to be ahead. An item that was granted by the wrong time, as it ends nearer to
    /// that, lasts as long as it would have.
    /// </summary>
    public void SetBack(DateTime wrong, DateTime right)
    {
        foreach (var (id, date) in ExpirationDates.ToArray())
            if (date - right > wrong - date)
                ExpirationDates[id] = date - (wrong - right);
    }

    public static Dictionary<string, DateTime> Cleaned(DateTime now, Dictionary<string, DateTime> dates) =>
        dates.Where(entry => entry.Value >= now).ToDictionary();

    Dictionary<string, DateTime> Running => Cleaned(GameTime.Now, ExpirationDates);

    /// <summary>Whether two records differ; dates in the past make no difference.</summary>
    public override bool DiffersFrom(ReflectionSerializable? other) =>
        other is not ExpirableData data || !Running.DictionaryEquals(data.Running);

    public override bool HasNontrivialData() => Running.Count > 0;

    public override bool Validate()
    {
        ExpirationDates = Running;
        return true;
    }

    public override string ToString() =>
        $"[ExpirableData: {{{string.Join(", ", ExpirationDates.Select(entry => $"{entry.Key}={entry.Value}"))}}}]";
}
