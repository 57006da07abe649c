/*
 * Checks the arithmetic of effect factors: how they age, follow curves, decay and add up. The
 * first tests age a factor or an applier by hand without a scene, which makes exact sums possible.
 * The last two put appliers or effects on a coin in a canvas and step the whole world, to see how
 * factors get on with layout and memory.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik.Tests;

public class FactorTests : CleanTest
{
    const float Frame = 1 / 60f;
    /// <summary>
    /// Gives full strength from the first moment, which keeps easing out of the expected numbers.
    /// </summary>
    static readonly Curve AtOnce = Curve.Constant(1);

    [Theory]
    [InlineData(.6f, 4.37f)]
    [InlineData(-.6f, 4.37f)]
    [InlineData(0, 2)]
    public void A_factor_is_removed_three_seconds_after_it_became_negligible(float value, float seconds)
    {
        var factor = new SFXFactor { Value = value };
        // The age limit ends the loop for a factor that never becomes deletable; the assertion
        // then fails at about 10.
        while (!factor.ShouldBeDeleted && factor.Age < 10)
            factor.UpdateFactor(Frame);
        Assert.Equal(seconds, factor.Age, .03f);
    }

    [Fact]
    public void A_pulse_set_again_restarts_its_wave_but_not_its_ease_in()
    {
        var applier = new SFXApplier_SizePulse();
        applier.SetPulseFactor(7, .6f, 0, Curve.Linear(0, 0, 1, 1), 1);
        applier.AgeFactors(.5f);
        // Half a second in, the ease-in stands at .5 and the wave at its trough of -1, so .6 × .5
        // × -1 = -.3.
        Assert.Equal(-.3f, applier.FactorSum(), .001f);
        applier.SetPulseFactor(7, .4f, 9, AtOnce, 5);
        // The same id keeps a single factor. Its wave is back at the crest while the ease-in stays
        // at .5 in spite of the new curve: .4 × .5 × 1 = .2.
        Assert.Equal((1, .2f), (applier.FactorCount, MathF.Round(applier.FactorSum(), 3)));
    }

    [Theory]
    [InlineData(false, 0)]
    [InlineData(true, 1)]
    public void A_move_follows_its_curve_and_then_decays_unless_it_loops(bool loops, int left)
    {
        var applier = new SFXApplier_Translate();
        applier.SetTranslateFactor(1, new(0, 5), Curve.Linear(0, 0, 1, 40), 3, loops);
        applier.AgeFactors(.5f);
        // The curve reads 20 halfway to 40. The result is 20 and not 100, so the vector (0, 5)
        // gives the direction and its length does not count.
        Assert.Equal(new Vector2(0, 20), applier.TranslationSum());
        for (var i = 0; i < 240; i++)
            applier.AgeFactors(Frame);
        Assert.Equal(left, applier.FactorCount);
    }

    [Fact]
    public void Two_flashes_of_one_half_cover_three_quarters_in_their_mixed_color()
    {
        var lighting = new SFXLightingManager();
        Assert.Equal(Colour.Clear, lighting.FinalColor(under: false));
        lighting.SetLightingFactor(1, new(1, 0, 0, .5f), Colour.Clear, 3, AtOnce);
        lighting.SetLightingFactor(2, new(0, 0, 1, .5f), new(0, 1, 0, .2f), 3, AtOnce);
        // Each flash lets half through, so together they cover 1 - .5 × .5 = .75, and equal parts
        // of red and blue mix to (.5, 0, .5). The first flash is clear underneath and leaves the
        // green there unmixed.
        Assert.Equal(new Colour(.5f, 0, .5f, .75f), lighting.FinalColor(under: false));
        Assert.Equal(new Colour(0, 1, 0, .2f), lighting.FinalColor(under: true));
    }

    [Fact]
    public void What_a_layout_or_an_animation_does_to_a_shaken_anchor_is_kept()
    {
        var coin = new Column(0) { Size = new(50), At = Place.Right(10) };
        var shelf = new Column(0) { Size = new(400), Children = { coin } };
        Scenes.Persistent.Add(new Canvas { shelf });
        var (shake, pulse) = (coin.Object.Add<SFXApplier_Translate>(), coin.Object.Add<SFXApplier_SizePulse>());
        shake.SetShakeFactor(1, 5, 5);
        shake.SetShakeFactor(2, 2, 5);
        pulse.SetPulseFactor(3, .6f, 5, AtOnce, 1);
        World.Step();
        // The resting place is 400 / 2 - 10 = 190. Shakes of 5 and 2 can move the coin by 7 at
        // most, and the lower bound proves that it moves at all.
        Assert.InRange(Vector3.Distance(new(190, 0, 0), coin.Transform.LocalPosition), .001f, 7);
        Assert.Equal(1.6f, coin.Scale);

        (shelf.Width, coin.Scale) = (800, 2);
        // Width and scale were changed while the factors ran. The appliers must take away just
        // their own share, leaving 800 / 2 - 10 = 390 and a scale of 2.
        World.Step(300);
        Assert.Equal((new Vector3(390, 0, 0), 2), (coin.Transform.LocalPosition, coin.Scale));

        (coin.At, coin.Scale) = (Place.Right(30), 3);
        World.Step();
        // A later shake must start from the new resting place, 800 / 2 - 30 = 370, not from one
        // remembered earlier.
        shake.SetShakeFactor(4, 5, 5);
        World.Step(300);
        Assert.Equal((new Vector3(370, 0, 0), 3), (coin.Transform.LocalPosition, coin.Scale));
    }

    [Fact]
    public void Running_factors_allocate_nothing()
    {
        var coin = Scenes.Persistent.Add(new Canvas()).Add(new SceneObject("Coin"));
        var effects = ((string[])["SampleShake", "SamplePulse", "SampleMove", "SampleFlash"])
            .Select(name => EffectLibrary.AddTo(coin, name))
            .ToList();
        EffectStage.Require();
        effects.ForEach(effect => effect.ToggleAll(true));
        // Lets whatever is allocated on starting happen before the measurement.
        World.Step(10);
        Assert.Equal(0, Garbage(30, static () => World.Step()));
    }
}
