namespace Vantor.Engine.Interface;

/// Parts that no rounded rectangle can stand for.
static class Shapes
{
    public static readonly Sprite
        RibbonEnd = "shapes/ribbon-end",
        RibbonFold = "shapes/ribbon-fold",
        Tail = "shapes/tail",
        Arrow = "shapes/arrow",
        Waves = "shapes/waves";
}
