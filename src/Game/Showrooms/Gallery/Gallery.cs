/*
 * Shows a column of tabs beside a stage that holds one page at a time. Each tab is made from an
 * entry of the page table and fills the stage with that entry's widget when chosen. The pages use
 * Part to put a title above a group of widgets.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;

/// Every part of the interface in every state, a few pages of it.
public static class Gallery
{
    /// <summary>
    /// Holds the builders, not finished widgets, so a page is made when its tab asks for it.
    /// </summary>
    static readonly (string Name, Sprite Icon, Func<Widget> Build)[] Pages =
    [
        ("Kit", Icons.Star, KitPage.Build),
        ("Controls", Icons.Settings, ControlsPage.Build),
        ("Texts", Icons.Line, TextsPage.Build),
        ("Cards", Icons.Shop, CardsPage.Build),
        ("Icons", Icons.Flag, IconsPage.Build),
        ("Guide", Icons.Person, GuidePage.Build),
    ];

    public static void Build(Scene scene)
    {
        // Made before the tabs, whose callbacks capture it. The tabs begin at 48 and are 236 wide,
        // so they end at 284 and leave 36 before the stage at 320.
        var stage = new Column(0) { At = Place.Fill(new Edges(320, 146, 48, 40)), Name = "Stage", Align = Align.Stretch };
        var choice = new ToggleGroup();
        var tabs = new Column(19) { Align = Align.Stretch, Width = 236, At = Place.TopLeft(48, 156) };
        // The builder itself is the single item handed to Fill, whose second function calls it to
        // get the page.
        foreach (var (name, icon, build) in Pages)
            tabs.Add(new Tab(name, icon, choice, () => stage.Fill([build], static build => build())) { Name = name });
        scene.Add(new Canvas("Gallery")
        {
            Children =
            {
                new Backdrop(),
                stage,
                tabs,
                new TopBar("Gallery"),
            },
        });
        // Comes last, when stage and tabs are on the canvas. The stage gets its content from the
        // tabs alone, so it would stay empty without a first choice.
        tabs.Children.First().Require<Tab>().IsOn = true;
    }

    /// A page's part with its name above it.
    public static Widget Part(string name, Widget content, float gap = 14) => new Column(gap)
    {
        Align = Align.Start,
        Children = { new Text(name, 30) { Colour = Palette.Amount }, content },
    };
}
