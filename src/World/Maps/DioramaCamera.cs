/*
 * Draws a finished `DioramaModel` into a new render target in two passes. `Take` uploads the
 * ground, the solids and the tree copies, draws them from the sun's side for their depth, then
 * from the fixed camera with that depth as the shadow map. `Project` goes through the same camera
 * matrix, so what is placed by it stays in line with the picture. The caller owns the returned
 * target, while the meshes, copies and shadow target are disposed before `Take` returns.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>Takes the one still picture of a diorama, with shadows, on a transparent ground.</summary>
public static class DioramaCamera
{
    /// <summary>The picture's size in units of the interface.</summary>
    public static readonly Vector2 Size = new(1400, 1000);

    const int ShadowSize = 1536;
    static readonly ShaderProgram Single = new("diorama"),
        Instanced = new("diorama", "INSTANCED");
    /// <summary>
    /// Static fields are set in the order of their lines, so this must stay below `Size`, whose
    /// ratio it reads.
    /// </summary>
    static readonly Matrix4x4 ToPicture = Look(Maths.Euler(46, -7, 0), 200, View.Perspective(24.2f, Size.X / Size.Y, 100, 320));

    /// <summary>Where a point of the water is in the picture: 0..1 from its bottom left.</summary>
    public static Vector2 Project(Vector2 onWater)
    {
        // Water lies at height 0, as in `MapGround.HeightAt`. The division by W gives -1..1, which
        // is halved and shifted to 0..1: the middle, 0, becomes .5.
        var clip = Vector4.Transform(new Vector4(onWater.X, 0, onWater.Y, 1), ToPicture);
        return new Vector2(clip.X, clip.Y) / clip.W / 2 + new Vector2(.5f);
    }

    /// <summary>Takes the picture. It needs the window, and must be called outside of drawing.</summary>
    public static RenderTarget Take(DioramaModel model, int width)
    {
        using var isDrawing = FrameCosts.LeaveOut();
        var map = model.Map;
        // The light travels away from the sun, hence the half turn: a bearing of -115 gives a
        // light that heads for 65.
        var sunlight = Maths.Euler(map.Sun.Y, map.Sun.X + 180, 0);
        var toShadow = Look(sunlight, 100, View.Level(64, 64, 20, 180));
        GpuMesh[] meshes = [new(model.Ground), new(model.Solids)];
        var trees = Array.ConvertAll(model.Trees, static kind => (Mesh: new GpuMesh(kind.Mesh), Copies: new InstanceBuffer()));
        Gpu.Begin();
        try
        {
            // `trees` was converted from `model.Trees` in order, so one index serves both.
            for (var i = 0; i < trees.Length; i++)
                trees[i].Copies.Rewrite(model.Trees[i].Copies);
            ShaderProgram.Keywords = ShaderKeywords.None;
            using var shadows = new RenderTarget(ShadowSize, ShadowSize);
            var picture = new RenderTarget(width, (int)(width * Size.Y / Size.X));
            // The shadow pass paints nothing, but its sampler must not read the target that it draws into.
            Draw(shadows, toShadow, picture.Depth);
            Draw(picture, ToPicture, shadows.Depth);
            return picture;
        }
        finally
        {
            Gpu.End();
            Array.ForEach(meshes, static mesh => mesh.Dispose());
            foreach (var (mesh, copies) in trees)
            {
                mesh.Dispose();
                copies.Dispose();
            }
        }

        void Draw(RenderTarget target, Matrix4x4 toClip, Texture shadows)
        {
            Gpu.SetTarget(target);
            Gpu.Clear(Vector4.Zero);
            // The passes are told apart by their matrix alone.
            Gpu.OnlyDepth = toClip == toShadow;
            foreach (var shader in (ShaderProgram[])[Single, Instanced])
                new Material(shader, RenderState.SolidBothSides)
                    .Set("toClip", toClip)
                    .Set("toShadow", toShadow)
                    .Set("shadows", shadows)
                    .Set("towardsSun", Vector3.Transform(-Vector3.UnitZ, sunlight))
                    .Set("sunlight", map.SunColour)
                    .Set("deep", map.Water[0])
                    .Set("shallow", map.Water[1])
                    .Apply();
            foreach (var (mesh, copies) in trees)
                Gpu.Draw(mesh, Instanced, copies);
            foreach (var mesh in meshes)
                Gpu.Draw(mesh, Single, Matrix4x4.Identity);
            Gpu.OnlyDepth = false;
        }
    }

    static Matrix4x4 Look(Quaternion rotation, float distance, Matrix4x4 projection)
    {
        var view = new View();
        // Steps back from (0, 0, -1) against the line of sight, so that this point is in the
        // middle of the view whatever the rotation.
        view.Set(new Vector3(0, 0, -1) - Vector3.Transform(Vector3.UnitZ, rotation) * distance, rotation, projection);
        return view.ToClip;
    }
}
