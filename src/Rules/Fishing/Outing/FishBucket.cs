using Vantor.Util;

namespace Halvik;

/// <summary>The fish of one outing, in the order of the catch. Rules about a catch see it.</summary>
public sealed class FishBucket
{
    const string ContextKey = "Bucket";

    readonly List<FishEntry> fish = [];

    public IReadOnlyList<FishEntry> AllFish => fish;
    public FishEntry? LastFish => fish.LastOrDefault();

    public void AddFish(FishEntry entry) => fish.Add(entry);

    public static FishBucket? FromContext(EvaluatorVariables? context) => context?.GetContextValue<FishBucket>(ContextKey);

    /// <summary>
    /// Tells rules about the fish: the latest is "Fish.", the first one "Fish.First.", the one before the latest "Fish.Last.";
    /// "Fish.Record." is the saved record of the latest one's species at this lake, as it was before this catch.
    /// </summary>
    public void AddToContext(EvaluatorVariables context, Game? game)
    {
        context.SetContextValue(ContextKey, this);
        if (LastFish is not { } latest)
            return;
        Describe(latest, "Fish.");
        Describe(fish[0], "Fish.First.");
        if (fish.Count > 1)
            Describe(fish[^2], "Fish.Last.");
        if (
            game != null
            && SaveGame.SaveGameFromContext(context)?.GameData.Fish.GetRecordsForLake(game.Lake, latest.ReferenceFish!) is { } record
        )
            Describe(record, "Fish.Record.");
        context["Bucket.Count"] = fish.Count;
        context["Bucket.Weight"] = GetWeightOfFishInBucket("", 0);

        void Describe(FishEntry entry, string prefix)
        {
            context[prefix + "Weight"] = Weight(entry);
            context[prefix + "Length"] = Length(entry);
            context[prefix + "Size"] = (int)entry.Size.FishLevel;
            context[prefix + "Scale"] = entry.Size.FishScale;
            context[prefix + "Legendary"] = entry.IsLegendary ? 1 : 0;
            context[prefix + entry.ReferenceFish!.ID] = 1;
        }
    }

    static float Weight(FishEntry entry) => entry.ReferenceFish!.Weight[entry];

    static float Length(FishEntry entry) => entry.ReferenceFish!.Length[entry];

    public int GetNumberOfFishInBucket(string fishID) => (int)CountFish(fishID, 0, static _ => 1);

    /// <summary>Adds up the weights as the player reads them beside the fish, so that a score is the sum of what stands below it.</summary>
    public float GetWeightOfFishInBucket(string fishID, int topLimit) =>
        CountFish(fishID, topLimit, static fish => Units.WeightAsRead(Weight(fish)));

    public float GetLengthOfFishInBucket(string fishID, int topLimit) =>
        CountFish(fishID, topLimit, static fish => Units.Tenths(Length(fish)));

    public IEnumerable<float> GetWeights(string fishID) => FishOf(fishID).Select(Weight);

    /// <summary>The caught fish of a species; an empty id means all fish.</summary>
    IEnumerable<FishEntry> FishOf(string fishID) =>
        fishID == "" ? fish : fish.Where(entry => entry.ReferenceFish!.FishType == fishID || entry.ReferenceFish.ID == fishID);

    /// <summary>
    /// Sums up a value of the fish. With a limit only the best count: by size within a species, by the value itself among all.
    /// </summary>
    float CountFish(string fishID, int topLimit, Func<FishEntry, float> valueGetter)
    {
        var counted = FishOf(fishID);
        if (topLimit > 0)
            counted = (fishID == "" ? counted.OrderByDescending(valueGetter) : counted.OrderByDescending(entry => entry.Size)).Take(
                topLimit
            );
        return counted.Sum(valueGetter);
    }
}
