using System.Numerics;
using Vantor.Engine;

namespace Halvik;

/// <summary>The effects around a fish, as templates that its model brings along. A missing one shows nothing.</summary>
public sealed class FishDecorations : Component
{
    /// <summary>The colours of the sonar wave, from a warning to flight.</summary>
    static readonly (Colour Calm, Colour Fleeing) AngrySonarColours = ("#ffd54a", "#ff4a32");

    /// <summary>The effect of a fish that has noticed the lure.</summary>
    public SceneObject? FishAttractionSonar { get; init; }

    /// <summary>The effect of a fish that is about to flee.</summary>
    public SceneObject? FishAngrySonar { get; init; }

    /// <summary>The effect of a fish that rushes the lure.</summary>
    public SceneObject? DartTrail { get; init; }
    public SceneObject? SnappedLineTrail { get; init; }

    /// <summary>The effect of a fish that carries a prize.</summary>
    public SceneObject? Glow { get; init; }
    public SceneObject? SadFaces { get; init; }

    public void DoEchoTheDolphinSonar(FishSwimBehavior fish) => ShowSonar(FishAttractionSonar, fish);

    /// <summary>Shows a warning that the fish may flee; `fleePercent` is 0 to 1.</summary>
    public void DoAngrySonar(FishSwimBehavior fish, float fleePercent)
    {
        fleePercent = Maths.Clamp01(fleePercent);
        if (ShowSonar(FishAngrySonar, fish) is not { } sonar)
            return;
        sonar.Transform.LocalScale *= 1 + fleePercent;
        sonar.Get<FishAttractionSonar>()?.Colour = Colour.Lerp(AngrySonarColours.Calm, AngrySonarColours.Fleeing, fleePercent);
    }

    static SceneObject? ShowSonar(SceneObject? template, FishSwimBehavior fish)
    {
        if (template == null || GameplayConfigurationConstants.Instance.HideFishing3DUI)
            return null;
        var sonar = template.Clone();
        sonar.Transform.Position = fish.Body is { } body ? body.Bounds.Center : fish.Transform.Position;
        fish.Object.Scene!.Add(sonar);
        sonar.SetParent(fish.Object);
        return sonar;
    }

    /// <summary>Shows the trail of a rush at the fish's tail.</summary>
    public void DoDartEffect(FishSwimBehavior fish)
    {
        if (DartTrail?.Clone(fish.Object) is { } trail)
            trail.Transform.LocalPosition = new Vector3(0, 0, fish.Body == null ? 0 : -.5f * fish.Body.Model.Body.Length);
    }

    public void DoSnappedLineTrail(SceneObject mouth) => SnappedLineTrail?.Clone(mouth);

    public void DoGlow(FishSwimBehavior fish) => Glow?.Clone(fish.Object);

    public void DoSadFaces(SceneObject fish) => SadFaces?.Clone(fish);
}

/// <summary>A ring that always faces the player.</summary>
public sealed class FishAttractionSonar : Component
{
    public Colour Colour { get; set; } = Colour.White;

    protected override void OnUpdate()
    {
        if (Camera.Main is { } camera)
            Transform.LookAt(camera.Transform.Position);
    }
}
