using System.Buffers.Binary;
using System.Text;

namespace Vantor.Util;

/// <summary>
/// Reads a binary property list into object dictionaries, lists, 64-bit integers, reals, dates (UTC, whole milliseconds),
/// byte data, texts, flags and nulls. Wrong data throws an `InvalidDataException`; its size bounds the memory that is used.
/// </summary>
public partial class PropertyList
{
    public static readonly DateTime Epoch = new(2001, 1, 1, 0, 0, 0, DateTimeKind.Utc);

    const int TrailerNumbers = 26,
        DeepestLevel = 512;

    readonly ReadOnlyMemory<byte> memory;
    readonly long[] offsetTable;
    readonly object?[] loadedObjects;
    readonly int referenceSize;
    readonly bool deferObjectLoading;

    /// <summary>
    /// How many bytes the objects may still take together. Those of a sound file share none, so that they cannot take more than
    /// it has.
    /// </summary>
    long unclaimed;
    int level;

    /// <summary>
    /// Reads the stream to its end and closes it; a memory stream is read from its start. With deferred loading, dictionaries are
    /// `DeferredLoadDictionary`s.
    /// </summary>
    public PropertyList(Stream InStream, bool DeferLoading = false)
        : this(ReadAndClose(InStream).AsMemory(), DeferLoading) { }

    public PropertyList(byte[] data, int offset, int length, bool DeferLoading = false)
        : this(data.AsMemory(offset, length), DeferLoading) { }

    public PropertyList(string filePath, string? encryptionKey)
        : this(File.ReadAllBytes(filePath), encryptionKey) { }

    /// <summary>Reads data that may be encrypted with the key and packed, or plain.</summary>
    public PropertyList(byte[] data, string? encryptionKey)
        : this(Unlock(data, encryptionKey).AsMemory(), deferLoading: false) { }

    PropertyList(ReadOnlyMemory<byte> memory, bool deferLoading)
    {
        (this.memory, deferObjectLoading) = (memory, deferLoading);
        if (!Data.StartsWith("bplist00"u8))
            throw new InvalidDataException("Unsupported File Format");

        var trailer = Data.Length - TrailerNumbers;
        var offsetSize = (int)ReadNumber(trailer, 1);
        referenceSize = (int)ReadNumber(trailer + 1, 1);
        var count = ReadNumber(trailer + 2, 8);
        var top = ReadNumber(trailer + 10, 8);
        var tableStart = ReadNumber(trailer + 18, 8);
        if (count >= 1L << 31)
            throw new InvalidDataException("Property lists with more than 2 billion values are not supported");
        if (tableStart < 0 || tableStart > Data.Length || count < 0 || count > (Data.Length - tableStart) / Math.Max(1, offsetSize))
            throw new InvalidDataException("The property list's table of offsets lies outside its data.");

        offsetTable = new long[count];
        for (var i = 0; i < count; i++)
            offsetTable[i] = ReadNumber(tableStart + (long)i * offsetSize, offsetSize);
        loadedObjects = new object?[count];
        unclaimed = 2L * Data.Length;
        RootObject = Load(top);
        if (deferLoading)
            return;
        offsetTable = [];
        loadedObjects = [];
        this.memory = default;
    }

    public object? RootObject { get; }

    ReadOnlySpan<byte> Data => memory.Span;

    /// <summary>The date that a number of seconds stands for, rounded to whole milliseconds.</summary>
    public static DateTime DateTimeFromPListDate(double secondsAfterJan1st2001)
    {
        var milliseconds = Math.Round(secondsAfterJan1st2001 * 1000, MidpointRounding.AwayFromZero);
        if (!(Math.Abs(milliseconds) < 1e15))
            throw new InvalidDataException($"{secondsAfterJan1st2001} seconds after 2001 are no date.");
        var ticks = Epoch.Ticks + (long)milliseconds * TimeSpan.TicksPerMillisecond;
        // The very last date would round up to one that does not exist.
        if (ticks == DateTime.MaxValue.Ticks + 1)
            ticks--;
        return ticks >= 0 && ticks <= DateTime.MaxValue.Ticks
            ? new DateTime(ticks, DateTimeKind.Utc)
            : throw new InvalidDataException($"{secondsAfterJan1st2001} seconds after 2001 are no date.");
    }

    /// <summary>What remains of a date that is stored in a property list: its clock reading to the millisecond, as UTC.</summary>
    public static DateTime NearestPListDateTime(DateTime dateTime) =>
        DateTimeFromPListDate(PropertyListWriter.PListDateFromDateTime(dateTime));

    object? Load(long id)
    {
        if (id < 0 || id >= loadedObjects.Length)
            throw new InvalidDataException($"The property list refers to object {id}, but has only {loadedObjects.Length}.");
        if (loadedObjects[id] is { } known)
            return known;
        if (level >= DeepestLevel)
            throw new InvalidDataException("The property list is nested too deeply.");
        level++;
        var result = Read((int)id);
        level--;
        return loadedObjects[id] = result;
    }

