using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

/// <summary>The ledger of this game also opens lake locations.</summary>
[SerializationInclusionStrategy(InclusionStrategyLevel.None, InclusionStrategyLevel.None)]
public sealed class MergedTransactionData : MergedTransactionDataBase
{
    HashSet<string>? knownLocations;

    /// <summary>Whether a transaction gave the location, or one on the lake of that id.</summary>
    public bool IsLocationUnlocked(string locationID) =>
        (knownLocations ??= AllTransactions.SelectMany(LocationsOf).ToHashSet()).Contains(locationID);

    static IEnumerable<string> LocationsOf(TransactionData transaction) =>
        transaction.Contents.OfType<AwardEntryLakeLocation>().Select(entry => entry.LocationID);

    /// <summary>Opens the location that a transaction gave, and its lake.</summary>
    protected override void TransactionAdded(TransactionData transaction)
    {
        foreach (var id in LocationsOf(transaction).ToArray())
        {
            if (VeveduZoz.Instance.LakeLocations.Get(id) is not { } location)
                continue;
            transaction.Contents.AddLakeLocation(location.Lake?.ID ?? "");
            ForgetTotals();
            (transaction.SaveGame as SaveGame)?.Lakes.UnlockLakeLocation(location);
        }
    }

    protected override void ForgetTotals()
    {
        base.ForgetTotals();
        knownLocations = null;
    }
}
