/*
 * Lets the player pick a board on the left and shows its scores on the right. Picking a board
 * leads through Choose to LoadScores, and changing the audience or the time span leads there
 * through Reload. LoadScores drops the requests before it and asks BoardScores, whose answer
 * arrives in ShowScores. LoadingLeaderboard and DisplayingLeaderboard carry the state between the
 * two. Show clones the template that Build makes, and Initialize has to run on the clone before
 * anything can be loaded, as it creates the loader.
 */
using Vantor;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Ui;
using Vantor.Util;
using BoardType = Halvik.GameLeaderboards.LeaderboardType;

namespace Halvik;

/// <summary>The boards of the world or of one lake: most points, most fish, and the heaviest of each species.</summary>
public sealed class LeaderboardsDialog : SaveGameDialog
{
    public const string Template = "LeaderboardsDialog";
    public const int CellsPerRow = 3;
    /// <summary>
    /// Rows taken to be visible without scrolling. It depends on the height of a row, which is 78,
    /// and on the room that Build leaves for the list, so it has to change along with them.
    /// </summary>
    const int RowsInView = 7;
    static readonly TimeSpan CacheLife = TimeSpan.FromMinutes(1);

    readonly Tab topAngler,
        mostFish,
        everyone,
        allTime;
    readonly Heading boardName = new("", 50)
    {
        Grow = 1,
        Align = TextAlign.Left,
        Wrap = false,
        ShrinkToFit = true,
    };
    readonly Picture lakeIcon = new() { Size = new(68) };
    readonly ScrollView rungsView;

    /// <summary>A copy of the player's row below the list, for when the real one is too far down to be seen at once.</summary>
    readonly LeaderboardsDialogRow ownRung;
    /// <summary>
    /// Null until Initialize. LoadScores relies on it being set, while OnDestroy also copes with a
    /// dialog that was never initialized.
    /// </summary>
    BoardScores? scores;

    LeaderboardsDialog()
    {
        topAngler = MakeTab("Top angler", Icons.TournamentPoints, LoadTopAnglerScores, 294);
        mostFish = MakeTab("Most fish", Icons.Bucket, LoadMostFishScores, 294);
        (everyone, SocialLeaderboard) = (MakeTab("Everyone", Icons.Globe, Reload, 240), MakeTab("Friends", Icons.Team, Reload, 220));
        (Daily, Weekly, allTime) = (
            MakeTab("Daily", null, Reload, 130),
            MakeTab("Weekly", null, Reload, 160),
            MakeTab("All time", null, Reload, 180)
        );
        TimeSpanSelector.Add([Daily, Weekly, allTime]);
        ownRung = new LeaderboardsDialogRow(ShowPlayerCard) { Shown = false };
        rungsView = new ScrollView(Rungs) { At = Place.Fill(), Shown = false };
    }

    public Grid FishSelector { get; } = new(CellsPerRow, 10) { CellSize = new(187, 122) };
    public Column Rungs { get; } =
        new(8)
        {
            Align = Align.Stretch,
            Pack = Align.Start,
            Padding = new Edges(0, 0, 20, 0),
        };

    /// <summary>The tab that shows friends only.</summary>
    public Tab SocialLeaderboard { get; }
    public Tab Daily { get; }
    public Tab Weekly { get; }
    public Row TimeSpanSelector { get; } = new(10) { Shown = false };
    public Spinner LoadingIndicator { get; } = new() { At = Place.Center(), Shown = false };
    public Column EmptyIndicator { get; } =
        new(12)
        {
            At = Place.Center(),
            Shown = false,
            Children =
            {
                new Picture(Icons.Leaderboard, 130) { Colour = Palette.CreamEdge },
                new Note("Nobody is on this board yet.", 36),
            },
        };

    /// <summary>
    /// Set from the start of a request until its answer is shown. Meanwhile DisplayingLeaderboard
    /// still names the board before it, which is why Reload looks here first.
    /// </summary>
    public EvaluatedLeaderboard? LoadingLeaderboard { get; private set; }
    public EvaluatedLeaderboard? DisplayingLeaderboard { get; private set; }
    public EvaluatedLeaderboard? TopAnglerLeaderboard { get; private set; }
    public EvaluatedLeaderboard? FishCountLeaderboard { get; private set; }

    /// <summary>
    /// A hidden selector counts as all time, whatever its tabs say. If the player picks Weekly for
    /// a species and then goes to Most fish, that board is loaded with Overall, and back at a
    /// species Weekly applies again.
    /// </summary>
    LeaderboardScope SelectedScope =>
        !TimeSpanSelector.Shown ? LeaderboardScope.Overall
        : Daily.IsOn ? LeaderboardScope.Daily
        : Weekly.IsOn ? LeaderboardScope.Weekly
        : LeaderboardScope.Overall;

