using System.Numerics;
using System.Runtime.InteropServices;

namespace Vantor.Engine;

/// <summary>A point of the pointer's trail: where it was until this time.</summary>
public readonly record struct PointerSample(Vector2 Position, double Time);

/// <summary>The mouse's main button, or a finger. Positions are 0..1 of the window from its bottom left.</summary>
public static class Pointer
{
    static readonly List<PointerSample> Samples = [];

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

    /// <summary>Wheel notches this frame, up is positive.</summary>
    public static float Wheel
    {
        get => World.IsInputWithheld ? 0 : field;
        private set;
    }

    public static Vector2 PixelPosition => new(Position.X * Window.Width, Position.Y * Window.Height);

    /// <summary>
    /// When the pointer was as this frame shows it, in seconds on the device's clock. Null for a scripted hand, which moves
    /// with the frames.
    /// </summary>
    public static double? Time { get; private set; }

    /// <summary>Since when the player sees the last picture, on the same clock.</summary>
    public static double? PictureTime { get; private set; }

    /// <summary>
    /// The way that it took since the frame before, oldest first: strokes measured along it do not depend on the frame rate.
    /// </summary>
    public static ReadOnlySpan<PointerSample> Trail => CollectionsMarshal.AsSpan(Samples);

    public static void Feed(
        Vector2 position,
        bool held,
        float wheel = 0,
        double? time = null,
        double? pictureTime = null,
        ReadOnlySpan<PointerSample> trail = default
    )
    {
        (Time, PictureTime) = (time, pictureTime);
        Samples.Clear();
        Samples.AddRange(trail);
        World.IsInputWithheld = false;
        Moved = position - Position;
        Position = position;
        WentDown = held && !IsHeld;
        WentUp = !held && IsHeld;
        IsHeld = held;
        Wheel = wheel;
    }

    internal static void Reset()
    {
        Position = default;
        Moved = default;
        IsHeld = false;
        WentDown = false;
        WentUp = false;
        Wheel = 0;
        Time = null;
        PictureTime = null;
        Samples.Clear();
    }
}
