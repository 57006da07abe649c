namespace Vantor.Engine;

/// <summary>Draws one layer of the picture: the world or the interface.</summary>
public interface IFrameLayer
{
    /// <summary>The layer's place in the frame; smaller is drawn first.</summary>
    int Order { get; }

    /// <summary>
    /// Called in the layers' order before the first one draws. What one finds out here can spare another work: the interface knows
    /// what it will cover of the world.
    /// </summary>
    void Prepare() { }

    /// <summary>Whether the layer will paint every pixel of the window, or knows that those above it do. Asked after `Prepare`.</summary>
    bool FillsWindow => false;
    void Draw() { }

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

    /// <summary>Whether the last frame may have looked different from the one before. The layers tell it while they draw.</summary>
    public static bool HasMoved { get; set; }

    public static void Add(IFrameLayer layer)
    {
        var at = Layers.FindIndex(other => other.Order > layer.Order);
        Layers.Insert(at < 0 ? Layers.Count : at, layer);
    }

    public static void Remove(IFrameLayer layer) => Layers.Remove(layer);

    internal static void Draw()
    {
        HasMoved = false;
        Run(static layer => layer.Prepare());
        if (!Layers.Exists(static layer => layer.FillsWindow))
            Window.Clear();
        Run(static layer => layer.Draw());
    }

    internal static void DryRun() => Run(static layer => layer.DryRun());

    static void Run(Action<IFrameLayer> step)
    {
        for (var i = 0; i < Layers.Count; i++)
            try
            {
                step(Layers[i]);
            }
            catch (Exception e)
            {
                Vantor.Engine.World.Report(e, $"{Layers[i].GetType().Name} could not draw");
            }
    }

    internal static void Reset() => Layers.Clear();
}
