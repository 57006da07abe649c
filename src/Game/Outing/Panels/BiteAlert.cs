/*
 * Shows a ribbon and a column of rising arrows while a fish bites. Build adds them to the canvas
 * as a hidden group, Show restarts the time and activates that group, and the updates then derive
 * the whole pose from the time since Show, until Hide switches the group off.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>Tells of a bite so that nobody misses it. The middle of the screen stays free for the fish.</summary>
public sealed class BiteAlert : Component
{
    const float Rise = 56;

    readonly Ribbon ribbon = new("Fish on!", Face.Orange, 68) { At = Place.On(.5f, 0, up: 124) };
    readonly Group arrows = new() { At = Place.On(.5f, 0, up: 292) };
    readonly Picture[] arrow =
    [
        .. Enumerable.Range(0, 3).Select(_ => new Picture(Icons.ArrowUp, 92) { Colour = Palette.Orange, At = Place.Center() }),
    ];
    float time;

    public static BiteAlert Build(Canvas canvas)
    {
        var alert = new BiteAlert();
        alert.arrows.Children.Add(alert.arrow);
        canvas.Children.Add(
            new Group
            {
                Name = "BiteAlert",
                At = Place.Fill(),
                Shown = false,
                Components = { alert },
                Children = { alert.ribbon, alert.arrows },
            }
        );
        return alert;
    }

    public void Show()
    {
        time = 0;
        Object.Active = true;
        Move();
    }

    public void Hide() => Object.Active = false;

    protected override void OnUpdate()
    {
        time += Clock.UnscaledDeltaTime;
        Move();
    }

    /// <summary>Shows the ribbon, and arrows that run upwards as the player's hand should.</summary>
    void Move()
    {
        // Starts at 1.4 and shrinks to 1 within a seventh of a second, where Max holds it.
        ribbon.Scale = 1 + .4f * MathF.Max(0, 1 - time * 7);
        for (var i = 0; i < arrow.Length; i++)
        {
            // The arrows run a third of a cycle apart. At way 0 one sits at -56, at .5 in the
            // middle and fully opaque, near 1 at +56; the sine has it invisible at both ends,
            // which hides the jump back.
            var way = (time * 2.4f + i / (float)arrow.Length) % 1;
            arrow[i].Box.Position = new(0, (way * 2 - 1) * Rise);
            arrow[i].Opacity = MathF.Sin(way * MathF.PI);
        }
    }
}
