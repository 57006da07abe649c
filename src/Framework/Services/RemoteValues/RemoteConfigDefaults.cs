using Vantor.Engine;

namespace Vantor.GameData;

/// <summary>Tells the service what counts for keys that it has no value for.</summary>
public sealed class RemoteConfigDefaults : Component
{
    /// <summary>No key twice.</summary>
    public KeyValuePair<string, string>[] Entries { get; init; } = [];

    protected override void OnCreate() => RemoteConfigFetcher.Service?.SetDefaults(Entries.ToDictionary());
}
