using System.Collections;
using Vantor.Engine;

namespace Vantor.Util;

/// <summary>
/// The one way to get something by its name: a template, a component on a template, a picture, a sound, a text. Looks in
/// the registered bundles first, then among what comes with the program. Templates are for copying: `template.Clone(parent)`.
/// </summary>
public static class PrefabLoader
{
    /// <summary>Two requests for the same name and type are the same load, whether or not they may wait.</summary>
    readonly record struct PrefabLoadTask(string AssetName, Type TypeToLoad, bool Asynchronous)
    {
        public bool Equals(PrefabLoadTask other) => AssetName == other.AssetName && TypeToLoad == other.TypeToLoad;

        public override int GetHashCode() => AssetName.GetHashCode() ^ TypeToLoad.GetHashCode();

        public override string ToString() => $"{AssetName} ({TypeToLoad.Name})";
    }

    static readonly List<AssetBundle> AssetBundles = [],
        SceneBundles = [];
    static readonly PrefabLoadPerformer Instance = new();

    static PrefabLoader() =>
        FreshStart.Add(static () =>
        {
            AssetBundles.Clear();
            SceneBundles.Clear();
        });

    /// <summary>Called when bundles have come or gone, so that a name may stand for something else.</summary>
    public static event Action? BundlesChanged;

    public static void AddAssetBundle(AssetBundle? bundle)
    {
        if (bundle == null)
        {
            ErrorLog("Null asset bundles cannot be added to PrefabLoader");
            return;
        }
        Scenes.FindElsewhere = FindScene;
        DebugLog($"Added {(bundle.IsSceneBundle ? "scene" : "standard")} asset bundle {bundle.Name} to PrefabLoader");
        var bundles = bundle.IsSceneBundle ? SceneBundles : AssetBundles;
        if (!bundles.Contains(bundle))
            bundles.Add(bundle);
        BundlesChanged?.Invoke();
    }

    public static void RemoveAssetBundle(AssetBundle bundle)
    {
        DebugLog($"Removing asset bundle {bundle.Name} from PrefabLoader");
        AssetBundles.Remove(bundle);
        SceneBundles.Remove(bundle);
        BundlesChanged?.Invoke();
    }

    /// <summary>The scenes of all registered bundles, looked up as the caller goes through them.</summary>
    public static IEnumerable<string> GetScenes() => SceneBundles.SelectMany(static bundle => bundle.ScenePaths);

    public static IReadOnlyList<AssetBundle> GetSceneBundles() => SceneBundles;

    static Func<Scene, IEnumerator?>? FindScene(string name) =>
        SceneBundles.Select(bundle => bundle.FindScene(name)).FirstOrDefault(static build => build != null);

    public static IEnumerable<string> GetPrefabs() =>
        AssetBundles
            .SelectMany(static bundle => bundle.AssetNames)
            .Where(static name => name.EndsWith(".prefab", StringComparison.Ordinal));

    /// <summary>Loads an asset, in a form that a routine can wait for.</summary>
    public static IEnumerator LoadCoroutine<T>(string name, Action<T?>? callback, bool asynchronous)
        where T : class =>
        Instance.PerformTask(
            new PrefabLoadTask(name, typeof(T), asynchronous),
            found =>
            {
                if (callback == null)
                    return;
                using var cost = FrameCosts.Measure(callback, name);
                callback(found as T);
            }
        );

    /// <summary>
    /// Loads an asset; the callback gets null when there is nothing of that name and type. Unless `asynchronous`, it is called
    /// before this returns.
    /// </summary>
    public static void LoadObject<T>(string name, Action<T?>? callback, bool asynchronous = false)
        where T : class => ThreadingUtil.Instance.RunLater(LoadCoroutine(name, callback, asynchronous));

    /// <summary>Loads an asset of a type that is known only at run time.</summary>
    public static void LoadObject(string name, Type type, bool asynchronous, Action<object?> callback) =>
        ThreadingUtil.Instance.RunLater(Instance.PerformTask(new PrefabLoadTask(name, type, asynchronous), callback));

    /// <summary>Loads an asset in this call. Null when there is none, and while the same one is being loaded in the background.</summary>
    public static T? LoadObject<T>(string name)
        where T : class
    {
        T? found = null;
        LoadObject<T>(name, loaded => found = loaded);
        return found;
    }

    /// <summary>Loads a template.</summary>
    public static void Load(string name, Action<SceneObject?>? callback, bool asynchronous = false) =>
        LoadObject(name, callback, asynchronous);

    public static T? GetPrefabComponent<T>(string name)
        where T : Component => LoadObject<T>(name);

    public static void DebugLog(string message)
    {
        CrashReports.Reporter.AddLine(message);
        EngineLog.Write(LogLevel.Info, message);
    }

    public static void ErrorLog(string assertionMessage, string? message = null)
    {
        if (message != null)
            CrashReports.Reporter.AddLine(message);
        EngineLog.Assert(false, assertionMessage);
        if (message != null)
            EngineLog.Write(LogLevel.Warning, message);
    }

    sealed class PrefabLoadPerformer : MultiCallbackTaskPerformer<PrefabLoadTask, object>
    {
        protected override IEnumerator DoPerformTask(PrefabLoadTask task, Action<object?> loadedCallback)
        {
            var shortName = task.AssetName[(task.AssetName.LastIndexOf('/') + 1)..];
            var isComponent = task.TypeToLoad.IsAssignableTo(typeof(Component));
            var type = isComponent ? typeof(SceneObject) : task.TypeToLoad;
            // Bundles may come and go while this one waits.
            foreach (var bundle in AssetBundles.ToArray())
            {
                if (!bundle.MayHold(type) || !bundle.Contains(shortName))
                    continue;
                AssetRequest? request = null;
                if (task.Asynchronous)
                    yield return request = bundle.LoadAsync(shortName, type);
                var found = Read(bundle, shortName, type, request);
                if (isComponent)
                    found = (found as SceneObject)?.Components.FirstOrDefault(task.TypeToLoad.IsInstanceOfType);
                if (found == null)
                    continue;
                loadedCallback(found);
                yield break;
            }
            var builtIn = BuiltInResources.Load(task.AssetName, task.TypeToLoad);
            if (builtIn == null)
                ErrorLog(
                    $"Unable to load a game object named \"{task.AssetName}\" from any asset bundle or resources.",
                    $"Checked {AssetBundles.Count} asset bundles: {string.Join(',', AssetBundles.Select(static bundle => bundle.Name))}"
                );
            loadedCallback(builtIn);
        }

        /// <summary>Reads an asset from a bundle. When that fails, the search goes on in the others.</summary>
        static object? Read(AssetBundle bundle, string shortName, Type type, AssetRequest? request)
        {
            try
            {
                return request != null ? request.Asset : bundle.Load(shortName, type);
            }
            catch (Exception e)
            {
                World.Report(e, $"{e.GetType().Name} trying to load asset \"{shortName}\" from bundle {bundle}");
                return null;
            }
        }
    }
}