    /// <summary>
    /// Opens the boards of a lake, or without one those of the world. A player who is signed out is asked to sign in first.
    /// </summary>
    public static void Show(SaveGame saveGame, Lake? lake)
    {
        // After the sign-in Show runs again from the top, so the check is repeated before anything
        // is loaded.
        if (!GameServices.IsLoggedIn())
            GameServices.PromptLogin("view leaderboards and post high scores", () => Show(saveGame, lake));
        else
            PrefabLoader.Load(
                Template,
                template =>
                {
                    // Another dialog may have opened while the template was loading. The request
                    // is then dropped, so that two static dialogs never compete for
                    // ActiveStaticDialog here.
                    if (template == null || ActiveStaticDialog != null)
                        return;
                    ActiveStaticDialog = template.Clone(MessageQueueManager.Instance.DialogRoot!);
                    ActiveStaticDialog.Require<LeaderboardsDialog>().Initialize(saveGame, lake);
                }
            );
    }

    public static SceneObject Build()
    {
        var dialog = new LeaderboardsDialog();
        var boards = new Column(14)
        {
            Width = 602,
            Align = Align.Stretch,
            Children =
            {
                new Row(14) { dialog.topAngler, dialog.mostFish },
                new Note("The heaviest of each kind", 30) { Align = TextAlign.Left },
                new ScrollView(dialog.FishSelector) { Height = 100, Grow = 1 },
            },
        };
        var nativeViewButton = new RoundButton(Icons.Person, Face.Blue, LeaderboardsManager.ShowLeaderboards, radius: 32)
        {
            Name = "NativeViewButton",
        };
        var list = new Column(14)
        {
            Width = 1020,
            Align = Align.Stretch,
            Children =
            {
                new Row(14) { Height = 72, Children = { dialog.lakeIcon, dialog.boardName, nativeViewButton } },
                new Row(10)
                {
                    dialog.everyone,
                    dialog.SocialLeaderboard,
                    new Row { Grow = 1 },
                    dialog.TimeSpanSelector,
                },
                new Column
                {
                    Height = 100,
                    Grow = 1,
                    Children = { dialog.rungsView, dialog.LoadingIndicator, dialog.EmptyIndicator },
                },
                dialog.ownRung,
            },
        };
        var content = new Row(40)
        {
            Height = 770,
            Align = Align.Stretch,
            Children = { boards, list },
        };
        return dialog.OnCard(Template, "Leaderboards", closed: dialog.Dismiss, width: 1758, content: [content]);
    }

    static Tab MakeTab(string label, Sprite? icon, Action chosen, float width) =>
        new(label, icon, chosen: chosen)
        {
            Size = new(width, 68),
            Padding = (20, 0),
            Gap = 10,
        };

    /// <summary>Makes the groups of the tabs here, since every copy of the template needs its own.</summary>
    protected override void OnCreate()
    {
        base.OnCreate();
        foreach (
            var tabs in (Tab[][])
                [
                    [topAngler, mostFish],
                    [everyone, SocialLeaderboard],
                    [allTime, Daily, Weekly],
                ]
        )
        {
            // Each set has a group of its own, so a choice in one leaves the others alone and
            // Friends can be combined with Weekly.
            var group = new ToggleGroup();
            foreach (var tab in tabs)
                tab.Group = group;
            // The first of each set starts switched on, which is why All time leads its set here
            // although it stands last on the screen. Nothing should load yet: the boards become
            // known in Initialize, which starts the first load itself.
            tabs[0].SetSilently(true);
        }
    }

    public void Initialize(SaveGame saveGame, Lake? lake)
    {
        (SaveGame, scores) = (saveGame, new(CacheLife));
        // The event is static and outlives the dialog, so OnDestroy has to remove this handler.
        // Call Initialize once per dialog, as OnDestroy removes just one subscription.
        GameServices.UserSignedOut += SignedOut;

        var actions = VeveduZoz.Instance.AllActions;
        // Both boards have to be known before the first load, because LoadScores compares against
        // them to decide whether time spans are offered. A lake without such a board gets null,
        // and its tab is hidden.
        TopAnglerLeaderboard = actions.GetLeaderboards(BoardType.TournamentPoints, lake).FirstOrDefault();
        FishCountLeaderboard = actions.GetLeaderboards(BoardType.FishCount, lake).FirstOrDefault();
        (topAngler.Shown, mostFish.Shown) = (TopAnglerLeaderboard != null, FishCountLeaderboard != null);
        FishSelector.Fill(BoardScores.WeightBoards(lake), board => new LeaderboardsDialogFishCell(board, LoadFishWeightScores));
        LoadTopAnglerScores();
        // Hidden first, since the boards of the world have no icon and only a lake loads one.
        lakeIcon.Shown = false;
        lake?.LoadIcon(lakeIcon, activate: true);
        if (lake != null)
            TitleText = lake.Name ?? "";
    }

