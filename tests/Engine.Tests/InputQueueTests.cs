using System.Numerics;
using Vantor.Engine;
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
                    queue.FeedFrame(now: 2);
                    var button =
                        Pointer.WentDown ? "down"
                        : Pointer.WentUp ? "up"
                        : Pointer.IsHeld ? "held"
                        : "over";
                    var keys = Enum.GetValues<Key>().Where(Keys.IsHeld).Select(key => $" {key}");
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
        Assert.Equal(["over 0 A", "over 0 a", "over 0 A", "over 0 A a", "down 0 A", "held 0"], Frames(6));
    }

    /// <summary>Plays what the hand does at these times, in order, with six frames a second.</summary>
    void PlaySlowly(params IEnumerable<(double At, Action<double> Does)> hand)
    {
        const double frame = 1 / 6.0;
        var waiting = new Queue<(double At, Action<double> Does)>(hand);
        for (var now = frame; waiting.Count > 0; now += frame)
        {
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
        PlaySlowly(changes.Select((at, i) => (at, (Action<double>)(now => TurnStroke(isDown: i % 2 == 0, now)))));
        Assert.Equal(changes.Length, seen.Count);
        Assert.All(changes.Zip(seen), static pair => Assert.Equal(pair.First, pair.Second, .04));

        void TurnStroke(bool isDown, double now)
        {
            queue.Move(isDown ? Vector2.Zero : Vector2.One, now);
            queue.SetButton(isDown, now);
        }
    }

    /// <summary>The hand goes for something that comes up, or lies where something is uncovered.</summary>
    [Theory]
    // Before the picture that shows it, just after, and when the hand has had time to see it.
    [InlineData(false, .1, 0)]
    [InlineData(false, .55, 0)]
    [InlineData(false, .62, 1)]
    [InlineData(true, .1, 0)]
    [InlineData(true, .55, 0)]
    [InlineData(true, .62, 1)]
    public void What_comes_up_on_a_slow_machine_takes_no_press_before_it_could_be_seen(bool isUncovered, double clickedAt, int reached)
    {
        var presses = 0;
        var next = new Button("Next", pressed: () => presses++) { Size = new(400, 200), Shown = isUncovered };
        var cover = new Button("Cover") { Size = new(1900, 400), Shown = isUncovered };
        Scenes.Persistent.Add(new Canvas { Children = { next, cover } });
        var watch = new Watch(() =>
        {
            if (Keys.IsHeld(Key.Enter))
                (next.Shown, cover.Shown) = (true, false);
        });
        Scenes.Persistent.Add(new SceneObject("Watch", watch));
        queue.Move(new(isUncovered ? .5f : .1f), 0);
        PlaySlowly(
            (.01, at => queue.SetKey(Key.Enter, true, at)),
            (clickedAt, at => queue.Move(new(.5f), at)),
            (clickedAt, at => queue.SetButton(true, at)),
            (clickedAt + .05, at => queue.SetButton(false, at)),
            (1, static _ => { })
        );
        Assert.Equal(reached, presses);
    }
}
