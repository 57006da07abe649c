namespace Vantor.Orvane.TeamPlay;

/// <summary>Up to when the player has been told of ended tournaments.</summary>
public record struct TournamentNotificationKey(DateTime Timestamp)
{
    public override readonly string ToString() => $"[TournamentNotificationKey: {Timestamp}]";
}
