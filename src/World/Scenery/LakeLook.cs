/*
 * Turns a place's look, an hour, a weather and a water condition into the values that the shaders
 * draw with. The weather becomes one rain strength from 0 to 1, which blends the place's own
 * colours towards fixed rainy ones. Apply writes the sun, the mist and the underwater light
 * straight into the shared SceneLight and the rest into the caller's block, which goes to the
 * shaders only through Send. SetAir blends a scene's ambient light and fog in the same way, so it
 * needs the same hour and weather to match.
 */
using System.Numerics;
using System.Runtime.InteropServices;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>What the sky, the light and the water look like at one moment: the place's own look, changed by hour and weather.</summary>
[StructLayout(LayoutKind.Sequential)]
public struct LakeBlock
{
    /// <summary>
    /// The fields lie in memory in the order written and are sent as one block, so a change of
    /// order or type here needs the same change in the shaders. The fourth component of a colour
    /// often carries a value of its own, as a ripple strength does in WaterDepths.
    /// </summary>
    public Vector4 Wave0,
        Wave1,
        Wave2,
        Wave3,
        WaveShape;
    public Vector4 WaterDepths,
        WaterShallows,
        WaterFoam,
        Glitter,
        LakeMap;
    public Vector4 SkyTop,
        SkyMiddle,
        SkyHorizon,
        Streaks,
        StreakShape,
        CloudLit,
        CloudShade,
        Splash;
    public Matrix4x4 WorldToMirror;
}

public static class LakeLook
{
    static readonly UniformBlock<LakeBlock> Shared = new("Lake");

    public static void Send(in LakeBlock block) => Shared.Send(block);

    /// <summary>Sets the sun and fills in the lake's values, apart from the map and the mirror.</summary>
    public static void Apply(LakePlace place, Hour hour, WeatherType weather, WaterConditionType condition, ref LakeBlock lake)
    {
        // Splash, LakeMap and WorldToMirror are not written on this path and keep what the caller
        // has put there.
        var (sky, rain) = (place.SkyAt(hour), RainIn(weather));
        SetSun(sky, rain);
        SetSky(sky, rain, ref lake);
        SetWater(place.Water, sky, rain, condition == WaterConditionType.Murky, ref lake);
    }

    /// <summary>
    /// A weather that is not named here counts as full rain, so a new dry one needs its own case.
    /// </summary>
    static float RainIn(WeatherType weather) =>
        weather switch
        {
            WeatherType.Sunny => 0,
            WeatherType.LightRain => .42f,
            _ => 1,
        };

    /// <summary>Writes the light and the air of an hour and a weather into a scene's settings.</summary>
    public static void SetAir(RenderSettingsData air, LakePlace place, Hour hour, WeatherType weather)
    {
        var (sky, rain) = (place.SkyAt(hour), RainIn(weather));
        var (above, below) = (
            Mix(sky.Ambient[0], new Vector3(.66f, .74f, .82f), rain * .85f),
            Mix(sky.Ambient[1], new Vector3(.34f, .38f, .40f), rain * .85f)
        );
        air.UpdateAmbientSettings = air.UpdateFogSettings = air.Fog = true;
        air.AmbientMode = AmbientMode.ThreeColours;
        (air.AmbientSkyColor, air.AmbientEquatorColor, air.AmbientGroundColor) = (
            new Vector4(above, 1),
            new Vector4((above + below) / 2, 1),
            new Vector4(below, 1)
        );
        air.FogColor = new Vector4(Mix(sky.Air[0], Rgba.Hex("#7E939F"), rain * .9f), 1);
        // The goal is the larger of two hazes, so rain can thicken the air but not clear it: in
        // light rain .004 becomes .0065, while .02 stays.
        air.FogDensity = float.Lerp(sky.Haze, MathF.Max(sky.Haze, .0100f), rain);
        air.FogStartDistance = 12;
        air.BackgroundColor = air.FogColor;
    }

    static void SetSun(SkyLook sky, float rain)
    {
        var (bearing, height) = (sky.Sun.X * Maths.ToRadians, sky.Sun.Y * Maths.ToRadians);
        // Bearing 0 points along +Z and 90 along +X; height counts up from the horizon. Bearing 90
        // with height 30 gives (.87, .5, 0).
        var sun = new Vector3(MathF.Sin(bearing) * MathF.Cos(height), MathF.Sin(height), MathF.Cos(bearing) * MathF.Cos(height));
        // When clouds cover the sun, the light comes from high up.
        SceneLight.SunDirection = Vector3.Normalize(Vector3.Lerp(sun, new Vector3(sun.X * .4f, .85f, sun.Z * .4f), rain));
        SceneLight.SunColour = Vector3.Lerp(sky.SunColour * sky.SunPower, Grey(sky.SunColour) * new Vector3(.34f, .38f, .42f), rain);
        SceneLight.FogSunColour = Mix(sky.Air[1], Rgba.Hex("#A3B7BE"), rain * .95f);
        var mist = new Vector4(sky.Mist[0], sky.Mist[1], sky.Mist[2], 25);
        SceneLight.Mist = Vector4.Lerp(mist, new Vector4(MathF.Max(mist.X, .017f), .06f, MathF.Max(mist.Z, .78f), 25), rain);
        SceneLight.Raining = rain > 0;
    }

