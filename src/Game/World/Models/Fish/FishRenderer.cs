using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

/// Shows a fish at the object's place, bent as it swims. Its nose looks along the object's forward axis.
public sealed class FishRenderer : Renderer
{
    static readonly ShaderProgram Shader = new("fish");
    static readonly Uniform<Vector4> Swim = Shader.Uniform<Vector4>("swim"),
        BendBy = Shader.Uniform<Vector4>("bend");
    static readonly Uniform<Vector2> Hinge = Shader.Uniform<Vector2>("hinge"),
        Look = Shader.Uniform<Vector2>("look");
    static readonly Sampler Colours = Shader.Sampler("colours"),
        Relief = Shader.Sampler("relief");
    static readonly RenderState State = new(Blend.Alpha, Cull.Back);

    /// Body lengths per distance below which nobody sees the difference.
    const float SmallFromHere = .09f;

    static readonly Matrix4x4 OnItsSide = Matrix4x4.CreateRotationZ(MathF.PI / 2);

    public FishModel Model { get; private set; }
    public FishPose Pose { get; set; }

    /// 0 is shut, 100 wide open.
    public float MouthWeight { get; set; }

    public FishRenderer(FishModel model)
    {
        Model = model;
        Queue = DrawQueue.Transparent;
        Pose = new FishPose { Stiff = model.Body.Swim.Stiff };
    }

    protected override void OnCreate()
    {
        // A template may have waited so long that its model was given back.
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

    /// The middle of the mouth in the world, where lure and line belong.
    public Vector3 Mouth => Vector3.Transform(Model.MouthPoint(FullPose), ToWorld);

    /// From body lengths to the world.
    public Matrix4x4 ToWorld =>
        (Model.Body.Flat ? OnItsSide : Matrix4x4.Identity) * Matrix4x4.CreateScale(Model.Body.Length) * Transform.ToWorld;

    FishPose FullPose => Pose with { Jaw = Pose.Jaw + Model.JawAngle(MouthWeight / 100) };

    protected override void Draw(View view, DrawPass pass)
    {
        var pose = FullPose;
        Swim.Value = new Vector4(pose.Phase, pose.Beat, pose.Waves, 1);
        BendBy.Value = new Vector4(pose.Aside, pose.Up, pose.Jaw, pose.Stiff);
        Look.Value = new Vector2(Model.Body.Skin.Gloss, 1);
        Hinge.Value = Model.Hinge;
        Colours.Texture = Model.Colours;
        Relief.Texture = Model.Relief;
        Gpu.SetState(State);
        var toWorld = ToWorld;
        // Views without perspective take portraits.
        var isSmall =
            view.FieldOfView > 0
            && Model.Body.Length * Transform.WorldScale.Z * QualitySettings.Current.DetailReach
                < SmallFromHere * Vector3.Distance(toWorld.Translation, view.Position);
        Gpu.Draw(isSmall ? Model.FarMesh : Model.Mesh, Shader, toWorld);
    }
}
