using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>
/// How a fish comes out of the water, as it is seen: where fish, hands and eye are at each moment. Times are in seconds, and most
/// ways in lengths of the fish, so that small and large ones look alike.
/// </summary>
public abstract class Landing
{
    /// <summary>How many metres nearer than the angler's feet the brim of his hat is to the eye.</summary>
    protected const float LeansOut = .45f;

    readonly LakeController lake;
    readonly ParticleSystem pouring;
    int splashes;

    protected Landing(LakeController lake, FishFightBehavior fish, CatchSize size)
    {
        this.lake = lake;
        Fish = fish;
        Size = size;
        Body = fish.Swimming.Body!;
        Animator = fish.Object.Require<FishAnimator>();
        lake.Splasher.Object.Active = false;
        var water = FishingEffects.Pouring(size.Length);
        pouring = water.Require<ParticleSystem>();
        lake.GameplayContent.Add(water);
    }

    protected Fisherman Angler => lake.Fisherman;
    protected FishFightBehavior Fish { get; }
    protected FishRenderer Body { get; }
    protected FishAnimator Animator { get; }
    protected CatchSize Size { get; }
    protected float Length => Size.Length;
    protected float Time { get; private set; }

    /// <summary>The least distance between eye and angler at which his hat is in the picture.</summary>
    protected static float DistanceToSeeHat(Fisherman angler, float waterline) =>
        LandingCameraController.DistanceToSee(angler.Crown.Y, waterline) + LeansOut;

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

    public virtual void End() => pouring.Object.Destroy();

    /// <summary>A movement that swells and dies down again around a moment.</summary>
    protected float Burst(float at, float width)
    {
        var off = (Time - at) / width;
        return MathF.Exp(-off * off);
    }

    protected void Splash(float before, float at, Vector3 place, float size)
    {
        if (before >= at || Time < at)
            return;
        lake.Splash(FishingEffects.LureSplash, place, 0, size);
        SoundManager.PlaySound(SoundEffect.LureSplash1 + splashes++ % 3);
    }

    /// <summary>Lets water run off what has come out of the lake, much at first.</summary>
    protected void Pour(Vector3 from, float amount)
    {
        pouring.Transform.Position = from;
        pouring.Rate = 1100 * amount;
    }
}

/// <summary>A fish that a net is led under.</summary>
public sealed class LandingInNet : Landing
{
    const float NetDips = .35f,
        Thrashes = .95f,
        Lifted = 2;

    /// <summary>How far the net is to the side of the angler, and at least in front of him, in metres.</summary>
    const float Aside = 1.15f,
        ShortestPole = 1.05f;

    /// <summary>
    /// The picture's width in lengths of a fish that is `Large` metres long, and how much of its growth a shorter one keeps: with 1 it
    /// would look as much smaller as it is, with 0 all would look alike.
    /// </summary>
    const float WidthInLengths = 2.55f,
        Large = 1.2f,
        Growth = .5f;

    /// <summary>The height of the waterline in the picture while the fish is outside the net, and when it is lifted.</summary>
    const float Waterline = .47f,
        WaterlineBelow = .22f;

    readonly LandingNet net = LandingNet.Make();
    readonly float radius,
        depth,
        width;
    readonly Vector3 waiting;

