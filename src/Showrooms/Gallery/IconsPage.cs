/*
 * Fills a grid with one cell for each public field of Icons, found by reflection, so a new icon
 * appears without a change here. The pattern matches no letters, only the gap between a small and
 * a capital one, so "FishTrophy" becomes "Fish Trophy".
 */
using System.Text.RegularExpressions;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>All icons with their names.</summary>
static partial class IconsPage
{
    public static Widget Build()
    {
        var grid = new Grid(16) { Gap = new(0, 10), CellSize = new(94, 108) };
        // Each public field must be static and hold a Sprite, or GetValue(null) or the cast
        // throws.
        foreach (var field in typeof(Icons).GetFields())
            grid.Add(
                new Column(3)
                {
                    Pack = Align.Start,
                    Children =
                    {
                        new Picture((Sprite)field.GetValue(null)!, 56),
                        new Text(Words().Replace(field.Name, " "), 17, Font.Bold)
                        {
                            Width = 94,
                            IsNote = true,
                            LineSpacing = .85f,
                        },
                    },
                }
            );
        return new Panel { Children = { grid } };
    }

    /// <summary>The places between the words of a name.</summary>
    [GeneratedRegex("(?<=[a-z])(?=[A-Z])")]
    private static partial Regex Words();
}
