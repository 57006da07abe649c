using System.Collections.Concurrent;
using Vantor.Engine;
using Vantor.Engine.Audio;

/// The game's finished sounds by name, read when they are first asked for.
public static class SoundLibrary
{
    static readonly ConcurrentDictionary<string, AudioClip?> Read = [];

    /// Null when there is no such sound.
    public static AudioClip? Find(string name) => Read.GetOrAdd(name, Load);

    static AudioClip? Load(string name)
    {
        var path = ContentFolder.PackedFile("sounds", name + ".qoa");
        return File.Exists(path) ? AudioClip.Load(path) : null;
    }
}
