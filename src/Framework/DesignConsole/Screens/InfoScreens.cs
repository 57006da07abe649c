/*
 * Gathers facts about the build and the machine into arrays of text, which Lines turns into pages
 * that only print them. The version page picks its values by hand, while the system page collects
 * them by reflection through InfoForType. A value that changes later shows only when the page is
 * opened again.
 */
using System.Reflection;
using System.Runtime.InteropServices;
using Vantor.Config;
using Vantor.Engine;
using Vantor.Orvane;

namespace Vantor.DesignConsole;

/// <summary>What this build and this machine are. The values are read once, when the page opens.</summary>
public static class InfoScreens
{
    public static DesignConsoleScreen DesignConsoleVersionInfoScreen()
    {
        // The assembly that declares App supplies the product name and engine version; the bundle
        // name comes from the entry assembly instead.
        var engine = typeof(App).Assembly;
        return Lines(
            "Version Information",
            [
                $"{engine.GetCustomAttribute<AssemblyProductAttribute>()?.Product} v. {App.Version} (build {BuildInfo.BuildNumber})",
                $"Bundle: {Assembly.GetEntryAssembly()?.GetName().Name}",
                $"Build name: {BuildInfo.BuildName}",
                $"Built on {BuildInfo.BuildDate}",
                $"Engine Version: {engine.GetName().Version}",
                Orvane.Orvane.Instance is { } backend ? $"App Config ID: {backend.AppConfigID}" : "<color=red>Orvane not available</color>",
                DeviceUID.GetCachedDeviceUID() is { } device ? $"Analytics device ID: {device.ID}" : "Analytics device ID not initialized",
                $"Orvane User ID: {RequestParameters.Instance.UserID}",
            ]
        );
    }

    public static DesignConsoleScreen DesignConsoleSystemInfoScreen() =>
        Lines("System Info", [.. new[] { typeof(RuntimeInformation), typeof(Window), typeof(App) }.SelectMany(InfoForType)]);

    /// <summary>
    /// Lists public static properties, so a new one on these types appears without a change here.
    /// The empty last line separates one type from the next.
    /// </summary>
    static IEnumerable<string> InfoForType(Type source) =>
        [
            $"<b>{source.Name}</b>",
            .. source
                .GetProperties(BindingFlags.Public | BindingFlags.Static)
                .OrderBy(static property => property.Name)
                .Select(static property =>
                    $"<b>{property.Name}</b>" + (property.CanRead ? $": {property.GetValue(null) ?? "null"}" : " getter not found")
                ),
            "",
        ];

    static DesignConsoleScreen Lines(string title, string[] lines) => new(title, (form, _) => Array.ForEach(lines, form.Text));
}