    void SignedOut(object? sender, EventArgs e) => Object.Destroy();

    protected override void OnDestroy()
    {
        // Makes the answers still under way stale, so that none of them reaches ShowScores on a
        // destroyed dialog.
        scores?.Forget();
        GameServices.UserSignedOut -= SignedOut;
        base.OnDestroy();
    }

    void LoadTopAnglerScores() => Choose(TopAnglerLeaderboard, "Most tournament points");

    void LoadMostFishScores() => Choose(FishCountLeaderboard, "Most fish in one outing");

    void LoadFishWeightScores(LeaderboardsDialogFishCell cell)
    {
        // The cells of the species are not in the group of these two tabs, so the tabs are
        // switched off by hand. The opposite case, a tab taking over from a cell, is handled by
        // the loop in Choose.
        topAngler.IsOn = mostFish.IsOn = false;
        Choose(cell.Leaderboard, $"Heaviest {cell.FishName}");
    }

    void Choose(EvaluatedLeaderboard? board, string heading)
    {
        // Without a board nothing changes: the heading, the marked cell and the list stay as they
        // are.
        if (board == null)
            return;
        boardName.Value = heading;
        // For the boards of points and of fish counts no cell matches, so this clears the mark of
        // the species chosen before.
        foreach (var cell in FishSelector.Object.GetAllBelow<LeaderboardsDialogFishCell>())
            cell.IsChosen = cell.Leaderboard == board;
        LoadScores(board);
    }

    void Reload()
    {
        // Prefers the board that is still loading, so that a tab changed in the meantime applies
        // to the newest choice and not to the board shown before it. Before the first choice there
        // is neither, and nothing happens.
        if ((LoadingLeaderboard ?? DisplayingLeaderboard) is { } board)
            LoadScores(board);
    }

    void LoadScores(EvaluatedLeaderboard board)
    {
        LoadingIndicator.Shown = true;
        EmptyIndicator.Shown = false;
        rungsView.Shown = false;
        // This and the indicators are set before the request, because the answer may come before
        // Load returns. Set afterwards, they would undo what ShowScores did and leave the dialog
        // waiting.
        LoadingLeaderboard = board;
        ownRung.Shown = false;
        // Has to come before SelectedScope is read below, which depends on whether the selector is
        // shown. Only the boards of a species offer time spans.
        TimeSpanSelector.Shown = board != TopAnglerLeaderboard && board != FishCountLeaderboard;
        // Has to come before Load, which remembers the current number. If that goes from 3 to 4
        // here, the new request carries 4 and an answer to request 3 is dropped. Called after
        // Load, it would discard the new request as well.
        scores!.Forget();
        scores.Load(board, SelectedScope, SocialLeaderboard.IsOn, loaded => ShowScores(board, loaded));
    }

    /// <summary>
    /// Ends the loading state and shows either the list or the notice. An empty list also stands
    /// for a failed load, as BoardScores turns a missing answer into one.
    /// </summary>
    void ShowScores(EvaluatedLeaderboard board, List<LeaderboardScore> loaded)
    {
        (DisplayingLeaderboard, LoadingLeaderboard) = (board, null);
        (LoadingIndicator.Shown, EmptyIndicator.Shown, rungsView.Shown) = (false, loaded.Count == 0, loaded.Count > 0);
        if (loaded.Count == 0)
            return;
        // Asks for the avatars of all loaded players in one call, before the rows each ask for
        // their own.
        GameServices.LoadAvatars(loaded.Select(static score => score.PlayerID), null);
        Rungs.Fill(loaded, () => new LeaderboardsDialogRow(ShowPlayerCard), (row, score) => row.Initialize(score, board.Type));
        rungsView.Offset = default;
        // Looks for the player only from the eighth entry on. In seventh place the real row is
        // already in view and no copy is made; in eighth place the copy appears. A player who is
        // not among the loaded scores gets none.
        if (loaded.Skip(RowsInView).FirstOrDefault(static score => score.PlayerID == GameServices.PlayerID) is not { } own)
            return;
        ownRung.Shown = true;
        ownRung.Initialize(own, board.Type);
    }

    void ShowPlayerCard(LeaderboardsDialogRow row)
    {
        // A row without a score, or with an empty player ID, has no card to open.
        if (row.CurrentScore?.PlayerID is not { Length: > 0 } id)
            return;
        // The team-play server knows the player only after a first tournament.
        if (id == GameServices.PlayerID)
            PlayerCardDialog.Show(SaveGame.TeamPlay.Profile.RefreshLocalPlayer(), editable: false);
        else
            PlayerCardDialog.LoadAndShowPlayer(show =>
                SaveGame.TeamPlay.Session.PlayerFactory.GetFromGameServices(id, (_, player) => show(player))
            );
    }
}
