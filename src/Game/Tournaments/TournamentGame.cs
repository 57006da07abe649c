using Vantor.Config;
using Vantor.Engine;
using Vantor.Orvane.TeamPlay;
using Vantor.Util;

/// The outing of one entry: against the clock, for a score. It lives on while the player changes places on the lake.
public sealed class TournamentGame(SaveGame saveGame, Lake lake, LakeLocation location, DateTime referenceTime, HalvikTournament tournament)
    : Game(saveGame, lake, location, referenceTime, tournament.Weather, tournament.WaterCondition),
        IScoredOuting
{
    const string ContextKey = "TournamentGame";
    const int RecastStep = 5;

    readonly OrderedDictionary<FishEntry, double> relevantFishByValue = [];
    bool reshowLoadoutForNewLocation;

    public HalvikTournament Tournament { get; } = tournament;
    public TimeSpan OutingDuration { get; } = tournament.OutingDuration;

    /// A whole number that carries the rule's decimals.
    public long TournamentScore { get; private set; }
    public bool CanSubmit => TournamentScore > 0;

    /// Seconds.
    public float TimeAdded { get; private set; }
    public int TimeAddedCount { get; private set; }

    /// Since a fish was last hooked.
    public int RecastCount { get; private set; }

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

    public void PrepareForNewOutingTo(LakeLocation location) => (Location, reshowLoadoutForNewLocation) = (location, true);

    public void AddTime(float seconds)
    {
        TimeAdded += seconds;
        TimeAddedCount++;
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
        RecastCount++;
    }

    public override void FishHooked() => RecastCount = 0;

    public override void CaughtFish(FishEntry fish)
    {
        base.CaughtFish(fish);
        var (rule, context) = (Tournament.Completion, GenerateContext());
        if (rule.EvaluateAction(SaveGame!, context))
            relevantFishByValue[fish] = rule.GetFishOrder(context);
    }

    public void TournamentScoreAvailable(long score) => TournamentScore = score;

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
                        callback?.Invoke(response, answered);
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
