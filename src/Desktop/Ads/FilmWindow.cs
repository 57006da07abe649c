using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;
using Vantor.Orvane;
using Vantor.Util;

namespace Halvik.Desktop;

/// <summary>
/// Plays a house film in front of everything while the game stands still. A rewarded film can be left at any moment and is
/// paid for when it closes after the countdown; a plain one can be closed after a short one.
/// </summary>
public sealed class FilmWindow : Component, ITakesEscape
{
    /// <summary>The canvas order of the film, in front of the dialogs.</summary>
    public const int Order = 2000;

    /// <summary>The seconds after which a rewarded film is paid for.</summary>
    const float RewardedLength = 8,
        PlainLength = 3;

    /// <summary>Seconds until a link is followed, so that the game has heard of the close and gone on.</summary>
    const float LinkDelay = .25f;

    static readonly string[] Digits = [.. Enumerable.Range(0, (int)RewardedLength + 1).Select(static digit => $"{digit}")];

    readonly HouseFilm film;
    readonly Action? rewarded;
    readonly Action closed;
    readonly FilmStage stage;
    readonly CountdownRing ring = new();
    readonly Row waiting,
        done;
    readonly Button link;
    bool isClosed;

    FilmWindow(HouseFilm film, Action? rewarded, Action closed)
    {
        (this.film, this.rewarded, this.closed) = (film, rewarded, closed);
        stage = new FilmStage(film);
        waiting = new Row(22) { new Note(rewarded != null ? "Your reward comes in" : "Back to the game in", 34), ring };
        done = new Row(22)
        {
            rewarded == null ? null : new Pill("Reward ready", Icons.Check, Palette.GreenInk, Palette.Cream, 60),
            (link = new Button("See the lure", Face.Blue, Icons.Lure, FollowLink) { Height = 84 }),
            new Button(rewarded == null ? "Close" : "Collect", Face.Orange, pressed: Close) { Size = new(240, 84) },
        };
        done.Shown = false;
    }

    float Length => rewarded != null ? RewardedLength : PlainLength;
    bool CanClose => rewarded != null || done.Shown;

    /// <summary>Whether the link can be shown. It leads to the shop, which must not open over the water or under the offerwall.</summary>
    static bool CanFollowLink => Overlay.ActiveOverlay.OrNull()?.Owner is { CanOpenShop: true } and not LakeController && !OfferList.IsOpen;

    /// <summary>Opens a film. Without `rewarded` it is a plain advertisement. `marks` are shown in a corner, for testers.</summary>
    public static void Open(HouseFilm film, Action? rewarded, Action closed, string marks = "") =>
        Scenes.Persistent.Add(new FilmWindow(film, rewarded, closed).Build(marks));

    Canvas Build(string marks) =>
        new(nameof(FilmWindow), Order)
        {
            IsAlwaysEnabled = true,
            Components = { this, new GameTimeHold() },
            Children =
            {
                new Dimmer(.8f),
                new Card(film.Title, rewarded != null ? Close : null, gap: 14)
                {
                    At = Place.Center(up: -22),
                    Padding = new Edges(30, 72, 30, 26),
                    Align = Align.Stretch,
                    Children =
                    {
                        stage.InBox(),
                        new Sentence(film.Line, 42),
                        new Row(22)
                        {
                            Height = 100,
                            Children =
                            {
                                new Pill("House ad - no outside advertiser", Icons.Home, Palette.PaperCell, Palette.Ink, 52),
                                new Row(0) { Grow = 1 },
                                waiting,
                                done,
                            },
                        },
                    },
                },
                new Note(marks, 26) { At = Place.BottomRight(24, 12) },
            },
        };

    protected override void OnCreate() => ShowTime();

    protected override void OnUpdate()
    {
        stage.Seconds += Clock.UnscaledDeltaTime;
        if (done.Shown || isClosed)
            return;
        ShowTime();
        if (stage.Seconds < Length)
            return;
        (waiting.Shown, done.Shown, link.Shown) = (false, true, CanFollowLink);
        rewarded?.Invoke();
    }

    void ShowTime()
    {
        var left = Math.Max(0, Length - stage.Seconds);
        (ring.Share, ring.Number.Value) = (left / Length, Digits[(int)MathF.Ceiling(left)]);
    }

    void Close()
    {
        if (isClosed)
            return;
        isClosed = true;
        Object.Destroy();
        ThreadingUtil.Instance.RunLater(closed);
    }

    void FollowLink()
    {
        Close();
        var action = film.AppAction;
        new AdTimer().Start(LinkDelay, () => AdvertisingEvents.Instance.ActivateAdvertisingAction("House ad", action));
    }

    bool ITakesEscape.TakeEscape()
    {
        if (CanClose)
            Close();
        return true;
    }

    sealed class CountdownRing : Graphic
    {
        public CountdownRing()
        {
            Size = new Vector2(92);
            Add(Number = new Text("", 52) { At = Place.Center() });
        }

        public Text Number { get; }
        public float Share { get; set; }

        protected override void Paint(Painter painter, Area area)
        {
            const float width = 11;
            painter.Ring(area, area.Width / 2, width, Palette.PaperCell);
            painter.Arc(area.Center, area.Width / 2, width, 1 - Share, Share, Palette.Orange, roundEnds: true);
        }
    }
}
