/*
 * Keeps two snapshots of the keyboard, this frame's and the previous one's, and finds presses and
 * releases by comparing them. `InputQueue.FeedFrame` calls `Feed`; while `World.IsInputWithheld`
 * is set, the queries answer as if nothing happened.
 */
namespace Vantor.Engine;

/// <summary>
/// Values index the arrays in `Keys`, so they must run from 0 without gaps; `DeviceInput.MapKeys`
/// looks up the names in SDL.
/// </summary>
public enum Key
{
    None,
    Escape,
    Enter,
    Tab,
    Space,
    Backspace,
    Delete,
    Left,
    Right,
    Up,
    Down,
    Home,
    End,
    PageUp,
    PageDown,
    Shift,
    Control,
    Alt,
    Command,
    F1,
    F2,
    F3,
    F4,
    F5,
    F6,
    F7,
    F8,
    F9,
    F10,
    F11,
    F12,
    A,
    B,
    C,
    D,
    E,
    F,
    G,
    H,
    I,
    J,
    K,
    L,
    M,
    N,
    O,
    P,
    Q,
    R,
    S,
    T,
    U,
    V,
    W,
    X,
    Y,
    Z,
    Digit0,
    Digit1,
    Digit2,
    Digit3,
    Digit4,
    Digit5,
    Digit6,
    Digit7,
    Digit8,
    Digit9,
    Backquote,
    Minus,
    Plus,
}

/// <summary>The keyboard this frame.</summary>
public static class Keys
{
    static readonly bool[] Held = new bool[Enum.GetValues<Key>().Length];
    static readonly bool[] Before = new bool[Held.Length];

    /// <summary>Characters typed this frame.</summary>
    public static string Typed
    {
        get => World.IsInputWithheld ? "" : field;
        private set;
    } = "";

    public static bool IsHeld(Key key) => !World.IsInputWithheld && Held[(int)key];

    public static bool WentDown(Key key) => IsHeld(key) && !Before[(int)key];

    /// <summary>
    /// Reads `Held` directly, because `!IsHeld(key)` is also true while input is withheld.
    /// </summary>
    public static bool WentUp(Key key) => !World.IsInputWithheld && !Held[(int)key] && Before[(int)key];

    public static void Feed(ReadOnlySpan<Key> held, string typed = "")
    {
        // Must come before the clearing, or no release would be seen.
        Held.CopyTo(Before, 0);
        Array.Clear(Held);
        // Duplicates are harmless: with both Shifts down, releasing one leaves Shift held.
        foreach (var key in held)
            Held[(int)key] = true;
        Typed = typed;
    }

    internal static void Reset()
    {
        // Clearing both keeps held keys from counting as released.
        Array.Clear(Held);
        Array.Clear(Before);
        Typed = "";
    }
}
