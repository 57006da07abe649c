using Vantor.Engine;

namespace Halvik;

/// <summary>Keeps the sounds of a place audible while the place is not drawn.</summary>
sealed class DisplacedSounds
{
    readonly List<(SceneObject Sound, SceneObject? Parent)> sounds = [];

    public void Displace(IEnumerable<SceneObject> displaced)
    {
        PutBack();
        foreach (var sound in displaced)
        {
            sounds.Add((sound, sound.Parent));
            sound.SetParent(null);
        }
    }

    public void PutBack()
    {
        foreach (var (sound, parent) in sounds)
            sound.SetParent(parent);
        sounds.Clear();
    }
}
