using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;
using static Halvik.Shape;

namespace Halvik;

/// <summary>The net that is held beneath a fish on its way out of the water.</summary>
public sealed class LandingNet : Component
{
    const int Meshes = 14;

    /// <summary>The depth of the bag in the model, whose hoop has a radius of 1.</summary>
    const float BagDepth = 1.25f;

    /// <summary>The thickness of the smallest net's pole, as a share of a large one's.</summary>
    const float SlimPole = .45f;

    SceneObject hoop = null!,
        pole = null!;

    /// <summary>The middle of the hoop in the world.</summary>
    public Vector3 Hoop => hoop.Transform.Position;

    public static LandingNet Make()
    {
        var net = new LandingNet { hoop = Part("Hoop", Bag()), pole = Part("Pole", Pole()) };
        _ = new SceneObject("LandingNet", net) { net.hoop, net.pole };
        return net;
    }

    /// <summary>
    /// Places the net: the hoop's middle, the way it opens, its radius and the bag's depth in metres; the pole ends in `hand`.
    /// </summary>
    public void Hold(Vector3 center, Vector3 opening, float radius, float depth, Vector3 hand)
    {
        var toHand = hand - center;
        (hoop.Transform.Position, hoop.Transform.LocalScale) = (center, new(radius, depth / BagDepth, radius));
        hoop.Transform.Rotation = Maths.LookRotation(toHand - opening * Vector3.Dot(toHand, opening), opening);
        var joint = hoop.Transform.TransformPoint(Vector3.UnitZ);
        (pole.Transform.Position, pole.Transform.Rotation) = (joint, Maths.LookRotation(hand - joint));
        var thickness = MathF.Min(1, SlimPole + radius);
        pole.Transform.LocalScale = new(thickness, thickness, Vector3.Distance(hand, joint));
    }

    static SceneObject Part(string name, MeshBuilder mesh) =>
        new(name, new OwnMeshRenderer(mesh.ToGpu(), Material.Plain()) { Passes = DrawPass.Picture | DrawPass.Below });

    static MeshBuilder Pole()
    {
        var mesh = new MeshBuilder();
        mesh.Tube([Vector3.Zero, Vector3.UnitZ], [.016f, .02f], 8, _ => Hex("#D9A05A"));
        return mesh;
    }

    static MeshBuilder Bag()
    {
        var mesh = new MeshBuilder();
        mesh.Wire([.. Enumerable.Range(0, 29).Select(i => Around(i * MathF.Tau / 28))], .05f, Hex("#F08A3C"), 6);
        // Cords wind down the bag both ways and cross in diamonds.
        foreach (var twist in (float[])[-1, 1])
            for (var cord = 0; cord < Meshes; cord++)
                mesh.Wire([.. Enumerable.Range(0, 8).Select(knot => Knot(cord + twist * knot / 2, knot / 7f))], .009f, Hex("#F6F1DC"), 3);
        return mesh;

        static Vector3 Knot(float around, float down) =>
            Around(around * MathF.Tau / Meshes) * MathF.Cos(down * 1.45f) - Up(BagDepth * MathF.Sin(down * 1.45f));
    }
}
