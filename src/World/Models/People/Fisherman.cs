using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;
using Vantor.Util;

namespace Halvik;

/// <summary>The angler in the boat, with the moves that casting, fighting and landing ask for.</summary>
public sealed class Fisherman : Component
{
    /// <summary>
    /// The heading in degrees at which the angler shows a catch to the camera astern; then those of the boat while a fish is netted, and
    /// while a giant lies beside it, which is shown with its head the nearer to the camera the more metres it has.
    /// </summary>
    const float FacesOnlooker = 160,
        Broadside = -75,
        HeadFirst = -87,
        HeadFirstForLength = -9;

    /// <summary>Where the middle of a catch is in the angler's own space, for a height of 1.75 metres.</summary>
    static readonly Vector3 OnHand = new(.45f, 1.46f, .42f),
        OnArms = new(.04f, 1.14f, .28f);

    /// <summary>Metres above the deck: the highest that a catch may reach, so that the face stays free.</summary>
    const float HighestOnHand = 1.48f,
        HighestOnArms = 1.40f;

    /// <summary>The share of a giant's body that is under water while it is landed.</summary>
    const float Afloat = .20f;

    /// <summary>Where a giant's mouth is while it is landed: to the side of the angler, so that he is seen when it rears up.</summary>
    static readonly Vector3 BesideAngler = new(-.18f, 0, 1.13f);

    /// <summary>How much of a giant's snout is beside the angler too.</summary>
    const float SnoutBeside = .6f;

    /// <summary>Where the angler holds up a giant's mouth, over the boat's side; its tail stays in the water.</summary>
    static readonly Vector3 OverSide = new(.22f, .42f, .80f);

    /// <summary>How many times brighter than usual the boat is during a landing.</summary>
    const float HullInLight = 1.6f;

    /// <summary>The thickness of a hand, and how far an arm reaches along a fish, in metres.</summary>
    const float Palm = .035f,
        Reach = .44f;

    /// <summary>Where the underside of a catch and the side towards the onlooker lie in the open hand, seen from the wrist.</summary>
    static readonly Vector3 InFingers = new(0, .013f, .132f);

    /// <summary>How far an arm stretches under a catch, and how far from its middle the hands are at least, in metres.</summary>
    const float Arm = .545f,
        Narrow = .20f;

    /// <summary>How far the chest reaches forwards, in metres.</summary>
    const float Chest = .17f;

    /// <summary>How high above the boat's side the hand holds a landing net, in metres, so that the pole passes over it.</summary>
    const float PoleOverRail = .31f;

    /// <summary>Metres from the angler to the boat's side, and how far above that a fish that is thrown back passes it.</summary>
    const float ToSide = .65f,
        OverRail = .15f;

    /// <summary>How fast a fish is thrown upwards, in metres a second.</summary>
    const float ThrownUp = 1.9f;

    /// <summary>Where the right hand waves after a catch; the left one mirrors it.</summary>
    static readonly Vector3 Goodbye = new(.42f, 1.42f, .26f);

    /// <summary>How deep the tail of a giant hangs under water, in metres. That of a flatfish lies at the surface, or nobody would see it.</summary>
    const float TailUnder = .16f;

    /// <summary>Degrees by which a giant pulls the boat over.</summary>
    const float GiantsPull = 5;

    /// <summary>Degrees by which a giant that is shown points away from the boat with its tail.</summary>
    const float TailOff = 5;

    Pose? place;
    float length;
    bool hasLetGo;
    Action? apexCallback;

    public required AnglerAnimator Animator { get; init; }

    /// <summary>Where a rod goes: an empty object first, then the rod itself, which the next one replaces.</summary>
    public required SceneObject RodPlaceholder { get; set; }

    public required AnglerModel Model { get; set; }
    public AnglerBody Body => Model.Body;
    public required MeshRenderer Character { get; init; }

    /// <summary>The point that the aiming camera circles.</summary>
    public required SceneObject CameraPivot { get; init; }

    /// <summary>The point above the hat while a catch is landed or shown, in the world.</summary>
    public Vector3 Crown =>
        Character.Transform.TransformPoint(
            Animator.IsLanding ? Animator.Crown
            : Animator.Holds == CatchHold.Alongside ? new Vector3(0, 1.44f, .2f)
            : new Vector3(0, 1.88f, 0)
        );

