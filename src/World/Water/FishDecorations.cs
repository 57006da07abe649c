using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

/// The effects around a fish, as templates that its model brings along. A missing one shows nothing.
public sealed class FishDecorations : Component
{
    /// From a warning to flight.
    static readonly (Colour Calm, Colour Fleeing) AngrySonarColours = ("#ffd54a", "#ff4a32");

    /// It has noticed the lure.
    public SceneObject? FishAttractionSonar { get; init; }

    /// It is about to flee.
    public SceneObject? FishAngrySonar { get; init; }

    /// It rushes the lure.
    public SceneObject? DartTrail { get; init; }
    public SceneObject? SnappedLineTrail { get; init; }

    /// It carries a prize.
    public SceneObject? Glow { get; init; }
    public SceneObject? SadFaces { get; init; }

    public void DoEchoTheDolphinSonar(FishSwimBehavior fish) => ShowSonar(FishAttractionSonar, fish);

    /// `fleePercent` is 0 to 1.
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

    /// At the tail.
    public void DoDartEffect(FishSwimBehavior fish)
    {
        if (DartTrail?.Clone(fish.Object) is { } trail)
            trail.Transform.LocalPosition = new Vector3(0, 0, fish.Body == null ? 0 : -.5f * fish.Body.Model.Body.Length);
    }

    public void DoSnappedLineTrail(SceneObject mouth) => SnappedLineTrail?.Clone(mouth);

    public void DoGlow(FishSwimBehavior fish) => Glow?.Clone(fish.Object);

    public void DoSadFaces(SceneObject fish) => SadFaces?.Clone(fish);
}

/// A ring that always faces the player.
public sealed class FishAttractionSonar : Component
{
    public Colour Colour { get; set; } = Colour.White;

    protected override void OnUpdate()
    {
        if (Camera.Main is { } camera)
            Transform.LookAt(camera.Transform.Position);
    }
}
