/*
 * Hands the lake map's running tournament to the score panel and, when it is finished, ends the
 * outing and its tutorials and saves the game before the map moves on to the standings.
 */
using Vantor.Saving;

namespace Halvik;

/// <summary>What the panel of a tournament's score needs of a lake's map.</summary>
public sealed class TournamentProgressLakeMapDelegate(LakeMapController lakeMap) : TournamentProgressControllerDelegate
{
    public override TournamentGame Game => lakeMap.InProgressTournamentGame!;

    public override void FinishedTournament()
    {
        var saveGame = lakeMap.SaveGame;
        Game.EndOuting();
        saveGame.Tutorials.EndGame(Game);
        AnalyticsEvents.EndGame(Game);
        saveGame.SaveNow();
        lakeMap.GoToStandings(Game);
    }

    public override void KeepFishing() => lakeMap.TournamentProgress.Shown = false;
}
