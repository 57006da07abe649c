namespace Halvik;

/// <summary>Tells the progress panel of a tournament what to do in the fishing scene.</summary>
public sealed class TournamentProgressFishingUIDelegate(LakeController lake) : TournamentProgressControllerDelegate
{
    public override TournamentGame Game => (TournamentGame)lake.Game;

    public override bool HasFishOnHook => lake.Input.PreviousPhase is FightingPhase { HookedFish: not null };

    public override void ProgressControllerEnabled() => lake.EnableHUD();

    public override void TimeAdded() => lake.Status.Timer.TimeAdded();

    public override void FinishedTournament() => lake.Exit.ReturnToMap(endGame: true);

    public override void KeepFishing() => lake.Input.Get<TournamentProgressPhase>()!.KeepFishing();
}
