/*
 * Steps a simulated world and checks how fish take a lure, return to their area and are populated
 * for a cast. The helpers put lures, areas and fish into the persistent scene; a test then
 * advances the world with World.Step or Until and reads the state the behaviours reached. Order
 * matters there: objects must be in the scene before the steps that are meant to move them. The
 * tests on depth bands and on populations query their objects directly and need no steps. xUnit
 * builds a new instance for each test case, so the game and the list of heard notifications start
 * afresh.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik.Tests.Fishing;

public class FishTests : CleanTest
{
    readonly SoloGame game = new(null, Lake.DefaultLake, LakeLocation.DefaultLocation, new DateTime(2026, 6, 1));
    readonly List<string> heard = [];

    /// <summary>
    /// The attraction applies to the species "defaultFish", and the cast result is a plain one
    /// without a hotspot, so tests vary just the lure's appeal and place.
    /// </summary>
    LureBehavior Lure(float attraction, Vector3 at)
    {
        var lure = new LureBehavior
        {
            CurrentGame = game,
            OriginalLure = BiteTests.LureFor("defaultFish", attraction),
            CastResult = new CastResult(at, .5f, CastDistance.OnTarget, CastDirection.OnLine, HotspotType.None, 20),
        };
        Scenes.Persistent.Add(new SceneObject("Lure", lure) { Transform = { Position = at } });
        return lure;
    }

    /// <summary>A fish in a box of 10 × 5 × 10 m around the origin, looking away from the boat.</summary>
    FishSwimBehavior Fish(LureBehavior? lure, Vector3 at)
    {
        // The box is centred 4 m below the origin, so it spans -5 to 5 in x and z and -6.5 to -1.5
        // in y. Tests choose their points against these edges.
        var area = new FishPopulationArea { Size = new(10, 5, 10) };
        Scenes.Persistent.Add(new SceneObject("Area", area) { Transform = { Position = new(0, -4, 0) } });
        var fish = new FishSwimBehavior { BoundingArea = area };
        var thing = new SceneObject("Fish", fish);
        fish.SetFishEntry(new(Halvik.Fish.DefaultFish, new FishSize(FishSize.Level.Medium, 0)));
        if (lure != null)
            fish.SetActiveLure(lure);
        area.Object.Add(thing);
        fish.Transform.Position = at;
        return fish;
    }

    /// <summary>
    /// Keeps one entry per notification, so the length of the list tells how often a bite was
    /// announced.
    /// </summary>
    void Hear(Notification notification) => heard.Add(notification.Name);

    [Fact]
    public void A_jig_draws_a_fish_that_then_strikes_and_bites_once()
    {
        NotificationCenter.DefaultCenter.AddObserver(Hear, FishSwimBehavior.FishBitLureNotification);
        var lure = Lure(1, new(0, -4, 0));
        var fish = Fish(lure, new(1.5f, -4, 0));
        // 180 steps without a jig, 1.5 m from the lure, must leave the fish indifferent; otherwise
        // the later bite would not prove that the jig caused it.
        World.Step(60 * 3);
        Assert.Equal(AttractionType.None, fish.CurrentAttraction);
        var jigs = 0;
        Assert.True(
            Until(
                () =>
                {
                    // Counts polls of the condition, not jigs: the lure is jigged on polls 0, 120,
                    // 240 and so on until the fish bites.
                    if (jigs++ % 120 == 0)
                        lure.Jigged(1);
                    return fish.IsBiting;
                },
                120
            )
        );
        Assert.Same(fish, lure.StrikingFish);
        // Brackets the length of a bite: it still holds 20 steps after it was noticed and is over
        // after 35.
        World.Step(20);
        Assert.True(fish.IsBiting);
        World.Step(15);
        Assert.False(fish.IsBiting);
        Assert.Equal(AttractionType.None, fish.CurrentAttraction);
        // IsBiting stayed true over many steps, yet the notification may be posted just once.
        Assert.Single(heard);
    }

    [Fact]
    public void Without_a_jig_or_a_taste_for_the_lure_nothing_happens()
    {
        // At .6 m both fish are nearer than the 1.5 m from which a jigged lure draws one, so
        // distance can't explain their indifference.
        var near = new Vector3(.6f, -4, 0);
        var (still, tasteless) = (Fish(Lure(1, new(0, -4, 0)), near), Fish(Lure(0, new(0, -4, 0)), near));
        Assert.False(Until(() => still.CurrentAttraction != AttractionType.None || tasteless.CurrentAttraction != AttractionType.None, 15));
    }

    [Fact]
    public void A_fish_comes_back_to_its_waters()
    {
        // z = 12 lies 7 m beyond the box's edge at 5, and with no lure set, nothing but the area
        // can call the fish back.
        var fish = Fish(null, new(0, -4, 12));
        Assert.True(
            Until(
                () =>
                    fish.BoundingArea!.IsPointInArea(fish.Transform.Position, FishDepth.Undefined)
                    == FishPopulationArea.OutsideFishPopulationAreaImportance.Inside,
                20
            )
        );
    }

    [Fact]
    public void What_else_draws_random_numbers_changes_no_bite()
    {
        var location = VeveduZoz.Instance.LakeLocations.Get(LakeLocationDatabase.FirstLocationID)!;
        var outing = new SoloGame(null, location.Lake!, location, new DateTime(2026, 6, 1));
        // The bats only consume random numbers. Equal species, frame count and position mean that
        // the fish do not depend on how many values others draw.
        Assert.Equal(Bite(bats: 0), Bite(bats: 3));

        (string?, float, Vector3) Bite(int bats)
        {
            // Both runs must start from the same seed, or the second would go on from where the
            // first left the generator.
            GlobalRandom.SeedEverything(5);
            Fly();
            var area = new FishPopulationArea { Size = new(8, 5, 8) };
            var water = new LakeCastArea { CastAreas = [new(0, 1, 30)], PopulationArea = area };
            var place = Scenes.Persistent.Add(new SceneObject("Place", water) { new SceneObject("Area", area) });
            // Game and lure are replaced on the next line, so the attraction of 0 plays no part;
            // position and cast result remain.
            var lure = Lure(0, new(0, -2, 20));
            (lure.CurrentGame, lure.OriginalLure) = (outing, VeveduZoz.Instance.Inventory.GetDefaultLure());
            new FishPopulator(outing) { MakeFish = static species => new(species.ID, new FishSwimBehavior()) }.PopulateLake(
                water,
                default,
                lure
            );
            FishSwimBehavior? biting = null;
            var frames = 0;
            for (; biting == null && frames < 60 * 60; frames++)
            {
                Fly();
                if (frames % 120 == 0)
                    lure.Jigged(1);
                World.Step();
                biting = Scenes.FindAll<FishSwimBehavior>().FirstOrDefault(static fish => fish.IsBiting);
            }
            // Without a bite in 3600 frames this throws on null, so two runs without a bite can't
            // pass as equal.
            var bite = (biting!.ReferenceFish!.ID, frames, biting.Transform.Position);
            // The second run searches the scenes for a biting fish, so those of the first have to
            // be gone by then.
            place.Destroy();
            lure.Object.Destroy();
            World.Step();
            return bite;

            void Fly()
            {
                for (var bat = 0; bat < bats; bat++)
                    _ = (GlobalRandom.Value, GlobalRandom.NewSeed());
            }
        }
    }

    [Fact]
    public void An_area_has_a_band_for_each_depth()
    {
        // Half the size is 4 × 2.5 × 4: for medium depth, 2.6 is just above the top and x = 5 is
        // past the side, and the two get different answers.
        var area = new FishPopulationArea { Size = new(8, 5, 8) };
        Scenes.Persistent.Add(new SceneObject("Area", area));
        Assert.Equal(
            [("Inside", 0f), ("TurnBackNow", 2.6f), ("SoftReturn", 0f)],
            new[] { new Vector3(0, 0, 0), new(0, 2.6f, 0), new(5, 0, 0) }.Select(point =>
                (area.IsPointInArea(point, FishDepth.Medium).ToString(), point.Y)
            )
        );
        // Higher than the point refused above, yet inside, because the band for high depth reaches
        // further up.
        Assert.Equal("Inside", area.IsPointInArea(new(0, 2.75f, 0), FishDepth.High).ToString());
    }

    [Theory]
    [InlineData(HotspotType.None, 0, 3, 6)]
    [InlineData(HotspotType.Normal, 1, 10, 16)]
    public void Better_casts_meet_more_fish(HotspotType hotspot, float accuracy, int fewest, int most)
    {
        var cast = new CastResult(default, accuracy, CastDistance.OnTarget, CastDirection.OnLine, hotspot, 20);
        var location = VeveduZoz.Instance.LakeLocations.Get(LakeLocationDatabase.FirstLocationID)!;
        var player = SaveGame.CreateNew();
        SaveGameExtensions.CurrentSaveGame = player;
        var outing = new SoloGame(player, location.Lake!, location, new DateTime(2026, 6, 1));
        // 200 draws per case test the limits against chance and give a monster room to turn up.
        var populations = Enumerable.Range(0, 200).Select(_ => new FishPopulator(outing).CreatePopulation(cast)).ToList();
        Assert.All(
            populations,
            fish =>
            {
                Assert.InRange(fish.Count, fewest, most);
                Assert.Empty(fish.Select(entry => entry.Fish.ReferenceFish!.ID).Except(location.GetFishInLocation()));
                Assert.True(fish.Count(entry => entry.AwardedLure != null) <= 1);
            }
        );
        var sizes = populations.SelectMany(fish => fish).Select(entry => entry.Fish.Size.FishLevel).ToHashSet();
        // Works both ways: no monster in any population without a hotspot, at least one among the
        // 200 with it.
        Assert.Equal(hotspot != HotspotType.None, sizes.Contains(FishSize.Level.Monster));
    }
}
