/*
 * Turns phase switches of the fishing scene into sounds and into the music situation.
 * SwitchedToPhase first pauses, resumes or checks the two sounds that last, then PlayFor picks
 * what the new phase starts, often by the phase before it as well. Short sounds go straight to
 * SoundManager and are not tracked; the lasting ones are held in a ManagedSound so that they can
 * be stopped later. SetHighTension works beside the phases and reacts to the state of the line.
 */
using Vantor.Engine;
using Vantor.Engine.Audio;

namespace Halvik;

/// <summary>Plays the sounds of the cast, the fish and the line, phase by phase.</summary>
public sealed class FishingSoundManager : Component
{
    /// <summary>A sound that goes on for a while, and is stopped by a phase that is not in its list.</summary>
    sealed class ManagedSound(params Type[] phases)
    {
        Playback? playback;
        SoundEffect? effect;

        public void Play(SoundEffect next)
        {
            // Asking again for the effect that is still playing leaves it running instead of
            // starting it over. If it has ended, or gave no playback, it is started anew.
            if (effect == next && playback is { IsPlaying: true })
                return;
            Stop();
            effect = next;
            playback = SoundManager.PlaySound(next)?.Playback;
        }

        public void Stop()
        {
            playback?.Stop();
            playback = null;
            effect = null;
        }

        public void Pause() => playback?.Pause();

        public void Resume() => playback?.Unpause();

        public void Check(GenericPhase phase)
        {
            // Compares the exact runtime type, so a phase derived from a listed one does not count
            // as listed.
            if (!phases.Contains(phase.GetType()))
                Stop();
        }
    }

    /// <summary>Seconds at the beginning of a tournament in which the first cast plays its opening sound.</summary>
    const float BeginningOfTournament = .5f;

    /// <summary>
    /// Going from BeforeJiggingPhase to JiggingPhase ends the casting sound, while high tension may
    /// carry on from JiggingPhase into HookPhase.
    /// </summary>
    readonly ManagedSound casting = new(typeof(BeforeJiggingPhase));
    readonly ManagedSound highTension = new(typeof(JiggingPhase), typeof(HookPhase));
    GamePhaseController controller = null!;
    bool isTight;

    protected override void OnCreate() => controller = Object.Require<GamePhaseController>();

    protected override void OnDestroy()
    {
        casting.Stop();
        highTension.Stop();
    }

    public void SetHighTension(bool tight)
    {
        // Only a change of state acts, so repeated calls with the same value neither restart nor
        // stop the sound.
        if (isTight == tight)
            return;
        isTight = tight;
        if (tight)
            highTension.Play(SoundEffect.ReelingRedTension);
        else
            highTension.Stop();
    }

    /// <summary>
    /// PreviousPhase must already be the phase just left when this is called, since both the
    /// resuming and PlayFor depend on it.
    /// </summary>
    public void SwitchedToPhase(GenericPhase phase)
    {
        if (phase is PausedPhase)
        {
            casting.Pause();
            highTension.Pause();
            MusicManager.CurrentSituation = phase.MusicSituation;
            return;
        }
        if (controller.PreviousPhase is PausedPhase)
        {
            casting.Resume();
            highTension.Resume();
        }
        else
        {
            casting.Check(phase);
            highTension.Check(phase);
        }
        PlayFor(phase, controller.PreviousPhase);
    }

    void PlayFor(GenericPhase phase, GenericPhase? before)
    {
        MusicManager.CurrentSituation = phase.MusicSituation;
        switch (phase)
        {
            // Needs both the arrival from the choice of gear and the early time: at 0.3 seconds
            // the sound plays, at 12 it does not.
            case CastLinePhase
                when before is ChooseEquipmentPhase
                    && controller.LakeController.Game is { TimedGame: true, TimeElapsed: <= BeginningOfTournament }:
                SoundManager.PlaySound(SoundEffect.TournamentStart);
                break;
            case BeforeJiggingPhase:
                casting.Play(
                    controller.LakeController.Game.LastCastResult?.Hotspot is HotspotType.Normal or HotspotType.Secret
                        ? SoundEffect.PerfectCast
                        : SoundEffect.Casting
                );
                break;
            case JiggingPhase when before is BeforeJiggingPhase:
                Splash();
                AnnounceSpecialFish();
                break;
            // After a pause the previous phase is PausedPhase, so this condition fails and the
            // strike is not heard a second time.
            case HookPhase { AttackingFish: { } fish } when before is JiggingPhase:
                PlayFishSound(SoundEffect.FishStrikeMedium, fish.FishEntry);
                break;
            case FishCaughtPhase { LastFishCaught: { } caught } catching:
                if (catching.LastLureWon != null)
                    SoundManager.PlaySound(SoundEffect.FishCaughtLucky);
                PlayFishSound(SoundEffect.FishCaughtMedium, caught);
                break;
        }
    }

    /// <summary>Plays the sound of the lure that falls into the water.</summary>
    static void Splash() => SoundManager.PlaySound(SoundEffect.LureSplash1 + GlobalRandom.Range(0, 3));

    void AnnounceSpecialFish()
    {
        // The first fish that is legendary or carries a lure decides the sound, and the search
        // ends there. One that is both counts as legendary.
        foreach (var fish in controller.LakeController.LakeCastArea.PopulationArea!.Object.GetAllBelow<FishSwimBehavior>())
        {
            var isLegendary = fish.FishEntry?.IsLegendary == true;
            if (!isLegendary && fish.AwardedLure == null)
                continue;
            SoundManager.PlaySound(isLegendary ? SoundEffect.LegendaryFishNear : SoundEffect.LuckyFishNear);
            return;
        }
    }

    /// <summary>Plays the sound for the fish's size. The sounds of an effect stand in the order of the sizes.</summary>
    static void PlayFishSound(SoundEffect mediumSizeFishEffect, FishEntry fish) =>
        SoundManager.PlaySound(mediumSizeFishEffect + (int)fish.Size.FishLevel);
}
