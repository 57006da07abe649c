/*
 * Packs the catalogue into a signed file, or prints parts of it as read from the sources. Run
 * picks the subcommand by the shape of its arguments. List and Show reach items through Find,
 * which loads the source catalogue and so makes it the current one; SourceOf relies on that when
 * it looks an item up again. Show prints properties by reflection and takes the text of compiled
 * rules from the item's source.
 */
using System.Collections;
using System.Globalization;
using System.Reflection;
using Halvik.Content;
using Vantor.Config;
using Vantor.Config.File;
using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik.Tools;

/// <summary>Packs the catalogue, and shows what the game reads in it.</summary>
static class CatalogueCommand
{
    public const string Usage =
        "./tool catalogue build [FILE] | list KIND | show KIND ID [--data-dir DIR] | lakes DATE DAYS | balance [SEED]";

    /// <summary>
    /// An argument list that fits no shape, such as "balance 0", falls through to the usage text. A
    /// DATE or DAYS that cannot be read throws a FormatException, which Command.Run tells in one
    /// line.
    /// </summary>
    public static int Run(string[] args) =>
        args switch
        {
            ["build", .. var options] => Build(options),
            ["list", var kind] => List(kind),
            ["show", var kind, var id] => Show(kind, id),
            ["show", var kind, var id, "--data-dir", var folder] => ShowWithRemoteValues(kind, id, folder),
            ["balance"] => BalanceReport.Run(seed: 1),
            ["balance", var seed] when int.TryParse(seed, out var number) && number > 0 => BalanceReport.Run(number),
            ["lakes", var date, var days] => Lakes(
                DateTime.Parse(date, CultureInfo.InvariantCulture),
                int.Parse(days, CultureInfo.InvariantCulture)
            ),
            _ => throw new UsageException(Usage),
        };

    static int Build(string[] options)
    {
        // The checks come first, so that a catalogue with mistakes leaves the existing file
        // untouched.
        if (ContentCheck.Run(CatalogueChecks.All) != 0)
            return 1;
        var root = CatalogueSources.Merge(ContentFolder.Path);
        using var key = SigningKey.Find();
        var file = options is [var chosen] ? chosen : Path.Combine(BuiltInFiles.Folder, "veveduzoz.json.gz");
        var bytes = CataloguePacker.Pack(root, key);
        // GetFullPath comes first because a bare file name has an empty folder part, which
        // CreateDirectory refuses.
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
        File.WriteAllBytes(file, bytes);
        Console.WriteLine($"{file}: revision {root["revision"]}, {bytes.Length:N0} bytes");
        return 0;
    }

    /// <summary>
    /// The kinds overlap: a lure is found under "lures" and under "inventory". The names are those
    /// the user types, and Find also lists them when a kind is unknown.
    /// </summary>
    static IEnumerable<(string Name, IEnumerable<IItem> Items)> Kinds(VeveduZoz catalogue) =>
        [
            ("fish", catalogue.Fish),
            ("lakes", catalogue.Lakes),
            ("locations", catalogue.LakeLocations),
            ("inventory", catalogue.Inventory),
            ("lures", catalogue.Inventory.GetItems<Lure>()),
            ("rods", catalogue.Inventory.GetItems<Rod>()),
            ("reels", catalogue.Inventory.GetItems<Reel>()),
            ("lines", catalogue.Inventory.GetItems<FishingLine>()),
            ("sponsorships", catalogue.Inventory.GetItems<Sponsorship>()),
            ("expirables", catalogue.Expirables),
            ("store", catalogue.Store),
            ("iap", catalogue.InAppPurchases),
            ("codes", catalogue.UniversalCodes),
            ("challenges", catalogue.Challenges),
            ("achievements", catalogue.AllActions.GetItems<EvaluatedAchievement>()),
            ("leaderboards", catalogue.AllActions.GetItems<EvaluatedLeaderboard>()),
            ("bonuses", catalogue.WeeklyLakeBonuses),
            ("ticker", catalogue.Hints),
        ];

    /// <summary>Finds the items of a kind; "lure" is as good as "lures".</summary>
    static IEnumerable<IItem> Find(string kind)
    {
        var kinds = Kinds(SourceCatalogue.Load()).ToArray();
        // When nothing matches, Array.Find returns a default tuple whose Items is null, and this
        // leads to the exception.
        return Array.Find(kinds, known => known.Name == kind || known.Name == kind + "s").Items
            ?? throw new UsageException($"There are no \"{kind}\" but {string.Join(", ", kinds.Select(known => known.Name))}.");
    }

    static int List(string kind)
    {
        foreach (var item in Find(kind))
            Console.WriteLine(item.ID);
        return 0;
    }

