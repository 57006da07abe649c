/*
 * Takes typed text, keeps it in a TextEdit together with the caret and the selection, and mirrors
 * it into a Text that moves inside a masked view. While the field has the keyboard, ReadKeys turns
 * keys into edits, then refreshes the shown text, reports the change and scrolls to the caret.
 * That order matters, because caret positions are measured on the shown text. Presses and drags
 * move the same caret through CharacterUnder. Enter, Escape and becoming unusable merely deselect
 * the field; KeyboardLost is the one place that calls Ended.
 */
using System.Numerics;
using Vantor.Engine.Interface.Painting;

namespace Vantor.Engine.Interface;

/// <summary>A line, or a few, that the player types.</summary>
public class TextField : Control, IKeyboardTaker, ITakesEscape, IDraggable, ISurface
{
    const float RepeatAfter = .4f,
        RepeatEvery = .04f,
        DoubleClick = .4f;
    static readonly Key[] Repeating = [Key.Backspace, Key.Delete, Key.Left, Key.Right, Key.Up, Key.Down, Key.Home, Key.End];
    readonly Text text,
        hint;
    /// <summary>
    /// Kept apart from the hint, because Insert can replace the hint's words with a message and
    /// needs these to put them back.
    /// </summary>
    readonly string label;
    readonly TextEdit edit = new();
    /// <summary>
    /// One heldFor serves all repeating keys. Input sets blink to 0 so that the caret shows at
    /// once. scrolled is how far KeepLineInView has raised the text. A clickedAt of -1 keeps a
    /// click at time 0 from passing for a double click, as 0 - (-1) is more than .4.
    /// </summary>
    float heldFor,
        blink,
        scrolled,
        clickedAt = -1;

    public TextField(string hint = "", int limit = 0, Action<string>? ended = null)
        : base(0)
    {
        (label, Limit, Ended) = (hint, limit, ended);
        Size = new Vector2(560, 72);
        Children.Add(
            this.hint = new Text(hint, 36, Font.Body)
            {
                At = Place.Fill((24, 0)),
                Align = TextAlign.Left,
                IsNote = true,
                Wrap = false,
            }
        );
        var view = new SceneObject("View", new Mask());
        view.Box.At = Place.Fill((20, 6));
        Children.Add(view);
        text = new Text("", 36, Font.Body)
        {
            Align = TextAlign.Left,
            Wrap = false,
            At = Place.Left(4),
        };
        view.Add(text.Object);
    }

    public string Value
    {
        get => edit.Value;
        set
        {
            value ??= "";
            // Text set from code is cut to the limit, but not filtered by CanShow as typed text is
            // in Insert.
            if (Limit > 0 && value.Length > Limit)
                value = value[..Limit];
            // Stopping at an equal value lets a Changed handler write the same text back without
            // calling itself for ever.
            if (edit.Value == value)
                return;
            edit.Set(value);
            Show();
            Changed?.Invoke(value);
        }
    }

    /// <summary>Most characters; 0 for any number.</summary>
    public int Limit { get; set; }
    public bool IsSecret
    {
        get;
        set
        {
            field = value;
            Show();
        }
    }

    /// <summary>Enter begins a new line instead of ending the edit.</summary>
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

    public float FontSize
    {
        get => text.FontSize;
        set => text.FontSize = hint.FontSize = value;
    }

    /// <summary>The colour of the typed text; null for the ink of what the field stands on.</summary>
    public Colour? Ink { get; set; }

    public Action<string>? Changed { get; set; }

    /// <summary>The player has finished: Enter, Escape or a press on something else.</summary>
    public Action<string>? Ended { get; set; }

    public bool HasFocus => PointerRouter.Selected == this;

    public void Focus()
    {
        // With all of it selected, the next typing replaces the old text.
        edit.SelectAll();
        PointerRouter.Select(this);
    }

    int CharacterUnder(PointerAction pointer) => text.CharacterAt(pointer.In(text));

    protected override void OnPressChanged(PointerAction pointer)
    {
        if (!IsPressed)
            return;
        PointerRouter.Select(this);
        edit.MoveTo(CharacterUnder(pointer), Keys.IsHeld(Key.Shift));
        blink = 0;
    }

