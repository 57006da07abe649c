using System.Collections;
using Vantor.Engine;
using Vantor.Engine.Graphics;

/// <summary>
/// Watches the frame rate while the player fishes, and takes the `QualitySteps` on a slow machine, for this lake and those after it.
/// Never in a stepped run.
/// </summary>
public sealed class PerformanceTuner(SceneObject lake) : Component
{
    const float WindowSeconds = 10;

    /// <summary>The steps that this machine was too slow without.</summary>
    static QualitySteps? taken;
    bool isStepDue;

    static PerformanceTuner() => FreshStart.Add(static () => taken = null);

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
        var steps = taken ?? new QualitySteps(water?.textureSize ?? 0, terrain?.heightmapPixelError ?? 0);
        while (true)
        {
            if (isStepDue)
            {
                // As the eye dives, what changes above goes out of sight, and what changes below has not been seen yet.
                while (EyeHeight < SceneLight.WaterLevel)
                    yield return null;
                while (EyeHeight > SceneLight.WaterLevel)
                    yield return null;
                Lower(water, terrain);
                isStepDue = false;
            }
            var (startTime, startFrames) = (BusySeconds, Clock.FrameCount);
            yield return Wait.Seconds(WindowSeconds);
            var fps = (float)((Clock.FrameCount - startFrames) / (BusySeconds - startTime));
            var before = (steps.WaterTextureSize, steps.PixelError, steps.UsesBaseMap);
            steps.Judge(fps, water is { IsRunning: true }, terrain is { IsRunning: true });
            if (before != (steps.WaterTextureSize, steps.PixelError, steps.UsesBaseMap))
                (taken, isStepDue) = (steps, true);
        }
    }

    static float EyeHeight => Camera.Main?.Transform.Position.Y ?? float.NaN;

    /// <summary>Lowers a lake by all the steps that were taken so far.</summary>
    internal static void Lower(WaterSurface? water, LakeTerrain? terrain)
    {
        if (taken == null)
            return;
        water?.textureSize = taken.WaterTextureSize;
        terrain?.heightmapPixelError = taken.PixelError;
        if (taken.UsesBaseMap)
            terrain?.basemapDistance = 0;
    }
}
