using System.Numerics;
using Vantor.Engine;

/// <summary>How a fish comes out of the water, as it is seen: where fish, hands and eye are at each moment. Lengths in metres and seconds.</summary>
public abstract class Landing
{
    readonly LakeController lake;
    readonly SceneObject pouring;

    protected Landing(LakeController lake, FishFightBehavior fish, CatchSize size)
    {
        (this.lake, Fish, Size, Body) = (lake, fish, size, fish.Swimming.Body!);
        Animator = fish.Object.Require<FishAnimator>();
        lake.Splasher.Object.Active = false;
        lake.GameplayContent.Add(pouring = FishingEffects.Pouring(size.Length));
    }

    protected Fisherman Angler => lake.Fisherman;
    protected FishFightBehavior Fish { get; }
    protected FishRenderer Body { get; }
    protected FishAnimator Animator { get; }
    protected CatchSize Size { get; }
    protected float Length => Size.Length;
    protected float Time { get; private set; }

    protected abstract float Duration { get; }

    public void Step(float seconds, LandingCameraController eye)
    {
        var before = Time;
        Time += seconds;
        Move(before);
        Frame(eye);
        eye.Rises = Time > Duration;
    }

    /// <summary>Moves all that belongs to the landing. `before` is the time of the last step.</summary>
    protected abstract void Move(float before);
    protected abstract void Frame(LandingCameraController eye);

    public virtual void End()
    {
        pouring.Destroy();
        Angler.HeelBoat(0);
    }

    /// <summary>A movement that swells and dies down again around a moment.</summary>
    protected float Burst(float at, float width)
    {
        var off = (Time - at) / width;
        return MathF.Exp(-off * off);
    }

    protected void Splash(float before, float at, Vector3 place, float size)
    {
        if (before < at && Time >= at)
            lake.Splash(FishingEffects.LureSplash, place, 0, size);
    }

    /// <summary>Lets water run off what has come out of the lake, much at first.</summary>
    protected void Pour(Vector3 from, float amount)
    {
        pouring.Transform.Position = from;
        pouring.Require<Vantor.Engine.Graphics.ParticleSystem>().Rate = 420 * amount;
    }
}

/// <summary>A fish that a net is led under.</summary>
public sealed class LandingInNet : Landing
{
    const float NetDips = .35f,
        Thrashes = .95f,
        Lifted = 2;

    readonly LandingNet net = LandingNet.Make();
    readonly float radius,
        depth;
    readonly Vector3 waiting;

    public LandingInNet(LakeController lake, FishFightBehavior fish, CatchSize size)
        : base(lake, fish, size)
    {
        lake.GameplayContent.Add(net.Object);
        (radius, depth) = (MathF.Max(.11f, .36f * Length), MathF.Max(.20f, .62f * Length));
        // The smaller the fish, the nearer is the eye, and the longer the pole, so that the angler is in the picture too.
        var (angler, pole) = (Angler.Transform.Position, MathF.Max(.85f, 2.05f - .85f * Length));
        waiting = new Vector3(angler.X + .42f + .30f * Length, -.9f * radius, angler.Z - pole - radius);
    }

    protected override float Duration => 3.8f;

    public override void End()
    {
        base.End();
        net.Object.Destroy();
    }

    float Lift => Maths.SmoothRamp(Lifted, Lifted + .95f, Time);

