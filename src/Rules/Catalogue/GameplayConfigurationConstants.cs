using Vantor.Engine;
using Vantor.Util;

namespace Halvik;

/// <summary>
/// Tuning values that are not in the catalogue. Test devices can edit them and keep whole sets; read `Instance` at each use.
/// Metres, seconds and degrees; a slope is a height as a factor of the distance.
/// </summary>
public sealed class GameplayConfigurationConstants : DefaultGameplayConfigurationConstants
{
    public float DefaultTournamentOutingLength = 600;

    // The camera that flies along with a cast.
    public float CameraOnCastTimeScaleWhenSlowed = .27f;
    public float CameraOnCastStartDistance = 3.75f;
    public float CameraOnCastStartToMidSpeed = 8.75f;
    public float CameraOnCastMidDistance = 1.5f;
    public float CameraOnCastMidToEndSpeed = 5.45f;
    public float CameraOnCastEndDistance = 3.37f;

    // The camera behind a lure in the water, and behind one that swims at the surface.
    public float CameraJiggingDistance = 1;
    public float CameraJiggingZoomFOV = 65;
    public float CameraJiggingZoomSpeed = 23.9f;
    public float CameraJiggingFollowSmoothTime = .55f;
    public float CameraJiggingHorizontalAngle = 175;

    /// <summary>A slope, in spite of the name.</summary>
    public float CameraJiggingVerticalAngle = .4f;

    /// <summary>The height above which a lure counts as one for the surface.</summary>
    public float CameraJiggingSurfaceDepth = -2;
    public float CameraJiggingSurfaceDistance = 1.35f;
    public float CameraJiggingSurfaceZoomFOV = 65;
    public float CameraJiggingSurfaceZoomSpeed = 23.9f;
    public float CameraJiggingSurfaceFollowSmoothTime = .25f;

    /// <summary>A slope, in spite of the name.</summary>
    public float CameraJiggingSurfaceVerticalAngle = -.15f;

    /// <summary>A slope, in spite of the name.</summary>
    public float CameraCaughtVerticalAngle = .4f;

    // The camera of the fight.
    public float CameraFightingDistance = 2.3f;
    public float CameraFightingDistanceBigJump = 3.5f;
    public float CameraFightingDistanceLittleJump = 1.5f;

    /// <summary>The shares of the screen that the fight's camera keeps free at the edges.</summary>
    public float CameraFightingScreenPercentEdge = .35f;
    public float CameraFightingScreenPercentAddedFromBottom = .24f;
    public float CameraFightingPositionSmoothTime = .25f;
    public float CameraFightingRotationSmoothTime = .2f;
    public float CameraFightingZoomFOV = 65;
    public float CameraFightingZoomSpeed = 23.9f;

    public float FishBigJumpDuration = .75f;
    public float FishBigJumpTimeScale = .5f;
    public float FishLittleJumpDuration = .2f;
    public float FishLittleJumpTimeScale = .2f;

    /// <summary>Hides the glow rings on the lure and the sonar rings on fish.</summary>
    public bool HideFishing3DUI;

    /// <summary>Hides the weight of a hooked fish, which only test devices show.</summary>
    public bool HideFishWeight;

    /// <summary>The radius in which a lure attracts fish, before the power of a jig and the accuracy of the cast enlarge it.</summary>
    public float LureBaseAttractionRadius = 4;

    /// <summary>An interested fish strikes within this distance times the lure's attraction.</summary>
    public float LureStrikeRadius = .85f;
    public int TidehaulFishCount = 3;

    // Camera effects under water.
    public bool ShowVignette;
    public bool ShowBlur;
    public bool ShowDOF;
    public bool ShowTwirlAndVortex;

    // How long a dart can be answered, by the size of the fish.
    public float MediumQTEDuration = 1.5f;
    public float LargeQTEDuration = 1.35f;
    public float MonsterQTEDuration = 1.05f;
    public float LegendaryQTEDuration = .675f;

    public bool ShowBetaLakesInNonBeta;
    public bool UseTestTeamPlayServer;

    static GameplayConfigurationConstants? instance;

    static GameplayConfigurationConstants() => FreshStart.Add(() => instance = null);

    public static GameplayConfigurationConstants Instance
    {
        get
        {
            if (instance == null)
                Initialize();
            return instance!;
        }
    }

    /// <summary>Loads the values from the slot that was chosen on this device, or the defaults.</summary>
    public static void Initialize() =>
        instance = GameplayConfigurationConstantsManager.Initialize<GameplayConfigurationConstants>(
            Preferences.GetInt(GameplayConfigurationConstantsManager.PlayerPrefsSaveSlotKey, -1)
        );

    public override GameplayConfigurationConstantsManager.IConstants ResetToDefaults() => instance = new();

    public override GameplayConfigurationConstantsManager.IConstants LoadFromInstance(
        GameplayConfigurationConstantsManager.IConstants loadedInstance
    ) => instance = loadedInstance as GameplayConfigurationConstants ?? new();
}
