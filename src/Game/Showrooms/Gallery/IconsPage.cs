/*
 * Lays out a picture and a name for each icon, found by reflection.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;

/// All icons with their names.
static class IconsPage
{
    public static Widget Build()
    {
        var grid = new Grid(15, 12);
        // Takes the public fields, so a new icon appears here by itself; each must be static and
        // hold a Sprite.
        foreach (var field in typeof(Icons).GetFields())
            grid.Add(new Column(4)
            {
                new Picture((Sprite)field.GetValue(null)!, 58),
                new Note(field.Name, 20) { Width = 92, ShrinkToFit = true, Wrap = false },
            });
        return new Panel { Children = { grid } };
    }
}
