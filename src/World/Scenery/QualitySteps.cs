namespace Halvik;

/// <summary>
/// What a slow lake gives up, step by step: pixels of the water's reflection, and detail of the ground. It never goes back up.
/// A size or an error of 0 means that there is no water or no ground.
/// </summary>
public sealed class QualitySteps(int waterTextureSize, float terrainPixelError)
{
    const float Slow = 25,
        Sluggish = 30,
        LargestError = 200;
    const int SmallestHalved = 256;

    /// <summary>How many times the frame rate that halving the reflection is expected to bring.</summary>
    const float WaterGain = 1.2f;

    readonly float baseError = terrainPixelError > 0 ? MathF.Max(1, terrainPixelError) : 0;
    int pixelErrorCorrections;

    public int WaterTextureSize { get; private set; } = waterTextureSize;
    public float PixelError { get; private set; } = terrainPixelError;

    /// <summary>Whether the ground is painted plainly at every distance.</summary>
    public bool UsesBaseMap { get; private set; }

    /// <summary>Judges one window of time by its frames a second. What was not shown in it is left as it is.</summary>
    public void Judge(float fps, bool isWaterShown = true, bool isTerrainShown = true)
    {
        if (fps < 0)
            return;
        if (isWaterShown && fps < Slow && WaterTextureSize >= SmallestHalved)
        {
            WaterTextureSize /= 2;
            fps *= WaterGain;
        }
        if (!isTerrainShown || baseError == 0 || fps >= Sluggish || baseError * pixelErrorCorrections >= LargestError)
            return;
        PixelError = MathF.Min(LargestError, baseError * (pixelErrorCorrections + 2));
        pixelErrorCorrections++;
        UsesBaseMap |= fps < Slow && pixelErrorCorrections >= 3;
    }
}
