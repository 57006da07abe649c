/*
 * Applies the preferences kept in the save game and writes changes back to it. Data is read
 * through SaveGame each time, so this class holds no copy of the values. BecomeCurrentGame has to
 * run when a game becomes current, because the sound volumes are static and would otherwise stay
 * those of the previous game.
 */
using Vantor.Util;

/// How the player likes their game, applied.
public sealed partial class Prefs(SaveGame saveGame)
{
    public SaveGame SaveGame { get; } = saveGame;
    public PreferencesData Data => SaveGame.PreferencesData;

    public void BecomeCurrentGame() => SetVolume(Data.SoundVolume, Data.MusicVolume, Data.BackgroundVolume);

    public void Vibrate()
    {
        if (Data.VibrationEnabled)
            NativeBridge.Instance?.Vibrate();
    }

    /// In decibels.
    public void SetVolume(float soundVolume, float musicVolume, float backgroundVolume)
    {
        (Data.SoundVolume, Data.MusicVolume, Data.BackgroundVolume) = (soundVolume, musicVolume, backgroundVolume);
        SoundManager.Volumes[SoundCategory.Ambience] = backgroundVolume;
        SoundManager.Volumes[SoundCategory.Gameplay] = soundVolume;
        // Interface sounds have no setting of their own and follow the gameplay volume.
        SoundManager.Volumes[SoundCategory.UI] = soundVolume;
        SoundManager.Volumes[SoundCategory.Music] = musicVolume;
    }

    /// Remembers where the next start begins. Scenes that say nothing about that change nothing.
    public void SetLastLocation(SceneController? controller)
    {
        if (!SaveGame.Tutorials.HasSeenTutorial(Tutorial.ToFirstGame))
            controller = null;
        // The stored type tells whether the ID is a lake's or a location's. A lake map with an
        // active tournament matches no branch, so the earlier place stays.
        if (controller is null or GlobeMapController or MainMenuController)
            (Data.LastLocationType, Data.LastLocation) = (PreferencesData.SceneType.None, null);
        else if (controller is LakeMapController { Lake: { } lake, ActiveTournament: null })
            (Data.LastLocationType, Data.LastLocation) = (PreferencesData.SceneType.LakeMap, lake.ID);
        else if (controller is LakeController { Game: SoloGame game })
            (Data.LastLocationType, Data.LastLocation) = (PreferencesData.SceneType.Location, game.Location.ID);
    }
}
