using Vantor.Engine;

namespace Halvik.Tests;

/// <summary>Plays steps of a script without a window.</summary>
static class Hand
{
    public static void Play(params string[] steps)
    {
        var hand = new Script("hand", steps);
        while (!hand.IsOver)
        {
            hand.Read();
            World.Step();
        }
        Assert.True(hand.Finish() == 0, string.Join(" · ", steps));
    }

    public static void PressEscape()
    {
        Keys.Feed([Key.Escape]);
        World.Step();
        Keys.Feed([]);
        World.Step();
        // Cleared, or the release would be seen again in every later frame.
        Keys.Feed([]);
    }
}
