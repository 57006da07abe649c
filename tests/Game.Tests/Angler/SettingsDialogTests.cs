/*
 * Drives the settings dialog through its controls and checks what reaches the stored preferences,
 * the sound system and the music. The constructor opens the save of "Ann" before each test. A test
 * then shows the dialog and steps the world before it looks the dialog up with OnScreen, because
 * the checks depend on what has come on screen by then.
 */
using Vantor.Engine;
using Vantor.Engine.Audio;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik.Tests.Angler;

public sealed class SettingsDialogTests : AnglerTest
{
    public SettingsDialogTests() => Open("Ann");

    [Fact]
    public void Opening_stores_nothing_and_changes_act_at_once()
    {
        var data = Game.PreferencesData;
        (data.SoundVolume, data.MusicVolume, data.JigPatternDisplayDisabled) = (-55, -12, true);
        SettingsDialog.Show(Game);
        // The preferences are compared only after these steps, so anything the dialog wrote while
        // opening would show up.
        World.Step(30);
        Assert.Equal(
            (true, true, true, -55, -12, 0),
            (
                data.ImperialUnits,
                data.VibrationEnabled,
                data.JigPatternDisplayDisabled,
                data.SoundVolume,
                data.MusicVolume,
                data.BackgroundVolume
            )
        );

        var settings = OnScreen<SettingsDialog>()!;
        Press("kg, cm", "Show the lure's pattern while jigging");
        // Both sliders go to their minimum, which the checks below expect as -80. BackgroundVolume
        // is left alone and must stay 0.
        settings.MusicVolume.Value = settings.SoundVolume.Value = settings.MusicVolume.Min;
        // 2.2046 pounds is 1.00 kg after rounding, so the text proves that the switch of units
        // already acts.
        Assert.Equal(("1.00 kg", false), (Units.GetWeightString(2.2046f, 2, 2, true), data.JigPatternDisplayDisabled));
        Assert.Equal((-80, -80, 0), (data.MusicVolume, SoundManager.Volumes[SoundCategory.Music], data.BackgroundVolume));
        // The save must come before Start, as the volumes are then checked once more.
        Game.SaveNow();
        Start();
        SoundCategory[] silent = [SoundCategory.Music, SoundCategory.Gameplay, SoundCategory.UI];
        Assert.All(silent, static category => Assert.Equal(-80, SoundManager.Volumes[category]));
    }

    [Fact]
    public void The_slider_of_nature_plays_the_lake_in_place_of_the_music_while_it_is_held()
    {
        SettingsDialog.Show(Game);
        World.Step(50);
        var slider = OnScreen<SettingsDialog>()!.BackgroundVolume;
        Assert.Same(SoundManager.Groups.GetValueOrDefault(SoundCategory.Ambience), slider.Get<AudioSource>()!.Output);
        // Pressing comes first and releasing second, so the last round also proves that the menu
        // music returns.
        foreach (var held in (bool[])[true, false])
        {
            Pointer.Feed(slider.Box.CenterInWindow, held);
            World.Step();
            Assert.Equal(
                (held, held ? MusicSituation.Fishing : MusicSituation.MainMenu),
                (slider.Get<AudioSource>()!.IsPlaying, MusicManager.CurrentSituation)
            );
        }
    }

    [Theory]
    [InlineData(AbstractSaveManager.DataWillReloadNotification)]
    [InlineData(AbstractSaveManager.ConflictSceneWillDisplayNotification)]
    public void The_dialogs_of_a_save_go_with_it(string notification)
    {
        SettingsDialog.Show(Game);
        // Two dialogs are open, so closing only the topmost one would fail.
        CharacterAppearanceDialog.Show(Game, redisplayPlayerCard: true, initial: false);
        World.Step(30);
        NotificationCenter.DefaultCenter.PostNotification(notification, Manager);
        World.Step(2);
        Assert.Null(OnScreen<Dialog>());
        Assert.Null(StaticDialog.ActiveStaticDialog);
    }
}
