using System.Numerics;
using Vantor.Engine.Interface.Painting;

namespace Vantor.Engine.Interface;

/// A line, or a few, that the player types.
public class TextField : Control, IKeyboardTaker, ITakesEscape, ISurface
{
    const float RepeatAfter = .4f, RepeatEvery = .04f;
    static readonly Key[] Repeating = [Key.Backspace, Key.Delete, Key.Left, Key.Right, Key.Up, Key.Down];
    readonly Text text, hint;
    int caret;
    float heldFor, blink;

    public TextField(string hint = "", int limit = 0, Action<string>? ended = null) : base(0)
    {
        (Limit, Ended) = (limit, ended);
        Size = new Vector2(560, 72);
        Children.Add(this.hint = new Text(hint, 36, Font.Body) { At = Place.Fill((24, 0)), Align = TextAlign.Left, IsNote = true, Wrap = false });
        var view = new SceneObject("View", new Mask());
        view.Box.At = Place.Fill((20, 6));
        Children.Add(view);
        text = new Text("", 36, Font.Body) { Align = TextAlign.Left, Wrap = false, At = Place.Left(4) };
        view.Add(text.Object);
    }

    public string Value
    {
        get;
        set
        {
            value ??= "";
            if (Limit > 0 && value.Length > Limit)
                value = value[..Limit];
            if (field == value)
                return;
            field = value;
            caret = Math.Min(caret, value.Length);
            Show();
            Changed?.Invoke(value);
        }
    } = "";

    /// Most characters; 0 for any number.
    public int Limit { get; set; }
    public bool IsSecret { get; set { field = value; Show(); } }

    /// Enter begins a new line instead of ending the edit.
    public bool ManyLines
    {
        get;
        set
        {
            field = text.Wrap = hint.Wrap = value;
            text.At = value ? Place.FillTop((4, 6)) : Place.Left(4);
            hint.At = value ? Place.FillTop((24, 12)) : Place.Fill((24, 0));
        }
    }

    /// Characters that may be typed; null for all.
    public Predicate<char>? Accepts { get; set; }
    public Action<string>? Changed { get; set; }

    /// The player has finished: Enter, Escape or a press elsewhere.
    public Action<string>? Ended { get; set; }

    public bool HasFocus => PointerRouter.Selected == this;

    public void Focus()
    {
        caret = Value.Length;
        PointerRouter.Select(this);
    }

    protected override void OnClick(PointerAction pointer)
    {
        PointerRouter.Select(this);
        caret = text.CharacterAt(new Vector2(pointer.In(text).X, pointer.In(text).Y));
        blink = 0;
    }

    bool ITakesEscape.TakeEscape()
    {
        if (!HasFocus)
            return false;
        PointerRouter.Select(null);
        return true;
    }

    void IKeyboardTaker.KeyboardLost() => Ended?.Invoke(Value);

    void IKeyboardTaker.ReadKeys()
    {
        if (!IsRunning || !Interactable)
        {
            PointerRouter.Select(null);
            return;
        }
        if (Keys.IsHeld(Key.Control) || Keys.IsHeld(Key.Command))
        {
            if (Keys.WentDown(Key.V))
                Insert(Clipboard.Text);
            else if (Keys.WentDown(Key.C) && !IsSecret)
                Clipboard.Text = Value;
        }
        else
        {
            Insert(Keys.Typed);
        }
        if (Keys.WentDown(Key.Enter))
        {
            if (ManyLines)
                Insert("\n");
            else
                PointerRouter.Select(null);
        }
        foreach (var key in Repeating)
            if (IsDue(key))
                Edit(key);
        if (Keys.WentDown(Key.Home))
            caret = 0;
        if (Keys.WentDown(Key.End))
            caret = Value.Length;
        KeepCaretInView();
    }

    bool IsDue(Key key)
    {
        if (Keys.WentDown(key))
        {
            heldFor = 0;
            return true;
        }
        if (!Keys.IsHeld(key))
            return false;
        heldFor += Clock.UnscaledDeltaTime;
        if (heldFor < RepeatAfter + RepeatEvery)
            return false;
        heldFor -= RepeatEvery;
        return true;
    }

    void Edit(Key key)
    {
        blink = 0;
        switch (key)
        {
            case Key.Backspace when caret > 0:
                var before = Value;
                caret--;
                Value = before.Remove(caret, 1);
                break;
            case Key.Delete when caret < Value.Length:
                Value = Value.Remove(caret, 1);
                break;
            case Key.Left:
                caret = Math.Max(0, caret - 1);
                break;
            case Key.Right:
                caret = Math.Min(Value.Length, caret + 1);
                break;
            case Key.Up or Key.Down when ManyLines:
                var at = text.CaretAt(caret);
                caret = text.CharacterAt(at + new Vector2(0, text.FontSize * (key == Key.Up ? 1.7f : -.8f)));
                break;
        }
    }

    void Insert(string typed)
    {
        blink = typed == "" ? blink : 0;
        foreach (var character in typed)
        {
            if ((char.IsControl(character) && !(ManyLines && character == '\n')) || Accepts?.Invoke(character) == false || (Limit > 0 && Value.Length >= Limit))
                continue;
            var at = caret++;
            Value = Value.Insert(at, character.ToString());
        }
    }

    void Show()
    {
        text.SetPlain(IsSecret ? new string('•', Value.Length) : Value);
        hint.Shown = Value == "";
    }

    void KeepCaretInView()
    {
        if (ManyLines)
            return;
        var room = Size.X - 60;
        var x = text.CaretAt(caret).X - text.Box.Area.Left;
        var shift = text.Box.Position.X - 4;
        text.Box.Position = new Vector2(4 + Math.Clamp(shift, MathF.Min(0, room - x), MathF.Min(0, -x + room / 5 + room * .8f)), 0);
    }

    Colour ISurface.Ink => Surface.Ink.Faded(Interactable ? 1 : Unusable);
    Colour ISurface.NoteInk => Surface.NoteInk.Faded(Interactable ? 1 : Unusable);
    Colour ISurface.InkShadow => Colour.Clear;

    protected override void Paint(Painter painter, Area area)
    {
        painter.Hollow(area, 18, IsOnPaper);
        if (HasFocus || (IsHovered && Interactable))
            painter.Ring(area, 18, 4, (IsOnPaper ? Palette.Orange : Palette.Gold).WithAlpha(HasFocus ? 1 : .35f));
        blink += painter.Seconds;
        if (!HasFocus || blink % 1 > .55f)
            return;
        var at = text.CaretAt(caret);
        var place = text.Transform.LocalPosition + text.Object.Parent!.Transform.LocalPosition;
        painter.Fill(new Area(at.X + place.X, at.Y + place.Y, 3, text.FontSize * 1.1f), 1.5f, IsOnPaper ? Palette.Orange : Palette.Gold);
    }
}
