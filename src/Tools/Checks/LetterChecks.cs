/*
 * Checks the letters in the content folder against the source catalogue, both loaded when the
 * check runs. The outer Mistakes goes through the letters, adds the test for shared ids and puts
 * the letter's id before each report. The inner one tests the fields of a single letter and yields
 * a sentence for each rule it breaks.
 */
using Halvik.LocalServer;
using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Util;

namespace Halvik.Tools;

/// <summary>Whether every shipped letter can be sent and shown, and its button leads somewhere.</summary>
public static class LetterChecks
{
    public static readonly ContentCheck[] All =
    [
        new(
            "letters: ids, conditions, styles and buttons are sound",
            static () => Mistakes(SourceCatalogue.Load(), Array.ConvertAll(ContentFolder.Files(Letter.FolderName, "*.json"), Letter.Read))
        ),
    ];

    /// <summary>
    /// The count includes the letter itself, so only more than 1 means a double. Two letters with
    /// one id are both reported.
    /// </summary>
    static IEnumerable<string> Mistakes(VeveduZoz catalogue, Letter[] letters) =>
        from letter in letters
        from mistake in Mistakes(catalogue, letter.Fields)
            .Concat(letters.Count(other => other.ID == letter.ID) > 1 ? ["another has its id."] : [])
        select $"letter {letter.ID}: {mistake}";

    static IEnumerable<string> Mistakes(VeveduZoz catalogue, ObjectDictionary letter)
    {
        // A missing field reads as empty text, and so is reported like an empty one.
        if (letter.Get("title", "") == "" || letter.Get(InboxMessage.TextKey, "") == "")
            yield return $"it needs a \"title\" and a \"{InboxMessage.TextKey}\".";
        if (letter.Get<string>("style") is { } style && !LetterPaper.Styles.Contains(style))
            yield return $"there is no style \"{style}\".";
        foreach (
            var mistake in letter.Get<string>("evaluator") is { } condition ? ExpressionLint.FindMistakes(condition, static _ => false) : []
        )
            yield return $"\"evaluator\": {mistake}";
        if (letter.ContainsKey("appAction") != letter.ContainsKey("buttonTitle"))
            yield return "\"appAction\" and \"buttonTitle\" go together.";
        AdvertisingEvents.Instance.ParseAdvertisingAction(letter.Get<string>("appAction"), out var type, out var info);
        // A letter without an action passes, and so does OpenURL, whose address is not looked at.
        // The next three need a target in the catalogue, and any other type must be known to
        // AppActions.
        var leadsSomewhere = type switch
        {
            null or "OpenURL" => true,
            "ViewLake" => catalogue.Lakes.Get(info) != null,
            "ViewShop" => catalogue.Store.Get(info) != null,
            "Purchase" => catalogue.Store.Any(item => item.Product?.ProductID == info),
            _ => AppActions.Knows(type),
        };
        if (!leadsSomewhere)
            yield return $"\"{letter["appAction"]}\" leads nowhere.";
    }
}
