using System.Globalization;

namespace Halvik.Desktop;

/// <summary>Stands in for the first hours of a player.</summary>
static class LevelOption
{
    public static readonly Option<int?> Level = new(
        "--level",
        "N",
        "start past the lessons, at this level or the save's higher one",
        static text => int.Parse(text, NumberStyles.None, CultureInfo.InvariantCulture)
    );

    public static readonly StandIn StandIn = new(
        static options =>
        {
            if (options.Get(Level) is { } level)
                StartUpObject.PrepareSave = save =>
                {
                    save.Tutorials.SkipToLevel(level);
                    // Without a name the menu would ask for one.
                    if (save.GameData.Player.PlayerName == "")
                        save.GameData.Player.PlayerName = "Robin";
                };
        },
        Level
    );
}
