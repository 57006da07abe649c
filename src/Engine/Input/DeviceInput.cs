using System.Numerics;
using SDL;
using static SDL.SDL3;

namespace Vantor.Engine;

/// <summary>Takes the system's events: those of mouse and keyboard go into a queue, those of the window are done at once.</summary>
sealed unsafe class DeviceInput
{
    /// <summary>Long enough for somebody who reads, or only watches the lure, and hardly longer than the way to another computer.</summary>
    const double SecondsUntilLeft = 120;

    static double lastUsed = Clock.RealTime;

    readonly Dictionary<SDL_Keycode, Key> keysByCode = MapKeys();

    /// <summary>What mouse and keyboard have done, and the time on their clock.</summary>
    public InputQueue Queue { get; } = new();
    public static double Now => Seconds(SDL_GetTicksNS());

    public DeviceInput() => X11EventTimes.Use();

    /// <summary>Waits until the system has an event for the next frame, but no longer than so many seconds.</summary>
    public static void WaitForEvent(double longest) => SDL_WaitEventTimeout(null, (int)(longest * 1000));

    /// <summary>Takes the events of a frame. While a script plays, `handCounts` is false, and mouse and keys are ignored.</summary>
    public void TakeEvents(bool handCounts)
    {
        SDL_Event next;
        while (SDL_PollEvent(&next))
            if (next.Type is SDL_EventType.SDL_EVENT_QUIT or SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED)
                App.Quit();
            else if (handCounts)
                Take(next);
    }

    void Take(SDL_Event taken)
    {
        var time = Seconds(taken.common.timestamp);
        if (taken.Type is >= SDL_EventType.SDL_EVENT_KEY_DOWN and <= SDL_EventType.SDL_EVENT_MOUSE_WHEEL)
            lastUsed = Clock.RealTime;
        switch (taken.Type)
        {
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                Queue.Move(InWindow(taken.motion.x, taken.motion.y), time);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN
            or SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP when taken.button.Button == SDLButton.SDL_BUTTON_LEFT:
                Queue.Move(InWindow(taken.button.x, taken.button.y), time);
                Queue.SetButton(taken.button.down, time);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                Queue.TurnWheel(taken.wheel.y, time);
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN or SDL_EventType.SDL_EVENT_KEY_UP when !taken.key.repeat:
                if (!keysByCode.TryGetValue(taken.key.key, out var key))
                    break;
                if (key == Key.F11 && taken.key.down)
                    Window.ToggleFullScreen();
                Queue.SetKey(key, taken.key.down, time);
                break;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                Queue.Type(taken.text.GetText() ?? "", time);
                break;
        }
    }

    /// <summary>Whether mouse and keyboard have not been used for so long that the player must have gone. A hand may reel in without moving.</summary>
    public static bool IsLeftAlone => !Pointer.IsHeld && Clock.RealTime - lastUsed > SecondsUntilLeft;

    static double Seconds(ulong nanoseconds) => nanoseconds / 1e9;

    static Vector2 InWindow(float x, float y)
    {
        var (width, height) = Window.SizeInPoints;
        return new(x / width, 1 - y / height);
    }

    static Dictionary<SDL_Keycode, Key> MapKeys()
    {
        Dictionary<SDL_Keycode, Key> keys = new()
        {
            [SDL_Keycode.SDLK_RETURN] = Key.Enter,
            [SDL_Keycode.SDLK_KP_ENTER] = Key.Enter,
            [SDL_Keycode.SDLK_LSHIFT] = Key.Shift,
            [SDL_Keycode.SDLK_RSHIFT] = Key.Shift,
            [SDL_Keycode.SDLK_LCTRL] = Key.Control,
            [SDL_Keycode.SDLK_RCTRL] = Key.Control,
            [SDL_Keycode.SDLK_LALT] = Key.Alt,
            [SDL_Keycode.SDLK_RALT] = Key.Alt,
            [SDL_Keycode.SDLK_LGUI] = Key.Command,
            [SDL_Keycode.SDLK_RGUI] = Key.Command,
            [SDL_Keycode.SDLK_GRAVE] = Key.Backquote,
            [SDL_Keycode.SDLK_EQUALS] = Key.Plus,
            [SDL_Keycode.SDLK_PLUS] = Key.Plus,
            [SDL_Keycode.SDLK_MINUS] = Key.Minus,
        };
        // All other keys have the names that SDL gives them.
        foreach (var key in Enum.GetValues<Key>())
            if (SDL_GetKeyFromName(key.ToString().Replace("Digit", "")) is var code and not SDL_Keycode.SDLK_UNKNOWN)
                keys[code] = key;
        return keys;
    }
}
