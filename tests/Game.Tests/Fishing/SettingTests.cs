using Vantor.Engine;
using Vantor.Engine.Audio;
using Vantor.Engine.Interface;

namespace Halvik.Tests.Fishing;

/// <summary>What the settings change on the water. A new one is a line in `Noticed`.</summary>
public class SettingTests : LakeTest
{
    /// <summary>What the player sees or hears of each setting, first while jigging and else in a fight; null while it cannot be told.</summary>
    static readonly Dictionary<string, Func<object?>> Noticed = new()
    {
        ["Sound volume"] = static () => Loudness("SFX_Gameplay_"),
        ["Music volume"] = static () => Loudness("MUS_"),
        ["Nature volume"] = static () => Loudness("AMB_"),
        ["kg, cm"] = static () => ScreenFinder.Find(" ft ▼") != null,
        ["Show the lure's pattern while jigging"] = static () => ScreenFinder.Find("Jig pattern") != null,
    };

    static object? Loudness(string sounds) =>
        Scenes.FindAll<AudioSource>().FirstOrDefault(source => source.IsPlaying && source.Clip!.Name.StartsWith(sounds))?.Output?.Decibels;

    /// <summary>Opens the settings, and names all that can be changed there. Of two tabs it is the one that is off.</summary>
    List<string> OpenSettings()
    {
        SettingsDialog.Show(Game);
        Play("wait .5");
        return
        [
            .. Scenes
                .FindAll<Control>()
                .Where(static control =>
                    control is Slider or Toggle and not Tab { IsOn: true } && control.Object.GetAbove<SettingsDialog>() != null
                )
                .Select(static control => control.Object.GetBelow<Text>()?.Plain ?? control.Name),
        ];
    }

    /// <summary>Casts, jigs and fights, and tells what there is to notice.</summary>
    Dictionary<string, object?> Fish()
    {
        Play(
            "down .8 .2",
            "move .8 .6 .15",
            "up",
            "wait-for WaterTransition 5",
            "wait 1",
            "down .5 .45",
            "move .4 .45 .08",
            "up",
            "wait .1"
        );
        var seen = Noticed.ToDictionary(static line => line.Key, static line => line.Value());
        Play("hook largemouthbass medium", "wait .5", "down .5 .4", "wait .5");
        foreach (var (setting, look) in Noticed)
            seen[setting] ??= look();
        Play("up");
        lake.ResetToFirstPhase(GameFishingEndReason.LineCut);
        return seen;
    }

    [Fact]
    public void Each_setting_changes_what_it_names_and_nothing_else()
    {
        StartGame(seed: 1);
        Game.Tutorials.SkipToLevel(4);
        Game.Prefs.BecomeCurrentGame();
        OpenLake();
        Play("wait-for \"Go fishing\" 5", "press \"Go fishing\"", "wait .5");
        var before = Fish();
        foreach (var setting in OpenSettings())
        {
            Play($"press \"{setting}\"", "wait .2", "press Close", "wait .5");
            var now = Fish();
            Assert.Equal(setting, string.Join(" and ", now.Keys.Where(name => !Equals(now[name], before[name]))));
            before = now;
            OpenSettings();
        }
    }
}
