using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>A rod in the hand: it bends under its load, and knows where the line leaves it.</summary>
public sealed class RodBehavior : Component
{
    const int Joints = 24;
    const float StiffTo = .22f;

    readonly float length;
    readonly LineRenderer line;
    readonly Vector3[] threaded;
    Vertex[] bent = [];
    Vector3[] curve = [];
    Quaternion[] turns = [];
    GpuMesh? mesh;
    Action? reshape;
    Vector3 load,
        shown = new(float.NaN);

    public RodModel Model { get; }

    /// <summary>Where the line is tied to: the ring at the tip. Follows the bend.</summary>
    public SceneObject Nub { get; }

    /// <summary>The reel on the rod; null for none.</summary>
    public ReelTurning? Reel { get; private set; }

    RodBehavior(RodModel model)
    {
        (Model, length) = (model, model.Body.Family.Length);
        Nub = new SceneObject("Nub") { Transform = { LocalPosition = model.Guides[^1] } };
        threaded = new Vector3[model.Guides.Count + 1];
        line = new LineRenderer(threaded.Length) { StartWidth = .0012f, EndWidth = .0012f };
    }

    /// <summary>The object to put into a hand: the rod, its reel when there is one, and the tip.</summary>
    public static SceneObject Place(RodModel model, ReelModel? reel = null)
    {
        var rod = new RodBehavior(model);
        var place = new SceneObject(model.Body.Id, rod, new GearRenderer(model.Straight) { Sway = 0 }, rod.line) { rod.Nub };
        if (reel != null)
            rod.Mount(reel);
        return place;
    }

    /// <summary>Puts a reel on the rod, in place of the one that is there.</summary>
    public void Mount(ReelModel reel)
    {
        Reel?.Object.Destroy();
        var above = reel.Body.Family.Style is TackleStyle.Casting or TackleStyle.Trolling;
        var place = reel.Place();
        place.Transform.LocalPosition = new Vector3(0, above ? .016f : -.014f, 0);
        Reel = Object.Add(place).Get<ReelTurning>();
    }

    /// <summary>How far the tip is pulled aside, in metres in the rod's own space; only what lies across the rod counts.</summary>
    public Vector3 Load
    {
        get => load;
        set
        {
            value.Z = 0;
            var most = length * .62f;
            load = value.Length() > most ? Vector3.Normalize(value) * most : value;
        }
    }

    /// <summary>Puts the chosen reel and line on, as far as there are models of them.</summary>
    public void Equip(string? reel, string? spool)
    {
        if (reel != null && GearRecords.Reels.ContainsKey(reel))
            Mount(GearModels.Reel(reel));
        if (spool != null && GearRecords.Lines.TryGetValue(spool, out var body))
            line.StartColour = line.EndColour = new Colour(body.Family.Line.X, body.Family.Line.Y, body.Family.Line.Z);
    }

    protected override void OnCreate()
    {
        bent = [.. Model.Mesh.Vertices];
        (curve, turns) = (new Vector3[Joints + 1], new Quaternion[Joints + 1]);
        mesh = new GpuMesh(Model.Mesh, changes: true) { Bounds = new Sphere(new Vector3(0, 0, length / 2), length * .75f) };
        Object.Require<GearRenderer>().Mesh = mesh;
        Bend();
    }

    protected override void OnLateUpdate()
    {
        Bend();
        // From the reel through all rings.
        var toWorld = Transform.ToWorld;
        threaded[0] = Vector3.Transform(new Vector3(0, Model.Guides[0].Y * 1.6f, .04f), toWorld);
        for (var i = 0; i < Model.Guides.Count; i++)
            threaded[i + 1] = Vector3.Transform(Bent(Model.Guides[i]), toWorld);
        line.Set(threaded);
    }

    protected override void OnDestroy() => mesh?.Dispose();

    void Bend()
    {
        if (shown == load)
            return;
        shown = load;
        var step = (length - StiffTo) / Joints;
        curve[0] = new Vector3(0, 0, StiffTo);
        turns[0] = Quaternion.Identity;
        for (var i = 1; i <= Joints; i++)
        {
            float a = (i - 1f) / Joints,
                b = (float)i / Joints;
            // Most of the bend is near the tip; each joint keeps its length.
            var way = Vector3.Normalize(load * (MathF.Pow(b, 2.3f) - MathF.Pow(a, 2.3f)) + new Vector3(0, 0, step));
            curve[i] = curve[i - 1] + way * step;
            turns[i] = MeshBuilder.FromTo(Vector3.UnitZ, way);
        }
        Nub.Transform.LocalPosition = Bent(Model.Guides[^1]);
        mesh!.Renew = reshape ??= Reshape;
    }

    void Reshape()
    {
        for (var i = 0; i < bent.Length; i++)
        {
            ref readonly var from = ref Model.Mesh.Vertices[i];
            if (from.Position.Z <= StiffTo)
                continue;
            bent[i].Position = Bent(from.Position, out var turn);
            bent[i].Normal = Vector3.Transform(from.Normal, turn);
        }
        mesh!.Rewrite(bent);
    }

    Vector3 Bent(Vector3 point) => Bent(point, out _);

    Vector3 Bent(Vector3 point, out Quaternion turn)
    {
        turn = Quaternion.Identity;
        if (point.Z <= StiffTo)
            return point;
        var at = Math.Clamp((point.Z - StiffTo) / (length - StiffTo) * Joints, 0, Joints);
        var i = Math.Min((int)at, Joints - 1);
        turn = Quaternion.Slerp(turns[i], turns[i + 1], at - i);
        return Vector3.Lerp(curve[i], curve[i + 1], at - i) + Vector3.Transform(point with { Z = 0 }, turn);
    }
}
