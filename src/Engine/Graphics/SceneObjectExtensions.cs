using Vantor.Engine.Graphics;

namespace Vantor.Engine;

/// <summary>Changes to an object together with everything below it, hidden things included.</summary>
public static class SceneObjectExtensions
{
    public static void SetLayerRecursively(this SceneObject thing, string layer)
    {
        thing.Layer = layer;
        foreach (var child in thing.Children)
            child.SetLayerRecursively(layer);
    }

    /// <summary>Adds to the `Order` of every renderer; a higher one is drawn later.</summary>
    public static void AdjustSortingOrderRecursively(this SceneObject thing, int adjustment)
    {
        foreach (var renderer in thing.GetAllBelow<Renderer>())
            renderer.Order += adjustment;
    }
}
