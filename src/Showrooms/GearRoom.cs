/*
 * Shows rods, reels, lures and lines as the items of one paged showroom. A list pairs each name
 * with a function, and the model is made only when Make is called for that item. Reels, lures and
 * spools are scaled, centred and put on a Turntable, while rods get a fixed stand and a RodTest
 * that bends them. Both of these components work out their state from the clock alone.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>All tackle on small turntables: rods under changing load, reels that wind, lures, spools.</summary>
public sealed class GearRoom() : PagedShowroom("Gear", 4, 2)
{
    /// <summary>
    /// An item's number is its index here, so rods come first and lines last. The scales even out
    /// the sizes: dividing 1.05 by a lure's length shows each lure 1.05 long, and a reel of family
    /// size 2 gets half the scale of one of size 1.
    /// </summary>
    readonly (string Name, Func<SceneObject> Make)[] items =
    [
        .. GearRecords.Rods.Values.Select(rod => (rod.Name, (Func<SceneObject>)(() => PlaceRod(rod)))),
        .. GearRecords.Reels.Values.Select(reel =>
            (reel.Name, (Func<SceneObject>)(() => Turntable(PlaceReel(reel), 1.0f / .17f / reel.Family.Size)))
        ),
        .. GearRecords.Lures.Values.Select(lure => (lure.Name, (Func<SceneObject>)(() => Turntable(ShowLure(lure), 1.05f / lure.Length)))),
        .. GearRecords.Lines.Values.Select(line => (line.Name, (Func<SceneObject>)(() => Turntable(new LineSpool(line).Place(), 6.4f)))),
    ];

    protected override int Count => items.Length;
    protected override Vector2 Spacing => new(1.55f, 1.6f);

    public static void Build(Scene scene)
    {
        WorldLayer.Open();
        SceneLight.SunDirection = Vector3.Normalize(new Vector3(-.4f, .8f, -.7f));
        scene.Add(
            new SceneObject("Camera", new Camera { FieldOfView = 30, BackgroundColour = new Vector4(.93f, .88f, .78f, 1) })
            {
                Transform = { Position = new Vector3(0, .1f, -6.6f) },
            }
        );
        // The same object builds the interface and then joins the scene, so both work on one room.
        var room = new GearRoom();
        scene.Add(room.BuildInterface());
        scene.Add(new SceneObject("Gear", room));
    }

    protected override Colour LabelColour => Palette.Cream;

    protected override (string, SceneObject?) Make(int item) => (items[item].Name, items[item].Make());

    static SceneObject PlaceReel(ReelBody reel)
    {
        var place = GearModels.Reel(reel.Id).Place();
        place.Get<ReelTurning>()!.Speed = .8f;
        return place;
    }

    static SceneObject ShowLure(LureBody lure)
    {
        var place = LureTemplate.Make(GearModels.Lure(lure.Id));
        var wobble = place.Require<LureAnimation>();
        (wobble.IgnorePosition, wobble.DecayingSpeed) = (true, .5f);
        return place;
    }

    static SceneObject Turntable(SceneObject thing, float scale)
    {
        // Scale before reading the bounds, and centre before putting the thing on the turntable.
        // The part with the largest radius stands for the whole, so at least one Renderer is
        // needed.
        thing.Transform.LocalScale = new Vector3(scale);
        // Turns about its middle, wherever it is held.
        thing.Transform.LocalPosition = -thing.GetAllBelow<Renderer>().MaxBy(part => part.Bounds.Radius)!.Bounds.Center;
        return new SceneObject("Turntable", new Turntable()) { thing };
    }

    /// <summary>
    /// The tilt, offset and scale go on the rod itself and the stand around it stays plain, so
    /// placing the stand leaves them alone. RodTest must share the object with RodBehavior, which
    /// it looks up there.
    /// </summary>
    static SceneObject PlaceRod(RodBody rod)
    {
        var place = RodBehavior.Place(GearModels.Rod(rod.Id), GearModels.Reel(GearRecords.ReelFor(rod).Id));
        place.Add(new RodTest());
        place.Transform.LocalRotation = Maths.Euler(-62, 90, 0);
        place.Transform.LocalPosition = new Vector3(-.26f, -.22f, 0);
        place.Transform.LocalScale = new Vector3(.50f);
        return new SceneObject("Stand") { place };
    }
}

public sealed class Turntable : Component
{
    /// <summary>
    /// Turns 40 degrees a second, a full round in 9 seconds, starting from 60. The tilt is
    /// multiplied from the left, so the axis leans by a constant 14 degrees while the thing spins
    /// about it.
    /// </summary>
    protected override void OnUpdate() => Transform.LocalRotation = Maths.Euler(-14, 0, 0) * Maths.Yaw(Clock.Time * 40 % 360 + 60);
}

/// <summary>Pulls at a rod as a fish would.</summary>
public sealed class RodTest : Component
{
    /// <summary>
    /// A slow swing of about 3.7 seconds with a quick tremor on top. The sum stays between -1.1 and
    /// 0, so the pull is never upward.
    /// </summary>
    protected override void OnUpdate() =>
        Object.Get<RodBehavior>()!.Load = new Vector3(0, -.55f - .5f * MathF.Sin(Clock.Time * 1.7f) - .05f * MathF.Sin(Clock.Time * 17), 0);
}
