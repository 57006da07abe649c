using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>The content of a screen below the bars, which stands in the middle of a larger window.</summary>
public sealed class Page : Widget
{
    /// <summary>Makes a page. One with long lists uses all of a high window.</summary>
    public Page(bool isLong = false)
    {
        (At, Width) = (isLong ? Place.Part(.5f, 0, .5f, 1) : Place.Center(), Window.DesignWidth);
        if (!isLong)
            Height = Window.DesignHeight;
    }
}
