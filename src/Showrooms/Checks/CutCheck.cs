using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>
/// The script step `expect-true-cuts`: from here on, whenever the fishing cuts to another view, hardly any time passes after its first picture,
/// and the next one must show the same. A difference is something that was still where it belonged before the cut.
/// </summary>
sealed class CutCheck(Script script) : IFrameLayer
{
    /// <summary>How much two shades may differ, and the share of pixels that may differ by more.</summary>
    const int Tolerance = 24;
    const float MostBehind = .05f;

    GenericPhase? phase;
    Bitmap? first;

    public static void Register() => Script.AddInstantStep("expect-true-cuts", static (script, _) => FrameLayers.Add(new CutCheck(script)));

    public int Order => int.MaxValue;

    public void Draw()
    {
        if (first != null)
            Compare(first, Window.ReadPicture());
        first = null;
        var now = Scenes.FindAll<GamePhaseController>().FirstOrDefault()?.CurrentPhase;
        if (now == phase)
            return;
        phase = now;
        if (!BeginsWithCut)
            return;
        first = Window.ReadPicture();
        GameLoop.HurryNextFrame();
    }

    bool BeginsWithCut => phase is WelcomePhase or ChooseEquipmentPhase or CastLinePhase or NetPhase or FishCaughtPhase;

    void Compare(Bitmap first, Bitmap next)
    {
        var differing = 0;
        for (var i = 0; i < Math.Min(first.Pixels.Length, next.Pixels.Length); i += 4)
            if (Math.Abs(first.Pixels[i] - next.Pixels[i]) > Tolerance || Math.Abs(first.Pixels[i + 1] - next.Pixels[i + 1]) > Tolerance)
                differing++;
        var (share, name) = (differing / (first.Pixels.Length / 4f), phase!.GetType().Name);
        EngineLog.Write(LogLevel.Info, $"{share:0.0 %} of the first picture of {name} were a frame behind");
        if (share <= MostBehind)
            return;
        Window.SavePicture(Path.Combine(script.PictureFolder, $"{name}-first.png"), first);
        Window.SavePicture(Path.Combine(script.PictureFolder, $"{name}-next.png"), next);
        script.Fail($"{share:0.0 %} of the first picture of {name} were a frame behind; see {name}-first.png and {name}-next.png");
    }
}
