using static SDL.SDL3;

namespace Vantor.Engine;

/// <summary>The system's clipboard; without a window and in a stepped run, a string in memory.</summary>
public static class Clipboard
{
    static string kept = "";

    static bool IsShared => Window.IsOpen && !Clock.IsStepped;

    public static string Text
    {
        get => IsShared ? SDL_GetClipboardText() ?? "" : kept;
        set
        {
            kept = value;
            if (IsShared)
                SDL_SetClipboardText(value);
        }
    }
}
