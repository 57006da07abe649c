using Raylib_cs;

namespace Vantor.Engine;

/// What the player copied last, in any program.
public static class Clipboard
{
    static string own = "";

    public static string Text
    {
        get => Window.IsOpen ? Raylib.GetClipboardText_() ?? "" : own;
        set
        {
            own = value;
            if (Window.IsOpen)
                Raylib.SetClipboardText(value);
        }
    }
}
