using System.Buffers.Binary;
using System.Collections;
using System.Globalization;
using System.Numerics;
using System.Text;

namespace Vantor.Util;

/// <summary>
/// Writes a tree of object dictionaries, lists and plain values as a binary property list. Equal values are written once.
/// </summary>
public sealed class PropertyListWriter
{
    const int DeepestLevel = 500;

    static readonly object NULL = new();

    /// <summary>The objects in the order of their numbers in the file, each with the number of the one that first referred to it.</summary>
    readonly List<(object Value, int Parent)> objects = [];
    readonly Dictionary<object, int> globalObjectTable = [];

    /// <summary>The numbers that lists and dictionaries refer to, in the order in which they are written.</summary>
    readonly List<int> references = [];

    readonly MemoryStream output = new();

    public PropertyListWriter(object obj)
    {
        ArgumentNullException.ThrowIfNull(obj);
        objects.Add((obj, -1));
        for (var i = 0; i < objects.Count; i++)
        {
            switch (objects[i].Value)
            {
                case IReadOnlyDictionary<string, object?> dictionary:
                    RefuseEndlessTree(i);
                    foreach (var key in dictionary.Keys)
                        Refer(key, i);
                    foreach (var value in dictionary.Values)
                        Refer(value, i);
                    break;
                case IList list and not (byte[] or IDictionary):
                    RefuseEndlessTree(i);
                    foreach (var value in list)
                        Refer(value, i);
                    break;
            }
        }
    }

    public static void WriteObjectToStream(object o, Stream stream) => new PropertyListWriter(o).WriteToStream(stream);

    /// <summary>A date as the seconds since the beginning of 2001. The clock reading counts, whatever the kind of the date.</summary>
    public static double PListDateFromDateTime(DateTime dateTime) =>
        (dateTime.Ticks - PropertyList.Epoch.Ticks) / (double)TimeSpan.TicksPerSecond;

    /// <summary>
    /// Writes the whole file from the stream's position on, or nothing when a value cannot be written. The stream stays open.
    /// </summary>
    public void WriteToStream(Stream outputStream)
    {
        output.SetLength(0);
        output.Write("bplist00"u8);
        var referenceSize = BytesNeeded(objects.Count - 1);
        var offsets = new long[objects.Count];
        var referred = 0;
        for (var i = 0; i < offsets.Length; i++)
        {
            offsets[i] = output.Position;
            for (var count = WriteObject(objects[i].Value); count > 0; count--)
                WriteNumber(references[referred++], referenceSize);
        }

        var tableStart = output.Position;
        var offsetSize = BytesNeeded(offsets[^1]);
        foreach (var offset in offsets)
            WriteNumber(offset, offsetSize);
        WriteNumber(0, 6);
        WriteNumber(offsetSize, 1);
        WriteNumber(referenceSize, 1);
        WriteNumber(offsets.Length, 8);
        WriteNumber(0, 8);
        WriteNumber(tableStart, 8);
        output.WriteTo(outputStream);
    }

    void Refer(object? value, int parent)
    {
        value ??= NULL;
        // A dictionary is written wherever it occurs, everything else once.
        if (value is IReadOnlyDictionary<string, object?> || !globalObjectTable.TryGetValue(value, out var number))
        {
            number = objects.Count;
            objects.Add((value, parent));
            if (value is not IReadOnlyDictionary<string, object?>)
                globalObjectTable.Add(value, number);
        }
        references.Add(number);
    }

    void RefuseEndlessTree(int start)
    {
        var depth = 0;
        for (var above = objects[start].Parent; above >= 0; above = objects[above].Parent)
            if (objects[above].Value == objects[start].Value || ++depth >= DeepestLevel)
                throw new InvalidOperationException("The data is nested too deeply for a property list, or contains itself.");
    }

    /// <summary>Writes an object and returns how many references follow it.</summary>
    int WriteObject(object value)
    {
        switch (value)
        {
            case bool flag:
                output.WriteByte((byte)(flag ? 9 : 8));
                return 0;
            case sbyte or short or int or long or byte or ushort or uint:
                WriteInteger(Convert.ToInt64(value, CultureInfo.InvariantCulture));
                return 0;
            case ulong number:
                WriteInteger((long)number);
                return 0;
            case double number when (float)number != number:
                output.WriteByte(0x23);
                WriteNumber(BitConverter.DoubleToInt64Bits(number), 8);
                return 0;
            case float or double:
                output.WriteByte(0x22);
                WriteNumber(BitConverter.SingleToInt32Bits(Convert.ToSingle(value, CultureInfo.InvariantCulture)), 4);
                return 0;
            case DateTime date:
                output.WriteByte(0x33);
                WriteNumber(BitConverter.DoubleToInt64Bits(PListDateFromDateTime(date)), 8);
                return 0;
            case byte[] bytes:
                WriteMarker(0x40, bytes.Length);
                output.Write(bytes);
                return 0;
            case string text:
                var isAscii = Ascii.IsValid(text);
                WriteMarker(isAscii ? 0x50 : 0x60, text.Length);
                output.Write((isAscii ? Encoding.ASCII : Encoding.BigEndianUnicode).GetBytes(text));
                return 0;
            case IReadOnlyDictionary<string, object?> dictionary:
                WriteMarker(0xD0, dictionary.Count);
                return 2 * dictionary.Count;
            case IList list and not IDictionary:
                WriteMarker(0xA0, list.Count);
                return list.Count;
            default:
                if (value != NULL)
                    throw new InvalidDataException($"Cannot encode object \"{value}\" of unknown type: {value.GetType()}");
                output.WriteByte(0);
                return 0;
        }
    }

    void WriteMarker(int marker, int count)
    {
        output.WriteByte((byte)(marker | Math.Min(count, 15)));
        if (count >= 15)
            WriteInteger(count);
    }

    void WriteInteger(long number)
    {
        var size = (int)BitOperations.RoundUpToPowerOf2((uint)BytesNeeded(number));
        output.WriteByte((byte)(0x10 | BitOperations.Log2((uint)size)));
        WriteNumber(number, size);
    }

    void WriteNumber(long number, int size)
    {
        Span<byte> bytes = stackalloc byte[8];
        BinaryPrimitives.WriteInt64BigEndian(bytes, number);
        output.Write(bytes[(8 - size)..]);
    }

    /// <summary>How many bytes a number needs, taken as unsigned.</summary>
    static int BytesNeeded(long number) => Math.Max(1, (71 - BitOperations.LeadingZeroCount((ulong)number)) / 8);
}
