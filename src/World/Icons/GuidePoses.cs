using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>The guide character as she stands at the lower edge of the screen.</summary>
public static class GuidePoses
{
    /// <summary>The poses in the order of their numbers: welcome, serious, happy, pointing, pointing up, remember, cool.</summary>
    public static readonly Sprite[] All =
    [
        "guide/welcome",
        "guide/serious",
        "guide/happy",
        "guide/pointing",
        "guide/pointing-up",
        "guide/remember",
        "guide/cool",
    ];
}
