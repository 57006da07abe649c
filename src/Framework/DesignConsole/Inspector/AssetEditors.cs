/*
 * Lets a graphics asset held by some member be looked at, changed in its values, or swapped for
 * another one that the scenes use. The first page reads the member in every frame and leads on to
 * a page of values or to a picker. A material has its own page of values, whose rows
 * ObjectInspector draws; other assets go to that class's general page. A pick writes through the
 * member's Write and goes back a page. What a page must remember between frames, such as a filter
 * or a half-typed name, lives in variables that its closure captures.
 */
using System.Numerics;
using Vantor.Engine.Graphics;
using Vantor.Engine.Interface;

namespace Vantor.DesignConsole;

/// <summary>Pages over the material, sprite or texture that a member holds: its picture, its values, and another in its place.</summary>
static class AssetEditors
{
    enum PropertyType
    {
        /// <summary>
        /// Stands for no choice yet; while it is selected, the Add Property button adds nothing.
        /// </summary>
        None,
        Color,
        Float,
        Int,
        Matrix,
        Vector,
    }

    const float PreviewHeight = 420,
        ThumbnailHeight = 130;

    /// <summary>
    /// Compares the declared type exactly, so a member declared as a base type such as object does
    /// not count, whatever it holds. Shaders are not included either: their picker is reached from
    /// the material's page.
    /// </summary>
    public static bool IsAsset(Type type) => type == typeof(Material) || type == typeof(Sprite) || type == typeof(Texture);

    public static string NameOf(object? asset) =>
        asset switch
        {
            Sprite sprite => sprite.Name,
            Material material => material.Shader.Name,
            ShaderProgram shader => shader.ToString(),
            Texture texture => $"{texture.Width} x {texture.Height}",
            _ => "(null)",
        };

    public static DesignConsoleScreen DesignConsoleEditDrawableObjectScreen(EditedValue member) =>
        new(
            $"Edit {member.Name}",
            (form, console) =>
            {
                // Read anew in every frame, so after a pick the page comes back with the new
                // asset. A null asset has no values to view, but another can still be picked.
                var asset = member.Read();
                if (asset != null)
                    console.Link($"View/Edit {member.Type.Name} Values", () => ValuesScreen(asset));
                // A member without a writer gets no link to the picker, which is why Pick can rely
                // on Write being there.
                if (member.Write != null)
                    console.Link($"Pick New {member.Type.Name}", () => DesignConsolePickObjectScreen(member));
                DrawPreview(form, asset, PreviewHeight);
            }
        );

    static DesignConsoleScreen ValuesScreen(object asset) =>
        asset is Material material
            ? DesignConsoleEditMaterialValuesScreen(material)
            : ObjectInspector.DesignConsoleEditEngineObjectScreen($"Edit {NameOf(asset)}", asset);

    static void DrawPreview(Form form, object? asset, float height)
    {
        // Null and shaders match no case, so they draw nothing, and callers need no check of their
        // own.
        switch (asset)
        {
            case Sprite sprite:
                form.Picture(sprite, height);
                break;
            case Texture texture:
                form.Picture(Sprite.Of(NameOf(texture), texture), height);
                break;
            case Material material:
                // A material is shown by its textures, each under its slot's name and at half the
                // height: 420 for the material gives 210 for each texture. The recursion ends
                // there, since a texture draws itself.
                foreach (var (slot, texture) in material.Values.Where(static value => value.Content is Texture))
                {
                    form.Text(slot);
                    DrawPreview(form, texture, height / 2);
                }
                break;
        }
    }

