using System.Numerics;

namespace Vantor.Engine.Interface;

/// <summary>Shows a form as a list that scrolls. Only the rows in view have widgets, so a form may be thousands of rows long.</summary>
sealed class FormView(Form form) : ScrollView(new Group()), IDraggable
{
    readonly FormLayout layout = new();
    readonly Dictionary<(int Row, int Option, RowKind Kind), FormCellView> shown = [];
    readonly List<FormCellView> spare = [];
    int frame;

    public float ContentHeight => layout.Height;

    /// <summary>Whether drags scroll the form. Otherwise they are left to the window.</summary>
    public bool TakesDrags { get; set; } = true;

    bool IDraggable.WantsDrag(Vector2 direction) => TakesDrags;

    /// <summary>A hand that slips a little still presses the button under it.</summary>
    int IDraggable.Threshold => Window.Height / 32;

    public void Arrange(float width)
    {
        var before = layout.Height;
        layout.Arrange(form.Rows, width);
        if (layout.Height == before)
            return;
        Content.Height = layout.Height;
        ScrollTo(Offset.Y);
    }

    public void ScrollTo(float y) => (Velocity, Offset) = (default, new Vector2(0, Math.Clamp(y, 0, Room.Y)));

    public void ShowRowsInView()
    {
        frame++;
        var (top, bottom) = (Offset.Y, Offset.Y + Height);
        foreach (var cell in layout.Cells)
            if (cell.Y + cell.Height >= top && cell.Y <= bottom)
                ViewOf(cell).Show(cell, form.Rows[cell.Row]);
        foreach (var (key, view) in shown)
            if (view.ShownIn != frame)
            {
                shown.Remove(key);
                view.Shown = false;
                spare.Add(view);
            }
    }

    FormCellView ViewOf(FormCell cell)
    {
        if (!shown.TryGetValue((cell.Row, cell.Option, cell.Kind), out var view))
            shown[(cell.Row, cell.Option, cell.Kind)] = view = TakeSpare(cell.Kind);
        view.ShownIn = frame;
        return view;
    }

    FormCellView TakeSpare(RowKind kind)
    {
        var view = spare.Find(view => view.Kind == kind);
        if (view == null)
            Children.Add(view = new FormCellView(form, kind));
        spare.Remove(view);
        view.Shown = true;
        return view;
    }

    /// <summary>Scrolls a row or an option into view and answers where to press it, in 0..1 of the window.</summary>
    public Vector2? Reveal(string label, bool wholeOnly)
    {
        var (row, option) = (form.IndexOf(label, static _ => true, wholeOnly), FormCell.NoOption);
        for (var i = 0; row < 0 && i < form.Rows.Count; i++)
            if ((option = Form.IndexOfOption(form.Rows[i], label)) >= 0)
                row = i;
        if (row < 0)
            return null;
        var cell = layout.Cells.Find(cell => cell.Row == row && cell.Option == option);
        ScrollTo(MathF.Min(MathF.Max(Offset.Y, cell.Y + cell.Height - Height), cell.Y));
        ShowRowsInView();
        return ViewOf(cell).Box.CenterInWindow;
    }
}
