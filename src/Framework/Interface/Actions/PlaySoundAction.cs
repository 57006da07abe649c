/*
 * Keeps a sound going for the length of a step by adding a temporary object with an AudioSource to
 * the active scene, or to the persistent one when none is active. Update starts one looped source
 * and holds it in audioSource until the end is reached or Finish is called, and then destroys it.
 * A step without length instead starts a source that it does not hold, set to be destroyed after
 * the clip's own length.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Audio;

namespace Vantor.Ui;

/// <summary>Plays a sound over and over for as long as the step lasts; a step without length plays it once.</summary>
public sealed class PlaySoundAction(AudioClip? sound, Vector3 position, float duration = 0) : DurationAction(duration)
{
    SceneObject? audioSource;
    bool done;

    public override bool Update(float dt)
    {
        if (!base.Update(dt))
        {
            if (sound != null && audioSource == null)
                audioSource = Start(sound, loop: true);
            return false;
        }
        if (done)
            return true;
        done = true;
        if (Duration > 0)
            Silence();
        else if (sound != null)
            Start(sound, loop: false).Destroy(sound.Length);
        return true;
    }

    /// <summary>
    /// A step without length that is finished before its first Update plays nothing, because done
    /// is then already set.
    /// </summary>
    public override void Finish()
    {
        done = true;
        Silence();
        base.Finish();
    }

    public override void Rewind()
    {
        done = false;
        base.Rewind();
    }

    SceneObject Start(AudioClip clip, bool loop)
    {
        var source = new SceneObject(
            clip.Name,
            new AudioSource
            {
                Clip = clip,
                Loop = loop,
                PlayOnEnable = true,
                Spatial = 1,
            }
        )
        {
            Transform = { Position = position },
        };
        (Scenes.Active ?? Scenes.Persistent).Add(source);
        return source;
    }

    void Silence()
    {
        audioSource.OrNull()?.Destroy();
        audioSource = null;
    }
}
