using Vantor;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik.Desktop;

/// <summary>What the store has sold.</summary>
public sealed record Sales
{
    public static readonly KeptFile<Sales> File = new("sales.json")
    {
        IsSound = static sales => sales.Pending.All(static sale => sale is not null),
    };

    /// <summary>The sales that the game has not confirmed yet.</summary>
    public IReadOnlyList<PurchaseReceipt> Pending { get; init; } = [];

    /// <summary>
    /// The day on which each product was last taken, by product and either account or save: a game can get an account later in the day.
    /// All games of nobody's count as one, since they can be begun anew and their pearls go to whoever signs in. Earlier versions counted
    /// for the whole device, by the product alone.
    /// </summary>
    public IReadOnlyDictionary<string, DateOnly> LastTaken { get; init; } = new Dictionary<string, DateOnly>();

    public PurchaseReceipt? PendingOf(string productID) => Pending.FirstOrDefault(sale => sale.ProductID == productID);

    public bool WasTaken(string productID, DateOnly day) =>
        KeysOf(productID).Append(productID).Any(key => LastTaken.TryGetValue(key, out var last) && last.IsDoneFor(day));

    static string[] KeysOf(string productID) =>
        SaveGameExtensions.CurrentSaveGame is SaveGame game
            ? [$"{productID} {game.Identity.ID}", $"{productID} {game.GameData.SaveID}"]
            : [productID];

    /// <summary>These books with one more sale. Without a day it does not count towards the daily limit.</summary>
    public Sales With(PurchaseReceipt sale, DateOnly? day)
    {
        var after = this with { Pending = [.. Pending, sale] };
        if (day is not { } today)
            return after;
        var taken = LastTaken.Where(last => last.Value.IsDoneFor(today)).ToDictionary();
        foreach (var key in KeysOf(sale.ProductID))
            taken[key] = today;
        return after with { LastTaken = taken };
    }

    public Sales Without(PurchaseReceipt sale) => this with { Pending = [.. Pending.Where(other => other != sale)] };
}
