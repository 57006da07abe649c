using Vantor.Engine;

namespace Vantor.GameData;

/// Tells the service what counts for keys that it has no value for.
public sealed class RemoteConfigDefaults : Component
{
    /// No key twice.
    public KeyValuePair<string, string>[] Entries { get; init; } = [];

    protected override void OnCreate() => RemoteConfigFetcher.Service?.SetDefaults(Entries.ToDictionary());
}
