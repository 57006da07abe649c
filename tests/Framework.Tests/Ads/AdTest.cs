using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Util;

namespace Halvik.Tests.Ads;

/// <summary>An ad manager whose adapters, the types "A", "B" and "C", do what the test tells them.</summary>
public abstract class AdTest : CleanTest
{
    ObjectDictionary? configuration;

    protected AdTest()
    {
        // Without a network it is not checked before a load, so every step takes a known number of frames.
        Network.Condition = NetworkCondition.Down;
        AdManager.Initialize(() => configuration);
        foreach (var type in "ABC")
            Ads.Adapters.Register($"{type}", (config, _) => Adapters[type] = new(this, type, config));
    }

    protected static AdManager Ads => AdManager.Instance;
    protected Dictionary<char, FakeAdapter> Adapters { get; } = [];

    /// <summary>The types that fail at once, and those that never answer; all others load at once.</summary>
    protected string Failing { get; set; } = "";
    protected string Silent { get; set; } = "";
    protected List<(char Type, int Second)> Loads { get; } = [];
    protected string Tried => string.Concat(Loads.Select(static load => load.Type));

    /// <summary>Sets the configuration, in which single quotes stand for double ones.</summary>
    protected void Configure(string adPoints, string adInfo = "{}")
    {
        configuration = Json.ParseObject($"{{'adPoints': {adPoints}, 'app': {{'adInfo': {adInfo}}}}}".Replace('\'', '"'));
        NotificationCenter.DefaultCenter.PostNotification("ConfigurationLoadedNotification");
    }

    protected sealed class FakeAdapter(AdTest test, char type, ObjectDictionary config) : InterstitialAdAdapter(config)
    {
        public override string Type => $"{type}";
        public int Shows { get; private set; }

        protected override void LoadAd()
        {
            test.Loads.Add((type, (int)Clock.UnscaledTime));
            if (test.Failing.Contains(type))
                FailedToLoadAd("No fill", false, AdLoadFailureType.NotFilled);
            else if (!test.Silent.Contains(type))
                LoadedAd();
        }

        protected override void ShowInterstitial()
        {
            Shows++;
            WillShowModalView();
        }

        public void Deliver() => LoadedAd();

        public void Close(bool rewarded = false)
        {
            if (rewarded)
                IncentivizedActionCompleted(null);
            DidHideModalView();
        }
    }
}
