using System.Collections;

namespace Vantor.Engine;

/// <summary>Progress of a scene that is being built; a routine can yield it.</summary>
public sealed class SceneLoad(string name, bool additive) : IWaitable
{
    public string SceneName => name;
    public bool Additive => additive;
    public bool IsDone { get; private set; }
    public Exception? Error { get; private set; }
    internal Func<Scene, IEnumerator?>? Builder;
    internal IEnumerator? Building;
    internal Scene? Scene;
    Action? done;

    /// <summary>Calls back when the load has ended, well or badly; at once if it has.</summary>
    public void WhenDone(Action callback)
    {
        if (IsDone)
            callback();
        else
            done += callback;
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

    static Func<Scene, IEnumerator?>? FindBuilder(string name) => Builders.GetValueOrDefault(name) ?? FindElsewhere?.Invoke(name);

    public static bool IsLoaded(string name) => LoadedScenes.Exists(scene => scene.Name == name);

    /// <summary>Replaces all loaded scenes.</summary>
    public static SceneLoad Load(string name) => Enqueue(name, additive: false);

    public static SceneLoad LoadAdditive(string name) => Enqueue(name, additive: true);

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

    internal static void Keep(SceneObject thing)
    {
        if (thing.Parent != null)
            thing.SetParent(null);
        thing.Scene?.RootList.Remove(thing);
        thing.SetScene(persistent);
        persistent.RootList.Add(thing);
        thing.ComeAlive();
    }

    static SceneLoad Enqueue(string name, bool additive)
    {
        var load = new SceneLoad(name, additive) { Builder = FindBuilder(name) };
        if (load.Builder == null)
        {
            load.Finish(new KeyNotFoundException($"There is no scene \"{name}\"."));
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

        while (Pending.Count > 0 && Advance(Pending[0]))
            Pending.RemoveAt(0);
    }

    /// <summary>True when the load has ended, well or badly.</summary>
    static bool Advance(SceneLoad load)
    {
        using var cost = FrameCosts.Measure(load.SceneName, "(scene)");
        try
        {
            if (load.Scene == null)
            {
                load.Scene = new Scene(load.SceneName);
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
