using System.Collections;
using Vantor.Engine;

namespace Vantor.Util;

/// <summary>Content that comes and goes together: templates, pictures, sounds, texts, or scenes.</summary>
public abstract class AssetBundle(string name)
{
    public string Name => name;

    /// <summary>The names of the assets; those of templates end with ".prefab".</summary>
    public virtual IEnumerable<string> AssetNames => [];
    public virtual IEnumerable<string> ScenePaths => [];

    /// <summary>Whether the bundle holds scenes and nothing else.</summary>
    public virtual bool IsSceneBundle => false;

    /// <summary>Whether the bundle has an asset of that name, which is given without folders and ending.</summary>
    public abstract bool Contains(string assetName);

    /// <summary>Whether the bundle may hold assets of a type. False spares it the search for a name.</summary>
    public virtual bool MayHold(Type type) => true;

    /// <summary>Loads an asset; null when it is of another type.</summary>
    public abstract object? Load(string assetName, Type type);

    /// <summary>Loads the bundle's first template, else its first picture; null when it has neither.</summary>
    public object? LoadMainAsset() => LoadFirst(".prefab", typeof(SceneObject)) ?? LoadFirst(".png", typeof(Engine.Interface.Sprite));

    object? LoadFirst(string ending, Type type) =>
        AssetNames.FirstOrDefault(file => file.EndsWith(ending, StringComparison.Ordinal)) is { } first
            ? Load(Path.GetFileNameWithoutExtension(first), type)
            : null;

    /// <summary>Loads an asset, in the background where that takes long.</summary>
    public virtual AssetRequest LoadAsync(string assetName, Type type) => new(Task.FromResult(Load(assetName, type)));

    /// <summary>The function that builds one of the bundle's scenes; null for a scene of the program itself.</summary>
    public virtual Func<Scene, IEnumerator?>? FindScene(string sceneName) => null;

    public virtual void Unload(bool unloadAllLoadedObjects) { }

    public override string ToString() => $"{Name} ({GetType().Name})";
}

/// <summary>An asset on its way. A routine can wait for it.</summary>
public sealed class AssetRequest(Func<bool> isDone, Func<object?> take) : IWaitable
{
    public AssetRequest(Task<object?> loading)
        : this(() => loading.IsCompleted, () => loading.GetAwaiter().GetResult()) { }

    public AssetRequest(Job<object?> loading)
        : this(() => loading.IsDone, () => loading.Result) { }

    public bool IsDone => isDone();
    public object? Asset => take();
}

/// <summary>The templates that the program builds itself.</summary>
public sealed class TemplateBundle(string name) : AssetBundle(name)
{
    const string Ending = ".prefab";
    readonly SortedDictionary<string, Func<SceneObject>> templates = new(StringComparer.OrdinalIgnoreCase);

    public IEnumerable<string> TemplateNames => templates.Keys;
    public override IEnumerable<string> AssetNames => templates.Keys.Select(static name => name + Ending);

    public void Add(string template, Func<SceneObject> build) => templates[template] = build;

    public override bool Contains(string assetName) => templates.ContainsKey(assetName);

    /// <summary>Builds a template. That is done anew for every load, so that it shows the present state of the game.</summary>
    public override object? Load(string assetName, Type type) =>
        type.IsAssignableFrom(typeof(SceneObject)) && templates.TryGetValue(assetName, out var build) ? build() : null;
}

/// <summary>The scenes that the program builds itself.</summary>
public sealed class SceneTableBundle(string name) : AssetBundle(name)
{
    public override bool IsSceneBundle => true;

    /// <summary>
    /// The names of the scenes. Showrooms such as "Lakeside/Cove" are left out, which would be taken for a path to the scene
    /// "Cove".
    /// </summary>
    public override IEnumerable<string> ScenePaths => Scenes.Names.Where(static name => !name.Contains('/'));

    public override bool Contains(string assetName) => false;

    public override object? Load(string assetName, Type type) => null;
}
