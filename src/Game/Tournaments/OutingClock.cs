using System.Runtime.InteropServices;
using Microsoft.Win32.SafeHandles;
using Vantor.Engine;

/// The clock of a tournament outing, on disk each second, and whether a lure is out. A program that ends without a word has not
/// saved its last cast: the fish is gone, and the time must be too, or a bad cast could be taken back.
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

    /// Allocates nothing after the first time.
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

    /// Nothing has passed when it belongs to another outing.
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
