namespace Halvik;

/// <summary>What a cast hit: the active hotspot of the cast area, the day's secret one, or the location's smart zone.</summary>
public enum HotspotType
{
    None,
    Normal,
    Secret,
    SmartZone,
}
