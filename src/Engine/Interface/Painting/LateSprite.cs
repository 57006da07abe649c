using System.Diagnostics;
using System.Numerics;
using SkiaSharp;

namespace Vantor.Engine.Interface.Painting;

/// <summary>
/// A sprite that is rendered lazily, when it is first painted. Nothing is drawn until it is ready.
/// `prepare` runs on any thread; what it answers takes the picture on the main one.
/// </summary>
sealed class LateSprite(string name, Vector2 size, Func<Func<Graphics.Bitmap>> prepare) : RasterSprite
{
    const double MostMilliseconds = 8;
    static readonly List<LateSprite> Wanted = [];
    static Job? lastPreparing;

    Job<Func<Graphics.Bitmap>>? preparing;
    Graphics.Bitmap? picture;

    /// <summary>The picture as a compressed file, since hundreds may be held at once.</summary>
    byte[]? packed;

    static LateSprite() => FreshStart.Add(Wanted.Clear);

    public override string Name => name;
    public override Vector2 Size => size;

    /// <summary>
    /// Between two drawings: takes some of the pictures that are ready for it. In stepped runs, whose pictures must not
    /// depend on time, it takes all that are wanted, and the answer is true: the frame should show them already.
    /// </summary>
    public static bool MakeWanted()
    {
        if (Wanted.Count == 0)
            return false;
        var began = Stopwatch.GetTimestamp();
        for (var i = 0; i < Wanted.Count; )
        {
            if (!Clock.IsStepped && Stopwatch.GetElapsedTime(began).TotalMilliseconds > MostMilliseconds)
                break;
            if (Wanted[i].TryTake())
                Wanted.RemoveAt(i);
            else
                i++;
        }
        return Clock.IsStepped;
    }

    /// <summary>Drops the pictures that were asked for, which a stepped frame does not need when nobody sees it.</summary>
    public static void ForgetWanted() => Wanted.Clear();

    bool TryTake()
    {
        if (!Clock.IsStepped && preparing is { IsDone: false })
            return false;
        try
        {
            picture = (preparing?.Result ?? prepare())();
        }
        catch (Exception e)
        {
            World.Report(e, $"The picture {name} could not be taken");
            picture = new Graphics.Bitmap(1, 1, new byte[4]);
        }
        preparing = null;
        App.StartJob(picture.ToPng).WhenDone(Pack);
        return true;
    }

    void Pack(Job<byte[]> packing)
    {
        if (packing.Error == null)
            (packed, picture) = (packing.Result, null);
    }

    bool IsTaken => picture != null || packed != null;

    internal override bool TryResolve(float pixelWidth, float pixelHeight, out SpriteSource source)
    {
        if (IsTaken)
            return base.TryResolve(pixelWidth, pixelHeight, out source);
        Want();
        source = default;
        return false;
    }

    public override bool MakeReady()
    {
        // A stepped run takes it in the frame that shows it.
        if (IsTaken || Clock.IsStepped)
            return true;
        Want();
        return false;
    }

    /// <summary>Asks for the picture. One is prepared after the other, since the game needs the processor too.</summary>
    void Want()
    {
        if (Wanted.Contains(this))
            return;
        Wanted.Add(this);
        if (!Clock.IsStepped)
            lastPreparing = preparing = App.StartJob(prepare, after: lastPreparing);
    }

    private protected override void Draw(SKCanvas canvas, int width, int height) =>
        PhotoSprite.Draw(picture ?? Graphics.Bitmap.FromPng(packed), canvas, width, height);
}
