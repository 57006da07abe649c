using System.Globalization;
using System.Numerics;
using System.Runtime.Serialization;

namespace Vantor.Util;

/// <summary>
/// A whole number that players should not edit in memory: two words that check each other. It is saved as the plain number.
/// A value that was never assigned is corrupt; always assign one from an int.
/// </summary>
public readonly struct SecureValue(int value) : IEquatable<SecureValue>, ISerializable
{
    const string EntryName = "v";

    readonly uint encodedValue1 = Encode(value);
    readonly uint encodedValue2 = Check(value);

    SecureValue(SerializationInfo info, StreamingContext context)
        : this(info.GetInt32(EntryName)) { }

    public void GetObjectData(SerializationInfo info, StreamingContext context) => info.AddValue(EntryName, (int)this);

    public static implicit operator SecureValue(int value) => new(value);

    public static implicit operator int(SecureValue secure) =>
        secure.TryDecode(out var value) ? value : throw new InvalidOperationException("Memory value is corrupt");

    public bool Validate() => TryDecode(out _);

    public bool HasNontrivialData() => TryDecode(out var value) && value != 0;

    /// <summary>Whether this is intact and differs from the trivial value, which may be of any kind.</summary>
    public bool HasNontrivialData(object? trivialValue)
    {
        if (!TryDecode(out var value))
            return false;
        var trivial = 0;
        if (trivialValue is SecureValue secure)
            secure.TryDecode(out trivial);
        else if (trivialValue != null && ValueConversion.TryConvert(trivialValue, typeof(int), out var converted))
            trivial = (int)converted!;
        return value != trivial;
    }

    public bool Equals(SecureValue other) => TryDecode(out var mine) && other.TryDecode(out var theirs) && mine == theirs;

    public override bool Equals(object? obj) =>
        obj is SecureValue other && encodedValue1 == other.encodedValue1 && encodedValue2 == other.encodedValue2;

    public override int GetHashCode() => HashCode.Combine(encodedValue1, encodedValue2);

    public override string ToString() => TryDecode(out var value) ? value.ToString(CultureInfo.CurrentCulture) : "<corrupt>";

    bool TryDecode(out int value)
    {
        value = (int)(BitOperations.RotateRight(encodedValue1, 11) ^ 0x5BD1E995);
        if (encodedValue2 == Check(value))
            return true;
        value = 0;
        return false;
    }

    static uint Encode(int value) => BitOperations.RotateLeft((uint)value ^ 0x5BD1E995, 11);

    // Multiplying by an odd number keeps every value apart, so one changed word never passes.
    static uint Check(int value) => ((uint)value + 0x7F4A7C15) * 0x9E3779B1;
}
