/*
 * Turns effect records, looked up by name, into scene objects that are ready to play. `Make`
 * builds one effect from the packages, sounds and particles of its record, and `AddTo` does the
 * same and hangs the result under a parent. `MakeSequence` builds a holder and fills it through
 * `AddTo` with one effect for each step. The records are shared by all effects made from them, so
 * they must stay unchanged. `FindMistakes` checks a record without building anything.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Audio;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>Makes effects from their records in content/effects.</summary>
public static class EffectLibrary
{
    public const string Default = "Default SFX Object";
    public const string CoinLands = "CoinLands",
        PearlLands = "PearlLands",
        SignShakes = "SignShakes";

    /// <summary>Effects of kept fish: toggled while a fish is lifted from its slot, and triggered when it turns into money.</summary>
    public const string FishLifts = "FishLifts",
        FishBursts = "FishBursts";

    /// <summary>The sequence in which a lock bursts open.</summary>
    public const string LockBursts = "LockBursts";

    static readonly FreshLazy<SortedDictionary<string, EffectRecord>> Records = new(static () =>
        ModelRecords.Read<EffectRecord>("effects")
    );

    public static IReadOnlyDictionary<string, EffectRecord> All => Records.Value;

    /// <summary>Puts an effect in the middle of an object, which is its anchor unless the controller is given another one.</summary>
    public static SFXPackageController AddTo(SceneObject parent, string name)
    {
        // An unknown name throws in `Make`, before the parent is touched.
        var effect = Make(name);
        parent.Add(effect.Object);
        return effect;
    }

    /// <summary>An effect on an object of its own, in no scene yet.</summary>
    public static SFXPackageController Make(string name)
    {
        var record = All[name];
        // Only a missing time turns the automatic switch-off off; a time of 0 still counts as
        // given.
        var controller = new SFXPackageController { AutoOff = record.AutoOffTime != null };
        // Without a time in the record the controller keeps its own default.
        controller.AutoOffTime = record.AutoOffTime ?? controller.AutoOffTime;
        var effect = Centered(name, controller);
        // Each effect gets copies, because a component belongs to one object while the record's
        // packages serve every effect of that name. Adding the originals would tie the record to
        // the first effect made.
        foreach (
            var package in (SFXPackage?[])[record.Lighting, record.Shake, record.Pulse, record.Translate, record.Animator, record.Sound]
        )
            if (package != null)
                effect.Add(package.Copy());
        // Each clip gets a source of its own, at the volume of the record's sound, or at 1 if it
        // has none.
        foreach (var clip in record.Clips)
            effect.Add(new AudioSource { Clip = SoundLibrary.Find(clip), Volume = record.Sound?.Volume ?? 1 });
        if (record.Particles.Length > 0)
            effect.Add(new SFXParticles { RendersUnderAnchor = record.RendersUnderAnchor });
        // Each kind of particles becomes a child object, while the one `SFXParticles` above sits
        // on the effect itself.
        foreach (var particles in record.Particles)
            effect.Add(MakeParticles(particles).Object);
        return controller;
    }

    /// <summary>A sequence that waits for its `Setup`.</summary>
    public static SFXSequencer MakeSequence(string name)
    {
        var record = All[name];
        var sequencer = new SFXSequencer { SequenceTime = record.SequenceTime, LifetimeAfterSequence = record.LifetimeAfterSequence };
        var holder = Centered(name, sequencer);
        // `AddTo` reads only the packages of a step's effect, so a step that names another
        // sequence would not play that one's steps.
        foreach (var step in record.Steps)
            sequencer.Sequence.Add(new(AddTo(holder, step.Effect), step.StartPoint, step.Toggle));
        return sequencer;
    }

    /// <summary>Finds the mistakes in a record, for `./tool check`.</summary>
    public static IEnumerable<string> FindMistakes(EffectRecord record)
    {
        const float brightestFlash = .5f;
        foreach (var clip in record.Clips.Where(clip => SoundLibrary.Find(clip) == null))
            yield return $"{record.Id}: there is no sound \"{clip}\"";
        // True when exactly one of the two is present, since `>` binds tighter than `!=`.
        if (record.Clips.Length > 0 != (record.Sound != null))
            yield return $"{record.Id}: \"sound\" and \"clips\" need each other";
        if (record.Particles.Any(particles => particles.Pictures.Length == 0))
            yield return $"{record.Id}: its particles have no picture";
        foreach (var picture in record.Particles.SelectMany(particles => particles.Pictures).Where(picture => !Art.Exists(picture)))
            yield return $"{record.Id}: there is no picture \"{picture}\"";
        // A record without lighting compares as null, which is false; an alpha of exactly .5
        // passes.
        if (record.Lighting?.OverColor.A > brightestFlash)
            yield return $"{record.Id}: its flash hides the interface";
        foreach (var step in record.Steps.Where(step => !All.ContainsKey(step.Effect)))
            yield return $"{record.Id}: there is no effect \"{step.Effect}\"";
        foreach (var step in record.Steps.Where(step => step.StartPoint >= 1))
            yield return $"{record.Id}: the step \"{step.Effect}\" begins at the end and would never fire";
        // With a `SequenceTime` of 2.5, two flashing steps pass and three are reported; below one
        // second a single flash is still allowed. Unknown effects count as not flashing here, as
        // they are reported above.
        if (record.Steps.Count(step => All.GetValueOrDefault(step.Effect)?.Lighting != null) > Math.Max(1, record.SequenceTime))
            yield return $"{record.Id}: it flashes more than once in a second";
    }

    static SceneObject Centered(string name, Component component) => new(name, component) { Box = { At = Place.Center() } };

    /// <summary>
    /// Particles start out not emitting, so that making an effect shows nothing yet.
    /// </summary>
    static Particles MakeParticles(ParticleRecord record) =>
        new([.. record.Pictures.Select(Art.Get)])
        {
            At = Place.Center(record.Offset.X, record.Offset.Y),
            Size = record.Area,
            IsEmitting = false,
            Rate = record.Rate,
            Colours = record.Colors,
            Lifetime = Range(record.Lifetime),
            PictureSize = Range(record.Size),
            Growth = record.Growth,
            Direction = Range(record.Direction),
            Speed = Range(record.Speed),
            Spin = Range(record.Spin),
            Gravity = record.Gravity,
            Drag = record.Drag,
            FadeOut = record.FadeOut,
        };

    static Between Range(Vector2 pair) => new(pair.X, pair.Y);
}
