/*
 * Shows each pose in a panel of its own, captioned from the picture's name.
 */
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>The guide character in her seven poses.</summary>
static class GuidePage
{
    public static Widget Build()
    {
        var grid = new Grid(4, 20);
        // "guide/happy" becomes "happy"; without a slash IndexOf gives -1, so the whole name
        // stays.
        foreach (var pose in GuidePoses.All)
            grid.Add(
                new Panel(4)
                {
                    Padding = 10,
                    Children = { new Picture(pose, 340), new Note(pose.Name[(pose.Name.IndexOf('/') + 1)..].Replace('-', ' ')) },
                }
            );
        return grid;
    }
}
