/*
 * Makes the widgets of the player card and arranges them in columns. The properties are empty
 * slots that the dialog's other half fills for a given player; no player is read here. Build
 * creates the dialog, lets one method put together each column and sets the results on a card. The
 * columns for catches and career share static helpers, so that their headings, figures and lists
 * look alike.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik;

// The card has three columns: who the angler is, what they have caught, and how they compete.
public sealed partial class PlayerCardDialog
{
    /// <summary>
    /// Shared by the three columns so that they line up. In the right two, the lists take the
    /// height that the other parts leave.
    /// </summary>
    const float ColumnHeight = 760;

    readonly Meter progress = new(0, Face.Gold, 26) { Width = 330 };
    readonly Button ringButton,
        nextLevelButton;

    PlayerCardDialog()
    {
        // This button and the next one do the same thing, and ShowLevel shows or hides them
        // together.
        ringButton = new OutlineButton(DisplayNextLevelInfo) { Name = "Level", At = Place.Fill() };
        nextLevelButton = new Button("Next level", Face.Blue, Icons.LevelUp, DisplayNextLevelInfo) { Size = new(330, 76) };
        EditButton = new Button("Edit", Face.Orange, Icons.Pencil, EditPlayer) { Size = new(330, 76) };
    }

    public RankBorder Border { get; } = new();
    public LevelRing Level { get; } = new(radius: 56) { At = Place.On(.5f, 0, 0, 44) };
    public Text PlayerName { get; } = OneLine(56, 400);
    public Text Experience { get; } = OneLine(30, 290, Font.Bold);
    public Button EditButton { get; }

    public Row PlayerHighlights { get; } = new(12);
    public Text TotalFish { get; } = OneLine(46, 170);
    public Text ChallengesCompleted { get; } = OneLine(46, 170);
    public Text AchievementsEarned { get; } = OneLine(46, 170);
    public ScrollView FishList { get; } = NewList();
    /// <summary>
    /// Stands in for FishList. Both grow to fill the column, and ShowFish shows exactly one of
    /// them.
    /// </summary>
    public Inset NoFish { get; } = new(20) { Grow = 1, Colour = Palette.PictureCell };
    public Text NoFishText { get; } = new Sentence("", 34);

    public Row TournamentInfo { get; } = new(12);
    public Text TournamentsEntered { get; } = OneLine(46, 126);
    public Text TournamentsPlaced { get; } = OneLine(46, 126);
    public Text TournamentsWon { get; } = OneLine(46, 126);
    public Text TournamentPoints { get; } = OneLine(46, 126);
    public Text CurrentSponsorBonus { get; } = new("", 38) { Colour = Palette.GreenInk };
    public ScrollView SponsorList { get; } = NewList();

    public static SceneObject Build()
    {
        var card = new PlayerCardDialog();
        // The columns take 400 and twice 622, which makes 1708 with two gaps of 32, so they fit in
        // the card's 1810. A wider column has to keep within that.
        var root = card.OnCard(
            Template,
            "Angler",
            closed: card.Dismiss,
            width: 1810,
            content: [new Row(32) { card.BuildAngler(), card.BuildCatches(), card.BuildCareer() }]
        );
        card.DialogBox!.Box.At = Place.Center(0, -22);
        return root;
    }

    Column BuildAngler()
    {
        // Nested from the inside out: the button fills the ring, and the ring is placed relative
        // to the border, so they move together.
        Level.Add(ringButton);
        Border.Add(Level);
        return new Column(8)
        {
            Size = new(400, ColumnHeight),
            Children =
            {
                Border,
                PlayerName,
                progress,
                Experience,
                new Column(22) { Padding = new Edges(0, 10, 0, 0), Children = { nextLevelButton, EditButton } },
            },
        };
    }

    Column BuildCatches()
    {
        // Adds to a row that the dialog keeps, so this method may run only once for each dialog; a
        // second run would add the figures again. The same goes for the other two columns.
        PlayerHighlights.Add([
            Figure(TotalFish, "Fish caught"),
            Figure(ChallengesCompleted, "Challenges"),
            Figure(AchievementsEarned, "Achievements"),
        ]);
        NoFish.Add([new Picture(Icons.FishMissing, 130) { Colour = Palette.Teal }, NoFishText]);
        return Section(Headed(Icons.Star, "Highlights", PlayerHighlights), Header(Icons.FishTrophy, "Best fish"), FishList, NoFish);
    }

    Column BuildCareer()
    {
        TournamentInfo.Add([
            Figure(TournamentsEntered, "Entered"),
            Figure(TournamentsPlaced, "Placed"),
            Figure(TournamentsWon, "Won"),
            Figure(TournamentPoints, "Points"),
        ]);
        var sponsors = Header(Icons.Sponsor, "Sponsors");
        // The note grows over the free width and aligns right, which puts it next to the bonus at
        // the end of the header.
        sponsors.Add([new Note("Tournament bonus") { Grow = 1, Align = TextAlign.Right }, CurrentSponsorBonus]);
        return Section(Headed(Icons.Trophy, "Tournaments", TournamentInfo), sponsors, SponsorList);
    }

    /// <summary>
    /// Stretches its parts to the full width and gives them a fixed height to share, which the
    /// growing lists rely on.
    /// </summary>
    static Column Section(params Widget[] parts) =>
        new(12)
        {
            Size = new(622, ColumnHeight),
            Align = Align.Stretch,
            Children = { parts },
        };

    static Row Header(Sprite icon, string title) =>
        new(12)
        {
            Height = 50,
            Pack = Align.Start,
            Children =
            {
                new Picture(icon, 40) { Colour = Palette.Rust },
                new Heading(title, 40),
            },
        };

    /// <summary>The header hangs in the padding of the row, so that it is hidden with it.</summary>
    static Row Headed(Sprite icon, string title, Row figures)
    {
        // The header is 50 high and the padding above the figures 60, which leaves 10 between
        // them. Without that padding the header would lie over the figures. The row returned is
        // the one passed in, so the dialog's property still refers to it.
        var header = Header(icon, title);
        (header.At, figures.Padding) = (Place.TopLeft(), new Edges(0, 60, 0, 10));
        figures.Add(header);
        return figures;
    }

    /// <summary>
    /// Takes the number as a widget made elsewhere, so that the dialog can set its value after the
    /// card is built.
    /// </summary>
    static Inset Figure(Text number, string label) =>
        new(-4)
        {
            Grow = 1,
            Padding = (4, 8),
            Colour = Palette.PaperCell.WithAlpha(.75f),
            Children =
            {
                number,
                new Note(label, 26) { Wrap = false },
            },
        };

    /// <summary>A list that is as high as the column has room for, however long it is.</summary>
    static ScrollView NewList() => new(new Column(10) { Align = Align.Stretch, Pack = Align.Start }) { Height = 0, Grow = 1 };

    /// <summary>
    /// Shrinks its text to the given width instead of wrapping it, so that a long name or a large
    /// number cannot upset the column.
    /// </summary>
    static Text OneLine(float fontSize, float width, Font font = Font.Heavy) =>
        new("", fontSize, font)
        {
            Width = width,
            Wrap = false,
            ShrinkToFit = true,
        };
}
