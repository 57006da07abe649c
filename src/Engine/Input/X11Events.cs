using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Vantor.Engine;

/// <summary>
/// On X11, SDL stamps an event when it is fetched, so that all of a frame seem to happen at once. This gives them the X server's time.
/// It also keeps a short click from counting twice: the server tells every press for the mouse and again for the pointer that the mouse
/// moves, and the second waits for the window manager, which can take longer than the click.
/// </summary>
static unsafe partial class X11Events
{
    // Xlib's event types, and the offsets in its 64-bit structures.
    const int KeyPress = 2,
        MotionNotify = 6,
        GenericEvent = 35;
    const int XInputButtonPress = 4,
        XInputButtonRelease = 5;
    const int TimeOfInputEvent = 56,
        DataOfGenericEvent = 48,
        KindOfXInputEvent = 36,
        TimeOfXInputEvent = 40,
        DeviceOfXInputEvent = 48,
        SourceOfXInputEvent = 52;

    /// <summary>An event that seems older comes from a server on another machine, with another clock.</summary>
    const uint OldestMilliseconds = 10_000;

    /// <summary>The server's time of the X event that SDL is translating.</summary>
    static uint? serverTime;

    public static void Use()
    {
        if (SDL_GetCurrentVideoDriver() != "x11" || !Environment.Is64BitProcess)
            return;
        SetEventHook(&Note, 0);
        SDL_SetEventFilter(&Restamp, 0);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static byte Note(nint _, byte* xEvent)
    {
        serverTime = *(int*)xEvent switch
        {
            >= KeyPress and <= MotionNotify => *(uint*)(xEvent + TimeOfInputEvent),
            GenericEvent when *(nint*)(xEvent + DataOfGenericEvent) is var data and not 0 => *(uint*)(data + TimeOfXInputEvent),
            _ => null,
        };
        return (byte)(*(int*)xEvent == GenericEvent && serverTime != null && IsCopy(*(byte**)(xEvent + DataOfGenericEvent)) ? 0 : 1);
    }

    /// <summary>Whether it tells of a press or release by the mouse itself. The pointer's own comes in order with its motion.</summary>
    static bool IsCopy(byte* xInputEvent) =>
        *(int*)(xInputEvent + KindOfXInputEvent) is XInputButtonPress or XInputButtonRelease
        && *(int*)(xInputEvent + DeviceOfXInputEvent) == *(int*)(xInputEvent + SourceOfXInputEvent);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static SDLBool Restamp(nint _, SDL_Event* translated)
    {
        if (translated->Type is < SDL_EventType.SDL_EVENT_KEY_DOWN or > SDL_EventType.SDL_EVENT_MOUSE_WHEEL || serverTime is not { } then)
            return true;
        // A local server counts the milliseconds of the same monotonic clock.
        var age = (uint)(Stopwatch.GetTimestamp() / (Stopwatch.Frequency / 1000)) - then;
        var now = SDL_GetTicksNS();
        if (age < OldestMilliseconds)
            translated->common.timestamp = now - Math.Min(now, age * 1_000_000UL);
        return true;
    }

    [LibraryImport("SDL3", EntryPoint = "SDL_SetX11EventHook")]
    private static partial void SetEventHook(delegate* unmanaged[Cdecl]<nint, byte*, byte> hook, nint userData);
}
