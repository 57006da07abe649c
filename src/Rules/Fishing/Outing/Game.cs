using Vantor.Config;
using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

/// <summary>One outing: the player fishing one place until they leave for a map. Plain data; the fishing scene plays it.</summary>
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

    /// <summary>The outing whose last catch was submitted to the boards, and which a high score pays.</summary>
    static Game? current;

    static Game() => FreshStart.Add(static () => current = null);

    public Player Player { get; }
    public SaveGame? SaveGame { get; }
    public FishBucket FishBucket { get; } = new();

    /// <summary>Seconds that the player was fishing; the phases count them.</summary>
    public virtual float TimeElapsed { get; set; }

    /// <summary>Game time of the last cast.</summary>
    public float CastTime { get; private set; }
    public float CastTimeElapsed => Clock.Time - CastTime;
    public CastResult? LastCastResult { get; private set; }

    /// <summary>Whether the last fish reached a place on a board.</summary>
    public bool LastFishWasGreatCatch => GreatCatchAward != null;

    /// <summary>What the places of the last fish on the boards have paid so far; null while it has none.</summary>
    public AwardData? GreatCatchAward { get; private set; }

    public Lake Lake { get; }
    public LakeLocation Location { get; protected set; }

    /// <summary>The name of the variant of the fish population, of which there is only one.</summary>
    public string PopulationModifier { get; } = "normal";
    public WeatherType Weather { get; set; }
    public WaterConditionType WaterCondition { get; set; }

    /// <summary>The time at which the outing began. Its day counts however long the outing lasts.</summary>
    public DateTime ReferenceTime { get; }

    /// <summary>Ids of the lines already paid for on this outing.</summary>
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
        SaveGame = saveGame;
        Lake = lake;
        Location = location;
        ReferenceTime = referenceTime;
        Weather = weather;
        WaterCondition = waterCondition;
        Player = new(this, saveGame);
        NotificationCenter.DefaultCenter.AddObserver(HighScorePosted, EvaluatedLeaderboard.HighScorePostedNotification);
    }

    public abstract bool TimedGame { get; }
    public abstract float TimeRemaining { get; }

    /// <summary>Whether the outing goes on while the player is ashore or the game is closed.</summary>
    public virtual bool GoesOnAshore => false;

    /// <summary>Whether the player may leave before the outing is over.</summary>
    public virtual bool CanLeave => true;
    public virtual AfterCatch AfterCatch => AfterCatch.NextCast;

    /// <summary>Whether the player decides what becomes of a catch.</summary>
    public virtual bool MayKeepCatch => true;

    /// <summary>Whether monsters, legends and fish that carry a lure may come.</summary>
    public virtual bool HasGreatFish => true;

    /// <summary>Whether the outing begins with the choice of gear.</summary>
    public abstract bool ShouldShowLoadout { get; }

    /// <summary>Whether the player can fail: a line can snap, and gear run out.</summary>
    public virtual bool CanFail => true;
    public virtual bool ShouldShowRewards => true;

    /// <summary>The outing begins with gear that the guide lends, not with what the player fished with last.</summary>
    public virtual bool IsGearLent => false;

    /// <summary>What the time is multiplied by that a fish waits at the lure before it lets go.</summary>
    public virtual float WaitAtLureTimeModifier => 1;

    /// <summary>Adjusts a lure's attraction.</summary>
    public virtual float TextureSizeAdjust(float baseValue) => baseValue;

    public virtual void FishHooked() { }

    /// <summary>Seconds that the next recast costs.</summary>
    public virtual int RecastDuration() => 0;

    public virtual void Recast() { }

    /// <summary>Notes that the player leaves the water, so that no cast is under way.</summary>
    public virtual void ComeAshore() { }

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

    /// <summary>Puts the selected line into use and returns it, unless it has been paid for on this outing.</summary>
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
        SaveGame?.Schedule.GameComplete(madeACast: LastCastResult != null, wasTournament: TimedGame);
        EvaluateActions(VeveduZoz.Instance.AfterOutingActions);
        SaveGame?.TeamPlay.Profile.UpdateProfileIfNecessary(null, registerIfNecessary: false);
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

    /// <summary>
    /// Writes the landed fish into the records and saves. The rules of the catch must have run before, as they need the old records.
    /// </summary>
    public void UpdateRecord(FishEntry fish, string? name)
    {
        SaveGame?.GameData.Fish.CaughtFish(this, fish, name);
        SaveGame?.SaveNow();
    }

    /// <summary>Pays for a place of the last catch on a board, which may be known only long after it.</summary>
    void HighScorePosted(Notification notification)
    {
        if (
            current != this
            || SaveGame?.Tutorials.HasSeenTutorial(Tutorial.ClaimDialog) != true
            || notification.UserInfo.Get(EvaluatedLeaderboard.RankKey, 0) is not (>= 1 and <= GreatCatchRankLimit)
        )
            return;
        GreatCatchAward ??= new();
        foreach (var entry in AwardID.GreatCatch.GetAwardData(SaveGame).ApplyWhatFits(SaveGame, "highScore"))
            GreatCatchAward.Add(entry);
        SaveGame?.SaveNow();
    }

    void Post(string name, ObjectDictionary about) => NotificationCenter.DefaultCenter.PostNotification(name, this, about);

    /// <summary>What the catalogue's rules can ask about this outing.</summary>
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

    /// <summary>Takes the lure and some line from the inventory, which an escaped fish took along.</summary>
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
        SaveGame?.SaveNow();
    }

    public void UpdateInventoryForLureFound(Lure? lureWon)
    {
        if (lureWon != null)
            SaveGame?.Inventory.AwardInGame(lureWon.ID, 1);
    }

    /// <summary>Saltwater gear goes to saltwater lakes, all other gear to the others. The category is a shop item's second tag.</summary>
    public bool GearAllowed(string? category) => category == "saltwater" == Lake.IsSaltwater;
}
