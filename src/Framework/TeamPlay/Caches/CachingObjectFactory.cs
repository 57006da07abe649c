using Vantor.Util;

namespace Vantor.Orvane.TeamPlay;

public interface ITeamPlayObjectFactory<TID, TValue, TFetchHint>
    where TValue : SessionObject
{
    TValue? GetCached(TID objectID);

    /// <summary>Gets an object: at once when a reply has filled it after `timeRequirement`, else from the server.</summary>
    void Get(TID objectID, DateTime timeRequirement, TFetchHint fetchHint, TeamPlayCallback<TValue>? callback);
    TValue GetCachedOrCreateNew(TID objectID);

    /// <summary>Keeps an object in the cache, however long nobody asks for it.</summary>
    void Retain(TID objectID, TValue value);

    /// <summary>Lets the cache drop an object again. False when it is not cached at all.</summary>
    bool Release(TID objectID);
}

public interface IClanFactory : ITeamPlayObjectFactory<ulong, Clan, object?>;

/// <summary>
/// One object for each id. Beyond the capacity the least recently used one goes, unless it is retained. Those who ask for
/// the same id at the same time share one call.
/// </summary>
public abstract class CachingObjectFactory<TID, TValue, TFetchHint>(TeamPlaySession session, int capacity)
    : ITeamPlayObjectFactory<TID, TValue, TFetchHint>
    where TID : notnull
    where TValue : SessionObject
{
    readonly Dictionary<TID, LinkedListNode<(TID ID, TValue Value)>> cache = [];

    /// <summary>The objects that may be dropped, the oldest first. A retained one is not among them.</summary>
    readonly LinkedList<(TID ID, TValue Value)> evictable = [];
    readonly Dictionary<TID, List<TeamPlayCallback<TValue>?>> callbacks = [];

    public TeamPlaySession Session { get; } = session;

    protected IEnumerable<TValue> Cached => cache.Values.Select(static entry => entry.Value.Value);

    protected abstract TValue CreateNew(TID objectID);

    /// <summary>Gets an object from the server. Calls back exactly once.</summary>
    protected abstract void Fetch(TID objectID, DateTime timeRequirement, TFetchHint fetchHint, TeamPlayCallback<TValue> callback);

    public virtual TValue? GetCached(TID objectID)
    {
        if (!cache.TryGetValue(objectID, out var entry))
            return null;
        if (entry.List != null)
            MakeNewest(entry);
        return entry.Value.Value;
    }

    public TValue GetCachedOrCreateNew(TID objectID) => GetCached(objectID) ?? InsertIntoCache(objectID, CreateNew(objectID));

    public void Get(TID objectID, DateTime timeRequirement, TFetchHint fetchHint, TeamPlayCallback<TValue>? callback)
    {
        if (GetCached(objectID) is { } value && timeRequirement < value.LastUpdate)
            callback?.Invoke(null, value);
        else if (callbacks.TryGetValue(objectID, out var waiting))
            waiting.Add(callback);
        else
            StartFetch(objectID, timeRequirement, fetchHint, callbacks[objectID] = [callback]);
    }

    public void Retain(TID objectID, TValue value)
    {
        if (cache.GetValueOrDefault(objectID) is { List: not null } entry)
            evictable.Remove(entry);
        cache[objectID] = new((objectID, value));
    }

    public bool Release(TID objectID)
    {
        if (!cache.TryGetValue(objectID, out var entry))
            return false;
        if (entry.List == null)
            MakeNewest(entry);
        return true;
    }

    void StartFetch(TID objectID, DateTime timeRequirement, TFetchHint fetchHint, List<TeamPlayCallback<TValue>?> waiting)
    {
        try
        {
            Fetch(objectID, timeRequirement, fetchHint, Complete);
        }
        catch (Exception e)
        {
            Log.PrintStackTrace(e);
            Complete(new() { Error = new(ErrorType.BadRequest, e) }, null);
        }

        void Complete(Response<TValue>? response, TValue? value)
        {
            if (callbacks.GetValueOrDefault(objectID) != waiting)
                return;
            if (value != null)
                InsertIntoCache(objectID, value);
            callbacks.Remove(objectID);
            foreach (var callback in waiting)
                try
                {
                    callback?.Invoke(response, value);
                }
                catch (Exception e)
                {
                    Log.PrintStackTrace(e);
                }
        }
    }

    TValue InsertIntoCache(TID objectID, TValue value)
    {
        var isRetained = cache.TryGetValue(objectID, out var entry) && entry.List == null;
        entry ??= cache[objectID] = new(default);
        entry.Value = (objectID, value);
        if (!isRetained)
            MakeNewest(entry);
        return value;
    }

    void MakeNewest(LinkedListNode<(TID ID, TValue Value)> entry)
    {
        entry.List?.Remove(entry);
        evictable.AddLast(entry);
        if (evictable.Count <= capacity)
            return;
        cache.Remove(evictable.First!.Value.ID);
        evictable.RemoveFirst();
    }
}
