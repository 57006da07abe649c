using System.Collections.Concurrent;
using Vantor.Engine;
using Vantor.Engine.Audio;

namespace Halvik;

/// <summary>The game's finished sounds by name, read when they are first asked for.</summary>
public static class SoundLibrary
{
    static readonly ConcurrentDictionary<string, AudioClip?> Read = [];

    /// <summary>The sound of that name, or null.</summary>
    public static AudioClip? Find(string name) => Read.GetOrAdd(name, Load);

    /// <summary>Reads all sounds on another thread, since reading the music of a fight when it begins would make a frame late.</summary>
    public static void ReadAhead() =>
        App.StartJob(static () =>
        {
            if (Path.GetDirectoryName(ContentFolder.PackedFile("sounds", "MUS_Menu_Theme.qoa")) is { } folder && Directory.Exists(folder))
                foreach (var file in Directory.EnumerateFiles(folder, "*.qoa"))
                    Find(Path.GetFileNameWithoutExtension(file));
        });

    static AudioClip? Load(string name)
    {
        var path = ContentFolder.PackedFile("sounds", name + ".qoa");
        return File.Exists(path) ? AudioClip.Load(path) : null;
    }
}
