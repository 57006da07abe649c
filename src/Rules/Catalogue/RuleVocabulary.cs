/*
 * Gives the rule evaluator the words that the catalogue's rules can use. Two tables pair each name
 * with a getter, and Register wraps these getters so that they look up the save game or the bucket
 * of fish in the rule's context when a rule is evaluated. VeveduZoz calls Register from Prepare,
 * before its base constructor gets the root, so it runs again for each catalogue that is built and
 * has to bear repetition. ArgumentOf and ContextVariables register nothing: they only answer which
 * words and argument kinds exist.
 */
using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

/// <summary>
/// Every word that the catalogue's rules may use beyond the expression language itself. While there is no
/// save game, or no outing, they answer 0.
/// </summary>
public static class RuleVocabulary
{
    /// <summary>
    /// Both names are also entries of Variables, so changing one changes the word that a rule has
    /// to spell.
    /// </summary>
    public const string PlayerLevel = "Player.Level",
        DaysSinceFirstLaunch = "Time.DaysSinceFirstLaunch";

    /// <summary>A quantity of the save game that the rule is about.</summary>
    sealed record Variable(string Name, Func<SaveGame, double> Get);

    /// <summary>A function of an id and, for some, a count. The getter receives the rule's context.</summary>
    sealed record Function(string Name, string Arguments, Func<EvaluatorVariables, string, double, double> Get);

    /// <summary>
    /// The getters use the save game without a null check, because Register calls them only once it
    /// has found one. A yes or no has to become 1 or 0, since a variable's value is a number.
    /// </summary>
    static readonly Variable[] Variables =
    [
        new(PlayerLevel, save => save.GameData.Player.Level),
        new("Player.Prs", Reputation),
        new("Player.Rep", Reputation),
        new("Player.Exp", Reputation),
        new("Player.XP", Reputation),
        new("Currency.Basic", save => save.Currency.Basic.Balance),
        new("Currency.Premium", save => save.Currency.Premium.Balance),
        new(DaysSinceFirstLaunch, save => save.Schedule.DaysSinceFirstLaunch),
        new("Time.ConsecutiveDays", save => save.GameData.Schedule.ConsecutiveDays),
        new("TipSheet.DiscountAvailable", save => save.GameData.Schedule.TipSheetDiscountAvailable ? 1 : 0),
    ];

    static readonly Function[] Functions =
    [
        new("@Inventory", "item", Of((save, item) => save.Inventory[item])),
        new("@InventorySpent", "item", Of((save, item) => save.GameData.Inventory.GetSpent(item))),
        new("@InventoryEarned", "item", Of((save, item) => save.GameData.Inventory.GetEarned(item))),
        new("@FishCount", "fish", Caught(static (bucket, fish, _) => bucket.GetNumberOfFishInBucket(fish))),
        new("@FishWeight", "fish", Caught(static (bucket, fish, _) => bucket.GetWeightOfFishInBucket(fish, 0))),
        new("@FishLength", "fish", Caught(static (bucket, fish, _) => bucket.GetLengthOfFishInBucket(fish, 0))),
        new("@TopFishWeight", "fish, count", Caught(static (bucket, fish, count) => bucket.GetWeightOfFishInBucket(fish, count))),
        new("@TopFishLength", "fish, count", Caught(static (bucket, fish, count) => bucket.GetLengthOfFishInBucket(fish, count))),
        new("@LeastFishWeight", "fish", Caught(static (bucket, fish, _) => bucket.GetWeights(fish).DefaultIfEmpty().Min())),
        new(
            "@FishWeightUpTo",
            "fish, pounds",
            Caught(static (bucket, fish, pounds) => bucket.GetWeights(fish).Where(weight => weight <= pounds).Sum(Units.WeightAsRead))
        ),
        new(
            "@TrackValue",
            "counter",
            (context, counter, _) => context.GetSaveGame() is SaveGame save ? GameAchievements.TrackValue(context, save, counter) : 0
        ),
        new(
            "@TrackDaily",
            "counter, count",
            (context, counter, count) =>
                context.GetSaveGame() is SaveGame save ? GameAchievements.TrackDaily(context, save, counter, count) : 0
        ),
        new("@GetValue", "counter", Of((save, counter) => save.GameData.Achievements.GetTrackedData(counter))),
        new("@Player.TournamentPoints", "lake", Of((save, lake) => save.GameData.Player.GetLakeTournamentPoints(lake))),
        new("@Fish.CaughtAtLake", "lake", Of((save, lake) => save.GameData.Fish.GetFishCountAtLake(lake))),
        new("@Lake.Status", "lake", Of((save, id) => (int)save.Lakes.GetGenericStatus(id, VeveduZoz.Instance.Lakes.Get(id)))),
        new(
            "@Location.Status",
            "location",
            Of((save, id) => (int)save.Lakes.GetGenericStatus(id, VeveduZoz.Instance.LakeLocations.Get(id)?.Lake))
        ),
    ];

    /// <summary>
    /// Four variables share this getter, so Player.Prs, Player.Rep, Player.Exp and Player.XP give a
    /// rule the same number.
    /// </summary>
    static double Reputation(SaveGame save) => save.GameData.Player.Prestor;

