/*
 * Sorts each placed thing by its kind: rock groups and kinds without a landmark go to the
 * planting, floating landmarks get a mesh of their own, and the others are baked by `Stand` into
 * one of two shared meshes.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

/// Puts the single things of a place's record where they belong.
sealed class Things(LakePlace place, LakeGround ground, Planting planting)
{
    /// Whatever never moves, all in one.
    public MeshBuilder Mesh { get; } = new();
    public MeshBuilder Rock { get; } = new();

    /// What rides the waves.
    public List<(PlacedThing Thing, Landmark Kind, MeshData Mesh)> Floating { get; } = [];

    public void Put(PlacedThing thing)
    {
        // The four rocks of a group shrink from 1.1 to .38 times the size; the first lies at the
        // centre, as i = 0 cancels its offset.
        var (kind, x, z, bearing, size) = thing;
        if (kind == Landmark.RockGroup)
            for (var i = 0; i < 4; i++)
                planting.Put("rock", x + MathF.Cos(i * 2f) * i * .45f * size, z + MathF.Sin(i * 2f) * i * .4f * size, i * 75, (1.1f - .24f * i) * size);
        else if (!Landmark.All.TryGetValue(kind, out var landmark))
            planting.Put(kind, x, z, bearing, size);
        else if (landmark.Floats != null)
        {
            var own = new MeshBuilder();
            landmark.Build(own, thing, place);
            Floating.Add((thing, landmark, own.Build()));
        }
        else
            Stand(landmark, thing);
    }

    void Stand(Landmark landmark, PlacedThing thing)
    {
        var mesh = landmark.IsRock ? Rock : Mesh;
        // Marks where this landmark begins, so that the transform leaves earlier ones in the
        // shared mesh alone.
        var from = mesh.Mark;
        landmark.Build(mesh, thing, place);
        // Ground at -3 with `Least` 0 and `Sunk` .2 gives -.2.
        var height = landmark.HasLength ? 0 : MathF.Max(landmark.Least, ground.HeightAt(thing.X, thing.Z)) - landmark.Sunk;
        mesh.Transform(from, Matrix4x4.CreateScale(landmark.HasLength ? 1 : thing.Size)
            * Matrix4x4.CreateRotationY(thing.Bearing * Maths.ToRadians) * Matrix4x4.CreateTranslation(thing.X, height, thing.Z));
    }
}