    public LandingInNet(LakeController lake, FishFightBehavior fish, CatchSize size)
        : base(lake, fish, size)
    {
        lake.GameplayContent.Add(net.Object);
        (radius, depth) = (MathF.Max(.09f, .36f * Length), MathF.Max(.16f, .85f * Length));
        width = WidthInLengths * Length * MathF.Pow(MathF.Max(1, Large / Length), Growth);
        // The smaller the fish, the nearer is the eye, and the longer the pole, so that the angler is in the picture from the hat down.
        var angler = Angler.Transform.Position;
        var pole = DistanceToSeeHat(Angler, Waterline) - LandingCameraController.DistanceFor(width) - radius;
        pole = MathF.Max(ShortestPole, pole);
        waiting = new Vector3(angler.X + Aside, -.9f * radius, angler.Z - pole - radius);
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
        var comes = Maths.SmoothRamp(0, 1.1f, Time);
        var dips = Maths.SmoothRamp(0, .75f, Time);
        var enters = Maths.SmoothRamp(1.25f, 1.95f, Time);
        var lift = Lift;
        // The net dips in from above, meets the fish, and is lifted when the fish is in it.
        var rim = waiting + new Vector3(.5f * Length, 2.4f * radius, 0) * (1 - dips);
        rim.X += (.50f * lift - .22f * enters) * Length;
        rim.Y = Maths.Lerp(rim.Y, .78f * Length - .03f * Length * MathF.Sin(Time * 9), lift);
        var tilt = Maths.Lerp(MathF.Max(50 * (1 - dips), 4), 66, lift) * Maths.ToRadians;
        var opening = Vector3.Normalize(new Vector3(-MathF.Cos(tilt), MathF.Sin(tilt), -.24f));
        net.Hold(rim, opening, radius, depth, Angler.LeftHand);

        // The fish comes up, surges to and fro with its back out of the water, and goes over the rim.
        var free = 1 - enters;
        var thrash = Burst(Thrashes, .26f);
        var (surge, shake) = (MathF.Sin(Time * 4.6f), MathF.Sin(Time * 9.2f));
        var outside =
            waiting
            + new Vector3(-.92f + .08f * surge, .10f + .13f * thrash + .02f * shake, 0) * Length
            - new Vector3(.02f, .19f, 0) * (Length * (1 - comes));
        // The bag is too short for the fish, whose tail looks out; its snout stays in it.
        var inside = rim - opening * (.80f * depth - FishForm.Middle * Length);
        var climb = .35f * (1 - comes) + .45f * thrash;
        var yaw = (26 * shake * (.35f + .65f * thrash) + 14 * surge) * free * Maths.ToRadians;
        Fish.Transform.Position = Maths.Lerp(outside, inside, enters);
        Fish.Transform.Rotation =
            Maths.LookRotation(
                Vector3.Lerp(new Vector3(MathF.Cos(yaw), climb, MathF.Sin(yaw) + .10f), -opening, enters),
                Body.Model.Body.Flat ? -Vector3.UnitZ : Vector3.Lerp(Vector3.UnitY, Vector3.UnitX, lift)
            ) * Quaternion.CreateFromAxisAngle(Vector3.UnitZ, 16 * thrash * shake * Maths.ToRadians);
        Animator.Bend = new((.25f + .75f * thrash) * shake * free + .2f * lift * shake, .3f * lift);
        Angler.ReachFor(Body.Mouth, rim);
        Angler.HeelBoat(5 * Size.Burden * lift);

        Splash(before, NetDips, rim, .10f + .5f * radius);
        Splash(before, Thrashes, Body.Center, .12f + .35f * Length);
        Splash(before, Lifted + .35f, rim, .10f + .3f * Length);
        Pour(rim - Vector3.UnitY * (.7f * depth), Time < Lifted + .4f ? 0 : MathF.Exp(-(Time - Lifted - .4f) * 1.1f));
    }

    protected override void Frame(LandingCameraController eye)
    {
        var lift = Lift;
        eye.Center = new Vector3(waiting.X - Maths.Lerp(.62f, -.02f, lift) * Length, 0, waiting.Z);
        eye.Width = width * (1 + .2f * lift);
        eye.Waterline = Maths.Lerp(Waterline, WaterlineBelow, lift);
    }
}

/// <summary>A giant, too heavy for any net, which is led along the boat on a short line.</summary>
public sealed class LandingAlongside(LakeController lake, FishFightBehavior fish, CatchSize size) : Landing(lake, fish, size)
{
    /// <summary>When the fish throws itself about, when its tail beats the surface, and when it gives in.</summary>
    const float Heaves = 1.1f,
        Lashes = 2.1f,
        GivesIn = 3;

