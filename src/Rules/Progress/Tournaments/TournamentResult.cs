using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

/// <summary>
/// What the end of a tournament has brought the player, as the server told it. It lies in the save, so it can be paid whatever
/// server or device the player has then.
/// </summary>
public sealed class TournamentResult : ReflectionSerializable
{
    public string Title = "";

    /// <summary>The place in words.</summary>
    public string Place = "";
    public int Rank,
        Players;

    /// <summary>The id of the lake; null for a tournament of no lake.</summary>
    [Optional]
    public string? Lake;

    /// <summary>The award as JSON; null when the place wins nothing.</summary>
    [Optional]
    public string? Award;

    /// <summary>What the player is told when they claim the prize; empty for nothing.</summary>
    public string ClaimMessage = "",
        ClaimMessageTitle = "";

    public TournamentPrize ToPrize(long tournamentID) =>
        new(
            tournamentID,
            VeveduZoz.Instance.Lakes.Get(Lake),
            Award == null ? null : AwardDataParser.Instance.ConstructFromDictionary(Json.ParseObject(Award), null)
        );

    /// <summary>Adds what the catalogue's rules can ask about a tournament.</summary>
    public void AddToContext(EvaluatorVariables context, long tournamentID)
    {
        var lake = VeveduZoz.Instance.Lakes.Get(Lake);
        context["tournamentID"] = (double)tournamentID;
        context["tournamentScheduleID"] = (double)(lake?.TournamentScheduleID ?? 0);
        if (lake != null)
            context["Lake." + lake.ID] = 1;
        AddPlaceToContext(context, Rank, Players);
    }

    public static void AddPlaceToContext(EvaluatorVariables context, int place, int players)
    {
        context["tournamentPlace"] = place;
        context["tournamentPlayers"] = players;
        context["tournamentPercentile"] = players == 0 ? 0 : (double)place / players;
    }
}