    /// <summary>The elbow of the arm that lifts the hat while a small catch is shown, in the world.</summary>
    public Vector3 Elbow => Character.Transform.TransformPoint(new Vector3(-.46f, 1.44f, .05f));

    /// <summary>The place of the right hand in the world.</summary>
    public Vector3 Hand => Character.Transform.TransformPoint(Animator.Grip);
    public Vector3 LeftHand => Character.Transform.TransformPoint(Animator.LeftGrip);

    /// <summary>The heading of the boat while a giant is shown beside it.</summary>
    float BesideGiant => HeadFirst + HeadFirstForLength * length;

    RidesWaves? Boat => Object.Parent?.Get<RidesWaves>();

    public RodBehavior? Rod
    {
        get;
        set
        {
            field = value;
            if (value == null)
                return;
            value.Object.Replace(RodPlaceholder, destroyOther: true);
            RodPlaceholder = value.Object;
            Animator.Rod = value;
        }
    }

    /// <summary>Replaces the person by another one, who holds the same rod in the same hand.</summary>
    public void Become(AnglerModel other)
    {
        if (other == Model)
            return;
        Model = other;
        Animator.ChangeMesh(other.Mesh);
        FitHeight();
    }

    internal void FitHeight()
    {
        var scale = Body.Height / 1.75f;
        Character.Transform.LocalScale = new(scale);
    }

    /// <summary>What was painted for this figure; null while it wears what all of its kind do.</summary>
    public Texture? Clothes { get; private set; }

    /// <summary>Puts on what `Wardrobe.Paint` made, and keeps it.</summary>
    public void Wear(Texture clothes)
    {
        Clothes?.Dispose();
        Character.Material = AnglerModel.Dress(Clothes = clothes);
        SetLimelight(Animator.Holds != null);
    }

    protected override void OnDestroy() => Clothes?.Dispose();

    /// <summary>Crouches at the boat's side for a fish, with the boat's flank to the onlooker.</summary>
    public void Land(CatchSize size)
    {
        StepAside(CatchHold.Alongside, size);
        Animator.IsLanding = true;
        Animator.Rail = Character.Transform.InverseTransformPoint(Object.Parent!.Transform.TransformPoint(new(0, Boat?.Rail ?? 0, 0))).Y;
        Turn(size.Hold == CatchHold.Alongside ? HeadFirst : Broadside);
        LightHull(HullInLight);
    }

    /// <summary>Shows a catch. A giant stays in the water beside the boat.</summary>
    public void ShowCatch(CatchSize size)
    {
        StepAside(size.Hold, size);
        Animator.IsLanding = false;
        HeelBoat(size.Hold == CatchHold.Alongside ? GiantsPull : 0);
        Turn(size.Hold == CatchHold.Alongside ? BesideGiant : 0);
    }

    void StepAside(CatchHold hold, CatchSize size)
    {
        place ??= new Pose(Transform.LocalPosition, Transform.LocalRotation, Transform.LocalScale);
        Animator.Holds = hold;
        Animator.Burden = size.Burden;
        Animator.Wave = 0;
        length = size.Length;
        hasLetGo = false;
        SetLimelight(true);
        LightHull(1);
        Transform.LocalPosition = place.Value.Position - Vector3.UnitX * (Boat?.Gangway ?? 0);
        Boat?.LiesStill = true;
    }

    /// <summary>Whoever is in the picture with a catch stands in the same light as the catch, whatever the hour.</summary>
    void SetLimelight(bool on) => Character.Material.Set("inLimelight", on ? 1f : 0);

    /// <summary>Lights the boat, whose flank is mostly against the sun when a fish is landed.</summary>
    void LightHull(float brightness)
    {
        foreach (var part in Object.Parent!.Components.OfType<OwnMeshRenderer>())
            part.Material.Set("tint", new Vector4(new Vector3(brightness), 1));
    }

    /// <summary>Turns the boat to a heading, and the angler in it to the camera.</summary>
    void Turn(float heading)
    {
        Boat?.Heading = heading;
        Transform.LocalRotation = Maths.Yaw(FacesOnlooker - heading);
    }

