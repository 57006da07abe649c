/*
 * Plays the sound of a reel on one source borrowed from SoundManager. Setting CurrentSpeed or
 * FishTakingOff runs Check, which borrows the source and starts the Turn routine when the reel
 * begins to turn, and gives it back when it rests. Turn reads both properties on each pass and
 * swaps the clip when they ask for another.
 */
using System.Collections;
using Vantor.Engine;
using Vantor.Engine.Audio;

namespace Halvik;

/// <summary>The reel: a loop that changes with its speed, by way of a sound of speeding up or slowing down.</summary>
public sealed class ReelSoundManager : Component
{
    const float Volume = .25f;

    static readonly SoundEffect[] Speeds = [SoundEffect.ReelingSlow, SoundEffect.ReelingFast];
    static readonly SoundEffect[] Accelerations = [SoundEffect.ReelingSlow2Fast];
    static readonly SoundEffect[] Decelerations = [SoundEffect.ReelingFast2Slow];

    AudioSource? source;
    Routine? routine;

    /// <summary>How fast the reel turns, 0 to 1; negative while nobody reels.</summary>
    public float CurrentSpeed
    {
        get;
        set
        {
            field = value;
            Check();
        }
    } = -1;

    /// <summary>Whether a fish pulls line off the reel.</summary>
    public bool FishTakingOff
    {
        get;
        set
        {
            field = value;
            Check();
        }
    }

    /// <summary>The reel rests while time stands still, as behind a question.</summary>
    protected override void OnUpdate()
    {
        if (Clock.DeltaTime > 0)
            source?.Unpause();
        else
            source?.Pause();
    }

    protected override void OnDisable() => StopPlaying();

    void Check()
    {
        // Speed 0 still counts as turning and plays the slow loop; silence needs a negative speed
        // and no fish pulling.
        var turns = FishTakingOff || CurrentSpeed >= 0;
        if (turns && source == null)
            BeginPlaying();
        else if (!turns && source != null)
            StopPlaying();
    }

    void BeginPlaying()
    {
        source = SoundManager.GetAudioSource(SoundCategory.Gameplay);
        source.Volume = Volume;
        source.Loop = true;
        routine = StartRoutine(Turn(source));
    }

    void StopPlaying()
    {
        if (source == null)
            return;
        // The routine must end first, or it could go on playing on a source already lent to
        // others.
        routine?.Stop();
        source.Stop();
        SoundManager.ReturnAudioSource(source);
        source = null;
    }

    IEnumerator Turn(AudioSource reel)
    {
        var level = 0;
        SoundEffect? playing = null;
        while (true)
        {
            // With two speeds, .4 gives 0, .5 gives 1, and 1 gives 2, which is clamped to 1.
            var target = Math.Clamp((int)(CurrentSpeed * Speeds.Length), 0, Speeds.Length - 1);
            var changes = !FishTakingOff && level != target;
            // From level 0 to target 1 this picks Accelerations[0] and raises level, so the next
            // pass picks Speeds[1].
            var wanted =
                FishTakingOff ? SoundEffect.ReelingFishTakingOff
                : level < target ? Accelerations[level++]
                : level > target ? Decelerations[--level]
                : Speeds[target];
            if (wanted != playing)
            {
                playing = wanted;
                reel.Stop();
                SoundManager.PlaySound(wanted, reel);
            }
            yield return changes ? Wait.Seconds(SoundManager.GetSoundDuration(wanted)) : null;
        }
    }
}
