/*
 * Sorts things by their kind into still meshes, a list of floating ones, a list of living ones, or
 * the planting. Put takes one thing at a time and its results gather in the properties, which are
 * complete only after the last call. The rocks of groups and waterfalls go to the planting, not
 * into Rock.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>Puts the single things of a place's record where they belong.</summary>
sealed class Things(LakePlace place, LakeGround ground, Planting planting)
{
    const float PostHeight = .45f;

    /// <summary>One mesh of all things that never move.</summary>
    public MeshBuilder Mesh { get; } = new();
    public MeshBuilder Rock { get; } = new();

    /// <summary>The things that ride the waves.</summary>
    public List<(PlacedThing Thing, Landmark Kind, MeshData Mesh)> Floating { get; } = [];

    public List<PlacedThing> Living { get; } = [];

    /// <summary>
    /// The order of the tests decides where a kind goes: wildlife comes before landmarks, and what
    /// neither knows is taken for a plant.
    /// </summary>
    public void Put(PlacedThing thing)
    {
        var (kind, x, z, bearing, size) = thing;
        if (kind == Landmark.RockGroup)
            PutRocks(thing);
        else if (Wildlife.Knows(kind))
        {
            Living.Add(thing);
            if (kind == "falls")
                Heap(thing);
        }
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

    void PutRocks(PlacedThing rocks)
    {
        var level = ground.HeightAt(rocks.X, rocks.Z) + planting.Underpin(rocks.X, rocks.Z, rocks.Size);
        for (var i = 0; i < 4; i++)
        {
            var (x, z) = (rocks.X + MathF.Cos(i * 2f) * i * .45f * rocks.Size, rocks.Z + MathF.Sin(i * 2f) * i * .4f * rocks.Size);
            // The last number lifts a rock from its own ground to the level of the middle, but not
            // above the water: with the middle at -1 and the ground here at -1.5 it is .5, on dry
            // land 0.
            planting.Put("rock", x, z, i * 75, (1.1f - .24f * i) * rocks.Size, MathF.Max(0, MathF.Min(level, 0) - ground.HeightAt(x, z)));
        }
    }

    /// <summary>The rocks that water falls over: behind it and on both sides.</summary>
    void Heap(PlacedThing falls)
    {
        ReadOnlySpan<(float Aside, float Behind, float Size, float Up)> rocks =
        [
            (-3.6f, -3.4f, 4.4f, 0),
            (3.8f, -3.6f, 4.8f, 0),
            (0, -6.2f, 7, 3),
            (-4.8f, -6.4f, 6, 2.2f),
            (5, -6.8f, 6.4f, 1.9f),
            (-4.4f, .4f, 2.4f, 0),
            (4.6f, .2f, 2.6f, 0),
            (1, -9.4f, 7.6f, 3.4f),
        ];
        var turn = Maths.Yaw(falls.Bearing);
        foreach (var (aside, behind, size, up) in rocks)
        {
            var at = Vector3.Transform(new Vector3(aside, 0, behind) * falls.Size, turn);
            planting.Put("rock", falls.X + at.X, falls.Z + at.Z, aside * 40, size * .8f * falls.Size, up * falls.Size);
        }
    }

    void Stand(Landmark landmark, PlacedThing thing)
    {
        var mesh = landmark.IsRock ? Rock : Mesh;
        // The mesh is shared, so the mark keeps the transform below from moving what was built
        // earlier.
        var from = mesh.Mark;
        landmark.Build(mesh, thing, place);
        // With Least -.5, Sunk .2 and the ground at -3 the thing stands at -.7. One that has
        // length stays at 0 and is not scaled either.
        var height = landmark.HasLength ? 0 : MathF.Max(landmark.Least, ground.HeightAt(thing.X, thing.Z)) - landmark.Sunk;
        var isTooDeep = ground.HeightAt(thing.X, thing.Z) < landmark.Least;
        if (isTooDeep && landmark.Wades)
            planting.Underpin(thing.X, thing.Z, thing.Size);
        if (isTooDeep && landmark.Perches)
        {
            // The post ends at the thing's origin, which is then raised to PostHeight. It must be
            // added before the transform to move along with the thing.
            mesh.Tube(
                [new(0, -1.4f, 0), new(0, -.2f, 0), Vector3.Zero],
                [.17f, .16f, .15f],
                9,
                i => Shape.Hex(i == 0 ? "#3E3428" : "#9A7C58")
            );
            height = PostHeight;
        }
        // Scale and turn come before the move, while the thing is still at the origin; otherwise
        // it would swing round the boat.
        mesh.Transform(
            from,
            Matrix4x4.CreateScale(landmark.HasLength ? 1 : thing.Size)
                * Matrix4x4.CreateRotationY(thing.Bearing * Maths.ToRadians)
                * Matrix4x4.CreateTranslation(thing.X, height, thing.Z)
        );
    }
}
