using System.Numerics;
using Vantor.Engine;

namespace Halvik;

/// <summary>
/// Shows a leap. The rules say when a hooked fish breaks the surface and when it is back; between the two it flies in
/// one of several ways, and is seen each time from another place low over the water.
/// </summary>
public sealed class LeapStaging
{
    /// <summary>
    /// Angles in degrees: of the nose, up, when the fish comes out, at the top and when it falls in; of its belly to the eye, where
    /// below 0 one sees more of its back; and of its roll by the end. How it bends, in radians along the body: back and to the side.
    /// Way and height in lengths of the fish.
    /// </summary>
    readonly record struct Style(float Out, float Top, float In, float ToEye, float Roll, float Back, float Aside, float Way, float Height);

    static readonly Style[] Styles =
    [
        // Arched, and nose first back into the water.
        new(Out: 66, Top: 40, In: -40, ToEye: 8, Roll: 6, Back: 1.05f, Aside: -.45f, Way: .75f, Height: .54f),
        // Upright on its tail, shaking its head.
        new(Out: 72, Top: 58, In: 24, ToEye: 12, Roll: -10, Back: .85f, Aside: .8f, Way: .45f, Height: .46f),
        // Long and flat.
        new(Out: 50, Top: 18, In: -44, ToEye: 10, Roll: -8, Back: .70f, Aside: .35f, Way: .85f, Height: .52f),
        // Over on its side.
        new(Out: 62, Top: 34, In: -8, ToEye: 4, Roll: 34, Back: .95f, Aside: -.7f, Way: .65f, Height: .56f),
    ];

    /// <summary>
    /// Places for the eye to each side of the way from the boat, and the degrees between them. From one of them it looks at the fish with
    /// open water behind it, up to so many metres.
    /// </summary>
    const int ViewsAside = 5;
    const float BetweenViews = 16,
        FarEnough = 90;

    /// <summary>The depth of the water in metres in which nothing grows up to the surface, and how far from the fish it must be so deep.</summary>
    const float DeepEnough = 1.8f,
        EyeAway = 3;

    /// <summary>The least and greatest height of the eye, in lengths of the fish.</summary>
    const float Lowest = .08f,
        Highest = .18f;

    /// <summary>The part of its length up to which the girth of a fish lets it bend no more than others.</summary>
    const float Slender = .26f;

    /// <summary>Seconds of the player's clock for which the eye stays after the fall.</summary>
    const float Afterwards = .3f;

    /// <summary>
    /// How deep the middle of the fish is, in its lengths, when its nose comes out and when the water closes over it again.
    /// </summary>
    const float Sunk = .40f,
        SunkAgain = .2f;

    /// <summary>The share of its way over the water that the middle of the fish is behind its nose when that comes out.</summary>
    const float StartsBefore = .15f;

    /// <summary>The depth in metres from which the fish rises for a leap.</summary>
    const float RisesFrom = 1.6f;

    /// <summary>The share of the flight after which the fish touches the water.</summary>
    const float Touches = .8f;

    Random? random;
    int style;
    bool hasBegun,
        hasView;
    float flown = -1,
        length = 1,
        side = 1,
        since;

    /// <summary>Whether the fish is in the air, between the first splash and the second.</summary>
    public bool IsInAir => flown is >= 0 and < 1;
    public bool IsOver => flown >= 1;
    public bool HasTouchedWater => flown >= Touches;

    /// <summary>Whether the camera watches the leap. It comes out of the water with the fish, as it would see nothing of it before.</summary>
    public bool IsWatched { get; private set; }

    public Vector3 Place { get; private set; }
    public Quaternion Turn { get; private set; } = Quaternion.Identity;
    public Vector2 Bend { get; private set; }

    /// <summary>The point at which the fish breaks the surface.</summary>
    public Vector3 Stage { get; private set; }

    /// <summary>The point of the water over which the fish is highest.</summary>
    public Vector3 Middle => Stage + Way * (Styles[style].Way * length * (.5f - StartsBefore));

    /// <summary>The level direction in which the fish flies, across the picture.</summary>
    public Vector3 Way => Vector3.Transform(Vector3.UnitX * side, Maths.Yaw(EyeAround));

    /// <summary>Degrees by which the eye stands beside the way from the boat.</summary>
    public float EyeAround { get; private set; }
    public float EyeHeight { get; private set; }
    public float Length => length;

    /// <summary>0 for a deep or usual body, 1 for one like an eel's.</summary>
    public float Slenderness { get; private set; }

