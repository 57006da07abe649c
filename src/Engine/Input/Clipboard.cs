using static SDL.SDL3;

namespace Vantor.Engine;

/// The system's clipboard; without a window, a string in memory.
public static class Clipboard
{
    static string kept = "";

    public static string Text
    {
        get => Window.IsOpen ? SDL_GetClipboardText() ?? "" : kept;
        set
        {
            kept = value;
            if (Window.IsOpen)
                SDL_SetClipboardText(value);
        }
    }
}
