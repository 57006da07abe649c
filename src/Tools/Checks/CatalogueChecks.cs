/*
 * Builds the list of checks that go through the catalogue for mistakes and return one line of text
 * per mistake. ContentCheck.All takes the list in, and its Run enumerates a check, prints the
 * lines and counts them. Some checks are answered by other classes, such as CatalogueReferences
 * and CatalogueExpressions; the rest are the private methods here, which get the catalogue as an
 * argument. Most of those only compare lists, but MisplacedChallenges plays catches on a new save,
 * and EndlessChallenges measures sample fish. An empty result means that the check passes.
 */
using System.Text.RegularExpressions;
using Vantor.Config.File;
using Vantor.Util;

namespace Halvik.Tools;

/// <summary>The mistakes that a catalogue can hold.</summary>
static partial class CatalogueChecks
{
    /// <summary>
    /// Every access calls Load, so a check reads this once and hands the result to its method,
    /// which then works on a single catalogue throughout.
    /// </summary>
    static VeveduZoz Catalogue => SourceCatalogue.Load();

    /// <summary>
    /// The lambdas put off loading until a check runs, so building this array touches no catalogue.
    /// The order matters to the reader: a check that throws is cut down to one line by
    /// ContentCheck.Try, which points to mistakes told above. Checks of entries and references
    /// therefore stand before those that play with the content and would stumble over the same
    /// mistake.
    /// </summary>
    public static readonly ContentCheck[] All =
    [
        new("catalogue: every entry is read, and only once", () => BrokenEntries(Catalogue)),
        new("catalogue: no unknown keys", () => UnknownKeys(Catalogue).Concat(KnownKeys.Unread(Catalogue))),
        new("catalogue: ids can be names in rules", () => BadIds(Catalogue)),
        new("catalogue: what code looks up is there", () => RequiredIds.Missing(Catalogue)),
        new("catalogue: every reference leads somewhere", () => CatalogueReferences.Broken(Catalogue)),
        new("catalogue: a challenge comes up where its fish live", () => MisplacedChallenges(Catalogue)),
        new("catalogue: no challenge is endless where fish are small", () => EndlessChallenges(Catalogue)),
        new("catalogue: expressions parse and name what exists", () => CatalogueExpressions.Broken(Catalogue)),
        new("catalogue: the shop's pages hang together", () => ShopRules.Broken(Catalogue)),
        new("catalogue: no two entries differ in name only", () => Twins(Catalogue)),
        new("catalogue: what players see has a name and a text", () => Wordless(Catalogue)),
        new("catalogue: every code can be learned, and pays", () => LostCodes(Catalogue)),
        new("catalogue: a player always gets on", BalanceReport.DeadEnds),
        new("catalogue: every species, place and piece of gear has a model", () => MissingModels(Catalogue)),
        new("catalogue: what players see has a picture", () => MissingPictures(Catalogue)),
    ];

    /// <summary>
    /// The mistakes were noted by the databases themselves; this only gathers them and puts the
    /// list's name in front. AllActions is appended under a name of its own, so its mistakes are
    /// told here too.
    /// </summary>
    static IEnumerable<string> BrokenEntries(VeveduZoz catalogue) =>
        from list in SourceCatalogue.Databases(catalogue).Append(("actions", catalogue.AllActions))
        from mistake in list.Items.Mistakes
        select $"{list.Name}: {mistake}";

    /// <summary>
    /// A misspelt key would otherwise have no effect and go unnoticed. Only the entry's source
    /// knows which of its keys were not read, so a key that code begins to read must be made known
    /// there.
    /// </summary>
    static IEnumerable<string> UnknownKeys(VeveduZoz catalogue) =>
        from list in SourceCatalogue.Databases(catalogue)
        from entry in list.Items.Sources
        from key in entry.Source.UnknownKeys
        select $"{list.Name} {entry.ID}: nothing reads \"{key}\".";

