/*
 * Shows and changes the state of the backend client, update prompts, ratings prompts and remote
 * configuration. Each page reads the managers again as it is drawn, so values that arrive late,
 * such as a messaging token, appear without reopening it. The remote configuration page is the
 * exception: it collects formatted results through a callback on the fetcher and draws them from
 * its own list. DrawRatingsConditions is shared by the ratings page here and the page of other
 * tools in DeviceScreens.
 */
using System.Globalization;
using Vantor.Config.Engine;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.GameData;
using Vantor.Orvane;
using Vantor.Orvane.Version;
using Vantor.Startup;
using Vantor.Util;

namespace Vantor.DesignConsole;

/// <summary>Pages over the backend client, its prompts and the remote configuration.</summary>
public static class ServiceScreens
{
    const int MaxValueLength = 1500;

    /// <summary>
    /// The shape shared by the ratings manager's checks: the result is the answer, and whyNot may
    /// carry a reason for it.
    /// </summary>
    delegate bool Condition(out string? whyNot);

    public static DesignConsoleScreen DesignConsoleOrvaneScreen()
    {
        // Copied when the page opens, so the links stay the same while it is shown.
        var adPoints = AdScreens.AdPointNames.ToList();
        return new(
            "Orvane",
            (form, console) =>
            {
                form.Toggle("Use Test Hostname", Preferences.GetInt(Orvane.Orvane.TestHostKey) > 0, UseTestHost);
                form.Text("--- Ads ---");
                form.Text("Ad Points");
                foreach (var name in adPoints)
                    console.Link(name, () => AdScreens.DesignConsoleAdPointScreen(name));
                form.Text("");
                form.Text("--- Update Manager ---");
                var updates = UpdateManager.Instance;
                form.Field("First app version ever: ", updates.FirstAppVersion, updates.SetFirstAppVersionForTest);
                form.Field("First launch version: ", updates.FirstLaunchVersion, updates.SetFirstLaunchVersionForTest);
                form.Text("Total session time at last update: ", $"{updates.LastVersionTotalSessionTime}");
                form.Field("Last feedback version shown: ", updates.LastFeedbackVersionShown, updates.SetLastFeedbackVersionShownForTest);
                form.Text("Android API version: ", $"{updates.GetAndroidAPI()}");
                // Evaluated at each draw, so an edit to the versions above is reflected in the
                // prompt and its reason.
                var prompt = updates.GetPromptToShow(out var reason);
                form.Text("Type of prompt that will show:", $"{reason}\n{prompt}");
                // The link exists only when there is a configuration. The editor receives the live
                // object, so its changes take effect on the settings themselves and not on a copy.
                if (UpdateManager.UpdateManagerConfig is { } settings)
                    console.Link(
                        "Current Update Settings",
                        () => ValueEditor.DesignConsoleObjectEditorScreen(settings.GetType().Name, settings)
                    );
            }
        );
    }

    static void UseTestHost(bool on)
    {
        // Stored as 1 or 0, which the toggle reads back as greater than zero. It is written before
        // ResetData, so anything read anew during the reset finds the new choice.
        Preferences.SetInt(Orvane.Orvane.TestHostKey, on ? 1 : 0);
        RequestParameters.Instance.ResetData();
    }

    public static DesignConsoleScreen DesignConsoleFirebaseScreen() =>
        new(
            DesignConsoleScreen.DefaultTitle,
            static (form, console) =>
            {
                console.Link("Crashlytics", DesignConsoleCrashlyticsScreen.Create);
                console.Link("Remote Config", DesignConsoleRemoteConfigScreen);
                Copyable("Firebase Messaging token", PushManager.Instance?.FirebaseMessagingToken);
                Copyable("Firebase Instance ID", FirebaseInitialization.FirebaseInstanceID);

                // Value is what was read for this draw, so the button copies what the row shows
                // even if the token changes afterwards.
                void Copyable(string name, string? value)
                {
                    form.Text("");
                    form.Text(name, value ?? "");
                    form.Button($"Copy {name} to clipboard", () => StringUtil.CopyToClipboard(value));
                }
            }
        );

