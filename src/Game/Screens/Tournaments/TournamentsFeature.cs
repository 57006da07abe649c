/*
 * Registers the tournament screens under their template names and compiles their code ahead of the
 * first use. Register hands ScreenTemplates a builder for each screen, and for those meant to be
 * opened alone also an action that fills them with sample data. The screens that need a tournament
 * go through Add, which asks the session of the current save game for one. WarmUp is separate from
 * this: it starts a job that runs through a fixed list of types and builds no screen.
 */
using Vantor.Engine;
using Vantor.Orvane.TeamPlay;
using Vantor.Util;

namespace Halvik;

public static class TournamentsFeature
{
    public static void Register()
    {
        // The notice is registered with its builder alone, so it gets no sample data.
        ScreenTemplates.Add(TournamentPoster.EligibilityTemplate, TournamentPoster.BuildEligibilityNotice);
        Add<TournamentPoster>(
            TournamentPoster.Template,
            TournamentPoster.Build,
            static (poster, one) => poster.Initialize(null, one.Lake!, one)
        );
        Add<TournamentPrizesDialog>(
            TournamentPrizesDialog.Template,
            TournamentPrizesDialog.Build,
            static (dialog, one) => dialog.Initialize(one)
        );
        Add<TournamentStandingsDialog>(
            TournamentStandingsDialog.Template,
            TournamentStandingsDialog.Build,
            static (dialog, one) => dialog.Initialize(showEntryInfo: true, one, canPlayPlacedSound: false)
        );
        // This dialog needs no tournament, so it bypasses Add and is filled from a newly created
        // save game.
        ScreenTemplates.Add<TournamentSubmissionDialog>(
            TournamentSubmissionDialog.Template,
            TournamentSubmissionDialog.Build,
            static dialog =>
            {
                dialog.DialogFinished = true;
                dialog.Initialize(SaveGame.CreateNew(), null);
            }
        );
    }

    /// <summary>
    /// Compiles the screens' code on another thread, or the first poster and the first standings would each make a frame late.
    /// </summary>
    public static void WarmUp() =>
        App.StartJob(static () =>
        {
            // The library's generic code is compiled only by running it.
            _ = Vantor.Orvane.TeamPlay.Player.PlainName("a name");
            // The list is kept by hand: a new row or data type of these screens is warmed up only
            // once it is named here. A generic type is named with its argument, as the open type
            // has no code that could run.
            Array.ForEach(
                [
                    typeof(TournamentInformationRow),
                    typeof(TournamentPoster),
                    typeof(TournamentPrizeRow),
                    typeof(TournamentStandingsDialog),
                    typeof(TournamentStandingsScoreRow),
                    typeof(StandingsList),
                    typeof(StandingsLine),
                    typeof(HalvikTournament),
                    typeof(Tournament),
                    typeof(TeamPlayPrizeGroup),
                    typeof(EvaluatedTournament),
                    typeof(TeamPlaySession),
                    typeof(PlayerRankReply),
                    typeof(ScoreList<PlayerScore>),
                    typeof(Score),
                    typeof(ScoreListIdentifier),
                    typeof(PlayerScore),
                    typeof(ServerWait),
                    typeof(WaitDialog),
                    typeof(AwardRow),
                    typeof(EntryButton),
                    typeof(ListButton),
                    typeof(Medal),
                ],
                ObjectUtil.PreWarmMethods
            );
        });

    /// <summary>Adds a screen. When it is opened alone, it shows the longest tournament that is running at the first lake.</summary>
    static void Add<T>(string name, Func<SceneObject> build, Action<T, HalvikTournament> sample)
        where T : Component =>
        ScreenTemplates.Add<T>(
            name,
            build,
            screen =>
                HalvikSaveManager.Instance!.CurrentSaveGame.TeamPlay.Session.GetTournaments(
                    VeveduZoz.Instance.Lakes.First().TournamentScheduleID,
                    0,
                    TeamPlaySession.NoTimeRequirement,
                    null,
                    (_, _, all) =>
                    {
                        // The answer can arrive after the screen has been closed, hence the check
                        // that it still exists. The last active tournament in the order of the
                        // reply is taken, so that order decides which one is shown. Without a
                        // reply or an active tournament the screen stays as it was built.
                        if (
                            screen.Exists()
                            && all?.LastOrDefault(static one => one.State == TournamentState.Active) is HalvikTournament running
                        )
                            sample(screen, running);
                    }
                )
        );
}
