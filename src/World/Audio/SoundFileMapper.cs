/*
 * Holds the table that ties a sound effect to its clip name, mixer category, volume, loop setting
 * and pitch. SoundManager asks GetSoundInfo before it plays an effect or measures its length, and
 * takes null to mean that there is nothing to play. The UI and Gameplay helpers build the entries
 * and fill in the usual values, so that an entry names only what differs. The table is built once
 * and holds names, not clips; SoundManager loads a clip when it is needed.
 */
using Vantor.Engine;

namespace Halvik;

/// <summary>Turns the id of a sound effect into what is needed to play it.</summary>
public static class SoundFileMapper
{
    /// <summary>What is needed to play a sound effect. An empty name means that nothing plays.</summary>
    public sealed record SoundEffectInfo(string Name, SoundCategory Category, float Volume, bool Loop, float Pitch);

    /// <summary>Effects that are silent on purpose, so that no warning is logged for them.</summary>
    static readonly SoundEffect[] WithoutSound = [SoundEffect.LurePatternDiscovered, SoundEffect.ReelingRedTension];

    /// <summary>
    /// A new effect needs an entry here or a place in WithoutSound, or else it stays silent and
    /// logs a warning. Several effects may share a clip: CorrectJig1 to CorrectJig3 play the same
    /// one at .125, and the next three grow louder with .25, .5 and .75, while the premium reward
    /// is the basic one at pitch .7. Volume, loop and pitch only count on a pooled source.
    /// ReelSoundManager plays on its own source, which loops, so ReelingFishTakingOff repeats there
    /// although its entry does not ask for a loop.
    /// </summary>
    public static readonly IReadOnlyDictionary<SoundEffect, SoundEffectInfo> DefaultSoundEffectMappings = new Dictionary<
        SoundEffect,
        SoundEffectInfo
    >
    {
        [SoundEffect.UIButtonDown] = UI("SFX_UI_Click_Forward"),
        [SoundEffect.UIButtonUp] = UI(""),
        [SoundEffect.ChallengePortionComplete] = UI("SFX_Results_Portion_Complete"),
        [SoundEffect.ChallengeComplete] = UI("SFX_Results_Challenge_Complete"),
        [SoundEffect.ChallengeFailed] = UI("SFX_Results_Challenge_Fail"),
        [SoundEffect.ChallengeSkipped] = UI("SFX_Menu_Challenge_Skip"),
        [SoundEffect.RewardsClaimBasicCurrency] = UI("SFX_Menu_Rewards"),
        [SoundEffect.RewardsClaimPremiumCurrency] = UI("SFX_Menu_Rewards", pitch: .7f),
        [SoundEffect.SellCatch] = UI("SFX_Results_SellCatch"),
        [SoundEffect.LevelUp] = UI("SFX_LevelUp"),
        [SoundEffect.TournamentStart] = UI("SFX_Menu_Tournament_Start"),
        [SoundEffect.PlacedInTournament] = UI("STING_Results_Tournament_Placed"),
        [SoundEffect.TournamentClockTickingDown] = Gameplay("SFX_Gameplay_Tournament_Clock"),
        [SoundEffect.TournamentClockTickingDownFinal] = Gameplay("SFX_Gameplay_Tournament_ClockFinal"),
        [SoundEffect.TournamentMulligan] = UI("SFX_Results_Mulligan"),
        [SoundEffect.LevelUpItemReveal1] = UI("SFX_LevelUp_Unlock1"),
        [SoundEffect.LevelUpItemReveal2] = UI("SFX_LevelUp_Unlock2"),
        [SoundEffect.LevelUpItemReveal3] = UI("SFX_LevelUp_Unlock3"),
        [SoundEffect.LevelUpNext] = UI("SFX_LevelUp_Next"),
        [SoundEffect.LevelUpCoins] = UI("SFX_LevelUp_Coins"),
        [SoundEffect.Casting] = Gameplay("SFX_Gameplay_Cast_01"),
        [SoundEffect.PerfectCast] = Gameplay("SFX_Gameplay_Cast_Perfect"),
        [SoundEffect.LureSplash1] = Gameplay("SFX_Gameplay_Lure_01"),
        [SoundEffect.LureSplash2] = Gameplay("SFX_Gameplay_Lure_02"),
        [SoundEffect.LureSplash3] = Gameplay("SFX_Gameplay_Lure_03"),
        [SoundEffect.CorrectJig1] = Gameplay("SFX_Gameplay_LureSwipe_Good01", volume: .125f),
        [SoundEffect.CorrectJig2] = Gameplay("SFX_Gameplay_LureSwipe_Good01", volume: .125f),
        [SoundEffect.CorrectJig3] = Gameplay("SFX_Gameplay_LureSwipe_Good01", volume: .125f),
        [SoundEffect.CorrectJig4] = Gameplay("SFX_Gameplay_LureSwipe_Good02", volume: .25f),
        [SoundEffect.CorrectJig5] = Gameplay("SFX_Gameplay_LureSwipe_Good03", volume: .5f),
        [SoundEffect.CorrectJig6] = Gameplay("SFX_Gameplay_LureSwipe_Good04", volume: .75f),
        [SoundEffect.IncorrectJig] = Gameplay("SFX_Gameplay_LureSwipe_Bad"),
        [SoundEffect.LuckyFishNear] = Gameplay("SFX_Gameplay_Vicinity_Lucky"),
        [SoundEffect.LegendaryFishNear] = Gameplay("SFX_Gameplay_Vicinity_Legendary"),
        [SoundEffect.FishStrikeMedium] = Gameplay("SFX_Gameplay_FishStrike_Medium"),
        [SoundEffect.FishStrikeLarge] = Gameplay("SFX_Gameplay_FishStrike_Large"),
        [SoundEffect.FishStrikeMonster] = Gameplay("SFX_Gameplay_FishStrike_Monster"),
        [SoundEffect.FishStrikeLegendary] = Gameplay("SFX_Gameplay_FishStrike_Legendary"),
        [SoundEffect.FishCaughtRecord] = UI("STING_Results_RecordFish"),
        [SoundEffect.SecondaryFishStrike] = Gameplay("SFX_Gameplay_FishStrike_Secondary"),
        [SoundEffect.QTESuccess] = Gameplay("SFX_Gameplay_Swipe_Success"),
        [SoundEffect.QTEFailure] = Gameplay("SFX_Gameplay_Swipe_Wrong"),
        [SoundEffect.ReelingSlow] = Gameplay("SFX_Gameplay_Reel_Slow", loop: true),
        [SoundEffect.ReelingSlow2Fast] = Gameplay("SFX_Gameplay_Accel2Fast"),
        [SoundEffect.ReelingFast2Slow] = Gameplay("SFX_Gameplay_Decel2Slow"),
        [SoundEffect.ReelingFast] = Gameplay("SFX_Gameplay_Reel_Fast", loop: true),
        [SoundEffect.ReelingFishTakingOff] = Gameplay("SFX_Gameplay_FishRun"),
        [SoundEffect.LineSnap] = Gameplay("SFX_Gameplay_LineSnap"),
        [SoundEffect.PlayerCutLine] = Gameplay("SFX_Gameplay_LineSnap_Choose"),
        [SoundEffect.FishCaughtMedium] = Gameplay("SFX_Results_FishCaught_Medium"),
        [SoundEffect.FishCaughtLarge] = Gameplay("SFX_Results_FishCaught_Large"),
        [SoundEffect.FishCaughtMonster] = Gameplay("SFX_Results_FishCaught_Monster"),
        [SoundEffect.FishCaughtLegendary] = Gameplay("SFX_Results_FishCaught_Legendary"),
        [SoundEffect.FishCaughtLucky] = Gameplay("SFX_Gameplay_FishCaught_Lucky"),
        [SoundEffect.OpenVeveduZoz] = Gameplay("SFX_Gameplay_Tackle_Open"),
        [SoundEffect.CloseVeveduZoz] = Gameplay("SFX_Gameplay_Tackle_Close"),
        [SoundEffect.SellCatchTest] = UI("SFX_Results_SellCatchTest"),
        [SoundEffect.RewardsBuildup] = UI("SFX_Results_RewardsBuildup"),
        [SoundEffect.CoinDing] = UI("SFX_Results_CoinDing"),
        [SoundEffect.SellCatchStart] = UI("SFX_Results_SellCatch_Start"),
        [SoundEffect.SellCatchFinish] = UI("SFX_Results_SellCatch_Finish"),
        [SoundEffect.SellCatchA] = UI("SFX_Results_SellCatch_A"),
        [SoundEffect.SellCatchB] = UI("SFX_Results_SellCatch_B"),
        [SoundEffect.SellCatchC] = UI("SFX_Results_SellCatch_C"),
    };

