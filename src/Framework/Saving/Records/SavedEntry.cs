using System.Text;

namespace Vantor.Saving;

/// <summary>
/// A record and its bytes in a save container. Either may be missing and is then made from the other. Bytes are a snapshot:
/// what happens to the record afterwards does not reach them.
/// </summary>
public sealed class SavedEntry<T>
    where T : class
{
    T? record;
    byte[]? bytes;

    public SavedEntry(T record) => this.record = record;

    public SavedEntry(byte[] bytes) => this.bytes = bytes;

    public bool HasRecord => record != null;
    public bool HasBytes => bytes != null;

    public T Record => Decode(allowInconsistentData: false);
    public byte[] Bytes => bytes ??= ReflectionSerializer.SerializeToBytes(record!);

    public T Decode(bool allowInconsistentData) =>
        record ??=
            ReflectionDeserializer.DeserializeFromJSON<T>(Encoding.UTF8.GetString(bytes!), allowInconsistentData)
            ?? throw new FormatException($"{typeof(T).Name} is null.");

    /// <summary>Clears the bytes, so that they are made anew from the record when they are read next.</summary>
    public void ForgetBytes() => bytes = record == null ? bytes : null;

    /// <summary>Clears the record, so that a new one is made from the bytes when it is read next.</summary>
    public void ForgetRecord() => record = bytes == null ? record : null;
}
