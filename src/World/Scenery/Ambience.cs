using System.Collections.Concurrent;
using System.Numerics;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>Rain in the air, or specks, bubbles and beams of light in the water: always around the eye. See ambience.glsl.</summary>
sealed class Ambience : MeshRenderer
{
    /// <summary>How many there are of each kind.</summary>
    public const int LightRain = 420,
        HeavyRain = 1500;
    const int BeamCount = 46,
        SpeckCount = 150,
        BubbleCount = 26;

    static readonly ShaderProgram Streaks = new("ambience", "STREAKS"),
        Specks = new("ambience"),
        Bubbles = new("ambience", "BUBBLES"),
        Beams = new("ambience", "BEAMS");

    /// <summary>The meshes by the number of things that they hold, shared by all lakes.</summary>
    static readonly ConcurrentDictionary<int, GpuMesh> Meshes = [];

    /// <summary>Builds the meshes; for a thread that has the time.</summary>
    public static void Prepare()
    {
        foreach (var count in (int[])[BeamCount, SpeckCount, BubbleCount, LightRain, HeavyRain])
            Meshes.GetOrAdd(count, Build);
    }

    public static Ambience Rain(int drops) => new(drops, Streaks, DrawPass.Picture);

    public static IEnumerable<Ambience> InWater() =>
        [new(BeamCount, Beams, DrawPass.Below), new(SpeckCount, Specks, DrawPass.Below), new(BubbleCount, Bubbles, DrawPass.Below)];

    Ambience(int count, ShaderProgram shader, DrawPass passes)
        : base(Meshes.GetOrAdd(count, Build), new Material(shader, RenderState.Glass))
    {
        Queue = DrawQueue.Transparent;
        Order = 10;
        Passes = passes;
        // What is in the water must stay known to the renderer while the eye is above it; rain need not.
        StaysKnown = passes == DrawPass.Below;
    }

    public override Sphere Bounds => new(Vector3.Zero, 1e4f);

    static GpuMesh Build(int count)
    {
        var random = new Random(count);
        var mesh = new MeshBuilder();
        for (var i = 0; i < count; i++)
        {
            Vector3 place = new(random.NextSingle(), random.NextSingle(), random.NextSingle());
            Vector2 own = new(random.NextSingle(), random.NextSingle());
            mesh.Billboard(place, own);
        }
        return mesh.ToGpu();
    }
}