    protected override void OnClick(PointerAction pointer)
    {
        // The press before this click has already moved the caret, so a single click only notes
        // its time. A second one within .4 seconds widens the selection to the word.
        if (Clock.UnscaledTime - clickedAt < DoubleClick)
            edit.SelectWordAt(CharacterUnder(pointer));
        clickedAt = Clock.UnscaledTime;
    }

    /// <summary>A drag along the text selects; one in the other direction is left to a list around the field.</summary>
    bool IDraggable.WantsDrag(Vector2 direction) => ManyLines || MathF.Abs(direction.X) >= MathF.Abs(direction.Y);

    void IDraggable.DragBegan(PointerAction pointer) { }

    void IDraggable.Dragged(PointerAction pointer) => edit.MoveTo(CharacterUnder(pointer), select: true);

    void IDraggable.DragEnded(PointerAction pointer) { }

    /// <summary>Ends the typing. Where nothing was typed, the same key also closes the dialog around the field.</summary>
    bool ITakesEscape.TakeEscape()
    {
        if (!HasFocus)
            return false;
        PointerRouter.Select(null);
        return Value != "";
    }

    void IKeyboardTaker.KeyboardLost()
    {
        hint.Value = label;
        Ended?.Invoke(Value);
    }

    void IKeyboardTaker.ReadKeys()
    {
        if (!IsRunning || !Interactable)
        {
            PointerRouter.Select(null);
            return;
        }
        // Compared after all edits, so that one call raises Changed at most once however many keys
        // acted, and not at all if the text ends as it began.
        var before = Value;
        var (command, shift) = (Keys.IsHeld(Key.Control) || Keys.IsHeld(Key.Command), Keys.IsHeld(Key.Shift));
        // While Control or Command is held, typed characters are left out, so that a shortcut such
        // as Control+A does not also write its letter.
        if (command)
            Command();
        else
            Insert(Keys.Typed);
        if (ManyLines && Keys.WentDown(Key.Enter))
            Insert("\n");
        foreach (var key in Repeating)
            if (IsDue(key))
                Edit(key, command, shift);
        if (Value != before)
        {
            Show();
            Changed?.Invoke(Value);
        }
        KeepCaretInView();
        // Whoever presses Enter at a message means the message.
        if (!ManyLines && Keys.WentDown(Key.Enter) && !PointerRouter.IsCovered(this))
            PointerRouter.Select(null);
        else if (Keys.WentDown(Key.Tab))
            GoToNext(shift ? -1 : 1);
    }

    void GoToNext(int way)
    {
        var fields = Box.FindCanvas()!
            .Object.GetAllBelow<TextField>(includeInactive: false)
            .Where(static field => field.IsRunning && field.Interactable)
            .ToList();
        // Adding the count keeps the remainder from going negative: with three fields, going back
        // from the first gives (0 - 1 + 3) % 3 = 2, the last. ReadKeys lets only a running,
        // interactable field get this far, so the list normally holds this one.
        fields[(fields.IndexOf(this) + way + fields.Count) % fields.Count].Focus();
    }

    void Command()
    {
        if (Keys.WentDown(Key.A))
            edit.SelectAll();
        if (Keys.WentDown(Key.V))
            Insert(Clipboard.Text);
        // A secret is neither copied nor cut. Without a selection the clipboard keeps what it has.
        if ((!Keys.WentDown(Key.C) && !Keys.WentDown(Key.X)) || IsSecret || !edit.HasSelection)
            return;
        Clipboard.Text = edit.Selected;
        if (Keys.WentDown(Key.X))
            edit.Insert("", Limit);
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
        // The first repeat comes after .44 seconds. Taking off .04 then leaves .40, so the next is
        // due .04 seconds later. A call yields one repeat at most, and time left over counts
        // towards the next.
        if (heldFor < RepeatAfter + RepeatEvery)
            return false;
        heldFor -= RepeatEvery;
        return true;
    }

    void Edit(Key key, bool byWord, bool select)
    {
        blink = 0;
        switch (key)
        {
            case Key.Backspace:
                edit.Erase(-1, byWord);
                break;
            case Key.Delete:
                edit.Erase(1, byWord);
                break;
            case Key.Home or Key.End:
                edit.MoveTo(key == Key.Home ? 0 : Value.Length, select);
                break;
            case Key.Left or Key.Right:
                edit.Step(key == Key.Left ? -1 : 1, byWord, select);
                break;
            case Key.Up or Key.Down when ManyLines:
                var at = text.CaretAt(edit.Caret);
                // The caret's point lies at the foot of its line, so the way up is longer than the
                // way down: at size 36 the probe goes 61.2 up or 28.8 down, into the neighbouring
                // line.
                edit.MoveTo(text.CharacterAt(at + new Vector2(0, text.FontSize * (key == Key.Up ? 1.7f : -.8f))), select);
                break;
        }
    }