    /// <summary>A material lists the values that it sets itself; any other of its shader can be added by name and type.</summary>
    static DesignConsoleScreen DesignConsoleEditMaterialValuesScreen(Material material)
    {
        // Captured by the closure below, so the unfinished entry survives from frame to frame for
        // as long as this page is kept.
        var (newName, newType) = ("", PropertyType.None);
        return new(
            $"Edit {NameOf(material)}",
            (form, console) =>
            {
                console.Link(
                    $"Shader : {material.Shader}",
                    () =>
                        DesignConsolePickObjectScreen(
                            new("Shader", typeof(ShaderProgram), () => material.Shader, shader => material.Shader = (ShaderProgram)shader!)
                        )
                );
                form.Text($"<b>State</b>={material.State}");
                List("Textures", static content => content is Texture);
                List("Properties", static content => content is not Texture);
                form.Field("Other Property", ref newName);
                form.Choice("Type", newType, chosen => newType = chosen, columns: 3);
                if (!form.Button("Add Property") || newName == "" || newType == PropertyType.None)
                    return;
                // A name that the material already lists is left as it is, so an existing value is
                // not overwritten by a default; the entry fields are cleared all the same. The
                // last arm serves Vector, since None has returned above.
                if (!material.Values.Any(value => value.Name == newName))
                    _ = newType switch
                    {
                        PropertyType.Float => material.Set(newName, 0f),
                        PropertyType.Int => material.Set(newName, 0),
                        PropertyType.Color => material.Set(newName, Vector4.One),
                        PropertyType.Matrix => material.Set(newName, Matrix4x4.Identity),
                        _ => material.Set(newName, Vector4.Zero),
                    };
                (newName, newType) = ("", PropertyType.None);

                void List(string heading, Predicate<object> belongs)
                {
                    form.Text($"<b>{heading}</b>");
                    // Walks a copy, because a row may write to the material through Replace while
                    // the loop is still running. Each row reads its value again by name, so it
                    // shows the present content and not the one captured here.
                    foreach (var (name, content) in material.Values.Where(value => belongs(value.Content)).ToList())
                        ObjectInspector.Draw(
                            console,
                            new(
                                name,
                                content.GetType(),
                                () => material.Values.First(value => value.Name == name).Content,
                                value => material.Replace(name, value)
                            )
                        );
                }
            }
        );
    }

    static DesignConsoleScreen DesignConsolePickObjectScreen(EditedValue member)
    {
        // Read once when the page is made, so that the row under Original keeps the asset that the
        // member held on arrival.
        var (original, filter) = (member.Read(), "");
        // The candidates are gathered once, when the page is made, and not in every frame. The
        // type test drops what the member cannot hold, and DistinctBy keeps the first entry of an
        // asset, so one used by several renderers goes by the name found first.
        var all = InUse()
            .Where(found => member.Type.IsInstanceOfType(found.Asset) && found.Asset != original)
            .DistinctBy(static found => found.Asset)
            .ToList();
        return new(
            DesignConsoleScreen.DefaultTitle,
            (form, console) =>
            {
                form.Text("<b>Original</b>");
                Row(NameOf(original), original);
                // Nothing can be drawn without its material, shader or texture.
                if (member.Type == typeof(Sprite))
                    form.Button("Set to null", () => Pick(null));
                form.Field("Filter", ref filter);
                foreach (var (name, asset) in all.Where(found => found.Name.Contains(filter, StringComparison.OrdinalIgnoreCase)))
                    Row(name, asset);

                void Row(string name, object? asset)
                {
                    DrawPreview(form, asset, ThumbnailHeight);
                    form.Button($"Choose {name}", () => Pick(asset));
                }

                void Pick(object? asset)
                {
                    // Writes before leaving, so the page underneath reads the new asset when it is
                    // next drawn.
                    member.Write!(asset);
                    console.PopScreen();
                }
            }
        );
    }

    /// <summary>
    /// The materials, sprites and textures that the loaded scenes draw with. Those without a name go by that of their first
    /// user.
    /// </summary>
    static IEnumerable<(string Name, object Asset)> InUse()
    {
        // Roots come from the persistent scene too, so assets used only by objects that outlive
        // the scenes can be picked as well.
        var roots = SceneBrowser.AllScenes.SelectMany(static scene => scene.Roots).ToList();
        foreach (var picture in roots.SelectMany(static root => root.GetAllBelow<Picture>()))
            if (picture.Sprite is { } sprite)
                yield return (sprite.Name, sprite);
        foreach (var renderer in roots.SelectMany(static root => root.GetAllBelow<MeshRenderer>()))
        {
            yield return ($"{renderer.Name} ({NameOf(renderer.Material)})", renderer.Material);
            yield return (NameOf(renderer.Material.Shader), renderer.Material.Shader);
            // Yields plain values such as numbers and vectors along with textures; the picker's
            // type test sorts them out.
            foreach (var (slot, content) in renderer.Material.Values)
                yield return ($"{renderer.Name}.{slot}", content);
        }
    }
}
