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
    public IPurchaseResult Purchase(ISaveGameBase game, string? location, int quantity, EvaluatorVariables? context, bool restoring)
    {
        var results = StoreItemUtil.PurchaseResultFactory;
        if (!restoring)
        {
            if (item.GetHidden(game, context))
                return results.CreateInvalidPurchaseResult();
            // Before anything is paid: what is paid is delivered, every copy of it.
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

    /// <summary>Under the store's own id, so that the ledger credits a sale once however often it is reported.</summary>
    TransactionData TransactionOf(IInAppPurchase product, ISaveGameBase game, int quantity)
    {
        var transaction = new TransactionData(game, product.UnconsumedTransactionID ?? Guid.NewGuid().ToString(), GameTime.Now)
        {
            Source = product.ProductID,
        };
        for (var copy = 0; copy < quantity; copy++)
            foreach (var entry in goods)
                transaction.Contents.Add(entry);
        return transaction;
    }

    IPurchaseResult BuyWithCurrency(ISaveGameBase game, string? location, int quantity)
    {
        var results = StoreItemUtil.PurchaseResultFactory;
        if (item.VirtualCurrency is not { } currency || quantity < 1 || unitPrice() < 0)
            return results.CreateInvalidPurchaseResult();
        var purse = game.Currency.GetCurrency(currency);
        var cost = (long)unitPrice() * quantity;
        if (cost > int.MaxValue || !purse.Spend((int)cost, location))
            return results.CreateFailurePurchaseResult(
                currency,
                (int)Math.Min(cost - Math.Min(purse.Balance, purse.DisplayBalance), int.MaxValue),
                location
            );
        VantorAnalyticsEvents.StoreItemPurchased(item, quantity);
        goods.Deliver(game, item.ID, quantity);
        game.SaveLocally();
        return results.CreateSuccessPurchaseResult();
    }
}
