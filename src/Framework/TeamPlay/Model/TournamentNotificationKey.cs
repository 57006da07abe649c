namespace Vantor.Orvane.TeamPlay;

/// <summary>The time up to which the player has been told of ended tournaments.</summary>
public record struct TournamentNotificationKey(DateTime Timestamp)
{
    public override readonly string ToString() => $"[TournamentNotificationKey: {Timestamp}]";
}
