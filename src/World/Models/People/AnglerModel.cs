using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>A person ready to stand in a boat.</summary>
public sealed class AnglerModel
{
    static readonly ShaderProgram Shader = new("solid", "TEXTURED", "LIMELIGHT");
    static readonly FreshLazy<SortedDictionary<string, AnglerBody>> Records = new(static () => ModelRecords.Read<AnglerBody>("people"));

    readonly GpuMesh still;

    public static IReadOnlyDictionary<string, AnglerBody> Bodies => Records.Value;

    public AnglerBody Body { get; }
    public AnglerMesh Mesh { get; }

    /// <summary>Models a person. Any thread may do it.</summary>
    public AnglerModel(AnglerBody body)
    {
        (Body, Mesh) = (body, AnglerMesher.Build(body));
        still = new GpuMesh(Mesh.Mesh) { Bounds = new Sphere(new Vector3(0, .95f, 0), 1.25f) };
    }

    /// <summary>What a person is drawn with: lit as all else, until "inLimelight" is raised from 0 to 1.</summary>
    public static Material Dress(Texture clothes) =>
        new Material(Shader, RenderState.Solid).Set("tint", Vector4.One).Set("inLimelight", 0f).Set("picture", clothes);

    /// <summary>The person with an empty hand; see `Fisherman` for the parts.</summary>
    public SceneObject Place(Texture clothes)
    {
        var character = new MeshRenderer(still, Dress(clothes)) { Passes = DrawPass.Picture | DrawPass.Reflection | DrawPass.Shadow };
        var rod = new SceneObject("RodPlaceholder");
        var hand = new SceneObject("Hand") { rod };
        var pivot = new SceneObject("CameraPivot") { Transform = { LocalPosition = new Vector3(0, 1.5f, 0) } };
        var animator = new AnglerAnimator(Mesh, character, hand);
        var person = new SceneObject("Character", character) { hand };
        var fisherman = new Fisherman
        {
            Animator = animator,
            Model = this,
            Character = character,
            RodPlaceholder = rod,
            CameraPivot = pivot,
        };
        fisherman.FitHeight();
        return new SceneObject(Body.Id, fisherman, animator) { person, pivot };
    }
}
