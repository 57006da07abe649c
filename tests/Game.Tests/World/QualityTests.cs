/*
 * Checks how drawing quality is lowered when frames come too slowly, and how the quality levels
 * are chosen. QualitySteps holds the rule and judges one frame rate at a time. PerformanceTuner
 * measures the rate in a running lake and passes the results on to water and terrain. The tuner
 * tests therefore step the world with long frames for many seconds.
 */
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik.Tests;

public class QualityTests : CleanTest
{
    [Theory]
    [InlineData(512, 5, new float[] { 24, 24, 28, 60 }, "256 10, 128 15, 128 20, 128 20")]
    [InlineData(255, 5, new float[] { 28, 28, 28, 26, 24 }, "255 10, 255 15, 255 20, 255 25, 255 30 plain")]
    [InlineData(1024, 90, new float[] { 10, 10, 10, 10 }, "512 180, 256 200, 128 200 plain, 128 200 plain")]
    [InlineData(512, .5f, new float[] { -1, 30, 29 }, "512 0.5, 512 0.5, 512 2")]
    [InlineData(0, 0, new float[] { 10 }, "0 0")]
    public void Slow_windows_lower_the_quality_step_by_step(int size, float error, float[] rates, string expected)
    {
        // A rate of 30 or a negative one changes nothing. Below that the texture is halved while
        // the result stays at 128 or more, so 255 is left alone, and the pixel error grows up to
        // 200: 90, 180, 200. Values that start at 0 stay there.
        var steps = new QualitySteps(size, error);
        var seen = rates.Select(fps =>
        {
            steps.Judge(fps);
            return $"{steps.WaterTextureSize} {steps.PixelError}{(steps.UsesBaseMap ? " plain" : "")}";
        });
        Assert.Equal(expected, string.Join(", ", seen));
    }

    [Theory]
    [InlineData(false, true, 128, 15)]
    [InlineData(true, true, 512, 5)]
    [InlineData(false, false, 512, 5)]
    public void The_tuner_lowers_a_slow_lake_unless_the_run_is_stepped_or_in_the_background(
        bool stepped,
        bool focused,
        int size,
        float error
    )
    {
        var (water, terrain) = (new WaterSurface { textureSize = 512 }, new LakeTerrain());
        var lake = Scenes.Persistent.Add(new SceneObject("Lake", water, terrain));
        // Stepped time says nothing about the real speed, so the tuner must ignore it, as it does
        // while the window has no focus.
        Clock.IsStepped = stepped;
        lake.Add(new PerformanceTuner(lake));
        World.Step();
        App.SetFocus(focused);
        // 21 seconds at 24 frames a second are enough for two lowerings: 512 and 5 become 256 and
        // 10, then 128 and 15.
        for (var frame = 0; frame < 24 * 21; frame++)
            World.Step(1 / 24f);
        Assert.Equal((size, error), (water.textureSize, terrain.heightmapPixelError));
    }

    [Fact]
    public void A_slow_lake_is_lowered_only_as_the_eye_dives()
    {
        var terrain = new LakeTerrain();
        var lake = Scenes.Persistent.Add(new SceneObject("Lake", terrain));
        var eye = lake.Add(new SceneObject("Eye", new Camera()));
        (SceneLight.WaterLevel, Clock.IsStepped) = (0, false);
        lake.Add(new PerformanceTuner(lake));
        var seen = new List<float>();
        // The eye starts under water, which does not count as a dive, and rises in the second
        // round. Only going down in the third lowers the quality, from 5 to 10, although each
        // round is equally slow.
        foreach (var height in (float[])[-1, 1, -1, 1])
        {
            eye.Transform.Position = new(0, height, 0);
            for (var frame = 0; frame < 10 * 11; frame++)
                World.Step(1 / 10f);
            seen.Add(terrain.heightmapPixelError);
        }
        Assert.Equal([5, 5, 10, 10], seen);
    }

    [Fact]
    public void The_custom_level_keeps_its_edits_to_itself()
    {
        QualitySettings.Choose(QualitySettings.Custom);
        QualitySettings.Current.AntiAliasing = 8;
        QualitySettings.Choose(QualitySettings.Fine);
        Assert.Equal(4, QualitySettings.Current.AntiAliasing);
        // Custom is the last of the names. Coming back to it by index finds the edited value of 8,
        // while Fine has kept its own 4.
        QualitySettings.Level = QualitySettings.Names.Count - 1;
        Assert.Equal(("Custom", 8), (QualitySettings.Current.Name, QualitySettings.Current.AntiAliasing));
    }
}