    /// <summary>Prints an item as the game has it when it starts with remote values.</summary>
    static int ShowWithRemoteValues(string kind, string id, string folder)
    {
        // Has to happen before Show, because Show loads the catalogue through Find and the remote
        // values should be there by then.
        VeveduZoz.Initialize(new SaveSession(["--data-dir", folder]).Read());
        ConfigManager.Instance.PublishFailedFetch();
        return Show(kind, id);
    }

    static int Show(string kind, string id)
    {
        // The ID must match exactly, including case.
        var item = Find(kind).FirstOrDefault(item => item.ID == id) ?? throw new UsageException($"There is no {kind} \"{id}\".");
        if (item is Fish fish)
            ShowSizes(fish);
        // Reflection promises no order of properties; sorting by metadata token keeps the output
        // steady and close to the order of declaration. Compiled rules are left out, as they would
        // print only a type name.
        foreach (
            var property in item.GetType()
                .GetProperties(BindingFlags.Public | BindingFlags.Instance)
                .OrderBy(property => property.MetadataToken)
        )
            if (!IsCompiled(property.PropertyType))
                Console.WriteLine($"{property.Name, -28}{Text(property.GetValue(item))}");
        // The rules left out above are printed here from their source text. A fish needs no such
        // step, since its FishExpression values carry their own text.
        if (item is not Fish)
            foreach (var (key, text) in SourceOf(item).Expressions)
                Console.WriteLine($"{key, -28}{text}");
        return 0;
    }

    /// <summary>Whether a value is a compiled rule, which no longer knows its text.</summary>
    static bool IsCompiled(Type type) => type.IsAssignableTo(typeof(IEvaluatorExpression)) || type.IsAssignableTo(typeof(Delegate));

    /// <summary>
    /// Works only for an item of the current catalogue, as First throws when no list contains it.
    /// When several source entries share an ID, the last one is taken.
    /// </summary>
    static ItemSource SourceOf(IItem item) =>
        SourceCatalogue
            .Databases(VeveduZoz.Instance)
            .First(list => list.Items is IEnumerable<IItem> items && items.Contains(item))
            .Items.Sources.Last(entry => entry.ID == item.ID)
            .Source;

    static void ShowSizes(Fish fish)
    {
        Console.WriteLine($"{"", -11}{"weight lb", 16}{"length in", 16}{"idle m/s", 14}{"attack m/s", 14}{"fight m/s", 14}{"force", 14}");
        foreach (var level in Enum.GetValues<FishSize.Level>())
        {
            Console.WriteLine(
                $"{level, -11}{Range(fish.Weight), 16}{Range(fish.Length), 16}{Range(fish.IdleSpeed), 14}{Range(fish.AttackSpeed), 14}{Range(fish.FightSpeed), 14}{Range(fish.FightForce), 14}"
            );

            // The two ends of a size level, at 0 and at 1, with two decimals at most: values of
            // 1.234 and 2 give "1.23 - 2".
            string Range(FishExpression value) => $"{value[new FishSize(level, 0)]:0.##} - {value[new FishSize(level, 1)]:0.##}";
        }
        Console.WriteLine();
    }

    /// <summary>
    /// The order of the cases matters. A string is also an IEnumerable and would otherwise be
    /// printed letter by letter, and items and dictionaries too must come before the general list.
    /// Lists are handled by recursion, so nested ones run together into one line and a null element
    /// becomes "-".
    /// </summary>
    static string Text(object? value) =>
        value switch
        {
            null => "-",
            string text => text,
            FishExpression expression => expression.Source,
            IItem item => item.ID,
            AwardData award => award.ToString(),
            ObjectDictionary dictionary => dictionary.ToJson(),
            IEnumerable values => string.Join(", ", values.Cast<object?>().Select(Text)),
            _ => value.ToString() ?? "",
        };

    static int Lakes(DateTime first, int days)
    {
        var catalogue = SourceCatalogue.Load();
        // The time of day is dropped and the end is exclusive: 3 days means the first day and the
        // two after it. With 0 days or fewer nothing is printed.
        for (var day = first.Date; day < first.Date.AddDays(days); day = day.AddDays(1))
        {
            Console.WriteLine($"{day:ddd yyyy-MM-dd}");
            foreach (var lake in catalogue.Lakes)
            {
                // Null when the lake has no bonus on that day; its column then stays empty.
                var bonus = catalogue.WeeklyLakeBonuses.GetFromLake(lake.ID, day);
                Console.WriteLine(
                    $"  {lake.ID, -24}{lake.GetWeather(day), -11}{lake.GetWaterCondition(day), -7}{(bonus == null ? "" : $"{bonus.LureID} for {bonus.AffectedFish}")}"
                );
            }
        }
        return 0;
    }
}
