using System.Numerics;
using Vantor.Engine;

/// Where the player aims, as light on the water.
public sealed class TargetingReticle : Component
{
    /// As large on the screen whether near or far.
    const float SizePerMetre = .055f;

    readonly LakeController lake;
    readonly WaterMark mark = new(WaterMark.Sign.Target);

    TargetingReticle(LakeController lake) => this.lake = lake;

    public static TargetingReticle Build(LakeController lake)
    {
        var reticle = new TargetingReticle(lake);
        lake.AboveWaterContainer.Add(new SceneObject("TargetingReticle", reticle, reticle.mark));
        return reticle;
    }

    protected override void OnLateUpdate()
    {
        Transform.Position = lake.LakeCastArea.CastTarget;
        mark.Radius = Vector3.Distance(lake.Camera3D.Transform.Position, Transform.Position) * SizePerMetre;
    }
}
