using Vantor.Config;
using Vantor.Engine;
using Vantor.Orvane.TeamPlay;
using Vantor.Saving;
using Vantor.Util;
using Error = Vantor.Orvane.TeamPlay.Error;

namespace Halvik;

/// <summary>
/// The outing of one entry: against the clock, for a score. It lives on while the player changes places on the lake, and also
/// while the game is closed.
/// </summary>
public sealed class TournamentGame : Game
{
    const string ContextKey = "TournamentGame";
    const int RecastStep = 5;

    readonly OrderedDictionary<FishEntry, double> relevantFishByValue = [];
    readonly TournamentOuting outing;
    readonly OutingClock? clock;
    bool reshowLoadoutForNewLocation;

    public TournamentGame(SaveGame saveGame, Lake lake, LakeLocation location, DateTime referenceTime, HalvikTournament tournament)
        : base(saveGame, lake, location, referenceTime, tournament.Weather, tournament.WaterCondition)
    {
        (Tournament, OutingDuration) = (tournament, tournament.OutingDuration);
        var data = saveGame.GameData.TeamPlay;
        outing = data.Outings.GetValueOrDefault(tournament.TournamentID) ?? new();
        if (IsUnderWay)
            clock = new(data.PlayerID, tournament.TournamentID, data.GetNumberOfEntriesInTournament(tournament.TournamentID));
        // This is a new outing, and the file may have another player's time.
        if (outing.Location == "")
            clock?.Write();
        else
            TakeUp(clock?.Read() ?? default);
        (outing.Location, outing.Day, outing.Ends) = (location.ID, referenceTime, tournament.EndDate);
        foreach (var (i, saved) in outing.Fish.Index())
        {
            var fish = saved.ToFishEntry();
            // The catalogue may no longer have the species.
            if (fish.ReferenceFish == null)
                continue;
            FishBucket.AddFish(fish);
            if (outing.Values.TryGetValue(i, out var value))
                relevantFishByValue[fish] = value;
        }
    }

    /// <summary>
    /// Continues from where the program ended. A cast that was interrupted costs as much time as a recast, or ending the
    /// program would be the cheaper way.
    /// </summary>
    void TakeUp((float Elapsed, bool IsCastOut) kept)
    {
        TimeElapsed = MathF.Max(outing.TimeElapsed, kept.Elapsed);
        if (!kept.IsCastOut)
            return;
        Recast();
        clock?.NoteCast(isOut: false);
    }

    /// <summary>The outing that the player was on; null when there is none.</summary>
    public static TournamentGame? Resume(SaveGame saveGame, HalvikTournament tournament) =>
        saveGame.GameData.TeamPlay.Outings.GetValueOrDefault(tournament.TournamentID) is { } left
        && VeveduZoz.Instance.LakeLocations.Get(left.Location) is { Lake: { } lake } location
            ? new(saveGame, lake, location, left.Day, tournament)
            : null;

    public HalvikTournament Tournament { get; }
    public TimeSpan OutingDuration { get; }

    /// <summary>Whether the outing is under way: until the score is accepted or the player gives up.</summary>
    public bool IsUnderWay => SaveGame!.GameData.TeamPlay.Outings.GetValueOrDefault(Tournament.TournamentID) == outing;

    public override float TimeElapsed
    {
        get => outing.TimeElapsed;
        set
        {
            outing.TimeElapsed = value;
            clock?.Note(value);
        }
    }

    /// <summary>The score as a whole number, which has the decimals of the tournament's rule.</summary>
    public long TournamentScore => outing.Score;
    public bool CanSubmit => TournamentScore > 0;

    /// <summary>The seconds that the player was given on top of the outing's own.</summary>
    public float TimeAdded => outing.TimeAdded;
    public int TimeAddedCount => outing.TimeAddedCount;

    /// <summary>How many recasts there were since a fish was last hooked.</summary>
    public int RecastCount => outing.RecastCount;

    public override List<string> ActiveLines => outing.Lines;
    public override bool TimedGame => true;
    public override float TimeRemaining => TimeAllowed - TimeElapsed;
    public override bool ShouldShowRewards => false;
    public override bool GoesOnAshore => true;
    public override AfterCatch AfterCatch => AfterCatch.Standings;

    /// <summary>Whether the choice of gear is shown, which it is once for each new place.</summary>
    public override bool ShouldShowLoadout
    {
        get
        {
            (var hasMoved, reshowLoadoutForNewLocation) = (reshowLoadoutForNewLocation, false);
            return hasMoved || TimeElapsed == 0;
        }
    }

    float TimeAllowed => TimeAdded + (float)OutingDuration.TotalSeconds;

    public static TournamentGame? TournamentGameFromContext(EvaluatorVariables? context) =>
        context?.GetContextValue<TournamentGame>(ContextKey);

    public void PrepareForNewOutingTo(LakeLocation location) =>
        (Location, outing.Location, reshowLoadoutForNewLocation) = (location, location.ID, true);

