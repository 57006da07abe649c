using System.Collections;
using Vantor.Engine;
using Vantor.Engine.Graphics;

/// <summary>
/// The script step `expect-true-scenery`: waits for a picture of the lake that begins as a copy of kept scenery, and fails when it does not
/// look like one that is drawn as a whole.
/// </summary>
sealed class SceneryCheck : CameraEffect
{
    const float Patience = 100;

    /// <summary>How much two shades may differ, and the share of pixels that may differ by more: edges of what sways or drifts.</summary>
    const int Tolerance = 24;
    const float MostEdges = .01f;

    float? difference;

    public static void Register() => Script.AddStep("expect-true-scenery", Expect);

    static IEnumerator Expect(Script script, string[] arguments)
    {
        var check = Scenes.FindAll<LakeWorld>().Single().Location.Camera3D.Object.Add(new SceneryCheck());
        for (var end = Clock.UnscaledTime + Patience; check.difference == null; )
        {
            if (Clock.UnscaledTime > end)
            {
                script.Fail("no scenery was kept");
                yield break;
            }
            yield return null;
        }
        if (check.difference > MostEdges)
            script.Fail($"{check.difference:0 %} of the kept scenery differ from what is there");
        check.Destroy();
    }

    protected override void BeforePicture(View view)
    {
        if (difference != null || WorldLayer.Beginning is not { } beginning)
            return;
        var kept = Draw(() =>
        {
            beginning.CopyToTarget(withDepths: true);
            WorldLayer.DrawWorld(view, DrawPass.Picture, except: DrawPass.Still);
        });
        var whole = Draw(() =>
        {
            Gpu.Clear(null);
            WorldLayer.DrawWorld(view, DrawPass.Picture);
        });
        var differing = 0;
        for (var i = 0; i < whole.Length; i += 4)
            if (Math.Abs(whole[i] - kept[i]) > Tolerance || Math.Abs(whole[i + 1] - kept[i + 1]) > Tolerance)
                differing++;
        difference = differing / (whole.Length / 4f);

        byte[] Draw(Action draw)
        {
            using var target = new RenderTarget(beginning.Width, beginning.Height);
            Gpu.SetTarget(target);
            draw();
            return target.ReadPixels();
        }
    }
}
