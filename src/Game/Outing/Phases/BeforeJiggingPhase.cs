/*
 * Reports the lure's distance from the boat while it flies and sinks, and waits for the camera,
 * not the lure, to reach height 0 or less. Then the line and the lure are told of the water, and
 * JiggingPhase takes over.
 */
using Vantor.Engine;

namespace Halvik;

/// <summary>The phase in which the lure flies and sinks, and the camera follows it under water.</summary>
public sealed class BeforeJiggingPhase : GenericPhase
{
    protected override void OnEnable()
    {
        base.OnEnable();
        Lake.Status.SetResetButtonToRecast();
        Findicator.ShowLure(inFlight: true);
        Lake.Status.PauseButtonVisible = Lake.Status.RewardButtonVisible = false;
        Invoke(() => Lake.WaterTransition.Enabled = true, .5f);
    }

    protected override void OnUpdate()
    {
        // Without a lure nothing below runs, the switch of phase included.
        if (!Lure.Exists())
            return;
        base.OnUpdate();
        Findicator.SetFishPosition(Lake.DistanceFromBoat(Lure.Transform.Position), 0);
        if (Camera3D.Transform.Position.Y > 0)
            return;
        Lake.FishingLine.HitWater();
        Lure.ActivateWake();
        SwitchToPhase<JiggingPhase>();
    }

    public override void Reset()
    {
        Lake.Game.Recast();
        Lake.ResetToFirstPhase(GameFishingEndReason.ResetAfterCast);
    }
}
