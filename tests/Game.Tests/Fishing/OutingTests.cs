using Halvik.Content;
using Halvik.Desktop;
using Halvik.Tests.Saving;
using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik.Tests.Fishing;

/// The real fishing scene at the first lake, played by a hand but not drawn.
public class OutingTests : DeviceTest
{
    const string ShallowLure = "lure_leapoffaith";
    const string GoFishing = "wait-for \"Go fishing\" 5";

    LakeController lake = null!;

    void Open(Action? prepare = null, float? depthOfShallowLure = null)
    {
        Start();
        Clock.IsStepped = true;
        GlobalRandom.SeedEverything(1);
        GameFeatures.Register();
        var catalogue = CatalogueSources.Merge(ContentFolder.Path);
        if (depthOfShallowLure is { } depth)
            catalogue["inventory"]!.AsArray().Single(item => (string?)item!["id"] == ShallowLure)!["buoyantDepth"] = depth;
        VeveduZoz.Loader.LoadCustomData(Json.ParseObject(catalogue.ToJsonString()));
        SoundManager.Initialize(InitializeSounds.CreateGameMixer());
        Dialogs.Open();
        Manager.CurrentSaveGame.Tutorials.SkipTutorials();
        prepare?.Invoke();
        Scenes.Load(LakeController.SceneName);
        World.Step(10);
        lake = Scenes.FindAll<LakeController>().Single();
    }

    static void Play(params string[] steps)
    {
        var hand = new Script("hand", steps);
        while (!hand.IsOver)
        {
            hand.Read();
            World.Step();
        }
        Assert.Equal(0, hand.Finish());
    }

    GenericPhase? Phase => lake.Input.CurrentPhase is { Enabled: true } phase ? phase : null;

    [Fact]
    public void Who_looks_elsewhere_finds_the_fishing_paused()
    {
        Open();
        Play(GoFishing, "press \"Go fishing\"", "wait 1");
        Assert.Equal(1, lake.Game.TimeElapsed, .1f);
        App.SetFocus(false);
        Assert.IsType<PausedPhase>(Phase);
        App.SetFocus(true);
        Play("wait 2", "press \"Keep fishing\"");
        Assert.IsType<CastLinePhase>(Phase);
        Assert.Equal((1f, 1f), (Clock.TimeScale, MathF.Round(lake.Game.TimeElapsed)));
    }

    /// It comes to rest before the eye has reached the water.
    [Fact]
    public void A_shallow_lure_on_a_hotspot_is_followed_into_the_water()
    {
        Open(() => Game.Inventory.AwardInGame(ShallowLure, 1), depthOfShallowLure: 1);
        Play(GoFishing, "press \"Leap of Faith\"", "press \"Go fishing\"", "wait .5");
        var area = lake.LakeCastArea;
        area.SetActiveHotspot(2, force: true);
        area.SetCastTarget(area.GetAreaCenter(2), 100);
        Play("down .8 .2", "move .8 .72 .16", "up", "wait-for GameFishingBegan 2", "wait 4");
        Assert.Equal((HotspotType.Normal, ShallowLure), (lake.Game.LastCastResult!.Hotspot, lake.Game.Player.FinalLure!.ID));
        Assert.IsType<JiggingPhase>(Phase);
        Assert.Equal(1, Clock.TimeScale);
    }

    [Fact]
    public void Who_comes_to_a_place_that_is_gone_finds_a_way_back()
    {
        Open(() => Scenes.Register(LakePlaces.First.Id, _ => throw new FileNotFoundException()));
        Play("wait .5", "press OK", "wait 1");
        Assert.False(lake.Exists());
        Assert.Equal(lake.Game.Lake.MapScene, Scenes.Active!.Name);
    }

    [Fact]
    public void Who_lost_the_last_lure_is_sent_to_the_tackle_box()
    {
        Open();
        Play(GoFishing, "press \"Go fishing\"", "wait .5");
        var inventory = Game.Inventory;
        var player = lake.Game.Player;
        // A line in use counts although it was the last.
        inventory.Subtract(player.SelectedLine!.ID, inventory[player.SelectedLine.ID] - 1);
        Play("down .8 .2", "move .8 .6 .15", "up", "wait-for GameFishingBegan 2", "press Recast", "wait .1");
        Assert.Equal(0, inventory[player.SelectedLine.ID]);
        Assert.IsType<CastLinePhase>(Phase);
        inventory.Subtract(player.SelectedLure!.ID, inventory[player.SelectedLure.ID]);
        lake.ResetToFirstPhase(GameFishingEndReason.LineCut);
        Assert.IsType<ChooseEquipmentPhase>(Phase);
        Assert.True(lake.ValidateEquipment(showMessage: false));
    }

    [Theory]
    [InlineData(GameFishingEndReason.LineSpit, 0, 0)]
    [InlineData(GameFishingEndReason.LineSnapped, 1, 3)]
    [InlineData(GameFishingEndReason.LineCut, 1, 3)]
    public void A_lost_fish_takes_gear_with_it_unless_it_was_bored(GameFishingEndReason loss, int lures, int lines)
    {
        Open();
        Play(GoFishing, "press \"Go fishing\"", "wait .5");
        var (inventory, lure, line) = (Game.Inventory, lake.Game.Player.SelectedLure!.ID, lake.Game.Player.SelectedLine!.ID);
        var before = (inventory[lure], inventory[line]);
        Action lose = loss switch
        {
            GameFishingEndReason.LineSpit => lake.FishSpatLine,
            GameFishingEndReason.LineSnapped => lake.FishEscaped,
            _ => lake.CutLine,
        };
        lose();
        Assert.Equal((before.Item1 - lures, before.Item2 - lines), (inventory[lure], inventory[line]));
    }

    [Theory]
    [InlineData(IncentivizedAdResult.Completed, true)]
    [InlineData(IncentivizedAdResult.ContentUnavailable, false)]
    public void A_secret_spot_is_kept_for_a_video(IncentivizedAdResult video, bool keeps)
    {
        var yesterday = Noon.AddDays(-1).Date;
        Open(() => Game.GameData.Lakes.SetHotSpotDiscovery(LakeLocationDatabase.FirstLocationID, yesterday));
        AdDoors.Network = new LocalAds(video);
        var found = lake.LakeCastArea.SecretHotspot;
        Play([
            "wait-for \"Keep it\" 5",
            "press \"Keep it\"",
            "wait .5",
            .. keeps ? (string[])[] : ["expect \"Content Unavailable\"", "press Cancel", "wait .5"],
        ]);
        Assert.Equal((keeps, keeps), (Game.Lakes.HasDiscoveredSecretHotspot(lake.Game), lake.LakeCastArea.SecretHotspot != found));
    }
}
