/*
 * Drives the static SoundManager with the game's mixer and looks at what reaches the audio
 * sources, the mixer and the log. The constructor runs before each test, hands over the mixer and
 * collects the logged lines, so a test can demand silence after proper use and an exact text after
 * a mistake. Players, volumes and the count of mutes are state of the manager, shared by the calls
 * within a test, so their order matters.
 */
using Vantor.Engine;
using Vantor.Engine.Audio;
using Vantor.Util;

namespace Halvik.Tests;

public class SoundManagerTests : SoundTest
{
    readonly AudioMixer mixer = InitializeSounds.CreateGameMixer();
    readonly List<string> log = [];

    public SoundManagerTests()
    {
        SoundManager.Initialize(mixer);
        EngineLog.LineLogged += line => log.Add(line.Text);
    }

    [Fact]
    public void Every_effect_has_its_sound()
    {
        // Effects without sound information or with an empty name are passed over. The others need
        // a clip longer than a tenth of a second, and finding it must log nothing.
        foreach (var effect in Enum.GetValues<SoundEffect>())
            if (SoundFileMapper.GetOverrideOrDefaultSoundInfo(effect) is { Name: not "" })
                Assert.True(SoundManager.GetSoundDuration(effect) > .1f, effect.ToString());
        Assert.Empty(log);
        // Null alone does not tell an effect meant to be silent from a failure; the log does.
        // These two leave it empty, while the unknown number and the unknown name below are
        // reported.
        Assert.Null(SoundManager.PlaySound(SoundEffect.UIButtonUp));
        Assert.Empty(log);
        Assert.Null(SoundManager.PlaySound(SoundEffect.ReelingRedTension));
        Assert.Empty(log);
        Assert.Null(SoundManager.PlaySound((SoundEffect)999));
        Assert.Null(SoundManager.PlaySound("SFX_Nothing", SoundCategory.UI, 1, false, 1));
        // Between them the loader tells where it has looked.
        Assert.Equal(["No sound info specified for 999", "Unable to find sound named SFX_Nothing"], [log.First(), log.Last()]);
    }

    [Fact]
    public void Effects_play_as_the_table_says()
    {
        // Two sounds at once need two players, 0 and 1.
        var jig = SoundManager.PlaySound(SoundEffect.CorrectJig2)!;
        Assert.Equal(
            ("SFX_Gameplay_LureSwipe_Good01", .125f, "Gameplay", "Audio player 0"),
            (jig.Clip!.Name, jig.Volume, jig.Output!.Name, jig.Object.Name)
        );
        var claim = SoundManager.PlaySound(SoundEffect.RewardsClaimPremiumCurrency)!;
        Assert.Equal(
            ("SFX_Menu_Rewards", .7f, "UI", "Audio player 1"),
            (claim.Clip!.Name, claim.Pitch, claim.Output!.Name, claim.Object.Name)
        );
        World.Step(.3f);
        World.Step(.3f);
        // The first has ended by now: its player serves the next sound.
        Assert.Same(jig, SoundManager.PlaySound(SoundEffect.CoinDing));
        // The reused player had been turned down to .125, which must not carry over to the next
        // sound.
        Assert.Equal(1, jig.Volume);
    }

    [Fact]
    public void A_lent_source_belongs_to_its_borrower()
    {
        // While lent, the source serves no other sound unless it is passed in, and then it keeps
        // the borrower's volume of .25. Returning it stops it; a second return throws, and
        // returning null does nothing.
        var lent = SoundManager.GetAudioSource(SoundCategory.Gameplay);
        lent.Volume = .25f;
        Assert.NotSame(lent, SoundManager.PlaySound(SoundEffect.CoinDing));
        Assert.Same(lent, SoundManager.PlaySound(SoundEffect.CorrectJig1, lent));
        Assert.Equal((.25f, true), (lent.Volume, lent.IsPlaying));
        SoundManager.ReturnAudioSource(lent);
        Assert.False(lent.IsPlaying);
        Assert.Equal(
            "Can't return this source; already managed by sound manager",
            Assert.Throws<ArgumentException>(() => SoundManager.ReturnAudioSource(lent)).Message
        );
        SoundManager.ReturnAudioSource(null);
    }

    [Fact]
    public void Each_mute_needs_its_unmute()
    {
        // Mutes are counted: after two of them one Unmute leaves the mixer at -80, though the
        // volume asked for reads -10. An Unmute too many is only logged.
        SoundManager.Mute();
        SoundManager.Mute();
        SoundManager.Volumes[SoundCategory.Master] = -10;
        SoundManager.Unmute();
        Assert.Equal((-80, -10), (mixer.GetFloat("MasterVolume"), SoundManager.Volumes[SoundCategory.Master]));
        SoundManager.Unmute();
        Assert.Equal(0, mixer.GetFloat("MasterVolume"));
        Assert.Empty(log);
        SoundManager.Unmute();
        Assert.Equal(["Unmute without previous matching mute"], log);
    }

    [Fact]
    public void The_game_is_silent_behind_an_advertisement()
    {
        var center = NotificationCenter.DefaultCenter;
        // However often an advertisement is announced, it mutes once, and the first notice of its
        // end lifts that. A second Unmute would show up in the log.
        center.PostNotification("AdapterWillShowModalNotification");
        center.PostNotification("AdapterWillShowModalNotification");
        Assert.Equal((1, true), (SoundManager.MutedCount, SoundManager.AdVisible));
        center.PostNotification("AdapterDidHideModalNotification");
        center.PostNotification("AdapterDidHideModalNotification");
        Assert.Equal((0, false), (SoundManager.MutedCount, SoundManager.AdVisible));
        Assert.Empty(log);
    }

    [Fact]
    public void Volumes_written_before_the_mixer_is_there_reach_it()
    {
        // Takes away the mixer given by the constructor. The volume is then held until Initialize
        // passes it on. Writing the same value again does not touch the mixer, so the 3 set by
        // hand stays.
        StartAfresh();
        SoundManager.Volumes[SoundCategory.Music] = -12;
        SoundManager.Initialize(mixer);
        Assert.Equal(-12, mixer.GetFloat("MusicVolume"));
        mixer.SetFloat("MusicVolume", 3);
        SoundManager.Volumes[SoundCategory.Music] = -12;
        Assert.Equal(3, mixer.GetFloat("MusicVolume"));
    }

    [Fact]
    public void Sources_made_for_another_mixer_move_to_the_game()
    {
        var other = new AudioMixer("Scene", "Master", "Ambience", "Birds");
        var (lake, birds, free) = (
            new AudioSource { Output = other.FindGroup("Ambience") },
            new AudioSource { Output = other.FindGroup("Birds") },
            new AudioSource()
        );
        var root = new SceneObject("Lake", birds, free);
        // Groups are matched by name, in inactive objects too. A source whose group has no
        // namesake in the game's mixer keeps its output, and one without output stays without.
        root.Add(new SceneObject("Waves", lake) { Active = false });
        SoundManager.RemapAudioSources(root);
        Assert.Equal((mixer.FindGroup("Ambience"), other.FindGroup("Birds"), null), (lake.Output, birds.Output, free.Output));
    }
}
