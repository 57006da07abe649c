namespace Vantor.Engine.Graphics;

/// <summary>`Enable` filters the textures that repeat, such as ground and water; `ForceEnable` all that have mipmaps.</summary>
public enum AnisotropicFiltering
{
    Disable,
    Enable,
    ForceEnable,
}

/// <summary>`CloseFit` follows the shadowed place exactly; `StableFit` moves in whole texels, so that edges don't crawl.</summary>
public enum ShadowProjection
{
    CloseFit,
    StableFit,
}

/// <summary>How much work goes into a picture. The renderer reads it in every frame: a change shows in the next one.</summary>
public sealed record QualityLevel(string Name)
{
    public const float UsualShadowDistance = 40;

    /// <summary>Shaders take their `FINE` branches, and reflections have the window's size and are drawn in every frame.</summary>
    public bool IsFine { get; set; }

    /// <summary>How many of their largest mipmaps textures leave out, 0 to 3.</summary>
    public int TextureLimit { get; set; }
    public AnisotropicFiltering AnisotropicFiltering { get; set; }

    /// <summary>Samples a pixel: 0, 2, 4 or 8. A GPU that has fewer takes as many as it has.</summary>
    public int AntiAliasing { get; set; }

    /// <summary>Whether water mirrors the world; without it, it mirrors only the colour of the air.</summary>
    public bool RealtimeReflections { get; set; } = true;

    /// <summary>Particles turn to the camera's position instead of lying parallel to the picture.</summary>
    public bool BillboardsFaceCamera { get; set; }

    public ShadowProjection ShadowProjection { get; set; }

    /// <summary>How far shadows reach, 15 to 150. The farther they reach, the coarser they are.</summary>
    public float ShadowDistance { get; set; } = UsualShadowDistance;

    /// <summary>Ticks of the target frame rate that a frame lasts, 0 to 2; with 0 no frame waits.</summary>
    public int VSyncCount { get; set; } = 1;

    /// <summary>Multiplies the distances up to which fine models are shown, 0.3 to 2.</summary>
    public float LodBias { get; set; } = 1;

    /// <summary>The finest level of detail that is drawn. Models have two: from 1 on only the plain ones are seen.</summary>
    public int MaximumLodLevel { get; set; }

    /// <summary>What the distances of fine models are multiplied by, after both settings.</summary>
    public float DetailReach => MaximumLodLevel > 0 ? 0 : LodBias;
}

/// <summary>The named levels of quality, and the one in use. They last for the process.</summary>
public static class QualitySettings
{
    public const string Plain = "Plain",
        Fine = "Fine",
        Custom = "Custom";

    static readonly string[] LevelNames = [Plain, Fine, Custom];
    static QualityLevel[]? levels;
    static int? chosen;

    static QualitySettings() => FreshStart.Add(static () => (levels, chosen) = (null, null));

    /// <summary>
    /// The names of the levels. The last one, "Custom", is there to be edited; it begins as the level that suits the machine.
    /// </summary>
    public static IReadOnlyList<string> Names => LevelNames;

    /// <summary>The level in use, as an index into `Names`. Until it is set: "Fine" with a GPU, "Plain" with a software renderer.</summary>
    public static int Level
    {
        get => chosen ?? LevelOfMachine;
        set => chosen = Math.Clamp(value, 0, LevelNames.Length - 1);
    }

    public static QualityLevel Current => (levels ??= MakeLevels())[Level];

    static int LevelOfMachine => Gpu.IsSoftware ? 0 : 1;

    public static void Choose(string name) =>
        Level = Array.IndexOf(LevelNames, name) is var index and >= 0
            ? index
            : throw new ArgumentException($"No quality level is called \"{name}\".");

    static QualityLevel[] MakeLevels()
    {
        QualityLevel[] usual =
        [
            new(Plain),
            new(Fine)
            {
                IsFine = true,
                AntiAliasing = 4,
                AnisotropicFiltering = AnisotropicFiltering.Enable,
                LodBias = 1.7f,
            },
        ];
        return [.. usual, usual[LevelOfMachine] with { Name = Custom }];
    }
}
