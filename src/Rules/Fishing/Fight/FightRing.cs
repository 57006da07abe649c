using System.Numerics;
using Vantor.Engine;

namespace Halvik;

/// <summary>
/// The ring that the player pulls to fight: it follows the finger down and to the sides. When the fish darts, it must get
/// to the fish's side in time. Lengths are those of strokes on the screen, counted from where the ring rests.
/// </summary>
public sealed class FightRing
{
    /// <summary>How far the ring can be pulled.</summary>
    public const float Reach = 3.25f;

    const float FollowTime = .05f;
    const float ReturnTime = .2f;

    /// <summary>The seconds in which the target glides to its place, before it counts.</summary>
    const float TargetTime = .25f;
    static readonly Vector2 TargetHalfSize = new(.95f, 2);
    public const float TargetDistance = 2.35f;

    float velocityX,
        velocityY;
    float dartTime,
        dartHeight;

    /// <summary>Whether the ring still lies where it was when the dart began, and that is the wrong side.</summary>
    bool wasCaughtAstray;

    public Vector2 Position { get; private set; }

    /// <summary>-1 while the fish darts to the left, 1 to the right, 0 while it doesn't.</summary>
    public int DartSide { get; private set; }

    /// <summary>How far the target has come on the way to its place, 0 to 1.</summary>
    public float TargetShare => Maths.Clamp01(dartTime / TargetTime);
    public Vector2 Target => Vector2.Lerp(new(0, dartHeight), new(DartSide * TargetDistance, dartHeight), TargetShare);

    /// <summary>
    /// Moves the ring. `drag` is how far the finger went to the left and down. The time is the player's, as slow motion does
    /// not slow their hands.
    /// </summary>
    public void Step(bool held, Vector2 drag, float unscaledTime)
    {
        var to = held ? new Vector2(-Math.Clamp(drag.X, -Reach, Reach), -Math.Clamp(drag.Y, 0, Reach)) : Vector2.Zero;
        var time = to == Vector2.Zero ? ReturnTime : FollowTime;
        Position = new(
            Maths.SmoothDamp(Position.X, to.X, ref velocityX, time, unscaledTime),
            Maths.SmoothDamp(Position.Y, to.Y, ref velocityY, time, unscaledTime)
        );
        if (DartSide != 0)
            dartTime += unscaledTime;
        wasCaughtAstray &= Contains(-DartSide);
    }

    public void StartDart(bool left)
    {
        (DartSide, dartTime, dartHeight) = (left ? -1 : 1, 0, Position.Y);
        wasCaughtAstray = Contains(-DartSide);
    }

    /// <summary>
    /// Moves the target to a height that can be reached, after the player has let go and taken hold again at another one.
    /// </summary>
    public void KeepTargetInReach() => dartHeight = Math.Clamp(dartHeight, Position.Y - 1, Position.Y + 1);

    public void EndDart() => DartSide = 0;

    public bool IsTargetInPlace => dartTime >= TargetTime;

    /// <summary>
    /// Whether the player has answered the dart; null while that is open. Who enters the wrong side loses at once, but not who was there
    /// before anybody could know.
    /// </summary>
    public bool? Outcome =>
        DartSide == 0 ? null
        : IsTargetInPlace && Contains(DartSide) ? true
        : !wasCaughtAstray && Contains(-DartSide) ? false
        : null;

    bool Contains(int side)
    {
        var away = Vector2.Abs(Position - new Vector2(side * TargetDistance, dartHeight));
        return away.X <= TargetHalfSize.X && away.Y <= TargetHalfSize.Y;
    }
}
