using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Vantor.Config.File;

/// <summary>An entry of the signed file.</summary>
public class Item : IItem
{
    ItemResourceLoader? resources;

    public string ID { get; }
    public virtual string? Name { get; set; }

    /// <summary>The name of the resources with the item's pictures.</summary>
    public string? IconResource { get; }
    public string Description { get; set; }

    /// <summary>The position among the items of its list. It orders lists and seeds draws.</summary>
    public int SortOrder { get; }
    public int NumericID { get; }

    public Item(ItemSource source, int sortOrder)
    {
        var defaultID = GetDefaultID(source);
        ID = source.GetText("id", defaultID) is { Length: > 0 } id ? id : throw new ArgumentException("ID is missing");
        Name = source.GetText("name");
        IconResource = source.GetText("icon");
        Description = source.GetText("description", "description not provided") ?? "";
        SortOrder = sortOrder;
        NumericID = source.Get("numericID", sortOrder);
    }

    /// <summary>
    /// The id of an item that names none. It is called before the constructor of a derived class, and must use nothing but the
    /// source.
    /// </summary>
    protected virtual string? GetDefaultID(ItemSource source) => null;

    public override string? ToString() => Name;

    /// <summary>Pictures and models that belong to the item.</summary>
    protected ItemResourceLoader Resources => resources ??= new();

    /// <summary>The item's picture; null until `LoadIcon` has brought it.</summary>
    public Sprite? Icon => Resources.GetResource<ItemResources>(IconResource)?.Icon;

    /// <summary>Loads the picture. When there is none the callback gets null, and the log the reason.</summary>
    public void LoadIcon(Action<Sprite?>? callback) =>
        Resources.LoadResource<ItemResources>(
            IconResource,
            found =>
            {
                if (found?.Icon == null)
                    EngineLog.Write(LogLevel.Error, $"Item {Name} ({ID}) is missing its icon resource.");
                callback?.Invoke(found?.Icon);
            }
        );

    /// <summary>Shows the icon in `target` as soon as it has come, unless that is gone or shows something else by then.</summary>
    public void LoadIcon(Picture target, bool activate = false)
    {
        var show = target.Await(target.Sprite);
        LoadIcon(icon =>
        {
            show(icon);
            if (activate && target.Exists())
                target.Shown = true;
        });
    }

    public void LoadOverrideIcon(Picture target) =>
        LoadIcon(icon =>
        {
            if (target.Exists())
                target.OverrideSprite = icon;
        });

    public void UnloadIcon() => Resources.UnloadResource(IconResource);
}
