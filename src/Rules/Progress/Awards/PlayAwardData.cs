/*
 * Keeps two lists of award ids in the save game, which PlayAwardManager uses to give each award
 * once and to know which ones still need a notice.
 */
using Vantor.Saving;

namespace Halvik;

/// <summary>Which automatic awards were given, and of which the player has not been told yet.</summary>
public sealed class PlayAwardData : ReflectionSerializable
{
    List<string> Awarded = [];
    List<string> NeedNotification = [];

    public bool HasBeenAwarded(string id) => Awarded.Contains(id);

    public void SetAwarded(string id, bool awarded) => Set(Awarded, id, awarded);

    /// <summary>
    /// Also true for an id that was never awarded, since only pending notices are listed.
    /// </summary>
    public bool HasNotified(string id) => !NeedNotification.Contains(id);

    public void SetNotified(string id, bool newNotified) => Set(NeedNotification, id, !newNotified);

    /// <summary>
    /// A copy, so a caller can mark awards as notified while going through it.
    /// </summary>
    public string[] RewardsNeedingNotification => [.. NeedNotification];

    /// <summary>Forgets awards that the catalogue no longer has.</summary>
    public void RemoveIDsExcept(IReadOnlySet<string> currentIDs)
    {
        // Copied to an array first, because SetAwarded removes from the list being searched.
        foreach (var id in Awarded.Where(id => !currentIDs.Contains(id)).ToArray())
        {
            SetAwarded(id, false);
            SetNotified(id, true);
        }
    }

    public override bool HasNontrivialData() => Awarded.Count > 0 || NeedNotification.Count > 0;

    static void Set(List<string> ids, string id, bool listed)
    {
        if (!listed)
            ids.Remove(id);
        else if (!ids.Contains(id))
            ids.Add(id);
    }
}
