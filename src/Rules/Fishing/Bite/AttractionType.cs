namespace Halvik;

/// <summary>What a lure does to a fish.</summary>
public enum AttractionType
{
    None,

    /// <summary>It draws the fish in.</summary>
    Interest,

    /// <summary>It is prey, which one fish at a time can take.</summary>
    Strike,
}
