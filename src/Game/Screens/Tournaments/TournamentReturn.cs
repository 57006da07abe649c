using Vantor.Orvane.TeamPlay;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik;

/// <summary>Leads away from a tournament outing, and back to it.</summary>
public static class TournamentReturn
{
    public static void AskToLeave(TournamentGame entry, Action leave)
    {
        if (entry is { IsUnderWay: true, Tournament.IsRunning: true })
            MessageQueueManager.Instance.GameMessages.QueueMessage(
                "Your fish and the time on your clock are kept. Come back before the tournament ends, or your score won't count.",
                "Leave the tournament?",
                answer =>
                {
                    if (answer.Result == DialogResult.Yes)
                        leave();
                },
                "Leave",
                "Stay"
            );
        else
            leave();
    }

    /// <summary>
    /// Offers to continue an outing on which the game was closed. False when there is none. `otherwise` is called when the
    /// player does not want to continue now, or cannot.
    /// </summary>
    public static bool Begin(SaveGame saveGame, Action otherwise)
    {
        var outings = saveGame.GameData.TeamPlay.Outings.Where(static one => one.Value.Ends > GameTime.Now).ToArray();
        if (outings.Length == 0)
            return false;
        var id = outings.MaxBy(static one => one.Value.Day).Key;
        var wait = new ServerWait("Rowing back to your tournament...", "Tournaments", _ => Go(otherwise), delay: .5f);
        wait.Step(() =>
            saveGame.TeamPlay.Login(_ =>
                wait.Step(() =>
                    saveGame.TeamPlay.Session.TournamentFactory.Get(
                        id,
                        TeamPlaySession.NoTimeRequirement,
                        null,
                        (_, found) => wait.Finish(() => GoOn(found as HalvikTournament))
                    )
                )
            )
        );
        return true;

        // Meanwhile the cloud may have brought another game, or a choice between two, which lead to scenes of their own.
        void Go(Action way)
        {
            if (HalvikSaveManager.Instance is { Conflicts.AwaitsChoice: false } manager && manager.CurrentSaveGame == saveGame)
                way();
        }

        void GoOn(HalvikTournament? tournament)
        {
            if (tournament is not { IsRunning: true } || TournamentGame.Resume(saveGame, tournament) is not { } left)
            {
                Go(otherwise);
                return;
            }
            MessageQueueManager.Instance.GameMessages.QueueMessage(
                "Your fish and the time on your clock were kept. Do you want to go on now?",
                "The tournament is still on!",
                answer =>
                {
                    if (answer.Result == DialogResult.Yes)
                        Go(() => SceneLoadHelper.Load(LakeMapController.Request(left.Lake, tournament, left), saveGame));
                    else
                        Go(otherwise);
                },
                "Go on",
                "Later"
            );
        }
    }
}
