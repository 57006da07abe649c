/*
 * Shows a fish's icon and name on a button, and can be filled again through Initialize when it has
 * to stand for another filter.
 */
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>A button that filters the lures by a fish, or shows them all.</summary>
public sealed class InventoryFilterRow : Button
{
    readonly Picture picture = new() { Size = new(104, 60) };
    readonly Text title = new("", 30)
    {
        Grow = 1,
        Align = TextAlign.Left,
        Wrap = false,
        ShrinkToFit = true,
    };

    public InventoryFilterRow(Face face, Sprite? sign = null)
        : base("", face)
    {
        LabelSize = 20;
        Children.Add([picture, title, sign == null ? null : new Picture(sign, 32)]);
    }

    public void Initialize(Fish? filter)
    {
        title.Value = filter?.Name ?? "[All Lures]";
        // Await gives the callback that LoadIcon passes the fish's icon to. Without a fish the
        // lure icon is set here and nothing is loaded.
        var show = picture.Await(filter == null ? Icons.Lure : null);
        filter?.LoadIcon(show);
    }
}
