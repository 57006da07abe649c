/*
 * Switches the lake dialog between its solo side and its tournament list, and fetches that list.
 * MakeSides builds the buttons, both panels and the animator, and must run before
 * InitializeTournaments, which decides what is open at first. ShowTournamentList logs in and asks
 * for the schedule, RetrievedSchedule gathers its current and upcoming tournaments, and
 * ShowTournaments sorts them, slides the list in and fills the rows. Replies arrive through
 * callbacks, so every request carries a number that is compared with fetch before its answer is
 * used.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Orvane.TeamPlay;
using Vantor.Util;

namespace Halvik;

/// <summary>The two sides of the dialog, and the list of the lake's tournaments on the second.</summary>
public sealed partial class GameTypeSelector
{
    /// <summary>
    /// The first two are animator flags, which ShowSide sets to opposite values; the other two name
    /// both a panel and the state that brings it in.
    /// </summary>
    const string TournamentsVisible = "TournamentsVisible",
        LakeInfoVisible = "LakeInfoVisible",
        SoloSide = "SoloSide",
        TournamentSide = "TournamentSide";
    const float SlideSeconds = .2f,
        SlideWidth = 90;

    readonly Animator sides = new();
    readonly Row sideButtons = new(10);
    readonly ScrollView tournamentView = new(
        new Column(18)
        {
            Align = Align.Stretch,
            Pack = Align.Start,
            Padding = new Edges(0, 8, 0, 14),
        }
    );

    /// <summary>Counts the requests: only the answers to the latest one are shown.</summary>
    int fetch;

    public Button SoloTrip { get; private set; } = null!;
    public Button Tournaments { get; private set; } = null!;
    public Widget TournamentList => tournamentView.Content;

    /// <summary>The tournament at which the list opens.</summary>
    public HalvikTournament? DefaultTournament { get; private set; }

    /// <summary>
    /// Without an owner the current save of the save manager is used.
    /// </summary>
    public SaveGame SaveGame => Owner?.SaveGame ?? HalvikSaveManager.Instance!.CurrentSaveGame;

    Widget[] MakeSides()
    {
        SoloTrip = new Button("Solo outing", Face.Gold, Icons.Boat, SoloPlay) { Size = new(195, 54) };
        Tournaments = new Button("Tournaments", Face.Blue, Icons.Trophy, ShowTournamentList) { Size = new(235, 54) };
        sideButtons.Padding = new Edges(0, 0, 0, 6);
        sideButtons.Add([SoloTrip, Tournaments]);
        (SoloLakeInfo.Name, SoloLakeInfo.At) = (SoloSide, Place.Fill());
        (tournamentView.Name, tournamentView.At, tournamentView.Shown) = (TournamentSide, Place.Fill(), false);
        sides.State("Start");
        sides.State(SoloSide, Slide(SoloSide, TournamentSide, -SlideWidth));
        sides.State(TournamentSide, Slide(TournamentSide, SoloSide, SlideWidth));
        // The list can slide in from any state, but the solo side returns only from the tournament
        // state. Clearing the flag at the start therefore moves nothing.
        sides.Go(Animator.Anywhere, TournamentSide, TournamentsVisible);
        sides.Go(TournamentSide, SoloSide, LakeInfoVisible);
        var both = new Column
        {
            Grow = 1,
            Components = { sides },
            Children = { SoloLakeInfo, tournamentView },
        };
        return [sideButtons, both];
    }

    /// <summary>
    /// The coming panel slides from the given offset to 0 while the other leaves the opposite way.
    /// With -90 the solo side enters from x = -90 and the list moves to 90. The leaving panel fades
    /// out in half the time, .1 s, and is then switched off.
    /// </summary>
    static Clip Slide(string coming, string going, float from) =>
        new(SlideSeconds)
        {
            { coming, Change.Active, (0, 1) },
            { coming, Change.Opacity, (0, 0), (SlideSeconds, 1) },
            { coming, Change.X, (0, from), (SlideSeconds, 0) },
            { going, Change.Opacity, (0, 1), (SlideSeconds / 2, 0) },
            { going, Change.X, (0, 0), (SlideSeconds, -from) },
            { going, Change.Active, (0, 1), (SlideSeconds / 2, 0) },
        };

    void InitializeTournaments(HalvikTournament? tournament)
    {
        DefaultTournament = tournament;
        // A given tournament opens the list at once. Otherwise the solo side stays, and its
        // buttons are hidden if tournaments are unavailable.
        if (tournament != null)
            ShowTournamentList();
        else if (!SaveGame.TeamPlay.TournamentsAvailable)
            RemoveTournamentList();
    }

    public void RemoveTournamentList() => sideButtons.Shown = false;

    public void SoloPlay()
    {
        // Outdates a pending request, so a late reply can't pull the player back to the list.
        fetch++;
        ShowSide(tournaments: false);
    }

    void ShowSide(bool tournaments)
    {
        sides.SetBool(TournamentsVisible, tournaments);
        sides.SetBool(LakeInfoVisible, !tournaments);
        (SoloTrip.Face, Tournaments.Face) = tournaments ? (Face.Blue, Face.Gold) : (Face.Gold, Face.Blue);
    }

    /// <summary>Shows the list of tournaments, or hides it when it is open.</summary>
    public void ShowTournamentList()
    {
        // The flag is set when the list has arrived, not when it is requested. A press during
        // loading thus starts a newer request instead of closing the list.
        if (sides.GetBool(TournamentsVisible))
        {
            SoloPlay();
            return;
        }
        // Opening the dialog for a particular tournament does not count as this tutorial step.
        if (DefaultTournament == null)
            SaveGame.Tutorials.Step(TutorialStep.TournamentListDisplayed);
        // The number is taken before the login, so leaving for the solo side during the login also
        // outdates the request.
        var (teamPlay, request) = (SaveGame.TeamPlay, ++fetch);
        teamPlay.LoginWithWaitDialog(() =>
        {
            // No schedule is requested while the registration state is still unknown after the
            // login.
            if (teamPlay.Session.LocalPlayer.RegistrationState != LocalPlayerRegistrationState.Unknown)
                teamPlay.Session.TournamentScheduleFactory.Get(
                    Lake!.TournamentScheduleID,
                    TeamPlaySession.NoTimeRequirement,
                    null,
                    (response, schedule) => RetrievedSchedule(request, response, schedule)
                );
        });
    }

    bool IsAwaited(int request) => this.Exists() && request == fetch;

    void RetrievedSchedule(int request, Response? response, TournamentSchedule? schedule)
    {
        if (!IsAwaited(request))
            return;
        if (schedule == null)
        {
            TeamPlayErrors.DisplayError(response, $"No tournament schedule could be found at {Lake!.Name}. Please try again later.");
            return;
        }
        // Both replies share this list and counter, which must be set before either call in case a
        // reply comes at once.
        var (fetched, remaining) = (new List<HalvikTournament>(), 2);
        schedule.GetCurrentTournaments(RetrievedTournaments);
        schedule.GetUpcomingTournaments(RetrievedTournaments);

        void RetrievedTournaments(Response<Tournament[]>? reply, Tournament[]? tournaments)
        {
            // A missing reply adds nothing, so one failed half still lets the other be shown.
            fetched.AddRange(tournaments?.OfType<HalvikTournament>() ?? []);
            // The count drops before the request is checked: 2, 1, then 0 at the second reply,
            // which alone goes on.
            if (--remaining != 0 || !IsAwaited(request))
                return;
            if (fetched.Count == 0)
                TeamPlayErrors.DisplayError(reply, $"No tournaments could be found at {Lake!.Name}. Please try again later.");
            else
                ShowTournaments(fetched.Distinct());
        }
    }

    /// <summary>Sorts the tournaments: first those that the player's level allows, and in either half the running ones first.</summary>
    public static IEnumerable<HalvikTournament> Sort(IEnumerable<HalvikTournament> tournaments, int level, DateTime now) =>
        tournaments.OrderBy(tournament =>
        {
            var (isTooHigh, isRunning) = (
                level < tournament.MinimumLevel,
                tournament.StartDate <= now && now <= tournament.BufferedEndDate
            );
            // False sorts before true. At level 5, a running tournament for level 3 comes first,
            // then an upcoming one for level 3, then those for level 8. Too high ones go by lowest
            // required level within their half; after that running ones go by earliest end and the
            // rest by earliest start.
            return (isTooHigh, !isRunning, isTooHigh ? tournament.MinimumLevel : 0, isRunning ? tournament.EndDate : tournament.StartDate);
        });

    void ShowTournaments(IEnumerable<HalvikTournament> tournaments)
    {
        var level = SaveGame.GameData.Player.Level;
        var sorted = Sort(tournaments, level, GameTime.Now).ToList();
        // Must be read before ShowSide, which sets the flag.
        var wasOpen = sides.GetBool(TournamentsVisible);
        ShowSide(tournaments: true);
        TournamentList.Fill(
            sorted,
            () => new TournamentInformationRow(OpenTournament, RefreshList),
            (row, tournament) =>
            {
                // A maximum of 0 or less means no upper limit. Rows above the player's reach are
                // hidden but keep their index.
                row.Shown = tournament.MaximumLevel <= 0 || level <= tournament.MaximumLevel;
                row.Initialize(SaveGame, tournament);
            }
        );
        // A refresh of an open list keeps the player's scroll position.
        if (wasOpen)
            return;
        tournamentView.Offset = default;
        // An index of at least 1 implies two or more entries, so the divisor is never zero; a
        // missing tournament gives -1 and is skipped. Index 2 of 5 gives 1 - 2 / 4 = .5. The .25 s
        // delay outlasts the .2 s slide.
        if (sorted.IndexOf(DefaultTournament!) is >= 1 and var index)
            Invoke(() => tournamentView.Position = new(0, 1 - index / (sorted.Count - 1f)), FadeSeconds);
    }

    /// <summary>
    /// Uses the schedule the row already has, so no login or schedule request is needed; the new
    /// number outdates earlier replies.
    /// </summary>
    void RefreshList(TournamentInformationRow row) => RetrievedSchedule(++fetch, null, row.Tournament.TournamentSchedule);

    public void OpenTournament(TournamentInformationRow row) => Owner?.DisplayTournamentPoster(Lake!, row.Tournament);
}
