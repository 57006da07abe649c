using Vantor.Engine;
using Vantor.Engine.Audio;
using Vantor.Util;

namespace Halvik;

/// <summary>Sits on the start-up object and hands the game's mixer to the sound manager.</summary>
public sealed class InitializeSounds : Component
{
    public required AudioMixer Mixer { get; init; }

    /// <summary>The groups that every sound of the game runs through.</summary>
    public static AudioMixer CreateGameMixer() => new("Game", "Master", "Ambience", "Gameplay", "Music", "UI");

    public void DoInitialization()
    {
        SoundManager.Initialize(Mixer);
        AudioUtil.OtherAppPlayingAudioChanged += MusicManager.HandleOtherAppPlayingAudioChanged;
        MusicManager.HandleOtherAppPlayingAudioChanged(AudioUtil.OtherAppPlayingAudio);
    }
}
