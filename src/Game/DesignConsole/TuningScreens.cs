/*
 * Puts sliders and toggles on the shared tuning object and the mixer volumes, so a change takes
 * hold in memory as soon as it is made. The game play page leads to the fishing and camera pages,
 * while the audio page stands by itself. Most controls get a reference to the tuned field and need
 * no further step. The test server switch also has to tell the current save, and the volumes are
 * written through a callback.
 */
using Vantor.DesignConsole;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>The numbers of the tuning table and the mixer, turned while the game runs.</summary>
public static class TuningScreens
{
    /// <summary>
    /// The controls take its members by reference, so these have to remain writable fields; turning
    /// one into an ordinary property would stop its control from compiling.
    /// </summary>
    static GameplayConfigurationConstants Tuning => GameplayConfigurationConstants.Instance;

    public static DesignConsoleScreen GamePlayScreen() =>
        new(
            "Game Play",
            static (form, console) =>
            {
                console.Link("Camera Controls", CameraControlsScreen);
                console.Link("Fishing", GamePlayFishingScreen);
                form.Toggle("Hide 3D UI Elements", ref Tuning.HideFishing3DUI);
                form.Toggle("Hide Fish Weight", ref Tuning.HideFishWeight);
                form.Toggle("Allow access to beta lakes", ref Tuning.ShowBetaLakesInNonBeta);
                // Remembers the value from before the toggle, so that the database is switched
                // only in the pass where it changes, say from false to true, and not on each draw.
                // With no save manager yet, the setting changes but there is no save to switch.
                var usedTestServer = Tuning.UseTestTeamPlayServer;
                form.Toggle("Use Test Team Play Server", ref Tuning.UseTestTeamPlayServer);
                if (Tuning.UseTestTeamPlayServer != usedTestServer)
                    HalvikSaveManager.Instance?.CurrentSaveGame.TeamPlay.SwitchDatabase(Tuning.UseTestTeamPlayServer);
            }
        );

    static DesignConsoleScreen GamePlayFishingScreen()
    {
        // Kept outside the drawing lambda, so the names last while this page exists; a newly built
        // page starts with none.
        var usedNames = new List<string>();
        return new(
            "Fishing",
            (form, _) =>
            {
                form.Text("<b>Fish</b>");
                // The jump sliders pair a duration with a time scale. The scale runs from .1 to 1,
                // so it cannot be set to 0 here.
                form.Slider("Big Jump Duration", ref Tuning.FishBigJumpDuration, .1f, 2.5f);
                form.Slider("Big Jump Time Scale", ref Tuning.FishBigJumpTimeScale, .1f, 1);
                form.Slider("Little Jump Duration", ref Tuning.FishLittleJumpDuration, .1f, 2.5f);
                form.Slider("Little Jump Time Scale", ref Tuning.FishLittleJumpTimeScale, .1f, 1);
                // The names given so far go back into the generator as those already used, and the
                // result joins them. The list is drawn at the end of the page, so a new name shows
                // in the same pass.
                if (form.Button("Generate Name"))
                    usedNames.Add(Fish.RandomLegendaryName(usedNames));
                form.Text("<b>Lure</b>");
                // The two radii are set independently and their ranges overlap between 1 and 2;
                // nothing here ties one to the other.
                form.Slider("Base Attraction Radius", ref Tuning.LureBaseAttractionRadius, 1, 6);
                form.Slider("Strike Attraction Radius", ref Tuning.LureStrikeRadius, .1f, 2);
                form.Text("<b>Fighting</b>");
                // The four sizes have separate fields with the same range, so changing one leaves
                // the others alone.
                form.Slider("Medium Fish Boost Time", ref Tuning.MediumQTEDuration, .5f, 2);
                form.Slider("Large Fish Boost Time", ref Tuning.LargeQTEDuration, .5f, 2);
                form.Slider("Monster Fish Boost Time", ref Tuning.MonsterQTEDuration, .5f, 2);
                form.Slider("Legendary Fish Boost Time", ref Tuning.LegendaryQTEDuration, .5f, 2);
                usedNames.ForEach(form.Text);
            }
        );
    }

