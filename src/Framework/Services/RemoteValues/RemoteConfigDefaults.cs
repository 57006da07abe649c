using Vantor.Engine;

namespace Vantor.GameData;

/// <summary>Tells the service what counts for keys that it has no value for.</summary>
public sealed class RemoteConfigDefaults : Component
{
    /// <summary>The defaults; each key may stand there only once.</summary>
    public KeyValuePair<string, string>[] Entries { get; init; } = [];

    protected override void OnCreate() => RemoteConfigFetcher.Service?.SetDefaults(Entries.ToDictionary());
}
