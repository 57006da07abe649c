using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;
using Vantor.Util;

namespace Vantor.Orvane;

/// <summary>Shows a house ad in its own place on a screen, and `StaticAd` when there is none.</summary>
public sealed class MortvaleAdPoint : Component
{
    static readonly HashSet<string> AdsToNotRefresh = [];

    static MortvaleAdPoint() => FreshStart.Add(AdsToNotRefresh.Clear);

    public required string AdPointName { get; init; }
    public SceneObject? LoadingIndicator { get; init; }
    public SceneObject? StaticAd { get; init; }

    /// <summary>The object whose layer and order the ad takes on; null for this one.</summary>
    public SceneObject? AdLayerBase { get; init; }

    /// <summary>Whether only the first point of this name asks the server, and later ones use the list that it got.</summary>
    public bool OnlyLoadOnce { get; init; }

    /// <summary>The ad; null until the component has started.</summary>
    public MortvaleAd? Ad { get; private set; }

    protected override void OnStart()
    {
        ShowInstead(LoadingIndicator);
        Ad = new(AdPointName, refreshAutomatically: !OnlyLoadOnce || AdsToNotRefresh.Add(AdPointName));
        Ad.AdLoadSucceeded += Loaded;
        Ad.AdLoadFailed += Failed;
        Ad.DidClose += () => ShowInstead(StaticAd);
        RequestAd();
    }

    protected override void OnDestroy() => Ad?.UnloadAd();

    public void RequestAd() => Ad?.RequestAd();

    public void RefreshAds()
    {
        Ad?.RefreshContentTokens();
        Ad?.RefreshContentList();
    }

    void Loaded(MortvaleAd.AdLoadEventArgs result)
    {
        if (IsDestroyed)
        {
            Ad!.UnloadAd();
            return;
        }
        ShowInstead(null);
        var layerBase = AdLayerBase ?? Object;
        Ad!.Show(Vector2.Zero, layerBase.Get<Renderer>()?.Order ?? 0, layerBase.Layer, Object);
    }

    void Failed(MortvaleAd.AdLoadEventArgs result)
    {
        if (IsDestroyed)
            return;
        if (!result.LoadSuccessful)
            EngineLog.Write(Network.IsCutOff ? LogLevel.Warning : LogLevel.Error, $"Failed to load ad for {AdPointName}: {result.Error}");
        // An ad that is showing stays.
        ShowInstead(Ad!.CurrentAd == null ? StaticAd : null);
    }

    void ShowInstead(SceneObject? shown)
    {
        LoadingIndicator?.Active = LoadingIndicator == shown;
        StaticAd?.Active = StaticAd == shown;
    }
}
