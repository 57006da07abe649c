/*
 * Takes a player who arrives with a tournament to its standings or its poster, and from there into
 * play. `ShowFirstTournament` picks the way; a poster comes up after the lake's selector has
 * opened, and `JoinTournament` registers the player before the scene changes to the lake's map.
 * Loading, dialogs and registration answer through callbacks, by which time this screen may no
 * longer exist.
 */
using Vantor.Engine;
using Vantor.Orvane.TeamPlay;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik;

/// <summary>From a tournament's poster or standings to its lake.</summary>
public sealed partial class GlobeMapController
{
    public TournamentPoster? ActivePoster { get; private set; }

    void ShowFirstTournament(HalvikTournament tournament)
    {
        if (DefaultLake is not { } lake)
            return;
        // Without `ShowPoster` the standings are shown and `Decide` handles the answer. A locked
        // lake gets its plain selector, without the tournament or a poster.
        if (!ShowPoster)
            TournamentStandingsDialog.Show(tournament, forGameOver: true, Decide);
        else if (StatusOf(lake) == LakeData.LocationStatus.Locked)
            LoadSelector(lake);
        else
            LoadSelector(lake, tournament, ShowPosterIfOpen);

        void ShowPosterIfOpen()
        {
            // Level and state are read once the selector has opened. A negative `MaximumLevel`
            // means no upper limit: with a minimum of 10 and a maximum of -1, level 40 still gets
            // the poster.
            var level = SaveGame.GameData.Player.Level;
            if (
                level >= tournament.MinimumLevel
                && (tournament.MaximumLevel < 0 || level <= tournament.MaximumLevel)
                && tournament.State == TournamentState.Active
            )
                DisplayTournamentPoster(lake, tournament);
        }

        void Decide(MessageQueue.MessageResult answer)
        {
            if (!this.Exists())
                return;
            if (answer.Result == DialogResult.Yes)
                JoinTournament(lake, tournament, ignoreCost: false);
            else
            {
                // With no default lake, a later `SetupLakeIcons` leaves the globe where it is.
                DefaultLake = null;
                AppAdManager.ShowExitFishing(SaveGame);
            }
        }
    }

    public void DisplayTournamentPoster(Lake lake, HalvikTournament tournament)
    {
        SaveGame.Tutorials.Step(TutorialStep.TournamentPosterDisplayed);
        PrefabLoader.Load(
            TournamentPoster.Template,
            template =>
            {
                if (template == null || !this.Exists())
                    return;
                // Done after loading, so that a poster which opened in the meantime is removed as
                // well.
                HideTournamentPoster();
                ActivePoster = template.Clone(UIOverMapCanvas).Require<TournamentPoster>();
                ActivePoster.Initialize(this, lake, tournament);
            }
        );
    }

    public void HideTournamentPoster()
    {
        if (ActivePoster is not { } poster)
            return;
        // The poster is hidden at once, so that it restores the bottom bar before another poster uses it.
        poster.Object.Active = false;
        poster.Object.Destroy();
        ActivePoster = null;
    }

    public void JoinTournament(Lake lake, HalvikTournament tournament, bool ignoreCost)
    {
        // Without a player name this ends at the appearance dialog, and no registration begins.
        if (string.IsNullOrEmpty(SaveGame.GameData.Player.PlayerName))
            CharacterAppearanceDialog.Show(SaveGame, redisplayPlayerCard: false, initial: false);
        else
            new TournamentRegistration(SaveGame, tournament, ignoreCost, () => GotoLakeMapForTournament(lake, tournament)).Begin();
    }

    void GotoLakeMapForTournament(Lake lake, HalvikTournament tournament)
    {
        if (this.Exists())
            GotoScene(LakeMapController.Request(lake, tournament, TournamentGame.Resume(SaveGame, tournament)));
    }
}