    /// <summary>The getter of a function that only depends on the save game.</summary>
    static Func<EvaluatorVariables, string, double, double> Of(Func<SaveGame, string, double> get) =>
        (context, id, _) => context.GetSaveGame() is SaveGame save ? get(save, id) : 0;

    /// <summary>The getter of a function that depends on the fish of the outing.</summary>
    static Func<EvaluatorVariables, string, double, double> Caught(Func<FishBucket, string, int, double> get) =>
        (context, fish, count) => FishBucket.FromContext(context) is { } bucket ? get(bucket, fish, (int)count) : 0;

    /// <summary>The constants that rules compare the status of lakes and locations with.</summary>
    static readonly string[] Statuses = ["Status.New", "Status.Available", "Status.Locked", "Status.TemporarilyAvailable"];

    /// <summary>Registers all words; called before a catalogue is read.</summary>
    public static void Register()
    {
        var store = EvaluatorVariables.Instance;
        // The save game is looked up at each evaluation and not captured here, so a rule sees the
        // one that its context holds at that moment.
        foreach (var (name, get) in Variables)
            store.SetVariable(name, (ref EvaluatorVariables? context) => context.GetSaveGame() is SaveGame save ? get(save) : 0);
        for (var status = 0; status < Statuses.Length; status++)
            store.SetVariable(Statuses[status], status);
        // Some regions have a three-digit code instead of two letters, such as 419 for Latin
        // America, and get no variable. For Germany, Country.DE becomes 1; no other country is set
        // here.
        if (MobileCurrentRegion.GetCurrentRegion().TwoLetterISORegionName is { Length: 2 } region)
            store.SetVariable("Country." + region, 1);
        foreach (var (name, arguments, get) in Functions)
        {
            // Functions outlast the catalogue that registered them, so a later call leaves known
            // ones alone, whereas the variables above are set anew each time.
            if (EvaluatorFunctions.HasFunction(name))
                continue;
            // The two forms differ in the number of arguments that a rule has to write; the
            // shorter one passes 0 as the count. A missing context is replaced by an empty one, so
            // getters need not handle null. The functions are not constant, because the same
            // arguments give another result once the save or the bucket changes.
            if (arguments.Contains(','))
                EvaluatorFunctions.AddFunction(
                    name,
                    (EvaluatorVariables? context, string id, double count) => get(context ?? [], id, count),
                    constant: false
                );
            else
                EvaluatorFunctions.AddFunction(
                    name,
                    (EvaluatorVariables? context, string id) => get(context ?? [], id, 0),
                    constant: false
                );
        }
    }

    /// <summary>What the argument of a function names: "item", "fish", "lake", "location"; null for an unknown function.</summary>
    public static string? ArgumentOf(string function) => Array.Find(Functions, known => known.Name == function)?.Arguments.Split(',')[0];

    /// <summary>The names that an outing, a prize or a screen puts into the context of a rule.</summary>
    public static IEnumerable<string> ContextVariables(VeveduZoz catalogue)
    {
        // Listing a name here gives it no value; that comes from whatever fills the context.
        string[] plain =
        [
            "CatchDuration",
            "Outing.Elapsed",
            "Cast.Accuracy",
            "Game.Mode",
            "Bucket.Count",
            "Bucket.Weight",
            "FishSize",
            "FishScale",
            "FishScaleFactor",
            "luck",
            "accuracy",
            "pct",
            "bonus",
            "repFactor",
            "weight",
            "size",
            "renameCount",
            "timeAddedCount",
            "Recast.Count",
            "PoorHouse.Count",
            "tournamentID",
            "tournamentScheduleID",
            "tournamentPlace",
            "tournamentPlayers",
            "tournamentPercentile",
        ];
        // Each of these is combined below with all four prefixes, which gives names such as
        // Fish.Record.Weight and, for a species, Fish.Last. followed by its ID.
        string[] fish = ["Weight", "Length", "Size", "Scale", "Legendary", .. catalogue.Fish.Select(species => species.ID)];
        // The IDs come from the catalogue passed in, not from the current one. The list is built
        // at once, so it has to be asked for again after the catalogue is replaced.
        return
        [
            .. plain,
            .. from prefix in (string[])["Fish.", "Fish.First.", "Fish.Last.", "Fish.Record."] from name in fish select prefix + name,
            .. Enum.GetNames<WeatherType>().Select(name => "Weather." + name),
            .. Enum.GetNames<WaterConditionType>().Select(name => "WaterCondition." + name),
            .. catalogue.Lakes.Select(lake => "Lake." + lake.ID),
            .. catalogue.LakeLocations.Select(location => "Location." + location.ID),
            .. catalogue.Inventory.GetItems<Lure>().Select(lure => "Lure." + lure.ID),
            .. catalogue.Inventory.GetItems<Rod>().Select(rod => "Rod." + rod.ID),
            .. catalogue.Inventory.GetItems<Reel>().Select(reel => "Reel." + reel.ID),
            .. catalogue.Inventory.GetItems<FishingLine>().Select(line => "Line." + line.ID),
        ];
    }
}
