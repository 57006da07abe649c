using System.Collections;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>
/// Watches the frame rate while the player fishes, and takes the `QualitySteps` when it is low, for this visit. The next one begins
/// anew, as the machine may only have been busy. Never in a stepped run.
/// </summary>
public sealed class PerformanceTuner(SceneObject lake) : Component
{
    const float WindowSeconds = 10;

    QualitySteps? steps;
    bool isStepDue;

    protected override void OnStart()
    {
        App.Paused += StartOrStopMonitoringPerformance;
        App.Resumed += StartOrStopMonitoringPerformance;
        App.FocusChanged += FocusChanged;
        StartOrStopMonitoringPerformance();
    }

    protected override void OnDestroy()
    {
        App.Paused -= StartOrStopMonitoringPerformance;
        App.Resumed -= StartOrStopMonitoringPerformance;
        App.FocusChanged -= FocusChanged;
    }

    void FocusChanged(bool focused) => StartOrStopMonitoringPerformance();

    /// <summary>Measures only while the game is in front: a window in the background may be slow for other reasons.</summary>
    public void StartOrStopMonitoringPerformance()
    {
        StopAllRoutines();
        if (!App.IsPaused && App.HasFocus && !Clock.IsStepped)
            StartRoutine(MonitorPerformance());
    }

    static double BusySeconds => Clock.UnscaledTimePrecise - Clock.IdleSeconds;

    IEnumerator MonitorPerformance()
    {
        yield return null;
        var (water, terrain) = (lake.GetBelow<WaterSurface>(), lake.GetBelow<LakeTerrain>());
        steps ??= new QualitySteps(water?.textureSize ?? 0, terrain?.heightmapPixelError ?? 0);
        while (true)
        {
            if (isStepDue)
            {
                // As the eye dives, what changes above goes out of sight, and what changes below has not been seen yet.
                while (EyeHeight < SceneLight.WaterLevel)
                    yield return null;
                while (EyeHeight > SceneLight.WaterLevel)
                    yield return null;
                Lower(steps, water, terrain);
                isStepDue = false;
            }
            var (startTime, startFrames) = (BusySeconds, Clock.PictureCount);
            yield return Wait.Seconds(WindowSeconds);
            var fps = (float)((Clock.PictureCount - startFrames) / (BusySeconds - startTime));
            var before = (steps.WaterTextureSize, steps.PixelError, steps.UsesBaseMap);
            steps.Judge(fps, water is { IsRunning: true }, terrain is { IsRunning: true });
            isStepDue = before != (steps.WaterTextureSize, steps.PixelError, steps.UsesBaseMap);
        }
    }

    static float EyeHeight => Camera.Main?.Transform.Position.Y ?? float.NaN;

    static void Lower(QualitySteps steps, WaterSurface? water, LakeTerrain? terrain)
    {
        water?.textureSize = steps.WaterTextureSize;
        terrain?.heightmapPixelError = steps.PixelError;
        if (steps.UsesBaseMap)
            terrain?.basemapDistance = 0;
    }
}