    protected override void Move(float before)
    {
        var (comes, dips, enters, lift) = (
            Maths.SmoothRamp(0, 1.1f, Time),
            Maths.SmoothRamp(0, .75f, Time),
            Maths.SmoothRamp(1.25f, 1.95f, Time),
            Lift
        );
        // The net dips in from above, meets the fish, and is lifted when the fish is in it.
        var rim = waiting + new Vector3(.5f * Length, 2.4f * radius, 0) * (1 - dips);
        rim.X += (.25f * lift - .22f * enters) * Length;
        rim.Y = Maths.Lerp(rim.Y, depth + .08f * Length - .03f * Length * MathF.Sin(Time * 9), lift);
        var tilt = Maths.Lerp(MathF.Max(50 * (1 - dips), 4), 80, lift) * Maths.ToRadians;
        var opening = Vector3.Normalize(new Vector3(-MathF.Cos(tilt), MathF.Sin(tilt), -.24f));
        net.Hold(rim, opening, radius, depth, Angler.LeftHand);

        // The fish comes up, surges to and fro with its back out of the water, and goes over the rim.
        var free = 1 - enters;
        var thrash = Burst(Thrashes, .26f);
        var (surge, shake) = (MathF.Sin(Time * 4.6f), MathF.Sin(Time * 9.2f));
        var outside =
            waiting
            + new Vector3(-.92f + .08f * surge, .10f + .13f * thrash + .02f * shake, 0) * Length
            - new Vector3(.10f, .28f, 0) * (Length * (1 - comes));
        var inside = rim - opening * (.24f * Length);
        var lying = rim - Vector3.UnitY * (.50f * depth);
        var climb = (.35f * (1 - comes) + .45f * thrash) * free - .22f * lift;
        var yaw = (26 * shake * (.35f + .65f * thrash) + 14 * surge) * free * Maths.ToRadians;
        Fish.Transform.Position = Maths.Lerp(Maths.Lerp(outside, inside, enters), lying, lift);
        Fish.Transform.Rotation =
            Maths.LookRotation(
                new Vector3(MathF.Cos(yaw), climb, MathF.Sin(yaw) + .10f),
                Body.Model.Body.Flat ? -Vector3.UnitZ : Vector3.UnitY
            ) * Quaternion.CreateFromAxisAngle(Vector3.UnitZ, (16 * thrash * shake - 14 * lift) * Maths.ToRadians);
        Animator.Bend = new((.25f + .75f * thrash) * shake * free + .22f * lift * shake, 1.3f * lift);
        Angler.ReachFor(rim, Body.Mouth);
        Angler.HeelBoat(5 * Size.Burden * lift);

        Splash(before, NetDips, rim, .25f + .3f * radius);
        Splash(before, Thrashes, Body.Center, .15f + .4f * Length);
        Splash(before, Lifted + .35f, rim, .15f + .4f * Length);
        Pour(rim - Vector3.UnitY * (.7f * depth), Time < Lifted + .4f ? 0 : MathF.Exp(-(Time - Lifted - .4f) * 1.6f));
    }

    protected override void Frame(LandingCameraController eye)
    {
        var lift = Lift;
        eye.Center = new Vector3(waiting.X - Maths.Lerp(.50f, .18f, lift) * Length, 0, waiting.Z);
        eye.Width = MathF.Max(.78f, 2.45f * Length) * (1 + .2f * lift);
        eye.Waterline = Maths.Lerp(.55f, .22f, lift);
    }
}

/// <summary>A giant, too heavy for any net, which is led along the boat until a hand has its jaw.</summary>
public sealed class LandingAlongside(LakeController lake, FishFightBehavior fish, CatchSize size) : Landing(lake, fish, size)
{
    const float Heaves = 1.15f,
        IsHeld = 2.5f;

    protected override float Duration => 4;

    protected override void Move(float before)
    {
        var (comes, held) = (Maths.SmoothRamp(0, 1.3f, Time), Maths.SmoothRamp(IsHeld - .5f, IsHeld + .5f, Time));
        var heave = Burst(Heaves, .35f);
        var (slow, shake) = (MathF.Sin(Time * 2.4f), MathF.Sin(Time * 5.1f));
        var free = 1 - held;
        Fish.Transform.Rotation =
            Maths.Yaw((7 * slow + 9 * heave * shake) * free)
            * Angler.CatchRotation(Body)
            * Quaternion.CreateFromAxisAngle(Vector3.UnitX, -14 * (1 - comes) * Maths.ToRadians)
            * Quaternion.CreateFromAxisAngle(Vector3.UnitZ, (10 * slow + 16 * heave * shake) * free * Maths.ToRadians);
        var place = Angler.AlongBoat(Body);
        var (down, up) = Body.Girth;
        var under = -up - .05f * Length + (.5f * (down + up) * heave);
        place += new Vector3(.10f + .05f * slow, 0, -.10f) * (Length * free) + new Vector3(.07f, 0, -.10f) * (Length * (1 - comes));
        place.Y = Maths.Lerp(under - .15f * Length * (1 - comes), place.Y, .55f * held);
        Fish.Transform.Position = place;
        Animator.Bend = new((.25f * slow + .55f * heave * shake) * (1 - .5f * held), .12f * held);
        Angler.ReachFor(Body.Mouth, Body.Mouth);
        Angler.HeelBoat(5 * heave + 6 * held);

        Splash(before, Heaves, Body.Center, .3f + .25f * Length);
        Splash(before, IsHeld + .2f, Body.Mouth, .2f + .15f * Length);
        Pour(Body.Center, Time < Heaves + .1f ? 0 : heave + .3f * held);
    }

    protected override void Frame(LandingCameraController eye)
    {
        var angler = Angler.Transform.Position;
        var rise = Maths.SmoothRamp(IsHeld - .4f, Duration, Time);
        eye.Center = new Vector3(angler.X + .42f * Length, 0, angler.Z - .95f);
        eye.Width = 1.55f * Length;
        eye.Waterline = Maths.Lerp(.58f, .46f, rise);
    }
}
