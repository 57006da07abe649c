using System.Numerics;
using Vantor.Engine;

namespace Halvik;

/// <summary>
/// The likeness of a lure that hangs in a fish's mouth, no larger than the mouth can hold. The line ends at its nose.
/// After the animator, which bends the fish, and before the line.
/// </summary>
[LateOrder(LateStep.HeldThings)]
public sealed class HeldLure : Component
{
    /// <summary>The least and the greatest length of the lure, as shares of the fish's length.</summary>
    const float Smallest = .10f,
        Largest = .155f,
        GrowsWithFish = .6f;

    /// <summary>Shares of the lure's length that stick out of the mouth, and by which it hangs to the side of the eye.</summary>
    const float Out = .22f,
        Aside = .12f;

    FishRenderer fish = null!;
    SceneObject? eyelet;
    float length;

    public SceneObject LineEnd => eyelet ?? Object;

    /// <summary>Puts the lure into a fish's mouth, in place of any other.</summary>
    public static HeldLure Give(FishRenderer fish, LureBehavior lure)
    {
        TakeFrom(fish);
        var held = new HeldLure { fish = fish };
        fish.Object.Add(new SceneObject("HeldLure", held));
        foreach (var part in lure.Object.Children)
            if (part.Name == "Model")
            {
                var copy = part.Clone(held.Object);
                (copy.Active, copy.Transform.LocalPosition, copy.Transform.LocalRotation) = (true, Vector3.Zero, Quaternion.Identity);
                held.eyelet = copy.Find("Eyelet");
            }
        held.length = MathF.Max(.02f, 2 * (held.eyelet?.Transform.LocalPosition.Z ?? .05f));
        held.Follow();
        return held;
    }

    public static void TakeFrom(FishRenderer fish) => fish.Object.GetBelow<HeldLure>()?.Object.Destroy();

    protected override void OnLateUpdate() => Follow();

    void Follow()
    {
        // The larger the fish, the smaller the lure looks in its mouth.
        var size = MathF.Pow(fish.Length, GrowsWithFish) * Math.Clamp(fish.Model.JawLength, Smallest, Largest);
        Transform.LocalScale = new Vector3(size / length / MathF.Max(1e-4f, Object.Parent!.Transform.WorldScale.Z));
        var ahead = fish.HeadDirection;
        Transform.Rotation = Maths.LookRotation(ahead);
        var toEye = Camera.Main is { } camera ? Vector3.Normalize(camera.Transform.Position - fish.Mouth) : Vector3.Zero;
        Transform.Position = fish.Mouth + (ahead * Out + toEye * Aside) * size;
    }
}