    /// <summary>
    /// Weekly bonuses and hints are left out, so their ids may have any form. The names of values
    /// are held to the same pattern at every depth of nested dictionaries.
    /// </summary>
    static IEnumerable<string> BadIds(VeveduZoz catalogue) =>
        [
            .. from list in SourceCatalogue.Databases(catalogue)
            where list.Items is not (WeeklyLakeBonusDatabase or HintDatabase)
            from entry in list.Items.Sources
            where !PlainId().IsMatch(entry.ID)
            select $"{list.Name} {entry.ID}: ids are made of letters, digits and \"_\".",
            .. from key in Keys(catalogue.RawValues)
            where !PlainId().IsMatch(key)
            select $"values {key}: names of values are made of letters, digits and \"_\".",
        ];

    /// <summary>
    /// Walks the dictionaries depth first and gives a key before those nested under it: {"a": {"b":
    /// 1}} yields a, then b. A value that is no dictionary becomes null in the cast and ends the
    /// walk there; lists are not entered.
    /// </summary>
    static IEnumerable<string> Keys(ObjectDictionary? values) =>
        (values ?? []).SelectMany(value => Keys(value.Value as ObjectDictionary).Prepend(value.Key));

    /// <summary>
    /// The first character may not be a digit: "lake_2" passes, "2lake" and an empty id do not.
    /// </summary>
    [GeneratedRegex("^[A-Za-z_][A-Za-z0-9_]*$")]
    private static partial Regex PlainId();

    /// <summary>The ticker and the descriptions of lakes and places give codes away, as words in capitals.</summary>
    static IEnumerable<string> LostCodes(VeveduZoz catalogue)
    {
        // Every word that the pattern finds is taken for a code, so an ordinary abbreviation of
        // three capitals in one of these texts is reported as well. Lower case is what the words
        // are compared in, and the set drops a code that is told twice.
        var told = catalogue
            .Hints.Select(static hint => hint.Description)
            .Concat(catalogue.Lakes.Select(static lake => lake.Description))
            .Concat(catalogue.LakeLocations.Select(static location => location.Description))
            .SelectMany(static text => WordInCapitals().Matches(text))
            .Select(static word => word.Value.ToLowerInvariant())
            .ToHashSet();
        // The ids are compared as they stand, while the told words are in lower case. A code
        // counts as told only if its id is written in lower-case letters from a to z, at least
        // three of them.
        var codes = ((ICheckedDatabase)catalogue.UniversalCodes).Sources.Select(static code => code.ID).ToHashSet();
        return
        [
            .. told.Except(codes).Select(static word => $"{word}: a text gives it away, but it is no code."),
            .. codes.Except(told).Select(static code => $"{code}: no text gives this code away."),
        ];
    }

    /// <summary>
    /// The word boundaries demand that the whole word is capitals: "PIKE" matches, while "PIKEs",
    /// "PIKE7" and "UP" do not.
    /// </summary>
    [GeneratedRegex(@"\b[A-Z]{3,}\b")]
    private static partial Regex WordInCapitals();

    /// <summary>Finds fish that are alike but for their name and picture.</summary>
    static IEnumerable<string> Twins(VeveduZoz catalogue)
    {
        // Keys that do not change how a thing plays. A new key that is mere looks belongs here, or
        // else two twins that differ in it go unnoticed.
        string[] looks = ["id", "name", "description", "icon", "gameResources", "scene", "numericID"];
        // Fish that serve as bait are lures too, and may be alike.
        var lures = catalogue
            .Inventory.GetItems<Lure>()
            .Select(lure => lure.ID)
            .Except(catalogue.Fish.Select(fish => fish.LureID))
            .ToHashSet();
        (string, IEnumerable<(string ID, ItemSource Source)>)[] kinds =
        [
            ("species", ((ICheckedDatabase)catalogue.Fish).Sources),
            ("lures", ((ICheckedDatabase)catalogue.Inventory).Sources.Where(entry => lures.Contains(entry.ID))),
            ("locations", ((ICheckedDatabase)catalogue.LakeLocations).Sources),
        ];
        // Entries with the same remaining content fall into one group, and a group of two or more
        // gives a single line that names all its ids. Kinds are never compared with one another.
        foreach (var (kind, entries) in kinds)
        foreach (var same in entries.GroupBy(entry => Substance(entry.Source.Entry)).Where(group => group.Count() > 1))
            yield return $"These {kind} are the same but for their looks: {string.Join(", ", same.Select(entry => entry.ID))}.";

        // Turns an entry into text that can be compared. Sorting by key makes the order in which
        // the entry was written irrelevant, and only keys at the top level are left out as looks.
        string Substance(ObjectDictionary entry) =>
            entry
                .Where(pair => !looks.Contains(pair.Key))
                .OrderBy(pair => pair.Key, StringComparer.Ordinal)
                .Select(pair => new List<object?> { pair.Key, pair.Value })
                .ToJson();
    }

