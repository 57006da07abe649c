using System.Numerics;
using Vantor.Engine;

namespace Halvik;

public enum Waves
{
    Still,
    Calm,
    Swell,
}

/// <summary>The waves of the lake. Things that float ask here for the height; the water's shader computes the same.</summary>
public static class LakeWaves
{
    /// <summary>The four waves of calm water, each as its direction in x and z, its waves in 6.28 metres, and its height.</summary>
    static readonly Vector4[] Still =
    [
        Wave(.3f, -1, 1.1f, .010f),
        Wave(-.7f, -.8f, 1.9f, .006f),
        Wave(.9f, -.35f, 3.1f, .004f),
        Wave(-.2f, 1, 4.7f, .002f),
    ];
    static readonly Vector4[] Calm =
    [
        Wave(.3f, -1, 1.1f, .030f),
        Wave(-.7f, -.8f, 1.9f, .016f),
        Wave(.9f, -.35f, 3.1f, .009f),
        Wave(-.2f, 1, 4.7f, .005f),
    ];
    static readonly Vector4[] Swell =
    [
        Wave(.35f, -1, .26f, .34f),
        Wave(-.8f, -.7f, .55f, .15f),
        Wave(.9f, -.5f, 1.25f, .060f),
        Wave(-.2f, -1, 2.7f, .022f),
    ];
    static readonly Vector4[] Windy =
    [
        Wave(.3f, -1, .9f, .095f),
        Wave(-.7f, -.8f, 1.6f, .050f),
        Wave(.9f, -.35f, 2.7f, .024f),
        Wave(-.2f, 1, 4.1f, .009f),
    ];

    const float UsualFlattening = .0009f;

    static Vector4[] current = Calm;
    static float flattening = UsualFlattening;
    static Vector2 eye;

    static LakeWaves() =>
        FreshStart.Add(static () =>
        {
            current = Calm;
            flattening = UsualFlattening;
            eye = default;
            Strength = 1;
        });

    /// <summary>The share of their height that the waves have now.</summary>
    public static float Strength { get; set; } = 1;

    /// <summary>The four waves, and how fast they flatten with the distance and where their foam begins.</summary>
    public static (Vector4[] Waves, Vector4 Shape) Of(Waves kind, float rain)
    {
        var calm = kind switch
        {
            Waves.Still => Still,
            Waves.Swell => Swell,
            _ => Calm,
        };
        var waves = new Vector4[4];
        for (var i = 0; i < 4; i++)
            waves[i] =
                kind == Waves.Swell
                    ? calm[i] with
                    {
                        W = calm[i].W * (1 + .35f * rain),
                    }
                    : new Vector4(
                        calm[i].X,
                        calm[i].Y,
                        float.Lerp(calm[i].Z, Windy[i].Z, rain),
                        float.Lerp(calm[i].W, Windy[i].W * (kind == Waves.Still ? .6f : 1), rain)
                    );
        return (
            waves,
            kind == Waves.Swell
                ? new Vector4(.00010f, .44f * (1 + .33f * rain), .58f * (1 + .33f * rain), 0)
                : new Vector4(UsualFlattening, float.Lerp(9, .16f, rain), float.Lerp(10, .30f, rain), 0)
        );
    }

    public static void Set(ReadOnlySpan<Vector4> waves, float flatteningWithDistance, Vector3 seenFrom)
    {
        if (current.Length != 4 || current == Calm)
            current = new Vector4[4];
        waves.CopyTo(current);
        flattening = flatteningWithDistance;
        eye = new Vector2(seenFrom.X, seenFrom.Z);
    }

    /// <summary>Height of the surface at a point, now.</summary>
    public static float HeightAt(float x, float z)
    {
        var far = Vector2.DistanceSquared(eye, new Vector2(x, z));
        var time = (float)(Clock.TimePrecise % 3600);
        var height = 0f;
        foreach (ref readonly var wave in current.AsSpan())
            height += wave.W * MathF.Sin(wave.Z * (wave.X * x + wave.Y * z) + time * MathF.Sqrt(9.8f * wave.Z) * .75f);
        return Strength * height / (1 + far * flattening);
    }

    static Vector4 Wave(float x, float z, float length, float height)
    {
        var way = Vector2.Normalize(new Vector2(x, z));
        return new Vector4(way, length, height);
    }
}
