using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;

namespace Halvik;

/// <summary>
/// The earth as a ball that the player turns by dragging. It keeps its pins in place and paints stars, trees and clouds; the
/// ball itself is drawn by `GlobeRenderer`. Places are longitude and latitude in degrees.
/// </summary>
public sealed class Globe : Graphic, IDraggable, IWheelTaker
{
    public const float Radius = 520;
    const float BelowTheMiddle = 84,
        RoomForTheCard = 270,
        RoomForTheHeading = 118,
        MostTilt = 55,
        MostSpeed = 420;

    /// <summary>How fast a turning ball slows down, and how fast it comes to a pin, as exponents for each second.</summary>
    const float Friction = 2.6f,
        Haste = 5;

    static readonly Sprite Cloud = "map/cloud";
    static readonly Vector2[] Clouds = Places(
        "-140 28, -48 36, -108 -4, -28 4, 8 -28, 66 -4, 150 22, -172 -12, 96 -22, -22 58, 172 46, -130 -30"
    );
    static readonly (Sprite Sprite, Vector2[] Places)[] Landscape =
    [
        (
            "map/pine",
            Places(
                "-134 63, -122 60, -113 57, -104 59, -99 53, -86 51, -73 52, -121 47, -84 35, 15 61, 32 61, 41 58, 50 62, 62 58, 80 61, 96 57, 108 62, 126 59, 28 52"
            )
        ),
        (
            "map/peak",
            Places(
                "-141 62, -119 52, -110 46, -106 39, -103 23, -75 -9, -68 -24, -70 -35, 9 46, -4 32, 44 42, 74 36, 84 30, 93 30, 38 8, 36 -4"
            )
        ),
        ("map/palm", Places("-70 1, -61 -4, -53 -7, -64 6, -90 17, 13 3, 25 -4, -6 8, 78 17, 104 16, 114 0, 140 -5, 46 -20, 133 -16")),
    ];

    Vector2 velocity;
    Vector2? destination;
    bool isHeld;
    float shift;

    public Globe() => (At, TakesPointer) = (Place.Fill(), true);

    /// <summary>The place in the middle of the ball.</summary>
    public Vector2 Facing { get; private set; } = new(-60, 25);

    /// <summary>Whether the ball has moved aside for a lake's card.</summary>
    public bool StandsAside { get; set; }

    /// <summary>The middle of the ball, in units from the middle of the window.</summary>
    public Vector2 Center => new(-shift * RoomForTheCard, -BelowTheMiddle);

    public List<LakeIconIdentifier> Pins { get; } = [];

    /// <summary>
    /// Projects a place onto the screen: x and y in units from the middle of the window; z is 1 in the middle of the ball, 0 at
    /// its edge and negative behind it.
    /// </summary>
    public Vector3 Project(Vector2 place)
    {
        var (sinAside, cosAside) = MathF.SinCos((place.X - Facing.X) * Maths.ToRadians);
        var (sin, cos) = MathF.SinCos(place.Y * Maths.ToRadians);
        var (sinTilt, cosTilt) = MathF.SinCos(Facing.Y * Maths.ToRadians);
        return new(
            Center + new Vector2(cos * sinAside, cosTilt * sin - sinTilt * cos * cosAside) * Radius,
            sinTilt * sin + cosTilt * cos * cosAside
        );
    }

    /// <summary>Turns the ball until the place stands a little above its middle.</summary>
    public void ScrollTo(Vector2 place) => (destination, velocity) = (Upright(place - new Vector2(0, 12)), default);

    /// <summary>Skips to the last part of the way to a place, for the arrival at the globe.</summary>
    public void SkipAhead()
    {
        if (destination is { } place)
            Facing = place + new Vector2(28, -4);
    }

