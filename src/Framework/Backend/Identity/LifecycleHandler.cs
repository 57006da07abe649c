using Vantor.Engine;
using Vantor.Util;

namespace Vantor.Orvane;

/// <summary>Describes the installation to the backend client, and tells it of pause, resume and the end.</summary>
public abstract class LifecycleHandler
{
    public void Init() => InitInternal();

    protected abstract void InitInternal();
    public abstract AppInstance GetCurrentAppInstance();

    public void AppPaused() => Orvane.Instance?.Pause();

    public void AppResumed() => Orvane.Instance?.Resume();

    public void AppDestroyed() => Orvane.Instance?.Shutdown();
}

public sealed class ClientLifecycleHandler : LifecycleHandler
{
    /// <summary>The size is the screen's and not the window's, which changes all the time.</summary>
    public override AppInstance GetCurrentAppInstance()
    {
        var version = Overridden("VersionOverride", "VersionValue") ?? App.Version;
        var os = Overridden("OSOverride", "OSValue") ?? GetOSVersionName(Environment.OSVersion.ToString());
        var (width, height) = Window.ScreenSize;
        return new(
            AppInstance.EncodeVersion(version),
            version,
            App.DeviceModel,
            AppInstance.EncodeVersion(os),
            os,
            width,
            height,
            width,
            height
        );
    }

    /// <summary>The system's version: the digits and dots that its description ends with.</summary>
    public static string GetOSVersionName(string description)
    {
        var start = description.AsSpan().LastIndexOfAnyExcept("0123456789.") + 1;
        return start == 0 || start == description.Length ? "0" : description[start..];
    }

    protected override void InitInternal()
    {
        Zereze.Instance.OnPause += AppPaused;
        Zereze.Instance.OnResume += AppResumed;
        Zereze.Instance.OnShutdown += AppDestroyed;
    }

    static string? Overridden(string switchKey, string valueKey) =>
        Preferences.GetText(switchKey, "false") == "true" ? Preferences.GetText(valueKey) : null;
}
