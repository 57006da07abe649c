using Vantor.Config;
using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik.Tools;

/// Somebody of average skill who fishes for an hour a day, in a real save game and at the real prices. The fights themselves
/// are left out: so many fish are landed, so many get away with the lure.
sealed class SampleAngler
{
    const int OutingsPerHour = 3;
    const int BitesPerOuting = 11;
    const float Accuracy = .55f;

    /// Of casts that reach a hotspot: at first, and what a perfect rod adds.
    const float HotspotShare = .25f, HotspotShareOfRod = .5f;

    /// Of hooked fish that take the lure along: a medium one, and more for each size above it.
    const float LossShare = .03f, LossShareBySize = .07f;

    /// What a visit to the shop leaves in the purse.
    const float Reserve = .25f;

    static readonly DateTime FirstDay = new(2026, 6, 1, 18, 0, 0, DateTimeKind.Utc);
    static VeveduZoz Catalogue => VeveduZoz.Instance;

    readonly Dictionary<LakeLocation, (Challenge Challenge, float Done)> challenges = [];
    readonly List<FishEntry> onIce = [];

    public SaveGame Save { get; } = SaveGame.CreateNew();
    public Shopper Shopper { get; }
    public int Hours { get; private set; }

    /// Outings that had to be skipped because no license could be paid.
    public int StrandedOutings { get; private set; }

    /// Hours that ended with a full jar.
    public int HoursOfFullJar { get; private set; }
    public int Landed { get; private set; }
    public int Legends { get; private set; }

    public int Level => Save.GameData.Player.Level;

    public SampleAngler()
    {
        Shopper = new(Save, Reserve);
        SetTime(0);
        foreach (var item in StaticConfigurationFile.StaticConfig.GetChildDictionary("Inventory").GetList("DefaultItems")!.Cast<ObjectDictionary>())
            Save.Inventory.ResetToValue(item.Get("id", "")!, item.Get("count", 1));
        Save.BecomeCurrentGame();
        Save.Tutorials.SkipTutorials();
        Save.PlayAwards.CheckAwards();
    }

    static void SetTime(int days) => TimeManager.Instance.SetReceivedTimestampFromServer(
        (long)(FirstDay.AddDays(days) - DateTime.UnixEpoch).TotalMilliseconds, TimeManager.GetElapsedRealtime(), "balance");

    public void PlayAnHour()
    {
        SetTime(Hours);
        Save.Schedule.BecomeCurrentGame();
        Save.PlayAwards.CheckAwards();
        TakeGifts();
        foreach (var fish in onIce)
            Payout(fish, pct: 1).ApplyWhatFits(Save, "ice");
        onIce.Clear();
        for (var outing = 0; outing < OutingsPerHour; outing++)
        {
            if (Shopper.ChooseLocation(outing) is { } location)
                GoFishing(location);
            else
                StrandedOutings++;
            Shopper.Upgrade();
        }
        Hours++;
        HoursOfFullJar += Save.Currency.Basic.MaxedOut ? 1 : 0;
    }

    /// One card, and the gift of the day.
    void TakeGifts()
    {
        var context = NewContext();
        context["repFactor"] = Math.Round((Level + 10) / 10.0);
        var wanted = GlobalRandom.Value < 1f / DailySpinData.NumberOfOptions ? 1 : 0;
        var cards = Catalogue.DailySpin.GetAllPayouts().Select(payout =>
        {
            payout.Applies(context);
            return (Payout: payout, Weight: context["size"] is double size && (int)size == wanted ? Convert.ToDouble(context["weight"]) : 0);
        }).ToArray();
        var draw = GlobalRandom.Value * cards.Sum(card => card.Weight);
        context["luck"] = GlobalRandom.Value;
        cards.FirstOrDefault(card => (draw -= card.Weight) <= 0 && card.Weight > 0).Payout?.GetAward(context).ApplyWhatFits(Save, "card");
        Save.Currency.Basic.AwardInGame((Catalogue.GetIntValue("FreeGift.Basic.Min", context, 10) + Catalogue.GetIntValue("FreeGift.Basic.Max", context, 20)) / 2, "gift");
    }

    void GoFishing(LakeLocation location)
    {
        var (lure, line) = Shopper.Prepare(location);
        if (line != null)
            Save.Inventory.Spend(line.ID, 1);
        var weights = location.GetPopulation().Select(population => population.Weight * Appeal(lure, population)).ToArray();
        var rod = Save.Inventory.OwnAny("rod_tourney5") ? .45f : .1f + .3f * Shopper.GearOwned / Shopper.GearSold;
        for (var bite = 0; bite < BitesPerOuting * Math.Min(1, weights.Sum() / location.GetPopulation().Sum(population => population.Weight) + .3f); bite++)
        {
            var hotspot = GlobalRandom.Value < HotspotShare + HotspotShareOfRod * rod ? HotspotType.Normal : HotspotType.None;
            var fish = location.GetPopulation()[Pick(weights)].GenerateRandomEntry(hotspot == HotspotType.None ? Accuracy : 1, hotspot, Sizes(location, hotspot), GlobalRandom.Value);
            if (GlobalRandom.Value < LossShare + LossShareBySize * (int)fish.Size.FishLevel)
                LoseLure(lure, line);
            else
                Land(fish, location, hotspot);
        }
        Save.Lakes.FinishedFishing(new SoloGame(Save, location.Lake!, location, GameTime.Now));
    }

    static float Appeal(Lure lure, PopulationWeight population) => Math.Min(1.2f, lure.AttractionForFish(Catalogue.Fish.Get(population.FishID)!)) switch
    {
        < .5f => .05f,
        var appeal => appeal,
    };