    static DesignConsoleScreen CameraControlsScreen() =>
        new(
            "Camera Controls",
            static (form, _) =>
            {
                form.Text("<b>On cast</b>");
                form.Slider("Time Scale When Slowed", ref Tuning.CameraOnCastTimeScaleWhenSlowed, .01f, 1);
                // Three distances with two speeds between them: one speed for the way from start
                // to middle, one from middle to end. The distances share one range, and no order
                // among them is enforced.
                form.Slider("Start Distance", ref Tuning.CameraOnCastStartDistance, .1f, 10);
                form.Slider("Start To Mid Speed", ref Tuning.CameraOnCastStartToMidSpeed, 1, 20);
                form.Slider("Mid Distance", ref Tuning.CameraOnCastMidDistance, .1f, 10);
                form.Slider("Mid To End Speed", ref Tuning.CameraOnCastMidToEndSpeed, 1, 20);
                form.Slider("End Distance", ref Tuning.CameraOnCastEndDistance, .1f, 10);
                form.Text("<b>Jigging</b>");
                form.Slider("Distance", ref Tuning.CameraJiggingDistance, .1f, 10);
                form.Slider("FOV", ref Tuning.CameraJiggingZoomFOV, 1, 90);
                form.Slider("Zoom Speed", ref Tuning.CameraJiggingZoomSpeed, 1, 100);
                form.Slider("Follow Smooth Time", ref Tuning.CameraJiggingFollowSmoothTime, 0, 3);
                form.Slider("Vertical Angle", ref Tuning.CameraJiggingVerticalAngle, -1, 1);
                form.Text("<b>Surface Lure Jigging</b>");
                // Surface lures have their own copy of the jigging values, so tuning the group
                // above does not alter them. The cutoff belongs to this group alone and is zero or
                // negative.
                form.Slider("Depth Cutoff", ref Tuning.CameraJiggingSurfaceDepth, -3, 0);
                form.Slider("Distance", ref Tuning.CameraJiggingSurfaceDistance, .1f, 10);
                form.Slider("FOV", ref Tuning.CameraJiggingSurfaceZoomFOV, 1, 90);
                form.Slider("Zoom Speed", ref Tuning.CameraJiggingSurfaceZoomSpeed, 1, 100);
                form.Slider("Follow Smooth Time", ref Tuning.CameraJiggingSurfaceFollowSmoothTime, 0, 3);
                form.Slider("Vertical Angle", ref Tuning.CameraJiggingSurfaceVerticalAngle, -1, 1);
                form.Text("<b>Fighting</b>");
                form.Slider("FOV", ref Tuning.CameraFightingZoomFOV, 1, 90);
                form.Slider("Zoom Speed", ref Tuning.CameraFightingZoomSpeed, 1, 100);
                // The normal distance and the two jump distances share one range, which makes
                // their values directly comparable.
                form.Slider("Distance to Fish", ref Tuning.CameraFightingDistance, .5f, 5);
                form.Slider("Distance While Big Jumping", ref Tuning.CameraFightingDistanceBigJump, .5f, 5);
                form.Slider("Distance While Little Jumping", ref Tuning.CameraFightingDistanceLittleJump, .5f, 5);
                form.Slider("Follow Smooth Time", ref Tuning.CameraFightingPositionSmoothTime, 0, 1.5f);
                // Held as a fraction despite the label: a quarter is .25, and the upper end of .5
                // is one half.
                form.Slider("Screen Edge Percent", ref Tuning.CameraFightingScreenPercentEdge, 0, .5f);
                form.Slider("Screen Edge Extra on Bottom", ref Tuning.CameraFightingScreenPercentAddedFromBottom, 0, .5f);
                form.Slider("Rotation Smooth Time", ref Tuning.CameraFightingRotationSmoothTime, 0, 1.5f);
            }
        );

    /// <summary>The page of the volumes, in decibels.</summary>
    public static DesignConsoleScreen AudioScreen() =>
        new(
            "Design Console Audio Screen",
            static (form, _) =>
            {
                // Walks the enum, so a new category gets its slider without a change here,
                // provided the volumes can be indexed by it. In decibels 0 leaves the level as it
                // is, 20 is ten times the amplitude and -80 one ten-thousandth of it.
                foreach (var category in Enum.GetValues<SoundCategory>())
                    form.Slider($"{category}", SoundManager.Volumes[category], -80, 20, volume => SoundManager.Volumes[category] = volume);
            }
        );
}