    static void SetSky(SkyLook sky, float rain, ref LakeBlock lake)
    {
        lake.SkyTop = new Vector4(Mix(sky.Colours[0], Rgba.Hex("#667F90"), rain * .92f), 0);
        lake.SkyMiddle = new Vector4(Mix(sky.Colours[1], Rgba.Hex("#8299A6"), rain * .92f), 0);
        lake.SkyHorizon = new Vector4(Mix(sky.Colours[2], Rgba.Hex("#A9BCC2"), rain * .95f), 0);
        lake.Streaks = new Vector4(Mix(sky.Colours[3], Rgba.Hex("#7B919D"), rain), float.Lerp(sky.Streaks[2], .75f, rain));
        // The last component is a switch and not a blend: it drops to 0 with the lightest rain.
        lake.StreakShape = new Vector4(
            float.Lerp(sky.Streaks[0], .36f, rain),
            float.Lerp(sky.Streaks[1], .22f, rain),
            sky.Glow * (1 - rain),
            rain > 0 ? 0 : 1
        );
        lake.CloudLit = new Vector4(Mix(sky.Clouds[0], Rgba.Hex("#9FB0BA"), rain), 0);
        lake.CloudShade = new Vector4(Mix(sky.Clouds[1], Rgba.Hex("#5F7482"), rain), 0);
    }

    static void SetWater(WaterLook water, SkyLook sky, float rain, bool murky, ref LakeBlock lake)
    {
        var (deep, shallow) = (water.Deep, water.Shallow);
        // Mud goes in before the rain, so that rain greys the muddied colours too.
        if (murky)
            (deep, shallow) = (Mix(deep, new Vector3(.16f, .19f, .10f), .36f), Mix(shallow, new Vector3(.42f, .42f, .24f), .36f));
        lake.WaterDepths = new Vector4(
            Mix(deep, Rgba.Hex("#285766"), rain * .55f),
            float.Lerp(water.Ripples.X, MathF.Max(water.Ripples.X, .26f), rain)
        );
        lake.WaterShallows = new Vector4(
            Mix(shallow, Rgba.Hex("#5E9494"), rain * .55f),
            float.Lerp(water.Ripples.Y, MathF.Max(water.Ripples.Y, .20f), rain)
        );
        lake.WaterFoam = new Vector4(Mix(water.Foam, Rgba.Hex("#DCE8EA"), rain), water.Mirror);
        lake.Glitter = new Vector4(water.Glitter * (1 - rain * .85f), rain, 0, 0);
        var (waves, shape) = LakeWaves.Of(water.Waves, rain);
        lake.Wave0 = waves[0];
        lake.Wave1 = waves[1];
        lake.Wave2 = waves[2];
        lake.Wave3 = waves[3];
        lake.WaveShape = shape;

        SceneLight.WaterLevel = 0;
        var dim = 1 - .18f * rain;
        var mud = murky ? .18f : 0;
        SceneLight.WaterDeep = Mix(water.Under[0], new Vector3(.17f, .22f, .10f), mud) * dim;
        SceneLight.WaterMiddle = Mix(water.Under[1], new Vector3(.50f, .58f, .28f), mud) * dim;
        SceneLight.WaterLit =
            Mix(water.Under[2], new Vector3(.80f, .82f, .50f), mud) * (1 - .15f * rain) * Vector3.Lerp(Vector3.One, sky.SunColour, .12f);
        // Density is the inverse of the sight, which must not be zero. Murky water cuts a sight of
        // 10 to 7.2 and so raises the density from .1 to .139.
        SceneLight.WaterDensity = 1 / (water.Sight * (murky ? .72f : 1));
        SceneLight.Caustics = (1 - rain * .9f) * (murky ? .5f : 1);
    }

    static Vector3 Mix(Vector3 from, Vector3 to, float t) => Vector3.Lerp(from, to, t);

    /// <summary>
    /// Weighs the channels by how bright they look and holds the result at .8 or more, so that a
    /// dim or deeply coloured sun still leaves light under the clouds.
    /// </summary>
    static Vector3 Grey(Vector3 colour) => new(MathF.Max(.8f, Vector3.Dot(colour, new Vector3(.3f, .59f, .11f))));
}
