/*
 * Builds a reel as up to three meshes and turns them while the game runs. `ReelModel` has
 * `ReelParts` fill the builders in the way the reel's style asks for, then scales and uploads
 * them; `Place` makes a tree of objects that share these meshes, so the model must outlive them.
 * `ReelTurning` finds the moving parts by the names "Handle" and "Rotor", which must match those
 * given in `Place`.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>A reel: its foot at the origin, the rod above it along z. The handle and what it drives turn.</summary>
public sealed class ReelModel : IDisposable
{
    readonly GpuMesh frame,
        handle;
    readonly GpuMesh? rotor;
    readonly Vector3 handleAt,
        rotorAt;
    readonly float size;

    public ReelBody Body { get; }

    public ReelModel(ReelBody reel)
    {
        Body = reel;
        size = reel.Family.Size * .052f;
        var (still, turning, driven) = (new MeshBuilder(), new MeshBuilder(), new MeshBuilder());
        // Only the copy handed to the builder is repainted; `Body` keeps the record's own colours.
        var painted = reel.Family with { Body = GradePaint.Over(reel.Family.Body, reel.Step) };
        var build = new ReelParts(still, turning, driven, reel with { Family = painted });
        (handleAt, rotorAt) = reel.Family.Style switch
        {
            TackleStyle.Spinning => build.Spinning(),
            TackleStyle.Fly => build.Fly(),
            TackleStyle.Trolling => build.Barrel(1.25f, .95f, true),
            _ => build.Barrel(1, .72f, false),
        };
        // The meshes are scaled here, but `handleAt` and `rotorAt` stay unscaled, so `Place`
        // multiplies them by `size`.
        var scale = Matrix4x4.CreateScale(size);
        still.Transform(0, scale);
        turning.Transform(0, scale);
        frame = still.ToGpu();
        handle = turning.ToGpu();
        // With nothing driven `rotor` stays null, and `Place` and `Dispose` pass over it.
        if (driven.TriangleCount > 0)
        {
            driven.Transform(0, scale);
            rotor = driven.ToGpu();
        }
    }

    public SceneObject Place()
    {
        var reel = new SceneObject(
            Body.Id,
            new GearRenderer(frame),
            new ReelTurning { SpinsForward = Body.Family.Style == TackleStyle.Spinning }
        );
        reel.Add(new SceneObject("Handle", new GearRenderer(handle)) { Transform = { LocalPosition = handleAt * size } });
        if (rotor != null)
            reel.Add(new SceneObject("Rotor", new GearRenderer(rotor)) { Transform = { LocalPosition = rotorAt * size } });
        return reel;
    }

    public void Dispose()
    {
        frame.Dispose();
        handle.Dispose();
        rotor?.Dispose();
    }
}

/// <summary>Turns a reel's handle and spool.</summary>
public sealed class ReelTurning : Component
{
    SceneObject? handle,
        rotor;
    float angle;

    /// <summary>Turns of the handle a second; negative when a fish takes line.</summary>
    public float Speed { get; set; }

    protected override void OnCreate() => (handle, rotor) = (Object.Find("Handle"), Object.Find("Rotor"));

    protected override void OnUpdate()
    {
        if (Speed == 0)
            return;
        // A speed of 1 for .25 seconds turns the handle by a quarter and the rotor, at four times
        // the angle, once round. Wrapping at whole turns causes no jump in either.
        angle = (angle + Speed * Clock.DeltaTime * MathF.Tau) % (MathF.Tau * 100);
        if (handle != null)
            handle.Transform.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitX, angle);
        if (rotor != null)
            rotor.Transform.LocalRotation = Quaternion.CreateFromAxisAngle(SpinsForward ? Vector3.UnitZ : Vector3.UnitX, angle * 4);
    }

    /// <summary>Whether what turns looks along the rod, as the rotor of a spinning reel does.</summary>
    public bool SpinsForward { get; init; }
}
