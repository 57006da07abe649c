using Vantor.Config;
using Vantor.Ui;

namespace Halvik;

/// <summary>Handles sales that were paid at the store, but whose goods the game did not hand over.</summary>
public static class LostIAPConsumer
{
    const string Source = "PreviousUnconsumedPurchase";

    static IEnumerable<IInAppPurchase> Unconsumed =>
        VeveduZoz.Instance.InAppPurchases.Where(static product => product is { Consumable: true, UnconsumedTransactionID: not null });

    public static bool HasUnconsumedInAppPurchases() => Unconsumed.Any();

    /// <summary>Confirms the sales whose goods are in the ledger, and asks whether to apply the others.</summary>
    public static void ReportUnconsumedInAppPurchases(SaveGame saveGame)
    {
        var pending = new List<IStoreItem>();
        foreach (var product in Unconsumed.ToArray())
        {
            if (saveGame.Transactions.TransactionExists(product.UnconsumedTransactionID!))
                product.ConsumeOnceSaved(saveGame);
            else if (VeveduZoz.Instance.Store.Where(item => item.Product == product).ToArray() is [var only])
                pending.Add(only);
        }
        if (pending.Count == 0)
            return;
        var question =
            pending.Count == 1
                ? "There is a pending purchase. Would you like to apply it to your account now?"
                : $"There are {pending.Count} pending purchases. Would you like to apply them to your account now?";
        MessageQueueManager.Instance.GameMessages.QueueMessage(question, "", Decide, "Yes", "No");

        void Decide(MessageQueue.MessageResult answer)
        {
            if (answer.Result != DialogResult.Yes)
                return;
            // A sale that was delivered while the question waited must not be bought again.
            foreach (var item in pending.Where(static item => item.Product!.UnconsumedTransactionID != null))
                item.Purchase(saveGame, Source, restoring: true).HandlePurchaseResult(saveGame, null, null, null);
        }
    }
}