    /// <summary>The speed at which a catch has to be thrown so that its tail has passed the boat's side when it falls below it.</summary>
    public Vector3 OverBoard(FishRenderer fish, float gravity)
    {
        var from = fish.Center;
        var height = from.Y - Object.Parent!.Transform.TransformPoint(new(0, Boat?.Rail ?? 0, 0)).Y - OverRail;
        var time = (ThrownUp + MathF.Sqrt(MathF.Max(0, ThrownUp * ThrownUp + 2 * gravity * height))) / gravity;
        return new(-(from.X - Transform.Position.X + ToSide + fish.Length / 2) / time, ThrownUp, -.2f);
    }

    /// <summary>Waves after a catch that is gone.</summary>
    public void LetGo() => hasLetGo = true;

    protected override void OnUpdate()
    {
        if (hasLetGo)
        {
            var share = 1 - MathF.Exp(-7 * Clock.DeltaTime);
            Animator.RightHold = Maths.Lerp(Animator.RightHold, Goodbye, share);
            Animator.LeftHold = Maths.Lerp(Animator.LeftHold, Goodbye * new Vector3(-1, .85f, 1), share);
            Animator.Wave = float.Lerp(Animator.Wave, 1, share);
        }
    }

    /// <summary>Lets what hangs over the side pull the boat down, by an angle in degrees.</summary>
    public void HeelBoat(float degrees) => Boat?.Heel = degrees;

    /// <summary>Reaches over the side for the line to the fish: with the right hand, and with the left one where it holds no net.</summary>
    public void ReachFor(Vector3 mouth, Vector3? net = null)
    {
        var rail = Animator.Rail;
        Animator.LeftHold = Towards(net ?? mouth, Animator.Shoulder(-1), .54f, rail + (net == null ? Palm : PoleOverRail));
        Animator.RightHold = Towards(mouth, Animator.Shoulder(1), .46f, rail + Palm);

        // An arm that may not point further down stretches outwards instead.
        Vector3 Towards(Vector3 goal, Vector3 shoulder, float reach, float lowest)
        {
            var way = Character.Transform.InverseTransformPoint(goal) - shoulder;
            var hand = way * MathF.Min(1, reach / way.Length());
            if (shoulder.Y + hand.Y >= lowest)
                return shoulder + hand;
            var (down, outwards) = (lowest - shoulder.Y, new Vector3(way.X, 0, way.Z));
            var far = MathF.Sqrt(MathF.Max(0, reach * reach - down * down));
            return shoulder + outwards * MathF.Min(1, far / outwards.Length()) + Vector3.UnitY * down;
        }
    }

    /// <summary>Where a giant lies at the end of its landing.</summary>
    public Vector3 AlongBoat(FishRenderer fish)
    {
        // Whatever sticks out ahead of the mouth, such as a bill, mostly passes him too.
        var ahead = SnoutBeside * Vector3.Distance(fish.End(Vector3.UnitZ), fish.Mouth);
        var mouth = Transform.TransformPoint(BesideAngler) + Vector3.UnitX * ahead;
        var (down, up) = fish.Girth;
        var place = fish.Transform.Position + mouth - fish.Mouth;
        return place with { Y = LakeWaves.HeightAt(place.X, place.Z) + down - Afloat * (down + up) };
    }

    /// <summary>How a catch is turned: its flank to the onlooker, a flat one's upper side.</summary>
    public Quaternion CatchRotation(FishRenderer fish)
    {
        var (isFlat, lean) = (fish.Model.Body.Flat, fish.Model.Body.Lean * Maths.ToRadians);
        if (Animator.Holds != CatchHold.Alongside)
            return Transform.Rotation * Maths.LookRotation(new Vector3(isFlat ? -1 : 1, .10f, 0), isFlat ? Vector3.UnitZ : Vector3.UnitY);
        var back = isFlat ? -Vector3.UnitZ : new Vector3(0, MathF.Cos(lean), -MathF.Sin(lean));
        if (Animator.IsLanding)
            return Maths.LookRotation(new Vector3(-1, .16f, .03f), back);
        // The head is lifted over the boat's side, the tail stays in the water and clear of the hull.
        var nose = Vector3.Transform(Vector3.UnitZ, Maths.Yaw(BesideGiant + TailOff));
        nose.Y = MathF.Min(.45f, (Transform.TransformPoint(OverSide).Y + (isFlat ? 0 : TailUnder)) / length);
        return Maths.LookRotation(nose, lean > 0 ? back : new Vector3(0, 1, -.25f));
    }

