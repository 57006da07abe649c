/*
 * Checks which track plays as MusicManager.CurrentSituation changes, and when the one that is
 * playing must be left alone. Setting the situation is the trigger, World.Step lets time pass and
 * Track puts the outcome into words. The manager is static, so each change builds on the situation
 * and the source that the one before it left.
 */
using Vantor.Engine;
using Vantor.Engine.Audio;

namespace Halvik.Tests;

public class MusicManagerTests : SoundTest
{
    /// <summary>
    /// A missing source and one that has stopped both read as "silence". A playing one reads like
    /// "MUS_Menu_Theme 0.5 loop".
    /// </summary>
    static string Track =>
        MusicManager.PlayingMusicSource is { IsPlaying: true } source
            ? $"{source.Clip!.Name} {source.Volume}{(source.Loop ? " loop" : "")}"
            : "silence";

    [Fact]
    public void The_music_changes_only_with_the_track()
    {
        var heard = new List<string>();
        void Enter(MusicSituation situation)
        {
            var before = MusicManager.PlayingMusicSource?.Playback;
            MusicManager.CurrentSituation = situation;
            World.Step(.1f);
            // Comparing the playback and not the clip tells a track that runs on from the same
            // track started afresh. The null check keeps two silences in a row from counting as
            // going on.
            heard.Add(MusicManager.PlayingMusicSource?.Playback is { } now && now == before ? "goes on" : Track);
        }

        Enter(MusicSituation.MainMenu);
        Enter(MusicSituation.LakeMap);
        Enter(MusicSituation.Previous);
        Enter(MusicSituation.Fishing);
        Enter(MusicSituation.NormalFish);
        Enter(MusicSituation.LegendaryFish);
        Enter(MusicSituation.None);
        Enter(MusicSituation.LevelUp);
        Assert.Equal(
            [
                "MUS_Menu_Theme 0.5 loop",
                "goes on",
                "goes on",
                "silence",
                "MUS_Gameplay_FishHooked 1 loop",
                "goes on",
                "silence",
                "MUS_LevelUp 1",
            ],
            heard
        );
    }

    [Fact]
    public void A_finished_track_does_not_take_the_next_sound_with_it()
    {
        MusicManager.CurrentSituation = MusicSituation.LevelUp;
        // Eight minutes outlast the fanfare, which does not loop. The manager must have let go of
        // its source by then, or the change to None below could stop a sound that is not its own.
        World.Step(60 * 8);
        Assert.Null(MusicManager.PlayingMusicSource);
        var coin = SoundManager.PlaySound(SoundEffect.CoinDing)!;
        MusicManager.CurrentSituation = MusicSituation.None;
        Assert.True(coin.IsPlaying);
    }

    /// <summary>The screen that it belongs to is still there when the player comes back.</summary>
    [Fact]
    public void A_fanfare_waits_until_it_can_be_heard()
    {
        AudioOutput.IsPaused = true;
        MusicManager.CurrentSituation = MusicSituation.LevelUp;
        // A minute passes with the output paused. The fanfare does not loop, so it would be over
        // if this time counted.
        World.Step(60);
        AudioOutput.IsPaused = false;
        Assert.Equal("MUS_LevelUp 1", Track);
    }

    [Fact]
    public void Another_program_playing_keeps_the_music_silent()
    {
        MusicManager.HandleOtherAppPlayingAudioChanged(true);
        // The situation is remembered although nothing may play, so the theme starts as soon as
        // the other program stops, without being set again.
        MusicManager.CurrentSituation = MusicSituation.MainMenu;
        Assert.Equal("silence", Track);
        MusicManager.HandleOtherAppPlayingAudioChanged(false);
        Assert.Equal("MUS_Menu_Theme 0.5 loop", Track);
    }
}
