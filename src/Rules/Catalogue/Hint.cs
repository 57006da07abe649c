using System.Globalization;
using Vantor.Config.File;

namespace Halvik;

/// <summary>A line for the ticker.</summary>
public sealed class Hint : Item
{
    /// <summary>The app action that a tap runs; null for a plain line.</summary>
    public string? Action { get; }

    /// <summary>The player levels that see it, both included.</summary>
    public int MinLevel { get; }
    public int MaxLevel { get; }

    /// <summary>The lake on whose map it runs; null for the other screens.</summary>
    public string? LakeID { get; }

    public Hint(ItemSource source, int sortOrder)
        : base(source, sortOrder)
    {
        Description = source.GetText("text", "") ?? "";
        Action = source.GetText("link") is { Length: > 0 } link ? link : null;
        MinLevel = source.Get("minLevel", 0);
        MaxLevel = source.Get("maxLevel", int.MaxValue);
        LakeID = source.GetText("lake");
    }
}

public sealed class HintDatabase : ItemDatabase<Hint, Hint>
{
    int position;

    public HintDatabase(List<object?>? itemDefinitions) => Build(itemDefinitions);

    /// <summary>Makes a hint, whose id is its position in the list.</summary>
    protected override Hint MakeItem(int index, string? type, ItemSource source)
    {
        source.Entry["id"] = (position++).ToString(CultureInfo.InvariantCulture);
        return new Hint(source, index);
    }
}
