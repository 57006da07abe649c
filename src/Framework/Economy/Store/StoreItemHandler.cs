/*
 * Turns one purchase request into an IPurchaseResult. Purchase applies the checks and then takes
 * one of two paths. An item without a Product is paid from the save game's purse, and its outcome
 * is known on return; an item with one goes through the platform's store and gets a deferred
 * result, which the store's callback finishes. On both paths the goods enter the game before it is
 * saved.
 */
using Vantor.Analytics;
using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

namespace Vantor.Config;

/// <summary>Carries out the purchase of a store item, wherever that is defined.</summary>
sealed class StoreItemHandler(
    IStoreItem item,
    AwardData goods,
    Func<int> unitPrice,
    Func<ISaveGameBase?, EvaluatorVariables?, bool> isUnlockedByRule
)
{
    /// <summary>
    /// With `restoring` set, hidden, undeliverable and locked items pass, but a product must still
    /// be valid.
    /// </summary>
    public IPurchaseResult Purchase(ISaveGameBase game, string? location, int quantity, EvaluatorVariables? context, bool restoring)
    {
        var results = StoreItemUtil.PurchaseResultFactory;
        if (!restoring)
        {
            if (item.GetHidden(game, context))
                return results.CreateInvalidPurchaseResult();
            // The goods are checked before anything is paid, since what is paid must be delivered.
            if (!goods.IsValid(game))
                return results.CreateUndeliverablePurchaseResult(goods);
            if (!isUnlockedByRule(game, context))
                return results.CreateInvalidPurchaseResult();
        }
        if (item.Product == null)
            return BuyWithCurrency(game, location, quantity);
        return item.Product.Validity == InAppPurchaseValidity.Valid
            ? BuyFromStore(item.Product, game, quantity)
            : results.CreateInvalidProductPurchaseResult();
    }

    IDeferredPurchaseResult BuyFromStore(IInAppPurchase product, ISaveGameBase game, int quantity)
    {
        var result = StoreItemUtil.PurchaseResultFactory.CreateDeferredPurchaseResult();
        // False ends the result as canceled. A result may be finished before the caller asks for
        // the outcome, so it has to keep its state until then.
        if (!product.Purchase(Complete))
            result.Finish(DeferredPurchaseResultState.Cancel);
        return result;

        void Complete(IAPCompletionEventArgs completion)
        {
            if (completion.Success)
            {
                game.TransactionsBase.AddTransaction(TransactionOf(product, game, quantity));
                VantorAnalyticsEvents.StoreItemPurchased(item, quantity);
                result.Finish(DeferredPurchaseResultState.Success);
                // Comes last, because it saves the game and confirms the sale only if that
                // succeeds; the transaction must be in the game by then.
                product.ConsumeOnceSaved(game);
            }
            else if (completion.Canceled)
            {
                result.Finish(DeferredPurchaseResultState.Cancel);
            }
            else
            {
                EngineLog.Write(LogLevel.Error, $"Error during IAP of {product.ID}. {completion}");
                result.Finish(DeferredPurchaseResultState.Failure, completion);
            }
        }
    }

    /// <summary>
    /// The ledger's entry of a sale. It has the store's own id, so that a sale is credited once, however often the store
    /// reports it.
    /// </summary>
    TransactionData TransactionOf(IInAppPurchase product, ISaveGameBase game, int quantity)
    {
        var transaction = new TransactionData(game, product.UnconsumedTransactionID ?? Guid.NewGuid().ToString(), GameTime.Latest)
        {
            Source = product.ProductID,
        };
        // Entries are repeated rather than multiplied: 2 entries bought 3 times make 6.
        for (var copy = 0; copy < quantity; copy++)
            foreach (var entry in goods)
                transaction.Contents.Add(entry);
        return transaction;
    }

    IPurchaseResult BuyWithCurrency(ISaveGameBase game, string? location, int quantity)
    {
        var results = StoreItemUtil.PurchaseResultFactory;
        // A price of 0 passes, a negative one does not.
        if (item.VirtualCurrency is not { } currency || quantity < 1 || unitPrice() < 0)
            return results.CreateInvalidPurchaseResult();
        var purse = game.Currency.GetCurrency(currency);
        // Multiplied as long, since 50,000 * 50,000 = 2,500,000,000 would wrap to a negative int.
        // Such a cost fails without reaching Spend.
        var cost = (long)unitPrice() * quantity;
        // The shortage counts from the lower balance: a cost of 600 with a Balance of 450 and a
        // DisplayBalance of 400 lacks 200.
        if (cost > int.MaxValue || !purse.Spend((int)cost, location))
            return results.CreateFailurePurchaseResult(
                currency,
                (int)Math.Min(cost - Math.Min(purse.Balance, purse.DisplayBalance), int.MaxValue),
                location
            );
        VantorAnalyticsEvents.StoreItemPurchased(item, quantity);
        goods.Deliver(game, item.ID, quantity);
        // Saved after payment and delivery, so that this save holds both.
        game.SaveNow();
        return results.CreateSuccessPurchaseResult();
    }
}
