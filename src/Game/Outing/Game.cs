using Vantor.Config;
using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

/// One outing: the player fishing one place until they leave for a map. Plain data; the fishing scene plays it.
public abstract class Game
{
    public const string FishingBeganNotification = "GameFishingBegan";
    public const string FishingEndedNotification = "GameFishingEnded";
    public const string FishCaughtNotification = "GameFishCaught";
    public const string CastResultKey = "cast";
    public const string EndReasonKey = "reason";
    public const string FishKey = "fish";
    const string ContextKey = "Game";
    const int GreatCatchRankLimit = 10;

    /// The outing whose catch the boards are answering: the only one that a high score pays.
    static Game? current;

    static Game() => FreshStart.Add(static () => current = null);

    public Player Player { get; }
    public SaveGame? SaveGame { get; }
    public FishBucket FishBucket { get; } = new();

    /// Seconds that the player was fishing; the phases count them.
    public virtual float TimeElapsed { get; set; }

    /// Game time of the last cast.
    public float CastTime { get; private set; }
    public float CastTimeElapsed => Clock.Time - CastTime;
    public CastResult? LastCastResult { get; private set; }

    /// It made it onto a board.
    public bool LastFishWasGreatCatch => GreatCatchAward != null;

    /// What the places of the last fish on the boards have paid so far; null while it has none.
    public AwardData? GreatCatchAward { get; private set; }

    public Lake Lake { get; }
    public LakeLocation Location { get; protected set; }

    /// Names the variant of the population; there is only one.
    public string PopulationModifier { get; } = "normal";
    public WeatherType Weather { get; set; }
    public WaterConditionType WaterCondition { get; set; }

    /// Its day is the day of the outing, however long that lasts.
    public DateTime ReferenceTime { get; }

    /// Ids of the lines already paid for on this outing.
    public virtual List<string> ActiveLines { get; } = [];

    protected Game(
        SaveGame? saveGame,
        Lake lake,
        LakeLocation location,
        DateTime referenceTime,
        WeatherType weather,
        WaterConditionType waterCondition
    )
    {
        (SaveGame, Lake, Location, ReferenceTime, Weather, WaterCondition) = (
            saveGame,
            lake,
            location,
            referenceTime,
            weather,
            waterCondition
        );
        Player = new(this, saveGame);
        NotificationCenter.DefaultCenter.AddObserver(HighScorePosted, EvaluatedLeaderboard.HighScorePostedNotification);
    }

    public abstract bool TimedGame { get; }
    public abstract float TimeRemaining { get; }

    /// Begin with the choice of gear.
    public abstract bool ShouldShowLoadout { get; }

    /// A line can snap and gear run out.
    public virtual bool CanFail => true;
    public virtual bool ShouldShowRewards => true;

    /// On the time that a fish waits at the lure before it lets go.
    public virtual float WaitAtLureTimeModifier => 1;

    /// On a lure's attraction.
    public virtual float TextureSizeAdjust(float baseValue) => baseValue;

    public virtual void FishHooked() { }

    public virtual void Recast() { }

    public virtual void StartFishing(CastResult castResult)
    {
        LastCastResult = castResult;
        if (castResult.Hotspot == HotspotType.Secret)
            SaveGame?.Lakes.DiscoverSecretHotspot(this);
        CastTime = Clock.Time;
        if (TakeLineIntoUse() is { } line)
            SaveGame?.Inventory.Spend(line.ID, 1);
        Post(FishingBeganNotification, new() { [CastResultKey] = castResult });
    }

    /// The selected line, unless it has been paid for on this outing.
    protected FishingLine? TakeLineIntoUse()
    {
        if (Player.SelectedLine is not { } line || ActiveLines.Contains(line.ID))
            return null;
        ActiveLines.Add(line.ID);
        return line;
    }

    public virtual void EndFishing(GameFishingEndReason reason) =>
        Post(FishingEndedNotification, new() { [CastResultKey] = LastCastResult, [EndReasonKey] = reason });

    public virtual void CaughtFish(FishEntry fish)
    {
        (current, GreatCatchAward) = (this, null);
        FishBucket.AddFish(fish);
        AnalyticsEvents.CaughtFish(this, fish);
        EvaluateActions(VeveduZoz.Instance.AfterCatchActions);
        Post(FishCaughtNotification, new() { [FishKey] = fish });
    }

