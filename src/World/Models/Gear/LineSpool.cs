/*
 * Builds the mesh of a line spool once, in the constructor, from the line's step and its family's
 * colours. Each end is three stacked discs with label rings, and one ribbed tube between them
 * stands for the wound line. `Place` wraps that same mesh in a new object at each call, so the
 * spool must outlive what it placed.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>A spool of line as the shop sells it: more rings on the label for stronger line.</summary>
public sealed class LineSpool : IDisposable
{
    readonly GpuMesh mesh;

    public LineBody Body { get; }

    public LineSpool(LineBody line)
    {
        Body = line;
        var family = line.Family;
        var build = new MeshBuilder { Extra = new Vector2(.25f, 0) };
        var shell = GradePaint.Over(family.Label * .72f, line.Step);
        // Stronger line comes on a wider spool.
        var half = .026f + .004f * line.Step;
        foreach (var side in (ReadOnlySpan<int>)[1, -1])
        {
            Disc(build, side, half, half + .006f, .060f, shell);
            Disc(build, side, half + .006f, half + .0072f, .050f, family.Label);
            Disc(build, side, half + .0072f, half + .0078f, .020f, shell);
            // Step 0 gets one ring and step 3 four, each .0042 further in than the last.
            for (var i = 0; i <= line.Step; i++)
                build.Loop(
                    new Vector3(0, 0, side * (half + .0074f)),
                    .046f - i * .0042f,
                    .0011f,
                    Vector3.UnitZ,
                    new Vector3(.96f, .95f, .90f),
                    40
                );
        }
        // Turns of line beside each other.
        build.Extra = new Vector2(.2f, 0);
        // Two points a turn and one to close give 45: even ones are low and dark, odd ones high
        // and bright, which makes the ridges.
        const int turns = 22;
        var (path, radii) = (new Vector3[turns * 2 + 1], new float[turns * 2 + 1]);
        for (var i = 0; i < path.Length; i++)
            (path[i], radii[i]) = (new Vector3(0, 0, half * (2f * i / (path.Length - 1) - 1)), i % 2 == 0 ? .0480f : .0500f);
        build.Tube(path, radii, 40, i => family.Line * (i % 2 == 0 ? .78f : 1));
        mesh = build.ToGpu();
    }

    /// <summary>
    /// `side` mirrors the disc along z; its rim narrows by 3% at the outer face.
    /// </summary>
    static void Disc(MeshBuilder mesh, int side, float from, float to, float radius, Vector3 colour) =>
        mesh.Tube(
            [new(0, 0, side * from), new(0, 0, side * (to - .001f)), new(0, 0, side * to)],
            [radius, radius, radius * .97f],
            44,
            _ => colour
        );

    public SceneObject Place() => new(Body.Id, new GearRenderer(mesh) { Sway = 0 });

    public void Dispose() => mesh.Dispose();
}
