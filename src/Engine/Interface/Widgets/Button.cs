/*
 * Runs a push button on top of Control, and a round version of it. Restyle derives the gap,
 * padding, icon height and font size from one number. Paint moves `sunk` and `glow` towards what
 * the pointer's state asks for and hands them to PaintFace, which RoundButton overrides.
 * ShiftOfChildren reads `sunk` too, so that what stands on the face goes down with it.
 */
using System.Numerics;
using Vantor.Engine.Interface.Painting;

namespace Vantor.Engine.Interface;

/// <summary>
/// The kit's push button: a label, an icon, or anything else lined up on a coloured face.
/// <code>new Button("Keep fishing", Face.Orange, Icons.Hook, StayOut)</code>
/// </summary>
public class Button : Control, ISurface
{
    /// <summary>
    /// Takes the place of a missing callback, so that OnClick can call Pressed without a null
    /// check.
    /// </summary>
    static readonly Action Nothing = static () => { };
    readonly Picture? icon;
    Text? label;
    /// <summary>
    /// Carried from frame to frame by Paint: how far the face is down, in units, and the highlight
    /// from 0 to 1.
    /// </summary>
    float sunk,
        glow;

    public Button()
        : this("") { }

    public Button(string label, Face? face = null, Sprite? icon = null, Action? pressed = null)
        : base(0)
    {
        Face = face ?? Face.Blue;
        Pressed = pressed ?? Nothing;
        // Added before the label, so that it comes first in the row.
        if (icon != null)
            Children.Add(this.icon = new Picture(icon));
        Label = label;
        LabelSize = 0;
    }

    /// <summary>Called for every press. Add to it with +=.</summary>
    public Action Pressed { get; set; }

    public Face Face
    {
        get;
        set
        {
            field = value;
            Restyle();
        }
    }

    /// <summary>The font size of the label; half the button's height unless it is set.</summary>
    public float LabelSize
    {
        get;
        set
        {
            field = value;
            Restyle();
        }
    }

    public string Label
    {
        get => label?.Value ?? "";
        set
        {
            // A label once made is kept, and hidden while its text is empty.
            if (label != null)
                (label.Value, label.Shown) = (value, value != "");
            else if (value != "")
            {
                Children.Add(label = new Text(value) { Wrap = false, ShrinkToFit = true });
                Restyle();
            }
        }
    }

    public Sprite? Icon
    {
        get => icon?.Sprite;
        set
        {
            // Only a button built with an icon has a picture to change; on others this does
            // nothing.
            if (icon != null)
                icon.Sprite = value;
        }
    }

    /// <summary>
    /// A height of 40 gives 20, one of 120 gives the limit of 28.
    /// </summary>
    protected virtual float Radius(Area area) => MathF.Min(area.Height / 2, 28);

    internal override Vector2 ShiftOfChildren => new(0, -sunk);

    protected override void OnCreate() => Restyle();

    void Restyle()
    {
        // Setters may run before there is an object to measure. OnCreate catches up on them.
        if (!HasObject)
            return;
        // A height of 120 gives size 60, and from it a gap of 19.2, paddings of 48 and 22.2 and an
        // icon 63 high.
        var size =
            LabelSize > 0 ? LabelSize
            : Box.HasOwnHeight ? Box.SizeDelta.Y / 2
            : 56;
        Gap = size * .32f;
        Padding = (size * .8f, size * .37f);
        if (icon != null)
            icon.LikedHeight = size * 1.05f;
        if (label != null)
            label.FontSize = size;
    }

    /// <summary>
    /// Worked out at each use, so a change of Interactable shows in face and ink without a Restyle.
    /// </summary>
    Face Showing => Interactable ? Face : Face.Grey;
    Colour ISurface.Ink => Showing.Ink;
    Colour ISurface.NoteInk => Showing.Ink.Faded(.85f);
    Colour ISurface.InkShadow => Showing.WritesWithShadow ? Showing.Lip.WithAlpha(.75f) : Colour.Clear;

    protected override void Paint(Painter painter, Area area)
    {
        var lip = MathF.Max(6, MathF.Round(area.Height * .09f));
        // The glow takes a twelfth of a second from end to end. The step of `sunk` is scaled by
        // the lip, so that high buttons do not sink more slowly than low ones.
        var step = painter.Seconds * 12;
        // Stops 2 short of the lip. If the pointer leaves while it is held down, the face rises
        // again.
        sunk = Maths.MoveTowards(sunk, IsPressed && IsHovered ? lip - 2 : 0, step * lip);
        glow = Maths.MoveTowards(glow, IsHovered && !IsPressed && Interactable ? 1 : 0, step);
        PaintFace(painter, area, Showing, lip, sunk, glow);
    }

    protected virtual void PaintFace(Painter painter, Area area, Face face, float lip, float sunk, float glow) =>
        painter.Slab(area, Radius(area), face, lip, sunk, glow, onPaper: IsOnPaper);

    protected override void OnClick(PointerAction pointer) => Pressed();
}

/// <summary>A round button with an icon, and a name below it where there is room for one.</summary>
public class RoundButton : Button
{
    /// <summary>
    /// Null where no name was given; IsHitAt then goes by the circle alone.
    /// </summary>
    readonly Text? caption;

    public RoundButton(Sprite icon, Face? face = null, Action? pressed = null, string caption = "", float radius = 66)
        : base("", face, icon, pressed)
    {
        Size = new Vector2(radius * 2);
        // Being set, it overrules half the height: a radius of 66 gives 72.6 instead of 66.
        LabelSize = radius * 1.1f;
        if (caption != "")
            Children.Add(
                this.caption = new Text(caption, 30, Font.Bold)
                {
                    Colour = Palette.Cream,
                    At = Place.Bottom(-radius * .14f - 50),
                    OutlineColour = Palette.Night,
                    OutlineWidth = 6,
                    Wrap = false,
                }
            );
    }

    /// <summary>A press on the name below counts as one on the button.</summary>
    internal override bool IsHitAt(Vector2 point, Area area) =>
        (point - area.Center).Length() <= area.Width / 2
        || caption?.Box.Area.Contains(point - new Vector2(caption.Transform.LocalPosition.X, caption.Transform.LocalPosition.Y)) == true;

    /// <summary>
    /// The disc has a lip of its own, 7% of its width, in place of the one passed in.
    /// </summary>
    protected override void PaintFace(Painter painter, Area area, Face face, float lip, float sunk, float glow) =>
        painter.Disc(area.Center, area.Width / 2, face, MathF.Round(area.Width * .07f), sunk, glow, IsOnPaper);
}
