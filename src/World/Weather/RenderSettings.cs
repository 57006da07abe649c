using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>The light, the air and the sky of a scene, and how far its camera sees. Colours are red, green, blue and alpha.</summary>
public sealed class RenderSettingsData
{
    static readonly Vector4 Grey = new(.5f, .5f, .5f, 1);

    public bool UpdateAmbientSettings { get; set; }
    public Vector4 AmbientSkyColor { get; set; }
    public Vector4 AmbientEquatorColor { get; set; }
    public Vector4 AmbientGroundColor { get; set; }
    public float AmbientIntensity { get; set; } = 1;
    public Vector4 AmbientLight { get; set; }
    public AmbientMode AmbientMode { get; set; }

    public bool UpdateFogSettings { get; set; }
    public bool Fog { get; set; }
    public FogMode FogMode { get; set; } = FogMode.Exponential;
    public Vector4 FogColor { get; set; }
    public float FogDensity { get; set; }
    public float FogStartDistance { get; set; }
    public float FogEndDistance { get; set; }

    public float NearClipPlane { get; set; } = .12f;
    public float FarClipPlane { get; set; } = 1000;
    public Vector4 BackgroundColor { get; set; }

    /// <summary>A material of the sky shader. Without one the background colour is all there is.</summary>
    public Material? Skybox { get; set; }

    /// <summary>The colour that the sky is tinted with; grey leaves it as it is.</summary>
    public Vector4 SkyboxTint { get; set; } = Grey;

    public void Apply(Camera? camera)
    {
        if (UpdateAmbientSettings)
        {
            SceneLight.AmbientSky = Rgb(AmbientSkyColor);
            SceneLight.AmbientSides = Rgb(AmbientEquatorColor);
            SceneLight.AmbientGround = Rgb(AmbientGroundColor);
            SceneLight.AmbientIntensity = AmbientIntensity;
            SceneLight.AmbientFlat = Rgb(AmbientLight);
            SceneLight.AmbientMode = AmbientMode;
        }
        if (UpdateFogSettings)
        {
            SceneLight.Fog = Fog;
            SceneLight.FogMode = FogMode;
            SceneLight.FogColour = Rgb(FogColor);
            SceneLight.FogDensity = FogDensity;
            SceneLight.FogStart = FogStartDistance;
            SceneLight.FogEnd = FogEndDistance;
        }
        Skybox?.Set("tint", SkyboxTint);
        SceneLight.Sky = Skybox;
        if (!camera.Exists())
            return;
        (camera.Near, camera.Far, camera.BackgroundColour) = (NearClipPlane, FarClipPlane, BackgroundColor);
        camera.ClearMode = Skybox != null ? ClearMode.Sky : ClearMode.Colour;
    }

    /// <summary>Takes everything from the scene as it is, as a starting point for new settings.</summary>
    public void Update()
    {
        UpdateAmbientSettings = true;
        UpdateFogSettings = true;
        AmbientSkyColor = Rgba(SceneLight.AmbientSky);
        AmbientEquatorColor = Rgba(SceneLight.AmbientSides);
        AmbientGroundColor = Rgba(SceneLight.AmbientGround);
        AmbientIntensity = SceneLight.AmbientIntensity;
        AmbientLight = Rgba(SceneLight.AmbientFlat);
        AmbientMode = SceneLight.AmbientMode;
        Fog = SceneLight.Fog;
        FogMode = SceneLight.FogMode;
        FogColor = Rgba(SceneLight.FogColour);
        FogDensity = SceneLight.FogDensity;
        FogStartDistance = SceneLight.FogStart;
        FogEndDistance = SceneLight.FogEnd;
        Skybox = SceneLight.Sky;
        if (Camera.Main is { } camera)
            (NearClipPlane, FarClipPlane, BackgroundColor) = (camera.Near, camera.Far, camera.BackgroundColour);
    }

    static Vector3 Rgb(Vector4 colour) => new(colour.X, colour.Y, colour.Z);

    static Vector4 Rgba(Vector3 colour) => new(colour, 1);
}

/// <summary>Gives the scene its light, air and sky whenever its object wakes up.</summary>
public sealed class RenderSettingsChanger : Component
{
    /// <summary>The camera that is changed; null for the main camera.</summary>
    public Camera? MyCamera { get; set; }
    public required RenderSettingsData RenderSettings { get; init; }

    protected override void OnEnable()
    {
        if (!MyCamera.Exists())
            MyCamera = Camera.Main;
        RenderSettings.Apply(MyCamera);
    }

    protected override void OnStart() => OnEnable();
}
