using Vantor.Orvane.TeamPlay;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

/// <summary>What the server's JSON says of a tournament: title, fee, weather, rule and prizes. Whatever is missing has a default.</summary>
public sealed class HalvikTournament(TeamPlaySession session, long tournamentID) : Tournament(session, tournamentID)
{
    public enum UIState
    {
        NotStarted,
        Active,
        ProcessingResults,
        Expired,
    }

    /// <summary>How long before its end a tournament can no longer be entered.</summary>
    public static readonly TimeSpan TournamentBufferTime = TimeSpan.FromMinutes(5);

    SecureValue entryFee = -1;
    EvaluatedTournament? completion;
    TeamPlayPrizeGroup[]? winnings;

    public ObjectDictionary TournamentInfo => TournamentData.GetChildDictionary("tournamentInfo");
    public ObjectDictionary LocationInfo => TournamentData.GetChildDictionary("locationInfo");

    public string Title => Text("title", "Fish Extravaganza!");

    /// <summary>The rule in words. One that names a weight or a length has a second form for metric players.</summary>
    public string Condition =>
        (Units.Imperial ? null : TournamentInfo.Get<string>("metricCondition")) ?? Text("condition", "Highest Fish Count");
    public int MinimumLevel => TournamentInfo.Get("minLevel", 0);

    /// <summary>The highest player level that may enter; -1 for no limit.</summary>
    public int MaximumLevel => TournamentInfo.Get("maxLevel", -1);

    /// <summary>How many of the fish that count are shown.</summary>
    public int DisplayCount => TournamentInfo.Get("displayCount", 0);
    public int EntryFee => entryFee < 0 ? entryFee = Math.Max(0, TournamentInfo.Get("fee", 100)) : entryFee;
    public CurrencyType EntryFeeCurrency => TournamentInfo.Get("premium", false) ? CurrencyType.Premium : CurrencyType.Basic;
    public bool EntryFeeIsVideo => TournamentInfo.Get("entryVideo", false);
    public bool AsksContactInfo => TournamentInfo.Get("asksContactInfo", false);
    public bool Retryable => TournamentInfo.Get("retryable", true);
    public bool DisplayEligibilityAlert => TournamentInfo.Get("displayEligibilityAlert", false);
    public string EligibilityAlertText => Text("eligibilityAlertText");
    public string ClaimMessageTitle => Text("claimMessageTitle");
    public string ClaimMessage => Text("claimMessage");
    public TimeSpan OutingDuration => Seconds("outingDuration", GameplayConfigurationConstants.Instance.DefaultTournamentOutingLength);
    public TimeSpan ExtraTime => Seconds("extraTime", 0);
    public DateTime BufferedEndDate => EndDate.Ticks < TournamentBufferTime.Ticks ? EndDate : EndDate - TournamentBufferTime;

    // `State` changes with replies only, while these two also go by the clock.
    public bool IsRunning => State == TournamentState.Active && GameTime.Now < EndDate;
    public bool TakesEntries => IsRunning && GameTime.Now < BufferedEndDate;

    public WeatherType Weather => Named<WeatherType>(LocationInfo.Get("weather", ""), "weather") ?? WeatherType.Sunny;

    public WaterConditionType WaterCondition =>
        (LocationInfo.Get<string>("waterCondition") is { } name ? Named<WaterConditionType>(name, "water condition") : null)
        ?? Weather.WaterCondition(0);

    public EvaluatedTournament Completion => completion ??= new(TournamentData.GetChildDictionary("completion"));

    /// <summary>The prizes, from the best place down.</summary>
    public TeamPlayPrizeGroup[] Winnings =>
        winnings ??= [.. RawWinnings.OfType<ObjectDictionary>().Select(static group => new TeamPlayPrizeGroup(group))];

    public Lake? Lake =>
        VeveduZoz.Instance.Lakes.FirstOrDefault(lake => lake.TournamentScheduleID == TournamentSchedule?.TournamentScheduleID);

