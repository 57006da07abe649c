using Vantor.Engine;
using Vantor.Util;

namespace Halvik;

/// <summary>Fish, tackle and people as `GameTemplates` makes them.</summary>
public sealed class ModelBundle() : AssetBundle("models")
{
    public override bool Contains(string assetName) => GameTemplates.Exists(assetName);

    /// <summary>The first search reads the records of all fish and tackle, which the menu's music should not wait for.</summary>
    public override bool MayHold(Type type) => type.IsAssignableFrom(typeof(SceneObject));

    public override object? Load(string assetName, Type type) =>
        type.IsAssignableFrom(typeof(SceneObject)) ? GameTemplates.Get(assetName) : null;

    public override AssetRequest LoadAsync(string assetName, Type type)
    {
        var made = new TaskCompletionSource<object?>();
        if (type.IsAssignableFrom(typeof(SceneObject)))
            GameTemplates.Load(assetName, made.SetResult);
        else
            made.SetResult(null);
        return new AssetRequest(made.Task);
    }
}
