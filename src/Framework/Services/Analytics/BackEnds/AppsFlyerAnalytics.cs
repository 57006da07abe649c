using System.Globalization;
using Vantor.Config.Engine;
using Vantor.Orvane;
using Vantor.Util;

namespace Vantor.Analytics;

/// <summary>
/// The back end for attribution. Names get a prefix and all values are texts. It is the only one that verifies purchases.
/// </summary>
public sealed class AppsFlyerAnalytics : DiaryAnalytics
{
    public const string Service = "appsflyer";
    const string Prefix = "af_";

    public AppsFlyerAnalytics()
        : base(Service, AnalyticsTarget.AppsFlyer)
    {
        if (BackendUserID == 0)
            NotificationCenter.DefaultCenter.AddObserver(SetUserID, RequestParameters.OrvaneIDChangedNotification);
        SetUserID(null);
    }

    public override bool IsTransactionVerifier => true;

    /// <summary>Whether the settings list the player among those whose data no partner may have.</summary>
    public bool IsOptedOut { get; private set; }

    public override void LogTransaction(Product product, PurchaseReceipt? receipt)
    {
        if (receipt != null)
            ThreadingUtil.Instance.RunOnEngineMainThread(() => AnalyticsManager.LogVerifiedTransaction(product, receipt));
    }

    void SetUserID(Notification? note)
    {
        if (BackendUserID == 0)
            return;
        UserID = BackendUserID.ToString(CultureInfo.InvariantCulture);
        if (!VantorConfiguration.Current.AppsFlyerOptOutUsers.Contains((ulong)BackendUserID))
            return;
        Log.D("Opting out of AppsFlyer data sharing to third parties");
        IsOptedOut = true;
    }

    protected override string FormatName(string name) =>
        name.StartsWith(Prefix, StringComparison.Ordinal) ? name : Prefix + name.ToLowerInvariant().Replace(' ', '_');

    protected override object? FormatValue(object? value) => value?.ToString() ?? "";
}
