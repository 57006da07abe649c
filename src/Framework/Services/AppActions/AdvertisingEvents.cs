using Vantor.Engine;
using Vantor.Util;

namespace Vantor.Orvane;

/// <summary>
/// Carries out app actions: short texts such as "OpenURL:https://…" or "ViewShop:lure_popquiz", which come with mail, advertisements
/// and the ticker. Subscribers are asked first; unless one sets `Handled`, the type's default runs. Main thread only.
/// </summary>
public class AdvertisingEvents
{
    public class AdvertisingActionEventArgs(object? sourceObject, string actionType, string actionInfo) : EventArgs
    {
        public object? SourceObject => sourceObject;
        public string ActionType => actionType;
        public string ActionInfo => actionInfo;
        public bool Handled { get; set; }
    }

    public sealed class AdvertisingOpenURLEventArgs(object? source, string url) : AdvertisingActionEventArgs(source, "OpenURL", url)
    {
        public string URL => ActionInfo;
    }

    public sealed class AdvertisingOpenStoreEventArgs(object? source, string id) : AdvertisingActionEventArgs(source, "OpenStore", id)
    {
        /// <summary>The app that is meant; empty for this one.</summary>
        public string Identifier => ActionInfo;
    }

    public sealed class AdvertisingOpenAdEventArgs(object? source, string adPoint)
        : AdvertisingActionEventArgs(source, "ShowInterstitial", adPoint)
    {
        public string AdPoint => ActionInfo;
    }

    public sealed class AdvertisingPurchaseEventArgs(object? source, string type, string id) : AdvertisingActionEventArgs(source, type, id)
    {
        public string ProductId => ActionInfo;
    }

    public sealed class AdvertisingAppEventArgs(object? source, string type, string info) : AdvertisingActionEventArgs(source, type, info);

    static AdvertisingEvents? instance;

    static AdvertisingEvents() => FreshStart.Add(static () => instance = null);

    public static AdvertisingEvents Instance => instance ??= new();

    public event EventHandler<AdvertisingOpenURLEventArgs>? OpenURLAction;
    public event EventHandler<AdvertisingOpenStoreEventArgs>? OpenStoreAction;
    public event EventHandler<AdvertisingOpenAdEventArgs>? ShowInterstitialAction;
    public event EventHandler<AdvertisingActionEventArgs>? RateAction;
    public event EventHandler<AdvertisingPurchaseEventArgs>? PurchaseAction;

    /// <summary>Called for every type without a default of its own, which are those that open the game's screens.</summary>
    public event EventHandler<AdvertisingAppEventArgs>? AppAction;
    public event EventHandler<AdvertisingActionEventArgs>? SupportAction;

    /// <summary>Runs an app action. False for an empty text, and for a type without a default that no subscriber handled.</summary>
    public bool ActivateAdvertisingAction(object? sourceObj, string? action)
    {
        if (string.IsNullOrEmpty(action))
            return false;
        var (type, info) = Split(action);
        return type switch
        {
            "ShowInterstitial" => Offer(ShowInterstitialAction, new(sourceObj, info), () => ShowInterstitial(info)),
            "OpenStore" => Offer(
                OpenStoreAction,
                new(sourceObj, info),
                () => Orvane.Instance?.GetAppInstanceManager().AppVariation.Store.OpenStore(info)
            ),
            "Rate" => Offer(RateAction, new(sourceObj, type, info), static () => RatingsPromptManager.Show(force: true)),
            "Purchase" or "PurchaseNonconsumable" => Offer(PurchaseAction, new(sourceObj, type, info), () => IAP.PurchaseProduct(info)),
            "StartSupportRequest" => Offer(SupportAction, new(sourceObj, type, info), WarnOfMissingSupport),
            "OpenURL" => Offer(OpenURLAction, new(sourceObj, info), () => ApplicationUtils.OpenURL(info)),
            _ => OnAdvertisingAction(AppAction, new(sourceObj, type, info)),
        };
    }

    /// <summary>Splits an action at its first colon. An info such as ";|ios=a;|android=b" holds a value per platform.</summary>
    public void ParseAdvertisingAction(string? action, out string? actionType, out string? info) =>
        (actionType, info) = action == null ? default : Split(action);

    static (string Type, string Info) Split(string action) =>
        action.Split(':', 2) is [var type, var info] ? (type, ValueForThisPlatform(info)) : (action, "");

    static string ValueForThisPlatform(string info)
    {
        const string platform = "android=";
        if (info is not [';', var separator, ..])
            return info;
        var entry = Array.Find(info.Split($";{separator}"), static entry => entry.StartsWith(platform, StringComparison.Ordinal));
        return entry?[platform.Length..] ?? info;
    }

    protected virtual bool OnAdvertisingAction<T>(EventHandler<T>? handler, T args)
        where T : AdvertisingActionEventArgs
    {
        handler?.Invoke(this, args);
        return args.Handled;
    }

    bool Offer<T>(EventHandler<T>? handler, T args, Action byDefault)
        where T : AdvertisingActionEventArgs
    {
        if (!OnAdvertisingAction(handler, args))
            byDefault();
        return true;
    }

    static void ShowInterstitial(string adPoint)
    {
        var ads = AdManager.Instance;
        // The name comes from outside, so an ad point of the wrong kind must not throw.
        if (ads.GetAdPointStatus(adPoint) is { Incentivized: true })
            Log.TagW(nameof(AdvertisingEvents), "The ad point {0} is a rewarded one; ignoring", adPoint);
        else if (ads.IsInterstitialReady(adPoint))
            ads.ShowInterstitial(adPoint, skipTimer: true);
        else
            ads.EnsureInterstitialLoading(adPoint);
    }

    static void WarnOfMissingSupport() =>
        Log.TagW(
            nameof(AdvertisingEvents),
            "AppAction 'StartSupportRequest' doesn't have an action to invoke, and no default is set; ignoring"
        );
}
