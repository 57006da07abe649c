using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Util;

namespace Vantor.Orvane;

/// <summary>Keeps one list of house ads, fetches the first whose condition holds, and shows it. The server decides the order.</summary>
public sealed partial class MortvaleAd : ContentListDownloader<MortvaleAdContent>
{
    /// <summary>The result of a load. `LoadSuccessful` is also true when the list came and had nothing to show.</summary>
    public sealed record AdLoadEventArgs(string? Error, bool LoadSuccessful);

    public const string Path = "/mortvaleAd",
        ContentTag = "ads",
        AdPointKey = "adPoint",
        LastAdIDKey = "lastAdID",
        NoInventory = "No available ad inventory";

    /// <summary>The order of the canvas for an ad without a parent, which lies in front of the dialogs.</summary>
    public const int Order = 2000;
    const string LastAdKey = "lastAd";

    readonly bool shouldRefreshAutomatically;
    int lastAd;
    bool refreshingList,
        loadingAd,
        refreshAllTokens;
    (MortvaleAdContent Entry, RemoteContentToken Token, SceneObject Object)? current;

    /// <summary>The ad's object or the canvas around it, once it has been shown.</summary>
    SceneObject? activeAdObject;

    public MortvaleAd(string adPoint, bool refreshAutomatically)
    {
        (AdPointName, shouldRefreshAutomatically) = (adPoint, refreshAutomatically);
        LoadContentListFromDisk();
        if (refreshAutomatically)
            RefreshContentList();
    }

    public event Action<AdLoadEventArgs>? AdLoadSucceeded,
        AdLoadFailed;
    public event Action? WillShow,
        DidShow,
        WillClose,
        DidClose;

    /// <summary>Called with the app action of the button that was pressed.</summary>
    public event Action<string>? AdClicked;

    public string AdPointName { get; }

    /// <summary>The time limit for the list and for the bundle, in seconds.</summary>
    public float RequestTimeout { get; set; } = float.PositiveInfinity;
    public string? CurrentAd => current?.Entry.RCI.ContentName;
    public int CurrentAdID => current?.Entry.ID ?? 0;

    static RemoteBundleManager Bundles => RemoteBundleManager.Instance;

    public void RequestAd()
    {
        if (loadingAd)
            return;
        loadingAd = true;
        if (shouldRefreshAutomatically || refreshingList)
            RefreshContentList();
        else
            ChooseOnline();
    }

    public void RefreshContentList()
    {
        if (refreshingList)
            return;
        refreshingList = true;
        ThreadingUtil.Instance.RunLater(DoDownload(RequestTimeout));
    }

    public void RefreshContentTokens() => refreshAllTokens = true;

    protected override MortvaleAdContent? GenerateContent(ObjectDictionary? obj, out string? error) =>
        MortvaleAdContent.GenerateMortvaleAd(obj, out error);

    protected override string GetContentRequestURL() => Orvane.BaseAddress + Path;

    protected override string GetContentTag() => ContentTag;

    /// <summary>The file that keeps the list. Its name may come from the server, and must not lead out of the folder.</summary>
    protected override string GetContentPath() => DataFolder.File("MortvaleAds", UnsafeInFileName().Replace(AdPointName, "_") + ".json");

    [GeneratedRegex("[^A-Za-z0-9_-]")]
    private static partial Regex UnsafeInFileName();

    protected override void WriteCustomRequestParameters(ExtendedDataOutputStream stream)
    {
        foreach (var text in (string[])[AdPointKey, AdPointName, LastAdIDKey, lastAd.ToString(CultureInfo.InvariantCulture)])
            stream.WriteUTF(text);
    }

    protected override void WriteCustomJSONData(ObjectDictionary obj) => obj[LastAdKey] = lastAd;

    protected override void ContentLoadComplete(ObjectDictionary obj, bool downloaded, bool retry)
    {
        refreshingList = false;
        refreshAllTokens |= shouldRefreshAutomatically && !downloaded;
        // Read before the ad is chosen, since one that is at hand is shown at once and then becomes the last one.
        lastAd = (int)obj.Get<double>(LastAdKey, lastAd);
        if (loadingAd)
            ChooseOnline();
    }

