using Vantor.Saving;

namespace Vantor.Config;

/// How a purchase ended, or will end.
public interface IPurchaseResult
{
    /// Calls back at once when the outcome is known, otherwise as soon as it is.
    void HandlePurchaseResult(
        ISaveGameBase saveGame,
        Action? onSuccess,
        Action? onFailure,
        Action? onCancel,
        Func<bool>? returnToPointOfPurchase = null
    );
}

public enum DeferredPurchaseResultState
{
    Success,
    Failure,
    Cancel,
}

/// A purchase that waits for a store or for the player.
public interface IDeferredPurchaseResult : IPurchaseResult
{
    void Finish(DeferredPurchaseResultState state, IAPCompletionEventArgs? completion = null);
}

/// Makes the results of all purchases. The game puts its own in place, which also tell the player why a purchase failed.
public interface IPurchaseResultFactory
{
    IPurchaseResult CreateSuccessPurchaseResult();

    /// The purse lacks that much; the source says where the player wanted to buy.
    IPurchaseResult CreateFailurePurchaseResult(CurrencyType type, int shortage, string? source);

    /// Hidden or locked.
    IPurchaseResult CreateInvalidPurchaseResult();

    /// The save game has no room or no use for the goods.
    IPurchaseResult CreateUndeliverablePurchaseResult(AwardData goods);

    /// The platform's store does not sell it.
    IPurchaseResult CreateInvalidProductPurchaseResult();
    IDeferredPurchaseResult CreateDeferredPurchaseResult();
}

public class DefaultPurchaseResultFactory : IPurchaseResultFactory
{
    public virtual IPurchaseResult CreateSuccessPurchaseResult() => new PurchaseResultSuccess();

    public virtual IPurchaseResult CreateFailurePurchaseResult(CurrencyType type, int shortage, string? source) =>
        new PurchaseResultFailure();

    public virtual IPurchaseResult CreateInvalidPurchaseResult() => new PurchaseResultFailure();

    public virtual IPurchaseResult CreateUndeliverablePurchaseResult(AwardData goods) => new PurchaseResultFailure();

    public virtual IPurchaseResult CreateInvalidProductPurchaseResult() => new PurchaseResultFailure();

    public virtual IDeferredPurchaseResult CreateDeferredPurchaseResult() => new PurchaseResultDeferred();
}

public class PurchaseResultSuccess : IPurchaseResult
{
    public virtual void HandlePurchaseResult(
        ISaveGameBase saveGame,
        Action? onSuccess,
        Action? onFailure,
        Action? onCancel,
        Func<bool>? returnToPointOfPurchase = null
    ) => onSuccess?.Invoke();
}

public class PurchaseResultFailure : IPurchaseResult
{
    public virtual void HandlePurchaseResult(
        ISaveGameBase saveGame,
        Action? onSuccess,
        Action? onFailure,
        Action? onCancel,
        Func<bool>? returnToPointOfPurchase = null
    ) => onFailure?.Invoke();
}

/// Calls back once it knows both the outcome and whom to call.
public class PurchaseResultDeferred : IDeferredPurchaseResult
{
    /// The completion of a failure that the player has been told about.
    public static readonly IAPCompletionEventArgs SuppressErrorMessage = new(null, PurchaseFailureReason.Unknown);

    DeferredPurchaseResultState? state;
    bool handled;

    protected Action? OnSuccess { get; private set; }
    protected Action? OnFailure { get; private set; }
    protected Action? OnCancel { get; private set; }

    /// What the store said.
    protected IAPCompletionEventArgs? Completion { get; private set; }

    public void Finish(DeferredPurchaseResultState state, IAPCompletionEventArgs? completion = null)
    {
        (this.state, Completion) = (state, completion);
        if (handled)
            HandleResult(state);
    }

    public virtual void HandlePurchaseResult(
        ISaveGameBase saveGame,
        Action? onSuccess,
        Action? onFailure,
        Action? onCancel,
        Func<bool>? returnToPointOfPurchase = null
    )
    {
        (OnSuccess, OnFailure, OnCancel, handled) = (onSuccess, onFailure, onCancel, true);
        if (state is { } known)
            HandleResult(known);
    }

    protected virtual void HandleResult(DeferredPurchaseResultState state)
    {
        var callback = state switch
        {
            DeferredPurchaseResultState.Success => OnSuccess,
            DeferredPurchaseResultState.Failure => OnFailure,
            _ => OnCancel ?? OnFailure,
        };
        callback?.Invoke();
    }
}
