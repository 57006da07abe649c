/*
 * Shows the offerwall's films as tiles and lets the player earn from each. Open builds the window
 * and keeps it in a static field, which IsOpen and Close consult. A tile's button plays its film;
 * when the film grants its reward, the wall books the pay, and then the button and the summary are
 * brought up to date.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik.Desktop;

/// <summary>The offerwall's window: a tile for each house film.</summary>
sealed class OfferList : Component, ITakesEscape
{
    const float PreviewScale = .3f;

    static OfferList? open;

    readonly LocalOfferWall wall;
    readonly Action closed;
    readonly Sentence summary = new("", 36);
    /// <summary>
    /// Counts for the summary's text alone; the lasting total is kept by the wall.
    /// </summary>
    int earned;

    OfferList(LocalOfferWall wall, Action closed) => (this.wall, this.closed) = (wall, closed);

    public static bool IsOpen => open.Exists();

    /// <summary>
    /// Callers check IsOpen first, as LocalOfferWall.Show does: another window would take over the
    /// field, and Close of the earlier one would then do nothing.
    /// </summary>
    public static void Open(LocalOfferWall wall, Action closed) => Scenes.Persistent.Add((open = new OfferList(wall, closed)).Build());

    Canvas Build() =>
        new(nameof(OfferList), FilmWindow.Order - 1)
        {
            IsAlwaysEnabled = true,
            Components = { this, new GameTimeHold() },
            Children =
            {
                new Dimmer(.8f),
                new Card("Offers", Close, gap: 22)
                {
                    At = Place.Center(up: -18),
                    Padding = new Edges(36, 76, 36, 36),
                    Children = { summary, HouseFilm.All.Chunk(3).Select(films => new Row(22) { films.Select(MakeTile) }) },
                },
            },
        };

    protected override void OnCreate() => Summarize();

    Inset MakeTile(HouseFilm film)
    {
        var watch = new Button($"Watch a house ad: +{LocalOfferWall.PearlsPerFilm} <icon=pearls>", Face.Green)
        {
            Name = $"Watch {film.ID}",
            Height = 72,
        };
        watch.Pressed += () => FilmWindow.Open(film, Earn, ShowState);
        ShowState();
        return new Inset(10)
        {
            Colour = Palette.PaperCell,
            Radius = 24,
            Padding = new Edges(16, 16, 16, 22),
            Align = Align.Stretch,
            Children =
            {
                new FilmStage(film, PreviewScale) { Seconds = film.StillAt, Frame = Palette.PaperCell }.InBox(),
                new Text(film.Title, 38),
                watch,
            },
        };

        void Earn()
        {
            // Must come before ShowState, which asks the wall whether the film has paid today.
            wall.Pay(film);
            earned += LocalOfferWall.PearlsPerFilm;
            ShowState();
            Summarize();
        }

        void ShowState()
        {
            if (watch.Interactable && wall.HasPaidToday(film))
                (watch.Interactable, watch.Label) = (false, "Again tomorrow");
        }
    }

    /// <summary>
    /// Earnings take precedence: after the day's last film the player is told to close the window,
    /// not to come back tomorrow.
    /// </summary>
    void Summarize() =>
        summary.Value =
            earned > 0 ? $"Close this window to collect the {earned} <icon=pearls> that you have earned."
            : HouseFilm.All.All(wall.HasPaidToday) ? "You have seen them all today. Come back tomorrow!"
            : "Eight seconds each, and each pays once a day.";

    void Close()
    {
        // The first call clears the field, so a repeated one stops here and the callback runs only
        // once.
        if (open != this)
            return;
        open = null;
        Object.Destroy();
        closed();
    }

    bool ITakesEscape.TakeEscape()
    {
        Close();
        return true;
    }
}
