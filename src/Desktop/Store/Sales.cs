using Vantor;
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

    /// <summary>The day on which the player last took each product.</summary>
    public IReadOnlyDictionary<string, DateOnly> LastTaken { get; init; } = new Dictionary<string, DateOnly>();

    public PurchaseReceipt? PendingOf(string productID) => Pending.FirstOrDefault(sale => sale.ProductID == productID);

    public bool WasTaken(string productID, DateOnly day) => LastTaken.TryGetValue(productID, out var last) && last.IsDoneFor(day);

    /// <summary>These books with one more sale. Without a day it does not count towards the daily limit.</summary>
    public Sales With(PurchaseReceipt sale, DateOnly? day) =>
        this with
        {
            Pending = [.. Pending, sale],
            LastTaken = day is { } today ? new Dictionary<string, DateOnly>(LastTaken) { [sale.ProductID] = today } : LastTaken,
        };

    public Sales Without(PurchaseReceipt sale) => this with { Pending = [.. Pending.Where(other => other != sale)] };
}
