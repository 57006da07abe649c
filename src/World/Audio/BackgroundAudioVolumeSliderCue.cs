using Vantor.Engine;
using Vantor.Engine.Audio;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>While the slider on its object is held, the music gives way to the audio sources there: one hears what one sets.</summary>
public sealed class BackgroundAudioVolumeSliderCue : Component
{
    Slider slider = null!;
    bool isHeld;

    /// <summary>Gives a slider the cue, with the sounds of a lake.</summary>
    public static Slider AddTo(Slider slider)
    {
        slider.Object.Add(
            new AudioSource
            {
                Clip = SoundLibrary.Find("AMB_Lake"),
                Loop = true,
                PlayOnEnable = true,
                Enabled = false,
                Output = SoundManager.Groups.GetValueOrDefault(SoundCategory.Ambience),
            }
        );
        slider.Object.Add(new BackgroundAudioVolumeSliderCue());
        return slider;
    }

    protected override void OnCreate() => slider = Object.Require<Slider>();

    protected override void OnUpdate() => Hold(slider.IsPressed);

    protected override void OnDisable() => Hold(false);

    void Hold(bool held)
    {
        if (isHeld == held)
            return;
        isHeld = held;
        MusicManager.CurrentSituation = held ? MusicSituation.Fishing : MusicSituation.MainMenu;
        foreach (var source in Object.Components.OfType<AudioSource>())
            source.Enabled = held;
    }
}
