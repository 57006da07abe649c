using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>
/// Moves an angler: breathing, casting, fighting, showing a catch. The rod in the hand loads and springs back with each move.
/// </summary>
public sealed class AnglerAnimator(AnglerMesh mesh, MeshRenderer character, SceneObject hand) : Component
{
    const float PhysicsStep = 1 / 240f;

    /// <summary>How far the angler stoops for a fish that is landed, counted from the height of the boat's side.</summary>
    const float Stoop = .9f;

    AnglerRig rig = null!;
    Vertex[] skin = [];
    float castTime,
        fighting,
        direction,
        reelAngle;
    bool isCasting,
        hasReleased,
        laughs;
    Action? released,
        dressBones;
    Vector3 tip,
        tipBefore,
        bend,
        bendSpeed;
    int tipsSeen;

    /// <summary>The rod in the hand, which bends as the angler moves.</summary>
    public RodBehavior? Rod { get; set; }

    /// <summary>Draws the rod back for a cast and keeps it there; false lowers it again.</summary>
    public bool Swing { get; set; }

    /// <summary>Whether a fish pulls, so that the angler leans against it.</summary>
    public bool Fighting { get; set; }

    /// <summary>Where the fish pulls, -1 left to 1 right, and how hard, 0 to 1.</summary>
    public float PullSide { get; set; }
    public float Tension { get; set; }

    /// <summary>Turns of the reel's handle a second.</summary>
    public float Reeling { get; set; }

    /// <summary>How a catch is held up; the rod is put away meanwhile.</summary>
    public CatchHold? Holds { get; set; }

    /// <summary>Where the right hand takes hold of the catch, in the body's own space.</summary>
    public Vector3 RightHold { get; set; }
    public Vector3 LeftHold { get; set; }

    /// <summary>How far the hands have turned from lying under a catch, with 0, to waving after it, with 1.</summary>
    public float Wave { get; set; }

    /// <summary>Whether a fish is still being landed, so that eyes and hands are busy with it.</summary>
    public bool IsLanding { get; set; }

    /// <summary>The height of the boat's side above the deck, over which the angler reaches for a fish.</summary>
    public float Rail { get; set; } = .4f;

    /// <summary>How heavy the catch is: 0 for one to cheer about, 1 for one that can hardly be held.</summary>
    public float Burden { get; set; }

    /// <summary>Where the right hand is, in the body's own space.</summary>
    public Vector3 Grip => rig.Grip;
    public Vector3 LeftGrip => rig.LeftGrip;

    /// <summary>The corners of the body as it was last drawn, in its own space.</summary>
    public ReadOnlySpan<Vertex> Skin => skin;

    /// <summary>What hangs on the line while it is short, in metres of bend at the tip.</summary>
    public float LureWeight { get; set; } = .06f;

    /// <summary>
    /// Casts. `toTheRight` is 0 for the left end of the water, 1 for the right one; the lure leaves the rod when `atTheTop` is called.
    /// </summary>
    public void Cast(float toTheRight, Action? atTheTop = null)
    {
        isCasting = true;
        hasReleased = false;
        Swing = false;
        released = atTheTop;
        direction = (Math.Clamp(toTheRight, 0, 1) - .5f) * 50;
        castTime = MathF.Max(castTime, CastMotion.Back * .5f);
    }

    protected override void OnCreate()
    {
        rig = new AnglerRig();
        MakeSkin();
    }

    /// <summary>Goes on with the same movement in another body.</summary>
    public void ChangeMesh(AnglerMesh other)
    {
        character.Mesh.Dispose();
        mesh = other;
        MakeSkin();
    }

    void MakeSkin()
    {
        (skin, laughs) = ([.. mesh.Mesh.Vertices], false);
        character.Mesh = new GpuMesh(mesh.Mesh, changes: true) { Bounds = character.Mesh.Bounds };
    }

    protected override void OnDestroy() => character.Mesh.Dispose();

    protected override void OnLateUpdate() => Move(Clock.DeltaTime);

    /// <summary>Takes up the present stance now, for whatever must find the hands where they will be seen.</summary>
    public void Settle() => Move(0);

