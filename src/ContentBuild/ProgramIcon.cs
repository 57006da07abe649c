/*
 * Paints the program's icon as PNG in several sizes and packs the pictures into two files, an .ico
 * for Windows and an .icns for macOS. Build writes both into one folder, and a picture that cannot
 * be painted ends the build with a ContentException.
 */
using System.Buffers.Binary;
using System.Text;
using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik.Content;

/// <summary>The icon of the program's file: one file with pictures of several sizes, as each system wants them.</summary>
static class ProgramIcon
{
    /// <summary>The system's names for the sizes, in pixels.</summary>
    static readonly (string Type, int Size)[] MacSizes = [("ic07", 128), ("ic08", 256), ("ic09", 512)];
    static readonly int[] WindowsSizes = [16, 24, 32, 48, 64, 128, 256];

    public static void Build(string folder)
    {
        SafeFile.Write(Path.Combine(folder, "Halvik.ico"), ForWindows());
        SafeFile.Write(Path.Combine(folder, "Halvik.icns"), ForMac());
    }

    static byte[] ForWindows()
    {
        var pictures = WindowsSizes.Select(Paint).ToArray();
        using var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream);
        // The header: a reserved zero, type 1 for icons, and the number of pictures. BinaryWriter
        // writes little-endian, as the format wants.
        writer.Write((short)0);
        writer.Write((short)1);
        writer.Write((short)pictures.Length);
        // The first picture follows the 6-byte header and a 16-byte entry for each size: with
        // seven sizes, at 6 + 112 = 118.
        var start = 6 + 16 * pictures.Length;
        foreach (var (size, picture) in WindowsSizes.Zip(pictures))
        {
            // 256 is written as 0. No palette, one plane, 32 bits a pixel.
            writer.Write([(byte)size, (byte)size, 0, 0, 1, 0, 32, 0]);
            writer.Write(picture.Length);
            writer.Write(start);
            start += picture.Length;
        }
        // Must keep the order of the entries, whose offsets were added up in that order.
        foreach (var picture in pictures)
            writer.Write(picture);
        return stream.ToArray();
    }

    static byte[] ForMac()
    {
        byte[] body = [.. MacSizes.SelectMany(static size => Chunk(size.Type, Paint(size.Size)))];
        return Chunk("icns", body);
    }

    static byte[] Chunk(string type, byte[] content)
    {
        var length = new byte[4];
        // The length is big-endian and counts its own 8 bytes of header: 100 bytes of content give
        // 108. The type must be four ASCII letters.
        BinaryPrimitives.WriteInt32BigEndian(length, 8 + content.Length);
        return [.. Encoding.ASCII.GetBytes(type), .. length, .. content];
    }

    static byte[] Paint(int size) =>
        Art.Paint("app/icon", size)?.ToPng() ?? throw new ContentException("content/art/app/icon.svg", 1, "The program has no icon.");
}
