/*
 * Shows the live objects of the scenes as pages, each one a step further down: root objects, the
 * tree under a root, the components of one object, and at last ObjectInspector's page for a single
 * component. The pages hold references to live objects, so those below the list of roots check for
 * destruction before they read anything. Toggles write to the objects at once. Only the folding of
 * the tree is state of the page itself.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Vantor.DesignConsole;

/// <summary>Pages that lead from the loaded scenes down to one component.</summary>
public static class SceneBrowser
{
    /// <summary>
    /// Shares of a row's width. A tree row uses one name and two sides, .6 + .2 + .2 = 1, and a
    /// component row gives all but one side to the name.
    /// </summary>
    const float NameShare = .6f,
        SideShare = .2f;

    /// <summary>All loaded scenes; the one whose objects outlive every scene comes last.</summary>
    public static IEnumerable<Scene> AllScenes => Scenes.Loaded.Append(Scenes.Persistent).Distinct();

    public static DesignConsoleScreen DesignConsoleBrowseRootSceneObjects() =>
        new(
            "Browse Root Objects",
            static (form, console) =>
            {
                foreach (var scene in AllScenes)
                {
                    form.Text($"<b>{scene.Name}</b>");
                    foreach (var root in scene.Roots)
                        console.Link(NameOf(root), () => DesignConsoleBrowseSceneObjectsScreen($"Browse {NameOf(root)}", root));
                }
            }
        );

    /// <summary>
    /// The page with the tree of objects; without a root it shows every loaded scene. What is unfolded is remembered by its
    /// place in the tree, not by its object, so that it stays when the objects are made anew.
    /// </summary>
    public static DesignConsoleScreen DesignConsoleBrowseSceneObjectsScreen(string name, SceneObject? root)
    {
        // Level is the depth and Index the position among siblings. With a root given, that root
        // is (0, 0) and its third child (1, 2); without one, the roots of a scene start at level
        // 1, one step in from the scene's heading.
        HashSet<(int Level, int Index)> expanded = [];
        return new(
            $"{name} Configuration",
            (form, console) =>
            {
                // Must come first, since everything below reads from the root.
                if (root is { IsDestroyed: true })
                {
                    form.Text("You've left the scene or reloaded it. Your current configuration was lost.");
                    return;
                }
                form.Beside(NameShare, SideShare, SideShare);
                form.Text("Expand");
                form.Text("Active");
                form.Text("Edit");
                if (root != null)
                {
                    DrawAll(console, [root], 0);
                    return;
                }
                foreach (var scene in Scenes.Loaded)
                {
                    form.Text($"<b>{scene.Name}</b>");
                    DrawAll(console, scene.Roots, 1);
                }
            }
        );

        void DrawAll(DesignConsoleDisplayer console, IReadOnlyList<SceneObject> siblings, int level)
        {
            var form = console.Form;
            for (var index = 0; index < siblings.Count; index++)
            {
                var thing = siblings[index];
                var (isExpanded, isActive) = (expanded.Contains((level, index)), thing.Active);
                form.Beside(NameShare, SideShare, SideShare);
                form.Inset(level);
                // On a click, Remove succeeds if the row was unfolded, which folds it; if it finds
                // nothing, the place is added instead. The toggle has also changed isExpanded by
                // then, so the children appear or vanish in the same frame.
                if (form.Toggle(NameOf(thing), ref isExpanded) && !expanded.Remove((level, index)))
                    expanded.Add((level, index));
                if (form.Toggle("active", ref isActive))
                    thing.Active = isActive;
                console.Link("edit", () => DesignConsoleBrowseComponentsScreen(thing));
                // Children are visited only under an unfolded row, so a large scene costs no more
                // than what is open.
                if (isExpanded)
                    DrawAll(console, thing.Children, level + 1);
            }
        }
    }

    static DesignConsoleScreen DesignConsoleBrowseComponentsScreen(SceneObject thing) =>
        new(
            $"{NameOf(thing)} Components",
            (form, console) =>
            {
                if (thing.IsDestroyed)
                {
                    form.Text("The game object you were editing has been destroyed. Your current configuration was lost.");
                    return;
                }
                form.Beside(1 - SideShare, SideShare);
                form.Text("Enabled");
                form.Text("Edit");
                // The transform's page is tied to the life of the whole object, while each
                // component below is its own owner, so its page also ends when that component
                // alone is destroyed.
                Row(thing.Transform, thing);
                // Walks a copy, so that a change to the object's components while the rows are
                // drawn cannot break the loop.
                foreach (var component in thing.Components.ToList())
                    Row(component, component);

                void Row(object part, EngineObject owner)
                {
                    var kind = part.GetType().Name;
                    form.Beside(1 - SideShare, SideShare);
                    if (part is Component component)
                        form.Toggle(kind, component.Enabled, on => component.Enabled = on);
                    else
                        form.Text(kind);
                    console.Link("edit", () => ObjectInspector.DesignConsoleEditEngineObjectScreen($"{NameOf(thing)}:{kind}", part, owner));
                }
            }
        );

    /// <summary>
    /// An object without a name goes by the type of its first component, and by "(unnamed)" if it
    /// has none.
    /// </summary>
    static string NameOf(SceneObject thing) =>
        thing.Name != "" ? thing.Name : thing.Components.FirstOrDefault()?.GetType().Name ?? "(unnamed)";
}
