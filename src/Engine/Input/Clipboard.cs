using Raylib_cs;

namespace Vantor.Engine;

/// The system's clipboard; without a window, a string in memory.
public static class Clipboard
{
    static string kept = "";

    public static string Text
    {
        get => Window.IsOpen ? Raylib.GetClipboardText_() : kept;
        set
        {
            kept = value;
            if (Window.IsOpen)
                Raylib.SetClipboardText(value);
        }
    }
}