    public virtual void EndOuting()
    {
        SaveGame?.Schedule.GameComplete(madeACast: LastCastResult != null, wasTournament: this is TournamentGame);
        EvaluateActions(VeveduZoz.Instance.AfterOutingActions);
        SaveGame?.TeamPlay.UpdateProfileIfNecessary(null, registerIfNecessary: false);
        StopListening();
    }

    protected void StopListening()
    {
        NotificationCenter.DefaultCenter.RemoveObserver(this);
        if (current == this)
            current = null;
    }

    void EvaluateActions(EvaluatedActionDatabase actions)
    {
        if (SaveGame != null)
            actions.Evaluate(SaveGame, GenerateContext());
    }

    /// Writes the landed fish into the records and saves. The rules of the catch have run: they saw the records before it.
    public void UpdateRecord(FishEntry fish, string? name)
    {
        SaveGame?.GameData.Fish.CaughtFish(this, fish, name);
        SaveLocally();
    }

    void SaveLocally()
    {
        if (SaveGame != null && SaveGame == SaveGameExtensions.CurrentSaveGame)
            AbstractSaveManager.AbstractInstance?.SaveData(synchronize: false);
    }

    /// A score of the last catch came back from its board, maybe long after it.
    void HighScorePosted(Notification notification)
    {
        if (
            current != this
            || SaveGame?.Tutorials.HasSeenTutorial(Tutorial.ClaimDialog) != true
            || notification.UserInfo.Get("rank", 0) is not (>= 1 and <= GreatCatchRankLimit)
        )
            return;
        GreatCatchAward ??= new();
        foreach (var entry in AwardID.GreatCatch.GetAwardData(SaveGame).ApplyWhatFits(SaveGame, "highScore"))
            GreatCatchAward.Add(entry);
        SaveLocally();
    }

    void Post(string name, ObjectDictionary about) => NotificationCenter.DefaultCenter.PostNotification(name, this, about);

    /// What the catalogue's rules can ask about this outing.
    public EvaluatorVariables GenerateContext()
    {
        var context = new EvaluatorVariables();
        SaveGame?.AddToContext(context);
        FishBucket.AddToContext(context, this);
        AddToContext(context);
        return context;
    }

    public static Game? GameFromContext(EvaluatorVariables? context) => context?.GetContextValue<Game>(ContextKey);

    protected virtual void AddToContext(EvaluatorVariables context)
    {
        context.SetContextValue(ContextKey, this);
        context["CatchDuration"] = CastTimeElapsed;
        context["Outing.Elapsed"] = TimeElapsed;
        context[$"Weather.{Weather}"] = 1;
        context[$"WaterCondition.{WaterCondition}"] = 1;
        context[$"Lake.{Lake.ID}"] = 1;
        context[$"Location.{Location.ID}"] = 1;
        foreach (
            var (kind, id) in new[]
            {
                ("Lure", Player.FinalLure?.ID),
                ("Rod", Player.SelectedRod?.ID),
                ("Reel", Player.SelectedReel?.ID),
                ("Line", Player.SelectedLine?.ID),
            }
        )
            if (id != null)
                context[$"{kind}.{id}"] = 1;
        if (LastCastResult != null)
            context["Cast.Accuracy"] = LastCastResult.Accuracy;
    }

    /// The fish is gone, with the lure and some line.
    public void UpdateInventoryForEscapedFish() => SubtractInventory("FishFight.Line.SnapCost");

    public void UpdateInventoryForCutLine() => SubtractInventory("FishFight.Line.CutCost");

    void SubtractInventory(string lineCost)
    {
        if (SaveGame?.Inventory is not { } inventory)
            return;
        if (Player.SelectedLure is { } lure)
            inventory.Spend(lure.ID, 1);
        if (Player.SelectedLine is { } line)
        {
            inventory.Subtract(line.ID, VeveduZoz.Instance.GetIntValue(lineCost, GenerateContext(), 3));
            if (inventory[line.ID] < 1)
                ActiveLines.Remove(line.ID);
        }
        SaveLocally();
    }

    public void UpdateInventoryForLureFound(Lure? lureWon)
    {
        if (lureWon != null)
            SaveGame?.Inventory.AwardInGame(lureWon.ID, 1);
    }

    /// Saltwater gear goes to saltwater lakes, all other gear to the others. The category is a shop item's second tag.
    public bool GearAllowed(string? category) => category == "saltwater" == Lake.IsSaltwater;
}
