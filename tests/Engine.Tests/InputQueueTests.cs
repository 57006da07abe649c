/*
 * Puts moves, buttons, keys and texts with their times into an input queue and checks how they
 * come out as frames. Some tests feed one frame after another and compare what the devices show.
 * Others go through GameLoop.CatchUp, which turns one long frame into what World.Step or
 * World.Update then plays, so that input counts at the time it was made. Watch components look at
 * the devices during those updates, and PlaySlowly supplies the slow clock.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;
using Vantor.Engine.Interface;

namespace Halvik.Tests;

public class InputQueueTests : CleanTest
{
    readonly InputQueue queue = new();

    /// <summary>What the game sees in each of the next frames.</summary>
    string[] Frames(int count) =>
        [
            .. Enumerable
                .Range(0, count)
                .Select(_ =>
                {
                    // The time lies after the events, which the tests stamp with 1, so they are
                    // all due. Feeding happens while the sequence is enumerated, once for each
                    // element.
                    queue.FeedFrame(now: 2);
                    var button =
                        Pointer.WentDown ? "down"
                        : Pointer.WentUp ? "up"
                        : Pointer.IsHeld ? "held"
                        : "over";
                    var keys = Enum.GetValues<Key>().Where(Keys.IsHeld).Select(key => $" {key}");
                    // TrimEnd drops the space that is left over when nothing was typed.
                    return $"{button} {Pointer.Position.X}{string.Concat(keys)} {Keys.Typed}".TrimEnd();
                }),
        ];

    [Fact]
    public void Clicks_and_drags_within_one_frame_all_arrive_where_they_happened()
    {
        foreach (var (from, to) in new[] { (1, 1), (2, 3) })
        {
            queue.Move(new Vector2(from), 1);
            queue.SetButton(true, 1);
            queue.Move(new Vector2(to), 1);
            queue.SetButton(false, 1);
        }
        queue.Move(new Vector2(4), 1);
        // A move joins the press that follows it, as in "down 2", but not the release before it,
        // or "up 1" would be seen at 2. Moving to 3 with the button down takes a frame of its own,
        // so the drag is seen before it ends.
        Assert.Equal(["down 1", "up 1", "down 2", "held 3", "up 3", "over 4"], Frames(6));
    }

    [Fact]
    public void Keys_texts_and_clicks_keep_their_order()
    {
        queue.SetKey(Key.A, true, 1);
        queue.Type("a", 1);
        queue.SetKey(Key.A, false, 1);
        queue.SetKey(Key.A, true, 1);
        queue.Type("a", 1);
        queue.SetButton(true, 1);
        queue.SetKey(Key.A, false, 1);
        // A text waits for the frame after its key went down, and the release may share the frame
        // with the text, as in the second one. The second press of A needs a new frame, since
        // otherwise the release between would be lost.
        Assert.Equal(["over 0 A", "over 0 a", "over 0 A", "over 0 A a", "down 0 A", "held 0"], Frames(6));
    }

    /// <summary>Plays what the hand does at these times, in order, with so few frames a second.</summary>
    void PlaySlowly(int frameRate, params IEnumerable<(double At, Action<double> Does)> hand)
    {
        var frame = 1.0 / frameRate;
        var waiting = new Queue<(double At, Action<double> Does)>(hand);
        // Runs until the last action has been handed over, and that frame is still played. The
        // actions must be sorted by time, because a later one at the front holds up those behind
        // it.
        for (var now = frame; waiting.Count > 0; now += frame)
        {
            // Each action gets its own time and not that of the frame. At 6 frames a second those
            // at .2 and .3 both go in with the frame that ends at .333.
            for (; waiting.TryPeek(out var next) && next.At <= now; waiting.Dequeue())
                next.Does(next.At);
            World.Step(GameLoop.CatchUp(queue, now, (float)frame));
        }
    }

    sealed class Watch(Action update) : Component
    {
        protected override void OnUpdate() => update();
    }

    [Fact]
    public void On_a_slow_machine_strokes_count_when_they_were_made()
    {
        List<float> seen = [];
        var watch = new Watch(() =>
        {
            if (Pointer.WentDown || Pointer.WentUp)
                seen.Add(Clock.Time);
        });
        Scenes.Persistent.Add(new SceneObject("Watch", watch));
        var changes = Enumerable.Range(1, 40).Select(static i => i * .1).ToArray();
        // Even indexes press and odd ones let go, so the button changes every tenth of a second,
        // faster than the frames come.
        PlaySlowly(6, changes.Select((at, i) => (at, (Action<double>)(now => TurnStroke(isDown: i % 2 == 0, now)))));
        Assert.Equal(changes.Length, seen.Count);
        // The tolerance of .04 seconds is far below the frame's .167, so strokes stamped with the
        // end of their frame would fail.
        Assert.All(changes.Zip(seen), static pair => Assert.Equal(pair.First, pair.Second, .04));

        void TurnStroke(bool isDown, double now)
        {
            queue.Move(isDown ? Vector2.Zero : Vector2.One, now);
            queue.SetButton(isDown, now);
        }
    }

    [Fact]
    public void What_was_clicked_in_a_hang_takes_no_longer_than_a_frame_and_hides_no_cut()
    {
        var camera = new Camera();
        var watch = new Watch(() =>
        {
            // The presses are made at .1 and .3 seconds, so the cut belongs to the first, and the
            // steps played after it must not wipe it out.
            if (Pointer.WentDown && Pointer.Time < .2f)
                camera.Cut();
        });
        Scenes.Persistent.Add(new SceneObject("Watch", watch));
        for (var i = 1; i <= 4; i++)
            queue.SetButton(i % 2 == 1, i * .1);
        // Update and EndFrame are called apart here, so that the cut is read while the frame is
        // still open.
        World.Update(GameLoop.CatchUp(queue, now: 5, seconds: 5));
        Assert.True(camera.HasCut);
        // Five seconds have passed, but the game's clock may go on by no more than its longest
        // frame, however many clicks had to be played.
        Assert.Equal(Clock.LongestFrame, Clock.Time, .001);
        World.EndFrame();
    }

    /// <summary>The hand goes for something final that comes up, or lies where something else is uncovered.</summary>
    [Theory]
    // Before the picture that shows it, just after, and when the hand has had time to see it.
    [InlineData(6, false, 0, .1)]
    [InlineData(6, false, 0, .55)]
    [InlineData(6, false, 1, .62)]
    [InlineData(6, true, 0, .1)]
    [InlineData(6, true, 0, .55)]
    [InlineData(6, true, 1, .62)]
    // Twice in one frame.
    [InlineData(2, false, 0, .1, .45)]
    [InlineData(2, false, 0, .55, .95)]
    [InlineData(2, false, 1, 1.3)]
    [InlineData(2, true, 0, .1, .45)]
    [InlineData(2, true, 0, .55, .95)]
    [InlineData(2, true, 1, 1.3)]
    public void What_comes_up_on_a_slow_machine_takes_no_press_before_it_could_be_seen(
        int frameRate,
        bool isUncovered,
        int reached,
        params double[] clicks
    )
    {
        var presses = 0;
        // There are two ways to appear. Uncovered, the button is there from the start beneath the
        // cover and is not final; otherwise it is hidden at first and final.
        var next = new Button("Buy", pressed: () => presses++)
        {
            Size = new(400, 200),
            Shown = isUncovered,
            IsFinal = !isUncovered,
        };
        var cover = new Button("Cover") { Size = new(1900, 400), Shown = isUncovered };
        Scenes.Persistent.Add(new Canvas { Children = { next, cover } });
        var watch = new Watch(() =>
        {
            // The key is not let go again, so this runs in each later update too and then changes
            // nothing.
            if (Keys.IsHeld(Key.Enter))
                (next.Shown, cover.Shown) = (true, false);
        });
        Scenes.Persistent.Add(new SceneObject("Watch", watch));
        // An uncovered button has the hand lying on it from the start. Otherwise the hand waits at
        // a tenth of the screen, outside the button, which spans 760 to 1160 of 1920 units.
        queue.Move(new(isUncovered ? .5f : .1f), 0);
        World.Step();
        // Enter brings the button up, and each click is a move, a press and a release .05 seconds
        // later. The empty action at 2 seconds keeps frames coming after the last click.
        PlaySlowly(
            frameRate,
            [
                (.01, at => queue.SetKey(Key.Enter, true, at)),
                .. clicks.SelectMany(click =>
                    ((double, Action<double>)[])
                        [
                            (click, at => queue.Move(new(.5f), at)),
                            (click, at => queue.SetButton(true, at)),
                            (click + .05, at => queue.SetButton(false, at)),
                        ]
                ),
                (2, static _ => { }),
            ]
        );
        // At 6 frames a second clicks at .55 and .62 are both handed over with the frame that ends
        // at .667, yet only the later one counts: the time of the click decides, not the frame
        // that carries it.
        Assert.Equal(reached, presses);
    }
}
