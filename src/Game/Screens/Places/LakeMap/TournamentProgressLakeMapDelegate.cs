using Vantor.Saving;

/// <summary>The progress panel on a lake's map, between two places.</summary>
public sealed class TournamentProgressLakeMapDelegate(LakeMapController lakeMap) : TournamentProgressControllerDelegate
{
    public override TournamentGame Game => lakeMap.InProgressTournamentGame!;

    public override void FinishedTournament()
    {
        var saveGame = lakeMap.SaveGame;
        Game.EndOuting();
        saveGame.Tutorials.EndGame(Game);
        AnalyticsEvents.EndGame(Game);
        saveGame.SaveLocally();
        lakeMap.GoToStandings(Game);
    }

    public override void KeepFishing() => lakeMap.TournamentProgress.Shown = false;
}
