using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

/// Rings on the water where the player aims; they breathe, and face up.
public sealed class TargetingReticle : Component
{
    LakeController lake = null!;

    public static TargetingReticle Build(LakeController lake)
    {
        var reticle = new TargetingReticle { lake = lake };
        var mesh = new MeshBuilder { Uv = default };
        Ring(mesh, 1.15f, 1.35f, new(1, .96f, .86f));
        Ring(mesh, .55f, .72f, new(.98f, .52f, .16f));
        Ring(mesh, 0, .2f, new(1, .96f, .86f));
        lake.AboveWaterContainer.Add(new SceneObject("TargetingReticle", reticle)
        {
            Components = { new MeshRenderer(mesh.ToGpu(), Material.Plain(lit: false, state: RenderState.Glass)) { Queue = DrawQueue.Transparent, Passes = DrawPass.Picture } },
        });
        return reticle;
    }

    static void Ring(MeshBuilder mesh, float inner, float outer, Vector3 colour)
    {
        const int parts = 48;
        for (var i = 0; i < parts; i++)
        {
            var (a, b) = (Way(i), Way(i + 1));
            mesh.Quad(a * outer, b * outer, b * inner, a * inner, colour);
        }

        static Vector3 Way(int i) => new(MathF.Sin(i * MathF.Tau / parts), 0, MathF.Cos(i * MathF.Tau / parts));
    }

    protected override void OnLateUpdate()
    {
        Transform.Position = lake.LakeCastArea.CastTarget with { Y = .12f };
        // As large on the screen whether near or far.
        var size = Vector3.Distance(lake.Camera3D.Transform.Position, Transform.Position) * .055f * (1 + .06f * MathF.Sin(Clock.Time * 4));
        Transform.LocalScale = new(size, 1, size);
    }
}
