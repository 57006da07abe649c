using Vantor.Engine.Interface;

/// The guide character as she stands at the lower edge of the screen.
public static class GuidePoses
{
    /// In the order of the poses' numbers: welcome, serious, happy, pointing, pointing up, remember, cool.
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
