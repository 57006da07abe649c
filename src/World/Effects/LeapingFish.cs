using System.Numerics;
using Vantor.Engine;

namespace Halvik;

/// <summary>Lets a fish leap out of the water around its object now and then.</summary>
public sealed class LeapingFish : Component
{
    const float Seconds = 1.05f,
        Gravity = 6.5f;

    /// <summary>An own generator instead of the global one, because decoration must not change which fish bites.</summary>
    Random random = null!;
    SceneObject? leaping;
    Vector3 from,
        way;
    float time,
        rest = 1.2f;

    /// <summary>The template of the fish; one copy of it is shown in every leap.</summary>
    public required SceneObject Fish { get; init; }

    /// <summary>The distance from the object, in metres, within which the fish leaps.</summary>
    public float Radius { get; init; } = 1.2f;

    /// <summary>Seconds between two leaps.</summary>
    public (float Least, float Most) Rest { get; init; } = (2.5f, 7);

    /// <summary>How many times its true size the fish is shown, as a small one could not be seen from the boat.</summary>
    public float Size { get; init; } = 1.6f;

    public float SplashSize { get; init; } = 1.6f;

    /// <summary>Offsets from the object; each leap is around one of them.</summary>
    public Vector3[] Spots { get; init; } = [Vector3.Zero];

    protected override void OnCreate() => random = new Random(GlobalRandom.NewSeed());

    protected override void OnStart()
    {
        leaping = Object.Add(Fish.Clone());
        leaping.Active = false;
        leaping.Transform.LocalScale = new Vector3(Size);
    }

    protected override void OnUpdate()
    {
        time += Clock.DeltaTime;
        if (!leaping!.Active)
        {
            if (time >= rest)
                Leap();
            return;
        }
        if (time >= Seconds)
        {
            Splash(At(Seconds));
            leaping.Active = false;
            (time, rest) = (0, random.Between(Rest.Least, Rest.Most));
            return;
        }
        leaping.Transform.Position = At(time);
        leaping.Transform.Rotation = Maths.LookRotation(At(time + .02f) - At(time)) * Maths.Euler(0, 0, 40 * MathF.Sin(time * 7));
    }

    void Leap()
    {
        way = JumpingFishRotation.SideOn(Vector3.Transform(Vector3.UnitZ, Maths.Yaw(random.Between(0, 360))));
        var aside = Vector3.Cross(Vector3.UnitY, way) * random.Between(-Radius, Radius);
        from = Transform.Position + Spots[random.Next(Spots.Length)] + aside - way * .7f;
        time = 0;
        leaping!.Active = true;
        Splash(from);
    }

    Vector3 At(float seconds) => from + way * (1.3f * seconds) + new Vector3(0, Gravity / 2 * seconds * (Seconds - seconds), 0);

    void Splash(Vector3 at)
    {
        var splash = FishingEffects.LureSplash.Clone();
        splash.Transform.Position = at with { Y = 0 };
        splash.Transform.LocalScale = new Vector3(SplashSize);
        Object.Scene!.Add(splash);
        Object.Scene.Add(RippleDeform.Ring(at, SplashSize * 1.2f));
    }
}
