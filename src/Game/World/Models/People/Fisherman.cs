using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;
using Vantor.Util;

/// The angler in the boat, as the fishing commands it.
public sealed class Fisherman : Component
{
    /// Degrees: with a catch the angler turns to whoever looks on from astern.
    const float FacesOnlooker = 160;

    /// Metres of line between the hand and a catch.
    const float Leader = .13f;

    /// Pounds: what is lifted with ease, and what takes all the strength.
    const float Light = 12,
        Heavy = 45;

    Pose? place;
    Action? apexCallback;
    Texture? worn;

    public required AnglerAnimator Animator { get; init; }

    /// Where a rod goes: an empty object first, then the rod itself, which the next one replaces.
    public required SceneObject RodPlaceholder { get; set; }

    public required AnglerModel Model { get; set; }
    public AnglerBody Body => Model.Body;
    public required MeshRenderer Character { get; init; }

    /// What the aiming camera circles.
    public required SceneObject CameraPivot { get; init; }

    /// Where a catch is held up.
    public required SceneObject DisplayFishPosition { get; init; }

    /// The right one, in the world.
    public Vector3 Hand => Character.Transform.TransformPoint(Animator.Grip);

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

    /// Somebody else stands there from now on, with the same rod in the same hand.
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
        DisplayFishPosition.Transform.LocalPosition = AnglerModel.CatchAt * scale;
    }

    /// Puts on what `Wardrobe.Paint` made, and keeps it.
    public void Wear(Texture clothes)
    {
        worn?.Dispose();
        Character.Material = Material.Plain(worn = clothes);
    }

    protected override void OnDestroy() => worn?.Dispose();

    /// Steps to the boat's side and holds the line out over it, while the boat lies still.
    public void ShowCatch(float pounds)
    {
        place ??= new Pose(Transform.LocalPosition, Transform.LocalRotation, Transform.LocalScale);
        (Animator.ShowsCatch, Animator.Burden) = (true, Maths.InverseLerp(Light, Heavy, pounds));
        Transform.LocalPosition = place.Value.Position - Vector3.UnitX * (Boat?.Gangway ?? 0);
        Transform.LocalRotation = Maths.Yaw(FacesOnlooker);
        Boat?.LiesStill = true;
    }

    public void StopShowingCatch()
    {
        Animator.ShowsCatch = false;
        Boat?.LiesStill = false;
        if (place is { } usual)
            (Transform.LocalPosition, Transform.LocalRotation, place) = (usual.Position, usual.Rotation, null);
    }

    protected override void OnUpdate()
    {
        if (Animator.ShowsCatch)
            DisplayFishPosition.Transform.Position = Hand - Vector3.UnitY * Leader;
    }

    public void SwingBackToCast() => Animator.Swing = true;

    public void ChangeMind() => Animator.Swing = false;

    /// `direction` is 0 for the left end of the water, 1 for the right one; the call comes when the line leaves the rod.
    public void Cast(float direction, Action? onApexOfCast)
    {
        apexCallback = onApexOfCast;
        Animator.Cast(direction, LineHasBeenCast);
    }

    /// Once for each cast.
    public void LineHasBeenCast()
    {
        var call = apexCallback;
        apexCallback = null;
        call?.Invoke();
    }
}
