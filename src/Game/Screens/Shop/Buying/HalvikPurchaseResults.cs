/*
 * Supplies the objects that explain a failed purchase to the player. The factory's overrides pick
 * one by cause: too little currency, goods that can't be delivered, or a payment that is settled
 * later by the platform's store. Each result shows its message first and then passes the outcome
 * on, through the caller's failure action or the base class.
 */
using Vantor.Config;
using Vantor.Saving;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik;

/// <summary>Results that tell the player why a purchase failed.</summary>
public class HalvikPurchaseResultFactory : DefaultPurchaseResultFactory
{
    public override IPurchaseResult CreateFailurePurchaseResult(CurrencyType type, int shortage, string? source) =>
        new HalvikPurchaseResultInsufficientCurrency(type, shortage, source ?? "");

    public override IPurchaseResult CreateUndeliverablePurchaseResult(AwardData goods) => new HalvikPurchaseResultUndeliverable(goods);

    public override IDeferredPurchaseResult CreateDeferredPurchaseResult() => new HalvikPurchaseResultDeferred();
}

/// <summary>The result that tells why the goods don't fit into the save game.</summary>
public sealed class HalvikPurchaseResultUndeliverable(AwardData goods) : IPurchaseResult
{
    public void HandlePurchaseResult(
        ISaveGameBase saveGame,
        Action? onSuccess,
        Action? onFailure,
        Action? onCancel,
        Func<bool>? returnToPointOfPurchase = null
    )
    {
        StandardDialog.ExplainWhyAwardCantBeClaimed(saveGame as SaveGame, goods);
        onFailure?.Invoke();
    }
}

/// <summary>The result that tells why the platform's store refused a purchase.</summary>
public sealed class HalvikPurchaseResultDeferred : PurchaseResultDeferred
{
    protected override void HandleResult(DeferredPurchaseResultState state)
    {
        // SuppressErrorMessage silences only the alert; the base class still handles the state, so
        // the outcome is passed on either way.
        if (state == DeferredPurchaseResultState.Failure && Completion != SuppressErrorMessage)
            MessageQueueManager.Instance.SystemMessages.QueueAlert(Explain(Completion?.Error), "Store Error");
        base.HandleResult(state);
    }

    /// <summary>
    /// A null, empty or "unknown error" text would tell the player nothing, so it becomes a general
    /// sentence; other texts are tidied and shown.
    /// </summary>
    static string Explain(string? error) =>
        string.IsNullOrEmpty(error) || error.Contains("unknown error", StringComparison.OrdinalIgnoreCase)
            ? "Error trying to complete purchase. Try again later."
            : StringUtil.EndWithPeriod(StringUtil.CapitalizeFirstLetter(error))!;
}
