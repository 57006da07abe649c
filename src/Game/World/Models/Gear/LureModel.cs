using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

/// A lure ready to be shown, as a tree of objects: the painted body, its fittings, and blades that turn.
public sealed class LureModel : IDisposable
{
    readonly FishModel? body;
    readonly GpuMesh? fittings;
    readonly List<(string Name, GpuMesh Mesh, Vector3 Pivot)> turning = [];

    public LureBody Record { get; }

    /// Made on any thread.
    public LureModel(LureBody lure)
    {
        Record = lure;
        if (lure.Body is { } painted)
            body = new FishModel(painted with { Length = lure.Length }, 512);
        var parts = new LureFittings(lure);
        var size = Matrix4x4.CreateScale(lure.Length);
        if (parts.Still.TriangleCount > 0)
        {
            parts.Still.Transform(0, size);
            fittings = parts.Still.ToGpu();
        }
        foreach (var (name, mesh, pivot) in parts.Turning)
        {
            mesh.Transform(0, size);
            turning.Add((name, mesh.ToGpu(), pivot * lure.Length));
        }
    }

    /// The object for a line's end; everything visible is below its child "Model", which wobbles as the lure moves.
    public SceneObject Place()
    {
        var lure = new SceneObject("Model");
        if (body != null)
            lure.Add(new SceneObject("Body", new FishRenderer(body) { Pose = new FishPose { Beat = 0 } }));
        if (fittings != null)
            lure.Add(new SceneObject("Fittings", new GearRenderer(fittings)));
        foreach (var (name, mesh, pivot) in turning)
            lure.Add(new SceneObject(name, new GearRenderer(mesh), new Spinning()) { Transform = { LocalPosition = pivot } });
        var decorations = FishingEffects.ForLure();
        return new SceneObject(
            Record.Template,
            decorations,
            new LureBehavior { Decorations = decorations, JigScaleMultiplier = 1 },
            new LureAnimation { Target = lure, Animations = LureAnimation.For(Record) }
        )
        {
            lure,
        };
    }

    public void Dispose()
    {
        body?.Dispose();
        fittings?.Dispose();
        foreach (var part in turning)
            part.Mesh.Dispose();
    }
}

/// Turns around the object's forward axis, as spinner blades do.
public sealed class Spinning : Component
{
    public float TurnsPerSecond { get; set; } = 4;

    protected override void OnUpdate() =>
        Transform.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, Clock.Time * TurnsPerSecond % 1 * MathF.Tau);
}
