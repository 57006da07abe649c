using Vantor.Engine;

namespace Vantor.Config.File;

/// <summary>
/// Finds a template (for the type `SceneObject`) or another asset by its name, and answers null when there is none.
/// The answer may come inside the call.
/// </summary>
public delegate void ResourceFinder(string name, Type type, bool asynchronous, Action<object?> callback);

/// <summary>Loads named resources once, hands them to everyone who asked, and counts who holds them.</summary>
public sealed class ItemResourceLoader
{
    sealed class ResourceInfo
    {
        public object? LoadedResource;
        public Action<object?>? Callback;
        public bool Loading;
        public int ReserveCount;
    }

    readonly Dictionary<string, ResourceInfo> resources = [];

    static ItemResourceLoader() => FreshStart.Add(() => Finder = FindNothing);

    /// <summary>The function that finds resources.</summary>
    public static ResourceFinder Finder { get; set; } = FindNothing;

    static void FindNothing(string name, Type type, bool asynchronous, Action<object?> callback) => callback(null);

    /// <summary>
    /// Loads a resource; a component is looked for on the template of that name. With `reserve` the caller holds the resource
    /// until it releases it.
    /// </summary>
    public void LoadResource<T>(string? resourceName, Action<T?>? callback, bool asynchronous = true, bool reserve = true)
        where T : class
    {
        if (string.IsNullOrEmpty(resourceName))
        {
            callback?.Invoke(null);
            return;
        }
        if (!resources.TryGetValue(resourceName, out var info))
            resources[resourceName] = info = new ResourceInfo();
        if (reserve)
            info.ReserveCount++;
        if (callback != null)
            info.Callback += resource => callback(resource as T);
        if (info.LoadedResource != null)
        {
            Finish(info);
            return;
        }
        if (info.Loading)
            return;
        info.Loading = true;
        var isComponent = typeof(Component).IsAssignableFrom(typeof(T));
        Finder(
            resourceName,
            isComponent ? typeof(SceneObject) : typeof(T),
            asynchronous,
            found =>
            {
                // The resource may have been unloaded while it was on its way.
                if (info.Loading)
                    info.LoadedResource = isComponent ? (found as SceneObject)?.Get<T>() : found;
                Finish(info);
            }
        );
    }

    static void Finish(ResourceInfo info)
    {
        var waiting = info.Callback;
        info.Callback = null;
        info.Loading = false;
        waiting?.Invoke(info.LoadedResource);
    }

    /// <summary>A resource that is loaded already, or null.</summary>
    public T? GetResource<T>(string? resourceName)
        where T : class => resourceName != null && resources.TryGetValue(resourceName, out var info) ? info.LoadedResource as T : null;

    public void Reserve(string resourceName)
    {
        if (resources.TryGetValue(resourceName, out var info))
            info.ReserveCount++;
    }

    /// <summary>Gives a resource back; it is unloaded when nobody holds it any more.</summary>
    public void Release(string resourceName)
    {
        if (resources.TryGetValue(resourceName, out var info) && --info.ReserveCount <= 0)
            UnloadResource(resourceName);
    }

    public void UnloadResource(string? resourceName)
    {
        if (resourceName != null && resources.TryGetValue(resourceName, out var info))
            (info.Loading, info.LoadedResource) = (false, null);
    }
}
