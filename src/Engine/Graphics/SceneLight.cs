using System.Numerics;
using System.Runtime.InteropServices;

namespace Vantor.Engine.Graphics;

public enum AmbientMode
{
    Sky = 0,
    ThreeColours = 1,
    Flat = 3,
    Custom = 4,
}

public enum FogMode
{
    Linear = 1,
    Exponential = 2,
    ExponentialSquared = 3,
}

/// <summary>The light, the air and the water that all shaders of the world share. Colours may be brighter than 1.</summary>
public static class SceneLight
{
    [StructLayout(LayoutKind.Sequential)]
    struct Block
    {
        public Vector4 SunDirection,
            SunColour,
            SkyLight,
            SideLight,
            GroundLight,
            FogColour,
            FogSunColour,
            FogShape,
            Mist,
            Wind;
        public Vector4 WaterDeep,
            WaterMiddle,
            WaterLit,
            WaterSun;
        public Matrix4x4 WorldToShadow;
    }

    static readonly UniformBlock<Block> Shared = new("Scene");

    /// <summary>Points to the sun.</summary>
    public static Vector3 SunDirection { get; set; }
    public static Vector3 SunColour { get; set; }

    public static AmbientMode AmbientMode { get; set; }
    public static Vector3 AmbientSky { get; set; }
    public static Vector3 AmbientSides { get; set; }
    public static Vector3 AmbientGround { get; set; }

    /// <summary>The colour of the ambient light in the flat mode, which has only one.</summary>
    public static Vector3 AmbientFlat { get; set; }
    public static float AmbientIntensity { get; set; }

    public static bool Fog { get; set; }
    public static FogMode FogMode { get; set; }
    public static Vector3 FogColour { get; set; }

    /// <summary>The fog's colour in the direction of the sun.</summary>
    public static Vector3 FogSunColour { get; set; }
    public static float FogDensity { get; set; }

    /// <summary>The distance from the eye at which fog begins, in metres.</summary>
    public static float FogStart { get; set; }

    /// <summary>The distance from the eye at which linear fog hides everything, in metres.</summary>
    public static float FogEnd { get; set; }

    /// <summary>
    /// The sky's material, drawn where nothing else is; null for the camera's background colour. With a sky that colour is not even cleared
    /// to, so some renderer must paint every pixel.
    /// </summary>
    public static Material? Sky { get; set; }

    /// <summary>Low fog over the water: density per metre, how fast it thins with height, how thick it gets, clear metres.</summary>
    public static Vector4 Mist { get; set; }

    /// <summary>The scene's wind, as it was set last.</summary>
    public static Vector4 Wind { get; set; }

    /// <summary>Whether rain falls, for shaders that show it.</summary>
    public static bool Raining { get; set; }

    /// <summary>Lightning, 0 to 1: it adds to the light from above and clears the air. Shaders find it in `sunColour.w`.</summary>
    public static float Flash { get; set; }

    /// <summary>The level of the water, or null for a world without: an eye below it sees as one does under water.</summary>
    public static float? WaterLevel { get; set; }

    /// <summary>Colours of the water looking down, ahead and up.</summary>
    public static Vector3 WaterDeep { get; set; }
    public static Vector3 WaterMiddle { get; set; }
    public static Vector3 WaterLit { get; set; }

    /// <summary>How fast the water hides what is in it, per metre.</summary>
    public static float WaterDensity { get; set; }

    /// <summary>Strength of the caustics that the waves throw on things below.</summary>
    public static float Caustics { get; set; }

    /// <summary>Cross-fade from the last caustics pattern to the next, 0 to 1.</summary>
    internal static float NextPattern { get; set; }
    internal static Matrix4x4 WorldToShadow { get; set; }

    static SceneLight()
    {
        Reset();
        FreshStart.Add(Reset);
    }

