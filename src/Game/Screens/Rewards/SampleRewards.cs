/*
 * Builds a save whose chest has something to show, using real catalogue entries from the first
 * lake. `MakeSave` starts from a new save, while `Fill` changes the save it is given and returns
 * that same one. Dates are counted back from the game clock, so the samples stay equally old
 * whenever they are made.
 */
using Vantor.Util;

namespace Halvik;

/// <summary>Fills the chest with samples of each kind, for screens that are opened alone and for scripts.</summary>
public static class SampleRewards
{
    /// <summary>Makes a save game with samples, which is never stored.</summary>
    public static SaveGame MakeSave() => Fill(SaveGame.CreateNew());

    public static SaveGame Fill(SaveGame save)
    {
        var catalogue = VeveduZoz.Instance;
        save.Tutorials.SkipTutorials();
        save.GameData.Schedule.ConsecutiveDays = ScheduleManager.DaysToBonus;
        var place = catalogue.Lakes.Get(LakeData.FirstLakeID)!.GetLocations().First();
        var species = place.GetFishInLocation().Select(id => catalogue.Fish.Get(id)).OfType<Fish>().ToArray();
        // At least one challenge must remain, and one species above, since the steps below take
        // the largest challenge and the first species without a check.
        var challenges = catalogue.Challenges.OfType<TotalCountChallenge>().Where(challenge => !challenge.IsInvalid(place, save)).ToArray();
        foreach (var challenge in challenges.Take(2))
            save.GameData.UnclaimedAwards.Add(new(challenge, GameTime.Now) { LocationID = place.ID });
        var attempt = save.Challenges.SetActiveChallenge(place, challenges.MaxBy(static challenge => challenge.Total)!);
        attempt.StartDate = GameTime.Now;
        // Stops one catch short, so that the challenge stays in progress: a total of 10 gets nine
        // fish.
        while (attempt.FishCaught.Count < attempt.Challenge!.Total - 1)
            attempt.FishCaught.Add(new(new FishEntry(species[0], new(FishSize.Level.Medium, .5f))));
        save.Achievements.UnlockAchievement(catalogue.AllActions.GetUnorderedItems<EvaluatedAchievement>().First());

        var outing = new SoloGame(save, place.Lake!, place, GameTime.Now);
        (FishSize.Level Size, float Hours)[] kept =
        [
            (FishSize.Level.Legendary, 99),
            (FishSize.Level.Monster, 5),
            (FishSize.Level.Medium, 99),
        ];
        // Overwrites slots 0 to 2. The species wrap around when there are fewer than three: with
        // two, slot 2 takes the first again.
        foreach (var (slot, (size, hours)) in kept.Index())
            save.GameData.Fish.RecentCatches[slot] = new(
                new FishEntry(species[slot % species.Length], new(size, .6f)),
                outing,
                GameTime.Now.AddHours(-hours)
            )
            {
                Lure = HalvikInventoryItems.DefaultLureID,
            };
        return save;
    }
}
