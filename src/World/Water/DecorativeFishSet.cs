using Vantor.Engine;

namespace Halvik;

/// <summary>Fish that only please the eye: the better the cast, the more of them show up.</summary>
public sealed class DecorativeFishSet : Component
{
    public sealed record FishAccuracyMap(float Accuracy, IReadOnlyList<SceneObject> Decorations);

    public List<FishAccuracyMap> AccuracyMap { get; init; } = [];

    public void SetAccuracy(float accuracy)
    {
        foreach (var entry in AccuracyMap)
        foreach (var decoration in entry.Decorations)
            decoration.Active = accuracy >= entry.Accuracy;
    }
}