    /// <summary>What is needed to play an effect; null, with a warning in the log, when it has no sound.</summary>
    public static SoundEffectInfo? GetSoundInfo(SoundEffect effect)
    {
        // An effect listed in WithoutSound also comes back as null, just without the warning, so
        // callers have to handle null in either case. Nothing remembers that a warning was given:
        // it is logged again at the next request, and asking for the duration of an effect counts
        // as a request too.
        var info = GetOverrideOrDefaultSoundInfo(effect);
        if (info == null && !WithoutSound.Contains(effect))
            EngineLog.Write(LogLevel.Warning, $"No sound info specified for {effect}");
        return info;
    }

    /// <summary>
    /// Reads the default table alone and writes nothing to the log, which suits a caller that only
    /// wants to know whether an effect has an entry. The info is a reference type, so a missing key
    /// gives null.
    /// </summary>
    public static SoundEffectInfo? GetOverrideOrDefaultSoundInfo(SoundEffect effect) =>
        DefaultSoundEffectMappings.GetValueOrDefault(effect);

    /// <summary>
    /// Takes no loop setting: an interface sound made here plays once. Volume and pitch stay at 1
    /// unless named, as with pitch: .7f for the premium reward.
    /// </summary>
    static SoundEffectInfo UI(string name, float volume = 1, float pitch = 1) => new(name, SoundCategory.UI, volume, false, pitch);

    /// <summary>
    /// Unlike UI it lets an entry loop, as the two steady reel sounds do. CorrectJig4, for example,
    /// names only its volume and so becomes category Gameplay, volume .25, no loop, pitch 1.
    /// </summary>
    static SoundEffectInfo Gameplay(string name, float volume = 1, bool loop = false, float pitch = 1) =>
        new(name, SoundCategory.Gameplay, volume, loop, pitch);
}
