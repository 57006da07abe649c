namespace Vantor.Engine.Audio;

/// <summary>A volume that many sources share. Everything in a mixer also runs through its first group.</summary>
public sealed class MixerGroup
{
    /// <summary>Volumes in decibels at or below this are silence.</summary>
    public const float Silence = -80;
    readonly MixerGroup? through;
    float gain = 1;

    internal MixerGroup(AudioMixer mixer, string name, MixerGroup? through) => (Mixer, Name, this.through) = (mixer, name, through);

    public AudioMixer Mixer { get; }
    public string Name { get; }

    /// <summary>The group's volume in decibels; 0 leaves the sound as it is.</summary>
    public float Decibels
    {
        get;
        set
        {
            field = value;
            gain = value <= Silence ? 0 : MathF.Pow(10, value / 20);
        }
    }

    internal float Gain => gain * (through?.Gain ?? 1);

    public override string ToString() => $"{Mixer.Name}/{Name}";
}

/// <summary>Named groups, each with an exposed parameter: the group's name followed by "Volume", in decibels.</summary>
public sealed class AudioMixer
{
    readonly List<MixerGroup> groups = [];

    /// <summary>The first group is the one that all others run through.</summary>
    public AudioMixer(string name, params ReadOnlySpan<string> groupNames)
    {
        Name = name;
        foreach (var group in groupNames)
            groups.Add(new MixerGroup(this, group, groups.FirstOrDefault()));
    }

    public string Name { get; }

    public MixerGroup? FindGroup(string name) => groups.Find(group => group.Name == name);

    /// <summary>Sets a group's volume by its parameter. False when there is no such parameter.</summary>
    public bool SetFloat(string parameter, float decibels)
    {
        if (FindParameter(parameter) is not { } group)
            return false;
        group.Decibels = decibels;
        return true;
    }

    public float? GetFloat(string parameter) => FindParameter(parameter)?.Decibels;

    MixerGroup? FindParameter(string parameter) => parameter.EndsWith("Volume") ? FindGroup(parameter[..^"Volume".Length]) : null;
}