    public override void StartFishing(CastResult castResult)
    {
        base.StartFishing(castResult);
        clock?.NoteCast(isOut: true);
    }

    public override void EndFishing(GameFishingEndReason reason)
    {
        base.EndFishing(reason);
        clock?.NoteCast(isOut: false);
    }

    public override void ComeAshore() => clock?.NoteCast(isOut: false);

    public void AddTime(float seconds)
    {
        outing.TimeAdded += seconds;
        outing.TimeAddedCount++;
        SaveGame!.SaveNow();
    }

    public override int RecastDuration()
    {
        var context = new EvaluatorVariables();
        SaveGame!.AddToContext(context);
        AddToContext(context);
        context["Recast.Count"] = RecastCount;
        return VeveduZoz.Instance.GetIntValue("Recast.ElapsedTime", context, RecastStep * (RecastCount + 1));
    }

    public override void Recast()
    {
        TimeElapsed = MathF.Min(TimeElapsed + RecastDuration(), TimeAllowed);
        outing.RecastCount++;
        SaveGame!.SaveNow();
    }

    public override void FishHooked() => outing.RecastCount = 0;

    public override void CaughtFish(FishEntry fish)
    {
        base.CaughtFish(fish);
        var (rule, context) = (Tournament.Completion, GenerateContext());
        if (rule.EvaluateAction(SaveGame!, context))
            outing.Values[outing.Fish.Count] = relevantFishByValue[fish] = rule.GetFishOrder(context);
        outing.Fish.Add(new(fish));
    }

    public void TournamentScoreAvailable(long score) => outing.Score = score;

    public override void EndOuting()
    {
        base.EndOuting();
        Close();
    }

    void Close()
    {
        if (IsUnderWay)
            SaveGame!.GameData.TeamPlay.Outings.Remove(Tournament.TournamentID);
    }

    /// <summary>The fish that count, the best first; equal ones in the order of the catches.</summary>
    public List<FishEntry> GetTournamentFish() =>
        [.. relevantFishByValue.OrderByDescending(static entry => entry.Value).Select(static entry => entry.Key)];

    /// <summary>Submits the score. The callback is called exactly once, with the tournament when the score was accepted.</summary>
    public void SubmitScore(TeamPlayCallback<Tournament>? callback)
    {
        var (teamPlay, data, id) = (SaveGame!.TeamPlay, SaveGame.GameData.TeamPlay, Tournament.TournamentID);
        if (!CanSubmit)
            Fail(new(ErrorType.BadRequest));
        else if (ApplicationUtils.InternetReachability != Reachability.None)
            LogIn(mayRepeat: true);
        else
            ReachabilityChecker.Instance.CheckNow(isReachable =>
            {
                if (isReachable)
                    LogIn(mayRepeat: true);
                else
                    Fail(new(ErrorType.NetworkError));
            });

        void LogIn(bool mayRepeat) =>
            teamPlay.Login(error =>
            {
                var player = teamPlay.Session.LocalPlayer;
                // The outing of a new player began at another server, such as the one inside their other computer.
                if (player.RegistrationState == LocalPlayerRegistrationState.NewPlayer)
                    teamPlay.Profile.UpdateProfileIfNecessary((response, _) => Continue(response?.Error), registerIfNecessary: true);
                else
                    Continue(error);

                void Continue(Error? failure)
                {
                    if (player.RegistrationState == LocalPlayerRegistrationState.ExistingPlayer)
                        Send(mayRepeat);
                    else
                        Fail(failure ?? new(ErrorType.PlayerNotFound));
                }
            });

        void Send(bool mayRepeat)
        {
            teamPlay.Session.LocalPlayer.ProfileData = teamPlay.Profile.CreateProfileData();
            Tournament.SubmitScore(
                TournamentScore,
                data.GetScoreSubmissions(id) + 1,
                (response, answered) =>
                {
                    if (response?.Error?.Type != ErrorType.NetworkError)
                        data.ScoreSubmitted(id, taken: answered == null ? 0 : TournamentScore);
                    // This number was used by an earlier score whose answer was lost, or the server has begun anew.
                    if (mayRepeat && (response?.Error?.Detail == ErrorTexts.ScoreNotValid || !teamPlay.HasAnswer))
                        LogIn(mayRepeat: false);
                    else
                    {
                        // Saved before the player sees the standings, so that nobody can fish again for a score that counts.
                        if (answered != null)
                            Close();
                        SaveGame.SaveNow();
                        callback?.Invoke(response, answered);
                    }
                }
            );
        }

        void Fail(Error error) => callback?.Invoke(new() { Error = error, ResponseTime = default }, null);
    }

    protected override void AddToContext(EvaluatorVariables context)
    {
        base.AddToContext(context);
        context["Game.Mode"] = 2;
        context["Tournament.ID"] = (double)Tournament.TournamentID;
        context["Tournament.Schedule"] = (double)Tournament.TournamentSchedule.TournamentScheduleID;
        context["Outing.Duration"] = Tournament.OutingDuration.TotalSeconds;
        context.SetContextValue(ContextKey, this);
    }
}
