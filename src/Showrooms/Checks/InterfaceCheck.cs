using System.Collections;
using Vantor.Engine;
using Vantor.Engine.Graphics;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>
/// The script step `expect-true-interface`: compares what is kept of a page that rests with the page drawn anew, until it has had time to
/// come to rest, and now and then for the rest of the run.
/// </summary>
sealed class InterfaceCheck : IFrameLayer
{
    const int FramesBetween = 10,
        FramesToRest = 60;

    /// <summary>The share of pixels that may differ: the edge of what is turned.</summary>
    const float MostEdges = .0002f;

    public static void Register() => Script.AddStep("expect-true-interface", Expect);

    static IEnumerator Expect(Script script, string[] arguments)
    {
        FrameLayers.Add(new InterfaceCheck());
        for (var frame = 0; frame < FramesToRest; frame++)
            yield return null;
    }

    /// <summary>On the picture of the world, before the interface is drawn to be seen.</summary>
    public int Order => FrameLayers.Interface - 1;

    public void Draw()
    {
        if (Clock.FrameCount % FramesBetween != 0)
            return;
        using var behind = new RenderTarget(Window.Width, Window.Height);
        behind.CopyWindow();
        if (SceneryCheck.Compare(Look(behind, fromPictures: true), Look(behind, fromPictures: false)) is var difference and > MostEdges)
            EngineLog.Write(LogLevel.Error, $"{difference:0.00 %} of the kept interface differ from what is there");
    }

    static byte[] Look(RenderTarget behind, bool fromPictures)
    {
        InterfaceLayer.DrawAgain(fromPictures);
        using var picture = new RenderTarget(Window.Width, Window.Height);
        picture.CopyWindow();
        var pixels = picture.ReadPixels();
        behind.CopyToTarget();
        return pixels;
    }
}
