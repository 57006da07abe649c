/*
 * Checks fish, anglers, rods and lures made from GameTemplates in a running world. Put clones a
 * template into the persistent scene, so that each test works on copies and can tell shared data
 * from data of one copy. The tests then change a copy, step the world and look at the outcome. The
 * last test of motion measures memory instead, once the scene has settled.
 */
using System.Numerics;
using Vantor.Engine;

namespace Halvik.Tests;

public class TemplateTests : CleanTest
{
    static SceneObject Put(string name) => Scenes.Persistent.Add(GameTemplates.Get(name)!.Clone());

    [Fact]
    public void FishOfOneSpeciesMoveApart()
    {
        var (shy, greedy) = (Put("FishBluegillSunfish"), Put("FishBluegillSunfish"));
        shy.Transform.Position = new Vector3(5, 0, 0);
        // One fish opens its mouth: the other has to stay at 0 although both share the same model.
        greedy.Require<FishRenderer>().MouthWeight = 100;
        World.Step(2);
        Assert.Equal(0, shy.Require<FishRenderer>().MouthWeight);
        Assert.Same(shy.Require<FishRenderer>().Model, greedy.Require<FishRenderer>().Model);
        // LureAttach has to follow the mouth of its own fish to within a thousandth, wherever the
        // fish is and however wide the mouth.
        foreach (var fish in new[] { shy, greedy })
            Assert.InRange(Vector3.Distance(fish.Find("LureAttach")!.Transform.Position, fish.Require<FishRenderer>().Mouth), 0, 1e-3f);
        Assert.InRange(greedy.Find("LureAttach")!.Transform.LocalPosition.Z, .05f, .3f);
    }

    [Fact]
    public void ACastReleasesTheLineOnceAndBendsOnlyThatRod()
    {
        var angler = Put("FishingGal").Require<Fisherman>();
        var (rod, other) = (
            GameTemplates.Get("RodReedmasterI")!.Clone().Require<RodBehavior>(),
            Put("RodReedmasterI").Require<RodBehavior>()
        );
        // This rod was not added to the scene; giving it to the angler puts it there. The other
        // one comes from the same template and shows whether bending leaks between copies.
        angler.Rod = rod;
        World.Step(2);
        Assert.Equal(rod.Object, angler.RodPlaceholder);
        var (released, mostBent) = (0, 0f);
        angler.SwingBackToCast();
        World.Step(60);
        Assert.Equal(0, released);
        angler.Cast(.5f, () => released++);
        for (var i = 0; i < 240; i++)
        {
            World.Step();
            // The bend comes and goes during the cast, so its peak has to be collected step by
            // step.
            mostBent = MathF.Max(mostBent, rod.Load.Length());
        }
        // Called after the release, this must not release the line a second time.
        angler.LineHasBeenCast();
        Assert.Equal(1, released);
        Assert.True(mostBent > .3f, $"The rod bent {mostBent} m.");
        Assert.Equal(Vector3.Zero, other.Load);
    }

    [Fact]
    public void ALureWobblesWithItsSpeedAndComesToRest()
    {
        var lure = Put("LureClassicDrifter");
        var wobble = lure.Require<LureAnimation>();
        for (var i = 0; i < 30; i++)
        {
            // .05 per step is 3 units a second.
            lure.Transform.Position += new Vector3(0, 0, .05f);
            World.Step();
        }
        Assert.True(wobble.DecayingSpeed > 1);
        World.Step(10);
        Assert.InRange(wobble.DecayingSpeed, .8f, 1);
        World.Step(180);
        // The speed has to reach exactly zero, not just come close, and the wobbling part returns
        // to its neutral rotation.
        Assert.Equal(0, wobble.DecayingSpeed);
        Assert.Equal(Quaternion.Identity, wobble.Target.Transform.LocalRotation);
    }

    [Fact]
    public void AFrameOfFishingMakesNoGarbage()
    {
        var angler = Put("FishingGuy").Require<Fisherman>();
        angler.Rod = GameTemplates.Get("RodReedmasterI")!.Clone().Require<RodBehavior>();
        Put("FishWalleye").Require<FishSwimBehavior>().Enabled = true;
        Put("LureClassicDrifter");
        Scenes.Persistent.Add(FishingEffects.Wake.Clone());
        // The first frames may still allocate while things are set up, so they run before the
        // measurement.
        World.Step(60);
        // The lambda is static and captures nothing, so it adds no garbage of its own.
        Assert.Equal(0, Garbage(200, static () => World.Step()));
    }

    /// <summary>
    /// A name without a template gives null and does not throw, so callers have to check it.
    /// </summary>
    [Fact]
    public void UnknownNamesHaveNoTemplate() => Assert.Null(GameTemplates.Get("FishNobodyKnows"));
}
