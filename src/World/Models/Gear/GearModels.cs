/*
 * Builds each tackle model at its first request and gives the same instance to later callers,
 * until the callback handed to `FreshStart` disposes what was built and empties the cache.
 */
using System.Collections.Concurrent;
using Vantor.Engine;

namespace Halvik;

/// <summary>Models of tackle by the ids of their records, each built once. Any thread.</summary>
public static class GearModels
{
    static readonly ConcurrentDictionary<string, Lazy<object>> Known = [];

    static GearModels() =>
        FreshStart.Add(static () =>
        {
            foreach (var model in Known.Values)
                if (model.IsValueCreated)
                    (model.Value as IDisposable)?.Dispose();
            Known.Clear();
        });

    public static LureModel Lure(string id) => Get(id, static id => new LureModel(GearRecords.Lures[id]));

    public static RodModel Rod(string id) => Get(id, static id => new RodModel(GearRecords.Rods[id]));

    public static ReelModel Reel(string id) => Get(id, static id => new ReelModel(GearRecords.Reels[id]));

    /// <summary>
    /// All kinds share one dictionary, so an id used for two kinds fails at the cast.
    /// </summary>
    static T Get<T>(string id, Func<string, T> build)
        where T : class => (T)Known.GetOrAdd(id, _ => new Lazy<object>(() => build(id))).Value;
}