    protected override void OnLateUpdate()
    {
        var seconds = Clock.UnscaledDeltaTime;
        var ease = 1 - MathF.Exp(-Haste * seconds);
        shift = float.Lerp(shift, StandsAside ? 1 : 0, ease);
        if (destination is { } place)
            Facing += new Vector2(Maths.DeltaAngle(Facing.X, place.X), place.Y - Facing.Y) * ease;
        else if (!isHeld)
            Facing = Upright(Facing + velocity * seconds);
        velocity *= MathF.Exp(-Friction * seconds);
        PlacePins();
    }

    /// <summary>Places each pin on its lake, or as near to it as its neighbours allow.</summary>
    void PlacePins()
    {
        const int Rounds = 24;
        foreach (var pin in Pins)
            pin.Begin(Project(pin.Location));
        for (var round = 0; round < Rounds; round++)
        for (var i = 0; i < Pins.Count; i++)
        {
            for (var j = 0; j < i; j++)
                Pins[i].KeepApartFrom(Pins[j]);
            Pins[i].KeepInSight(Center, Box.Area.Top - RoomForTheHeading);
        }
        foreach (var pin in Pins)
            pin.Settle();
    }

    protected override void Paint(Painter painter, Area area)
    {
        PaintStars(painter, area);
        foreach (var (sprite, places) in Landscape)
        foreach (var place in places)
            if (Project(place) is { Z: > .15f } at)
                painter.Draw(
                    sprite,
                    Area.Around(new(at.X, at.Y + 8), sprite.Size * .75f),
                    Colour.White.WithAlpha(Maths.SmoothRamp(.15f, .4f, at.Z))
                );
        foreach (var place in Clouds)
            if (Project(place + new Vector2(Clock.UnscaledTime * .5f, 0)) is { Z: > .1f } at)
            {
                var (cloud, opacity) = (Area.Around(new(at.X, at.Y), Cloud.Size * .8f), Maths.SmoothRamp(.1f, .45f, at.Z));
                painter.Draw(Cloud, cloud.Moved(12, -28), Palette.Deep.WithAlpha(.2f * opacity));
                painter.Draw(Cloud, cloud, Colour.White.WithAlpha(.88f * opacity));
            }
        foreach (var pin in Pins)
            pin.PaintTrail(painter);
    }

    void PaintStars(Painter painter, Area area)
    {
        for (var star = 0; star < 130; star++)
        {
            var at = new Vector2(area.Left + area.Width * Noise.Hash(star, 1), area.Top - area.Height * .75f * Noise.Hash(star, 2));
            var twinkle = .38f + .25f * MathF.Sin(Clock.UnscaledTime * (.6f + Noise.Hash(star, 3)) + star);
            if (Vector2.Distance(at, Center) > Radius * 1.1f)
                painter.Circle(at, 1 + 2 * Noise.Hash(star, 4), Palette.Cream.WithAlpha(twinkle));
        }
    }

    static Vector2 Upright(Vector2 place) => place with { Y = Math.Clamp(place.Y, -MostTilt, MostTilt) };

    /// <summary>The turn that keeps the ground under the pointer while that moves.</summary>
    Vector2 TurnFor(Vector2 units) => -units / Radius * Maths.ToDegrees / new Vector2(MathF.Cos(Facing.Y * Maths.ToRadians), 1);

    static Vector2[] Places(string text) =>
        [
            .. text.Split(", ")
                .Select(static pair => pair.Split(' ').Select(int.Parse).ToArray())
                .Select(static pair => new Vector2(pair[0], pair[1])),
        ];

    void IDraggable.DragBegan(PointerAction pointer) => (isHeld, destination) = (true, null);

    void IDraggable.Dragged(PointerAction pointer) => Facing = Upright(Facing + TurnFor(pointer.Moved));

    void IDraggable.DragEnded(PointerAction pointer) =>
        (isHeld, velocity) = (false, Vector2.Clamp(TurnFor(pointer.Velocity), new(-MostSpeed), new(MostSpeed)));

    bool IWheelTaker.WheelTurned(float notches)
    {
        (destination, velocity) = (null, new(Math.Clamp(velocity.X - notches * 40, -MostSpeed, MostSpeed), 0));
        return true;
    }
}
