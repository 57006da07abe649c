/*
 * Shows a ribbon and a hopping arrow that tell the player to flick up; Show and Hide switch the
 * whole column, and OnUpdate moves its parts from the time since Show.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;

/// Nobody may miss a bite.
public sealed class BiteAlert : Component
{
    readonly Ribbon ribbon = new("Fish on!", Face.Orange, 76);
    readonly Picture arrow = new(Icons.ArrowUp, 190) { Colour = Palette.Orange };
    float time;

    public static BiteAlert Build(Canvas canvas)
    {
        var alert = new BiteAlert();
        canvas.Children.Add(new Column(40)
        {
            Name = "BiteAlert",
            At = Place.On(.5f, .56f),
            Shown = false,
            Components = { alert },
            Children = { alert.ribbon, alert.arrow, new Text("Flick up!", 46) { OutlineColour = Palette.Night, OutlineWidth = 10 } },
        });
        return alert;
    }

    public void Show()
    {
        // Starts the ribbon's jolt afresh for each bite.
        time = 0;
        Object.Active = true;
    }

    public void Hide() => Object.Active = false;

    protected override void OnUpdate()
    {
        // Unscaled, so that slow motion does not slow the sign.
        time += Clock.UnscaledDeltaTime;
        // Begins at 1.35 and shrinks to 1 within a seventh of a second.
        ribbon.Scale = 1 + .35f * MathF.Max(0, 1 - time * 7);
        // The absolute sine makes hops of up to 26, about four a second.
        arrow.Box.Position = new(0, 26 * MathF.Abs(MathF.Sin(time * 13)));
    }
}
