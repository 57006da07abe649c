using Vantor.Engine;
using Vantor.Util;

namespace Halvik;

/// <summary>Lets a button of a static advertisement open another app's store page.</summary>
public sealed class StaticAdGoToStore : Component
{
    public required string AppName { get; init; }
    public string? AndroidURL { get; init; }
    public string? IosURL { get; init; }

    public void GoToURL()
    {
        AnalyticsEvents.InboxAdClicked($"Static Ad - {AppName}");
        ApplicationUtils.OpenPlatformSpecificURL(AndroidURL, IosURL, null);
    }
}

/// <summary>Lets a button open a link. The desktop goes by the first platform's.</summary>
public sealed class URLOpener : Component
{
    public string? DefaultURL { get; init; }
    public string? DefaultAndroidURL { get; init; }
    public string? DefaultIosURL { get; init; }

    public void OpenDefaultURL() => OpenURL(string.IsNullOrEmpty(DefaultAndroidURL) ? DefaultURL : DefaultAndroidURL);

    public void OpenURL(string? url) => ApplicationUtils.OpenURL(url);
}
