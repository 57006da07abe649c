using Vantor.Config;
using Vantor.Engine;
using Vantor.Orvane.TeamPlay;
using Vantor.Util;

/// The outing of one entry: against the clock, for a score. It lives on while the player changes places on the lake, and also
/// while the game is closed.
public sealed class TournamentGame : Game, IScoredOuting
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
        // A new outing: the file may have another player's time.
        if (outing.Location == "")
            clock?.Write();
        else
            TakeUp(clock?.Read() ?? default);
        (outing.Location, outing.Day, outing.Ends) = (location.ID, referenceTime, tournament.EndDate);
        foreach (var (i, saved) in outing.Fish.Index())
        {
            var fish = saved.ToFishEntry();
            // The catalogue may have lost the species.
            if (fish.ReferenceFish == null)
                continue;
            FishBucket.AddFish(fish);
            if (outing.Values.TryGetValue(i, out var value))
                relevantFishByValue[fish] = value;
        }
    }

    /// Where the program ended. A cast that it cut off costs what a recast does, or ending it would be the cheaper one.
    void TakeUp((float Elapsed, bool IsCastOut) kept)
    {
        TimeElapsed = MathF.Max(outing.TimeElapsed, kept.Elapsed);
        if (!kept.IsCastOut)
            return;
        Recast();
        clock?.NoteCast(isOut: false);
    }

    /// The one that the player was on; null when there is none.
    public static TournamentGame? Resume(SaveGame saveGame, HalvikTournament tournament) =>
        saveGame.GameData.TeamPlay.Outings.GetValueOrDefault(tournament.TournamentID) is { } left
        && VeveduZoz.Instance.LakeLocations.Get(left.Location) is { Lake: { } lake } location
            ? new(saveGame, lake, location, left.Day, tournament)
            : null;

    public HalvikTournament Tournament { get; }
    public TimeSpan OutingDuration { get; }

    /// Until the score is taken or the player gives up.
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

    /// A whole number that carries the rule's decimals.
    public long TournamentScore => outing.Score;
    public bool CanSubmit => TournamentScore > 0;

    /// Seconds.
    public float TimeAdded => outing.TimeAdded;
    public int TimeAddedCount => outing.TimeAddedCount;

    /// Since a fish was last hooked.
    public int RecastCount => outing.RecastCount;

    public override List<string> ActiveLines => outing.Lines;
    public override bool TimedGame => true;
    public override float TimeRemaining => TimeAllowed - TimeElapsed;
    public override bool ShouldShowRewards => false;

    /// A new place counts once.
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

    /// The lure comes along.
    public void ComeAshore() => clock?.NoteCast(isOut: false);

    public void AddTime(float seconds)
    {
        outing.TimeAdded += seconds;
        outing.TimeAddedCount++;
        SaveGame!.SaveLocally();
    }

    /// Seconds that the next recast costs.
    public int RecastDuration()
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
        SaveGame!.SaveLocally();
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

    /// Those that count, the best first; equal ones as they were caught.
    public List<FishEntry> GetTournamentFish() =>
        [.. relevantFishByValue.OrderByDescending(static entry => entry.Value).Select(static entry => entry.Key)];

    /// The callback hears exactly once; it gets the tournament when the score was taken.
    public void SubmitScore(TeamPlayCallback<Tournament>? callback)
    {
        var (teamPlay, data, id) = (SaveGame!.TeamPlay, SaveGame.GameData.TeamPlay, Tournament.TournamentID);
        if (!CanSubmit)
            Fail(new(ErrorType.BadRequest));
        else if (ApplicationUtils.InternetReachability != Reachability.None)
            LogIn(isReachable: true);
        else
            ReachabilityChecker.Instance.CheckNow(LogIn);

        void LogIn(bool isReachable)
        {
            if (!isReachable)
            {
                Fail(new(ErrorType.NetworkError));
                return;
            }
            teamPlay.Login(error =>
            {
                if (teamPlay.Session.LocalPlayer.RegistrationState == LocalPlayerRegistrationState.ExistingPlayer)
                    Send(mayRepeat: true);
                else
                    Fail(error ?? new(ErrorType.PlayerNotFound));
            });
        }

        void Send(bool mayRepeat)
        {
            teamPlay.Session.LocalPlayer.ProfileData = teamPlay.CreateProfileData();
            Tournament.SubmitScore(
                TournamentScore,
                data.GetScoreSubmissions(id) + 1,
                (response, answered) =>
                {
                    if (response?.Error?.Type != ErrorType.NetworkError)
                        data.ScoreSubmitted(id);
                    // An earlier score whose answer was lost has used up this number.
                    if (mayRepeat && response?.Error?.Detail == ErrorTexts.ScoreNotValid)
                        Send(mayRepeat: false);
                    else
                    {
                        // Before the player sees the standings: a score that counts is not fished for again.
                        if (answered != null)
                            Close();
                        SaveGame.SaveLocally();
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
