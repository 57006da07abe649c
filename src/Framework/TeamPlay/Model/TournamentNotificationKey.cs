namespace Vantor.Orvane.TeamPlay;

/// Up to when the player has been told of ended tournaments.
public record struct TournamentNotificationKey(DateTime Timestamp)
{
    public override readonly string ToString() => $"[TournamentNotificationKey: {Timestamp}]";
}
