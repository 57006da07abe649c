using System.Numerics;

namespace Vantor.Engine.Interface;

/// <summary>
/// A movable window for developers in front of everything else: a title, a `Form`, and a line of buttons.
/// While one is open, the game gets no press, key or turn of the wheel. `Open` shows it, `Close` takes it away.
/// </summary>
[LateOrder(LateStep.DeveloperWindows)]
public sealed class DeveloperWindow : Component, ITakesEscape
{
    const int CanvasOrder = 1_000_000;
    const float Margin = 32,
        TitleHeight = 76,
        FooterHeight = 104,
        Share = .75f,
        DialogWidth = 900;
    static readonly List<DeveloperWindow> Opened = [];

    readonly Frame frame = new() { Opacity = 1 };
    readonly FormView list;
    readonly Text title = new("", 42)
    {
        Wrap = false,
        ShrinkToFit = true,
        At = Place.FillTop((Margin, 0)),
        Height = TitleHeight,
    };
    readonly Row footer = new(24)
    {
        At = Place.FillBottom(),
        Height = FooterHeight,
        Even = 260,
    };
    readonly Canvas canvas = new("Developer Window", CanvasOrder) { IsAlwaysEnabled = true };
    readonly bool isDialog;
    Vector2 size;

    static DeveloperWindow() => FreshStart.Add(Opened.Clear);

    DeveloperWindow(Form form, bool isDialog)
    {
        (Form, this.isDialog) = (form, isDialog);
        list = new FormView(form) { TakesDrags = !isDialog, At = Place.Fill(new Edges(Margin, TitleHeight, Margin, FooterHeight)) };
        frame.Children.Add([title, list, footer]);
        canvas.Children.Add([isDialog ? new Dimmer() : new Row { At = Place.Fill(), TakesPointer = true }, frame]);
        canvas.Components.Add(this);
    }

    public static bool IsOpen => Opened.Count > 0;

    /// <summary>The one in front.</summary>
    public static DeveloperWindow? Top => Opened.Count > 0 ? Opened[^1] : null;

    public Form Form { get; }

    public string Title
    {
        get => title.Value;
        set => title.Value = value;
    }

    public Action? EscapePressed { get; set; }

    /// <summary>Opens a window on three quarters of the screen; a dialog is only as high as its form.</summary>
    public static DeveloperWindow Open(Form form, bool isDialog = false)
    {
        var window = new DeveloperWindow(form, isDialog);
        Scenes.Persistent.Add(window.canvas);
        return window;
    }

    /// <summary>Adds it to the line below the form.</summary>
    public Button AddButton(string label, Action pressed, Face? face = null)
    {
        var button = new Button(label, face, pressed: pressed) { Height = 64 };
        footer.Children.Add(button);
        return button;
    }

    public void ScrollToTop() => list.ScrollTo(0);

    public void Close()
    {
        canvas.Shown = false;
        canvas.Object.Destroy();
    }

    protected override void OnEnable()
    {
        Opened.Add(this);
        Script.Finders.Insert(0, Find);
        PointerRouter.Interrupt();
    }

    protected override void OnDisable()
    {
        Opened.Remove(this);
        Script.Finders.Remove(Find);
    }

    /// <summary>Last in the frame, so that it shows what the frame made.</summary>
    protected override void OnLateUpdate()
    {
        Form.Refresh();
        Arrange();
    }

    void Arrange()
    {
        var screen = new Vector2(Window.Width, Window.Height) / Canvas.PixelsPerUnit;
        var wanted = isDialog ? new Vector2(DialogWidth, size.Y) : screen * Share;
        list.Arrange(wanted.X - Margin * 2);
        if (isDialog)
            wanted.Y = MathF.Min(screen.Y * Share, TitleHeight + list.ContentHeight + FooterHeight);
        if (wanted != size)
            frame.Size = size = wanted;
        var room = (screen - size) / 2;
        frame.Box.Position = Vector2.Clamp(frame.Box.Position, -room, room);
        list.ShowRowsInView();
    }

    /// <summary>
    /// Finds a label for a script, also one that is scrolled out of view. The window's own buttons are found like any others.
    /// </summary>
    Vector2? Find(string label)
    {
        if (Top != this)
            return null;
        Arrange();
        var isInFooter = footer.Object.GetAllBelow<Button>(includeInactive: false).Any(button => button.Label == label);
        return isInFooter ? null : list.Reveal(label, wholeOnly: true) ?? list.Reveal(label, wholeOnly: false);
    }

    bool ITakesEscape.TakeEscape()
    {
        EscapePressed?.Invoke();
        return true;
    }

    sealed class Frame : Panel, IDraggable
    {
        Vector2 grabbedAt;

        void IDraggable.DragBegan(PointerAction pointer) => grabbedAt = Box.Position;

        void IDraggable.Dragged(PointerAction pointer) => Box.Position = grabbedAt + pointer.Position - pointer.Began;

        void IDraggable.DragEnded(PointerAction pointer) { }
    }
}
