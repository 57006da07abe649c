namespace Vantor.Engine;

/// <summary>Draws one layer of the picture: the world or the interface.</summary>
public interface IFrameLayer
{
    /// <summary>The layer's place in the frame; smaller is drawn first.</summary>
    int Order { get; }
    void Draw();

    /// <summary>
    /// Does the part of drawing that needs no GPU, in a stepped frame that is not shown, so that its faults come out there too.
    /// </summary>
    void DryRun() { }
}

/// <summary>What a frame is painted from, back to front.</summary>
public static class FrameLayers
{
    public const int World = 0,
        Interface = 100;
    static readonly List<IFrameLayer> Layers = [];

    public static void Add(IFrameLayer layer)
    {
        var at = Layers.FindIndex(other => other.Order > layer.Order);
        Layers.Insert(at < 0 ? Layers.Count : at, layer);
    }

    public static void Remove(IFrameLayer layer) => Layers.Remove(layer);

    internal static void Draw(bool dryRun = false)
    {
        for (var i = 0; i < Layers.Count; i++)
            try
            {
                if (dryRun)
                    Layers[i].DryRun();
                else
                    Layers[i].Draw();
            }
            catch (Exception e)
            {
                Vantor.Engine.World.Report(e, $"{Layers[i].GetType().Name} could not draw");
            }
    }

    internal static void Reset() => Layers.Clear();
}
