using Vantor.Engine;

namespace Halvik;

/// <summary>One step of a jig pattern, as the player swipes it.</summary>
public sealed class JigArrow() : JigTile(LureSwipeDirection.Up, JigTileState.Unknown, 92)
{
    const float FlashTime = .6f;

    float since;

    /// <summary>The right direction of this step, once the player has found it.</summary>
    public LureSwipeDirection? Known
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            Clear();
        }
    }

    bool IsWaiting => State is JigTileState.ToDo or JigTileState.Unknown;

    public void Swiped(LureSwipeDirection direction) => (Direction, State, since) = (direction, JigTileState.Now, 0);

    public void Succeed() => (State, since) = (JigTileState.Done, 0);

    /// <summary>Shows the failure, each arrow a little after the one before it.</summary>
    public void Fail(float delay)
    {
        if (!IsWaiting || Known != null)
            Invoke(() => (State, since) = (JigTileState.Wrong, 0), delay);
    }

    public void Clear() => (Direction, State) = (Known ?? LureSwipeDirection.Up, Known == null ? JigTileState.Unknown : JigTileState.ToDo);

    protected override void OnUpdate()
    {
        since += Clock.UnscaledDeltaTime;
        Scale = IsWaiting ? 1 : 1 + .18f * MathF.Max(0, 1 - since * 5);
        Box.Position = new(State == JigTileState.Wrong ? 9 * MathF.Sin(since * 42) * MathF.Max(0, 1 - since / FlashTime) : 0, 0);
        if (State is JigTileState.Done or JigTileState.Wrong && since > FlashTime)
            Clear();
    }
}
