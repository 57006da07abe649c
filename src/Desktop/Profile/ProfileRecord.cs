using System.Text.Json.Serialization;
using Vantor;

namespace Halvik.Desktop;

/// <summary>What the platform keeps about a game.</summary>
public sealed class ProfileRecord
{
    /// <summary>The name under which earlier versions filed the record of a game that belongs to no account.</summary>
    public const string Nobody = "";

    /// <summary>The records of the games that were played on this device, by their id.</summary>
    public static readonly KeptFile<OrderedDictionary<string, ProfileRecord>> File = new("profiles.json")
    {
        IsSound = static records => records.Values.All(static record => record is { IsSound: true }),
    };

    /// <summary>The one record that earlier versions kept for the whole device.</summary>
    public static readonly KeptFile<ProfileRecord> EarlierFile = new("profile.json") { IsSound = static record => record.IsSound };

    public sealed record Best(long Score, string? Tag, DateOnly Day);

    public string ID { get; init; } = $"local:{Guid.NewGuid():N}";

    /// <summary>The progress of each achievement in percent.</summary>
    public Dictionary<string, float> Achievements { get; init; } = [];
    public Dictionary<string, Dictionary<LeaderboardScope, Best>> Boards { get; init; } = [];

    [JsonIgnore]
    public bool IsEmpty => Achievements.Count == 0 && Boards.Count == 0;

    bool IsSound => Boards.Values.All(static bests => bests != null && bests.Values.All(static best => best != null));

    /// <summary>A copy that another thread can read while this record changes.</summary>
    public ProfileRecord Copy() =>
        new()
        {
            ID = ID,
            Achievements = new(Achievements),
            Boards = Boards.ToDictionary(static board => board.Key, static board => new Dictionary<LeaderboardScope, Best>(board.Value)),
        };

    /// <summary>Sets the progress of an achievement, which never goes back. False when nothing changed.</summary>
    public bool Advance(string achievementID, float percent)
    {
        if (percent <= Achievements.GetValueOrDefault(achievementID))
            return false;
        Achievements[achievementID] = percent;
        return true;
    }

    /// <summary>Submits a score. False when it is the best of neither the day, the week nor all time.</summary>
    public bool Submit(string boardID, Best score)
    {
        var beaten = Array.FindAll(
            Enum.GetValues<LeaderboardScope>(),
            scope => BestOn(boardID, scope, score.Day) is not { } best || best.Score < score.Score
        );
        Boards.TryAdd(boardID, []);
        foreach (var scope in beaten)
            Boards[boardID][scope] = score;
        return beaten.Length > 0;
    }

    /// <summary>The player's best score on a board; null when there is none, or only one of another day or week.</summary>
    public Best? BestOn(string boardID, LeaderboardScope scope, DateOnly today) =>
        Boards.GetValueOrDefault(boardID)?.GetValueOrDefault(scope) is { } best
        && scope switch
        {
            LeaderboardScope.Daily => best.Day == today,
            LeaderboardScope.Weekly => HouseScores.WeekOf(best.Day) == HouseScores.WeekOf(today),
            _ => true,
        }
            ? best
            : null;
}
