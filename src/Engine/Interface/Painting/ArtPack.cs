/*
 * Supplies vector art by name, either from one packed file or straight from a folder of SVG files.
 * Open chooses the source, and svgFolder being set or null tells the two modes apart from then on.
 * Build writes the pack that the byte array constructor reads, so the order of fields in both must
 * stay the same. The pack holds a header, an index with offsets and sizes, and then the serialised
 * pictures; Read deserialises a picture only when it is asked for.
 */
using System.Numerics;
using System.Text;
using SkiaSharp;
using Svg.Skia;

namespace Vantor.Engine.Interface.Painting;

/// <summary>Vector art ready to draw.</summary>
sealed record Drawing(SKPicture? Picture, Vector2 Size, bool IsOneColour);

/// <summary>All art in one file that opens in a moment: reading SVG takes a second, drawing what was read takes none.</summary>
public sealed class ArtPack
{
    public const string FileName = "art.pack";
    const uint Magic = 0x31545241;

    /// <summary>Art in these folders is drawn white and takes on the colour that a widget gives it.</summary>
    static readonly string[] OneColourFolders = ["icons/", "shapes/"];

    /// <summary>Large pictures with blur filters take a second to rasterise: the build does it.</summary>
    const string PaintedFolder = "scenery/";
    const int PaintQuality = 90;

    /// <summary>
    /// Offsets count from the start of the file, which bytes holds whole. Names are case-sensitive.
    /// </summary>
    readonly Dictionary<string, (int Offset, int Length, Vector2 Size)> entries = new(StringComparer.Ordinal);
    readonly byte[] bytes = [];
    readonly string? svgFolder;

    ArtPack(string svgFolder) => this.svgFolder = svgFolder;

    ArtPack(byte[] file)
    {
        bytes = file;
        using var reader = new BinaryReader(new MemoryStream(file));
        if (reader.ReadUInt32() != Magic)
            throw new InvalidDataException($"{FileName} is not a file of drawn art.");
        // The index is evaluated before the value and the value from left to right, so the reads
        // follow the order in which Build writes.
        for (var left = reader.ReadInt32(); left > 0; left--)
            entries[reader.ReadString()] = (reader.ReadInt32(), reader.ReadInt32(), new Vector2(reader.ReadSingle(), reader.ReadSingle()));
    }

    /// <summary>The pack beside the program, or else the SVG files.</summary>
    public static ArtPack Open()
    {
        if (BuiltInFiles.Read(FileName) is { } file)
            return new ArtPack(file);
        return new ArtPack(ContentFolder.File("art"));
    }

    public bool Contains(string name) =>
        svgFolder != null ? File.Exists(Path.Combine(svgFolder, name + ".svg")) : entries.ContainsKey(name);

    internal Drawing Read(string name)
    {
        var oneColour = Array.Exists(OneColourFolders, name.StartsWith);
        if (svgFolder != null && Contains(name))
        {
            var picture = ReadSvg(Path.Combine(svgFolder, name + ".svg"));
            return new Drawing(picture, SizeOf(picture), oneColour);
        }
        // In folder mode entries is empty, so a missing file ends here too: no picture, and a size
        // of 64 by 64.
        if (!entries.TryGetValue(name, out var entry))
            return new Drawing(null, new Vector2(64), oneColour);
        using var data = SKData.CreateCopy(bytes.AsSpan(entry.Offset, entry.Length));
        return new Drawing(SKPicture.Deserialize(data), entry.Size, oneColour);
    }

    /// <summary>Reads every SVG file below the folder and writes the pack.</summary>
    public static int Build(string svgFolder, string target)
    {
        var files = SvgFiles(svgFolder).ToArray();
        var pictures = new (string Name, byte[] Data, Vector2 Size)[files.Length];
        // Each run fills only its own slot, so no lock is needed and the sorted order survives
        // whichever picture is done first.
        Parallel.For(
            0,
            files.Length,
            new ParallelOptions { MaxDegreeOfParallelism = 4 },
            i =>
            {
                using var read = ReadSvg(files[i].Path);
                using var picture = files[i].Name.StartsWith(PaintedFolder, StringComparison.Ordinal) ? Paint(read) : read;
                using var data = picture.Serialize();
                pictures[i] = (files[i].Name, data.ToArray(), SizeOf(picture));
            }
        );
        // The pictures begin after 8 bytes for magic and count, plus the whole index. Its length
        // must be known beforehand, because offsets are written before the data. From here on head
        // is the offset of the next picture.
        var head = 8 + pictures.Sum(picture => HeadLength(picture.Name));
        using var stream = new MemoryStream();
        using var writer = new BinaryWriter(stream);
        writer.Write(Magic);
        writer.Write(pictures.Length);
        foreach (var (name, data, size) in pictures)
        {
            writer.Write(name);
            writer.Write(head);
            writer.Write(data.Length);
            writer.Write(size.X);
            writer.Write(size.Y);
            head += data.Length;
        }
        foreach (var picture in pictures)
            writer.Write(picture.Data);
        SafeFile.Write(target, stream.ToArray());
        return pictures.Length;

        static int HeadLength(string name)
        {
            // BinaryWriter puts the length before the string in 7-bit groups: one byte below 128,
            // two up to 16383. The 16 are two integers and two floats, so a name of 10 bytes takes
            // 10 + 1 + 16 = 27.
            var length = Encoding.UTF8.GetByteCount(name);
            return length + (length < 128 ? 1 : 2) + 16;
        }
    }

    /// <summary>
    /// Replaces the drawing commands by one lossy image, recorded over the same area so that the
    /// picture keeps its size. Filters then cost nothing at run time.
    /// </summary>
    static SKPicture Paint(SKPicture picture)
    {
        var area = picture.CullRect;
        using var surface = SKSurface.Create(new SKImageInfo((int)area.Width, (int)area.Height));
        surface.Canvas.DrawPicture(picture);
        using var painted = surface.Snapshot();
        using var image = SKImage.FromEncodedData(painted.Encode(SKEncodedImageFormat.Webp, PaintQuality));
        using var recorder = new SKPictureRecorder();
        recorder.BeginRecording(area).DrawImage(image, area, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        return recorder.EndRecording();
    }

    /// <summary>
    /// Names are relative, with forward slashes and no extension, as Read and the folder prefixes
    /// expect. Sorting makes the pack's order independent of the file system. A missing folder
    /// yields an empty pack.
    /// </summary>
    static IEnumerable<(string Name, string Path)> SvgFiles(string folder) =>
        !Directory.Exists(folder)
            ? []
            : Directory
                .GetFiles(folder, "*.svg", SearchOption.AllDirectories)
                .Select(path => (Name: Path.ChangeExtension(Path.GetRelativePath(folder, path), null).Replace('\\', '/'), path))
                .OrderBy(file => file.Name, StringComparer.Ordinal);

    static Vector2 SizeOf(SKPicture picture) => new(picture.CullRect.Width, picture.CullRect.Height);

    static SKPicture ReadSvg(string path)
    {
        var svg = new SKSvg();
        using var stream = File.OpenRead(path);
        return svg.Load(stream) ?? throw new InvalidDataException($"{path} cannot be drawn.");
    }
}
