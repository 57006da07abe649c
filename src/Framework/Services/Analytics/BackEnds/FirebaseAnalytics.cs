/*
 * Turns analytics calls into diary lines for the Firebase service. Events pass from the inherited
 * LogEvent through Send, which rewrites names and values with the overrides here, to Write;
 * screens and variables go to Write directly. Write refreshes the player's id and then drops the
 * entry unless consent allows it. SetUserProperty is static and adds its line without an id.
 */
using System.Globalization;
using Vantor.Util;

namespace Vantor.Analytics;

/// <summary>
/// The back end of the mobile platform. Names have underscores for spaces; values are whole numbers, reals or texts. It
/// collects only with the player's full consent.
/// </summary>
public sealed class FirebaseAnalytics() : DiaryAnalytics(Service, AnalyticsTarget.Firebase)
{
    public const string Service = "firebase";
    public const string LoggedVerifiedInAppPurchaseString = "FirebaseAnalyticsLoggedVerifiedInAppPurchase";

    /// <summary>
    /// The backend id last taken over, so that UserID is set and logged only when it changes. It
    /// starts at 0, so a backend id of 0 counts as no change at first.
    /// </summary>
    ulong lastUserID;

    static bool Collects => !ConsentManager.Instance.HasNotExplicitlyConsented();

    /// <summary>Sets a property of the player for this service only, without the queue.</summary>
    public static void SetUserProperty(string name, string? value)
    {
        if (Collects)
            EventDiary.Add(Service, DiaryEntryKind.Property, name, [("value", value)]);
    }

    public override void SetCurrentScreen(string screenName) => Write(DiaryEntryKind.Screen, screenName);

    public override void SetVariable(string variable, string? value) =>
        Write(DiaryEntryKind.Property, FormatName(variable.ToLowerInvariant()), ("value", value));

    public override void LogVerifiedTransaction(Product product, PurchaseReceipt? receipt)
    {
        var purchase = new ObjectDictionary
        {
            ["productType"] = product.Definition.Type,
            ["productID"] = product.Definition.StoreSpecificID,
            ["price"] = product.Metadata.LocalizedPrice,
            ["quantity"] = 1,
            ["currency"] = product.Metadata.IsoCurrencyCode,
            ["transactionID"] = receipt?.TransactionID,
            ["purchaseDate"] = receipt?.PurchaseDate.ToString("yyyy-MM-dd'T'HH:mm:ss'Z'", CultureInfo.InvariantCulture),
            ["sandbox"] = false,
        };
        // Listeners get the notification even without consent, since only Write checks that, and
        // they see the raw values instead of the texts that FormatValue makes.
        NotificationCenter.DefaultCenter.PostNotification(LoggedVerifiedInAppPurchaseString, this, purchase);
        LogEvent(EventParameters.ToFirebase("Verified_In_App_Purchase", purchase));
    }

    protected override void Write(DiaryEntryKind kind, string name, params (string, object?)[] values)
    {
        // The id comes first, because base.Write stores UserID with the line.
        SetUserID();
        if (Collects)
            base.Write(kind, name, values);
    }

    void SetUserID()
    {
        if (Collects && BackendUserID != lastUserID)
        {
            lastUserID = BackendUserID;
            if (lastUserID == 0)
                return;
            UserID = lastUserID.ToString(CultureInfo.InvariantCulture);
            Log.CrashlyticsLog($"Setting FirebaseAnalytics userID to {UserID}");
        }
        else if (ConsentManager.Instance.CanRequestConsent())
        {
            Log.CrashlyticsSetCustomKey("FA no ID", "EU or unknown user, could not set userID");
        }
    }

    protected override string FormatName(string name) => name.Replace(' ', '_');

    /// <summary>
    /// Other types, such as bool, decimal and ulong, become text, so the false of "sandbox" is not
    /// written as a JSON boolean.
    /// </summary>
    protected override object? FormatValue(object? value) =>
        value is long or int or short or byte or double or float ? value : StringUtil.SafeToString(value);
}
