/*
 * Provides controls that are on or off, drawn as a check box, a sliding switch or a tab, and a
 * group that keeps its members exclusive. A click goes through OnClick to the IsOn setter, which
 * stores the state, has the group switch the others off and then calls Changed. Painting is
 * separate: Paint moves shown towards the state over several frames and hands the eased value to
 * PaintState, which derived classes override to change the look.
 */
using System.Numerics;
using Vantor.Engine.Interface.Painting;

namespace Vantor.Engine.Interface;

/// <summary>A group of toggles, of which at most one is on.</summary>
public sealed class ToggleGroup
{
    readonly List<Toggle> members = [];

    /// <summary>Whether the player can switch off the one that is on.</summary>
    public bool AllOffAllowed { get; set; }

    public Toggle? On => members.Find(static toggle => toggle.IsOn);

    internal void Join(Toggle toggle)
    {
        // A toggle can arrive twice, from the Group setter and again from OnCreate, but is listed
        // once.
        if (!members.Contains(toggle))
            members.Add(toggle);
    }

    internal void Leave(Toggle toggle) => members.Remove(toggle);

    internal void SwitchedOn(Toggle chosen)
    {
        // Works on a copy, because switching a member off calls its Changed, and a handler may add
        // or remove toggles meanwhile.
        foreach (var other in members.ToArray())
            if (other != chosen)
                other.IsOn = false;
    }

    /// <summary>
    /// Asked only by OnClick, so it binds the player; code can still set IsOn to false and leave
    /// the group with none on.
    /// </summary>
    internal bool MustStayOn(Toggle toggle) => !AllOffAllowed && toggle.IsOn;
}

/// <summary>Something that is on or off: a box with a check mark and its label, unless a derived class draws it otherwise.</summary>
public class Toggle : Control, ISurface
{
    ToggleGroup? group;
    float shown;

    public Toggle(string label = "", bool isOn = false, Action<bool>? changed = null)
        : base(16)
    {
        // MarkWidth is virtual and is read here before the constructor body of a derived class has
        // run, so an override must not depend on anything set there.
        Padding = new Edges(MarkWidth, 4, 0, 4);
        Pack = Align.Start;
        if (label != "")
            Children.Add(Label = new Text(label, 34, Font.Body));
        // The starting state is set and settled before Changed is assigned, so creating a toggle
        // that is on neither calls back nor animates.
        SetSilently(isOn);
        Settle();
        Changed = changed;
    }

    public Text? Label { get; }
    public Action<bool>? Changed { get; set; }

    public bool IsOn
    {
        get;
        set
        {
            // An unchanged value ends here, so Changed reports real changes only.
            if (field == value)
                return;
            field = value;
            // The state is stored first and the others follow, so their Changed(false) calls come
            // before this toggle's Changed(true). Switching off never reaches the group, which
            // keeps the two from calling each other in circles.
            if (value)
                group?.SwitchedOn(this);
            Changed?.Invoke(value);
        }
    }

    public ToggleGroup? Group
    {
        get => group;
        set
        {
            group?.Leave(this);
            group = value;
            value?.Join(this);
        }
    }

    /// <summary>Changes the state without calling back.</summary>
    public void SetSilently(bool isOn)
    {
        // Only this toggle's callback is held back. If it switches on within a group, the others
        // that go off still call theirs.
        var changed = Changed;
        Changed = null;
        IsOn = isOn;
        Changed = changed;
    }

    /// <summary>Shows its state at once, without the mark's motion.</summary>
    internal void Settle() => shown = IsOn ? 1 : 0;

    Colour ISurface.Ink => Surface.Ink.Faded(Interactable ? 1 : Unusable);
    Colour ISurface.NoteInk => Surface.NoteInk.Faded(Interactable ? 1 : Unusable);
    Colour ISurface.InkShadow => Colour.Clear;

    /// <summary>Room for the mark at the left, the gap to the label included.</summary>
    private protected virtual float MarkWidth => 64;

    protected override void OnClick(PointerAction pointer)
    {
        if (group?.MustStayOn(this) != true)
            IsOn = !IsOn;
    }

    protected override void OnCreate() => group?.Join(this);

    protected override void OnDestroy() => group?.Leave(this);

    protected sealed override void Paint(Painter painter, Area area)
    {
        // At 8 per second the full way from 0 to 1 takes an eighth of a second. Reversing midway
        // continues from the value reached, without a jump.
        shown = Maths.MoveTowards(shown, IsOn ? 1 : 0, painter.Seconds * 8);
        PaintState(painter, area, Maths.SmoothStep(0, 1, shown));
    }

