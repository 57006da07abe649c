namespace Vantor.Engine;

/// <summary>A named set of objects that appear and vanish together.</summary>
public sealed class Scene(string name)
{
    internal readonly List<SceneObject> RootList = [];
    readonly JobList jobs = new();

    public string Name => name;

    /// <summary>The scene that was open when this one was asked for on top of it.</summary>
    internal Scene? Below { get; init; }
    public IReadOnlyList<SceneObject> Roots => RootList;
    public bool IsLoaded { get; private set; }

    /// <summary>The game time at which it came to life.</summary>
    public float LoadedAt { get; private set; }

    /// <summary>Adds a root object. In a loaded scene it comes to life at once.</summary>
    public SceneObject Add(SceneObject root)
    {
        root.SetScene(this);
        RootList.Add(root);
        if (IsLoaded)
            root.ComeAlive();
        return root;
    }

    /// <summary>Does slow work on another thread (see `Job`), for which the scene's builder waits. It ends with the scene.</summary>
    public Job<T> StartJob<T>(Func<T> work) => jobs.Start(work);

    public SceneObject? Find(string objectName)
    {
        foreach (var root in RootList)
            if ((root.Name == objectName ? root : root.Find(objectName)) is { } found)
                return found;
        return null;
    }

    internal void Start()
    {
        (IsLoaded, LoadedAt) = (true, Clock.Time);
        foreach (var root in RootList.ToArray())
            root.ComeAlive();
    }

    internal void End()
    {
        IsLoaded = false;
        jobs.End();
        foreach (var root in RootList.ToArray())
            root.DestroyNow();
        RootList.Clear();
    }
}
