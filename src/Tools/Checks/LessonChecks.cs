/*
 * Tests the guide's lessons against her script, the drawings, the catalogue and the rewards. All
 * pairs each check's name with a function that yields one sentence for each mistake. FindMistakes
 * takes the script as an argument, so it can judge any collection of messages, while the other
 * checks read the shared catalogue. FindWrongPay goes further and lands the first fish on a new
 * save, to count what it really pays.
 */
using Vantor.Engine.Interface;
using static Halvik.ZAZMessageKey;

namespace Halvik.Tools;

/// <summary>Does the guide have all her lines, and will the lessons go on after each?</summary>
public static class LessonChecks
{
    /// <summary>The letters that fit into a row of the guide's bubble, and of the smaller one while the player acts.</summary>
    const int LongestRow = 48,
        LongestRowWhilePlaying = 36;

    /// <summary>Messages that the lesson takes away itself. All others must have a button, or the game waits for ever.</summary>
    static readonly ZAZMessageKey[] WithoutButton =
    [
        SWIPE_TO_ATTRACT,
        HOOK_REMINDER,
        TOUCH_AND_HOLD,
        BOOST_CIRCLE,
        FINDICATOR_NOTE,
        DRAG_TO_HOTSPOT_1,
        DRAG_TO_HOTSPOT_3,
        SWIPE_TO_CAST_2,
        JIG_PATTERN_DISPLAY,
        ADJUST_SWIPE_SPEED,
        LINE_TENSION_TUTORIAL_1,
        LINE_TENSION_TUTORIAL_2,
        ABOUT_TO_FLEE,
        REELED_IN,
        SECRET_HOTSPOT,
        CHALLENGE_COMPLETED,
        TIDEHAUL_NEW_USER,
        TIDEHAUL_OLD_USER,
        RELEASE_FISH,
    ];
    /// <summary>
    /// The messages whose text must hold {0}. The test goes both ways, so a new message with a
    /// value must be added here.
    /// </summary>
    static readonly ZAZMessageKey[] WithValue = [JIG_PATTERN_DISPLAY, RESCUE_JIGGING_2, RESCUE_BUY_LAKE];

    public static readonly ContentCheck[] All =
    [
        new("guide: every line is there, short, and has a button where it needs one", () => FindMistakes(new TutorialScript())),
        new(
            "guide: her poses and the finger are drawn",
            () =>
                GuidePoses
                    .All.Concat([TutorialFinger.NotTouching, TutorialFinger.Touching])
                    .Where(sprite => !Art.Exists(sprite.Name))
                    .Select(sprite => $"there is no {sprite.Name}.svg in content/art")
        ),
        new("guide: the catalogue has what the first steps lead to", FindGapsInCatalogue),
        new("guide: the first fish brings no level, the first prize brings one and pays for a lure", FindWrongPay),
        new("guide: in every week the lure that she sells tempts more at the first place than the one before", FindWeeksOfAPoorLure),
    ];

    /// <summary>
    /// The ?. chains let a missing entry and an incomplete one end in the same report.
    /// </summary>
    static IEnumerable<string> FindGapsInCatalogue()
    {
        var catalogue = VeveduZoz.Instance;
        if (TutorialRules.ShopTutorialPurchase?.PrimaryInventoryItem != TutorialManager.LessonLureID)
            yield return $"the first lure of level 1 is not {TutorialManager.LessonLureID}";
        // Comparing with true catches both false, for a lake without locations, and null, for a
        // lake that is not there.
        if (catalogue.Lakes.Get(TutorialRules.SecondLakeID)?.GetLocations().Any() != true)
            yield return $"{TutorialRules.SecondLakeID} has no location";
        if (catalogue.Expirables.Get(HalvikExpirableItems.OneWeekTipSheetID)?.GetStoreItem() == null)
            yield return "the tip sheet is not for sale";
    }

