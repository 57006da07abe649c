/*
 * Finds the FishSwimBehavior on its own object; Swimming is null until OnCreate, so ReferenceFish
 * must not be read earlier.
 */
using Vantor.Engine;

/// A hooked fish.
public sealed class FishFightBehavior : Component
{
    public FishSwimBehavior Swimming { get; private set; } = null!;
    public Fish? ReferenceFish => Swimming.ReferenceFish;
    public bool IsJumping { get; private set; }

    protected override void OnCreate() => Swimming = Object.Require<FishSwimBehavior>();
}
