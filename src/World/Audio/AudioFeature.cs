/*
 * Makes chosen sound preferences audible: Register hands SetVolumes to Prefs, and SetVolumes
 * copies the values into SoundManager.Volumes.
 */
namespace Halvik;

public static class AudioFeature
{
    public static void Register()
    {
        UIButtonAudioTrigger.Register();
        Prefs.VolumesChosen = SetVolumes;
    }

    static void SetVolumes(PreferencesData chosen)
    {
        SoundManager.Volumes[SoundCategory.Ambience] = chosen.BackgroundVolume;
        SoundManager.Volumes[SoundCategory.Gameplay] = chosen.SoundVolume;
        // One chosen sound volume serves both gameplay and interface.
        SoundManager.Volumes[SoundCategory.UI] = chosen.SoundVolume;
        SoundManager.Volumes[SoundCategory.Music] = chosen.MusicVolume;
    }
}
