using Halvik.Desktop;
using Vantor;

namespace Halvik.Tools;

/// Buys from the store without a window, and shows its books.
static class StoreCommand
{
    const string Usage = """
        ./tool store COMMAND ... [--data-dir DIR]

          buy PRODUCT [--store=ok|cancel|fail|none|die]
                      such as halvik.pearls20. "die" ends the process when the sale is on record and nothing is handed over;
                      fail:REASON is any other failure, such as fail:DuplicateTransaction
          pending     the sales that nobody has confirmed
        """;

    public static int Run(string[] args) =>
        args switch
        {
            ["buy", .. var rest] => Buy(new(rest, "store")),
            ["pending", .. var rest] => Pending(new(rest)),
            _ => throw new UsageException(Usage),
        };

    static int Buy(SaveSession session)
    {
        if (session.Arguments is not [var productID])
            throw new UsageException(Usage);
        session.Open();
        IAP.RequestProductData(LocalStore.Offer.ReadAll().Select(static offer => new ProductDefinition(offer.ID)));
        SaveSession.Settle();
        IAPCompletionEventArgs? outcome = null;
        IAP.PurchaseCompleted += (_, completion) => outcome = completion;
        IAP.PurchaseProduct(productID);
        SaveSession.Until(() => outcome != null);
        if (!outcome!.Success)
            throw new UsageException($"Nothing was bought: {outcome.Error}.");
        SaveSession.Settle();
        session.Save();
        Console.WriteLine($"Sold {productID} as {outcome.Receipt?.TransactionID}.");
        return session.Close();
    }

    static int Pending(SaveSession session)
    {
        session.ChooseDataFolder();
        foreach (var sale in Sales.File.Read().Pending)
            Console.WriteLine($"{sale.ProductID} {sale.TransactionID} {sale.PurchaseDate:u}");
        return 0;
    }
}
