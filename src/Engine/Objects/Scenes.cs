using System.Collections;

namespace Vantor.Engine;

/// <summary>
/// Progress of a scene that is being built; a routine can yield it. A scene that nobody will see, because others have taken the place of those
/// that asked for it, is not built: its load ends like that of a scene that was replaced at once.
/// </summary>
public sealed class SceneLoad : IWaitable
{
    internal SceneLoad(string name, Scene? below, bool additive) => (SceneName, Below, Additive) = (name, below, additive);

    public string SceneName { get; }
    public bool Additive { get; }

    /// <summary>The scene that was open when an additive one was asked for. The two end together.</summary>
    internal Scene? Below { get; }
    public bool IsDone { get; private set; }
    public Exception? Error { get; private set; }
    internal Func<Scene, IEnumerator?>? Builder;
    internal IEnumerator? Building;
    internal Scene? Scene;
    Action? done;

    /// <summary>The load of a scene that was not wanted any more when it was asked for.</summary>
    public static SceneLoad Unwanted(string name) => new(name, null, additive: false) { IsDone = true };

    /// <summary>Calls back when the load has ended, well or badly; at once if it has.</summary>
    public void WhenDone(Action callback)
    {
        if (IsDone)
            callback();
        else
            done += callback;
    }

    /// <summary>Ends what has begun for the scene.</summary>
    internal void GiveUp()
    {
        (Building as IDisposable)?.Dispose();
        Scene?.End();
        Finish();
    }

    internal void Finish(Exception? error = null)
    {
        (IsDone, Error) = (true, error);
        done?.Invoke();
        done = null;
    }
}

/// <summary>
/// The scenes of the game by name. A change takes effect between two frames, so code that asks for one still finishes its frame.
/// </summary>
public static class Scenes
{
    static readonly Dictionary<string, Func<Scene, IEnumerator?>> Builders = [];
    static readonly List<SceneLoad> Pending = [];
    static readonly List<string> Unloading = [];
    static readonly List<Scene> LoadedScenes = [];
    static Scene persistent = NewPersistent();

    public static IReadOnlyList<Scene> Loaded => LoadedScenes;
    public static IEnumerable<string> Names => Builders.Keys;

    /// <summary>The scene loaded last in place of all others.</summary>
    public static Scene? Active { get; private set; }

    /// <summary>Whether a scene is on its way. Its steps are done frame by frame.</summary>
    internal static bool IsLoading => Pending.Count > 0;

    /// <summary>Holds the objects that outlive scene changes.</summary>
    public static Scene Persistent => persistent;

    public static void Register(string name, Action<Scene> build) =>
        Builders[name] = scene =>
        {
            build(scene);
            return null;
        };

    /// <summary>Registers a scene that takes long to build: its builder yields between steps, and the game goes on drawing.</summary>
    public static void RegisterGradual(string name, Func<Scene, IEnumerator> build) => Builders[name] = build;

    public static void Unregister(string name) => Builders.Remove(name);

    /// <summary>Asked for the builder of a scene that is not registered: bundles bring such scenes.</summary>
    public static Func<string, Func<Scene, IEnumerator?>?>? FindElsewhere { get; set; }

    public static bool Exists(string name) => FindBuilder(name) != null;

    /// <summary>The load of the scene that will take the place of the open ones; null while none is on its way.</summary>
    public static SceneLoad? Next => Pending.FindLast(static load => !load.Additive);

    static Func<Scene, IEnumerator?>? FindBuilder(string name) => Builders.GetValueOrDefault(name) ?? FindElsewhere?.Invoke(name);

    public static bool IsLoaded(string name) => LoadedScenes.Exists(scene => scene.Name == name);

    /// <summary>Replaces all loaded scenes, and those that are being loaded.</summary>
    public static SceneLoad Load(string name) => Enqueue(new(name, null, additive: false));

    /// <summary>Loads a scene on top of the open one, with which it ends.</summary>
    public static SceneLoad LoadAdditive(string name) => Enqueue(new(name, Active, additive: true));

    public static void Unload(string name) => Unloading.Add(name);

