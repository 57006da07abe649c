using System.Numerics;
using Vantor.Engine;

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
}
