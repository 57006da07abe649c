using Vantor.Util;

namespace Vantor.Orvane;

/// <summary>A source of advertisements that cover the screen.</summary>
public abstract class InterstitialAdAdapter : AdAdapter
{
    Action? runOnClose;

    protected InterstitialAdAdapter(ObjectDictionary configuration)
        : base(configuration) => Zereze.Instance.OnResume += RecoverLostClose;

    public override AnalyticsAdCategory CurrentAdCategory => AnalyticsAdCategory.Interstitial;

    protected bool IsShowing { get; private set; }

    /// <summary>
    /// Whether the source always reports the close. If not, an advertisement that is still showing when the application resumes
    /// counts as closed.
    /// </summary>
    protected virtual bool AlwaysReportsClose => false;

    protected abstract void LoadAd();
    protected abstract void ShowInterstitial();

    private protected sealed override void StartLoading(int maxBannerWidth, int maxBannerHeight) => LoadAd();

    /// <summary>Shows the advertisement. `runWhenDone` runs once: after the close, or at once when there is nothing to show.</summary>
    public void DoShowInterstitial(Action? runWhenDone)
    {
        if (!AdReady)
        {
            runWhenDone?.Invoke();
            return;
        }
        runOnClose += runWhenDone;
        (IsShowing, AdReady) = (true, false);
        ShowInterstitial();
    }

    protected override void DidHideModalView()
    {
        if (runOnClose != null)
            ThreadingUtil.Instance.RunOnEngineMainThread(runOnClose);
        (runOnClose, IsShowing) = (null, false);
        base.DidHideModalView();
    }

    void RecoverLostClose()
    {
        if (IsShowing && !AlwaysReportsClose)
            DidHideModalView();
    }
}