    /// <summary>Finds an object by name in the loaded scenes and among the persistent objects.</summary>
    public static SceneObject? FindObject(string name)
    {
        if (persistent.Find(name) is { } kept)
            return kept;
        foreach (var scene in LoadedScenes)
            if (scene.Find(name) is { } found)
                return found;
        return null;
    }

    /// <summary>All components of a kind, in scene and tree order.</summary>
    public static IEnumerable<T> FindAll<T>(bool includeInactive = false)
        where T : class =>
        LoadedScenes
            .Prepend(persistent)
            .ToArray()
            .SelectMany(scene => scene.Roots.ToArray())
            .SelectMany(root => root.GetAllBelow<T>(includeInactive));

    /// <summary>
    /// Everything that lives on although its scene has gone, or the one below that; there should be nothing. `others` are running components that
    /// no update calls.
    /// </summary>
    internal static IEnumerable<string> FindStrays(IEnumerable<Component> others) =>
        LoadedScenes
            .Where(static scene => scene.Below is { IsLoaded: false })
            .Select(static scene => $"the scene {scene.Name}")
            .Concat(
                World
                    .Running.Concat(others)
                    .Distinct()
                    .Where(static component => component.Object.Scene is not { IsLoaded: true })
                    .Select(static component => component.ToString())
            );

    internal static void Keep(SceneObject thing)
    {
        if (thing.Parent != null)
            thing.SetParent(null);
        thing.Scene?.RootList.Remove(thing);
        thing.SetScene(persistent);
        persistent.RootList.Add(thing);
        thing.ComeAlive();
    }

    static SceneLoad Enqueue(SceneLoad load)
    {
        App.RequireMainThread("Loading a scene");
        load.Builder = FindBuilder(load.SceneName);
        if (load.Builder == null)
        {
            load.Finish(new KeyNotFoundException($"There is no scene \"{load.SceneName}\"."));
            EngineLog.Write(LogLevel.Error, load.Error!.Message);
            return load;
        }
        Pending.Add(load);
        return load;
    }

    internal static void ApplyChanges()
    {
        foreach (var name in Unloading)
            if (LoadedScenes.Find(scene => scene.Name == name) is { } scene)
                End(scene);
        Unloading.Clear();

        for (GiveUpUnseen(); Pending.Count > 0 && Advance(Pending[0]); GiveUpUnseen())
            Pending.RemoveAt(0);
    }

    /// <summary>Of several scenes that would replace the open ones only the last is seen, and of additive ones those that lie on an open scene.</summary>
    static void GiveUpUnseen()
    {
        var next = Next;
        foreach (var load in Pending.ToArray())
            if (load != next && (next != null || load.Below is { IsLoaded: false }))
            {
                Pending.Remove(load);
                load.GiveUp();
            }
    }

    /// <summary>True when the load has ended, well or badly.</summary>
    static bool Advance(SceneLoad load)
    {
        using var cost = FrameCosts.Measure(load.SceneName, "(scene)");
        try
        {
            if (load.Scene == null)
            {
                load.Scene = new Scene(load.SceneName) { Below = load.Below };
                load.Building = load.Builder!(load.Scene);
            }
            if (load.Building is { } building)
            {
                if (building.Current is IWaitable { IsDone: false })
                    return false;
                while (building.MoveNext())
                    if (building.Current is not IWaitable { IsDone: true })
                        return false;
            }
            if (!load.Additive)
            {
                foreach (var old in LoadedScenes.ToArray())
                    End(old);
                Active = load.Scene;
            }
            LoadedScenes.Add(load.Scene);
            load.Scene.Start();
            load.Finish();
        }
        catch (Exception e)
        {
            load.Scene?.End();
            load.Finish(e);
            World.Report(e, $"The scene \"{load.SceneName}\" could not be loaded");
        }
        return true;
    }

    static void End(Scene scene)
    {
        LoadedScenes.Remove(scene);
        if (Active == scene)
            Active = null;
        scene.End();
    }

    static Scene NewPersistent()
    {
        var scene = new Scene("Persistent");
        scene.Start();
        return scene;
    }

    /// <summary>Ends everything that lives; the registered builders stay.</summary>
    internal static void Clear()
    {
        Pending.Clear();
        Unloading.Clear();
        foreach (var scene in LoadedScenes.ToArray())
            End(scene);
        persistent.End();
        persistent = NewPersistent();
    }
}
