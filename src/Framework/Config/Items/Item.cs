namespace Vantor.Config.File;

/// An entry of the signed file.
public class Item : IItem
{
    public string ID { get; }
    public string? Name { get; protected set; }

    /// The resource set with the item's pictures.
    public string? IconResource { get; }
    public string Description { get; protected set; }

    /// The position among the items of its list. It orders lists and seeds draws.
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

    /// Runs before the constructor of a derived class: use nothing but the source.
    protected virtual string? GetDefaultID(ItemSource source) => null;

    public override string? ToString() => Name;
}
