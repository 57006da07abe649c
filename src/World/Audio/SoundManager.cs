/*
 * Plays clips through a pool of audio sources and keeps the volumes of the mixer's groups.
 * Initialize has to run before sounds get a group to run through; volumes set earlier are stored
 * and sent to the mixer then. The PlaySound overloads end in the one that takes a clip, which uses
 * the caller's source or a free one from the pool. GetAudioSource takes a source out of the pool
 * for a caller such as the reel, and ReturnAudioSource puts it back. Mute and Unmute count their
 * calls and work through the Master volume.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Audio;
using Vantor.Orvane;
using Vantor.Util;

namespace Halvik;

/// <summary>Plays everything that the game lets be heard, and holds the volumes. Main thread only.</summary>
public static class SoundManager
{
    const float Silent = MixerGroup.Silence;
    static readonly Dictionary<SoundCategory, MixerGroup?> GroupTable = [];
    /// <summary>
    /// The pool: sources that a new sound may take once they are free. Lent ones are not in it.
    /// </summary>
    static readonly List<AudioSource> createdSources = [];
    static readonly Dictionary<string, AudioClip> LoadedClips = [];
    static int createdCounter;

    static SoundManager()
    {
        FreshStart.Add(Reset);
        // This binds to the dictionary itself, so LoadedClips must be cleared and not replaced by
        // another.
        PrefabLoader.BundlesChanged += LoadedClips.Clear;
    }

    public static AudioMixer? Mixer { get; private set; }
    public static IReadOnlyDictionary<SoundCategory, MixerGroup?> Groups => GroupTable;
    public static MixerVolumes Volumes { get; private set; } = new();
    public static int MutedCount { get; private set; }

    /// <summary>Whether an advertisement fills the screen and has muted the game.</summary>
    public static bool AdVisible { get; private set; }

    /// <summary>The volume of each category in decibels.</summary>
    public sealed class MixerVolumes
    {
        /// <summary>
        /// Indexed by the category's number, which works because the enum runs from 0 without gaps.
        /// </summary>
        readonly float[] decibels = new float[Enum.GetValues<SoundCategory>().Length];

        public float this[SoundCategory category]
        {
            get => decibels[(int)category];
            set
            {
                if (decibels[(int)category] == value)
                    return;
                decibels[(int)category] = value;
                // While muted, a new Master value is stored, but the mixer still gets Silent.
                Mixer?.SetFloat(ParameterName(category), category == SoundCategory.Master && MutedCount >= 1 ? Silent : value);
            }
        }
    }

    public static void Initialize(AudioMixer mixer)
    {
        Mixer = mixer;
        foreach (var category in Enum.GetValues<SoundCategory>())
        {
            // FindGroup reads Mixer, which is why that is set first. A missing group is kept as
            // null, and its sounds then get no output group.
            GroupTable[category] = FindGroup(category);
            mixer.SetFloat(ParameterName(category), Volumes[category]);
        }
        NotificationCenter.DefaultCenter.AddObserver(WillDisplayAd, AdAdapter.AdapterWillShowModalNotification);
        NotificationCenter.DefaultCenter.AddObserver(DidHideAd, AdAdapter.AdapterDidHideModalNotification);
    }

    public static MixerGroup? FindGroup(SoundCategory category)
    {
        var group = Mixer?.FindGroup(category.ToString());
        if (group == null)
            EngineLog.Write(LogLevel.Error, $"No group for category named {category}; volume control for this category will not work.");
        return group;
    }

    /// <summary>Silences everything until each `Mute` had its `Unmute`.</summary>
    public static void Mute()
    {
        if (++MutedCount == 1)
            Volumes[SoundCategory.Master] = Silent;
    }

    public static void Unmute()
    {
        if (--MutedCount < 0)
        {
            MutedCount = 0;
            EngineLog.Write(LogLevel.Warning, "Unmute without previous matching mute");
        }
        // With two mutes, the first Unmute leaves the count at 1 and the silence in place. The
        // second brings Master to 0 decibels.
        if (MutedCount == 0)
            Volumes[SoundCategory.Master] = 0;
    }

    static void WillDisplayAd(Notification notification)
    {
        // A repeated notification must not mute again, since DidHideAd takes back only one mute.
        if (AdVisible)
            return;
        AdVisible = true;
        Mute();
    }

    static void DidHideAd(Notification notification)
    {
        if (!AdVisible)
            return;
        AdVisible = false;
        Unmute();
    }

    /// <summary>Plays an effect and returns its source; null when the effect is silent.</summary>
    public static AudioSource? PlaySound(SoundEffect effect) =>
        SoundFileMapper.GetSoundInfo(effect) is { } info ? PlaySound(info.Name, info.Category, info.Volume, info.Loop, info.Pitch) : null;

    public static AudioSource? PlaySound(string clipName, SoundCategory category, float volume, bool loop, float pitch) =>
        PlaySound(LoadSound(clipName), category, volume, loop, pitch);

    /// <summary>Plays an effect on the caller's source, which keeps its own volume and loop setting.</summary>
    public static AudioSource? PlaySound(SoundEffect effect, AudioSource source) =>
        SoundFileMapper.GetSoundInfo(effect) is { } info ? PlaySound(info.Name, info.Category, source) : null;

    /// <summary>
    /// Only the clip and the output change with the effect here; the pitch goes back to 1.
    /// </summary>
    public static AudioSource? PlaySound(string clipName, SoundCategory category, AudioSource source) =>
        PlaySound(LoadSound(clipName), category, 1, false, 1, source);

    /// <summary>Plays an effect on `target`, or on a pooled source. Volume and loop only count for a pooled one.</summary>
    public static AudioSource? PlaySound(
        AudioClip? clip,
        SoundCategory category,
        float volume,
        bool loop,
        float pitch,
        AudioSource? target = null
    )
    {
        if (clip == null)
            return null;
        var source = target.OrNull();
        if (source != null)
        {
            source.Output = Groups.GetValueOrDefault(category);
        }
        else
        {
            source = FindAvailableSourceOrCreateNew(category);
            source.Transform.Position = Vector3.Zero;
            source.Volume = volume;
            source.Loop = loop;
        }
        source.Pitch = pitch;
        source.Clip = clip;
        // Pooled sources have a controller, but a caller's own source may lack one.
        if (source.Get<AudioController>() is { } controller)
            controller.Category = category;
        // A disabled source gets its clip without playing it, and is still returned.
        if (source.Enabled)
            source.Play();
        return source;
    }

    /// <summary>The length of an effect in seconds; 0 for a silent one.</summary>
    public static float GetSoundDuration(SoundEffect effect) =>
        SoundFileMapper.GetSoundInfo(effect) is { } info && LoadSound(info.Name) is { } clip ? clip.Length : 0;

    public static AudioClip? LoadSound(string? soundName)
    {
        if (string.IsNullOrEmpty(soundName))
            return null;
        if (LoadedClips.TryGetValue(soundName, out var clip))
            return clip;
        // A failed search is not remembered, so the next request searches and logs again.
        clip = PrefabLoader.LoadObject<AudioClip>(soundName);
        if (clip == null)
            EngineLog.Write(LogLevel.Error, $"Unable to find sound named {soundName}");
        else
            LoadedClips[soundName] = clip;
        return clip;
    }

    /// <summary>Lends a source. It belongs to the caller until `ReturnAudioSource`.</summary>
    public static AudioSource GetAudioSource(SoundCategory category)
    {
        var source = FindAvailableSourceOrCreateNew(category);
        // Without this, PlaySound could take the source whenever its borrower is silent.
        createdSources.Remove(source);
        source.Clip = null;
        source.Transform.Position = Vector3.Zero;
        source.Volume = 1;
        source.Loop = false;
        source.Object.Require<AudioController>().Category = category;
        return source;
    }

    public static void ReturnAudioSource(AudioSource? source)
    {
        if (source == null)
            return;
        // Catches a source returned twice, or one that came from PlaySound and never left the
        // pool.
        if (createdSources.Contains(source))
            throw new ArgumentException("Can't return this source; already managed by sound manager");
        source.Stop();
        createdSources.Add(source);
    }

    /// <summary>Lets sounds below an object that were made for another mixer run through the game's groups of the same names.</summary>
    public static void RemapAudioSources(SceneObject root)
    {
        if (Mixer == null)
            return;
        // A source keeps its output if that already belongs to the game's mixer or if no group has
        // the same name.
        foreach (var source in root.GetAllBelow<AudioSource>())
            if (source.Output is { } output && output.Mixer != Mixer && Mixer.FindGroup(output.Name) is { } group)
                source.Output = group;
    }

    static AudioSource FindAvailableSourceOrCreateNew(SoundCategory category)
    {
        // A source that is not playing but stands past position 0 is passed over, so a sound
        // halted midway is not overwritten.
        var source = createdSources.Find(static source => source.Exists() && !source.IsPlaying && source.Position == 0);
        if (source == null)
        {
            source = new AudioSource { MinDistance = 10 };
            // The object outlives a change of scene, and the pool with it.
            new SceneObject($"Audio player {createdCounter++}", source, new AudioController()).KeepAcrossScenes();
            createdSources.Add(source);
        }
        source.Output = Groups.GetValueOrDefault(category);
        source.Pitch = 1;
        return source;
    }

    static string ParameterName(SoundCategory category) => ParameterNames[(int)category];

    /// <summary>
    /// GetNames sorts by value, so index 4 holds "UIVolume", matching UI = 4.
    /// </summary>
    static readonly string[] ParameterNames = [.. Enum.GetNames<SoundCategory>().Select(name => name + "Volume")];

    static void Reset()
    {
        GroupTable.Clear();
        createdSources.Clear();
        LoadedClips.Clear();
        Mixer = null;
        // A new object puts the volumes back to 0, so callers should read Volumes afresh and not
        // keep it.
        Volumes = new();
        MutedCount = 0;
        AdVisible = false;
        createdCounter = 0;
    }
}
