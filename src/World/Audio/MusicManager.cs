using Vantor.Engine;
using Vantor.Engine.Audio;

namespace Halvik;

/// <summary>Plays the music that belongs to the situation. Screens only say where the player is.</summary>
public static class MusicManager
{
    static MusicSituation currentSituation;
    static AudioSource? source;
    static Playback? track;

    static MusicManager() => FreshStart.Add(Reset);

    /// <summary>The source that the music plays on; null when none plays, as the source may serve another sound by then.</summary>
    public static AudioSource? PlayingMusicSource => track is { IsOver: false } ? source : null;

    /// <summary>Whether another program plays music, so that the game's own is silent.</summary>
    public static bool OtherAppPlayingAudio { get; private set; }

    public static MusicSituation CurrentSituation
    {
        get => currentSituation;
        set
        {
            if (value == MusicSituation.Previous || value == currentSituation)
                return;
            var before = GetMusicResourceName(currentSituation);
            currentSituation = value;
            if (GetMusicResourceName(value) != before)
                StartPlayingMusic();
        }
    }

    public static string? GetMusicResourceName(MusicSituation situation) =>
        situation switch
        {
            MusicSituation.MainMenu or MusicSituation.WorldMap or MusicSituation.LakeMap => "MUS_Menu_Theme",
            MusicSituation.NormalFish or MusicSituation.LuckyFish or MusicSituation.LegendaryFish => "MUS_Gameplay_FishHooked",
            MusicSituation.LevelUp => "MUS_LevelUp",
            _ => null,
        };

    public static float GetVolume() => currentSituation is >= MusicSituation.NormalFish and <= MusicSituation.LevelUp ? 1 : .5f;

    public static bool Loops() => currentSituation != MusicSituation.LevelUp;

    public static void StartPlayingMusic()
    {
        StopPlayingMusic();
        if (OtherAppPlayingAudio || GetMusicResourceName(currentSituation) is not { } name)
            return;
        // A fanfare starts as a loop too: other sounds that begin while the output is paused are never heard.
        source = SoundManager.PlaySound(name, SoundCategory.Music, GetVolume(), true, 1);
        source?.Loop = Loops();
        track = source?.Playback;
    }

    public static void StopPlayingMusic()
    {
        track?.Stop();
        (source, track) = (null, null);
    }

    public static void HandleOtherAppPlayingAudioChanged(bool otherAppPlayingAudio)
    {
        OtherAppPlayingAudio = otherAppPlayingAudio;
        if (otherAppPlayingAudio)
            StopPlayingMusic();
        else
            StartPlayingMusic();
    }

    static void Reset()
    {
        currentSituation = MusicSituation.BeforeLaunch;
        source = null;
        track = null;
        OtherAppPlayingAudio = false;
    }
}
