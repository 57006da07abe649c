using System.Globalization;
using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Util;

namespace Halvik.LocalServer;

/// <summary>
/// A letter as its file has it: what is sent, and when it is due. That is a date, or so many days after the player's first visit.
/// </summary>
public sealed record Letter(long ID, ObjectDictionary Fields, DateTime? Date, int Days)
{
    public const string FolderName = "letters";
    const string WhenKey = "when";

    /// <summary>Reads a letter's file, in which the text may be a list of paragraphs. A mistake throws an `InvalidDataException`.</summary>
    public static Letter Read(string file)
    {
        var fields = ServerSettings.ReadFile(file);
        if (fields.GetValueOrDefault(InboxMessage.TextKey) is List<object?> paragraphs)
            fields[InboxMessage.TextKey] = string.Join("\n\n", paragraphs);
        fields.Remove(WhenKey, out var when);
        var date = InboxMessage.ParseDate(when as string);
        if (fields.Get(InboxMessage.IDKey, 0L) is not (> 0 and <= int.MaxValue and var id) || (when is string && date == null))
            throw new InvalidDataException(
                $"{file}: a letter needs a \"{InboxMessage.IDKey}\", and under \"{WhenKey}\" days or a date like 2026-12-24."
            );
        return new(id, fields, date, when is long or ulong or double ? (int)Convert.ToDouble(when, CultureInfo.InvariantCulture) : 0);
    }

    public bool IsDue(DateTime today, DateTime firstVisit) => Date is { } date ? date <= today : Days <= (today - firstVisit).Days;
}

/// <summary>
/// The letters of the content, and those in the server's own folder. Each is dated once for a player, when it is first due.
/// </summary>
sealed class InboxCalls(GameServer server) : CallGroup(server)
{
    public override Route[] Routes => [Route.Post(InboxManager.Path, List, largestBody: 64 << 10)];

    public override string Tables =>
        "CREATE TABLE IF NOT EXISTS letters (player INTEGER NOT NULL, letter INTEGER NOT NULL, date TEXT NOT NULL, PRIMARY KEY (player, letter))";

    ServerAnswer List(ServerRequest request)
    {
        var player = SessionCalls.ReadID(OrvaneWire.ReadRequest(request.Body).ReadPairs(), "userID") ?? 0;
        var firstSeen = Database.Number($"SELECT first_seen FROM players WHERE id = {player}");
        var today = Server.Now.Date;
        // The inbox may be checked before the game's first report. Then this is the player's first day, and nothing is stored.
        var firstVisit = firstSeen is { } time ? DateTime.UnixEpoch.AddMilliseconds(time).Date : today;
        var dates = Database
            .Query($"SELECT letter, date FROM letters WHERE player = {player}", static row => (row.GetInt64(0), row.GetString(1)))
            .ToDictionary();
        var messages = new List<object?>();
        foreach (var letter in ReadLetters())
        {
            if (!dates.TryGetValue(letter.ID, out var date))
            {
                if (!letter.IsDue(today, firstVisit))
                    continue;
                date = today.ToString(InboxMessage.DateFormat, CultureInfo.InvariantCulture);
                if (firstSeen != null)
                    Database.Execute($"INSERT INTO letters VALUES ({player}, {letter.ID}, {date})");
            }
            letter.Fields[InboxMessage.DateKey] = date;
            messages.Add(letter.Fields);
        }
        return ServerAnswer.Json(new() { [InboxManager.ContentTag] = messages });
    }

    /// <summary>
    /// Reads the letters anew for each call, so that a new one goes out at once. One in the server's own folder replaces a
    /// shipped one of the same id.
    /// </summary>
    IEnumerable<Letter> ReadLetters() =>
        ((string[])[Path.Combine(Server.Folder, Letter.FolderName), Server.LetterFolder])
            .Where(Directory.Exists)
            .SelectMany(static folder => Directory.GetFiles(folder, "*.json").Order(StringComparer.Ordinal))
            .Select(TryRead)
            .OfType<Letter>()
            .DistinctBy(static letter => letter.ID);

    static Letter? TryRead(string file)
    {
        try
        {
            return Letter.Read(file);
        }
        catch (Exception e) when (e is InvalidDataException or IOException or ArgumentException or UnauthorizedAccessException)
        {
            Log.TagE("Server", $"A letter is not sent: {e.Message}");
            return null;
        }
    }
}