    void Move(float time)
    {
        MoveCast(time);
        fighting = Maths.MoveTowards(fighting, Fighting ? 1 : 0, time * 2.2f);
        reelAngle = (reelAngle + Reeling * time * MathF.Tau) % MathF.Tau;

        var now = Clock.Time;
        var breath = MathF.Sin(now * 1.7f);
        var stance = Aim(CastMotion.At(castTime));
        stance.Hand += new Vector3(0, breath * .006f, 0);
        stance.RodUp += MathF.Sin(now * .9f) * 1.1f;
        stance.HeadYaw += 5 * MathF.Sin(now * .31f) * (isCasting ? 0 : 1);
        if (fighting > 0)
            stance = AnglerStance.Mix(stance, Fight(now), Maths.SmoothStep(fighting));
        if (Reeling != 0 && !isCasting)
            HoldHandle(ref stance);
        // The views of a landing, of a catch and of what comes after them begin with a cut.
        if (Holds != null)
            stance = Show(now);

        Laugh(Holds != null && !IsLanding);
        rig.Solve(stance, breath, time);
        hand.Transform.LocalPosition = rig.Grip;
        hand.Transform.LocalRotation = rig.GripRotation;
        hand.Active = Holds == null;
        character.Mesh.Renew = dressBones ??= DressBones;
        LoadRod(time, stance);
    }

    /// <summary>Puts on the face for a catch, or the usual one.</summary>
    void Laugh(bool aloud)
    {
        if (aloud == laughs)
            return;
        laughs = aloud;
        var corners = mesh.Mesh.Vertices;
        for (var i = 0; i < corners.Length; i++)
            if (Wardrobe.IsFace(corners[i].Uv))
                skin[i].Uv = corners[i].Uv + (laughs ? Wardrobe.ToLaugh : default);
    }

    void MoveCast(float time)
    {
        if (!isCasting)
        {
            castTime = Maths.MoveTowards(castTime, Swing ? CastMotion.Back : 0, time * (Swing ? 1 : 1.4f));
            direction = Maths.MoveTowards(direction, 0, time * 40);
            return;
        }
        castTime += time;
        if (!hasReleased && castTime >= CastMotion.Release)
        {
            hasReleased = true;
            var call = released;
            released = null;
            call?.Invoke();
        }
        if (castTime >= CastMotion.End)
            (isCasting, castTime) = (false, 0);
    }

    /// <summary>Turns the whole throw towards where it goes.</summary>
    AnglerStance Aim(AnglerStance stance)
    {
        var turn = direction * (isCasting ? Maths.SmoothRamp(.45f, .80f, castTime) * Maths.SmoothRamp(CastMotion.End, 1.8f, castTime) : 0);
        if (turn == 0)
            return stance;
        var around = Maths.Yaw(turn);
        stance.Yaw += turn * .8f;
        stance.HipYaw += turn * .4f;
        stance.Hand = Vector3.Transform(stance.Hand, around);
        stance.RodSide += MathF.Sin(turn * Maths.ToRadians);
        return stance;
    }

    AnglerStance Fight(float now)
    {
        var strain = MathF.Sin(now * 11) * .35f * Tension;
        // Slow pumping: lift, then lower while winding.
        var pump = MathF.Sin(now * 2.1f);
        return new AnglerStance
        {
            HipYaw = PullSide * 10,
            HipY = -.03f - .04f * Tension,
            HipZ = -.05f - .05f * Tension,
            Yaw = PullSide * 22 + strain,
            Lean = -9 - 9 * Tension + pump * 3,
            Roll = PullSide * 5,
            Hand = new Vector3(.17f + PullSide * .05f, 1.13f + pump * .04f, .36f),
            RodUp = 60 + pump * 9 + strain * 2,
            RodSide = PullSide * .35f + .05f,
            HeadYaw = PullSide * 12,
            HeadPitch = 4,
        };
    }

    /// <summary>The left hand turns the reel.</summary>
    void HoldHandle(ref AnglerStance stance)
    {
        var (sin, cos) = MathF.SinCos(reelAngle);
        var way = stance.RodWay;
        var up = Vector3.Normalize(Vector3.UnitY - way * way.Y);
        stance.Left = stance.Hand + new Vector3(-.085f, 0, 0) - up * .10f + (up * sin + way * cos) * .055f;
        stance.LeftFree = 1;
    }

    /// <summary>Where a shoulder is while a catch is landed or shown, in the body's own space: 1 is the right one, -1 the left one.</summary>
    public Vector3 Shoulder(int side) => AnglerRig.Shoulder(Show(Clock.Time), side);

    /// <summary>The point above the hat while a catch is landed, in the body's own space.</summary>
    public Vector3 Crown => AnglerRig.Crown(Show(Clock.Time));

    AnglerStance Show(float now) =>
        Holds switch
        {
            CatchHold.InHand => Cheer(now),
            CatchHold.OnArms => Cradle(now),
            _ => Lead(now),
        };

    /// <summary>The head's pitch in degrees, as the angler looks from the camera to the fish and back.</summary>
    static float Glance(float now) => 22 + 16 * Maths.SmoothRamp(.2f, .7f, MathF.Sin(now * .9f));

    Vector3 Waving(float now) => new(.03f * Wave * MathF.Sin(now * 9), 0, 0);

