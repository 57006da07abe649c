using System.Collections;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>
/// The script step `expect-true-scenery`: waits for a picture of the lake that begins as a copy of kept scenery. From then on such pictures are
/// compared now and then with ones that are drawn as a whole, for as long as the lake is there.
/// </summary>
sealed class SceneryCheck : CameraEffect
{
    const float Patience = 100;
    const int FramesBetween = 15;

    /// <summary>How much two shades may differ, and the share of pixels that may differ by more: edges of what sways or drifts.</summary>
    const int Tolerance = 24;
    const float MostEdges = .01f;

    int comparedInFrame = -FramesBetween;

    public static void Register() => Script.AddStep("expect-true-scenery", Expect);

    static IEnumerator Expect(Script script, string[] arguments)
    {
        var check = Scenes.FindAll<LakeWorld>().Single().Location.Camera3D.Object.Add(new SceneryCheck());
        for (var end = Clock.UnscaledTime + Patience; check.comparedInFrame < 0; )
        {
            if (Clock.UnscaledTime > end)
            {
                script.Fail("no scenery was kept");
                yield break;
            }
            yield return null;
        }
    }

    /// <summary>Before the other effects, which would change what the two pictures are compared by.</summary>
    public override int Order => -1;
    protected override bool ChangesPicture => WorldLayer.Beginning != null && Clock.FrameCount - comparedInFrame >= FramesBetween;

    protected override void ChangePicture(View view, RenderTarget picture)
    {
        comparedInFrame = Clock.FrameCount;
        var target = Gpu.Target;
        if (Compare(picture.ReadPixels(), DrawWhole(view, picture)) is var difference and > MostEdges)
            EngineLog.Write(LogLevel.Error, $"{difference:0 %} of the kept scenery differ from what is there");
        Gpu.SetTarget(target);
        picture.CopyToTarget();
    }

    static byte[] DrawWhole(View view, RenderTarget picture)
    {
        using var whole = new RenderTarget(picture.Width, picture.Height);
        Gpu.SetTarget(whole);
        Gpu.Clear(null);
        WorldLayer.DrawWorld(view, DrawPass.Picture);
        return whole.ReadPixels();
    }

    /// <summary>The share of pixels that differ by more than a little.</summary>
    internal static float Compare(byte[] one, byte[] other)
    {
        var differing = 0;
        for (var i = 0; i < one.Length; i += 4)
            if (Math.Abs(one[i] - other[i]) > Tolerance || Math.Abs(one[i + 1] - other[i + 1]) > Tolerance)
                differing++;
        return differing / (one.Length / 4f);
    }
}
