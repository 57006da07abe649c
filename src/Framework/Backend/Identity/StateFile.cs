using Vantor.Engine;

namespace Vantor.Orvane;

/// <summary>
/// A small file of the backend client in the data folder. Every reply offers its content anew; the disk is only touched by a change.
/// </summary>
sealed class StateFile(string name)
{
    public const int DataVersion = 1;

    byte[] stored = [];

    public string Path => DataFolder.File(name);
    public bool Exists => File.Exists(Path);

    public static bool IsFailure(Exception e) => e is IOException or UnauthorizedAccessException;

    /// <summary>The 64-bit FNV-1a hash of the fields.</summary>
    public static long CheckValue(ReadOnlySpan<byte> fields)
    {
        var hash = 0xCBF29CE484222325;
        foreach (var next in fields)
            hash = (hash ^ next) * 0x100000001B3;
        return (long)hash;
    }

    public byte[] Read() => stored = File.ReadAllBytes(Path);

    public void Write(byte[] bytes)
    {
        if (bytes.SequenceEqual(stored) && Exists)
            return;
        SafeFile.Write(Path, bytes);
        stored = bytes;
    }

    /// <summary>Writes the format's version, the fields, and their check value.</summary>
    public void WriteChecked(byte[] fields) =>
        Write(
            OrvaneWire.Write(output =>
            {
                output.WriteInt(DataVersion);
                output.Write(fields);
                output.WriteLong(CheckValue(fields));
            })
        );
}
