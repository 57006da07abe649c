namespace Vantor.Engine.Interface;

/// <summary>Parts of the kit that no rounded rectangle can stand for.</summary>
static class Shapes
{
    public static readonly Sprite RibbonEnd = "shapes/ribbon-end",
        RibbonFold = "shapes/ribbon-fold",
        Tail = "shapes/tail",
        Waves = "shapes/waves",
        Check = "icons/check",
        Cross = "icons/cross",
        Plus = "icons/plus",
        Star = "icons/star",
        Fish = "icons/fish";
}
