using System.Text;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

/// <summary>
/// What the player has landed: the best of each species at each lake, the kept fish, the last one, and how many there were.
/// </summary>
public sealed partial class FishCaughtData : ReflectionSerializable
{
    /// <summary>The number of slots for kept fish.</summary>
    public const int MaxRecentFishCount = 6;

    public List<FishCaughtEntry> InterestingFish = [];

    [AllowNullEntries]
    public FishCaughtEntry?[] RecentCatches = new FishCaughtEntry?[MaxRecentFishCount];

    [Optional]
    public FishCaughtEntry? LastFishCaught;

    /// <summary>A catch that the player has neither kept nor released yet, also after leaving the water. No outing begins with one.</summary>
    [Optional]
    public FishCaughtEntry? InHand;

    /// <summary>How many fish were caught, by lake.</summary>
    public Dictionary<string, int> FishCount = [];

    IEnumerable<FishCaughtEntry?> AllFish => [.. RecentCatches, .. InterestingFish, LastFishCaught, InHand];

    IEnumerable<string?> Landings => AllFish.Select(static fish => fish?.Landed.ToString()).Order(StringComparer.Ordinal);

    /// <summary>
    /// Whether the player caught or sold fish in one that they did not in the other. A catch in hand goes on ice by itself, which is no play.
    /// </summary>
    public bool DiffersInProgressFrom(FishCaughtData other) =>
        !Landings.SequenceEqual(other.Landings)
        || DiffersFrom(other, ignoring: [nameof(InterestingFish), nameof(RecentCatches), nameof(LastFishCaught), nameof(InHand)]);

    /// <summary>Corrects the dates of catches. A fish that was kept at an unknown time need not wait anew.</summary>
    public void CorrectDates(KnownTime time)
    {
        foreach (var entry in AllFish)
            entry?.CorrectDate(time);
    }

    /// <summary>Records a landed fish. An equal or smaller one leaves the old record in place. Only legends have a name.</summary>
    public void CaughtFish(Game game, FishEntry fish, string? name)
    {
        var (entry, lake) = (new FishCaughtEntry(fish, game, GameTime.Now, fish.IsLegendary ? name : null), game.Lake);
        var before = InterestingFishErrorStatus();
        LastFishCaught = entry;
        var known = InterestingFish.FindIndex(record => record.Fish.FishID == entry.Fish.FishID && record.GetLake() == lake);
        if (known < 0)
            InterestingFish.Add(entry);
        else if (entry.Fish > InterestingFish[known].Fish)
            InterestingFish[known] = entry;
        if (before == "NoError" && InterestingFishErrorStatus() is not "NoError" and var status)
            WarnOfOverflow(status, entry, lake);
        FishCount[lake.ID] = FishCount.GetValueOrDefault(lake.ID) + 1;
    }

    void WarnOfOverflow(string status, FishCaughtEntry entry, Lake lake)
    {
        var text = new StringBuilder(
            $"Error Type: {status}\nAdded Fish ID: {entry.Fish.FishID}\nAdded Fish Lake: {lake.Name}\nPrevious Interesting Fish:\n"
        );
        for (var i = 0; i < InterestingFish.Count; i++)
            text.Append($"  {i} — ID: {InterestingFish[i].Fish.FishID} — Lake: {InterestingFish[i].GetLake()?.Name}\n");
        Log.TagW("InterestingFishOverflow", text.ToString());
    }

    public string InterestingFishErrorStatus() =>
        InterestingFish.Count > VeveduZoz.Instance.Lakes.Sum(CountSpecies) ? "ExcessFish"
        : InterestingFish.GroupBy(KindAndLake).Any(group => group.Count() > 1) ? "DuplicateFish"
        : "NoError";

    static int CountSpecies(Lake lake) => lake.GetLocations().SelectMany(static spot => spot.GetFishInLocation()).Distinct().Count();

    /// <summary>A text, because grouping by a tuple is compiled at its first use, which would make the frame of the first catch late.</summary>
    static string KindAndLake(FishCaughtEntry entry) => $"{entry.Fish.FishID} {entry.GetLake()?.ID}";

    /// <summary>Drops fish from places that are gone, and all but the best of a species at a lake.</summary>
    public void TrimInterestingFish()
    {
        var best = InterestingFish
            .Where(entry => entry.GetLake() != null)
            .GroupBy(KindAndLake)
            .Select(group => group.MaxBy(entry => entry.Fish)!)
            .ToHashSet<FishCaughtEntry>(ReferenceEqualityComparer.Instance);
        InterestingFish.RemoveAll(entry => !best.Contains(entry));
    }

    /// <summary>The record of a species at a lake.</summary>
    public FishEntry? GetRecordsForLake(Lake lake, Fish fish) =>
        InterestingFish
            .Find(entry => entry.Fish.FishID == fish.ID && entry.Location != null && lake.LocationIDs.Contains(entry.Location))
            ?.Fish.ToFishEntry();

    public FishCaughtEntry? GetLargestFishAcrossAllLakes(string fishID) =>
        InterestingFish.Where(entry => entry.Fish.FishID == fishID).MaxBy(entry => entry.Fish);

    /// <summary>How many fish were caught at a lake; without an id at all lakes.</summary>
    public int GetFishCountAtLake(string? lakeID) =>
        string.IsNullOrEmpty(lakeID) ? FishCount.Values.Sum() : FishCount.GetValueOrDefault(lakeID);

    /// <summary>Removes damaged entries, so that one does not make the whole save unreadable.</summary>
    public override bool Validate()
    {
        InterestingFish ??= [];
        FishCount ??= [];
        InterestingFish.RemoveAll(entry => entry?.Validate() != true);
        if (LastFishCaught?.Validate() == false)
            LastFishCaught = null;
        RecentCatches = [.. (RecentCatches ?? []).Select(entry => entry?.Validate() == true ? entry : null)];
        if (RecentCatches.Length > MaxRecentFishCount)
            RecentCatches = [.. RecentCatches.OfType<FishCaughtEntry>().OrderByDescending(entry => entry.Fish).Take(MaxRecentFishCount)];
        Array.Resize(ref RecentCatches, MaxRecentFishCount);
        return true;
    }

    public override bool HasNontrivialData() =>
        InterestingFish.Count > 0 || LastFishCaught != null || RecentCatches.Any(entry => entry != null);

    /// <summary>Whether two records differ. The fish that was caught last does not count, as it is only kept to be shown.</summary>
    public override bool DiffersFrom(ReflectionSerializable? other) =>
        other is not FishCaughtData data
        || !RecentCatches.SequenceEqual(data.RecentCatches)
        || !InterestingFish.SequenceEqual(data.InterestingFish)
        || !FishCount.DictionaryEquals(data.FishCount);
}