    public static void Reset()
    {
        SunDirection = Vector3.Normalize(new Vector3(-.5f, .7f, -.4f));
        SunColour = new Vector3(1, .92f, .78f);
        AmbientMode = AmbientMode.ThreeColours;
        AmbientIntensity = 1;
        AmbientSky = new Vector3(.55f, .66f, .76f);
        AmbientSides = new Vector3(.50f, .54f, .52f);
        AmbientGround = new Vector3(.40f, .38f, .30f);
        AmbientFlat = new Vector3(.5f);
        Fog = false;
        FogMode = FogMode.Exponential;
        FogColour = new Vector3(.69f, .84f, .90f);
        FogSunColour = new Vector3(1, .91f, .72f);
        FogDensity = .0046f;
        FogStart = 12;
        FogEnd = 300;
        Sky = null;
        Mist = Vector4.Zero;
        Wind = new Vector4(.4f, .04f, .4f, .5f);
        WaterLevel = null;
        WaterDeep = Rgba.Hex("#052E3D");
        WaterMiddle = Rgba.Hex("#19757E");
        WaterLit = Rgba.Hex("#A2E6CB");
        WaterDensity = .066f;
        Caustics = 1;
        WorldToShadow = Matrix4x4.Identity;
        Raining = false;
        Flash = 0;
    }

    /// <summary>Clear, even light for pictures of single models. The next frame brings the scene's own light back.</summary>
    internal static void SendStudio(Vector3 towardsLight)
    {
        ShaderProgram.Keywords = ShaderKeywords.None;
        Shared.Send(
            new Block
            {
                SunDirection = new Vector4(Vector3.Normalize(towardsLight), 0),
                SunColour = new Vector4(.86f, .81f, .72f, 0),
                SkyLight = new Vector4(.74f, .80f, .86f, 0),
                SideLight = new Vector4(.66f, .68f, .68f, 0),
                GroundLight = new Vector4(.62f, .58f, .50f, 0),
            }
        );
    }

    internal static void Send()
    {
        var flat = AmbientMode == AmbientMode.Flat;
        var (flash, haze) = (new Vector3(.44f, .50f, .68f) * Flash, 1 - .6f * Flash);
        Shared.Send(
            new Block
            {
                SunDirection = new Vector4(SunDirection, 0),
                SunColour = new Vector4(SunColour + flash * .7f, Flash),
                SkyLight = new Vector4((flat ? AmbientFlat : AmbientSky) * AmbientIntensity + flash * .7f, 0),
                SideLight = new Vector4((flat ? AmbientFlat : AmbientSides) * AmbientIntensity + flash * .4f, 0),
                GroundLight = new Vector4((flat ? AmbientFlat : AmbientGround) * AmbientIntensity, 0),
                FogColour = new Vector4(FogColour + flash * .08f, NextPattern),
                FogSunColour = new Vector4(FogSunColour, 0),
                FogShape = !Fog
                    ? default
                    : FogMode switch
                    {
                        FogMode.Linear => new Vector4(0, 0, 1 / MathF.Max(.01f, FogEnd - FogStart), FogStart),
                        FogMode.ExponentialSquared => new Vector4(0, FogDensity, 0, FogStart),
                        _ => new Vector4(FogDensity * haze, 0, 0, FogStart),
                    },
                Mist = Fog ? Mist with { Z = Mist.Z * haze } : Vector4.Zero,
                Wind = Wind,
                WaterDeep = new Vector4(WaterDeep, WaterDensity),
                WaterMiddle = new Vector4(WaterMiddle, Caustics),
                WaterLit = new Vector4(WaterLit + flash * .25f, WaterLevel ?? -1e6f),
                // Water bends the light downwards.
                WaterSun = new Vector4(
                    Vector3.Normalize(
                        new Vector3(
                            SunDirection.X * .75f,
                            MathF.Sqrt(MathF.Max(0, 1 - .5625f * (1 - SunDirection.Y * SunDirection.Y))),
                            SunDirection.Z * .75f
                        )
                    ),
                    0
                ),
                WorldToShadow = WorldToShadow,
            }
        );
    }
}
