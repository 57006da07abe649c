using Vantor;

namespace Halvik.Desktop;

/// <summary>What the store does in place of asking the player, for scripts and tools.</summary>
public sealed record StoreAnswer
{
    public const string Choices = "ok|cancel|fail|none|die";

    public static readonly StoreAnswer Ok = new();

    public PurchaseFailureReason? Refuses { get; init; }
    public InitializationFailureReason? FailsToStart { get; init; }
    public InitializationFailureReason? FailsToList { get; init; }

    /// <summary>Whether the process ends when a sale is on record and before the game hears of it.</summary>
    public bool Dies { get; init; }

    /// <summary>
    /// "fail:REASON" names a `PurchaseFailureReason`; "none:REASON" (no start) and "nolist:REASON" (no later product list) name an
    /// `InitializationFailureReason`.
    /// </summary>
    public static StoreAnswer Parse(string text) =>
        text.Split(':') switch
        {
            ["ok"] => Ok,
            ["die"] => new() { Dies = true },
            ["cancel"] => new() { Refuses = PurchaseFailureReason.UserCancelled },
            ["fail"] => new() { Refuses = PurchaseFailureReason.PaymentDeclined },
            ["none"] => new() { FailsToStart = InitializationFailureReason.PurchasingUnavailable },
            ["fail", var reason] => new() { Refuses = Reason<PurchaseFailureReason>(reason) },
            ["none", var reason] => new() { FailsToStart = Reason<InitializationFailureReason>(reason) },
            ["nolist", var reason] => new() { FailsToList = Reason<InitializationFailureReason>(reason) },
            _ => throw new FormatException(),
        };

    static T Reason<T>(string name)
        where T : struct, Enum => Enum.TryParse(name, ignoreCase: true, out T reason) ? reason : throw new FormatException();
}
