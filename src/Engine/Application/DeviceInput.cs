/*
 * Polls the keyboard and mouse through Raylib and hands their state to `Keys` and `Pointer`, once
 * per call of `Read`. The key table is built once from `MapKeys`, and the buffers are reused
 * between calls.
 */
using System.Numerics;
using System.Text;
using Raylib_cs;

namespace Vantor.Engine;

/// Reads the real mouse and keyboard.
sealed class DeviceInput : IInputSource
{
    static readonly (Key Key, KeyboardKey Code)[] Codes = [.. MapKeys()];
    /// <summary>
    /// Each pair adds at most one entry per read, so this length suffices even when both Shift keys
    /// are down and `Key.Shift` appears twice.
    /// </summary>
    readonly Key[] held = new Key[Codes.Length];
    readonly StringBuilder typed = new();

    public void Read()
    {
        var count = 0;
        foreach (var (key, code) in Codes)
            if (Raylib.IsKeyDown(code))
                held[count++] = key;
        typed.Clear();
        // Raylib queues the typed characters and gives 0 when none is left.
        for (var c = Raylib.GetCharPressed(); c != 0; c = Raylib.GetCharPressed())
            typed.Append(char.ConvertFromUtf32(c));
        Keys.Feed(held.AsSpan(0, count), typed.Length == 0 ? "" : typed.ToString());

        var mouse = Raylib.GetMousePosition();
        // At least 1, so that a window of size zero causes no division by zero. In 1280 × 720, a
        // mouse at (320, 180) becomes (0.25, 0.75), as y is turned to count upwards.
        var size = new Vector2(MathF.Max(1, Raylib.GetScreenWidth()), MathF.Max(1, Raylib.GetScreenHeight()));
        Pointer.Feed(
            new Vector2(mouse.X / size.X, 1 - mouse.Y / size.Y),
            Raylib.IsMouseButtonDown(MouseButton.Left),
            Raylib.GetMouseWheelMove()
        );
    }

    static IEnumerable<(Key, KeyboardKey)> MapKeys()
    {
        foreach (var key in Enum.GetValues<Key>())
        {
            var name = key.ToString();
            // The last character gives the offset: "Digit7" becomes `Zero` + 7.
            if (name.StartsWith("Digit"))
                yield return (key, KeyboardKey.Zero + (name[^1] - '0'));
            else if (Enum.TryParse<KeyboardKey>(name, out var code) && key != Key.None)
                yield return (key, code);
        }
        yield return (Key.Shift, KeyboardKey.LeftShift);
        yield return (Key.Shift, KeyboardKey.RightShift);
        yield return (Key.Control, KeyboardKey.LeftControl);
        yield return (Key.Control, KeyboardKey.RightControl);
        yield return (Key.Alt, KeyboardKey.LeftAlt);
        yield return (Key.Alt, KeyboardKey.RightAlt);
        yield return (Key.Command, KeyboardKey.LeftSuper);
        yield return (Key.Command, KeyboardKey.RightSuper);
        yield return (Key.Backquote, KeyboardKey.Grave);
        yield return (Key.Plus, KeyboardKey.Equal);
    }
}