    /// <summary>
    /// Compares the lesson's lure with the default one in each of 104 weeks, counted from a fixed
    /// day, so the result does not depend on when the check runs.
    /// </summary>
    static IEnumerable<string> FindWeeksOfAPoorLure()
    {
        // The sold lure must reach 1.2 times the temptation of the first: against 2.0 it needs
        // 2.4.
        const float leastGain = 1.2f;
        const int weeks = 2 * 52;
        var catalogue = VeveduZoz.Instance;
        var place = catalogue.LakeLocations.Get(LakeLocationDatabase.FirstLocationID)!;
        var (sold, first) = (catalogue.Inventory.Get<Lure>(TutorialManager.LessonLureID)!, catalogue.Inventory.GetDefaultLure());
        foreach (var week in Enumerable.Range(0, weeks).Select(static week => new DateTime(2026, 1, 1).AddDays(7 * week)))
        {
            var tip = catalogue.WeeklyLakeBonuses.GetFromLake(place.Lake!.ID, week)?.AffectedFish;
            if (Temptation(sold, week) < leastGain * Temptation(first, week))
                yield return $"{sold.ID} is hardly better than {first.ID} in the week of {week:yyyy-MM-dd}, whose tip is for {tip}";
        }

        // Adds up the attraction to each fish, weighted by how common it is: weights 3 and 1 with
        // attractions .5 and .9 give 2.4. The sum is not divided by the total weight, since both
        // lures are measured on the same population.
        float Temptation(Lure lure, DateTime week) =>
            place
                .GetPopulation()
                .Sum(fish => fish.Weight * lure.AttractionForFishAtLake(catalogue.Fish.Get(fish.FishID)!, place.Lake!, week));
    }

    /// <summary>
    /// Finds wrong rewards of the lessons. The player must reach exactly one new level, and after the lessons, or the way to
    /// the first outing breaks.
    /// </summary>
    static IEnumerable<string> FindWrongPay()
    {
        var save = SaveGame.CreateNew();
        var lesson = new TutorialGame(save, TutorialGame.FishingTutorialIndex);
        lesson.CaughtFish(new(VeveduZoz.Instance.Fish.Get(lesson.Location.GetFishInLocation().First()), new(FishSize.Level.Large, 1)));
        // Read only after CaughtFish, which pays the reputation into this save.
        int earned = save.GameData.Player.Prestor;
        if (PrestorCalculator.LevelForPrestor(earned) > 0)
            yield return $"the fish of the first lesson pays {earned} reputation, which is a level";
        var prize = Challenge.Find(ChallengeDatabase.TutorialChallengeID)!.Awards;
        // The prize is added by hand and not paid into the save. A prize without reputation adds
        // 0.
        earned += prize.GetPrestor()?.Amount ?? 0;
        // The pattern sets level only when it is not 1, so both 0 and 2 are reported.
        if (PrestorCalculator.LevelForPrestor(earned) is not 1 and var level)
            yield return $"{ChallengeDatabase.TutorialChallengeID} leads to level {level}, with {earned} reputation";
        // Only the prize is counted, not what the fish has earned. A prize without the lure's
        // currency counts as 0, and a lure without such a currency is not tested.
        if (
            TutorialRules.ShopTutorialPurchase is { VirtualCurrency: { } currency } lure
            && (prize.GetCurrency(currency)?.Amount ?? 0) < lure.Price
        )
            yield return $"{ChallengeDatabase.TutorialChallengeID} does not pay for {lure.ID}";
    }

    /// <summary>
    /// Goes through the keys of the enum and not through the lines of the script, so that a key
    /// without a line arrives below as null and is reported.
    /// </summary>
    public static IEnumerable<string> FindMistakes(ZAZMessageCollection script) =>
        script.Mistakes.Concat(
            Enum.GetValues<ZAZMessageKey>()
                .SelectMany(key => FindMistakes(key, script.Lines.GetValueOrDefault(key)).Select(mistake => $"{key} {mistake}"))
        );

    static IEnumerable<string> FindMistakes(ZAZMessageKey key, ZAZMessage? line)
    {
        if (line == null)
        {
            yield return "is missing";
            // The tests below read the line, so a missing one must end here.
            yield break;
        }
        // Dismiss must be the opposite of being in the list, so equality is the mistake.
        // HOOK_REMINDER is in the list; with Dismiss true both sides are true, and the report asks
        // for false.
        if (line.Dismiss == WithoutButton.Contains(key))
            yield return $"must have \"dismiss\": {(line.Dismiss ? "false" : "true")}";
        if (line.Message.Contains("{0}") != WithValue.Contains(key))
            yield return WithValue.Contains(key) ? "lacks its {0}" : "is given nothing for its {0}";
        if (line.Character == ZAZFlags.None)
            yield return "names no pose";
        // A line without a button stands in the smaller bubble, and so has 36 letters a row
        // instead of 48.
        var longest = line.Dismiss ? LongestRow : LongestRowWhilePlaying;
        // The var pattern matches whatever Split returns and only names the rows. With a button,
        // two rows of 48 letters pass, while a third row or a 49th letter is reported. A line
        // break at the end counts as the start of another row.
        if (new Text(line.Message).Plain.Split('\n') is var rows && (rows.Length > 2 || rows.Any(row => row.Length > longest)))
            yield return $"is longer than two rows of {longest} letters";
    }
}
