/*
 * Runs a purchase through the game's own BuyCommand inside a SaveSession, or lists the sales still
 * pending. Buying needs its order kept: check the argument, open the session, buy, let frames
 * pass, save, close. Listing opens no game; it only chooses the data folder and reads the sales
 * file.
 */
using Halvik.Desktop;
using Vantor;
using Vantor.Config.File;
using Vantor.Ui;

namespace Halvik.Tools;

/// <summary>Buys from the store without a window, and shows its books.</summary>
static class StoreCommand
{
    public const string Usage = """
        ./tool store COMMAND ... [--data-dir DIR]

          buy PRODUCT [--store=ok|cancel|fail|none|die]
                      such as halvik.pearls20. "die" ends the process when the sale is on record and nothing is handed over;
                      fail:REASON is any other failure, such as fail:DuplicateTransaction
          pending     the sales that nobody has confirmed
        """;

    public static int Run(string[] args) =>
        args switch
        {
            ["buy", .. var rest] => Buy(new(rest, LocalStore.Answer)),
            ["pending", .. var rest] => Pending(new(rest)),
            _ => throw new UsageException(Usage),
        };

    static int Buy(SaveSession session)
    {
        // Exactly one argument must be there, and this is checked before the session is opened.
        if (session.Arguments is not [var productID])
            throw new UsageException(Usage);
        session.Open();
        var item =
            VeveduZoz.Instance.Store.OfType<StoreItem>().FirstOrDefault(item => item.Product?.ProductID == productID)
            ?? throw new UsageException(
                $"The store has no \"{productID}\". It sells {string.Join(", ", LocalStore.Offer.ReadAll().Select(static offer => offer.ID))}."
            );
        IAPCompletionEventArgs? answer = null;
        // The handler is attached before the purchase starts, so that a completion raised during
        // it is caught too. Its error is the first choice for the failure message below.
        IAP.PurchaseCompleted += (_, completion) => answer = completion;
        var outcome = BuyCommand.Buy(item, session.Game, 1, DialogResult.Yes);
        if (outcome != BuyCommand.Bought)
            throw new UsageException($"Nothing was bought: {answer?.Error ?? IAP.ProductListError ?? outcome}.");
        // The sale is verified a frame or two later.
        SaveSession.Settle();
        // Saving comes after settling, so that what the late verification changes in the game is
        // part of the save.
        session.Save();
        Console.WriteLine($"Bought {item.Name}.");
        return session.Close();
    }

    static int Pending(SaveSession session)
    {
        // The folder must be chosen before the sales file is read.
        session.ChooseDataFolder();
        foreach (var sale in Sales.File.Read().Pending)
            Console.WriteLine($"{sale.ProductID} {sale.TransactionID} {sale.PurchaseDate:u}");
        return 0;
    }
}
