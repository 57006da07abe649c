using System.Numerics;
using Vantor.Engine;

namespace Halvik;

/// <summary>
/// The body of a hooked fish: it goes where the rules of its `FishFight` lead it, and shows how it feels. The component is
/// disabled until the fish is hooked.
/// </summary>
[LateOrder(LateStep.Bodies)]
public sealed class FishFightBehavior : Component
{
    /// <summary>Metres between the lure and the middle of a fish that has just taken it.</summary>
    const float LureAhead = .0707107f;

    FishSwimBehavior? swimming;
    FishAnimator? animator;
    FishThrashBehavior? thrashing;
    float noseAhead;

    public FishSwimBehavior Swimming => swimming ??= Object.Require<FishSwimBehavior>();
    public FishEntry FishEntry => Swimming.FishEntry;
    public Fish? ReferenceFish => Swimming.ReferenceFish;

    /// <summary>The rules of the fight, which only a hooked fish has.</summary>
    public FishFight Fight { get; private set; } = null!;
    public LakeCastArea Water { get; private set; } = null!;

    /// <summary>The object to which lure and line are attached.</summary>
    public SceneObject Mouth => Swimming.LureAttach ?? Object;

    /// <summary>
    /// The point at which the line pulls. It is not the drawn mouth, as a fight must not depend on how the fish bends in the
    /// picture.
    /// </summary>
    public Vector3 Nose => Transform.TransformPoint(new(0, 0, noseAhead));

    /// <summary>Whether the fish is kept where it is, and does nothing.</summary>
    public bool PositionLocked { get; set; }

    /// <summary>Begins the fight of a fish that has taken the lure. The same seed gives the same fight.</summary>
    public FishFight StartFight(LureBehavior lure, LakeCastArea water, int seed, bool mayJump = true)
    {
        Water = water;
        Swimming.Enabled = false;
        Swimming.MouthBitePercent = 1;
        noseAhead = (FishBodies.FindTemplate(ReferenceFish!.ResourceName)?.Length ?? 0) / 2;
        Transform.LookAt(lure.Transform.Position);
        Transform.Position = lure.Transform.Position - Transform.Forward * LureAhead;
        Fight = new(FishEntry, water, lure.AttachedLine!.Boat.Transform.Position, Transform.Position, seed, mayJump);
        Fight.DartAnswered += ShowDart;
        Enabled = true;
        return Fight;
    }

    protected override void OnEnable()
    {
        animator = Get<FishAnimator>();
        thrashing = Get<FishThrashBehavior>();
        thrashing?.Enabled = true;
    }

    protected override void OnDisable()
    {
        animator?.Speed = 1;
        thrashing?.Enabled = false;
    }

    /// <summary>Moves the fish after all other updates, so that their order does not change the fight.</summary>
    protected override void OnLateUpdate()
    {
        var dt = Clock.DeltaTime;
        if (PositionLocked || dt <= 0)
            return;
        (Fight.Position, Fight.Rotation) = (Transform.Position, Transform.Rotation);
        Fight.Step(dt);
        (Transform.Position, Transform.Rotation) = (Fight.Position, Fight.Rotation);
        animator?.Speed = Fight.Fighting ? MathF.Min(3, Fight.FightMultiplier * 1.5f) : Maths.MoveTowards(animator.Speed, 1, 10 * dt);
    }

    void ShowDart(bool playerWon)
    {
        if (playerWon)
            Swimming.Decorations?.DoSadFaces(Object);
        else
            Swimming.Decorations?.DoDartEffect(Swimming);
    }

    public void LineSnapped()
    {
        if (Fight.IsFree)
            return;
        Fight.LineSnapped();
        Swimming.Decorations?.DoSnappedLineTrail(Mouth);
    }

    public void ShowDistanceFlightEffects(float fleePercent) => Swimming.Decorations?.DoAngrySonar(Swimming, fleePercent);
}