    /// <summary>Every fetch that is applied while the page lives adds a block of values.</summary>
    static DesignConsoleScreen DesignConsoleRemoteConfigScreen()
    {
        var (fetcher, truncateValues) = (RemoteConfigFetcher.Instance, true);
        List<(string Key, string Value)> results = [];
        // Merely opening the page on a test device switches both flags on. They are static, so
        // they stay on after the page is closed; other devices keep what they had.
        if (TestDevice.IsTestDevice())
            RemoteConfigFetcher.UseFirebaseTestParams = RemoteConfigFetcher.DeveloperMode = true;
        // Assigned rather than added, so the page opened last takes the place of an earlier
        // handler. The empty pair leaves a gap between blocks. Values become text here, when the
        // fetch is applied, so the truncation toggle affects later blocks and not those already
        // listed.
        fetcher.Applied = () => results.AddRange([("", ""), .. fetcher.Dump().Select(entry => (entry.Key, Shown($"{entry.Value}")))]);
        return new(
            DesignConsoleScreen.DefaultTitle,
            (form, _) =>
            {
                // The cast is needed because the delay is edited on the concrete class; an
                // instance of another type throws here.
                var settings = (DefaultGameplayConfigurationConstants)GameplayConfigurationConstantsManager.Instance!;
                form.Text("Config Fetch State", $"{fetcher.ConfigFetchState}");
                form.Text("Remote Config Status", $"{RemoteConfigFetcher.Service?.LastFetchStatus}");
                form.Text("Last Fetch Complete?", $"{RemoteConfigFetcher.LastFetchComplete}");
                form.Text("Last Failure", $"{RemoteConfigFetcher.LastFetchFailureReason}");
                form.Button("Refresh", fetcher.Refresh);
                form.Toggle(
                    "Use 'test_' Parameters",
                    RemoteConfigFetcher.UseFirebaseTestParams,
                    static on => RemoteConfigFetcher.UseFirebaseTestParams = on
                );
                form.Toggle("Truncate Values", ref truncateValues);
                form.Toggle("Developer Mode", RemoteConfigFetcher.DeveloperMode, static on => RemoteConfigFetcher.DeveloperMode = on);
                form.NumberField(
                    "Artificial Fetch Delay",
                    settings.RemoteConfigFetcherArtificialDelaySeconds,
                    0,
                    int.MaxValue,
                    seconds => settings.RemoteConfigFetcherArtificialDelaySeconds = seconds
                );
                foreach (var (key, value) in results)
                    form.Text(key, value);
            }
        );

        // Cuts the raw value before AsWritten, so the limit counts the value's own characters. A
        // value of 1600 shows 1500 and says that 100 more follow; one of exactly 1500 is shown
        // whole.
        string Shown(string value) =>
            truncateValues && value.Length > MaxValueLength
                ? $"{Text.AsWritten(value[..MaxValueLength])}\n<color=#909090>(plus {value.Length - MaxValueLength} more characters)</color>"
                : Text.AsWritten(value);
    }

    public static DesignConsoleScreen DesignConsoleRatingsPromptScreen() =>
        new(
            "Ratings Prompt",
            static (form, console) =>
            {
                form.Button("Show Ratings Prompt", () => Show(force: false));
                form.Button("Force Show Ratings Prompt", () => Show(force: true));
                DrawRatingsConditions(form);

                void Show(bool force)
                {
                    // The prompt is requested first, and then the whole console is closed, not
                    // just this page.
                    RatingsPromptManager.Show(force);
                    console.CloseConsole();
                }
            }
        );

    /// <summary>What speaks for and against asking the player for a rating now.</summary>
    public static void DrawRatingsConditions(Form form)
    {
        // May be null. Then the shown times and the reset button are left out, and the lines below
        // print nothing where an answer would stand.
        var manager = RatingsPromptManager.Instance;
        if (manager != null)
        {
            // The invariant culture keeps the dates in one format whatever the device's language.
            var times = manager.GetLastShownTimes().Select(static time => time.ToString(CultureInfo.InvariantCulture));
            form.Text($"Last shown times: {string.Join(',', times)}");
            form.Button("Reset Ratings Prompt display count", manager.ResetLastShownTimes);
        }
        form.Text("");
        form.Text($"Should use StoreKit prompt: {manager?.ShouldUseStoreKitPrompt()}");
        form.Text($"Is remotely enabled: {VantorConfiguration.Current.RatingsPrompt.Enabled}");
        // Written out in full because a method cannot be turned into a delegate through the
        // null-conditional operator.
        Line("Can show this year", manager == null ? null : manager.CanShowThisYear);
        Line("Can show popup for this version", manager == null ? null : manager.CanShowPopupForThisVersion);
        Line("Sufficient session time elapsed", manager == null ? null : manager.SufficientSessionTimeElapsed);
        Line("App reports showing allowed", manager == null ? null : manager.AppAllowsPrompt);
        form.Text("--------------");
        form.Text($"*Should show ratings prompt: {manager?.ShouldShowRatingsPrompt()}");

        void Line(string name, Condition? condition)
        {
            // Needs a value up front, since a null condition is never invoked and so never sets
            // it. In that case both the answer and the reason print as empty.
            string? reason = null;
            var holds = condition?.Invoke(out reason);
            form.Text($"*{name}: {holds}; reason: {reason}");
        }
    }
}
