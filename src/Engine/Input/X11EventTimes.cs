using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Vantor.Engine;

/// <summary>
/// On X11, SDL stamps an event when it is fetched, so that all of a frame seem to happen at once. This gives them the X server's time.
/// </summary>
static unsafe partial class X11EventTimes
{
    // Xlib's event types, and the offset in its 64-bit structures.
    const int KeyPress = 2,
        MotionNotify = 6,
        TimeOfInputEvent = 56;

    /// <summary>An event that seems older comes from a server on another machine, with another clock.</summary>
    const uint OldestMilliseconds = 10_000;

    /// <summary>The server's time of the X event that SDL is translating.</summary>
    static uint? serverTime;

    public static void Use()
    {
        if (SDL_GetCurrentVideoDriver() != "x11" || !Environment.Is64BitProcess)
            return;
        SetEventHook(&NoteTime, 0);
        SDL_SetEventFilter(&Restamp, 0);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static byte NoteTime(nint _, byte* xEvent)
    {
        serverTime = *(int*)xEvent is >= KeyPress and <= MotionNotify ? *(uint*)(xEvent + TimeOfInputEvent) : null;
        return 1;
    }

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
