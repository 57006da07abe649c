/*
 * Describes an installation by values fixed at construction and an id that can be set later,
 * guarded by a lock. The comparisons build on `Description`, which leaves out the version names,
 * and differ in how they treat the id. `Write` and `Read` store the installation in a binary form,
 * with versions as numbers. `EncodeVersion` and `DecodeVersion` convert between those numbers and
 * text.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using Vantor.Util;

namespace Vantor.Orvane;

/// <summary>This installation: the game's version on a kind of device, and the id that the backend gave it.</summary>
public sealed partial class AppInstance(
    long version,
    string versionName,
    string deviceType,
    long osVersion,
    string osVersionName,
    int screenWidth,
    int screenHeight,
    int deviceWidth,
    int deviceHeight
)
{
    /// <summary>
    /// The id is the only state that changes, and both accessors take this lock, so a reader on
    /// another thread sees a whole, current value.
    /// </summary>
    readonly Lock appInstanceIDLock = new();
    ulong appInstanceID;

    public AppInstance()
        : this(0, "", "", 0, "", 0, 0, 0, 0) { }

    public long Version => version;
    public string VersionName => versionName;
    public string DeviceType => deviceType;
    public long OsVersion => osVersion;
    public string OsVersionName => osVersionName;
    public int ScreenWidth => screenWidth;
    public int ScreenHeight => screenHeight;
    public int DeviceWidth => deviceWidth;
    public int DeviceHeight => deviceHeight;

    (long, string, long, int, int, int, int) Description =>
        (Version, DeviceType, OsVersion, ScreenWidth, ScreenHeight, DeviceWidth, DeviceHeight);

    /// <summary>The id that the backend gave this installation; 0 while there is none.</summary>
    public ulong GetAppInstanceID()
    {
        lock (appInstanceIDLock)
            return appInstanceID;
    }

    public void SetAppInstanceID(ulong id)
    {
        lock (appInstanceIDLock)
            appInstanceID = id;
    }

    /// <summary>
    /// Version names are not compared, so an installation read back as 1.7 still equals the one
    /// named 1.7.0.
    /// </summary>
    public bool EqualsExceptForAppInstanceID(AppInstance other) => Description == other.Description;

    /// <summary>
    /// A shared id is enough even if the version or screen has changed. Two ids of 0 prove nothing,
    /// and then the description decides.
    /// </summary>
    public bool Matches(AppInstance other) =>
        (GetAppInstanceID() is not 0 and var id && id == other.GetAppInstanceID()) || EqualsExceptForAppInstanceID(other);

    public override bool Equals(object? obj) =>
        obj is AppInstance other && EqualsExceptForAppInstanceID(other) && GetAppInstanceID() == other.GetAppInstanceID();

    /// <summary>
    /// Setting the id changes the hash, so it must not happen while the object is a key in a
    /// dictionary or set.
    /// </summary>
    public override int GetHashCode() => HashCode.Combine(Description, GetAppInstanceID());

    /// <summary>
    /// The order and widths must mirror `Read`, which expects the id at the end: only output
    /// written with `includeAppInstanceID` can be read back by it.
    /// </summary>
    public void Write(ExtendedDataOutputStream output, bool includeAppInstanceID)
    {
        output.WriteUnsignedInt(Version);
        output.WriteUTF(DeviceType);
        output.WriteUnsignedInt(OsVersion);
        // Two bytes each, read back as unsigned, so sizes from 0 to 65535 survive.
        foreach (var size in (int[])[ScreenWidth, ScreenHeight, DeviceWidth, DeviceHeight])
            output.WriteShort(size);
        if (includeAppInstanceID)
            output.WriteUnsignedLong(GetAppInstanceID());
    }

    /// <summary>
    /// Reads a stored installation. Names of versions are not stored but made from their numbers, so that 1.7.0 comes back as
    /// 1.7.
    /// </summary>
    public static AppInstance Read(ExtendedDataInputStream input)
    {
        // C# evaluates these calls, and the constructor's arguments below, from left to right,
        // which is the order in the stream.
        var (version, deviceType, os) = (input.ReadUnsignedInt(), input.ReadUTF(), input.ReadUnsignedInt());
        var read = new AppInstance(
            version,
            DecodeVersion(version),
            deviceType,
            os,
            DecodeVersion(os),
            input.ReadUnsignedShort(),
            input.ReadUnsignedShort(),
            input.ReadUnsignedShort(),
            input.ReadUnsignedShort()
        );
        read.SetAppInstanceID(input.ReadUnsignedLong());
        return read;
    }

    /// <summary>A version as a number. The first four numbers of the text take one byte each, from the top; 0 when there is none.</summary>
    public static long EncodeVersion(string? text)
    {
        // Takes the first match anywhere in the text, so `v1.7.0-beta` counts as 1.7.0.
        if (VersionPattern().Match(text ?? "") is not { Success: true } match)
            return 0;
        try
        {
            long code = 0;
            var parts = match.Value.Split('.');
            // The shifts are 24, 16, 8 and 0, and missing parts stay zero. 1.7.0 gives 1 *
            // 16777216 + 7 * 65536 = 17235968.
            for (var i = 0; i < parts.Length; i++)
                code |= (long)int.Parse(parts[i], CultureInfo.InvariantCulture) << (24 - 8 * i);
            return code;
        }
        catch (OverflowException e)
        {
            // A part too large for an `int`, such as 3000000000, ends here and counts as no
            // version.
            Orvane.LogWarning($"Invalid version number {text} {e.Message}");
            return 0;
        }
    }

    public static string DecodeVersion(long code)
    {
        List<byte> parts = [(byte)(code >> 24), (byte)(code >> 16), (byte)(code >> 8), (byte)code];
        // Drops zeros at the end but keeps the first number: 17235968 gives 1, 7, 0, 0 and then
        // 1.7, while 0 gives "0" and not an empty text.
        while (parts is [_, .., 0])
            parts.RemoveAt(parts.Count - 1);
        return string.Join('.', parts);
    }

    /// <summary>
    /// Matches at most four numbers, which keeps the shift in `EncodeVersion` from going below
    /// zero; of 1.2.3.4.5 the last is ignored.
    /// </summary>
    [GeneratedRegex(@"([0-9]+\.){0,3}[0-9]+")]
    private static partial Regex VersionPattern();
}
