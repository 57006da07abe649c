using Vantor.Util;

namespace Vantor.Orvane;

public enum AppStore
{
    Google = 0,
    Amazon = 1,
    Generic = 2,
    Fuhu = 3,
    Apple = 4,
}

/// <summary>Which build of the game this is.</summary>
public sealed record AppVariation(string? AppName, string Build, AppStore Store, short AppVariationID)
{
    public override string ToString() => $"{AppName}_{Store}_{Build} {AppVariationID}";
}

public static class AppStoreExtensions
{
    public static string? GetStoreName(this AppStore store) => Enum.IsDefined(store) ? store.ToString().ToLowerInvariant() : null;

    /// <summary>
    /// Opens an app's page in the store; without an identifier this game's. A desktop has no store app, so all are web pages.
    /// </summary>
    public static void OpenStore(this AppStore store, string? identifier = null)
    {
        if (string.IsNullOrEmpty(identifier))
        {
            ApplicationUtils.OpenStorePage();
            return;
        }
        var id = Uri.EscapeDataString(identifier);
        ApplicationUtils.OpenURL(
            store switch
            {
                AppStore.Apple => $"https://itunes.apple.com/us/app/id{id}?mt=8",
                AppStore.Amazon => $"https://www.amazon.com/gp/mas/dl/android?p={id}",
                AppStore.Google => $"https://play.google.com/store/apps/details?id={id}",
                _ => null,
            }
        );
    }
}
