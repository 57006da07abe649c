using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

/// A person ready to stand in a boat.
public sealed class AnglerModel
{
    static SortedDictionary<string, AnglerBody>? bodies;

    static AnglerModel() => FreshStart.Add(static () => bodies = null);

    public static IReadOnlyDictionary<string, AnglerBody> Bodies => bodies ??= ModelRecords.Read<AnglerBody>("people");

    public AnglerBody Body { get; }
    public AnglerMesh Mesh { get; }

    /// Made on any thread.
    public AnglerModel(AnglerBody body) => (Body, Mesh) = (body, AnglerMesher.Build(body));

    /// The object tree that the fishing needs: the person, the hand that holds a rod, where a catch is shown, and what the
    /// aiming camera circles.
    public SceneObject Place(Texture clothes)
    {
        var person = new SceneObject("Character", new MeshRenderer(new GpuMesh(Mesh.Mesh, changes: true) { Bounds = new Sphere(new Vector3(0, .95f, 0), 1.25f) }, Material.Plain(clothes)));
        var placeholder = new SceneObject("RodPlaceholder");
        person.Add(placeholder);
        person.Transform.LocalScale = new Vector3(Body.Height / 1.75f);
        return new SceneObject(Body.Id, new AnglerAnimator(Mesh, person, placeholder))
        {
            person,
            new SceneObject("CameraPivot") { Transform = { LocalPosition = new Vector3(0, 1.5f, 0) } },
            new SceneObject("DisplayFishPosition") { Transform = { LocalPosition = new Vector3(0, 1.20f, .46f), LocalRotation = Maths.Yaw(90) } },
        };
    }
}
