using System.Numerics;
using Vantor.Engine.Interface.Painting;

namespace Vantor.Engine.Interface;

/// <summary>
/// A live 3D model inside a panel, in studio light on a transparent ground. The model's components run as anywhere else;
/// the world's cameras don't see it. It goes with the widget.
/// <code>new ModelView { Size = new(400, 220) }.Show(template.Clone(), Maths.Yaw(90))</code>
/// </summary>
public class ModelView : Graphic
{
    ModelStage? stage;

    ModelStage Stage => stage ??= new ModelStage(this);

    /// <summary>The pivot at the middle of the model. Turn it, or add a component that does.</summary>
    public SceneObject Pivot => Stage.Pivot;

    /// <summary>
    /// The camera, which looks at the pivot along +z. A smaller field of view brings the model nearer; `CameraEffect`s on its
    /// object change the picture.
    /// </summary>
    public Camera RenderCamera => Stage.Camera;

    public SceneObject? Model { get; private set; }

    /// <summary>
    /// How large the model is shown. At 1 its bounding sphere just fits the shorter side. Long things in a wide view can take
    /// more.
    /// </summary>
    public float Zoom { get; set; } = 1;

    /// <summary>The direction to the studio's lamp.</summary>
    public Vector3 TowardsLight { get; set; } = new(-.35f, .8f, -.62f);

    /// <summary>
    /// Takes a model that is not part of a scene yet, in place of the last one; null shows nothing. The pivot goes back to rest.
    /// </summary>
    public void Show(SceneObject? model, Quaternion? turn = null)
    {
        Model?.DestroyNow();
        Model = model;
        Pivot.Transform.LocalRotation = Quaternion.Identity;
        if (model == null)
            return;
        (model.Transform.LocalPosition, model.Transform.LocalRotation) = (Vector3.Zero, turn ?? Quaternion.Identity);
        Pivot.Add(model);
        Fit();
    }

    /// <summary>Centers the model and steps back until it fits: for one that has changed its size since it was shown.</summary>
    public void Fit()
    {
        if (Model != null)
            Stage.Fit(Model);
    }

    protected override void OnEnable()
    {
        if (!Stage.Object.IsAlive)
            Object.Scene!.Add(Stage.Object);
        Stage.Object.Active = true;
    }

    protected override void OnDisable() => stage?.Object.Active = false;

    protected override void OnDestroy() => stage?.Object.DestroyNow();

    protected override void Paint(Painter painter, Area area)
    {
        if (Model != null && stage?.Picture is { } picture)
            painter.Draw(picture, area, Colour);
    }
}
