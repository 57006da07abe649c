using System.Numerics;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>A species ready to be drawn: its mesh and pictures. Made on any thread, shared by all fish of the species.</summary>
public sealed class FishModel : IDisposable
{
    /// <summary>A fish's length divided by its distance, below which each of the plainer meshes looks the same.</summary>
    const float LooksSmall = .15f,
        LooksTiny = .04f;

    readonly GpuMesh farMesh,
        tinyMesh;

    /// <summary>How wide the mouth opens, in radians.</summary>
    const float WidestJaw = .80f;

    public FishForm Form { get; }
    public FishBody Body => Form.Body;
    public GpuMesh Mesh { get; }

    /// <summary>The bounding box of the straight fish, in body lengths.</summary>
    public Vector3 Center { get; }
    public Vector3 Extents { get; }

    public Texture Colours { get; }
    public Texture Relief { get; }

    /// <summary>How many living fish show the model.</summary>
    internal int Users;
    internal bool IsGone { get; private set; }

    /// <summary>The jaw's hinge as the shader and `FishPose.Bend` take it: towards the head, and up.</summary>
    public Vector2 Hinge { get; }

    public FishModel(FishBody body, int pictureWidth = 1024)
    {
        Form = new FishForm(body);
        var layout = new SkinLayout(Form, pictureWidth);
        var mesh = FishMesher.Build(Form, layout);
        var (min, max) = (Vector3.Zero, Vector3.Zero);
        foreach (var vertex in mesh.Vertices)
            (min, max) = (Vector3.Min(min, vertex.Position), Vector3.Max(max, vertex.Position));
        (Center, Extents) = ((min + max) / 2, (max - min) / 2);
        Mesh = new GpuMesh(mesh);
        farMesh = new GpuMesh(FishMesher.Build(Form, layout, FishDetail.Far));
        tinyMesh = new GpuMesh(FishMesher.Build(Form, layout, FishDetail.Tiny));
        (Colours, Relief) = FishPainter.Paint(Form, layout).ToTextures();
        Hinge = new Vector2(FishForm.Middle - Form.Corner.X, Form.Corner.Y);
    }

    /// <summary>The mesh for a fish of that length divided by its distance, at the quality's `DetailReach`.</summary>
    public GpuMesh MeshFor(float size, float detailReach) =>
        size * MathF.Max(1, detailReach) < LooksTiny ? tinyMesh
        : size * detailReach < LooksSmall ? farMesh
        : Mesh;

    /// <summary>Where a lure hangs in the mouth, in body lengths.</summary>
    public Vector3 MouthPoint(in FishPose pose, float deep = .3f)
    {
        var place = Form.MouthStart + JawLength * deep;
        return pose.Bend(new Vector3(0, Form.MouthLine(place), FishForm.Middle - place), Hinge, .5f);
    }

    public float JawLength => Form.Corner.X - Form.MouthStart;

    public float JawAngle(float open) => open * WidestJaw * (Form.Opens ? 1 : 0);

    public void Dispose()
    {
        IsGone = true;
        Mesh.Dispose();
        farMesh.Dispose();
        tinyMesh.Dispose();
        Colours.Dispose();
        Relief.Dispose();
    }
}
