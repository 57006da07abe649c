/*
 * Connects the mixer to the sound card through SDL. Open starts a stream whose callback, Fill,
 * pulls pieces from AudioOutput.Mix whenever SDL wants data. IsOpen decides who moves the sounds
 * on: while it is true AudioOutput.Follow does nothing and the audio clock runs on the callback
 * alone, otherwise the game's frames drive it.
 */
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Vantor.Engine.Audio;

/// <summary>The audio output device, if there is one.</summary>
static unsafe partial class AudioDevice
{
    const int Channels = 2;
    static SDL_AudioStream* stream;

    public static bool IsOpen { get; private set; }

    public static void Open()
    {
        // Has to come first, because the search for a device below is what makes the library
        // print.
        HushSystemLibrary();
        var format = new SDL_AudioSpec
        {
            format = SDL_AudioFormat.SDL_AUDIO_F32LE,
            channels = Channels,
            freq = AudioOutput.SampleRate,
        };
        if (SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO))
            stream = SDL_OpenAudioDeviceStream(SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &format, &Fill, 0);
        // Still null when either the subsystem or the stream failed, so one check covers both.
        if (stream == null)
        {
            EngineLog.Write(LogLevel.Info, "No sound device was found: the game runs silently.");
            return;
        }
        // SDL opens the device paused; Fill gets no regular calls until this.
        SDL_ResumeAudioStreamDevice(stream);
        IsOpen = true;
    }

    public static void Close()
    {
        if (!IsOpen)
            return;
        SDL_DestroyAudioStream(stream);
        stream = null;
        IsOpen = false;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Fill(nint _, SDL_AudioStream* hungry, int wantedBytes, int totalBytes)
    {
        const int mostSamples = 512 * Channels;
        var samples = stackalloc float[mostSamples];
        // Counts in floats, rounded down to whole left-right pairs: 10,000 bytes are 2,500 floats,
        // mixed as 1,024, 1,024 and 452. The fixed piece size keeps the stack buffer small
        // whatever SDL asks for.
        for (var left = wantedBytes / (sizeof(float) * Channels) * Channels; left > 0; left -= mostSamples)
        {
            var count = Math.Min(left, mostSamples);
            AudioOutput.Mix(new Span<float>(samples, count));
            SDL_PutAudioStreamData(hungry, (nint)samples, count * sizeof(float));
        }
    }

    /// <summary>On Linux the sound library prints thirty lines of its own when there is no device.</summary>
    static void HushSystemLibrary()
    {
        if (!OperatingSystem.IsLinux())
            return;
        try
        {
            SetErrorHandler(&Ignore);
        }
        catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException) { }
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Ignore(byte* file, int line, byte* function, int error, byte* format) { }

    [LibraryImport("libasound.so.2", EntryPoint = "snd_lib_error_set_handler")]
    private static partial int SetErrorHandler(delegate* unmanaged[Cdecl]<byte*, int, byte*, int, byte*, void> handler);
}
