using System.Runtime.InteropServices;
using Microsoft.Win32.SafeHandles;
using Vantor.Engine;

/// The clock of a tournament outing, on disk each second. A program that ends without a word has not saved its last cast:
/// the fish is gone, and the time must be too, or a bad cast could be taken back.
sealed class OutingClock(ulong player, long tournament, int entry)
{
    readonly long[] stamp = [(long)player, tournament, entry, 0];
    SafeFileHandle? file;
    bool isBroken;

    static string FilePath => DataFolder.File("outing-clock");

    public void Note(float elapsed)
    {
        if ((long)elapsed == stamp[^1])
            return;
        stamp[^1] = (long)elapsed;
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

    /// 0 when it belongs to another outing.
    public float Read()
    {
        try
        {
            var kept = File.Exists(FilePath) ? MemoryMarshal.Cast<byte, long>(File.ReadAllBytes(FilePath)) : [];
            return kept.Length == stamp.Length && kept[..^1].SequenceEqual(stamp.AsSpan()[..^1]) ? kept[^1] : 0;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return 0;
        }
    }
}