    /// <summary>
    /// Called when a download was cancelled. An ad that is on this machine is shown all the same, with the token that it has,
    /// however old.
    /// </summary>
    protected override void DownloadCanceled(string error)
    {
        refreshingList = false;
        if (!loadingAd)
            return;
        if (Eligible.FirstOrDefault(static entry => entry.IsContentDownloaded) is { } kept)
            ThreadingUtil.Instance.RunLater(
                Bundles.DownloadBundle(kept.RCI, Bundles.GetTokenForContent(kept.RCI)!, new Download(this, kept), RequestTimeout)
            );
        else
            Fail(error, loadSuccessful: false);
    }

    IEnumerable<MortvaleAdContent> Eligible => ContentList.Where(static entry => entry.HasContent && entry.CanShow);

    void ChooseOnline()
    {
        if (refreshAllTokens)
            ContentList.ForEach(static entry => entry.BundleToken?.ExpireToken());
        refreshAllTokens = false;
        if (Eligible.FirstOrDefault() is { } first)
            ThreadingUtil.Instance.RunLater(first.DownloadContent(new Download(this, first), RequestTimeout));
        else
            Fail(NoInventory, loadSuccessful: true);
    }

    /// <summary>Takes a loaded bundle. When it is the one of the ad that is showing, that stays as it is.</summary>
    void Loaded(MortvaleAdContent entry, AssetBundle bundle, RemoteContentToken token)
    {
        var isSame = current?.Token.Equals(token) == true;
        if ((isSame ? current?.Object.OrNull() : null) is not { } made)
        {
            if (bundle.LoadMainAsset() is not SceneObject template)
            {
                Fail($"The bundle {bundle.Name} holds no ad", loadSuccessful: false);
                return;
            }
            if (!isSame)
                UnloadAd();
            (made, activeAdObject) = (template, null);
        }
        (current, loadingAd) = ((entry, token, made), false);
        AdLoadSucceeded?.Invoke(new(null, LoadSuccessful: true));
    }

    void Fail(string error, bool loadSuccessful)
    {
        loadingAd = false;
        AdLoadFailed?.Invoke(new(error, loadSuccessful));
    }

    /// <summary>Shows the loaded ad. `position` counts from where the template would stand; without a layer it keeps its own.</summary>
    public void Show(Vector2 position, int baseLayerOrder, string? layer, SceneObject? parent)
    {
        var (entry, _, ad) = current ?? throw new InvalidOperationException("No ad is loaded.");
        WillShow?.Invoke();
        if (activeAdObject == null)
        {
            lastAd = entry.ID;
            SaveContentList();
            ad.Get<MortvaleAdDisplayer>()?.SetMortvaleAd(this);
            ad.AdjustSortingOrderRecursively(baseLayerOrder);
            activeAdObject = parent?.Add(ad) ?? Scenes.Persistent.Add(new Canvas(nameof(MortvaleAd), Order + baseLayerOrder) { ad });
        }
        else if (parent != null && ad.Parent != parent)
        {
            ad.SetParent(parent, keepWorldPose: false);
        }
        if (layer != null)
            ad.SetLayerRecursively(layer);
        (ad.Box.Position, activeAdObject.Active) = (position, true);
        DidShow?.Invoke();
    }

    public void Hide() => activeAdObject.OrNull()?.Active = false;

    public void UnloadAd()
    {
        activeAdObject.OrNull()?.Destroy();
        Bundles.Unload(current?.Token, unloadAllLoadedObjects: true);
        (activeAdObject, current) = (null, null);
    }

    public void CloseAd()
    {
        WillClose?.Invoke();
        UnloadAd();
        DidClose?.Invoke();
    }

    public void OnAdClicked(string action) => AdClicked?.Invoke(action);

    sealed class Download(MortvaleAd parent, MortvaleAdContent entry) : GetContentSimpleDelegate
    {
        public override void ContentRetrieved(AssetBundle bundle, RemoteContentToken cacheToken) =>
            parent.Loaded(entry, bundle, cacheToken);

        public override void ContentNotRetrieved(string error) => parent.Fail(error, loadSuccessful: false);
    }
}
