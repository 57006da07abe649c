using Vantor.Engine;
using Vantor.Engine.Audio;

namespace Vantor.Util;

/// <summary>Finds out whether another program plays music, and plays a sound outside the game's mixer.</summary>
public static class AudioUtil
{
    static AudioUtil() => FreshStart.Add(static () => (OtherAppPlayingAudio, OtherAppPlayingAudioChanged) = (false, null));

    public static bool OtherAppPlayingAudio { get; set; }
    public static event Action<bool>? OtherAppPlayingAudioChanged;

    /// <summary>Begins to check for other music whenever the player comes back to the game.</summary>
    public static void Initialize()
    {
        Zereze.Instance.OnFocus += UpdateOtherAppPlayingAudio;
        UpdateOtherAppPlayingAudio();
    }

    public static void UpdateOtherAppPlayingAudio()
    {
        var before = OtherAppPlayingAudio;
        try
        {
            OtherAppPlayingAudio = NativeBridge.Instance?.IsOtherMusicActive ?? false;
        }
        catch (Exception e)
        {
            EngineLog.Write(LogLevel.Exception, e.ToString());
        }
        if (OtherAppPlayingAudio != before)
            OtherAppPlayingAudioChanged?.Invoke(OtherAppPlayingAudio);
    }

    /// <summary>Plays a clip equally loud from everywhere.</summary>
    public static void Play2DClip(AudioClip clip)
    {
        var source = new AudioSource { Clip = clip };
        Scenes.Persistent.Add(new SceneObject("One Shot Audio", source));
        source.Play();
        source.Object.Destroy(clip.Length);
    }
}
