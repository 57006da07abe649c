using Vantor.Engine.Interface;

/// <summary>The guide character as she stands at the lower edge of the screen.</summary>
public static class GuidePoses
{
    /// <summary>In the order of the poses' numbers: welcome, serious, happy, pointing, pointing up, remember, cool.</summary>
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