    private protected virtual void PaintState(Painter painter, Area area, float on)
    {
        var box = new Area(area.Left, area.Center.Y - 24, 48, 48);
        if (IsHovered && Interactable)
            painter.Ring(box.Shrunk(-5), 19, 4, Surface.Ink.WithAlpha(.5f));
        painter.Hollow(box, 14, IsOnPaper);
        if (on <= 0)
            return;
        var face = Interactable ? Face.Green : Face.Grey;
        // The face grows from the centre, its corners in proportion: at half way it is 24 wide
        // with a radius of 7, at the end 48 with 14.
        var inner = Area.Around(box.Center, box.Size * on);
        painter.Fill(inner, 14 * on, face.Colours);
        painter.Ring(inner.Shrunk(1.5f), 13 * on, 3, Colour.White.WithAlpha(.32f));
        painter.Draw(Shapes.Check, Area.Around(box.Center, new Vector2(30 * on)), Palette.Cream);
    }
}

/// <summary>A switch that slides between off and on.</summary>
public class Switch(string label = "", bool isOn = false, Action<bool>? changed = null) : Toggle(label, isOn, changed)
{
    private protected override float MarkWidth => 116;

    private protected override void PaintState(Painter painter, Area area, float on)
    {
        var track = new Area(area.Left, area.Center.Y - 26, 96, 52);
        painter.Hollow(track, 26, IsOnPaper);
        painter.Fill(track.Shrunk(3), 23, (Interactable ? Face.Green : Face.Grey).Colours.Faded(on));
        // The knob's centre travels from 26 to 70 along a track 96 wide, which leaves 26 to the
        // edge at either end.
        var knob = new Vector2(track.Left + 26 + 44 * on, track.Center.Y + 2);
        painter.Disc(knob, 22, Interactable ? Face.Cream : Face.Grey, 4, IsPressed ? 2 : 0);
        if (IsHovered && Interactable)
            painter.Ring(track.Shrunk(-5), 31, 4, Surface.Ink.WithAlpha(.5f));
    }
}

/// <summary>One of several pages or choices: a plate that lights up while it is on.</summary>
public class Tab : Toggle, ISurface
{
    public Tab(string label, Sprite? icon = null, ToggleGroup? group = null, Action? chosen = null)
        : base("", false, null)
    {
        Padding = (26, 18);
        Gap = 18;
        Pack = Align.Start;
        if (icon != null)
            Children.Add(new Picture(icon, 52));
        if (label != "")
            Children.Add(
                new Text(label, 40)
                {
                    Grow = 1,
                    Align = TextAlign.Left,
                    Wrap = false,
                    ShrinkToFit = true,
                }
            );
        Group = group;
        // Chosen runs whenever the tab goes on, by click or from code, and not when it goes off.
        // Assigning another Changed to a tab replaces this and so disconnects chosen.
        Changed = on =>
        {
            if (on)
                chosen?.Invoke();
        };
    }

    static readonly Colour OffInk = "#D5ECEA";

    private protected override float MarkWidth => 0;

    /// <summary>
    /// Tab names ISurface again in its declaration, so these members take the place of those in
    /// Toggle even when the tab is used as a Toggle.
    /// </summary>
    Colour ISurface.Ink =>
        (
            IsOn ? Palette.Cream
            : IsOnPaper ? Palette.Ink
            : OffInk
        ).Faded(Interactable ? 1 : Unusable);
    Colour ISurface.NoteInk => Palette.Note;
    Colour ISurface.InkShadow => IsOn && Interactable ? Face.Orange.Lip.WithAlpha(.8f) : Colour.Clear;

    private protected override void PaintState(Painter painter, Area area, float on)
    {
        var isPointedAt = IsHovered && Interactable;
        if (on < 1 && IsOnPaper)
        {
            painter.Fill(area, 26, Palette.PaperCell.WithAlpha(isPointedAt ? 1 : .75f));
            painter.Ring(area, 26, 3, Palette.CreamEdge.WithAlpha(isPointedAt ? 1 : .5f));
        }
        else if (on < 1)
        {
            // Off paper the resting plate fades out as the lit slab comes in; on paper it keeps
            // its strength until the slab is complete.
            painter.Fill(area, 26, Palette.Inset.WithAlpha((isPointedAt ? .85f : .55f) * (1 - on)));
            painter.Ring(area, 26, 3, Palette.Glass.WithAlpha((isPointedAt ? .6f : .25f) * (1 - on)));
        }
        // A tab in a column reaches out to the page that it opens.
        var reach = Object.Parent?.Get<Column>() != null ? 20 : 0;
        // Inside a Column the slab grows up to 20 wider than the tab's own area, so it paints
        // beyond the right edge.
        if (on > 0)
            painter.Slab(
                new Area(area.Left, area.Bottom, area.Width + reach * on, area.Height),
                26,
                Interactable ? Face.Orange : Face.Grey,
                8 * on,
                glow: isPointedAt ? .5f : 0,
                largeShadow: false
            );
    }
}
