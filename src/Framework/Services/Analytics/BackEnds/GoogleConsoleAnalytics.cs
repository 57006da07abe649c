using Vantor.Config;
using Vantor.Util;

namespace Vantor.Analytics;

/// <summary>
/// The back end that counts events with the game services: only those that the settings list, and only while the player is
/// signed in.
/// </summary>
public sealed class GoogleConsoleAnalytics() : DiaryAnalytics(Service, AnalyticsTarget.Console)
{
    public const string Service = "console";

    /// <summary>The ids of the counters, by event name.</summary>
    public IReadOnlyDictionary<string, string?> GoogleConsoleEvents { get; } =
        StaticConfigurationFile
            .StaticConfig.GetChildDictionary("Analytics", "GoogleConsoleEvents")
            .ToDictionary(static entry => entry.Key, static entry => entry.Value.ToStringInvariant());

    protected override void Send(EventParameters parameters)
    {
        if (GoogleConsoleEvents.GetValueOrDefault(parameters.EventName) is { Length: > 0 } id && GameServices.IsLoggedIn())
            Write(DiaryEntryKind.Counter, id, ("steps", parameters.GoogleAmount == 0 ? 1 : unchecked((uint)parameters.GoogleAmount)));
    }
}