    /// <summary>How far the fish may throw its body from side to side.</summary>
    const float Room = .2f;

    /// <summary>How far the body is bent towards the eye on the whole, in radians.</summary>
    const float TailToEye = .35f;

    /// <summary>Metres from the angler to the fish.</summary>
    const float OffBoat = .95f;

    /// <summary>The height of the waterline in the picture: usually, when the fish has given in, and at least.</summary>
    const float Waterline = .49f,
        WaterlineAtEnd = .42f,
        LowWaterline = .36f;

    readonly float toSeeHat = DistanceToSeeHat(lake.Fisherman, LowWaterline);

    protected override float Duration => 4.2f;

    protected override void Move(float before)
    {
        var (comes, tired) = (Maths.SmoothRamp(0, 1, Time), Maths.SmoothRamp(GivesIn - .6f, GivesIn + .4f, Time));
        var (heave, lash) = (Burst(Heaves, .34f), Burst(Lashes, .30f));
        var (slow, shake) = (MathF.Sin(Time * 2.4f), MathF.Sin(Time * 6.2f));
        var (wild, free) = (heave + lash, 1 - tired);
        // The nose comes out first, then the tail; by the end the line holds the head up.
        var pitch = 8 * (1 - comes) + 13 * heave - 10 * lash + 5 * tired;
        Fish.Transform.Rotation =
            Maths.Yaw((3 * slow + 4 * wild * shake) * free)
            * Angler.CatchRotation(Body)
            * Quaternion.CreateFromAxisAngle(Vector3.UnitX, -pitch * Maths.ToRadians)
            * Quaternion.CreateFromAxisAngle(Vector3.UnitZ, (7 * slow + 20 * wild * shake) * free * Maths.ToRadians);
        var place = Angler.AlongBoat(Body);
        var (down, up) = Body.Girth;
        place += new Vector3(.05f + .05f * slow, 0, -.10f) * (Length * free);
        var under = -up - (.04f + .07f * (1 - comes)) * Length + (.9f * heave + .5f * lash) * (down + up);
        place.Y = Maths.Lerp(under, place.Y, .6f * tired);
        Fish.Transform.Position = place;
        // Far from the picture's middle, a tail that points away shows its fin from the edge, and looks cut off.
        Animator.Room = Room;
        var toEye = Body.Model.Body.Flat ? TailToEye : -TailToEye;
        Animator.Bend = new(toEye + (.12f * slow + .3f * wild * shake) * (1 - .6f * tired), .35f * heave - .3f * lash + .15f * tired);
        Angler.ReachFor(Body.Mouth);
        Angler.HeelBoat(7 * heave + 4 * lash + 5 * tired);

        Splash(before, Heaves - .1f, Body.Belly(.2f), .3f + .22f * Length);
        Splash(before, Heaves + .35f, Body.Center, .2f + .2f * Length);
        Splash(before, Lashes, Body.Belly(.95f), .3f + .25f * Length);
        Pour(Body.Center with { Y = .5f * up }, .8f * heave + .5f * lash);
    }

    protected override void Frame(LandingCameraController eye)
    {
        var angler = Angler.Transform.Position;
        var rise = Maths.SmoothRamp(GivesIn - .5f, Duration, Time);
        var (left, right) = (angler.X - .7f, angler.X + .8f + 1.38f * Length);
        eye.Center = new Vector3((left + right) / 2, 0, angler.Z - OffBoat);
        var distance = MathF.Max(LandingCameraController.DistanceFor(right - left) + OffBoat, toSeeHat);
        eye.Width = LandingCameraController.WidthAt(distance - OffBoat);
        // The nearer the eye, the more of the picture the hat needs above the water.
        var forHat = 1 - (1 - LowWaterline) * (toSeeHat - LeansOut) / (distance - LeansOut);
        eye.Waterline = MathF.Min(Maths.Lerp(Waterline, WaterlineAtEnd, rise), forHat);
    }
}
