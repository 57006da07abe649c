/*
 * Writes and reads a save's outer object stream. `Write` emits the records by hand: header,
 * library, the class with its member names and types, one reference per member, then the arrays
 * themselves and an end mark. `Read` leaves the parsing to `NrbfDecoder` and collects the byte
 * arrays by member name. Both leave the stream open.
 */
using System.Formats.Nrbf;
using System.Text;

namespace Vantor.Saving;

/// <summary>The object stream of a save: one object whose members are named byte arrays, in the .NET binary format (MS-NRBF).</summary>
public static class SaveContainer
{
    enum Record : byte
    {
        Header = 0,
        ClassWithMembersAndTypes = 5,
        MemberReference = 9,
        MessageEnd = 11,
        Library = 12,
        PrimitiveArray = 15,
    }

    const byte PrimitiveArrayMember = 7,
        ByteElement = 2;
    /// <summary>
    /// Ids must be unique within the stream; arrays count up from 3, so the third member's array
    /// has id 5.
    /// </summary>
    const int RootId = 1,
        LibraryId = 2,
        FirstArrayId = 3;

    public static void Write(Stream stream, string className, IReadOnlyCollection<KeyValuePair<string, byte[]>> members)
    {
        using var writer = new BinaryWriter(stream, Encoding.UTF8, leaveOpen: true);
        writer.Write((byte)Record.Header);
        // The root's id, the header id, then major version 1 and minor version 0 of the format.
        foreach (var value in (int[])[RootId, -1, 1, 0])
            writer.Write(value);
        writer.Write((byte)Record.Library);
        writer.Write(LibraryId);
        writer.Write("Halvik.Game, Version=0.0.0.0, Culture=neutral, PublicKeyToken=null");

        writer.Write((byte)Record.ClassWithMembersAndTypes);
        writer.Write(RootId);
        writer.Write(className);
        writer.Write(members.Count);
        foreach (var (name, _) in members)
            writer.Write(name);
        // The format wants the kinds of all members first, then the element types of all, so these
        // loops cannot be merged.
        foreach (var _ in members)
            writer.Write(PrimitiveArrayMember);
        foreach (var _ in members)
            writer.Write(ByteElement);
        writer.Write(LibraryId);
        // The references point forward to arrays written below. `members` must enumerate in the
        // same order each time, or names and contents would be mismatched.
        for (var i = 0; i < members.Count; i++)
        {
            writer.Write((byte)Record.MemberReference);
            writer.Write(FirstArrayId + i);
        }

        var id = FirstArrayId;
        foreach (var (_, bytes) in members)
        {
            writer.Write((byte)Record.PrimitiveArray);
            writer.Write(id++);
            writer.Write(bytes.Length);
            writer.Write(ByteElement);
            writer.Write(bytes);
        }
        writer.Write((byte)Record.MessageEnd);
    }

    /// <summary>
    /// Reads the root object's name and members. Members that are no byte arrays are left out. Throws when the stream is damaged.
    /// </summary>
    public static (string ClassName, Dictionary<string, byte[]> Members) Read(Stream stream)
    {
        var root = NrbfDecoder.DecodeClassRecord(stream, leaveOpen: true);
        var members = new Dictionary<string, byte[]>();
        // The raw value is tested by type, so a null or different member is skipped without an
        // exception.
        foreach (var name in root.MemberNames)
            if (root.GetRawValue(name) is SZArrayRecord<byte> array)
                members[name] = array.GetArray();
        return (root.TypeName.FullName, members);
    }
}
