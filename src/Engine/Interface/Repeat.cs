namespace Vantor.Engine.Interface;

/// <summary>Fills rows, columns and grids from lists.</summary>
public static class Repeat
{
    /// <summary>
    /// Shows one cell for each item. Cells that are there already are used again, those left over are hidden:
    /// <code>list.Fill(fish, () => new FishCell(), (cell, fish) => cell.Show(fish));</code>
    /// </summary>
    public static void Fill<TCell, TItem>(this Widget container, IEnumerable<TItem> items, Func<TCell> create, Action<TCell, TItem> show)
        where TCell : Widget => container.Fill(items, create, (cell, item, _) => show(cell, item));

    public static void Fill<TCell, TItem>(
        this Widget container,
        IEnumerable<TItem> items,
        Func<TCell> create,
        Action<TCell, TItem, int> show
    )
        where TCell : Widget
    {
        var cells = container
            .Children.Select(static child => child.Get<TCell>())
            .Where(static cell => cell?.GetType() == typeof(TCell))
            .ToArray();
        var count = 0;
        foreach (var item in items)
        {
            var cell = count < cells.Length ? cells[count]! : create();
            if (count >= cells.Length)
                container.Children.Add(cell);
            cell.Shown = true;
            show(cell, item, count++);
        }
        for (; count < cells.Length; count++)
            cells[count]!.Shown = false;
    }

    /// <summary>Throws out what was there and makes one cell for each item.</summary>
    public static void Fill<TItem>(this Widget container, IEnumerable<TItem> items, Func<TItem, Widget> create)
    {
        foreach (var old in container.Children.ToArray())
        {
            old.SetParent(null, keepWorldPose: false);
            old.Destroy();
        }
        foreach (var item in items)
            container.Children.Add(create(item));
    }
}
