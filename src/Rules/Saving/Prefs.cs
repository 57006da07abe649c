using Vantor.Util;

namespace Halvik;

/// <summary>Applies what the player chose in the settings.</summary>
public sealed class Prefs(SaveGame saveGame)
{
    /// <summary>Called when the volumes have changed; the sound manager sets it.</summary>
    public static Action<PreferencesData>? VolumesChosen { get; set; }

    public SaveGame SaveGame { get; } = saveGame;
    public PreferencesData Data => SaveGame.PreferencesData;

    public void BecomeCurrentGame() => SetVolume(Data.SoundVolume, Data.MusicVolume, Data.BackgroundVolume);

    public void Vibrate()
    {
        if (Data.VibrationEnabled)
            NativeBridge.Instance?.Vibrate();
    }

    /// <summary>Stores and applies the volumes, in decibels.</summary>
    public void SetVolume(float soundVolume, float musicVolume, float backgroundVolume)
    {
        (Data.SoundVolume, Data.MusicVolume, Data.BackgroundVolume) = (soundVolume, musicVolume, backgroundVolume);
        VolumesChosen?.Invoke(Data);
    }
}
