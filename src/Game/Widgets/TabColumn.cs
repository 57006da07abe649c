using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>The tabs in a column beside a dialog's card. One of them is chosen.</summary>
public sealed class TabColumn : Column
{
    public TabColumn(float width, float height)
        : base(26)
    {
        Name = "Tabs";
        Size = new(width, height);
        Align = Align.Stretch;
        Pack = Align.Start;
        Padding = new Edges(0, 30, 0, 0);
    }

    public static Tab MakeTab(string label, Sprite icon, Action chosen) => new(label, icon, chosen: chosen) { Height = 104 };

    /// <summary>The group is made here because copies of a template would share one that was made with it.</summary>
    protected override void OnCreate()
    {
        base.OnCreate();
        var group = new ToggleGroup();
        foreach (var tab in Object.GetAllBelow<Tab>())
            tab.Group = group;
    }
}
