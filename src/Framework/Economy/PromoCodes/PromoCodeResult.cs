/*
 * Names the ways an attempt to redeem a code can end and gives the player's title and message for
 * each. `PromoCodeRedeemer` chooses the value and hands it to its callback; both extension methods
 * take their half of one pair from the same switch, so a title and its message stay together.
 */
namespace Vantor.Saving;

public enum PromoCodeResult
{
    Success,
    AlreadyRedeemedLocally,

    /// <summary>The code was redeemed elsewhere, which only a server that knows codes could tell.</summary>
    AlreadyRedeemedRemote,
    /// <summary>
    /// Only codes with a start or end date can end like this, when the connection or the server's
    /// time is missing.
    /// </summary>
    Unavailable,
    InvalidCode,
    /// <summary>
    /// Both dates are inclusive: at exactly the activation or expiration date a code still
    /// succeeds.
    /// </summary>
    Inactive,
    Expired,
}

public static class PromoCodeResultExtensions
{
    public static string GetErrorTitle(this PromoCodeResult result) => Describe(result).Title;

    public static string GetErrorMessage(this PromoCodeResult result) => Describe(result).Message;

    /// <summary>
    /// A value without an arm of its own gets the general error instead of an exception.
    /// </summary>
    static (string Title, string Message) Describe(PromoCodeResult result) =>
        result switch
        {
            PromoCodeResult.Success => ("", "Success"),
            PromoCodeResult.AlreadyRedeemedLocally => ("Code Used", "You already redeemed this code."),
            PromoCodeResult.AlreadyRedeemedRemote => ("Code Used", "This code has already been redeemed."),
            PromoCodeResult.Unavailable => (
                "Connection Error",
                "The code could not be redeemed. Check your internet connection and try again."
            ),
            PromoCodeResult.InvalidCode => ("Invalid Code", "The code is invalid. Check spelling and try again."),
            PromoCodeResult.Inactive => ("Inactive Code", "This code is currently inactive, but will activate soon."),
            PromoCodeResult.Expired => ("Expired Code", "This code has passed its expiration date."),
            _ => ("Error", "An unknown error occurred trying to redeem the code."),
        };
}
