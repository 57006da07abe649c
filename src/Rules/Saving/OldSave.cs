using Vantor.Engine;
using Vantor.Saving;

namespace Halvik;

/// <summary>A game among the old saves that somebody may want back.</summary>
public sealed record OldSave(string Record, MainData Data)
{
    const int Most = 20;

    Metadata Writer => Data.Metadata.Record;

    /// <summary>
    /// The old saves that were kept last, newest first. Damaged ones and games that were hardly begun are left out. Those of other players
    /// come last: whoever signed in by a wrong name finds the right one there.
    /// </summary>
    public static OldSave[] List()
    {
        List<OldSave> own = [],
            others = [];
        // Reading one takes some milliseconds, and there can be a hundred.
        foreach (var save in ReadAll().DistinctBy(static save => (save.Writer.SaveDate, save.Writer.SavingDeviceID)))
        {
            (HalvikSaveManager.Instance?.Account.IsOfAnotherPlayer(save.Data.Identity.Record) == true ? others : own).Add(save);
            if (own.Count == Most)
                break;
        }
        return [.. own.Concat(others).Take(Most)];
    }

    static IEnumerable<OldSave> ReadAll() =>
        SaveCopies
            .Files.Select(ReadFile)
            .Where(static record => record != "")
            .Select(static record =>
                SaveRecords.Read(record, out SaveGame? game).Code == ErrorCode.NoError && game!.HasNontrivialData()
                    ? new OldSave(record, game.LastSaveData!)
                    : null
            )
            .OfType<OldSave>();

    static string ReadFile(string path)
    {
        try
        {
            return File.ReadAllText(path);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            EngineLog.Write(LogLevel.Warning, $"An old save cannot be read: {e.Message}");
            return "";
        }
    }
}
