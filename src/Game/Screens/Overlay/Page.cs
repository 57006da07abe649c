using Vantor.Engine;
using Vantor.Engine.Interface;

/// <summary>What a screen shows below the bars. A larger window has it in its middle, all in one piece.</summary>
public sealed class Page : Widget
{
    /// <summary>Those with long lists use all of a high window.</summary>
    public Page(bool isLong = false)
    {
        (At, Width) = (isLong ? Place.Part(.5f, 0, .5f, 1) : Place.Center(), Window.DesignWidth);
        if (!isLong)
            Height = Window.DesignHeight;
    }
}
