/*
 * Sets up a scene that looks like the inside of a tank: a camera, a shaded backdrop, a row of
 * weeds and the light of the water. Fill does it all and calls Backdrop and Weeds for the meshes,
 * which take their colours from the same tones as the light. The light settings are static, so
 * they hold beyond the scene that is passed in.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>The look of clear green water in a tank.</summary>
static class TankWater
{
    static readonly Vector3 Middle = new(.16f, .50f, .54f);
    static readonly Vector3 Deep = new(.05f, .26f, .32f),
        Lit = new(.62f, .90f, .82f);

    /// <summary>Fills a scene with tank water and a camera that sees a page of a showroom.</summary>
    public static void Fill(Scene scene)
    {
        scene.Add(
            new SceneObject("Camera", new Camera { FieldOfView = 30, BackgroundColour = new Vector4(Middle, 1) })
            {
                Transform = { Position = new Vector3(0, .06f, -6.6f) },
            }
        );
        scene.Add(new SceneObject("Water", new MeshRenderer(Backdrop(), Material.Plain(lit: false))));
        scene.Add(new SceneObject("Weeds", new GearRenderer(Weeds())));
        SceneLight.WaterLevel = 3;
        SceneLight.WaterDeep = Deep;
        SceneLight.WaterMiddle = Middle;
        SceneLight.WaterLit = Lit;
        SceneLight.WaterDensity = .012f;
        SceneLight.Caustics = 1;
        SceneLight.SunDirection = Vector3.Normalize(new Vector3(-.3f, .8f, -.5f));
    }

    static GpuMesh Backdrop()
    {
        var mesh = new MeshBuilder();
        // Each tone belongs to the height at the same place below, so both arrays must stay
        // equally long. Five entries make four bands, and neighbours share the tone at their
        // common edge, which hides the seam.
        Vector3[] tones = [Deep * .8f, Deep, Middle, Vector3.Lerp(Middle, Lit, .45f), Lit];
        float[] heights = [-5, -2.6f, 0, 2, 4.6f];
        for (var i = 0; i + 1 < tones.Length; i++)
            mesh.Quad(
                new(-11, heights[i], 5),
                new(-11, heights[i + 1], 5),
                new(11, heights[i + 1], 5),
                new(11, heights[i], 5),
                tones[i],
                tones[i + 1],
                tones[i + 1],
                tones[i]
            );
        return mesh.ToGpu();
    }

    static GpuMesh Weeds()
    {
        var mesh = new MeshBuilder();
        for (var i = 0; i < 16; i++)
        {
            // A hash of .5 puts a weed 2.5 away, with its root at -2.9 and its green blended .6
            // towards the water, so that distant weeds fade.
            var away = 1.2f + 2.6f * Grain.Hash(i, 1, 3);
            var place = new Vector3((i / 15f * 2 - 1) * 4.6f, -2.5f - away * .16f, away);
            var green = Vector3.Lerp(new Vector3(.20f, .48f, .28f), Middle * .75f, away * .24f);
            mesh.Strands(place, Vector3.UnitY, 1.1f + 1.5f * Grain.Hash(i, 2, 3), .22f, 7, .045f, [green, green * 1.3f, green * .8f], i);
        }
        return mesh.ToGpu();
    }
}
