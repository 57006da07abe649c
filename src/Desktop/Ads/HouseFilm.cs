/*
 * Holds the catalogue of house films, with the text, lures, still moment and scene of each. A
 * scene is a static method that FilmStage calls through Play on every paint, with the film's time
 * in seconds; it keeps nothing between calls and works out every position anew from that time.
 * Fish and lures follow the Route fields beside the scenes, and splashes, bubbles and fades are
 * timed by hand to match points on those routes. Change a route and the numbers in its scene
 * together.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Saving;
using static Halvik.Desktop.FilmStage;

namespace Halvik.Desktop;

/// <summary>
/// One moving picture and one line that teaches something true. Its story takes eight seconds and ends in a calm that can last.
/// </summary>
public sealed class HouseFilm
{
    static readonly Sprite Pike = "films/pike",
        Perch = "films/perch",
        Roach = "films/roach",
        Trout = "films/trout",
        Walleye = "films/walleye",
        Crankbait = "films/crankbait",
        Spoon = "films/spoon",
        Boat = "films/boat",
        Reeds = "films/reeds",
        Fly = "films/fly";

    /// <summary>The lures that suit the film, the finest first.</summary>
    readonly string[] lures;

    HouseFilm(string id, string title, string line, string[] lures, float stillAt, Action<FilmStage, float> play)
    {
        ID = id;
        Title = title;
        Line = line;
        // The order matters and the list must not be empty: AppAction takes the first lure that is
        // unlocked in the store, and falls back to the last one even if it is locked.
        this.lures = lures;
        StillAt = stillAt;
        Play = play;
    }

    /// <summary>
    /// Static fields are set in the order of the text, so the routes below are still null while
    /// this list is built. That works because the scenes are only stored here, not called. FilmAd
    /// falls back to the first film when a record names none that it knows.
    /// </summary>
    public static IReadOnlyList<HouseFilm> All { get; } =
    [
        new(
            "pike",
            "The patient pike",
            "A pike hardly ever chases. It lies still in the weeds and lets lunch come to it.",
            ["lure_doubledate", "lure_borrowedteaspoon", "lure_SlateFin"],
            4.2f,
            Ambush
        ),
        new(
            "crankbait",
            "Mind the lip",
            "A floating crankbait dives while you reel, and bobs up when you stop.",
            ["lure_classicdrifter"],
            6.4f,
            Dive
        ),
        new(
            "walleye",
            "The night shift",
            "A mirror in its eye lets the walleye hunt at dusk, when its prey can hardly see.",
            ["lure_perchpretender", "lure_nightshift", "lure_SlateFin"],
            6,
            Nightfall
        ),
        new(
            "rain",
            "Dinner from above",
            "A shower knocks insects onto the water, and trout come up for them.",
            ["lure_sundaybest", "lure_tinydancer"],
            3.8f,
            Shower
        ),
        new(
            "spoon",
            "Let it fall",
            "A falling spoon flashes like a hurt minnow. Tug it, let it fall, and be ready.",
            ["lure_barberpole", "lure_borrowedteaspoon", "lure_SlateFin"],
            5.6f,
            Flutter
        ),
        new(
            "wind",
            "Follow the wind",
            "Wind drives food to the far shore. Small fish follow it, and big fish follow them.",
            ["lure_reedminnow", "lure_SlateFin"],
            7,
            Breeze
        ),
    ];

    public string ID { get; }
    public string Title { get; }
    public string Line { get; }

    /// <summary>The link of the film, which shows the finest of its lures that this player may buy.</summary>
    public string AppAction =>
        $"ViewShop:{Array.Find(lures, static lure => VeveduZoz.Instance.Store.Get(lure)?.GetUnlocked(SaveGameExtensions.CurrentSaveGame) == true) ?? lures[^1]}";

    /// <summary>The second of the film that serves as its still picture.</summary>
    internal float StillAt { get; }
    internal Action<FilmStage, float> Play { get; }

    /// <summary>Where each fish of a shoal swims from the first, and how many seconds later it does the same.</summary>
    static readonly (Vector2 Aside, float Lag)[] Shoal =
    [
        (new(0, 0), 0),
        (new(95, 62), .08f),
        (new(120, -48), .14f),
        (new(215, 14), .2f),
        (new(250, 96), .11f),
        (new(300, -70), .26f),
    ];

    static void SwimAsShoal(FilmStage stage, Route route, float time, float spread)
    {
        // The spread scales the distances from the first fish, and a negative one mirrors them.
        // The lag makes a turn run through the shoal instead of happening at once.
        foreach (var (aside, lag) in Shoal)
            stage.Swim(Roach, 112, route, time - lag, aside * spread);
    }

    /// <summary>
    /// Points hold the second, x, y and facing, with -1 for left, in rising order of time. The pike
    /// draws back to 325 by 4.5 seconds, then covers 435 units in .35 seconds, just as the Careless
    /// shoal turns at 4.5.
    /// </summary>
    static readonly Route Lurking =
            new(
                (0, 330, 200, 1),
                (3.6f, 350, 205, 1),
                (4.5f, 325, 205, 1),
                (4.85f, 760, 250, 1),
                (6.2f, 900, 255, 1),
                (7.6f, 820, 235, -1),
                (12, 400, 200, -1)
            ),
        Careless =
            new(
                (-1, 1480, 300, -1),
                (2, 1130, 285, -1),
                (4.5f, 800, 270, -1),
                (4.7f, 880, 290, 1),
                (5.5f, 1330, 330, 1),
                (7, 1800, 300, 1)
            );

    static void Ambush(FilmStage stage, float time)
    {
        stage.Scenery(Daylight.Noon);
        stage.Weeds(300, 11, 1.25f);
        stage.Weeds(1380, 4, .7f);
        // The shoal scatters to 1.35 times its width within half a second of the strike. The pike
        // is painted between two sets of weeds, so that the later ones hide part of it.
        SwimAsShoal(stage, Careless, time, 1 + .35f * Ramp(4.5f, 5, time));
        stage.Swim(Pike, 540, Lurking, time);
        stage.Weeds(130, 4, 1.15f);
        stage.Weeds(390, 2, 1.05f);
        stage.Bubbles(new(620, 250), time - 4.7f);
    }

    static readonly Route Cranked =
            new((.6f, 170, 466, 1), (1.6f, 300, 340, 1), (3, 510, 210, 1), (4.5f, 560, 340, 1), (6.6f, 890, 180, 1), (10, 960, 466, 1)),
        Curious = new((1.5f, -220, 130, 1), (4.5f, 230, 190, 1), (7, 570, 160, 1), (11, 740, 300, 1));

    static void Dive(FilmStage stage, float time)
    {
        stage.Scenery(Daylight.Evening, 560);
        stage.Weeds(1330, 6, .8f);
        // The trail is laid again in each frame, one dot per .13 seconds since the route began.
        // The limit of 10 is the route's last point and bounds the number of dots.
        for (var then = .6f; then < Math.Min(time, 10); then += .13f)
            stage.Dot(Cranked.At(then), 4.5f, Palette.Cream.WithAlpha(.55f));
        var (lure, velocity) = (Cranked.At(time), Cranked.VelocityAt(time));
        // The route moves right at some 130 to 160 units per second while reeling and at about 33
        // or less in the pauses, so the pull goes between 1 and 0. At full pull the nose points 16
        // to 32 degrees down; at rest the lure lies level.
        var pull = Ramp(45, 110, velocity.X);
        var degrees = pull * (-24 + 8 * MathF.Sin(time * 26));
        stage.Swim(Perch, 300, Curious, time);
        // Angler runs as an argument and paints the boat before the line is drawn, so the line
        // lies over it. The offset turns with the lure to keep the line on its nose.
        stage.Line(lure + Turned(new(76, -1), degrees), Angler(stage, 1290), 2, Palette.Cream.WithAlpha(.45f + .5f * pull));
        stage.Draw(Crankbait, lure, 190, degrees);
        stage.Weeds(70, 3, .7f);
    }

    /// <summary>Paints the boat with an angler, and returns the place of the rod's tip.</summary>
    static Vector2 Angler(FilmStage stage, float x)
    {
        // The boat rides the calm wave line, so this fits scenes without wind. The rod's tip gets
        // the same rotation as the boat, or the line would part from the rod.
        var (center, degrees) = (new Vector2(x, stage.WaveAt(x) + 52), 1.5f * MathF.Sin(stage.Seconds * 1.6f));
        stage.Draw(Boat, center, 260, degrees, new(-1, 1));
        return center + Turned(new(-120, 76), degrees);
    }

    static Vector2 Turned(Vector2 offset, float degrees) => Vector2.Transform(offset, Matrix3x2.CreateRotation(degrees * Maths.ToRadians));

    static readonly Route Rising = new((0, 300, 105, 1), (2.6f, 330, 110, 1), (5.5f, 560, 250, 1), (9, 760, 310, 1)),
        Drowsy = new((-1, 800, 340, 1), (4, 980, 350, 1), (9, 1120, 335, 1));

    static void Nightfall(FilmStage stage, float time)
    {
        const float length = 470;
        var dark = Ramp(.5f, 5.5f, time);
        stage.Scenery(Daylight.Evening, Daylight.Dusk, dark, 610 - 130 * dark);
        for (var i = 0; i < 26; i++)
            stage.Dot(
                new(Scatter(i, 1) * StageWidth, 596 + Scatter(i, 2) * 60),
                2,
                Palette.Cream.WithAlpha(Ramp(.7f, 1, dark) * (.6f + .3f * MathF.Sin(time * 3 + i)))
            );
        stage.Weeds(1250, 7, .8f);
        SwimAsShoal(stage, Drowsy, time, .9f);
        var velocity = Rising.VelocityAt(time);
        // This repeats the pitch from Swim, without the facing, because Rising heads right
        // throughout; the two formulas must change together. The eye lies .38 of the length ahead
        // of the center, about 179 units, and Swim's returned place includes the bobbing.
        var pitch = MathF.Atan2(velocity.Y, velocity.X + 90) * Maths.ToDegrees;
        var eye = stage.Swim(Walleye, length, Rising, time) + Turned(new Vector2(.38f, .027f) * length, pitch);
        stage.Glow(eye, 34, Palette.Amount.WithAlpha(.75f * dark));
        stage.Dot(eye, 10, Palette.Cream.WithAlpha(.9f * dark));
        stage.Weeds(110, 4, .9f);
    }

    static readonly Route Hunting =
            new(
                (0, 170, 170, 1),
                (2.9f, 380, 190, 1),
                (3.9f, 540, 300, 1),
                (4.3f, 700, 470, 1),
                (4.75f, 860, 540, 1),
                (5.25f, 1020, 440, 1),
                (6.2f, 1160, 270, 1),
                (8.5f, 1230, 230, 1)
            ),
        Waiting = new((0, 1250, 200, -1), (4.5f, 800, 170, -1), (8, 470, 300, -1), (11, 380, 390, -1)),
        Downed = new((0, 420, 620, 1), (.8f, 560, 575, 1), (1.6f, 700, 615, 1), (2.4f, 790, 492, 1), (4.2f, 800, 492, 1));

    static void Shower(FilmStage stage, float time)
    {
        const float fallTime = .45f;
        stage.Scenery(Daylight.Rainy);
        stage.Swim(Trout, 210, Waiting, time, opacity: .8f);
        stage.Weeds(160, 5, .8f);
        for (var x = 260; x < StageWidth; x += 350)
            stage.Draw(Fly, new(x, stage.WaveAt(x) + 8), 70, 8 * MathF.Sin(time * 9 + x), new(.65f));
        stage.Weeds(1400, 4);
        // The fly flaps by 14 degrees in the air and by 6 once it has landed at 2.4 seconds, where
        // the first splash starts. It is no longer drawn from 4.2, when the trout breaks the
        // surface.
        if (time < 4.2f)
            stage.Draw(Fly, Downed.At(time), 70, (time < 2.4f ? 14 : 6) * MathF.Sin(time * 22));
        stage.Splash(790, time - 2.4f, 170, 8);
        stage.Swim(Trout, 310, Hunting, time);
        stage.Splash(740, time - 4.2f, 460, 26);
        stage.Splash(1010, time - 5.1f, 520, 32);
        stage.Bubbles(new(1070, 340), time - 5.4f);
        for (var i = 0; i < 70; i++)
        {
            // A drop's age runs from -.45 to .45 and starts over. While it is negative the streak
            // falls from 687, above the stage, to 480, and reaches x at age 0; from then on the
            // same age drives its splash.
            var (x, age) = (Scatter(i, 12) * StageWidth, (time + Scatter(i, 13) * 2 * fallTime) % (2 * fallTime) - fallTime);
            var tip = new Vector2(x + age * 110, WaterLevel + 10 - age * 460);
            if (age < 0)
                stage.Line(tip, tip + new Vector2(-8, 34), 2.5f, Palette.Mist.WithAlpha(.65f));
            stage.Splash(x, age, 130, 3);
        }
    }

    static readonly Route Jigged =
            new((0, 760, 410, 1), (2.4f, 730, 150, 1), (3.2f, 800, 400, 1), (6.3f, 750, 220, 1), (7, 820, 200, 1), (10, 900, 290, 1)),
        Striking =
            new((.5f, -200, 150, 1), (3.5f, 230, 170, 1), (5.8f, 350, 200, 1), (6.3f, 560, 165, 1), (7, 630, 145, 1), (10, 710, 235, 1)),
        Watching = new((1, 1680, 260, -1), (4.5f, 1230, 240, -1), (6.3f, 1130, 230, -1), (8.5f, 1290, 180, -1));

    static void Flutter(FilmStage stage, float time)
    {
        stage.Scenery(Daylight.Noon);
        stage.Weeds(140, 5);
        stage.Weeds(1400, 4, .8f);
        stage.Swim(Perch, 230, Watching, time, opacity: .85f);
        // Ramp also works backwards: rising faster than 20 gives 0, sinking faster than 30 gives
        // 1. The second factor pulls the line tight from 5.9 to 6.3 seconds, when the perch
        // strikes. A taut spoon hangs at 55 degrees, a loose one rocks between -18 and 58.
        var loose = Ramp(20, -30, Jigged.VelocityAt(time).Y) * (1 - Ramp(5.9f, 6.3f, time));
        var (at, degrees) = (
            Jigged.At(time) + new Vector2(34 * loose * MathF.Sin(time * 5), 0),
            55 - loose * (35 + 38 * MathF.Cos(time * 5))
        );
        var roll = MathF.Sin(time * 7.5f);
        stage.Line(at + Turned(new(91, 0), degrees), Angler(stage, 1040), 2, Palette.Cream.WithAlpha(.9f - .45f * loose));
        // Squeezing the height from 1 down to .4 makes the loose spoon seem to roll. The flash
        // below comes near a roll of 1, when its full face shows.
        stage.Draw(Spoon, at, 220, degrees, new(1, 1 - .3f * loose * (1 - roll)));
        var flash = loose * Ramp(.5f, 1, roll);
        stage.Glow(at, 62, Palette.Cream.WithAlpha(.6f * flash));
        for (var ray = 0; ray < 4; ray++)
        {
            var reach = Turned(new((ray % 2 == 0 ? 84 : 44) * flash, 0), ray * 45 + 10);
            stage.Line(at - reach, at + reach, 3.5f, Palette.Cream.WithAlpha(flash));
        }
        stage.Swim(Perch, 320, Striking, time);
        stage.Bubbles(new(720, 220), time - 6.3f);
    }

    static readonly Route Following = new((-1, 200, 340, 1), (3, 640, 350, 1), (7.5f, 1230, 340, 1)),
        Stalking = new((1.5f, -280, 190, 1), (5, 300, 200, 1), (9, 700, 240, 1));

    static void Breeze(FilmStage stage, float time)
    {
        stage.Scenery(Daylight.Noon, wind: 1);
        for (var i = 0; i < 9; i++)
        {
            // Gusts are at most 180 long and start over at -200, so they enter from outside the
            // stage.
            var gust = new Vector2((Scatter(i, 14) * 1900 + time * 620) % 1900 - 200, 510 + Scatter(i, 15) * 130);
            stage.Line(gust, gust + new Vector2(90 + 90 * Scatter(i, 16), 0), 4, Palette.Cream.WithAlpha(.7f));
        }
        stage.Weeds(1330, 9, 1.05f, 8);
        for (var i = 0; i < 3; i++)
            stage.Draw(Reeds, new(1340 + i * 70, 360 + i % 2 * 20), 460, -4 - 2 * MathF.Sin(time * 2.4f + i), new(.6f, 1.2f));
        for (var i = 0; i < 80; i++)
        {
            // The specks start out spread over 0 to 1200 and gather between 1180 and 1420. As the
            // ramp begins at -2, they are already moving when the film opens.
            var x = Maths.Lerp(Scatter(i, 17) * 1200, 1180 + 240 * Scatter(i, 18), Ramp(-2, 7, time));
            stage.Dot(
                new(x + 9 * MathF.Sin(time * 2 + i), 450 - 110 * Scatter(i, 19) + 6 * MathF.Cos(time * 3 + i)),
                3 + 2 * Scatter(i, 20),
                Face.Green.Colours.Top.WithAlpha(.9f)
            );
        }
        // The shoal heads right, so the negative spread puts the other fish behind the first one.
        SwimAsShoal(stage, Following, time, -.9f);
        stage.Swim(Pike, 440, Stalking, time);
    }
}
