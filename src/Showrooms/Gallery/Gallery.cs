/*
 * Builds a canvas with a column of tabs on the left and a stage beside it that shows one page at a
 * time. A table pairs each tab with the function that makes its page, and that function runs when
 * the tab's callback fills the stage. The pages use Part to put a caption above a sample.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>Every part of the interface in every state, a few pages of it.</summary>
public static class Gallery
{
    /// <summary>
    /// The order here is the order of the tabs, and the first entry is the page shown at the start.
    /// A new page needs only an entry.
    /// </summary>
    static readonly (string Name, Sprite Icon, Func<Widget> Build)[] Pages =
    [
        ("Buttons", Icons.Hand, ButtonsPage.Build),
        ("Choices", Icons.Check, ChoicesPage.Build),
        ("Controls", Icons.Settings, ControlsPage.Build),
        ("Texts", Icons.Line, TextsPage.Build),
        ("Pictures", Icons.Camera, PicturesPage.Build),
        ("Kit", Icons.Star, KitPage.Build),
        ("Cards", Icons.Shop, CardsPage.Build),
        ("Dialog", Icons.Question, DialogPage.Build),
        ("Motion", Icons.Bolt, MotionPage.Build),
        ("Icons", Icons.Flag, IconsPage.Build),
        ("Guide", Icons.Person, GuidePage.Build),
    ];

    public static void Build(Scene scene)
    {
        // The left edge of 320 clears the tabs, which end at 48 + 236 = 284.
        var stage = new Column(0)
        {
            At = Place.Fill(new Edges(320, 146, 48, 40)),
            Name = "Stage",
            Align = Align.Stretch,
            Pack = Align.Start,
        };
        var choice = new ToggleGroup();
        var tabs = new Column(9)
        {
            Align = Align.Stretch,
            Width = 236,
            At = Place.TopLeft(48, 146),
        };
        // Fill gets the page's function as its single item and calls it to make the content.
        foreach (var (name, icon, build) in Pages)
            tabs.Add(new Tab(name, icon, choice, () => stage.Fill([build], static build => build())) { Name = name, Padding = (22, 10) });
        scene.Add(new Canvas("Gallery") { Children = { new Backdrop(), stage, tabs, new TopBar("Gallery") } });
        // Comes last, when stage and tabs are in the scene, so that the first page has somewhere
        // to go.
        tabs.Children.First().Require<Tab>().IsOn = true;
    }

    /// <summary>A page's part with its name above it.</summary>
    public static Widget Part(string name, Widget content) =>
        new Column(14)
        {
            Align = Align.Start,
            Children =
            {
                new Text(name, 30) { Colour = Palette.Amount },
                content,
            },
        };
}
