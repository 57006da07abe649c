using System.Runtime.InteropServices;
using Microsoft.Win32.SafeHandles;
using Vantor.Engine;

namespace Halvik;

/// <summary>
/// Writes the time of a tournament outing to the disk each second, and whether a lure is out. When the program is killed, the
/// last cast is not saved, but its time must count, or players could take back a bad cast that way.
/// </summary>
sealed class OutingClock(ulong player, long tournament, int entry)
{
    const int Seconds = 3,
        Casts = 4;

    readonly long[] stamp = [(long)player, tournament, entry, 0, 0];
    SafeFileHandle? file;
    bool isBroken;

    static string FilePath => DataFolder.File("outing-clock");

    public void Note(float elapsed)
    {
        if ((long)elapsed == stamp[Seconds])
            return;
        stamp[Seconds] = (long)elapsed;
        Write();
    }

    public void NoteCast(bool isOut)
    {
        stamp[Casts] = isOut ? 1 : 0;
        Write();
    }

    /// <summary>Writes the clock; allocates nothing after the first time.</summary>
    public void Write()
    {
        if (isBroken)
            return;
        try
        {
            file ??= File.OpenHandle(FilePath, FileMode.OpenOrCreate, FileAccess.Write, FileShare.ReadWrite | FileShare.Delete);
            RandomAccess.Write(file, MemoryMarshal.AsBytes<long>(stamp), 0);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            isBroken = true;
            EngineLog.Write(LogLevel.Warning, $"The outing's clock cannot be kept: {e.Message}");
        }
    }

    /// <summary>Reads the clock; 0 when it belongs to another outing.</summary>
    public (float Elapsed, bool IsCastOut) Read()
    {
        try
        {
            var kept = File.Exists(FilePath) ? MemoryMarshal.Cast<byte, long>(File.ReadAllBytes(FilePath)) : [];
            return kept.Length == stamp.Length && kept[..Seconds].SequenceEqual(stamp.AsSpan()[..Seconds])
                ? (kept[Seconds], kept[Casts] != 0)
                : default;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return default;
        }
    }
}