    /// <summary>
    /// Finds challenges that ask for an achievement's fish where none lives, or never where some do. One fish of each species
    /// is caught at every place to see what counts.
    /// </summary>
    static IEnumerable<string> MisplacedChallenges(VeveduZoz catalogue)
    {
        // One save serves all the trials, so progress piles up in it. That is why Counts compares
        // before and after instead of looking for progress above zero.
        var save = SaveGame.CreateNew();
        foreach (var challenge in catalogue.Challenges.OfType<AchievementChallenge>())
        {
            // Nothing can be tried without an achievement that is evaluated after a catch. An id
            // that AllActions does not know is reported by CatalogueReferences.
            if (catalogue.AfterCatchActions.Get<EvaluatedAchievement>(challenge.AchievementID) is not { } achievement)
                continue;
            foreach (var location in catalogue.LakeLocations.Where(location => location.Lake is { Inaccessible: false }))
            {
                // One species that moves the achievement on is enough, and the search stops there.
                // The outcome must equal what the challenge itself claims in CanBeMetAt; a
                // difference either way is a mistake.
                var counts = location.GetFishInLocation().Any(fish => Counts(achievement, location, fish));
                if (counts != challenge.CanBeMetAt(location))
                    yield return counts
                        ? $"challenge {challenge.ID} never comes up at {location.Name}, where its fish live."
                        : $"challenge {challenge.ID} comes up at {location.Name}, where none of its fish lives.";
            }
        }

        bool Counts(EvaluatedAchievement achievement, LakeLocation location, string fish)
        {
            // Progress has to be read before the expression runs, because evaluating it is what
            // moves the progress; its return value is of no interest. A new outing per fish keeps
            // earlier catches out of the bucket.
            var before = save.Achievements.GetProgress(achievement);
            var outing = new SoloGame(save, location.Lake!, location, GameTime.Now);
            outing.FishBucket.AddFish(new(catalogue.Fish.Get(fish), new(FishSize.Level.Monster, 1)));
            achievement.Expression!.GetValue(outing.GenerateContext());
            return save.Achievements.GetProgress(achievement) > before;
        }
    }

    /// <summary>Finds challenges by weight or length that take too many of the usual fish of a place where they come up.</summary>
    static IEnumerable<string> EndlessChallenges(VeveduZoz catalogue)
    {
        const int mostFish = 40;
        foreach (var challenge in catalogue.Challenges.Where(static one => one is TotalWeightChallenge or TotalLengthChallenge))
        foreach (
            var location in catalogue.LakeLocations.Where(place => place.Lake is { Inaccessible: false } && challenge.CanBeMetAt(place))
        )
        {
            // Sums for a weighted mean over the fish that count. With shares 3 and 1 and sizes 2
            // and 4, amount is 10 and weights is 4, so the mean is 2.5.
            var (amount, weights) = (0f, 0f);
            foreach (var living in location.GetPopulation())
            {
                // A medium fish from the middle of its range stands for the usual catch of the
                // species.
                var fish = new FishEntry(catalogue.Fish.Get(living.FishID), new(FishSize.Level.Medium, .5f));
                if (!challenge.DoesFishCount(fish, []))
                    continue;
                amount +=
                    living.Weight
                    * (challenge is TotalWeightChallenge ? fish.ReferenceFish!.Weight[fish] : fish.ReferenceFish!.Length[fish]);
                weights += living.Weight;
            }
            // Total divided by the mean size: a total of 100 at a mean of 2.5 takes 40 fish and
            // passes, 120 takes 48 and is reported. If no fish counts, 0 / 0 gives NaN, which is
            // not greater than the limit, so nothing is reported.
            if (challenge.Total * weights / amount is > mostFish and var needed)
                yield return $"challenge {challenge.ID} takes {needed:0} fish at {location.Name}.";
        }
    }

