/*
 * Checks that weather settings switch the right objects and that a waking object passes its render
 * settings and wind to the scene. WeatherSettings turns on the objects listed for one weather and
 * turns off those of the others. RenderSettingsChanger and WindSettings act when their object
 * becomes active, writing to the shared SceneLight and to the camera. The scene objects are
 * fields, and xUnit creates a new instance of the class for each test.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik.Tests;

public class SettingsTests : CleanTest
{
    readonly SceneObject sun = new("Sun"),
        cloud = new("Cloud"),
        rain = new("Rain"),
        free = new("Free");

    SceneObject Add(WeatherSettings settings)
    {
        var container = new SceneObject("Weather", settings);
        Scenes.Persistent.Add(container);
        foreach (var thing in (SceneObject[])[sun, cloud, rain, free])
            Scenes.Persistent.Add(thing);
        return container;
    }

    [Fact]
    public void EachWeatherHasItsObjects()
    {
        var settings = new WeatherSettings
        {
            Weathers =
            [
                new() { Type = WeatherType.Sunny, SettingsAppliers = [sun, cloud] },
                new() { Type = WeatherType.LightRain, SettingsAppliers = [rain, null, cloud] },
                new() { Type = WeatherType.LightRain, AmbientSounds = free },
            ],
        };
        var container = Add(settings);
        // The cloud belongs to both weathers, so switching off the old one must not leave it dark
        // in the new one.
        foreach (
            var (weather, expected) in new[] { (WeatherType.LightRain, (false, true, true)), (WeatherType.Sunny, (true, true, false)) }
        )
        {
            settings.EnableSettings(weather);
            Assert.Equal(expected, (sun.Active, cloud.Active, rain.Active));
            Assert.True(container.Active && free.Active);
        }
        // No entry exists for this weather, so the listed objects go off and the container with
        // them.
        settings.EnableSettings(WeatherType.HeavyRain);
        Assert.False(sun.Active || cloud.Active || rain.Active || container.Active);
        // Both entries are returned in their order; the first has no sounds.
        Assert.Equal([null, free], settings.GetEnabledSettings(WeatherType.LightRain).Select(entry => entry.AmbientSounds));
    }

    [Fact]
    public void AWakingObjectBringsItsLightAndWind()
    {
        var wind = new WindSettings { Strength = Vector4.One };
        var camera = new Camera();
        var data = new RenderSettingsData
        {
            UpdateFogSettings = true,
            Fog = true,
            FogDensity = .5f,
            BackgroundColor = Vector4.One,
            NearClipPlane = .3f,
        };
        var look = new SceneObject("Look", wind, new RenderSettingsChanger { RenderSettings = data }) { Active = false };
        // Remembered before the object wakes, as SceneLight is shared and the test compares
        // against its earlier state.
        var (ambient, calm) = (SceneLight.AmbientSky, SceneLight.Wind);
        Scenes.Persistent.Add(new SceneObject("Camera", camera));
        Scenes.Persistent.Add(look);
        // Adding an inactive object must not change the wind yet.
        Assert.Equal(calm, SceneLight.Wind);
        look.Active = true;
        // The data asks for an update of the fog but not of the ambient light, so that one keeps
        // its old colour.
        Assert.Equal((.5f, ambient, Vector4.One), (SceneLight.FogDensity, SceneLight.AmbientSky, SceneLight.Wind));
        Assert.Equal((.3f, ClearMode.Colour, Vector4.One), (camera.Near, camera.ClearMode, camera.BackgroundColour));
        (wind.Enabled, wind.Strength) = (false, Vector4.Zero);
        wind.ResetStrength();
        // The disabled wind does not pass on its strength of zero: the scene keeps the earlier
        // value.
        Assert.Equal(Vector4.One, SceneLight.Wind);
    }
}
