/*
 * Gives the milliseconds since the device was switched on and an identifier of that session,
 * choosing the source by operating system. Windows answers through the runtime and the registry,
 * Linux through a `/proc` file, and the remaining calls go to libc. The count is read anew at each
 * use, while the identifier is read once, when the class is initialized. A missing library or
 * entry point leads to a fallback clock or a null identifier, not to an exception.
 */
using System.Diagnostics;
using System.Runtime.InteropServices;
using System.Security;
using System.Text;
using Microsoft.Win32;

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
                // Zero means success. 12 seconds and 345,678,901 nanoseconds become 12,345
                // milliseconds.
                if (GetTime(OperatingSystem.IsMacOS() ? MacMonotonic : LinuxBootTime, out var time) == 0)
                    return time.Seconds * 1000 + time.Nanoseconds / 1_000_000;
            }
            catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException) { }
            // Reached when the native call is missing or returns an error; it counts from the zero
            // of the stopwatch's own timestamps.
            return (long)Stopwatch.GetElapsedTime(0).TotalMilliseconds;
        }
    }

    /// <summary>Differs from device to device and each time that one is switched on; null when the system does not tell.</summary>
    public static string? ID { get; } = ReadID();

    static string? ReadID()
    {
        const string Prefetching =
            @"HKEY_LOCAL_MACHINE\SYSTEM\CurrentControlSet\Control\Session Manager\Memory Management\PrefetchParameters";
        try
        {
            // The registry holds only a count, which two devices can share, so the machine's name
            // goes in front.
            if (OperatingSystem.IsWindows())
                return Registry.GetValue(Prefetching, "BootId", null) is { } count ? $"{Environment.MachineName} {count}" : null;
            if (OperatingSystem.IsLinux())
                return File.ReadAllText("/proc/sys/kernel/random/boot_id").Trim();
            var (text, length) = (new byte[64], (nuint)64);
            // `length` goes in as the buffer's size and comes back as the bytes used, including a
            // closing NUL that is trimmed.
            return ReadSystemValue("kern.bootsessionuuid", text, ref length, 0, 0) == 0
                ? Encoding.ASCII.GetString(text, 0, (int)length).TrimEnd('\0')
                : null;
        }
        catch (Exception e)
            when (e
                    is IOException
                        or UnauthorizedAccessException
                        or DllNotFoundException
                        or EntryPointNotFoundException
                        or SecurityException
            )
        {
            return null;
        }
    }

    [LibraryImport("libc", EntryPoint = "sysctlbyname", StringMarshalling = StringMarshalling.Utf8)]
    private static partial int ReadSystemValue(string name, byte[] value, ref nuint length, nint newValue, nuint newLength);

    [LibraryImport("libc", EntryPoint = "clock_gettime")]
    private static partial int GetTime(int clock, out TimeSpec time);

    /// <summary>
    /// The native call fills this by position, so seconds must stay before nanoseconds.
    /// </summary>
    struct TimeSpec
    {
        public long Seconds;
        public long Nanoseconds;
    }
}
