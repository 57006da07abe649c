using System.Numerics;
using Vantor.Engine;

/// How a leap is shown. The rules say when a hooked fish breaks the surface and when it is back; between the two it flies in
/// one of several ways, and is seen each time from another place low over the water.
public sealed class LeapStaging
{
    /// Angles in degrees: of the nose, up, when the fish comes out and when it falls in; of its belly to the eye, where below 0
    /// one sees more of its back; and of its roll by the end. How it bends, in radians along the body: back and to the side. Way and height in lengths of the fish.
    readonly record struct Style(float Out, float In, float ToEye, float Roll, float Back, float Aside, float Way, float Height);

    static readonly Style[] Styles =
    [
        // Arched, and down again nose first.
        new(Out: 74, In: -38, ToEye: -10, Roll: 6, Back: .95f, Aside: -.5f, Way: .75f, Height: .62f),
        // Upright on its tail, shaking its head.
        new(Out: 82, In: 48, ToEye: -16, Roll: -10, Back: .45f, Aside: .9f, Way: .35f, Height: .52f),
        // Long and flat.
        new(Out: 48, In: -46, ToEye: -14, Roll: -8, Back: -.55f, Aside: .35f, Way: 1.25f, Height: .58f),
        // Over on its side.
        new(Out: 66, In: 6, ToEye: -4, Roll: 38, Back: .75f, Aside: -.8f, Way: .6f, Height: .64f),
    ];

    /// Degrees by which the eye stands beside the way from the boat, and its height in lengths of the fish.
    static readonly (float Around, float Height)[] Views = [(-24, .13f), (20, .20f), (34, .10f), (-8, .16f), (-38, .22f)];

    /// Seconds of the player's clock for which the eye stays after the fall.
    const float Afterwards = .3f;

    /// How deep its middle is, in its lengths, when its nose comes out and when the water closes over it again.
    const float Sunk = .40f,
        SunkAgain = .2f;

    /// Metres below the surface.
    const float RisesFrom = 1.6f;

    /// The share of the flight after which it touches the water.
    const float Touches = .8f;

    Random? random;
    int style,
        view;
    float flown = -1,
        length = 1,
        side = 1,
        since;

    /// Between the first splash and the second.
    public bool IsInAir => flown is >= 0 and < 1;
    public bool IsOver => flown >= 1;
    public bool HasTouchedWater => flown >= Touches;

    /// While the eye is with the leap: from the moment that the fish comes up.
    public bool IsWatched { get; private set; }

    public Vector3 Place { get; private set; }
    public Quaternion Turn { get; private set; } = Quaternion.Identity;
    public Vector2 Bend { get; private set; }

    /// Where the fish breaks the surface, and from where to look at it.
    public Vector3 Stage { get; private set; }
    public float EyeAround => Views[view].Around;
    public float EyeHeight => Views[view].Height * length;
    public float Length => length;

    /// False once the fish has fallen back: then the rules alone say where it is.
    public bool Follow(FishFightBehavior fish, FishRenderer body)
    {
        var place = fish.Transform.Position;
        if (!IsWatched && flown < 0)
            Begin(fish);
        if (flown < 0 && place.Y <= 0)
        {
            Stage = place with { Y = 0 };
            length = body.Length;
            // It comes up steeply, so far behind its true place that its nose and the rules break the surface together.
            Fly(Stage, 0);
            Place = place - new Vector3(0, Sunk * length * Maths.SmoothRamp(-RisesFrom, 0, place.Y), 0);
            return true;
        }
        length = float.Lerp(length, body.Length, .2f);
        if (place.Y > 0 && flown < 1)
            flown = MathF.Max(0, flown) + (1 - MathF.Max(0, flown)) * MathF.Min(.9f, Clock.DeltaTime / MathF.Max(1e-4f, fish.AirTimeLeft));
        else
            flown = 1;
        if (IsOver)
        {
            since += Clock.UnscaledDeltaTime;
            IsWatched = since < Afterwards;
            return false;
        }
        Fly(Stage, flown);
        return true;
    }

    void Begin(FishFightBehavior fish)
    {
        random ??= new Random(GlobalRandom.NewSeed());
        // Never the same twice running.
        style = (style + random.Next(1, Styles.Length)) % Styles.Length;
        view = (view + random.Next(1, Views.Length)) % Views.Length;
        (IsWatched, since) = (true, 0);
        side = fish.Transform.Forward.X < 0 ? -1 : 1;
    }

    void Fly(Vector3 broke, float flown)
    {
        var way = Styles[style];
        var high = 4 * flown * (1 - flown);
        var depth = Maths.Lerp(Sunk, SunkAgain, flown) * (1 - high);
        Place = broke + new Vector3(side * way.Way * length * (flown - .15f), (way.Height * high - depth) * length, 0);
        var climb = Maths.Lerp(way.Out, way.In, Maths.SmoothStep(flown));
        var toEye = Camera.Main?.Transform is { } eye ? Maths.ToEuler(Maths.LookRotation((Place - eye.Position) with { Y = 0 })).Y : 0;
        Turn = Maths.Yaw(toEye + side * (90 + way.ToEye)) * Maths.Euler(-climb, 0, side * way.Roll * flown);
        // It throws itself about once in the air.
        var throwing = MathF.Sin(flown * MathF.Tau * 1.5f);
        Bend = new(way.Aside * side * throwing, way.Back * (1 - .9f * flown));
    }

    /// The next one begins from the start.
    public void End() => (flown, IsWatched) = (-1, false);
}
