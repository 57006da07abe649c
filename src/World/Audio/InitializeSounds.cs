using Vantor.Engine;
using Vantor.Engine.Audio;
using Vantor.Util;

/// Sits on the start-up object and hands the game's mixer to the sound manager.
public sealed class InitializeSounds : Component
{
    public required AudioMixer Mixer { get; init; }

    /// The groups that every sound of the game runs through.
    public static AudioMixer CreateGameMixer() => new("Game", "Master", "Ambience", "Gameplay", "Music", "UI");

    public void DoInitialization()
    {
        SoundManager.Initialize(Mixer);
        AudioUtil.OtherAppPlayingAudioChanged += MusicManager.HandleOtherAppPlayingAudioChanged;
        MusicManager.HandleOtherAppPlayingAudioChanged(AudioUtil.OtherAppPlayingAudio);
    }
}
