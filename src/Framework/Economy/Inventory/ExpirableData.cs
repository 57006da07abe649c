using Vantor.Config;
using Vantor.Util;

namespace Vantor.Saving;

/// <summary>Until when the timed items last that were granted in play.</summary>
public sealed class ExpirableData : ReflectionSerializable
{
    Dictionary<string, DateTime> ExpirationDates = [];

    /// <summary>The minimum date for an item that was never granted.</summary>
    public DateTime GetExpirationDate(string id) => ExpirationDates.GetValueOrDefault(id);

    /// <summary>With a save game the item tells of its new date.</summary>
    public void SetExpirationDate(string id, DateTime expiration, ISaveGameBase? saveGame)
    {
        ExpirationDates[id] = PropertyList.NearestPListDateTime(expiration);
        if (saveGame != null)
            ConfigManager.Instance.App?.Expirables.Get(id)?.UpdateExpirationDate(saveGame);
    }

    /// <summary>
    /// The clock was ahead: what was granted by it, and so ends nearer to the wrong time than to the right one, lasts as long as
    /// it would have.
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

    /// <summary>Dates in the past make no difference.</summary>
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
