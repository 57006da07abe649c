using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>Shows a fish at the object's place, bent as it swims. Its nose looks along the object's forward axis.</summary>
public sealed class FishRenderer : Renderer
{
    static readonly ShaderProgram Shader = new("fish");
    static readonly Uniform<Vector4> Swim = Shader.Uniform<Vector4>("swim"),
        BendBy = Shader.Uniform<Vector4>("bend"),
        Look = Shader.Uniform<Vector4>("look");
    static readonly Uniform<Vector2> Hinge = Shader.Uniform<Vector2>("hinge");
    static readonly Sampler Colours = Shader.Sampler("colours"),
        Relief = Shader.Sampler("relief");
    static readonly RenderState State = new(Blend.Alpha, Cull.Back);

    const float Deepest = .36f;

    static readonly Matrix4x4 OnItsSide = Matrix4x4.CreateRotationZ(MathF.PI / 2);

    /// <summary>The frame in which a reflection last showed a fish in the air.</summary>
    public static int MirroredInFrame { get; private set; } = -1;

    public FishModel Model { get; private set; }
    public FishPose Pose { get; set; }

    /// <summary>How far the mouth is open, from 0 to 100.</summary>
    public float MouthWeight { get; set; }

    /// <summary>0 to 1: a light of its own and a bright rim, and no fading near the eye.</summary>
    public float Limelight { get; set; }

    /// <summary>0 to 1: a light behind it, which makes its outline stand out in any weather.</summary>
    public float Backlight { get; set; }

    /// <summary>How much larger than life the fish is drawn. The rules do not know of it.</summary>
    public float Magnification { get; set; } = 1;
    public Quaternion Turn { get; set; } = Quaternion.Identity;
    public Vector3 Shift { get; set; }

    /// <summary>Metres from nose to tail, as drawn.</summary>
    public float Length => 2 * Model.Extents.Z * Model.Body.Length * Magnification * Transform.WorldScale.Z;

    /// <summary>The bounding box in the world.</summary>
    public Vector3 Center => Vector3.Transform(Model.Center, ToWorld);
    public Vector3 Extents
    {
        get
        {
            var (toWorld, half) = (ToWorld, Model.Extents);
            return Vector3.Abs(toWorld.X.AsVector3()) * half.X
                + Vector3.Abs(toWorld.Y.AsVector3()) * half.Y
                + Vector3.Abs(toWorld.Z.AsVector3()) * half.Z;
        }
    }

    /// <summary>Where it ends to each side: nose, tail, back, belly and flanks are 1 and -1 of z, y and x.</summary>
    public Vector3 End(Vector3 side) => Vector3.Transform(Model.Center + Model.Extents * side, ToWorld);

    public FishRenderer(FishModel model)
    {
        Model = model;
        Queue = DrawQueue.Transparent;
        Pose = new FishPose { Stiff = model.Body.Swim.Stiff };
    }

    protected override void OnCreate()
    {
        // A template may have waited so long for its first copy that its model was deleted.
        if (Model.IsGone)
            Model = FishModels.Get(Model.Body.Id);
        Model.Users++;
    }

    protected override void OnDestroy()
    {
        Model.Users--;
        FishModels.GiveBackUnused();
    }

    public override Sphere Bounds => (Model.Mesh.Bounds with { Radius = Model.Mesh.Bounds.Radius * 1.08f }).Transformed(ToWorld);

    /// <summary>The middle of the mouth in the world, where lure and line belong.</summary>
    public Vector3 Mouth => Vector3.Transform(Model.MouthPoint(FullPose), ToWorld);

    /// <summary>Metres from the axis down to the belly and up to the back where the body is deepest, without fins.</summary>
    public (float Down, float Up) Girth =>
        (-Model.Form.Belly(Deepest) * Length / (2 * Model.Extents.Z), Model.Form.Back(Deepest) * Length / (2 * Model.Extents.Z));

