using Vantor.Engine.Graphics;

namespace Vantor.Engine;

/// <summary>For an object with everything below it, hidden things too.</summary>
public static class SceneObjectExtensions
{
    public static void SetLayerRecursively(this SceneObject thing, string layer)
    {
        thing.Layer = layer;
        foreach (var child in thing.Children)
            child.SetLayerRecursively(layer);
    }

    /// <summary>A higher order is drawn later.</summary>
    public static void AdjustSortingOrderRecursively(this SceneObject thing, int adjustment)
    {
        foreach (var renderer in thing.GetAllBelow<Renderer>())
            renderer.Order += adjustment;
    }
}
