/*
 * Shows the state of the ad points and lets one be tried out by hand. One page belongs to a single
 * ad point, with buttons to request and show an ad; the other lists the video loader and every
 * configured ad point. Both ask AdManager for the status in each frame and share the methods that
 * draw it. A null status means that the ad point is not initialized, and each page copes with
 * that.
 */
using Vantor.Engine.Interface;
using Vantor.Orvane;
using Vantor.Saving;
using Vantor.Util;

namespace Vantor.DesignConsole;

/// <summary>Pages that show how the ad points fare.</summary>
public static class AdScreens
{
    static AdManager Ads => AdManager.Instance;

    /// <summary>The names of the ad points in the backend's configuration.</summary>
    public static IEnumerable<string> AdPointNames =>
        (Orvane.Orvane.Instance?.GetConfig()?.GetValueOrDefault("adPoints") as ObjectDictionary)?.Keys ?? Enumerable.Empty<string>();

    public static DesignConsoleScreen DesignConsoleAdPointScreen(string name)
    {
        // This and the last result are captured by the page, so they outlast a frame and are
        // shared with the button handlers below.
        var incentivized = false;
        (string? Result, string? ExtraAward) last = default;
        return new(
            $"Ad Point: {name}",
            (form, _) =>
            {
                var status = Ads.GetAdPointStatus(name);
                // Without a status the kind of ad is unknown, so the toggle decides it. With one,
                // the status overwrites the flag in every frame, and the buttons below follow it.
                if (status == null)
                    form.Toggle("Treat As Incentivized", ref incentivized);
                else
                    form.Text($"Incentivized: {incentivized = status.Incentivized}");
                DrawStatus(form, status);
                form.Button("Request Ad", Request);
                form.Button("Show Ad (Skip Timer)", Show);
                if (last.Result != null)
                    form.Text("Result: ", last.Result);
                if (last.ExtraAward != null)
                    form.Text("Extra Award: ", last.ExtraAward);
                // Without a status there are no configurations to list, so the heading is left out
                // too.
                if (status == null)
                    return;
                form.Text("<b>Configurations</b>");
                DrawConfigurations(form, status);
            }
        );

        void Request()
        {
            // Follows the flag as the page last set it, whether by the toggle or from the status.
            if (incentivized)
                Ads.EnsureIncentivizedInterstitialLoading(name);
            else
                Ads.EnsureInterstitialLoading(name);
        }

        void Show()
        {
            // The first currency whose configuration has Tapjoy set; if none has, FirstOrDefault
            // gives the enumeration's zero value.
            var currency = Enum.GetValues<CurrencyType>().FirstOrDefault(static type => type.GetConfiguration().Tapjoy);
            // The answer arrives through the callback, which stores it in last for the page to
            // show when it is next drawn. The other branch reports nothing back, so an earlier
            // result stays on the page.
            if (incentivized)
                Ads.LoadAndShowIncentivizedInterstitial(currency, name, (result, award) => last = ($"{result}", award?.ToString()));
            else
                Ads.ShowInterstitial(name, forceDisplay: true, skipTimer: true);
        }
    }

    /// <summary>Every source of ads, and what it last answered.</summary>
    public static DesignConsoleScreen MediationTestSuiteScreen(AdRequestBuilder request) =>
        new(
            "Mediation Test Suite",
            (form, _) =>
            {
                form.Text("Test devices: ", string.Join(", ", request.TestDevices));
                form.Text("Request extras: ", string.Join(", ", request.Extras.Select(static extra => $"{extra.Key}={extra.Value}")));
                var video = AdMobVideoLoader.Instance;
                form.Text($"<b>{AdMobVideoLoader.AdType}</b>");
                // Ready is tested before Loading, so a loader that reports both is shown as having
                // an ad.
                form.Text(
                    "Status: ",
                    video switch
                    {
                        null => "Not initialized",
                        { Ready: true } => "Has Ad",
                        { Loading: true } => "Loading Ad",
                        _ => "Idle (No ad loaded)",
                    }
                );
                // With no backend configuration there are no names, and the page ends after the
                // video loader.
                foreach (var name in AdPointNames)
                {
                    var status = Ads.GetAdPointStatus(name);
                    form.Text($"<b>{name}</b>");
                    DrawStatus(form, status);
                    DrawConfigurations(form, status);
                }
            }
        );

    static void DrawStatus(Form form, InterstitialAdPointStatus? status)
    {
        // The order of the cases matters. Loading wins even if an adapter is already current;
        // after that, no current adapter means idle. A current adapter without an ad left falls
        // through to "Displayed Ad".
        form.Text(
            "Status: ",
            status switch
            {
                null => "Not initialized",
                { LoadingAdAdapter: not null } => "Loading Ad",
                { CurrentAdAdapter: null } => "Idle (No ad loaded)",
                { HasAd: true } => "Has Ad",
                _ => "Displayed Ad",
            }
        );
        // Prefers the loading adapter, in step with the status above, so that "Loading Ad" stands
        // with the network that is being loaded. With neither adapter the row is left out.
        if ((status?.LoadingAdAdapter ?? status?.CurrentAdAdapter) is { } network)
            form.Text("Network: ", network);
    }

    static void DrawConfigurations(Form form, InterstitialAdPointStatus? status)
    {
        // A plus marks a configuration that is also among the valid ones, and a minus any other,
        // also when there is no list of valid ones. A null status gives an empty loop, so status
        // is not null inside it.
        foreach (var type in status?.Configurations ?? [])
            form.Text($"{(status!.ValidConfigurations?.Contains(type) == true ? '+' : '-')}{type}");
    }
}
