using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Vantor.Engine;

/// <summary>The operating system's clock that counts from switching on and keeps counting while the device sleeps.</summary>
static partial class BootClock
{
    const int LinuxBootTime = 7,
        MacMonotonic = 6;

    public static long Milliseconds
    {
        get
        {
            if (OperatingSystem.IsWindows())
                return Environment.TickCount64;
            try
            {
                if (GetTime(OperatingSystem.IsMacOS() ? MacMonotonic : LinuxBootTime, out var time) == 0)
                    return time.Seconds * 1000 + time.Nanoseconds / 1_000_000;
            }
            catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException) { }
            return (long)Stopwatch.GetElapsedTime(0).TotalMilliseconds;
        }
    }

    [LibraryImport("libc", EntryPoint = "clock_gettime")]
    private static partial int GetTime(int clock, out TimeSpec time);

    struct TimeSpec
    {
        public long Seconds;
        public long Nanoseconds;
    }
}
