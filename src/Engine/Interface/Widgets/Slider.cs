/*
 * Turns presses, drags and wheel turns into a number between two bounds, and draws the knob where
 * that number lies. Press and drag both go through `Follow`, which maps the pointer's x to a
 * value; the `Value` setter then rounds, clamps and reports it. `Paint` maps the value back to x
 * on every drawing, so no knob position is stored.
 */
using System.Numerics;
using Vantor.Engine.Interface.Painting;

namespace Vantor.Engine.Interface;

/// <summary>Chooses a value by a knob on a line.</summary>
public class Slider : Control, IDraggable, IWheelTaker
{
    public Slider(float value = 0, float min = 0, float max = 1, Action<float>? changed = null)
        : base(0)
    {
        (Min, Max) = (min, max);
        // The bounds must be set before this, as the setter clamps to them; `Changed` comes after,
        // so the starting value is not reported.
        Value = value;
        Changed = changed;
        Size = new Vector2(420, 60);
    }

    public float Min { get; set; }
    public float Max { get; set; }
    public bool WholeNumbers { get; set; }
    public Face Face { get; set; } = Face.Orange;
    public Action<float>? Changed { get; set; }

    public float Value
    {
        get;
        set
        {
            // Rounds halves to the even number: 2.5 becomes 2. With `Max` below `Min` the result
            // is `Min`, where `Math.Clamp` would otherwise throw.
            value = Math.Clamp(WholeNumbers ? MathF.Round(value) : value, Min, MathF.Max(Min, Max));
            if (field == value)
                return;
            field = value;
            Changed?.Invoke(value);
        }
    }

    bool IDraggable.WantsDrag(Vector2 direction) => MathF.Abs(direction.X) >= MathF.Abs(direction.Y) || IsPressed;

    void IDraggable.DragBegan(PointerAction pointer) { }

    void IDraggable.Dragged(PointerAction pointer) => Follow(pointer);

    void IDraggable.DragEnded(PointerAction pointer) { }

    protected override void OnPressChanged(PointerAction pointer)
    {
        if (IsPressed)
            Follow(pointer);
    }

    protected override void OnClick(PointerAction pointer) { }

    bool IWheelTaker.WheelTurned(float notches)
    {
        // Inside of a list the wheel scrolls the list, and must not change the sliders that pass under the pointer.
        if (Object.GetAbove<ScrollView>() != null)
            return false;
        // From 0 to 1 a notch moves the value by .05; the setter stops it at the ends.
        Value += notches * (WholeNumbers ? 1 : (Max - Min) / 20);
        return true;
    }

    void Follow(PointerAction pointer)
    {
        var area = Box.Area;
        // The inset matches `Paint`, so the knob's centre meets the pointer: 420 units wide leaves
        // 368 of travel.
        Value = Min + (Max - Min) * Maths.InverseLerp(area.Left + Knob, area.Right - Knob, pointer.In(this).X);
    }

    const float Knob = 26;

    protected override void Paint(Painter painter, Area area)
    {
        var at = Maths.InverseLerp(Min, Max, Value);
        var track = new Area(area.Left, area.Center.Y - 11, area.Width, 22);
        var x = area.Left + Knob + (area.Width - Knob * 2) * at;
        painter.Hollow(track, 11, IsOnPaper, outline: false);
        painter.Fill(
            new Area(track.Left + 3, track.Bottom + 3, MathF.Max(16, x - track.Left), 16),
            8,
            (Interactable ? Face : Face.Grey).Colours
        );
        painter.Disc(
            new Vector2(x, area.Center.Y + 2),
            Knob,
            Interactable ? Face.Cream : Face.Grey,
            6,
            IsPressed ? 3 : 0,
            IsHovered && !IsPressed && Interactable ? 1 : 0,
            IsOnPaper
        );
    }
}
