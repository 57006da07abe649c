using System.Numerics;

namespace Vantor.Engine;

/// The mouse's main button, or a finger. Positions are 0..1 of the window from its bottom left.
public static class Pointer
{
    public static Vector2 Position { get; private set; }
    public static Vector2 Moved { get; private set; }
    public static bool IsHeld
    {
        get => field && !World.IsInputWithheld;
        private set;
    }
    public static bool WentDown
    {
        get => field && !World.IsInputWithheld;
        private set;
    }
    public static bool WentUp
    {
        get => field && !World.IsInputWithheld;
        private set;
    }

    /// Wheel notches this frame, up is positive.
    public static float Wheel
    {
        get => World.IsInputWithheld ? 0 : field;
        private set;
    }

    public static Vector2 PixelPosition => new(Position.X * Window.Width, Position.Y * Window.Height);

    public static void Feed(Vector2 position, bool held, float wheel = 0)
    {
        World.IsInputWithheld = false;
        Moved = position - Position;
        Position = position;
        WentDown = held && !IsHeld;
        WentUp = !held && IsHeld;
        IsHeld = held;
        Wheel = wheel;
    }

    internal static void Reset() => (Position, Moved, IsHeld, WentDown, WentUp, Wheel) = (default, default, false, false, false, 0);
}
