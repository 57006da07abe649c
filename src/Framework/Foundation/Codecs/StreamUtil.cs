namespace Vantor.Util;

public static class EndianUtil
{
    /// <summary>Reverses an array in place and returns it.</summary>
    public static byte[] Reverse(byte[] bytes)
    {
        Array.Reverse(bytes);
        return bytes;
    }
}

public static class BigEndianBitConverter
{
    public static byte[] GetBytes(ushort value) => [(byte)(value >> 8), (byte)value];
}

public static class StreamUtil
{
    /// <summary>Reads all bytes from the start of the stream, which keeps its position when it can seek.</summary>
    public static byte[] ReadAllBytes(Stream stream)
    {
        var position = stream.CanSeek ? stream.Position : 0;
        try
        {
            if (stream.CanSeek)
                stream.Position = 0;
            using var all = new MemoryStream();
            stream.CopyTo(all);
            return all.ToArray();
        }
        finally
        {
            if (stream.CanSeek)
                stream.Position = position;
        }
    }
}
