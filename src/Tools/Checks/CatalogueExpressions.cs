/*
 * Collects the expressions in the catalogue's values, entries and awards, and reports those that
 * do not parse or that name something missing. All gathers them together with the place they come
 * from. Broken then sends each through ExpressionLint and looks up the ids that stand as quoted
 * first arguments in calls.
 */
using System.Text.RegularExpressions;
using Vantor.Util;

namespace Halvik.Tools;

/// <summary>Every expression of the catalogue: does it parse, and does it speak of things that exist?</summary>
static partial class CatalogueExpressions
{
    public static IEnumerable<string> Broken(VeveduZoz catalogue)
    {
        var known = RuleVocabulary.ContextVariables(catalogue).ToHashSet();
        foreach (var (where, text) in All(catalogue))
        {
            foreach (var mistake in ExpressionLint.FindMistakes(text, known.Contains))
                yield return $"{where}: {text}: {mistake}";
            foreach (Match call in Call().Matches(text))
                if (!Exists(catalogue, RuleVocabulary.ArgumentOf(call.Groups[1].Value), call.Groups[2].Value))
                    yield return $"{where}: \"{text}\" asks about \"{call.Groups[2].Value}\", which does not exist.";
        }
    }

    /// <summary>
    /// Texts for players are strings too, so KnownKeys.IsText has to keep them out of the values.
    /// In awards, only strings can be expressions; plain numbers are passed over.
    /// </summary>
    public static IEnumerable<(string Where, string Text)> All(VeveduZoz catalogue) =>
        [
            .. catalogue
                .Values.Where(value => value.Value is string && !KnownKeys.IsText(value.Key))
                .Select(value => ($"values {value.Key}", (string)value.Value!)),
            .. from list in SourceCatalogue.Databases(catalogue)
            from entry in list.Items.Sources
            from expression in entry.Source.Expressions.Concat(entry.Source.Awards.SelectMany(award => Amounts(award.Key, award.Award)))
            select ($"{list.Name} {entry.ID} {expression.Key}", expression.Text),
        ];

    /// <summary>The amounts of an award, which are numbers or expressions.</summary>
    static IEnumerable<(string Key, string Text)> Amounts(string where, ObjectDictionary award) =>
        from part in award
            .Append(new("", null))
            .Concat(
                ((string[])["inv", "dur", "tf"])
                    .SelectMany(key => award.GetList(key) ?? [])
                    .OfType<ObjectDictionary>()
                    .SelectMany(entry => entry)
            )
        where part.Value is string && part.Key is not ("id" or "typ" or "inv" or "exp" or "dur" or "loc")
        select ($"{where}.{part.Key}", (string)part.Value!);

    /// <summary>
    /// An empty id and a kind of argument without a lookup here both pass. For fish, a type is as
    /// good as an id.
    /// </summary>
    static bool Exists(VeveduZoz catalogue, string? kind, string id) =>
        id.Length == 0
        || kind switch
        {
            "item" => catalogue.Inventory.Get(id) != null,
            "fish" => catalogue.Fish.Any(fish => fish.ID == id || fish.FishType == id),
            "lake" => catalogue.Lakes.Get(id) != null,
            "location" => catalogue.LakeLocations.Get(id) != null,
            _ => true,
        };

    [GeneratedRegex("(@[\\w.]+)\\(\\s*\"([^\"]*)\"")]
    private static partial Regex Call();
}
