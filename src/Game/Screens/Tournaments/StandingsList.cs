/*
 * Shows standings of any length with at most ten row objects. Show stores the lines, sizes the
 * content and sets the offset; OnLateUpdate then works out from the offset which lines are in view
 * and hands them to the rows. A row remembers its line, which tells the list whether it must be
 * filled again, and passes the score to `chosen` when pressed.
 */
using Vantor.Engine.Interface;
using Vantor.Orvane.TeamPlay;
using Vantor.Util;

namespace Halvik;

/// <summary>The lines of the standings. Only the rows in view exist: one that scrolls out comes back at the other end.</summary>
public sealed class StandingsList : ScrollView
{
    const float Pitch = 70,
        ViewHeight = 7.5f * Pitch;
    /// <summary>
    /// The view is 7.5 rows high and can touch nine rows when both ends are cut. A higher view
    /// needs more rows here.
    /// </summary>
    const int RowsInView = 10;

    readonly Action<PlayerScore> chosen;
    readonly TournamentStandingsScoreRow?[] rows = new TournamentStandingsScoreRow?[RowsInView];
    IReadOnlyList<StandingsLine> lines = [];
    /// <summary>
    /// Null until Show is called. The empty `lines` keep OnLateUpdate from using it before that.
    /// </summary>
    Func<long, string> format = null!;

    public StandingsList(Action<PlayerScore> chosen)
        : base(new Column(0)) => (this.chosen, Height) = (chosen, ViewHeight);

    /// <summary>Shows the standings, scrolled so that the player's own line is in the middle.</summary>
    public void Show(List<StandingsLine> shown, Func<long, string> scoreFormatter)
    {
        (lines, format, Content.Height) = (shown, scoreFormatter, shown.Count * Pitch);
        var own = shown.FindIndex(static line => line.IsLocalPlayer);
        Offset = new(0, Math.Clamp((own - 4) * Pitch, 0, Content.Height - ViewHeight));
        OnLateUpdate();
    }

    protected override void OnLateUpdate()
    {
        var first = Math.Max(0, (int)(Offset.Y / Pitch));
        for (var index = first; index < Math.Min(lines.Count, first + RowsInView); index++)
        {
            ref var row = ref rows[index % RowsInView];
            if (row == null)
                Children.Add(row = new(chosen) { At = Place.FillTop(), Height = Pitch - 6 });
            // The same object counts as already drawn, which spares the work on most updates.
            // Changed contents therefore need a new StandingsLine to show.
            if (ReferenceEquals(row.Line, lines[index]))
                continue;
            row.Initialize(lines[index], format);
            row.Box.Position = new(0, -index * Pitch);
        }
    }
}

/// <summary>Place, name, score and prize. A press shows the angler's card.</summary>
public sealed class TournamentStandingsScoreRow : ListButton
{
    readonly Medal rank = new(52);
    readonly Text name =
            new("", 36, Font.Bold)
            {
                Grow = 1,
                Align = TextAlign.Left,
                Wrap = false,
                ShrinkToFit = true,
            },
        score =
            new("", 36)
            {
                Width = 230,
                Align = TextAlign.Right,
                Wrap = false,
                ShrinkToFit = true,
            };
    readonly AwardRow winnings = new(30)
    {
        Width = 330,
        MostWidth = 310,
        Pack = Align.End,
    };

    public TournamentStandingsScoreRow(Action<PlayerScore> chosen)
    {
        LabelSize = 24;
        // Reads Line at the press, not when the row is made, since the row moves on to other
        // lines. A line without a score does nothing.
        Pressed = () =>
        {
            if (Line?.Score is { } shown)
                chosen(shown);
        };
        Children.Add([
            rank,
            new Row(0) { Width = 10 },
            name.Configurable("PlayerName"),
            score.Configurable("Score"),
            new Picture(null, 44) { Shown = false }.Configurable("PrizeImage"),
            winnings,
        ]);
    }

    public StandingsLine? Line { get; private set; }

    public void Initialize(StandingsLine line, Func<long, string> format)
    {
        (Line, StandsOut, LeadsSomewhere) = (line, line.IsLocalPlayer, line.Score != null);
        Ground = Palette.PaperCell.WithAlpha(LeadsSomewhere ? .75f : .25f);
        rank.Show(line.Place);
        (name.Value, score.Value) = line.Score is { } held ? (Text.AsWritten(held.Name), Text.AsWritten(format(held.Value))) : ("-", "-");
        winnings.Show(line.Prize?.Prizes);
        ConfigurableUIComponent.ApplyAll(Object, part => line.Prize?.GetViewConfiguration(part));
    }
}