    /// <summary>Brings a catch to where it is held, and the hands to the catch.</summary>
    public void Carry(FishRenderer fish)
    {
        var scale = Character.Transform.LocalScale.X;
        var half = fish.Extents;
        if (Animator.Holds == CatchHold.Alongside)
        {
            fish.Transform.Position += Transform.TransformPoint(OverSide) - fish.Mouth;
            Animator.RightHold = Character.Transform.InverseTransformPoint(fish.Mouth + new Vector3(0, .05f, .05f));
            return;
        }
        var isOnArms = Animator.Holds == CatchHold.OnArms;
        var at = (isOnArms ? OnArms with { Z = MathF.Max(OnArms.Z, Chest + fish.HalfWidth) } : OnHand) * scale;
        at.Y = MathF.Min(at.Y, (isOnArms ? HighestOnArms : HighestOnHand) * scale - half.Y);
        fish.Transform.Position = Transform.TransformPoint(at);
        if (!isOnArms)
        {
            Animator.RightHold = Under(.55f);
            return;
        }
        // A flatfish looks the other way, and the arms must not cross.
        var ahead = fish.Model.Body.Flat ? -1 : 1;
        var far = MathF.Min(.26f, Reach / fish.Length);
        var near = MathF.Min(far, Narrow / fish.Length);
        // A deep fish is lifted until both hands get under it.
        var lift = MathF.Max(Missing(1, near), Missing(-1, near));
        fish.Transform.Position += Vector3.UnitY * (lift * scale);
        (Animator.RightHold, Animator.LeftHold) = (Hold(1), Hold(-1));

        // Where a hand is under the catch, however the player turns it.
        Vector3 Under(float along) => Touch(along, -Vector3.UnitY) with { Z = Touch(along, Vector3.UnitZ).Z } - InFingers;

        Vector3 Touch(float along, Vector3 way) =>
            Character.Transform.InverseTransformPoint(fish.Skin(along, Vector3.Transform(way, Character.Transform.Rotation)));

        Vector3 At(int side, float share) => Under(.5f - side * ahead * share);

        // How much too low a place under the belly is for an arm.
        float Missing(int side, float share)
        {
            var way = At(side, share) - Animator.Shoulder(side);
            return MathF.Max(0, -way.Y - MathF.Sqrt(MathF.Max(0, Arm * Arm - way.X * way.X - way.Z * way.Z)));
        }

        // As far out as the arm reaches.
        Vector3 Hold(int side)
        {
            var share = far;
            while (share > near && Vector3.Distance(At(side, share), Animator.Shoulder(side)) > Arm)
                share -= .01f;
            return At(side, share);
        }
    }

    public void StopShowingCatch()
    {
        (Animator.Holds, Animator.IsLanding) = (null, false);
        SetLimelight(false);
        LightHull(1);
        Boat?.LiesStill = false;
        HeelBoat(0);
        Boat?.Heading = 0;
        if (place is { } usual)
            (Transform.LocalPosition, Transform.LocalRotation, place) = (usual.Position, usual.Rotation, null);
    }

    public void SwingBackToCast() => Animator.Swing = true;

    public void ChangeMind() => Animator.Swing = false;

    /// <summary>
    /// Casts. `direction` is 0 for the left end of the water and 1 for the right one; `onApexOfCast` is called when the line
    /// leaves the rod.
    /// </summary>
    public void Cast(float direction, Action? onApexOfCast)
    {
        apexCallback = onApexOfCast;
        Animator.Cast(direction, LineHasBeenCast);
    }

    /// <summary>Tells that the line leaves the rod, once for each cast.</summary>
    public void LineHasBeenCast()
    {
        var call = apexCallback;
        apexCallback = null;
        call?.Invoke();
    }
}