    /// <summary>What the player's place is worth, as the unclaimed awards take it.</summary>
    public TournamentPrize Prize => new(TournamentID, Lake, CurrentPlayerPrize()?.Prizes);

    /// <summary>The player's place in words; empty without a score.</summary>
    public string Place =>
        CurrentPlayerPrize()?.Display
        ?? PlayerScore switch
        {
            null => "",
            { Value: 0 } => "No Entry",
            var score => $"Place {score.OverallRank}",
        };

    /// <summary>The player's result as the save keeps it.</summary>
    public TournamentResult Result =>
        new()
        {
            Title = Title,
            Place = Place,
            Rank = PlayerScore?.OverallRank ?? 0,
            Players = RegisteredPlayers,
            Lake = Lake?.ID,
            Award = CurrentPlayerPrize()?.Prizes.ToDictionary().ToJson(),
            ClaimMessage = ClaimMessage,
            ClaimMessageTitle = ClaimMessageTitle,
        };

    List<object?> RawWinnings => TournamentData?.GetValueOrDefault("winnings") is { } value ? value as List<object?> ?? [value] : [];

    protected override void WillUpdate() => (entryFee, completion, winnings) = (-1, null, null);

    public UIState DisplayState(DateTime time) =>
        time >= EndDate ? UIState.Expired
        : time < StartDate ? UIState.NotStarted
        : time >= BufferedEndDate ? UIState.ProcessingResults
        : UIState.Active;

    public void AddToContext(EvaluatorVariables context)
    {
        context["tournamentID"] = (double)TournamentID;
        context["tournamentScheduleID"] = (double)(TournamentSchedule?.TournamentScheduleID ?? 0);
        if (Lake is { } lake)
            context["Lake." + lake.ID] = 1;
        if (PlayerScore != null)
            TournamentResult.AddPlaceToContext(context, PlayerScore.OverallRank, RegisteredPlayers);
    }

    /// <summary>The prize of the player's place; null when it wins nothing.</summary>
    public TeamPlayPrizeGroup? CurrentPlayerPrize()
    {
        var context = new EvaluatorVariables();
        AddToContext(context);
        return GetPrize(context);
    }

    public TeamPlayPrizeGroup? GetPrize(EvaluatorVariables context) => Array.Find(Winnings, group => group.Applies(context));

    /// <summary>Invites friends. The callback gets the ids of those who were invited.</summary>
    public void ShareOnFBFeed(Action<string[]>? callback) =>
        FriendInvitation.Service?.Invoke(
            new(
                GameInfo.SharedTitle,
                $"Check out this new fishing tournament: {Title}!",
                "Can you win this tournament?",
                MostRecipients: 40
            ),
            callback
        );

    public ObjectDictionary GetViewConfiguration(string viewName) => TournamentInfo.GetChildDictionary("viewConfiguration", viewName);

    /// <summary>The text of a prize. `place` counts the prize groups from 0.</summary>
    public string PrizeDescription(int place) => GroupText(place, "prizeDescription");

    public string PlaceDisplay(int place) => GroupText(place, "placeDisplay");

    string GroupText(int place, string key) => (RawWinnings.ElementAtOrDefault(place) as ObjectDictionary).Get(key, "") ?? "";

    string Text(string key, string fallback = "") => TournamentInfo.Get(key, fallback) ?? fallback;

    TimeSpan Seconds(string key, double fallback) =>
        TimeSpan.FromSeconds(TournamentInfo.Get(key, fallback) is >= 0 and <= int.MaxValue and var seconds ? seconds : fallback);

    static T? Named<T>(string? name, string what)
        where T : struct, Enum
    {
        if (Enum.GetNames<T>().Contains(name, StringComparer.OrdinalIgnoreCase))
            return Enum.Parse<T>(name!, ignoreCase: true);
        Log.D($"Invalid {what} type {name}");
        return null;
    }
}
