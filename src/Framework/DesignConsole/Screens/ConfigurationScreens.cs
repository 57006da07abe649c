/*
 * Builds the pages for a configuration file: its revision and reload buttons, a tree of its
 * values, and an editor for one value. The file page is generic over the configuration type and
 * works through the loader it is given, while the value pages read the current configuration
 * through App. Value names are split at their dots, and each group opens the same list page with a
 * longer prefix until a single value is reached. Edits go into the shared Overrides dictionary,
 * where the presence of a name is what marks it as overridden, so they outlast the pages.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using Vantor.Config;
using Vantor.Config.Engine;
using Vantor.Config.File;
using Vantor.Engine.Interface;
using Vantor.Util;

namespace Vantor.DesignConsole;

/// <summary>Looks into the signed configuration, overrides its values on this device, and fetches other revisions of its file.</summary>
public static partial class ConfigurationScreens
{
    /// <summary>
    /// Limits for the upper end of a value's slider. They stop the steps of ten from running down
    /// to zero or up without end, and a value smaller than the lower limit gets a range of 1.
    /// </summary>
    const float SmallestRange = 1e-10f,
        LargestRange = 1e10f;

    static Dictionary<string, double> Overrides => GameplayConfigurationConstantsManager.Instance!.DesignConsoleValueOverrides;

    /// <summary>The current configuration. It is read anew at each use, as a download replaces it.</summary>
    static IAppConfiguration App => ConfigManager.Instance.App!;

    /// <summary>The name of a type with spaces between its words.</summary>
    public static string TypeNameToHumanName(string name) => WordStart().Replace(name, " ");

    /// <summary>
    /// Matches the empty place between a character that is not a capital and a capital, so no
    /// letter is lost: FileAppConfiguration becomes File App Configuration. A run of capitals stays
    /// together, and a leading capital gets no space.
    /// </summary>
    [GeneratedRegex("(?<=[^A-Z])(?=[A-Z])")]
    private static partial Regex WordStart();

    /// <summary>The page of the configuration file. `drawOwn` adds the buttons of a game's own databases.</summary>
    public static DesignConsoleScreen DesignConsoleConfigurationFileScreen<T>(
        string title,
        string dictionaryKey,
        ConfigurationFileLoader<T> loader,
        Action reinitialize,
        Action<Form, DesignConsoleDisplayer> drawOwn
    )
        where T : FileAppConfiguration
    {
        var configName = TypeNameToHumanName(typeof(T).Name);
        return new(
            title,
            (form, console) =>
            {
                if (loader.Instance != null)
                    DrawBrowseButtons(console, configName);
                // Asked for at each draw, so the page follows a backend that appears later. While
                // it is null, the current revision is reported as unavailable and the button to
                // download it again is hidden.
                var backend = loader.BackendAppDictionary();
                form.Text(
                    loader.Instance is { } loaded ? $"Loaded Revision: {loaded.Revision}" : $"<color=red>No loaded {configName}!</color>"
                );
                // The missing file is tested first, so the page shows a dash then, whether or not
                // the backend is there.
                form.Text(
                    loader.Instance == null ? "-"
                    : backend == null ? "<color=red>Orvane unavailable</color>"
                    : CurrentRevision(backend.GetChildDictionary(dictionaryKey))
                );
                if (form.Button($"Reload {configName}"))
                    reinitialize();
                if (backend != null && form.Button("Redownload current revision"))
                    loader.DownloadCurrentRevisionAgain();
                // One of the two addresses is enough for the link. The page behind it shows a dash
                // for the one that is missing.
                if ((loader.TestURL ?? loader.DefaultURL) != null)
                    console.Link(
                        "Download specific revision",
                        () => DesignConsoleConfigurationFileDownloadSpecificRevision(configName, loader)
                    );
                if (form.Button("Revert to built in file"))
                    loader.ReloadBuiltinConfig();
                if (loader.Instance != null)
                    drawOwn(form, console);
            }
        );
    }

    /// <summary>
    /// A revision of -1 means that the entry names none. The address is added in brackets only when
    /// there is one.
    /// </summary>
    static string CurrentRevision(ObjectDictionary? entry) =>
        $"Current (from app config): {entry.Get("revision", -1)}{(entry.Get("url", (string?)null) is { } url ? $"({url})" : "")}";

    static void DrawBrowseButtons(DesignConsoleDisplayer console, string configName)
    {
        console.Link("Browse App Values", () => DesignConsoleConfigurationListVariablesScreen(configName, ""));
        console.Link(
            "Browse Vantor Values",
            () => ValueEditor.DesignConsoleObjectEditorScreen(nameof(VantorConfiguration), VantorConfiguration.Current)
        );
        Browse(App.Inventory);
        Browse(App.Store);
        Browse(App.InAppPurchases);
        Browse(App.Expirables);
        Browse(App.UniversalCodes);

        // The title comes from the element type of the sequence, not from its items, so an empty
        // database gets a proper title too.
        void Browse<TItem>(IEnumerable<TItem> database)
            where TItem : IItem =>
            console.Link(
                $"Browse {TypeNameToHumanName(typeof(TItem).Name)}s",
                () => ValueEditor.DesignConsoleItemDatabaseBrowserScreen(database, configName)
            );
    }

    static DesignConsoleScreen DesignConsoleConfigurationFileDownloadSpecificRevision<T>(
        string configName,
        ConfigurationFileLoader<T> loader
    )
        where T : FileAppConfiguration
    {
        // Starts from the loaded revision, or 0 without one, and with the test address. Both are
        // captured, so what is typed stays from draw to draw.
        var (revision, test) = (loader.Instance?.Revision ?? 0, true);
        return new(
            $"Download new {configName}",
            (form, _) =>
            {
                // Previews the address with the revision filled in. The invariant culture keeps
                // the device's language from changing how the number is written.
                form.Text(string.Format(CultureInfo.InvariantCulture, (test ? loader.TestURL : loader.DefaultURL) ?? "-", revision));
                form.NumberField("Revision", revision, 0, int.MaxValue, typed => revision = typed);
                form.Toggle("Use Test URL", ref test);
                if (form.Button("Download"))
                    loader.DownloadTestData(revision, test);
            }
        );
    }

    /// <summary>The page of the values whose names begin with the prefix, with buttons for the groups below it.</summary>
    static DesignConsoleScreen DesignConsoleConfigurationListVariablesScreen(string configName, string prefix) =>
        new(
            prefix == "" ? $"{configName} Values" : $"{configName} Values: {prefix}*",
            (form, console) =>
            {
                // Keeps groups in the order in which their first name turns up, which is the
                // sorted order of the names. The value says whether any name in the group is
                // overridden.
                var groups = new OrderedDictionary<string, bool>();
                foreach (var name in App.EnumerateSortedVariables.Where(name => name.StartsWith(prefix, StringComparison.Ordinal)))
                {
                    var isOverridden = Overrides.ContainsKey(name);
                    // The search starts behind the prefix, so only the next level counts. With the
                    // prefix "shop.", the name "shop.offers.price" goes into the group
                    // "shop.offers.", while "shop.limit" has no further dot and gets a link of its
                    // own.
                    if (name.IndexOf('.', prefix.Length) is var dot and >= 0)
                        groups[name[..(dot + 1)]] = isOverridden || groups.GetValueOrDefault(name[..(dot + 1)]);
                    else
                        console.Link(
                            Marked($"{name[prefix.Length..]}: {App.GetValue(name, null, 0)}", isOverridden),
                            () => DesignConsoleConfigurationVariableScreen(name)
                        );
                }
                // Groups are drawn after the loop, as the mark of a group is certain only when all
                // its names have been seen.
                foreach (var (group, isOverridden) in groups)
                    console.Link(
                        Marked($"{group[prefix.Length..]}*", isOverridden),
                        () => DesignConsoleConfigurationListVariablesScreen(configName, group)
                    );
            }
        );

    static string Marked(string title, bool isOverridden) => isOverridden ? $"<color=red><i>{title}</i></color>" : title;

    /// <summary>The range of a value's slider, up to the next power of ten.</summary>
    static (float Max, bool Negatives) RangeFor(double value) =>
        (MathF.Abs((float)value) is var size and >= SmallestRange ? MathF.Pow(10, MathF.Floor(MathF.Log10(size)) + 1) : 1, value < 0);

    static DesignConsoleScreen DesignConsoleConfigurationVariableScreen(string key)
    {
        // The range is captured when the page opens and not worked out at each draw, so the scale
        // stays put while the slider moves. A value of 250 gives 1000, 0.03 gives 0.1, an exact
        // 100 gives 1000, and 0 gives 1.
        var (max, negatives) = RangeFor(App.GetValue(key, null, 0));
        return new(
            key,
            (form, _) =>
            {
                var value = App.GetValue(key, null, 0);
                form.Text(key, value.ToString(CultureInfo.InvariantCulture));
                if (!Overrides.ContainsKey(key))
                {
                    // The override begins with the value in force, so pressing the button changes
                    // no number yet. The range is taken anew because the value may have changed
                    // since the page was opened.
                    if (form.Button("Override"))
                        (Overrides[key], (max, negatives)) = (value, RangeFor(value));
                    // Also taken right after a press, so the slider first appears at the next
                    // draw.
                    return;
                }
                form.Slider("Override", (float)value, negatives ? -max : 0, max, moved => Overrides[key] = moved);
                if (form.Button("Larger Values"))
                    max = MathF.Min(max * 10, LargestRange);
                if (form.Button("Smaller Values"))
                    max = MathF.Max(max / 10, SmallestRange);
                // The right side is worked out before either target is set, so both parts see the
                // old sign mode. Going back to positive values turns -5 into 5, as the slider then
                // begins at 0; allowing negatives keeps the value.
                if (form.Button(negatives ? "Positive values only" : "Negative Values"))
                    (Overrides[key], negatives) = (negatives ? Math.Abs(value) : value, !negatives);
                if (form.Button("Remove Override"))
                    Overrides.Remove(key);
            }
        );
    }
}