    void Insert(string typed)
    {
        if (typed == "")
            return;
        blink = 0;
        // A key that does nothing would seem broken.
        hint.Value = typed.Any(character => char.IsLetter(character) && !text.CanShow(character)) ? "Latin letters, please" : label;
        // Characters that the font cannot show are dropped, and so are line breaks unless the
        // field takes many lines.
        edit.Insert(string.Concat(typed.Where(character => (ManyLines && character == '\n') || text.CanShow(character))), Limit);
    }

    void Show()
    {
        // One bullet for each character keeps the indices of the shown text equal to those of the
        // edit, on which caret and selection rely.
        text.SetPlain(IsSecret ? new string('•', Value.Length) : Value);
        hint.Shown = Value == "";
    }

    void KeepCaretInView()
    {
        if (ManyLines)
        {
            KeepLineInView();
            return;
        }
        // The width left for text. A caret beyond it pulls the text left: in a field 560 wide the
        // room is 500, so a caret at 620 shifts the text by -120.
        var room = Size.X - 60;
        var x = text.CaretAt(edit.Caret).X - text.Box.Area.Left;
        var shift = text.Box.Position.X - 4;
        text.Box.Position = new Vector2(4 + Math.Clamp(shift, MathF.Min(0, room - x), MathF.Min(0, -x + room / 5 + room * .8f)), 0);
    }

    void KeepLineInView()
    {
        // Y grows upwards, so this is how far the caret's line lies below the first, as a positive
        // number.
        var depth = text.CaretAt(0).Y - text.CaretAt(edit.Caret).Y;
        // Never below 0, since Math.Clamp throws when its lower bound exceeds the upper. With a
        // room of 120 and the caret 300 deep, scrolled rises from 0 to 180; it then stays until
        // the caret leaves the range from 180 to 300.
        var room = MathF.Max(0, Size.Y - 24 - text.FontSize * 1.4f);
        var wanted = Math.Clamp(scrolled, depth - room, depth);
        text.Box.Position += new Vector2(0, wanted - scrolled);
        scrolled = wanted;
    }

    Colour ISurface.Ink => (Ink ?? Surface.Ink).Faded(Interactable ? 1 : Unusable);
    Colour ISurface.NoteInk => Surface.NoteInk.Faded(Interactable ? 1 : Unusable);
    Colour ISurface.InkShadow => Colour.Clear;

    protected override void Paint(Painter painter, Area area)
    {
        painter.Hollow(area, 18, IsOnPaper);
        if (HasFocus || (IsHovered && Interactable))
            painter.Ring(area, 18, 4, (IsOnPaper ? Palette.Orange : Palette.Gold).WithAlpha(HasFocus ? 1 : .35f));
        blink += painter.Seconds;
        if (!HasFocus)
            return;
        var place = text.Transform.LocalPosition + text.Object.Parent!.Transform.LocalPosition;
        var clip = painter.ClipTo(area.Shrunk((18, 4)));
        // The selection is painted character by character. A pair whose ends differ in height
        // spans a line break and has no strip to fill.
        for (var i = edit.Start; i < edit.End; i++)
            if (text.CaretAt(i) is var from && text.CaretAt(i + 1) is var to && from.Y == to.Y)
                painter.Fill(
                    new Area(from.X + place.X, from.Y + place.Y, to.X - from.X + .5f, text.FontSize * 1.15f),
                    0,
                    (IsOnPaper ? Palette.Orange : Palette.Teal).WithAlpha(.45f)
                );
        painter.Clip = clip;
        // The caret shows for the first .55 of each second. It is painted after the earlier clip
        // is restored, so the selection's clip does not cut it.
        if (blink % 1 < .55f && text.CaretAt(edit.Caret) is var at)
            painter.Fill(
                new Area(at.X + place.X, at.Y + place.Y, 3, text.FontSize * 1.1f),
                1.5f,
                IsOnPaper ? Palette.Orange : Palette.Gold
            );
    }
}