    object? Read(int id)
    {
        var at = offsetTable[id];
        var marker = (int)ReadNumber(at++, 1);
        var low = marker & 15;
        switch (marker >> 4)
        {
            case 0:
                return low switch
                {
                    8 => false,
                    9 => true,
                    _ => null,
                };
            case 1 when low <= 3:
                return ReadNumber(at, 1 << low);
            case 2 when low == 2:
                return BinaryPrimitives.ReadSingleBigEndian(Slice(at, 4));
            case 2 when low == 3:
                return BinaryPrimitives.ReadDoubleBigEndian(Slice(at, 8));
            case 1 or 2 or 8:
                return 0;
            case 3:
                return low == 3 ? DateTimeFromPListDate(BinaryPrimitives.ReadDoubleBigEndian(Slice(at, 8))) : default(DateTime);
            case 4:
                var bytes = new byte[ReadCount(low, ref at, 1)];
                Available(at, bytes.Length).CopyTo(bytes);
                return bytes;
            case 5:
                var length = ReadCount(low, ref at, 1);
                return Encoding.UTF8.GetString(Slice(at, length));
            case 6:
                var units = ReadCount(low, ref at, 2);
                return Encoding.BigEndianUnicode.GetString(Available(at, units * 2L));
            case 10 or 12:
                return ReadList(id, at, low);
            case 13:
                return ReadDictionary(id, at, low);
            default:
                return null;
        }
    }

    // Lists and dictionaries are known before their contents are read: what refers back to them finds them.

    List<object?> ReadList(int id, long at, int low)
    {
        var count = ReadCount(low, ref at, referenceSize);
        var list = new List<object?>(count);
        loadedObjects[id] = list;
        for (var i = 0; i < count; i++)
            list.Add(Load(ReadReference(at, i)));
        return list;
    }

    protected virtual IDictionary<string, object?> MakeHashtableOfCapacity(int count) =>
        deferObjectLoading ? new DeferredLoadDictionary(count) : new ObjectDictionary(count);

    IDictionary<string, object?> ReadDictionary(int id, long at, int low)
    {
        var count = ReadCount(low, ref at, 2 * referenceSize);
        var dictionary = MakeHashtableOfCapacity(count);
        loadedObjects[id] = dictionary;
        for (var i = 0; i < count; i++)
        {
            var key = Load(ReadReference(at, i));
            var reference = ReadReference(at, count + i);
            var isDeferred = deferObjectLoading && reference >= 0 && reference < loadedObjects.Length && loadedObjects[reference] == null;
            var value = isDeferred ? new DeferredLoadObject(reference, this) : Load(reference);
            if (key is string name)
                dictionary[name] = value;
        }
        return dictionary;
    }

    int ReadReference(long at, int index) => (int)ReadNumber(at + (long)index * referenceSize, referenceSize);

    /// <summary>Reads the length of a value, which is in its marker or in the integer that follows it.</summary>
    int ReadCount(int low, ref long at, int unitSize)
    {
        long count = low;
        if (low == 15)
        {
            var marker = (int)ReadNumber(at++, 1);
            var width = 1 << (marker & 15);
            count = marker >> 4 == 1 && width <= 8 ? ReadNumber(at, width) : 0;
            at += width;
        }
        if (count < 0 || count > Data.Length || (unclaimed -= count * Math.Max(1, unitSize)) < 0)
            throw new InvalidDataException($"The property list declares {count} values, more than it can hold.");
        return (int)count;
    }

    /// <summary>Reads a big-endian number. One, two and four bytes are unsigned, eight are signed.</summary>
    long ReadNumber(long at, int width)
    {
        long number = 0;
        foreach (var part in Slice(at, width))
            number = number << 8 | part;
        return number;
    }

    ReadOnlySpan<byte> Slice(long at, int length) =>
        at >= 0 && at <= Data.Length - length
            ? Data.Slice((int)at, length)
            : throw new InvalidDataException("The property list ends too early.");

    ReadOnlySpan<byte> Available(long at, long length) => Slice(at, (int)Math.Min(length, Math.Max(0, Data.Length - at)));

    static byte[] ReadAndClose(Stream stream)
    {
        using (stream)
        {
            if (stream is MemoryStream memory)
                return memory.ToArray();
            using var all = new MemoryStream();
            stream.CopyTo(all);
            return all.ToArray();
        }
    }

    static byte[] Unlock(byte[] data, string? encryptionKey)
    {
        try
        {
            return EncryptionUtil.DecryptThenDecompressData(data, encryptionKey) ?? data;
        }
        catch (System.Security.Cryptography.CryptographicException e)
        {
            Log.D("Exception while decrypting data: " + e);
            return data;
        }
    }
}
