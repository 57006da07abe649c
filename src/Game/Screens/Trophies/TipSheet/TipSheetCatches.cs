/*
 * Shows a lake's picture and fills five lines with the first entries of its weekly weight boards.
 * `Show` sets name and pictures only; `LoadRecentCatches` clears the lines and sends the requests,
 * and `Answered` takes each answer and gives it the next free line. Both share `answersToCome` and
 * `filledLines`, which belong to one load. `OnCreate` has to run before a load, since it makes
 * `scores`.
 */
using Vantor;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;

namespace Halvik;

/// <summary>The left page of a lake: its picture, and the week's heaviest fish there, those of friends first.</summary>
public sealed class TipSheetCatches : Column
{
    const string CatchFormat = "{0} caught {1} {2} weighing {3}.";
    const int Lines = 5;
    static readonly TimeSpan CacheLife = TimeSpan.FromHours(1);

    readonly Snapshot photo = new(new(448, 252), 2) { At = Place.Top(52, -66) };
    readonly PostageStamp stamp = new() { At = Place.TopRight(62, 70) };
    readonly Button signIn;
    BoardScores scores = null!;
    Lake? shownLake;
    /// <summary>
    /// Starts at two for each board, friends and everyone: 3 boards make 6 answers.
    /// </summary>
    int answersToCome,
        filledLines;

    public TipSheetCatches()
    {
        At = Place.Fill();
        var ruled = new Column(0) { At = Place.Bottom(36, -8), Children = { Catches } };
        var heading = new Heading("Recent catches", 36) { At = Place.Top(410, -8), Colour = Palette.Rust };
        signIn = new Button("Sign in", Face.Blue, Icons.Person, SignIn)
        {
            At = Place.Bottom(150),
            Height = 76,
            Shown = false,
        };
        Children.Add([photo, stamp, Lake, heading, ruled, RecentCatchesLoadSpinner, signIn]);
    }

    public Heading Lake { get; } =
        new("", 58)
        {
            At = Place.Top(340, -8),
            Width = 640,
            Wrap = false,
            ShrinkToFit = true,
        };
    public Text[] Catches { get; } = [.. Enumerable.Range(0, Lines).Select(static _ => new RuledLine())];
    public Spinner RecentCatchesLoadSpinner { get; } = new(80) { At = Place.Bottom(130), Shown = false };

    protected override void OnCreate() => scores = new(CacheLife);

    protected override void OnDestroy() => scores.Forget();

    public void Show(Lake lake)
    {
        Lake.Value = TipSheetNormalPage.Possessive(lake.Name ?? "");
        photo.Picture.Sprite = PlacePictures.Find(lake.GetLocations().FirstOrDefault()?.LocationScene ?? "");
        lake.LoadIcon(stamp.Picture);
    }

    void SignIn()
    {
        // The callback is handed over before the login starts. The page may be gone by the time it
        // runs, hence the check; `shownLake` is set by then, because only `LoadRecentCatches`
        // shows the button.
        GameServices.RunWhenLoggedIn(
            () =>
            {
                if (this.Exists())
                    LoadRecentCatches(shownLake!);
            },
            cancelOnFailure: true
        );
        GameServices.AuthenticateOrExplain();
    }

    public void LoadRecentCatches(Lake lake)
    {
        (shownLake, signIn.Shown) = (lake, !GameServices.IsLoggedIn());
        // Comes before the counters are reset: `Answered` cannot tell one load from another, so an
        // answer to an earlier one would lower the new count.
        scores.Forget();
        var boards = BoardScores.WeightBoards(lake);
        (answersToCome, filledLines) = (2 * boards.Count, 0);
        foreach (var line in Catches)
            line.Value = "";
        (RecentCatchesLoadSpinner.Shown, RecentCatchesLoadSpinner.Opacity) = (GameServices.IsLoggedIn() && boards.Count > 0, 1);
        if (!GameServices.IsLoggedIn())
        {
            Catches[0].Value = GameServices.GetGameServicesLoginPrompt("view recent catches");
            return;
        }
        // `TakeWhile` looks at `filledLines` before each request, so answers that come at once can
        // spare the rest. The count then never reaches 0, which does no harm, as full lines hide
        // the spinner too.
        foreach (var social in (bool[])[true, false])
        foreach (var board in boards.TakeWhile(_ => filledLines < Lines))
            scores.Load(board, LeaderboardScope.Weekly, social, loaded => Answered(board, loaded));
    }

    void Answered(EvaluatedLeaderboard board, List<LeaderboardScore> loaded)
    {
        // An empty answer, or a fish that the catalogue lacks, takes no line but is still counted
        // below.
        if (loaded is [var best, ..] && filledLines < Lines && VeveduZoz.Instance.Fish.Get(board.Fish) is { } fish)
        {
            Catches[filledLines++].Value = BoardScores.DescribeCatch(CatchFormat, best, fish);
            RecentCatchesLoadSpinner.Opacity = .3f;
        }
        // The countdown stands first in the condition so that it runs for each answer, even when
        // the lines are full.
        RecentCatchesLoadSpinner.Shown = --answersToCome > 0 && filledLines < Lines;
        if (answersToCome == 0 && filledLines == 0)
            Catches[0].Value = "Nobody has caught anything worth telling here this week.";
    }

    sealed class RuledLine : Text
    {
        public RuledLine()
            : base("", 26, Font.Body)
        {
            // A fixed size keeps the rules in place while a line is empty.
            Size = new(630, 70);
            Align = TextAlign.Left;
            ShrinkToFit = true;
            LineSpacing = .86f;
        }

        protected override void Paint(Painter painter, Area area)
        {
            // Painted before the words, so they lie on top. The rule is 2 high and straddles the
            // lower edge.
            painter.Fill(new Area(area.Left, area.Bottom - 1, area.Width, 2), 0, Palette.Teal.WithAlpha(.4f));
            base.Paint(painter, area);
        }
    }
}
