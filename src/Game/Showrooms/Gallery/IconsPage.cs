using Vantor.Engine;
using Vantor.Engine.Interface;

/// All icons with their names.
static class IconsPage
{
    public static Widget Build()
    {
        var grid = new Grid(12, 14);
        foreach (var field in typeof(Icons).GetFields())
            grid.Add(new Column(4)
            {
                new Picture((Sprite)field.GetValue(null)!, 62),
                new Note(field.Name, 20) { Width = 118, ShrinkToFit = true, Wrap = false },
            });
        return new Panel { Children = { grid } };
    }
}
