using Vantor.Saving;

namespace Vantor.Config;

/// <summary>How a purchase ended, or will end.</summary>
public interface IPurchaseResult
{
    /// <summary>Calls back at once when the outcome is known, otherwise as soon as it is.</summary>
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

/// <summary>A purchase that waits for a store or for the player.</summary>
public interface IDeferredPurchaseResult : IPurchaseResult
{
    void Finish(DeferredPurchaseResultState state, IAPCompletionEventArgs? completion = null);
}

/// <summary>Makes the results of all purchases. The game puts its own in place, which also tell the player why a purchase failed.</summary>
public interface IPurchaseResultFactory
{
    IPurchaseResult CreateSuccessPurchaseResult();

    /// <summary>The result when the purse lacks `shortage`; the source says where the player wanted to buy.</summary>
    IPurchaseResult CreateFailurePurchaseResult(CurrencyType type, int shortage, string? source);

    /// <summary>The result for an item that is hidden or locked.</summary>
    IPurchaseResult CreateInvalidPurchaseResult();

    /// <summary>The result when the save game has no room or no use for the goods.</summary>
    IPurchaseResult CreateUndeliverablePurchaseResult(AwardData goods);

    /// <summary>The result for a product that the platform's store does not sell.</summary>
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

/// <summary>Calls back once it knows both the outcome and whom to call.</summary>
public class PurchaseResultDeferred : IDeferredPurchaseResult
{
    /// <summary>The completion of a failure that the player has been told about.</summary>
    public static readonly IAPCompletionEventArgs SuppressErrorMessage = new(null, PurchaseFailureReason.Unknown);

    DeferredPurchaseResultState? state;
    bool handled;

    protected Action? OnSuccess { get; private set; }
    protected Action? OnFailure { get; private set; }
    protected Action? OnCancel { get; private set; }

    /// <summary>The answer of the platform's store.</summary>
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
        OnSuccess = onSuccess;
        OnFailure = onFailure;
        OnCancel = onCancel;
        handled = true;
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
