/*
 * Builds a grid of six panels, each a small stage with a button that plays actions on the things
 * in it. The methods that make the panels create their widgets, capture them in a play callback
 * and pass both to Example. Example gives that one callback to the button and to an Opening
 * component, so it runs once at the start and again on each press. Actions are composed with
 * operators: + puts them in sequence, & runs them together and * repeats them.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Ui;

namespace Halvik;

/// <summary>What actions can do, each as a small example that plays again when it is pressed.</summary>
public static class MotionRoom
{
    /// <summary>
    /// Width and height of each stage; the positions and distances in the examples are chosen for
    /// it.
    /// </summary>
    static readonly Vector2 Stage = new(520, 300);

    public static void Build(Scene scene) =>
        scene.Add(
            new Canvas("Motion")
            {
                Children =
                {
                    new Backdrop(),
                    new TopBar("Motion"),
                    new Grid(3, 30) { At = Place.Top(138), Children = { Easing(), Fades(), Counts(), Leap(), Skipping(), Repeats() } },
                },
            }
        );

    /// <summary>A stage with things on it and a button that plays them, pressed once at the beginning.</summary>
    static Panel Example(string name, string button, Widget[] things, Action play)
    {
        // The mask cuts off whatever leaves the stage, and Opening plays the example when the
        // stage starts.
        var stage = new Inset
        {
            Name = name,
            Size = Stage,
            Components = { new Mask(), new Opening(play) },
        };
        stage.Children.Add(things);
        return new Panel(16)
        {
            Children =
            {
                new Row
                {
                    Spread = true,
                    Width = Stage.X,
                    Children =
                    {
                        new Heading(name, 44),
                        new Button(button, Face.Blue, pressed: play) { LabelSize = 30 },
                    },
                },
                stage,
            },
        };
    }

    /// <summary>
    /// Turns a callback into a component, so that it runs when its object starts and not while the
    /// widgets are still being built.
    /// </summary>
    sealed class Opening(Action play) : Component
    {
        protected override void OnStart() => play();
    }

    /// <summary>Compares the easings: all fish swim the same way in the same time.</summary>
    static Panel Easing()
    {
        (string Name, Func<DurationAction, DurationAction> Ease)[] ways =
        [
            ("Even", move => move),
            ("Slow start", move => move.EaseIn()),
            ("Slow end", move => move.EaseOut()),
            ("Both", move => move.EaseInEaseOut()),
            ("Cubic", move => move.EasePolynomial(3)),
        ];
        // Lanes are 58 apart, so the fifth fish starts 240 from the top and its 46 still fit into
        // the stage's 300.
        var fish = ways.Select((way, lane) => new Picture(Icons.Fish, 46) { Mirrored = true, At = Place.TopLeft(150, 8 + lane * 58) })
            .ToArray();
        var names = ways.Select((way, lane) => new Note(way.Name, 28) { At = Place.TopLeft(16, 14 + lane * 58) });
        return Example(
            "Moves",
            "Swim",
            [.. fish, .. names],
            () =>
            {
                for (var lane = 0; lane < ways.Length; lane++)
                {
                    // A press may come in mid-swim, so the old swim is dropped before the new one
                    // is added.
                    fish[lane].GetActionRunner().RemoveAllActions();
                    // Only X goes back to the start; Y keeps the fish in its lane. The move is
                    // relative, so without this step each press would carry the fish another 290
                    // to the right.
                    var start = fish[lane].Box.Position with { X = 150 };
                    fish[lane]
                        .AddAction(
                            Tween.Position(fish[lane].Box, 0, [start]) + ways[lane].Ease(fish[lane].Box.MoveBy(1.6f, new Vector2(290, 0)))
                        );
                }
            }
        );
    }

    static Panel Fades()
    {
        var card = new Card(8)
        {
            At = Place.Center(-110),
            Size = new(210, 220),
            IsFlat = true,
            Children = { new Picture(Icons.Gift, 96), new Text("For you", 36) },
        };
        var lamp = new Picture(Icons.Sun, 150) { At = Place.Center(130), Colour = Palette.Gold };
        return Example(
            "Fades",
            "Blink",
            [card, lamp],
            () =>
            {
                // The lamp runs the card's motion, since a hidden object runs no actions of its own.
                var blink = card.Object.FadeOut(.4f) + .3f + card.Object.FadeIn(.4f);
                // Both halves take 1.1 seconds: .4 + .3 + .4 for the card, and .55 + .55 for the
                // lamp to turn red and gold again.
                lamp.AddAction(blink & (lamp.Object.FadeColorTo(.55f, Palette.Red) + lamp.Object.FadeColorTo(.55f, Palette.Gold)));
            }
        );
    }

    static Panel Counts()
    {
        var silver = new Text("0", 92) { Colour = Palette.Amount, At = Place.Top(30) };
        var left = new Text("", 40) { At = Place.Center(0, -4) };
        // Starts with nothing filled, so only the faint copy shows until the tween fills this one
        // from the left.
        var trophy = new Picture(Icons.FishTrophy, 92)
        {
            At = Place.Bottom(12),
            Colour = Palette.Gold,
            FillFrom = FillFrom.Left,
            Fill = 0,
        };
        // Has the same place and size as the trophy and comes before it in the list of things, so
        // the filling picture covers it.
        var shadow = new Picture(Icons.FishTrophy, 92) { At = Place.Bottom(12), Colour = Palette.Gold.WithAlpha(.2f) };
        return Example(
            "Counts",
            "Count",
            [silver, left, shadow, trophy],
            () =>
            {
                // EaseOut applies to the silver alone; the casts count down evenly beside it and
                // end at the same moment. Both counts name their first value, so a replay does not
                // go on from the last one.
                silver.AddAction(silver.Count(1.5f, 0, 12500, style: "N0").EaseOut() & left.Count(1.5f, 10, 0, "{0} casts left"));
                trophy.AddAction(Tween.Fill(trophy, 1.5f, [0, 1]));
            }
        );
    }

    /// <summary>A fish that leaps along a curve, turning over, with a callback when it is back in the water.</summary>
    static Panel Leap()
    {
        // This is also the first point of the curve below, so the fish does not jump when the leap
        // begins.
        var fish = new Picture(Icons.FishLarge, 90) { At = Place.BottomLeft(30, 8), Mirrored = true };
        var told = new Text("", 54) { At = Place.Top(16), Colour = Palette.Amount };
        return Example(
            "Curves",
            "Leap",
            [fish, told],
            () =>
            {
                // Stops a leap still under way, whose callback would otherwise write its text
                // after it has been cleared here.
                fish.GetActionRunner().RemoveAllActions();
                told.Value = "";
                var leap =
                    Tween.Position(fish.Box, 1.1f, [new(30, 8), new(200, 470), new(370, 8)])
                    & Tween.Rotation(fish.Transform, 1.1f, [Maths.Euler(0, 0, 55), Maths.Euler(0, 0, -55)], useLocal: true);
                // A number in the sequence is a pause and a lambda is a call: .2 seconds of
                // waiting, 1.1 of leaping, the text, then a short swelling that ends at scale 1
                // again.
                fish.AddAction(
                    .2f + leap + (() => told.Value = "Splash!") + fish.Transform.ScaleTo(.08f, 1.2f) + fish.Transform.ScaleTo(.2f, 1)
                );
            }
        );
    }

    /// <summary>A press on the stage ends the step that is playing. After the last break point nothing can be skipped any more.</summary>
    static Panel Skipping()
    {
        // The last star begins at 22 + 4 * 98 = 414 and ends at 498, inside the stage's width of
        // 520.
        var stars = Enumerable
            .Range(0, 5)
            .Select(place => new Picture(Icons.Star, 84) { At = Place.Left(22 + place * 98, 50), Colour = Palette.Gold })
            .ToArray();
        var told = new Text("", 36) { At = Place.Bottom(30) };
        var tap = new Tap { At = Place.Fill() };
        // The whole award runs on this one runner and not on the stars' own, so a single tap can
        // finish whichever star is playing.
        var runner = new ActionRunner();
        tap.Components.Add(runner);
        tap.Pressed = runner.FinishToNextBreakPoint;
        return Example(
            "Tap to skip",
            "Award",
            [tap, .. stars, told],
            () =>
            {
                runner.RemoveAllActions();
                // Has to be set anew for each replay, because the end of the last run turned it
                // off.
                runner.Finishable = true;
                told.Value = "Tap for the next star";
                foreach (var star in stars)
                {
                    // Hides the star at once; its tween waits for those before it, and until then
                    // a star from the last run would still show.
                    star.Opacity = 0;
                    runner.AddAction(Tween.Opacity(star, .9f, [0, 1]) & Tween.Scale(star.Transform, .9f, [2.4f, .2f, 1]));
                    // One break point after each star makes a tap finish that star and no more.
                    runner.AddBreakPoint();
                }
                // Runs after the fifth star, so the closing pulse of the text can't be cut short
                // by a tap.
                runner.AddAction(() => (runner.Finishable, told.Value) = (false, "Five of five!"));
                runner.AddAction(Tween.Scale(told.Transform, .5f, [1, 1.9f, 1]));
            }
        );
    }

    /// <summary>
    /// An invisible surface that takes presses: it paints nothing, ignores press and release, and
    /// passes a finished click to Pressed, if that is set.
    /// </summary>
    sealed class Tap : Graphic, IPressable
    {
        public Action? Pressed { get; set; }

        public Tap() => TakesPointer = true;

        void IPressable.PressChanged(bool held, PointerAction pointer) { }

        void IPressable.Clicked(PointerAction pointer) => Pressed?.Invoke();

        protected override void Paint(Vantor.Engine.Interface.Painting.Painter painter, Area area) { }
    }

    static Panel Repeats()
    {
        var heart = new Picture(Icons.Heart, 120) { At = Place.Center(-130), Colour = Palette.Red };
        var bell = new Picture(Icons.Bell, 120) { At = Place.Center(130), Colour = Palette.Gold };
        var beat = Tween.Scale(heart.Transform, .18f, [1, 1.25f]) + Tween.Scale(heart.Transform, .5f, [1.25f, 1]);
        // The heart has its own Opening, apart from the button's callback, so ringing the bell
        // leaves the beat alone.
        heart.Components.Add(new Opening(() => heart.AddAction(beat * -1)));
        return Example(
            "Repeats",
            "Ring three times",
            [heart, bell],
            () =>
            {
                bell.GetActionRunner().RemoveAllActions();
                // The turns are relative, so a ring cut short would leave the bell askew for the
                // next one.
                bell.Tilt = 0;
                // Each round adds up to 16 - 32 + 16 = 0 degrees and so ends upright; three rounds
                // take 9 * .13 = 1.17 seconds.
                bell.AddAction((Turn(16) + Turn(-32) + Turn(16)) * 3);
            }
        );

        TweenAction Turn(float degrees) => bell.Transform.RotateBy(.13f, Maths.Euler(0, 0, degrees), useLocal: true);
    }
}
