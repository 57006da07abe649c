/*
 * Builds the console pages for browsing the catalogue and editing its fish. `VeveduzozScreen`
 * extends the general configuration page with links, most of which go through `Browser`. Fish have
 * a page of their own, `VeveduZozFishScreen`, which writes straight into the `Fish` object that
 * the catalogue handed out.
 */
using Vantor.Config;
using Vantor.DesignConsole;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>The game's catalogue. What is changed in its items lasts until it is loaded anew.</summary>
public static class CatalogueScreens
{
    const string Title = "Veveduzoz";

    const string FishHelp =
        "<b>Fish parameters</b>\nKey: <color=red>Invalid</color>, <color=cyan>Constant</color>: (value), Other\n"
        + "Variables:\n  FishScale: 0-1\n  FishScaleFactor: 1-2\n  FishSize: 1, 2, or 3";

    public static DesignConsoleScreen VeveduzozScreen() =>
        ConfigurationScreens.DesignConsoleConfigurationFileScreen(
            Title,
            "veveduzoz",
            VeveduZoz.Loader,
            static () => VeveduZoz.Reinitialize(),
            static (form, console) =>
            {
                // Fetched whenever this part is drawn, not once for the page, so the links use the
                // catalogue that is current after a reload.
                var catalogue = VeveduZoz.Instance;
                form.Text("");
                form.Text(Title);
                console.Link("Browse Lakes", () => Browser(catalogue.Lakes));
                console.Link("Browse Lake Locations", () => Browser(catalogue.LakeLocations));
                console.Link(
                    "Browse Fish",
                    () => ValueEditor.DesignConsoleItemDatabaseBrowserScreen(catalogue.Fish, Title, VeveduZozFishScreen)
                );
                console.Link("Browse Challenges", () => Browser(catalogue.Challenges));
            }
        );

    static DesignConsoleScreen Browser<T>(IEnumerable<T> database)
        where T : IItem =>
        ValueEditor.DesignConsoleItemDatabaseBrowserScreen(database, ConfigurationScreens.TypeNameToHumanName(nameof(VeveduZoz)));

    static DesignConsoleScreen VeveduZozFishScreen(Fish fish)
    {
        // Finds the formulas by property type, so a new public `FishExpression` property on `Fish`
        // gets a field here without further work. Each one must hold a value, because its source
        // is read at once.
        var expressions = typeof(Fish)
            .GetProperties()
            .Where(static property => property.PropertyType == typeof(FishExpression))
            .Select(property => (property.Name, Expression: (FishExpression)property.GetValue(fish)!))
            .ToList();
        // Keeps what was typed apart from the expressions, so a text that an expression doesn't
        // take over stays in its field to be corrected.
        var texts = expressions.Select(static entry => entry.Expression.Source).ToArray();
        return new(
            fish.Name ?? fish.ID,
            (form, _) =>
            {
                form.Field("Name", fish.Name, typed => fish.Name = typed);
                form.Field("Description", fish.Description, typed => fish.Description = typed);
                form.NumberField("Jump Count", fish.JumpCount, 0, float.MaxValue, typed => fish.JumpCount = typed);
                form.Text(FishHelp);
                foreach (var (i, (name, expression)) in expressions.Index())
                {
                    // Red comes first: the typed text differs from the expression's own source.
                    // Otherwise a formula with a constant value, say 2, is cyan and followed by
                    // that 2, and the rest show the plain name.
                    var label =
                        texts[i] != expression.Source ? $"<color=red>{name}</color>"
                        : expression.ConstantValue is { } constant ? $"<color=cyan>{name}</color>: {constant}"
                        : name;
                    if (form.Field(label, ref texts[i]))
                        expression.Source = texts[i];
                }
            }
        );
    }
}
