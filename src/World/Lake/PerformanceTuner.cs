using System.Collections;
using Vantor.Engine;

/// <summary>
/// Watches the frame rate while the player fishes, and takes the `QualitySteps` on a slow machine. Never in a stepped run.
/// </summary>
public sealed class PerformanceTuner(SceneObject lake) : Component
{
    const float WindowSeconds = 10;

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
        var steps = new QualitySteps(water?.textureSize ?? 0, terrain?.heightmapPixelError ?? 0);
        while (true)
        {
            var (startTime, startFrames) = (BusySeconds, Clock.FrameCount);
            yield return Wait.Seconds(WindowSeconds);
            var fps = (float)((Clock.FrameCount - startFrames) / (BusySeconds - startTime));
            var (size, error) = (steps.WaterTextureSize, steps.PixelError);
            steps.Judge(fps, water is { IsRunning: true }, terrain is { IsRunning: true });
            if (steps.WaterTextureSize != size)
                water!.textureSize = steps.WaterTextureSize;
            if (steps.PixelError != error)
                terrain!.heightmapPixelError = steps.PixelError;
            if (steps.UsesBaseMap)
                terrain!.basemapDistance = 0;
        }
    }
}
