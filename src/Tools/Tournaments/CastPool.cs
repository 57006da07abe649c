using Vantor.Config;
using Vantor.Engine;

namespace Halvik.Tools;

/// <summary>
/// Casts that were really played at one place with one lure, from the flick to the end of the fight. Outings are put together
/// from them, which costs next to nothing.
/// </summary>
sealed class CastPool
{
    /// <summary>The most seconds that a player in a tournament waits for a bite.</summary>
    const float Patience = 35;

    /// <summary>
    /// The seconds of a tournament that a cast takes with aiming and the lure's flight, and those that hook and net take.
    /// </summary>
    const float SecondsToCast = 5,
        SecondsToLand = 3;

    /// <summary>Seconds from the moment that the hand begins to move until the hook is set.</summary>
    const float SecondsToFlick = .1f;

    readonly LakeLocation location;
    readonly Lure lure;
    readonly (FishEntry? Landed, float Seconds)[] casts;

    /// <summary>Plays the casts with the best rod, reel and line that silver buys at that level.</summary>
    public CastPool(LakeLocation location, int level, Lure lure, AnglerSkill skill, int count)
    {
        (this.location, this.lure) = (location, lure);
        GlobalRandom.SeedEverything(1);
        var (rod, reel, line) = (
            Best<Rod>(static rod => rod.MaxDistance),
            Best<Reel>(static reel => reel.Force),
            Best<FishingLine>(static line => line.MaxTension)
        );
        var chance = new Random(1);
        using var water = new TestWater(location, lure, rod, line, skill);
        casts = [.. Enumerable.Range(1, count).Select(Play)];

        (FishEntry?, float) Play(int seed)
        {
            if (skill.Steers)
                water.AimAtHotspot();
            var (fish, waited) = water.FishFor(Patience);
            if (fish == null || skill.DrawReaction(chance) + SecondsToFlick > water.LastBiteWindow)
                return (null, SecondsToCast + waited);
            var (end, fought, _) = water.Fight(fish, reel, seed, alone: true);
            return (end == FightEnd.Landed ? fish : null, SecondsToCast + waited + fought + SecondsToLand);
        }

        T Best<T>(Func<T, float> worth)
            where T : class, IInventoryItem =>
            VeveduZoz
                .Instance.Inventory.GetItems<T>()
                .Where(item =>
                    ShopRules.IsSoldAt(VeveduZoz.Instance, item, level)
                    && item.GetStoreItemAtIndex(0)!.Tags.ElementAtOrDefault(1) == "saltwater" == location.Lake!.IsSaltwater
                )
                .MaxBy(worth)
            ?? throw new InvalidDataException($"At level {level} no {typeof(T).Name} is sold for {location.ID}.");
    }

    public Fish? MostLanded =>
        casts
            .Select(static cast => cast.Landed?.ReferenceFish)
            .OfType<Fish>()
            .CountBy(static fish => fish)
            .OrderByDescending(static count => count.Value)
            .FirstOrDefault()
            .Key;

    /// <summary>The score of one outing by the tournament's own rule. The player hands it in when it is at its best.</summary>
    public long PlayOuting(EvaluatedTournament rule, float seconds, Random chance)
    {
        var outing = new SoloGame(null, location.Lake!, location, DateTime.UnixEpoch) { Player = { FinalLure = lure } };
        var best = 0L;
        while (casts[chance.Next(casts.Length)] is var (fish, taken) && (outing.TimeElapsed += taken) <= seconds)
        {
            if (fish == null)
                continue;
            outing.FishBucket.AddFish(fish);
            var context = outing.GenerateContext();
            best = Math.Max(best, rule.IsRelevant(context) ? rule.GetScore(context) ?? 0 : 0);
        }
        outing.EndOuting();
        return best;
    }
}