    static IEnumerable<string> Wordless(VeveduZoz catalogue)
    {
        (string Kind, IEnumerable<Item> Items)[] seen =
        [
            ("fish", catalogue.Fish),
            ("lakes", catalogue.Lakes),
            ("locations", catalogue.LakeLocations),
            // Fish that serve as bait are never sold.
            (
                "gear",
                catalogue
                    .Inventory.OfType<InventoryItem>()
                    .Where(item => item is not Sponsorship && !catalogue.Fish.Any(fish => fish.LureID == item.ID))
            ),
            ("store", catalogue.Store.OfType<Item>()),
            ("challenges", catalogue.Challenges),
            ("achievements", catalogue.AllActions.GetItems<EvaluatedAchievement>()),
        ];
        // The literal "description not provided" is treated like an empty text.
        return from list in seen
            from item in list.Items
            where
                string.IsNullOrWhiteSpace(item.Name)
                || string.IsNullOrWhiteSpace(item.Description)
                || item.Description == "description not provided"
            select $"{list.Kind} {item.ID}: its name or description is missing.";
    }

    /// <summary>
    /// An item without an icon name is reported just like one whose name finds no picture; the
    /// quotes in the line are then empty.
    /// </summary>
    static IEnumerable<string> MissingPictures(VeveduZoz catalogue) =>
        from item in (IEnumerable<Item>)
            [
                .. catalogue.Fish,
                .. catalogue.Lakes,
                .. catalogue.Inventory.OfType<Item>(),
                .. catalogue.Expirables.OfType<Item>(),
                .. catalogue.Store.OfType<Item>(),
            ]
        where item.IconResource == null || ItemPictures.Find(item.IconResource) == null
        select $"{item.ID}: there is no picture \"{item.IconResource}\".";

    static IEnumerable<string> MissingModels(VeveduZoz catalogue)
    {
        // Names of fish bodies, used twice below: a lure may also take a fish's body as its model,
        // which bait fish need.
        var fish = FishBodies.All.Values.Select(body => body.Template).ToHashSet();
        (string Folder, IEnumerable<(string ID, string Model)> Wanted, Func<string, bool> Exists)[] kinds =
        [
            ("fish", catalogue.Fish.Select(species => (species.ID, species.ResourceName)), fish.Contains),
            (
                "gear/lures",
                catalogue.Inventory.GetItems<Lure>().Select(lure => (lure.ID, lure.ResourceName)),
                name => GearRecords.FindLure(name) != null || fish.Contains(name)
            ),
            (
                "gear/rods",
                catalogue.Inventory.GetItems<Rod>().Select(rod => (rod.ID, rod.ResourceName)),
                name => GearRecords.FindRod(name) != null
            ),
            ("gear/reels", catalogue.Inventory.GetItems<Reel>().Select(reel => (reel.ID, reel.ID)), GearRecords.Reels.ContainsKey),
            ("places", catalogue.LakeLocations.Select(location => (location.ID, location.LocationScene)), LakePlaces.All.ContainsKey),
            ("gear/lines", catalogue.Inventory.GetItems<FishingLine>().Select(line => (line.ID, line.ID)), GearRecords.Lines.ContainsKey),
        ];
        // The table above pairs the wanted names with their own lookup, so a new kind of model
        // needs only a row there. Reels and lines are looked up by id, the others by the resource
        // or scene they name.
        return from kind in kinds
            from entry in kind.Wanted
            where !kind.Exists(entry.Model)
            select $"{entry.ID}: content/{kind.Folder} has no model \"{entry.Model}\".";
    }
}