    static int Pick(float[] weights)
    {
        var draw = GlobalRandom.Value * weights.Sum();
        return Math.Max(0, Array.FindIndex(weights, weight => (draw -= weight) <= 0));
    }

    static float[] Sizes(LakeLocation location, HotspotType hotspot)
    {
        var context = new EvaluatorVariables { ["luck"] = GlobalRandom.Value, ["accuracy"] = hotspot == HotspotType.None ? Accuracy : 1 };
        var prefix = hotspot == HotspotType.None ? "Population.Default." : "Population.Hotspot.";
        var shares = ((string[])["Medium", "Large", "Monster"]).Select(size => (float)Catalogue.GetValue(prefix + size, context, 0)).ToArray();
        var sum = shares.Sum();
        return [shares[0] / sum, (shares[0] + shares[1]) / sum, 1 - location.Lake!.LegendaryPercent];
    }

    void LoseLure(Lure lure, FishingLine? line)
    {
        Save.Inventory.Subtract(lure.ID, 1);
        if (line != null)
            Save.Inventory.Subtract(line.ID, Catalogue.GetIntValue("FishFight.Line.SnapCost", null, 3));
    }

    void Land(FishEntry fish, LakeLocation location, HotspotType hotspot)
    {
        Landed++;
        Legends += fish.IsLegendary ? 1 : 0;
        var context = CatchContext(fish, location, hotspot);
        WorkOnChallenge(fish, location, context);
        Save.GameData.Fish.FishCount[location.Lake!.ID] = Save.GameData.Fish.FishCount.GetValueOrDefault(location.Lake.ID) + 1;
        foreach (var achievement in Catalogue.AfterCatchActions.GetItems<EvaluatedAchievement>())
            if (!Save.Achievements.IsAchievementUnlocked(achievement) && NumberUtil.IsNonZero(achievement.Expression!.GetValue(context)))
            {
                Save.GameData.Achievements[achievement.UniqueIndex] = true;
                achievement.Award?.ApplyWhatFits(Save, "achievement");
            }
        Keep(fish);
    }

    /// The best fish go on ice until tomorrow, all others are let go at once.
    void Keep(FishEntry fish)
    {
        var slots = 3 + Enumerable.Range(3, 3).Count(slot => Save.Inventory.OwnAny($"tidehaul_slot{slot}"));
        onIce.Add(fish);
        if (onIce.Count <= slots)
            return;
        var least = onIce.MinBy(kept => (int)(Payout(kept, pct: 1).GetBasicCurrency()?.Amount ?? 0))!;
        onIce.Remove(least);
        Payout(least, pct: 0).ApplyWhatFits(Save, "release");
    }

    AwardData Payout(FishEntry fish, double pct)
    {
        var (context, species) = (NewContext(), fish.ReferenceFish!);
        (context["pct"], context["bonus"]) = (pct, 0);
        AwardData? award = null;
        var plain = (AwardID.TidehaulMedium + (int)fish.Size.FishLevel).GetAwardData(context, ref award);
        return new AwardData()
            .AddBasicCurrency((int)(species.RewardMultiplierBasic[fish] * (plain.GetBasicCurrency()?.Amount ?? 0)))
            .AddPremiumCurrency((int)(species.RewardMultiplierPremium[fish] * (plain.GetPremiumCurrency()?.Amount ?? 0)))
            .AddPrestor((int)(species.RewardMultiplierReputation[fish] * (plain.GetPrestor()?.Amount ?? 0)));
    }

    EvaluatorVariables NewContext()
    {
        var context = new EvaluatorVariables();
        Save.AddToContext(context);
        return context;
    }

    EvaluatorVariables CatchContext(FishEntry fish, LakeLocation location, HotspotType hotspot)
    {
        var (context, species) = (NewContext(), fish.ReferenceFish!);
        (context["Fish.Size"], context["Fish.Weight"], context["Fish.Legendary"]) = ((int)fish.Size.FishLevel, species.Weight[fish], fish.IsLegendary ? 1 : 0);
        (context["Fish." + species.ID], context["Lake." + location.Lake!.ID]) = (1, 1);
        (context["Cast.Accuracy"], context["CatchDuration"]) = (hotspot == HotspotType.None ? Accuracy : 1, 30 + 40 * GlobalRandom.Value);
        context[$"Weather.{location.Lake.GetWeather(GameTime.Now)}"] = 1;
        return context;
    }

    void WorkOnChallenge(FishEntry fish, LakeLocation location, EvaluatorVariables context)
    {
        if (!challenges.TryGetValue(location, out var current))
            current = (ChooseChallenge(location), 0);
        var (challenge, done) = current;
        if (challenge.DoesFishCount(fish, context))
            done += challenge switch
            {
                TotalWeightChallenge => fish.ReferenceFish!.Weight[fish],
                TotalLengthChallenge => fish.ReferenceFish!.Length[fish],
                _ => 1,
            };
        if (done >= challenge.Total)
        {
            challenge.Awards.ApplyWhatFits(Save, "challenge");
            challenges.Remove(location);
        }
        else
        {
            challenges[location] = (challenge, done);
        }
    }

    Challenge ChooseChallenge(LakeLocation location)
    {
        var here = location.GetFishInLocation().SelectMany(id => (string[])[id, Catalogue.Fish.Get(id)!.FishType]).ToHashSet();
        var open = Catalogue.Challenges.Where(challenge => challenge is not AchievementChallenge && challenge.ID != ChallengeDatabase.TutorialChallengeID
            && challenge.MinLevel <= Level && (challenge.FishTypes == null || challenge.FishTypes.Any(here.Contains))).ToArray();
        return open[GlobalRandom.Range(0, open.Length)];
    }
}
