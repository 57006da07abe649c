/*
 * Sets up a small fixed scene by hand, to check directions, shading, fog and shadows by eye. Build
 * shapes three meshes around their own origins, and the scene objects then place and turn them in
 * front of the camera. Solid wraps each mesh in the same plain material.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>
/// A showroom for the 3D drawing: three solids on a floor, the red one to the right of the camera, the blue one turned to it.
/// </summary>
public static class ShapesScene
{
    public static void Build(Scene scene)
    {
        WorldLayer.Open();
        SceneLight.Fog = true;
        var floor = new MeshBuilder();
        floor.Box(Vector3.Zero, new Vector3(12, .2f, 12), new Vector3(.45f, .6f, .4f));
        var ball = new MeshBuilder();
        ball.Ball(Vector3.Zero, Vector3.One, 32, 16, _ => new Vector3(.9f, .3f, .2f));
        var arrow = new MeshBuilder();
        // The points at 1.6 and 1.601 lie almost together, so the radius leaps from .15 to .4
        // there and makes the flat back of the arrowhead. It points along +Z until its object
        // turns it.
        arrow.Tube(
            [Vector3.Zero, new Vector3(0, 0, 1.6f), new Vector3(0, 0, 1.601f), new Vector3(0, 0, 2.2f)],
            [.15f, .15f, .4f, .01f],
            20,
            _ => new Vector3(.2f, .4f, .9f)
        );

        scene.Add(
            new SceneObject("Camera", new Camera { BackgroundColour = new Vector4(.69f, .84f, .90f, 1) }, new SunShadow { Radius = 6 })
            {
                // From 8 units back, a tilt of 14 degrees drops the line of sight by about 2, so
                // it passes the middle at height .5.
                Transform = { Position = new Vector3(0, 2.5f, -8), Rotation = Maths.Euler(14, 0, 0) },
            }
        );
        scene.Add(new SceneObject("Floor", Solid(floor)));
        scene.Add(new SceneObject("Right", Solid(ball)) { Transform = { Position = new Vector3(3, 1.1f, 0) } });
        scene.Add(
            new SceneObject("Turned to the right", Solid(arrow))
            {
                Transform = { Position = new Vector3(-1, 1, 0), Rotation = Maths.Yaw(90) },
            }
        );
    }

    /// <summary>
    /// Drawn in the shadow pass as well, so that the solids also cast shadows.
    /// </summary>
    static MeshRenderer Solid(MeshBuilder mesh) => new(mesh.ToGpu(), Material.Plain()) { Passes = DrawPass.Picture | DrawPass.Shadow };
}
