using System.Numerics;
using Vantor.Engine;

namespace Halvik;

/// <summary>
/// Makes a fish swim: the tail beats as fast as the object moves, the body bends into turns, a fighting fish thrashes.
/// Runs before the fishing line, which may end in the fish's mouth.
/// </summary>
[LateOrder(LateStep.Bodies)]
public sealed class FishAnimator : Component
{
    FishRenderer body = null!;
    Vector3 lastPlace;
    Quaternion lastTurn;
    float phase,
        pace,
        turning,
        rising,
        thrash;

    /// <summary>An object that the animator keeps in the middle of the mouth.</summary>
    public SceneObject? Mouth { get; init; }

    /// <summary>How sharply the fish is turning, 0 to 1. The side comes from its motion.</summary>
    public float TurnAmount { get; set; }

    /// <summary>How wildly it fights, 0 to 1, while it is `Fighting`.</summary>
    public float FightAmount { get; set; }
    public bool Fighting { get; set; }

    /// <summary>How far a fighting fish throws its body from side to side, as a share of what a free one does.</summary>
    public float Room { get; set; } = 1;

    /// <summary>1 is normal; a strong fish beats its tail up to three times as fast.</summary>
    public float Speed { get; set; } = 1;

    /// <summary>A steady bend on top of all that, in radians along the body: to the right, and upwards.</summary>
    public Vector2 Bend { get; set; }

    /// <summary>
    /// Whether `Mouth` follows the fish as it is drawn, which a hooked one hangs by, or as it really swims, which is how a free
    /// one finds the lure.
    /// </summary>
    public bool MouthIsDrawn { get; set; }

    protected override void OnCreate()
    {
        body =
            Object.Get<FishRenderer>()
            ?? Object.GetBelow<FishRenderer>()
            ?? throw new InvalidOperationException("There is no fish to move.");
        // The phase depends on the place, so that neighbours do not beat their tails in step.
        phase = MathF.Abs(Transform.Position.X * 7 + Transform.Position.Z * 3) % (MathF.Tau * 2);
    }

    protected override void OnEnable() => (lastPlace, lastTurn) = (Transform.Position, Transform.Rotation);

    protected override void OnLateUpdate()
    {
        var time = Clock.DeltaTime;
        if (time <= 0)
            return;
        Follow(time);
        var style = body.Model.Body.Swim;
        thrash = Maths.MoveTowards(thrash, Fighting ? .35f + .65f * FightAmount : 0, time * 3);
        var eager = Math.Clamp(pace * .5f, 0, 1);
        phase = (phase + MathF.Tau * style.Pace * Speed * (.55f + 1.5f * eager + 1.1f * thrash) * time) % (MathF.Tau * 64);

        // A thrashing fish throws its whole body from side to side.
        var throwing = thrash * 1.15f * Room * MathF.Sin(phase * .62f) * (1 - .5f * style.Stiff);
        body.Pose = body.Pose with
        {
            Phase = phase,
            Beat = style.Strength * (.45f + .75f * eager + .35f * thrash * Room + .15f * TurnAmount),
            Aside = Math.Clamp(turning + throwing + Bend.X, -1.9f, 1.9f),
            Up = rising + thrash * .18f * MathF.Sin(phase * .37f) + Bend.Y,
        };
        if (Mouth != null)
            Mouth.Transform.Position = MouthIsDrawn ? body.Mouth : body.TrueMouth;
    }

    /// <summary>Reads pace and turns from how the object moved.</summary>
    void Follow(float time)
    {
        var (place, turn) = (Transform.Position, Transform.Rotation);
        var length = MathF.Max(.05f, body.Model.Body.Length * Transform.WorldScale.Z);
        var moved = Vector3.Distance(place, lastPlace) / length / time;
        var ahead = Vector3.Transform(Vector3.Transform(Vector3.UnitZ, turn), Quaternion.Inverse(lastTurn));
        // Radians per body length swum, roughly: what a steady turn bends the fish by.
        var yaw = MathF.Atan2(ahead.X, ahead.Z) / time;
        var pitch = MathF.Asin(Math.Clamp(ahead.Y, -1, 1)) / time;
        var soft = 1 - MathF.Exp(-time * 7);
        pace += (Math.Min(moved, 4) - pace) * soft;
        turning += (Math.Clamp(yaw * (.30f + .25f * TurnAmount), -1.1f, 1.1f) - turning) * soft;
        rising += (Math.Clamp(pitch * .25f, -.6f, .6f) - rising) * soft;
        (lastPlace, lastTurn) = (place, turn);
    }
}
