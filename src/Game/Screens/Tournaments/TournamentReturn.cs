using Vantor.Orvane.TeamPlay;
using Vantor.Ui;
using Vantor.Util;

/// Away from a tournament outing, and back to it.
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

    /// Where the game was closed on an outing, the player comes back to its lake. False when there is none; `otherwise` is taken
    /// when it cannot be gone on with.
    public static bool Begin(SaveGame saveGame, Action otherwise)
    {
        var outings = saveGame.GameData.TeamPlay.Outings.Where(static one => one.Value.Ends > GameTime.Now).ToArray();
        if (outings.Length == 0)
            return false;
        var id = outings.MaxBy(static one => one.Value.Day).Key;
        var wait = new ServerWait("Rowing back to your tournament...", "Tournaments", _ => otherwise(), delay: .5f);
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

        void GoOn(HalvikTournament? tournament)
        {
            if (tournament is { IsRunning: true } && TournamentGame.Resume(saveGame, tournament) is { } left)
                SceneLoadHelper.Load(LakeMapController.Request(left.Lake, tournament, left), saveGame);
            else
                otherwise();
        }
    }
}
