/*
 * Checks how an item gets its icon from a template that is found by name and answered later. The
 * constructor puts in a finder that only notes each question in the asked list, so a test decides
 * when and with what a load ends by calling the noted answer. What the callers are told gathers in
 * the heard list, in order.
 */
using Vantor.Config.File;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Util;

namespace Halvik.Tests;

public sealed class ItemResourceTests : CleanTest
{
    readonly List<(string Name, Action<object?> Answer)> asked = [];
    readonly List<string?> heard = [];

    public ItemResourceTests() => ItemResourceLoader.Finder = (name, _, _, answer) => asked.Add((name, answer));

    static InventoryItem Make(string? icon) =>
        new(
            new ObjectDictionary
            {
                ["id"] = "x",
                ["name"] = "X",
                ["icon"] = icon,
            },
            0
        );

    static SceneObject Template(Sprite icon)
    {
        var resources = new ItemResources();
        resources.StoreItem(2, "more");
        resources.Icon = icon;
        // Index 2 is filled and 3 is not, and reading the unfilled one gives null instead of
        // throwing.
        Assert.Null(resources.FetchItem<string>(3));
        return new SceneObject("set", resources);
    }

    [Fact]
    public void OneLoadServesAllWhoAsk()
    {
        var (item, icon) = (Make("set"), Art.Get("icons/fish"));
        item.LoadIcon(sprite => heard.Add($"first {sprite?.Name}"));
        item.LoadIcon(sprite => heard.Add($"second {sprite?.Name}"));
        // Both callers wait on a single question, and the icon stays null until it is answered.
        Assert.Equal(("set", null), (Assert.Single(asked).Name, item.Icon));
        asked[0].Answer(Template(icon));
        item.LoadIcon(sprite => heard.Add($"third {sprite?.Name}"));
        Assert.Equal(["first icons/fish", "second icons/fish", "third icons/fish"], heard);
        Assert.Same(icon, item.Icon);

        item.UnloadIcon();
        item.LoadIcon(sprite => heard.Add(sprite?.Name));
        // Unloading while the second load is under way makes its late answer count for nothing:
        // the waiting caller hears null and the icon stays unset.
        item.UnloadIcon();
        asked[1].Answer(Template(icon));
        Assert.Null(heard[^1]);
        Assert.Null(item.Icon);
    }

    [Fact]
    public void AMissingIconIsToldOnceAndAskedForAgain()
    {
        var errors = 0;
        EngineLog.LineLogged += line => errors += line.Text == "Item X (x) is missing its icon resource." ? 1 : 0;
        Make(null).LoadIcon(sprite => heard.Add(sprite?.Name));
        var item = Make("set");
        item.LoadIcon(sprite => heard.Add(sprite?.Name));
        asked[0].Answer(new SceneObject("bare"));
        item.LoadIcon(sprite => heard.Add(sprite?.Name));
        asked[1].Answer(null);
        // The three errors come from an item without an icon name, a template without resources
        // and a null answer. The first never reaches the finder, hence two questions.
        Assert.Equal((3, 3, 2), (errors, heard.Count, asked.Count));
        Assert.All(heard, Assert.Null);
    }
}
