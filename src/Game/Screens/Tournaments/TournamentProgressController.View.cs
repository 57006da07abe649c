/*
 * Builds the panel that a player sees during a tournament outing and fills it. ShowOuting writes
 * what belongs to the catch: rule, score and fish. ShowChoices decides from the time left, the
 * state of the tournament and the uses left which buttons appear and which one is orange; it also
 * runs when the countdown ends. SetFishCaught marks a new fish and relies on ShowOuting having
 * given it a row.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik;

public sealed partial class TournamentProgressController : Panel
{
    const string AtLeft = "AtLeft",
        FromLeft = "FromLeft",
        FromRight = "FromRight";
    const float PanelWidth = 680,
        Margin = 36,
        SlideSeconds = .25f;

    readonly Heading title = new("", 52) { Wrap = false, ShrinkToFit = true };
    readonly Note objective = new("", 30);
    readonly Text score = Figure(),
        timeLeft = Figure();
    readonly ScrollView rows = new(new Column(6) { Align = Align.Stretch, Pack = Align.Start }) { Height = 70, Grow = 1 };
    readonly CountdownTimer timer = new()
    {
        Format = "Hand in your score within {0}:{1:D2}:{2:D2}",
        ExpiredMessage = "The tournament is over!",
    };
    readonly Note fishOnHook = new("If you stop now, the fish on your hook gets away.", 28) { Colour = Palette.Amount };
    /// <summary>
    /// Unscaled time lets the panel slide in even while the game's clock stands still.
    /// </summary>
    readonly Animator slide = new() { UnscaledTime = true };
    readonly ShareController share = new();
    readonly Button shareButton;
    readonly Note moreTimeUsesRemaining = new("", 28) { Wrap = false };

    public TournamentProgressController(TournamentProgressControllerDelegate surroundings)
        : base(gap: 14)
    {
        this.surroundings = surroundings;
        Name = "TournamentProgress";
        Shown = false;
        Size = new(PanelWidth, 856);
        // False is the value already, but the setter has to run once to place the panel at the
        // right.
        IsAtLeft = false;
        Align = Align.Stretch;
        Pack = Align.Start;
        Padding = new Edges(30, 20, 30, 38);
        Opacity = 1;
        KeepFishing = new Button("Keep fishing", Face.Orange, Icons.Hook, KeepFishingPressed) { Height = 82 };
        GetTime = new Button("More time", Face.Blue, Icons.Video, GetMoreTimePressed) { Height = 82, Children = { moreTimeUsesRemaining } };
        Submit = new Button("Submit", Face.Blue, Icons.Flag, SubmitPressed)
        {
            Height = 82,
            Grow = 1,
            IsFinal = true,
        };
        Forfeit = new Button("Forfeit", Face.Blue, Icons.Exit, ForfeitPressed) { Height = 82, Grow = 1 };
        // The share controller lives on its own button. Both stay hidden until SetFishCaught
        // supplies a fish to share.
        shareButton = new RoundButton(Icons.Share, Face.Blue, share.PressedShareFacebook, radius: 40)
        {
            Name = "Share",
            Shown = false,
            Components = { share },
        };
        slide.State("Entering");
        slide.State(FromLeft, SlideTo(Margin));
        slide.State(FromRight, SlideTo(-Margin));
        // The flag AtLeft picks the way out of the empty first state; "!" stands for the flag
        // being false.
        slide.Go("Entering", FromLeft, AtLeft);
        slide.Go("Entering", FromRight, "!" + AtLeft);
        Components.Add(slide);
        // The two cells are 367.2 and 240.8 wide. With the gap of 12 they make 620, which is the
        // panel's 680 less a padding of 30 at either side. KeepFishing and GetTime can follow each
        // other at the bottom because ShowChoices shows one or the other.
        Children.Add([
            new Column(0) { Align = Align.Stretch, Children = { title, objective } },
            new Row(12) { Cell("Your score", score, PanelWidth * .54f), Cell("Your fishing time", timeLeft, PanelWidth * .46f - 72) },
            rows,
            new Note("", 28) { Components = { timer } },
            fishOnHook,
            new Column(22)
            {
                Align = Align.Stretch,
                // At the bottom, where a film that brings more time had its own button, lies what leads back to the water.
                Children =
                {
                    new Row(18) { shareButton, Forfeit, Submit },
                    KeepFishing,
                    GetTime,
                },
            },
        ]);
        // The tournament may close while the panel is open, and keeping on fishing or adding time
        // is then no longer on offer.
        timer.OnCountdownFinished += ShowChoices;
    }

    /// <summary>The side of the screen at which the panel comes up.</summary>
    public bool IsAtLeft
    {
        get;
        set
        {
            // Place and flag change together. With one of them alone the panel would slide to the
            // margin of the other side.
            field = value;
            At = value ? Place.Left(Margin, -28) : Place.Right(Margin, -28);
            slide.SetBool(AtLeft, value);
        }
    }

    public Button KeepFishing { get; }
    public Button GetTime { get; }
    public Button Submit { get; }
    public Button Forfeit { get; }

    /// <summary>
    /// For a margin of 36 the panel moves from -90 to 36 while it fades in. A negative value
    /// mirrors this: from 90 to -36.
    /// </summary>
    static Clip SlideTo(float x) =>
        new(SlideSeconds) { { "", Change.Opacity, (0, 0), (SlideSeconds, 1) }, { "", Change.X, (0, -2.5f * x), (SlideSeconds, x) } };

    static Text Figure() =>
        new("", 56)
        {
            Colour = Palette.Amount,
            Wrap = false,
            ShrinkToFit = true,
        };

    static Inset Cell(string caption, Text figure, float width) =>
        new(-8)
        {
            Width = width,
            Padding = (14, 8),
            Children = { new Note(caption, 26), figure },
        };

    void ShowOuting()
    {
        (objective.Value, timer.ToDate) = (Text.AsWritten(Tournament.Condition), Tournament.EndDate);
        // A dash stands for a score that cannot be submitted.
        score.Value = CanSubmit ? Text.AsWritten(Tournament.Completion.ScoreFormatter(Game.TournamentScore)) : "-";
        fishOnHook.Shown = surroundings.HasFishOnHook;
        rows.Offset = default;
        var fish = Game.GetTournamentFish();
        var places = Math.Min(Tournament.DisplayCount, StandingsLine.NumberOfRows);
        // With 5 places and 2 fish there are 5 rows, the last three with a null fish, which shows
        // as a free place. With 7 fish there are 7 rows, so none is left out.
        rows.Content.Fill(
            Enumerable.Range(0, Math.Max(places, fish.Count)),
            static () => new TournamentProgressFishRow(),
            (row, index) => row.Initialize(index, fish.ElementAtOrDefault(index))
        );
    }

    /// <summary>Shows the buttons. The orange one is what most players want now.</summary>
    void ShowChoices()
    {
        var (isRunning, usesLeft) = (Tournament.IsRunning, MaximumAddTimeCount - Game.TimeAddedCount);
        // Needs both time in the outing and a running tournament. It is set first, as the title,
        // the buttons and their colours below depend on it.
        CanKeepFishing = Game.TimeRemaining > 0 && isRunning;
        title.Value = CanKeepFishing ? Text.AsWritten(Tournament.Title) : "Time's up!";
        // The time can have run below zero, which is shown as 0.
        timeLeft.Value = Units.Minutes(Math.Max(0, (int)Game.TimeRemaining));
        (KeepFishing.Shown, GetTime.Shown, GetTime.Interactable) = (CanKeepFishing, !CanKeepFishing, usesLeft > 0 && isRunning);
        // At 0 uses the text still appears, but the button cannot be pressed.
        moreTimeUsesRemaining.Value = usesLeft == 1 ? "1 Use Left" : $"{usesLeft} Uses Left";
        (Submit.Shown, Forfeit.Shown) = (CanSubmit, !CanSubmit || hasFailedToSubmit);
        // With time left KeepFishing is the orange button and Submit is blue. With the time up
        // Submit turns orange, or GetTime if there is nothing to submit. Forfeit appears beside
        // Submit only after a submission has failed.
        Submit.Face = CanKeepFishing ? Face.Blue : Face.Orange;
        GetTime.Face = CanSubmit ? Face.Blue : Face.Orange;
    }

    public void SetFishCaught(FishEntry fish)
    {
        // Comes before the search, so that a fish without a row among those that count can be
        // shared too.
        share.SetFish(fish);
        shareButton.Shown = true;
        if (rows.Content.Object.GetAllBelow<TournamentProgressFishRow>().FirstOrDefault(row => row.Fish == fish) is not { } caught)
            return;
        // The scroll position below runs from 1 at the first row to 0 at the last: row 2 of 5,
        // counted from 0, gives 1 - 2/4 = .5. The lower limit of 1 avoids dividing by zero with a
        // single row.
        caught.DisplayNew();
        // New rows get their size a frame later.
        Invoke(() => rows.Position = new(0, 1 - caught.Object.SiblingIndex / MathF.Max(1, rows.Content.Children.Count() - 1)), 0);
    }
}

/// <summary>One of the fish that count, or a place that is still free.</summary>
public sealed class TournamentProgressFishRow : Inset
{
    const string ShowNew = "ShowNew";

    /// <summary>
    /// The row stays invisible and 260 to the side for .15 seconds, slides in, overshoots by 12 and
    /// rests at .7 seconds.
    /// </summary>
    static readonly Clip Arriving = new(.7f)
    {
        { "", Change.Opacity, (0, 0), (.15f, 0), (.35f, 1) },
        { "", Change.X, (0, 260), (.15f, 260), (.45f, -12), (.7f, 0) },
    };

    readonly Text number =
            new("", 32)
            {
                Width = 44,
                IsNote = true,
                Wrap = false,
            },
        name =
            new("", 32)
            {
                Grow = 1,
                Align = TextAlign.Left,
                Wrap = false,
                ShrinkToFit = true,
            },
        weight =
            new("", 32)
            {
                Width = 128,
                Align = TextAlign.Right,
                Wrap = false,
                ShrinkToFit = true,
            },
        length =
            new("", 28, Font.Bold)
            {
                Width = 98,
                Align = TextAlign.Right,
                IsNote = true,
                Wrap = false,
                ShrinkToFit = true,
            };
    readonly Picture icon = new() { Size = new(84, 48) };
    readonly Animator animator = new() { UnscaledTime = true };
    readonly Colour usual;

    public TournamentProgressFishRow()
        : base(0)
    {
        Height = 53;
        Padding = (12, 0);
        Align = Align.Stretch;
        // Remembered before anything marks the row. DisplayNew changes the colour, and Initialize
        // puts this one back when the row is filled again.
        usual = Colour;
        Children.Add(new Row(8) { number, icon, name, weight, length });
        animator.State("Resting", new Clip(0) { { "", Change.Opacity, (0, 1) }, { "", Change.X, (0, 0) } });
        animator.State("New", Arriving);
        // Possible from any state, so a row can arrive again while it is still moving.
        animator.Go(Animator.Anywhere, "New", ShowNew);
        Components.Add(animator);
    }

    public FishEntry? Fish { get; private set; }

    public void Initialize(int index, FishEntry? fish)
    {
        (Fish, number.Value, Colour) = (fish, $"{index + 1}.", usual);
        // Taken for a free place too, although nothing is loaded into the picture then.
        var show = icon.Await();
        (name.Value, weight.Value, length.Value) = fish?.ReferenceFish is { } species
            ? (
                species.Name ?? "",
                Units.GetWeightString(species.Weight[fish], 2, 2, includeUnit: true),
                Units.GetLengthString(species.Length[fish], 1, 0, includeUnit: true)
            )
            : ("", "", "");
        fish?.ReferenceFish?.LoadIcon(show);
    }

    public void DisplayNew()
    {
        // A free place has nothing to announce. For a fish the green stays until the next
        // Initialize.
        if (Fish == null)
            return;
        Colour = Palette.GreenInk;
        animator.SetTrigger(ShowNew);
    }
}
