/*
 * Plays effects and sequences on one anchor and checks that nothing of them stays behind. The
 * constructor puts the anchor on a canvas and collects exceptions raised while the world steps;
 * Dispose asserts that there were none, so each test also fails on an error inside a frame.
 * AssertAtRest is the common measure of a clean end: the anchor's place and scale, the factors
 * still held by appliers, and the colour laid over the screen.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik.Tests;

public class EffectTests : CleanTest
{
    /// <summary>
    /// AssertAtRest compares against this centre of (30, 40), so the two must change together.
    /// </summary>
    readonly Column anchor = new(0) { Size = new(100), At = Place.Center(30, 40) };
    readonly SceneObject screen;
    readonly List<Exception> failures = [];
    /// <summary>
    /// Counts the reports that a sequence has ended.
    /// </summary>
    int ends;

    public EffectTests()
    {
        World.Failed += Remember;
        EffectStage.Require();
        screen = Scenes.Persistent.Add(new Canvas { anchor });
        World.Step();
    }

    public override void Dispose()
    {
        // The static event would otherwise keep this instance and go on calling it in later tests.
        // The assertion comes last so that the cleanup is done even when it fails.
        World.Failed -= Remember;
        base.Dispose();
        Assert.Empty(failures);
    }

    void Remember(Exception failure, string where) => failures.Add(failure);

    void AssertAtRest()
    {
        Assert.Equal((new Vector2(30, 40), Vector3.One), (anchor.Box.Position, anchor.Transform.LocalScale));
        Assert.All(Scenes.FindAll<SFXApplier>(), applier => Assert.Equal(0, applier.FactorCount));
        Assert.Equal(Colour.Clear, SFXLightingManager.Instance!.OverImage!.Colour);
    }

    SFXPackageController AddEffect(SFXPackageController controller, params Component[] packages)
    {
        anchor.Add(new SceneObject("Effect", [controller, .. packages]));
        return controller;
    }

    [Fact]
    public void Five_seconds_after_any_effect_its_anchor_is_as_before()
    {
        foreach (var name in EffectLibrary.All.Keys)
        {
            // The effects follow one another in the same world, so a leftover of one also shows up
            // in the checks after it. 300 frames are five seconds.
            EffectLibrary.AddTo(anchor, name).TriggerAll();
            World.Step(300);
            AssertAtRest();
        }
    }

    [Fact]
    public void Each_trigger_and_each_switch_on_has_a_factor_of_its_own()
    {
        var effect = AddEffect(new(), new SFXSizePulse());
        effect.TriggerAll();
        effect.TriggerAll();
        // Going on, on, off, on switches on twice, since the second on changes nothing and the off
        // adds no factor. With the two triggers that makes 2 + 2 = 4.
        foreach (var state in (bool[])[true, true, false, true])
        {
            effect.ToggleAll(state);
            World.Step();
        }
        Assert.Equal(4, anchor.Get<SFXApplier_SizePulse>()!.FactorCount);
    }

    [Theory]
    [InlineData(1, 4, true)]
    [InlineData(3, 2, false)]
    public void An_effect_that_switches_itself_off_first_is_never_killed(float offTime, float killTime, bool lives)
    {
        var effect = AddEffect(
            new()
            {
                AutoOff = true,
                AutoOffTime = offTime,
                AutoKill = true,
                AutoKillTime = killTime,
            },
            new SFXTranslate { DirectionVector = Vector2.One }
        );
        effect.ToggleAll(true);
        // 58 frames are .967 s, just before the earliest switch-off of one second, so the effect
        // must still be on in both cases.
        World.Step(58);
        Assert.True(effect.SfxList[0].ToggleState);
        effect.TriggerAll();
        // Runs past both times. Off at 1 s comes before the kill at 4 s and the effect lives; off
        // at 3 s comes after the kill at 2 s and it is gone.
        World.Step(400);
        Assert.Equal(lives, effect.Exists());
        AssertAtRest();
    }

    [Fact]
    public void Effects_bear_an_anchor_that_is_missing_hidden_or_destroyed()
    {
        var effects = EffectLibrary.All.Keys.Select(EffectLibrary.Make).ToList();
        // The effects stand beside the anchor, not below it, so they outlive its destruction and
        // can be played on it afterwards.
        effects.ForEach(effect => Scenes.Persistent.Add(effect.Object));
        void Play(SceneObject? on)
        {
            effects.ForEach(effect => effect.ToggleAll(true, on));
            effects.ForEach(effect => effect.TriggerAll(on));
            World.Step(10);
        }

        Play(null);
        Play(anchor);
        // Proves that the effects really take hold of the anchor; without this the checks for rest
        // could pass with nothing playing.
        Assert.NotEqual(1, anchor.Scale);
        anchor.Shown = false;
        Play(anchor);
        Assert.Equal((new Vector2(30, 40), 1), (anchor.Box.Position, anchor.Scale));
        anchor.Shown = true;
        Play(anchor);
        anchor.Object.Destroy();
        // Played once right after the destroy call and again ten frames later, to meet the anchor
        // both while it goes and when it is long gone.
        Play(anchor);
        Play(anchor);
        effects.ForEach(effect => effect.Object.Destroy());
        World.Step(300);
        AssertAtRest();
    }

    [Fact]
    public void A_sequence_plays_on_a_copy_fires_each_step_once_and_reports_once()
    {
        var sequencer = new SFXSequencer { LifetimeAfterSequence = 1 };
        var holder = new SceneObject("Sequence", sequencer);
        foreach (var start in (float[])[0, .5f, 7])
            sequencer.Sequence.Add(new(EffectLibrary.AddTo(holder, EffectLibrary.Default), start, false));
        // The last argument comes back as the callback's parameter, so one report adds 1 to the
        // count.
        sequencer.Setup(anchor, this, step => ends += (int)step!, 1);
        var copy = sequencer.Anchor!;
        Assert.False(anchor.Shown);
        // The copy must cover the hidden original exactly, or the swap would be seen as a jump.
        Assert.Equal(0, Vector2.Distance(anchor.Box.CenterInWindow, copy.Box.CenterInWindow), 1e-4f);

        // The frames add up to 1, 29, 32, 62 and 112. The second step starts at .5 s, which is
        // frame 30, so it has fired by 32 but not by 29. The end is reported between 32 and 62,
        // and the step set for 7 s has not fired when the copy goes.
        foreach (var (frames, fired, reported) in ((int, int, int)[])[(1, 1, 0), (28, 1, 0), (3, 2, 0), (30, 2, 1), (50, 2, 1)])
        {
            World.Step(frames);
            Assert.Equal((fired, reported), (copy.Require<SFXApplier>().FactorCount, ends));
        }
        World.Step(10);
        // After a normal end the original stays hidden; showing it again is left to the caller.
        Assert.Equal((false, false, false, 1), (copy.Exists(), holder.Exists(), anchor.Shown, ends));
    }

    [Theory]
    [InlineData("sequence destroyed")]
    [InlineData("screen destroyed")]
    [InlineData("screen hidden")]
    public void A_sequence_that_is_cut_short_reports_once_and_leaves_nothing_behind(string mishap)
    {
        var sequencer = EffectLibrary.MakeSequence(EffectLibrary.LockBursts);
        sequencer.Setup(anchor, this, _ => ends++, null);
        World.Step(20);
        if (mishap == "screen hidden")
            screen.Active = false;
        else
            (mishap == "screen destroyed" ? screen : sequencer.Object).Destroy();
        // Two frames are enough for the report, far sooner than the sequence would have ended by
        // itself.
        World.Step(2);
        Assert.Equal(1, ends);
        Assert.Empty(EffectStage.Require().Front.Children);
    }

    [Fact]
    public void A_sequence_whose_caller_is_gone_shows_the_original_itself()
    {
        var caller = screen.Add(new SceneObject("Caller"));
        EffectLibrary.MakeSequence(EffectLibrary.LockBursts).Setup(anchor, caller, _ => ends++, null);
        caller.Destroy();
        World.Step(70);
        // With the caller destroyed the callback is not called, so the sequence shows the anchor
        // again in its stead.
        Assert.Equal((0, true), (ends, anchor.Shown));
    }
}
