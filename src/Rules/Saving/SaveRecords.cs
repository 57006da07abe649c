/*
 * Turns a game into one text record and back. Writing wraps the entries of a MainData in a named
 * container; reading goes through the container, the version check, the decoding, the building of
 * the SaveGame and its validation, in that order. The first stage that fails decides the error
 * code, and the out value stays null unless all stages pass. Asking for a MainData stops after
 * decoding, so only the SaveGame overload validates.
 */
using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

/// <summary>Save games as records and back. Reading never throws: what is wrong comes back as an error. Any thread.</summary>
public static class SaveRecords
{
    const string ContainerName = nameof(MainData);

    public static readonly int CurrentAppVersion = VersionUtil.ConvertToInt(App.Version);

    /// <summary>The oldest version of the game that can read what this one writes.</summary>
    public const int MinAppVersion = 10700;

    static SaveRecords() => FreshStart.Add(static () => Encoding = SaveEncoding.Ascii85);

    /// <summary>The encoding of the records that are written; all three are read.</summary>
    public static SaveEncoding Encoding { get; set; } = SaveEncoding.Ascii85;

    /// <summary>
    /// Stamps the record with fresh metadata but leaves LastSaveData alone; the other overload
    /// keeps the metadata its data already has.
    /// </summary>
    public static string Write(SaveGame game) => Write(new MainData(game, NewMetadata()));

    public static string Write(MainData data) => SaveRecordFormat.Write(ContainerName, [.. data.Entries], Encoding);

    public static Metadata NewMetadata() => new(CurrentAppVersion, MinAppVersion);

    /// <summary>
    /// Checks the container only. The version and the contents of the entries are not looked at, so
    /// a whole record can still fail in Read.
    /// </summary>
    public static bool IsWhole(string record) => SaveRecordFormat.Read(record, ContainerName, out _).Code == ErrorCode.NoError;

    /// <summary>Reads a record and decodes all five entries.</summary>
    public static Error Read(string? record, out MainData? data, bool allowInconsistentData = false)
    {
        data = null;
        var error = SaveRecordFormat.Read(record, ContainerName, out var entries);
        if (error.Code != ErrorCode.NoError)
            return error;
        try
        {
            var found = new MainData(entries!);
            // The metadata are read before the other entries are decoded, so a record from a newer
            // version is reported as incompatible and not as damaged. With CurrentAppVersion at
            // 10750, a record that needs 10800 is refused here.
            var needed = found.Metadata.Record.MinAppVersion;
            if (needed > CurrentAppVersion)
                return new(
                    ErrorCode.IncompatibleData,
                    new ObjectDictionary { [Error.AppVersionKey] = VersionUtil.ConvertToString(needed) }
                );
            found.DeserializeAll(allowInconsistentData);
            // Assigned only after decoding, so a caller never receives half-decoded data.
            data = found;
            return Error.None;
        }
        catch (Exception e)
        {
            return Fail(ErrorCode.DeserializationError, e);
        }
    }

    public static Error Read(string? record, out SaveGame? game)
    {
        game = null;
        var error = Read(record, out MainData? data);
        return error.Code == ErrorCode.NoError ? Open(data!, out game) : error;
    }

    static Error Open(MainData data, out SaveGame? game)
    {
        game = null;
        SaveGame found;
        try
        {
            // Building and validating have separate try blocks, so that an exception here counts
            // as a DeserializationError and one below as a ValidationError.
            found = new SaveGame(data);
        }
        catch (Exception e)
        {
            return Fail(ErrorCode.DeserializationError, e);
        }
        try
        {
            // Emptied first, so that messages from earlier validations do not end up in the line
            // logged below.
            ReflectionSerializable.ClearValidationLog();
            if (!found.Validate())
            {
                EngineLog.Write(LogLevel.Error, $"Validate returned false. Log: {ReflectionSerializable.ValidationLog}");
                return new(ErrorCode.ValidationError);
            }
        }
        catch (Exception e)
        {
            return Fail(ErrorCode.ValidationError, e);
        }
        game = found;
        return Error.None;
    }

    static Error Fail(ErrorCode code, Exception exception)
    {
        EngineLog.Write(LogLevel.Exception, exception.ToString());
        return new(code, exception);
    }
}
