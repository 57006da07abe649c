using Vantor.Util;

/// <summary>How the player likes their game, applied.</summary>
public sealed class Prefs(SaveGame saveGame)
{
    /// <summary>Who plays the sounds hears of it.</summary>
    public static Action<PreferencesData>? VolumesChosen { get; set; }

    public SaveGame SaveGame { get; } = saveGame;
    public PreferencesData Data => SaveGame.PreferencesData;

    public void BecomeCurrentGame() => SetVolume(Data.SoundVolume, Data.MusicVolume, Data.BackgroundVolume);

    public void Vibrate()
    {
        if (Data.VibrationEnabled)
            NativeBridge.Instance?.Vibrate();
    }

    /// <summary>In decibels.</summary>
    public void SetVolume(float soundVolume, float musicVolume, float backgroundVolume)
    {
        (Data.SoundVolume, Data.MusicVolume, Data.BackgroundVolume) = (soundVolume, musicVolume, backgroundVolume);
        VolumesChosen?.Invoke(Data);
    }
}