    /// <summary>Moves the shown fish with the leap. False once it has fallen back, when the rules alone say where it is.</summary>
    public bool Follow(FishFightBehavior fish, FishRenderer body)
    {
        var place = fish.Transform.Position;
        if (!hasBegun)
            Begin(fish);
        if (!hasView && place.Y > -RisesFrom)
        {
            // By now the fish has turned to where it will leap.
            var comesOut = place + fish.Transform.Forward with { Y = 0 } * MathF.Max(0, -place.Y);
            EyeAround = FindSky(fish.Water, comesOut, random!);
            IsWatched = hasView = true;
        }
        if (flown < 0 && place.Y <= 0)
        {
            Stage = place with { Y = LakeWaves.HeightAt(place.X, place.Z) };
            length = body.Length;
            Slenderness = Maths.SmoothRamp(Slender, .4f * Slender, (body.Girth.Up + body.Girth.Down) / length);
            // It comes up steeply, so far behind its true place that its nose and the rules break the surface together.
            Fly(Stage, 0);
            Place = place - new Vector3(0, Sunk * length * Maths.SmoothRamp(-RisesFrom, 0, place.Y), 0);
            return true;
        }
        length = float.Lerp(length, body.Length, .2f);
        if (place.Y > 0 && flown < 1)
            flown =
                MathF.Max(0, flown)
                + (1 - MathF.Max(0, flown)) * MathF.Min(.9f, Clock.DeltaTime / MathF.Max(1e-4f, fish.Fight.AirTimeLeft));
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
        if (random == null)
        {
            random = new Random(GlobalRandom.NewSeed());
            style = random.Next(Styles.Length);
        }
        // Two leaps in a row never look the same.
        style = (style + random.Next(1, Styles.Length)) % Styles.Length;
        (hasBegun, since) = (true, 0);
        side = fish.Transform.Forward.X < 0 ? -1 : 1;
        (EyeAround, hasView) = (0, false);
        EyeHeight = float.Lerp(Lowest, Highest, random.NextSingle());
    }

    /// <summary>Chooses from where to look: land and rock behind the fish should be far away, or they hide the sky.</summary>
    static float FindSky(LakeCastArea water, Vector3 place, Random random)
    {
        Span<float> open = stackalloc float[2 * ViewsAside + 3];
        for (var i = 0; i < open.Length; i++)
            open[i] = water.OpenWater(place, Ahead(i - 1), FarEnough);
        var (best, most) = (0, float.MinValue);
        for (var view = 0; view <= 2 * ViewsAside; view++)
        {
            var (left, middle, right) = (open[view], open[view + 1], open[view + 2]);
            var sky = (left + middle + right + 2 * MathF.Min(middle, MathF.Min(left, right))) * (.75f + .25f * random.NextSingle());
            // What stands in the shallows must not stand before the lens, nor a buoy between it and the fish.
            var eye = place - Ahead(view) * EyeAway;
            if (!water.IsOpen(eye, DeepEnough) || water.IsInPicture(eye, Ahead(view), EyeAway))
                sky *= .01f;
            if (sky > most)
                (best, most) = (view, sky);
        }
        return Around(best);

        static float Around(int view) => (view - ViewsAside) * BetweenViews;

        static Vector3 Ahead(int view) => Vector3.Transform(Vector3.UnitZ, Maths.Yaw(Around(view)));
    }

    void Fly(Vector3 broke, float flown)
    {
        var way = Styles[style];
        var high = 4 * flown * (1 - flown);
        var depth = Maths.Lerp(Sunk, SunkAgain, flown) * (1 - high);
        Place = broke + Way * (way.Way * length * (flown - StartsBefore)) + new Vector3(0, (way.Height * high - depth) * length, 0);
        var climb =
            flown < .5f
                ? Maths.Lerp(way.Out, way.Top, Maths.SmoothStep(2 * flown))
                : Maths.Lerp(way.Top, way.In, Maths.SmoothStep(2 * flown - 1));
        var toEye = Camera.Main?.Transform is { } eye ? Maths.ToEuler(Maths.LookRotation((Place - eye.Position) with { Y = 0 })).Y : 0;
        Turn = Maths.Yaw(toEye + side * (90 + way.ToEye)) * Maths.Euler(-climb, 0, side * way.Roll * flown);
        // The fish throws itself about once in the air.
        var throwing = MathF.Sin(flown * MathF.Tau * 1.5f);
        // Long fish bend more, or they would look like sticks.
        var back = way.Back * (1 + .6f * Slenderness);
        Bend = new(way.Aside * side * throwing, back * Maths.Lerp(1, -.6f, Maths.SmoothRamp(.55f, .95f, flown)));
    }

    /// <summary>Ends the leap, so that the next one begins from the start.</summary>
    public void End() => (flown, hasBegun, IsWatched) = (-1, false, false);
}
