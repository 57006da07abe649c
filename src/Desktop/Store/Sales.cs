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

    /// <summary>The day on which each game last took each product. Earlier versions kept one day for all games on the device.</summary>
    public IReadOnlyDictionary<string, DateOnly> LastTaken { get; init; } = new Dictionary<string, DateOnly>();

    public PurchaseReceipt? PendingOf(string productID) => Pending.FirstOrDefault(sale => sale.ProductID == productID);

    public bool WasTaken(string productID, DateOnly day) =>
        Array.Exists([KeyOf(productID), productID], key => LastTaken.TryGetValue(key, out var last) && last.IsDoneFor(day));

    static string KeyOf(string productID) => $"{productID} {SaveGameExtensions.CurrentSaveID}";

    /// <summary>These books with one more sale. Without a day it does not count towards the daily limit.</summary>
    public Sales With(PurchaseReceipt sale, DateOnly? day) =>
        this with
        {
            Pending = [.. Pending, sale],
            LastTaken = day is { } today
                ? new Dictionary<string, DateOnly>(LastTaken.Where(taken => taken.Value.IsDoneFor(today)))
                {
                    [KeyOf(sale.ProductID)] = today,
                }
                : LastTaken,
        };

    public Sales Without(PurchaseReceipt sale) => this with { Pending = [.. Pending.Where(other => other != sale)] };
}
