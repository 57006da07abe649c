/*
 * Shows the scores of one leaderboard, chosen by lake, board, time span and friends. The choice
 * lives in the fields `place`, `board`, `scope` and `friendsOnly`. Each control changes them
 * through `Change`, which then calls `Load` to ask for the scores and replace the rows when they
 * arrive. `MakeRow` builds a row, and `Format` writes its score in the unit of the board.
 */
using Vantor;
using Vantor.Engine.Interface;

namespace Halvik.Desktop;

/// <summary>One board at a time: a lake or the world, one of its boards, and a span of time.</summary>
sealed class BoardList : Column
{
    const int Rows = 25;
    /// <summary>
    /// The row height and gap both lay out the rows and give `Load` its scroll offset, so a row
    /// must not grow with its content. `HeadHeight` is what the steppers and filters take from the
    /// page.
    /// </summary>
    const float HeadHeight = 176,
        RowHeight = 80,
        RowGap = 8;

    static readonly (LeaderboardScope Scope, string Name)[] Spans =
    [
        (LeaderboardScope.Daily, "Today"),
        (LeaderboardScope.Weekly, "This week"),
        (LeaderboardScope.Overall, "All time"),
    ];

    /// <summary>The boards by lake, those of the whole world last.</summary>
    readonly EvaluatedLeaderboard[][] places =
    [
        .. VeveduZoz
            .Instance.AllActions.GetUnorderedItems<EvaluatedLeaderboard>()
            .GroupBy(static board => board.Location)
            .OrderBy(static boards => VeveduZoz.Instance.Lakes.Get(boards.Key)?.SortOrder ?? int.MaxValue)
            .Select(static boards => boards.ToArray()),
    ];

    readonly ScrollView scroll = new(
        new Column(RowGap)
        {
            Align = Align.Stretch,
            Pack = Align.Start,
            Padding = new Edges(0, 0, 22, 0),
        }
    )
    {
        Height = ProfileDialog.PageHeight - HeadHeight,
    };
    readonly Text placeName = Caption(),
        boardName = Caption();
    LeaderboardScope scope = LeaderboardScope.Overall;
    /// <summary>
    /// Indexes into `places`, the second within the group that the first selects.
    /// </summary>
    int place,
        board;
    bool friendsOnly;

    public BoardList()
        : base(16)
    {
        (Align, Spread) = (Align.Stretch, true);
        // A new lake starts at its first board, since the old index could lie past the end of a
        // shorter group.
        Add(
            new Row(48)
            {
                Stepper("lake", 480, placeName, step => (place, board) = (Wrap(place + step, places.Length), 0)),
                Stepper("board", 650, boardName, step => board = Wrap(board + step, places[place].Length)),
            }
        );
        var filters = new Row(12);
        var choice = new ToggleGroup();
        foreach (var (span, name) in Spans)
        {
            var tab = new Tab(name, null, choice, () => Change(() => scope = span)) { Padding = (28, 8) };
            tab.SetSilently(span == scope);
            filters.Add(tab);
        }
        filters.Add([new Row { Grow = 1 }, new Toggle("Friends only", changed: isOn => Change(() => friendsOnly = isOn))]);
        Add([filters, scroll]);
        Load();
    }

    static Text Caption() =>
        new("", 40)
        {
            Grow = 1,
            Wrap = false,
            ShrinkToFit = true,
        };

    /// <summary>
    /// Adding the count keeps a step back from 0 positive, as % keeps the sign in C#: of 5, (0 - 1
    /// + 5) % 5 is 4, and (4 + 1 + 5) % 5 is 0.
    /// </summary>
    static int Wrap(int at, int count) => (at + count) % count;

    Row Stepper(string what, float width, Text caption, Action<int> step) =>
        new(10)
        {
            Width = width,
            Children =
            {
                new RoundButton(Icons.Back, Face.Blue, () => Change(() => step(-1)), radius: 34) { Name = $"Previous {what}" },
                caption,
                new RoundButton(Icons.Next, Face.Blue, () => Change(() => step(1)), radius: 34) { Name = $"Next {what}" },
            },
        };

    /// <summary>
    /// The change must come first, because `Load` reads the fields.
    /// </summary>
    void Change(Action change)
    {
        change();
        Load();
    }

    void Load()
    {
        // The answer's callback keeps this board, so its scores are formatted for the board they
        // were asked for.
        var shown = places[place][board];
        (placeName.Value, boardName.Value) = (VeveduZoz.Instance.Lakes.Get(shown.Location)?.Name ?? "All waters", shown.Name ?? shown.ID);
        LeaderboardsManager.LoadScores(
            shown.LeaderboardID,
            scope,
            friendsOnly,
            TimeSpan.Zero,
            scores =>
            {
                // The old rows stay until the answer is here. The copy lets them leave `Children`
                // during the walk.
                foreach (var old in scroll.Children.ToArray())
                    old.DestroyNow();
                // Null entries are dropped; the note stands in when there is no list at all.
                scroll.Add(
                    scores?.OfType<LeaderboardScore>().Select(score => MakeRow(shown, score))
                        ?? [new Note("No score yet. Yours could be the first.", 36) { Height = 300 }]
                );
                // The player's row and the three to overtake next are in view.
                var ownRank = scores?.FirstOrDefault(static score => score?.PlayerID == GameServices.PlayerID)?.Rank ?? 0;
                // Each row takes 88. Rank 10 scrolls by 6 * 88 = 528, which puts rank 7 on top;
                // ranks up to 4, and a player who is not listed, leave the list at its start.
                scroll.Offset = new(0, Math.Max(0, ownRank - 4) * (RowHeight + RowGap));
            },
            Rows
        );
    }

    static Widget MakeRow(EvaluatedLeaderboard board, LeaderboardScore score)
    {
        var avatar = new Avatar(68);
        score.GetAvatar(picture => avatar.Sprite = picture);
        // A house angler is recognised by ID and brings name and level from `HouseAngler.All`.
        // Anyone else has null here, and so the platform's name and the other background.
        var house = HouseAngler.All.FirstOrDefault(angler => angler.ID == score.PlayerID);
        var row = new Row(18)
        {
            new Text(score.DisplayRank, 38) { Width = 52, Colour = score.Rank <= 3 ? Palette.Rust : Palette.Ink },
            avatar,
            new Text(Text.AsWritten(house?.Name ?? score.DisplayName), 38) { Wrap = false },
        };
        if (house != null)
            row.Add([new Pill("House", Icons.Home, Palette.Blue, Palette.Cream, 40), new Note($"Level {house.Level}")]);
        // Added after the optional pill and level, and growing, so that the score ends at the
        // right edge in both kinds of row.
        row.Add(new Text(Format(board, score.Value), 38) { Grow = 1, Align = TextAlign.Right });
        return new Inset
        {
            Colour = house == null ? Palette.Amount : Palette.PaperCell.WithAlpha(.75f),
            Height = RowHeight,
            Padding = new Edges(14, 6, 26, 6),
            Align = Align.Stretch,
            Children = { row },
        };
    }

    /// <summary>
    /// The type decides what the number means, and must be read as `HouseScores.Score` writes it:
    /// weights are encoded, while counts and points are plain.
    /// </summary>
    static string Format(EvaluatedLeaderboard board, long score) =>
        board.Type switch
        {
            GameLeaderboards.LeaderboardType.FishWeight => Units.GetWeightString(
                GameLeaderboards.GetScoreAsWeightInPounds(score),
                4,
                4,
                includeUnit: true
            ),
            GameLeaderboards.LeaderboardType.FishCount => $"{score:N0} fish",
            _ => $"{score:N0} points",
        };
}