    /// <summary>The stance with a small catch: held out to the camera, while the other hand lifts the hat to it.</summary>
    AnglerStance Cheer(float now) =>
        new()
        {
            HipY = -.015f + .008f * MathF.Sin(now * 5),
            AtHat = 1,
            HatLift = .025f + .025f * MathF.Sin(now * 2.5f),
            Lean = -3,
            Yaw = 8,
            Roll = 3,
            Hand = RightHold + Waving(now),
            LeftFree = 1,
            PalmsUp = true,
            Wave = Wave,
            HeadYaw = Glance(now),
            HeadPitch = -4,
        };

    /// <summary>The stance with a large catch: leaning back against its weight, and trembling under it.</summary>
    AnglerStance Cradle(float now) =>
        new()
        {
            HipY = -.02f - .05f * Burden,
            HipZ = .03f + .05f * Burden,
            Lean = -4 - 9 * Burden + .5f * Burden * MathF.Sin(now * 17),
            Yaw = 10,
            Hand = RightHold + Waving(now),
            Left = LeftHold - Waving(now),
            LeftFree = 1,
            PalmsUp = true,
            Wave = Wave,
            HeadYaw = Glance(now) - 4,
            HeadPitch = -6,
        };

    /// <summary>The stance with a giant: crouched at the boat's side, with the fish by its jaw.</summary>
    AnglerStance Lead(float now) =>
        new()
        {
            HipY = IsLanding ? -MathF.Max(0, Stoop - Rail) : -.40f,
            HipZ = -.06f,
            Lean = (IsLanding ? 34 : 38) + MathF.Sin(now * 2.3f),
            Yaw = 4,
            Hand = RightHold,
            Left = IsLanding ? LeftHold : new Vector3(-.46f, 1.10f + .05f * MathF.Sin(now * 5), .30f),
            LeftFree = 1,
            RodUp = 88,
            HeadYaw = IsLanding ? 8 : Glance(now),
            HeadPitch = IsLanding ? 22 : -8,
        };

    /// <summary>Each corner follows its two bones.</summary>
    void DressBones()
    {
        var bones = rig.Bones;
        var (rightIsOpen, leftIsOpen) = (Holds is CatchHold.InHand or CatchHold.OnArms, Holds == CatchHold.OnArms);
        for (var i = 0; i < skin.Length; i++)
        {
            var weight = mesh.Weights[i];
            var isOpen = (Bone)weight.First == Bone.RightHand ? rightIsOpen : (Bone)weight.First == Bone.LeftHand && leftIsOpen;
            ref readonly var from = ref (isOpen ? mesh.OpenHanded : mesh.Mesh.Vertices)[i];
            ref readonly var first = ref bones[weight.First];
            var (place, normal) = (Vector3.Transform(from.Position, first), Vector3.TransformNormal(from.Normal, first));
            if (weight.Share > 0)
            {
                ref readonly var second = ref bones[weight.Second];
                place = Vector3.Lerp(place, Vector3.Transform(from.Position, second), weight.Share);
                normal = Vector3.Lerp(normal, Vector3.TransformNormal(from.Normal, second), weight.Share);
            }
            (skin[i].Position, skin[i].Normal) = (place, normal);
        }
        character.Mesh.Rewrite(skin);
    }

    /// <summary>The tip is a damped spring, driven by its own acceleration and by what pulls at it.</summary>
    void LoadRod(float time, in AnglerStance stance)
    {
        if (!hand.Active)
            (tipsSeen, bend, bendSpeed) = (0, default, default);
        if (!hand.Active || Rod.OrNull() is not { } rod)
            return;
        rod.Reel?.Speed = Reeling;
        var way = stance.RodWay;
        var target = rig.Grip + way * rod.Model.Body.Family.Length;
        if (tipsSeen++ < 2 || time <= 0)
        {
            (tipBefore, tip) = (target, target);
            return;
        }
        var speed = (target - tip) / time;
        var acceleration = (speed - (tip - tipBefore) / time) / time;
        (tipBefore, tip) = (tip, target);
        var load = -acceleration * .0058f - new Vector3(0, hasReleased && isCasting ? 0 : LureWeight, 0);
        load += new Vector3(PullSide * .5f, -.75f, .45f) * (fighting * (.35f + .75f * Tension));
        load -= way * Vector3.Dot(load, way);
        if (load.Length() > 1)
            load = Vector3.Normalize(load);
        const float stiffness = MathF.Tau * 3.3f;
        for (var left = MathF.Min(time, .05f); left > 0; left -= PhysicsStep)
        {
            bendSpeed += (stiffness * stiffness * (load - bend) - 2 * .32f * stiffness * bendSpeed) * PhysicsStep;
            bend += bendSpeed * PhysicsStep;
        }
        rod.Load = Vector3.Transform(bend, Quaternion.Inverse(rig.GripRotation));
    }
}