    /// <summary>Metres from the axis to each flank where the body is deepest, without fins.</summary>
    public float HalfWidth => Model.Form.HalfWidth(Deepest, 0) * Length / (2 * Model.Extents.Z);

    /// <summary>A point under the belly, at a share of the way from the snout to the root of the tail.</summary>
    public Vector3 Belly(float place) =>
        Vector3.Transform(FullPose.Bend(new Vector3(0, Model.Form.Belly(place), FishForm.Middle - place), Model.Hinge), ToWorld);

    /// <summary>
    /// The point of the body, without fins, that is furthest in a direction, at a share of the way from the snout to the root of the tail.
    /// </summary>
    public Vector3 Skin(float place, Vector3 way)
    {
        var (form, toWorld) = (Model.Form, ToWorld);
        var middle = new Vector3(0, (form.Back(place) + form.Belly(place)) / 2, FishForm.Middle - place);
        var up = toWorld.Y.AsVector3() * (form.Back(place) - middle.Y);
        var aside = toWorld.X.AsVector3() * form.HalfWidth(place, 0);
        var reach = up * Vector3.Dot(up, way) + aside * Vector3.Dot(aside, way);
        return Vector3.Transform(FullPose.Bend(middle, Model.Hinge), toWorld) + reach / MathF.Sqrt(Vector3.Dot(reach, way));
    }

    /// <summary>Out of the mouth, in the world.</summary>
    public Vector3 HeadDirection
    {
        get
        {
            var (pose, toWorld) = (FullPose, ToWorld);
            var way = Vector3.TransformNormal(Model.MouthPoint(pose, 0) - Model.MouthPoint(pose, 1), toWorld);
            return way.LengthSquared() > 1e-8f ? Vector3.Normalize(way) : Vector3.Normalize(toWorld.Z.AsVector3());
        }
    }

    /// <summary>The mouth of the fish that swims there, however it is turned and moved for the picture.</summary>
    public Vector3 TrueMouth => Vector3.Transform(Model.MouthPoint(FullPose), Place(Quaternion.Identity, Vector3.Zero));

    /// <summary>The transform from body lengths to the world, as the fish is drawn.</summary>
    public Matrix4x4 ToWorld => Place(Turn, Shift);

    Matrix4x4 Place(Quaternion turn, Vector3 shift)
    {
        var placed = Transform.ToWorld;
        var toWorld = Matrix4x4.CreateScale(Model.Body.Length * Magnification) * placed * Matrix4x4.CreateFromQuaternion(turn);
        toWorld.Translation = placed.Translation + shift;
        return Model.Body.Flat ? OnItsSide * toWorld : toWorld;
    }

    FishPose FullPose => Pose with { Jaw = Pose.Jaw + Model.JawAngle(MouthWeight / 100) };

    protected override void Draw(View view, DrawPass pass)
    {
        var pose = FullPose;
        Swim.Value = new Vector4(pose.Phase, pose.Beat, pose.Waves, 1);
        BendBy.Value = new Vector4(pose.Aside, pose.Up, pose.Jaw, pose.Stiff);
        Look.Value = new Vector4(Model.Body.Skin.Gloss, Backlight, Limelight, float.Lerp(MathF.Max(1, Length), .2f, Limelight));
        Hinge.Value = Model.Hinge;
        Colours.Texture = Model.Colours;
        Relief.Texture = Model.Relief;
        Gpu.SetState(State);
        var toWorld = ToWorld;
        if (pass == DrawPass.Reflection && toWorld.Translation.Y > 0)
            MirroredInFrame = Clock.PictureCount;
        // An orthographic view takes a portrait, which needs the fine mesh.
        var mesh =
            view.FieldOfView > 0
                ? Model.MeshFor(Length / Vector3.Distance(toWorld.Translation, view.Position), QualitySettings.Current.DetailReach)
                : Model.Mesh;
        Gpu.Draw(mesh, Shader, toWorld);
    }
}
