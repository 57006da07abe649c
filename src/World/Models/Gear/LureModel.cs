using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>A lure ready to be shown, as a tree of objects: the painted body, its fittings, and blades that turn.</summary>
public sealed class LureModel : IDisposable
{
    readonly FishModel? body;
    readonly GpuMesh? fittings;
    readonly List<(string Name, GpuMesh Mesh, Vector3 Pivot, bool IsPropeller)> turning = [];

    public LureBody Record { get; }

    /// <summary>Models a lure. Any thread may do it.</summary>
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
        foreach (var (name, mesh, pivot, isPropeller) in parts.Turning)
        {
            mesh.Transform(0, size);
            turning.Add((name, mesh.ToGpu(), pivot * lure.Length, isPropeller));
        }
    }

    /// <summary>Everything visible, where the line is tied, and what turns as the lure moves.</summary>
    public (SceneObject Model, SceneObject Eyelet, List<prop> Propellers) Place()
    {
        var lure = new SceneObject("Model");
        if (body != null)
            lure.Add(
                new SceneObject(
                    "Body",
                    new FishRenderer(body)
                    {
                        Pose = new FishPose { Beat = 0 },
                        Limelight = .8f,
                    }
                )
            );
        if (fittings != null)
            lure.Add(new SceneObject("Fittings", new GearRenderer(fittings)));
        var propellers = new List<prop>();
        foreach (var (name, mesh, pivot, isPropeller) in turning)
        {
            var part = lure.Add(new SceneObject(name) { Transform = { LocalPosition = pivot } });
            if (isPropeller)
            {
                // A propeller turns about its own up axis, which must lie along the lure.
                part.Transform.LocalRotation = Maths.Euler(90, 0, 0);
                part.Add(new SceneObject("Blades", new GearRenderer(mesh)) { Transform = { LocalRotation = Maths.Euler(-90, 0, 0) } });
                propellers.Add(new prop { propeller = part, SpeedMultiplier = 30 });
            }
            else
            {
                part.Add(new GearRenderer(mesh));
                part.Add(new Spinning());
            }
        }
        var eyelet = lure.Add(new SceneObject("Eyelet") { Transform = { LocalPosition = new(0, 0, Record.Length / 2) } });
        return (lure, eyelet, propellers);
    }

    public void Dispose()
    {
        body?.Dispose();
        fittings?.Dispose();
        foreach (var part in turning)
            part.Mesh.Dispose();
    }
}

/// <summary>Turns around the object's forward axis, as spinner blades do.</summary>
public sealed class Spinning : Component
{
    public float TurnsPerSecond { get; set; } = 4;

    protected override void OnUpdate() =>
        Transform.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, Clock.Time * TurnsPerSecond % 1 * MathF.Tau);
}
