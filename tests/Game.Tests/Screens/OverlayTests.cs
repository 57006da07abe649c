/*
 * Checks how scenes stack on a harbour, how level-up screens are queued, and how coins fly to the
 * balance. The constructor registers two small scenes and a catalogue, then loads the harbour, so
 * each test starts with it in front. The scenes report being shown or hidden to the shared list
 * Told, which makes the order of events testable. Rewards are paid at once while the displayed
 * balance catches up through Offset, so tests compare the two as the world steps. Requests take
 * effect over several frames, hence the steps between acting and asserting.
 */
using Vantor.Engine;
using Vantor.Engine.Audio;
using Vantor.Saving;
using Vantor.Ui;

namespace Halvik.Tests;

/// <summary>A harbour with an overlay, and scenes that open on top of it.</summary>
public class OverlayTests : SavedGameTest
{
    /// <summary>
    /// Static because the nested controllers hold no reference to the test. xUnit builds a new
    /// instance for each test, and the constructor clears the list.
    /// </summary>
    static readonly List<string> Told = [];

    sealed class Harbour : SceneController
    {
        public override string NotificationName => "HarbourLoaded";
        public override MusicSituation MusicSituation => MusicSituation.MainMenu;

        public override void SetSceneContentVisible(bool visible) => Told.Add(visible ? "harbour seen" : "harbour hidden");
    }

    sealed class Chart : OverlaySceneController
    {
        public override string NotificationName => "ChartLoaded";

        protected override void OnStart() => Object.Scene!.Add(new SceneObject("Overlay", new Overlay { Owner = this, HasBack = true }));

        public override void SetSceneContentVisible(bool visible) => Told.Add(visible ? "chart seen" : "chart hidden");
    }

    public OverlayTests()
    {
        Told.Clear();
        GameFeatures.Register();
        SoundManager.Initialize(InitializeSounds.CreateGameMixer());
        Scenes.Register("Chart", scene => scene.Add(new SceneObject("Controller", new Chart())));
        // This builder runs again whenever the harbour is loaded, so a reload gets a new
        // controller and overlay and passes Save on again under the controller's notification
        // name.
        Scenes.Register(
            "Harbour",
            scene =>
            {
                var harbour = new Harbour();
                SceneLoadHelper.RunOnLoad("HarbourLoaded", Save, null);
                scene.Add(new SceneObject("Controller", harbour));
                scene.Add(new SceneObject("Overlay", new Overlay { Owner = harbour, HasShop = true }));
            }
        );
        // A level pays ten times its number in silver, for example 30 for level 3. The limit of
        // 1000 matters to the tests with a full jar.
        UseCatalogue("""{"values": {"Currency": {"Basic": {"Max": 1000}}, "Awards": {"LevelUp": {"Basic": "10 * Player.Level"}}}}""");
        Scenes.Load("Harbour");
        World.Step(3);
    }

    /// <summary>
    /// Read afresh at each use, since the active overlay changes as scenes open and close. A kept
    /// reference would go on pointing at the scene below.
    /// </summary>
    static Overlay Overlay => Overlay.ActiveOverlay!;

    /// <summary>
    /// The callback logs who receives control, which fixes its place among the shown and hidden
    /// entries in Told.
    /// </summary>
    void OpenChart(string name) =>
        Overlay.LoadOverlay(
            new SceneRequest("Chart", "ChartLoaded"),
            onDismiss: below => Told.Add($"{name} left for {below!.GetType().Name}")
        );

    [Fact]
    public void Scenes_on_top_close_one_by_one()
    {
        OpenChart("first");
        World.Step(4);
        Assert.IsType<Chart>(Overlay.Owner);
        Assert.Equal((true, false), (Overlay.BottomBar.HasBack, Overlay.BottomBar.HasShop));
        LevelUpController.DisplayIfNecessary(RaiseLevel(1));
        World.Step(4);
        Assert.IsType<LevelUpController>(Overlay.Owner);
        Overlay.DismissOverlay();
        // A second dismissal in the same frame must not reach through to the chart below.
        Overlay.DismissOverlay();
        World.Step(4);
        Assert.IsType<Chart>(Overlay.Owner);
        Overlay.PressedBack();
        World.Step(4);
        Assert.IsType<Harbour>(Overlay.Owner);
        Assert.Equal((false, true), (Overlay.BottomBar.HasBack, Overlay.BottomBar.HasShop));
        // The harbour is the bottom scene, so dismissing it does nothing and adds no line to the
        // log.
        Overlay.DismissOverlay();
        World.Step(4);
        // The callback comes before the harbour is shown again, so it can prepare the scene
        // unseen. The harbour stays hidden while the level-up screen closes over the chart.
        Assert.Equal(["harbour hidden", "chart hidden", "chart seen", "first left for Harbour", "harbour seen"], Told);
    }

    [Fact]
    public void What_is_asked_for_while_a_scene_opens_waits_for_its_turn()
    {
        OpenChart("first");
        // The chart is still opening, so the shop has to wait. The repeated request must not add a
        // second shop.
        Overlay.DisplayShop("test", null);
        Overlay.DisplayShop("test", null);
        World.Step(8);
        Assert.IsType<ShopController>(Overlay.Owner);
        Assert.Equal(["Harbour", "Chart", "ShopHome"], Scenes.Loaded.Select(scene => scene.Name));
    }

    [Fact]
    public void The_scene_below_is_not_seen_between_two_others()
    {
        OpenChart("first");
        World.Step(4);
        Overlay.DismissOverlay();
        Overlay.DisplayShop("test", null);
        for (var frame = 0; frame < 8; frame++)
        {
            World.Step();
            // The count is checked on each frame because the fault to catch would last one frame:
            // the harbour alone between the chart and the shop.
            Assert.Equal(2, Scenes.Loaded.Count);
        }
        Assert.IsType<ShopController>(Overlay.Owner);

        // Five empty steps keep the island loading for several frames, which leaves time to
        // dismiss the shop during the load. That dismissal has no effect.
        Scenes.RegisterGradual("Island", static _ => Enumerable.Repeat<object?>(null, 5).GetEnumerator());
        Scenes.Load("Island");
        Overlay.DismissOverlay();
        World.Step(4);
        Assert.Equal(["Harbour", "ShopHome"], Scenes.Loaded.Select(scene => scene.Name));
        Scenes.Load("Harbour");
        World.Step(8);
        Assert.Equal((false, true), (Overlay.HasShopOpen, Overlay.Owner is Harbour));
    }

    SaveGame RaiseLevel(int level)
    {
        Save.Prestor.SetLevel(level);
        return Save;
    }

    [Fact]
    public void A_new_level_is_celebrated_once()
    {
        // With nothing to celebrate the callback runs straight away with null, which prints as
        // nothing and leaves the trailing space in the expected text.
        Assert.False(LevelUpController.DisplayIfNecessary(Save, below => Told.Add($"nothing to show {below}")));
        RaiseLevel(3);
        Assert.True(LevelUpController.DisplayIfNecessary(Save, below => Told.Add($"back in {below!.GetType().Name}")));
        // The first call already claims the level, before its screen has opened, so a repeat finds
        // nothing.
        Assert.False(LevelUpController.DisplayIfNecessary(Save));
        World.Step(4);
        Overlay.PressedBack();
        World.Step(4);
        // Not before all of it was seen.
        Assert.IsType<LevelUpController>(Overlay.Owner);
        World.Step(1000);
        // The level has risen again meanwhile: that comes next.
        RaiseLevel(4);
        Overlay.PressedBack();
        World.Step(1000);
        Assert.IsType<LevelUpController>(Overlay.Owner);
        Overlay.PressedBack();
        World.Step(4);
        // The harbour is seen briefly between the two celebrations, but the callback waits until
        // the last one has closed.
        Assert.Equal(["nothing to show ", "harbour hidden", "harbour seen", "harbour hidden", "back in Harbour", "harbour seen"], Told);
        Assert.Equal(MusicSituation.MainMenu, MusicManager.CurrentSituation);
    }

    /// <summary>
    /// The award is paid when the level rises. The screen only lets it fly: the last level's after a great leap, all of them
    /// after a small one.
    /// </summary>
    [Theory]
    [InlineData(1, 3, 50)]
    [InlineData(1, 5, 50)]
    public void The_reward_is_shown_and_never_paid_again(int from, int to, int shown)
    {
        RaiseLevel(from);
        // Marks the starting level as celebrated, so that just the levels above it count.
        Save.GameData.Player.LastLevelUpDisplayed = from;
        RaiseLevel(to);
        var balance = Save.Currency.Basic.Balance;
        LevelUpController.DisplayIfNecessary(Save);
        World.Step(4);
        // From 1 to 3 both levels fly: 20 + 30 = 50. From 1 to 5 the four awards come to 140, but
        // only the 50 of level 5 is shown flying.
        Assert.Equal(balance - shown, Save.Currency.Basic.DisplayBalance);
        World.Step(1000);
        Assert.Equal((balance, balance), (Save.Currency.Basic.Balance, Save.Currency.Basic.DisplayBalance));
    }

    /// <summary>
    /// Pay is told both what to show and how to apply it. Its result says whether anything was
    /// taken and set flying.
    /// </summary>
    bool Pay(AwardData award) => CurrencyFlights.Pay(Save, award, Overlay.HUD, () => award.ApplyAwards(Save, "test"));

    [Fact]
    public void Coins_bring_the_balance_along()
    {
        // The flight has to go on even when game time stands still.
        Clock.TimeScale = 0;
        var landed = false;
        Assert.True(Pay(Award("""{"Basic": 40, "Premium": 2}""")));
        CurrencyFlights.WhenLanded(() => landed = true);
        // The balance is right at once, while the display still shows the 100 silver and 5 pearls
        // from before the payment.
        Assert.Equal(
            (140, 100, 5),
            (Save.Currency.Basic.Balance, Save.Currency.Basic.DisplayBalance, Save.Currency.Premium.DisplayBalance)
        );
        World.Step(60);
        // Strictly between the two ends, so the number is seen counting and does not jump.
        Assert.InRange(Save.Currency.Basic.DisplayBalance, 101, 139);
        Assert.False(landed);
        World.Step(200);
        Assert.Equal((0, 0, true), (Save.Currency.Basic.Offset, Save.Currency.Premium.Offset, landed));
    }

    [Fact]
    public void One_coin_rings_and_a_heap_of_them_rings_on_without_a_roar()
    {
        Assert.Equal(1, CountDings(1));
        Assert.InRange(CountDings(200), 10, 30);

        int CountDings(int coins)
        {
            // A sound lasts several frames and would be met again in each. The set counts a
            // playback once.
            var dings = new HashSet<Playback>();
            Assert.True(Pay(Award($$"""{"Basic": {{coins}}}""")));
            // Offset is below zero while coins are still in the air, so this runs until the last
            // has landed.
            while (Save.Currency.Basic.Offset < 0)
            {
                World.Step();
                dings.UnionWith(AudioOutput.Sounding.Where(static sound => sound.Clip.Name == "SFX_Results_CoinDing"));
            }
            return dings.Count;
        }
    }

    [Fact]
    public void What_a_new_level_pays_is_not_seen_before_its_screen()
    {
        // The points lift the player to level 1, which pays 10 more: 100 + 20 + 10 = 130.
        Assert.True(Pay(Award("""{"Basic": 20, "prs": 5}""")));
        var seen = new List<int>();
        for (var i = 0; i < 1200; i++)
        {
            World.Step();
            // Records changes only. A reward shown too early and then taken back for its screen
            // would appear as a fall and break the ordering below.
            if (seen.Count == 0 || seen[^1] != Save.Currency.Basic.DisplayBalance)
                seen.Add(Save.Currency.Basic.DisplayBalance);
        }
        Assert.Equal((100, 130), (seen[0], seen[^1]));
        Assert.Equal(seen.Order(), seen);
    }

    [Fact]
    public void A_dialog_puts_the_level_up_screen_off_but_not_its_reward()
    {
        Assert.True(Pay(Award("""{"Basic": 20, "prs": 5}""")));
        var (queue, dialog) = (MessageQueueManager.Instance.GameMessages, new DialogMessage("A moment", "Harbour", "OK"));
        Dialogs.Open();
        queue.QueueMessage(dialog);
        World.Step(300);
        // The dialog blocks the screen, yet the display already includes the level's 10 silver.
        Assert.Equal((130, false), (Save.Currency.Basic.DisplayBalance, LevelUpController.IsOpen));
        queue.Remove(dialog, DialogResult.Yes);
        World.Step(60);
        Assert.True(LevelUpController.IsOpen);
    }

    [Fact]
    public void What_a_new_level_pays_waits_for_the_end_of_a_lesson()
    {
        ((TutorialGuide)Save.Tutorials.Guide!).Runner.BeginTutorial(Tutorial.ShopLures, TutorialName.ShopLures);
        Assert.True(Pay(Award("""{"Basic": 20, "prs": 5}""")));
        World.Step(250);
        // During a lesson the 20 silver have landed, but the level's 10 are held back from the
        // display until its screen can open.
        Assert.Equal((120, false), (Save.Currency.Basic.DisplayBalance, LevelUpController.IsOpen));
        Save.Tutorials.Guide!.FinishTutorial(Tutorial.ShopLures, TutorialName.ShopLures);
        World.Step(60);
        Assert.True(LevelUpController.IsOpen);
    }

    [Fact]
    public void Silver_that_a_full_jar_refused_does_not_fly()
    {
        // The 950 goes in whole although it passes the limit, giving 1050. The level's silver then
        // finds the jar full and is refused, so spending 500 leaves 550 with nothing to fly.
        Assert.True(Award("""{"Basic": 950, "prs": 20}""").ApplyAwards(Save, "test"));
        Save.Currency.Basic.Spend(500, "shop");
        Assert.True(LevelUpController.DisplayIfNecessary(Save));
        World.Step(4);
        Assert.Equal((550, 550), (Save.Currency.Basic.Balance, Save.Currency.Basic.DisplayBalance));
    }

    [Fact]
    public void A_flight_that_is_cut_short_costs_nothing()
    {
        // Three ways to lose the flight's target: hiding the HUD, covering the scene and replacing
        // it. By the third round the active overlay is the chart's.
        foreach (var end in new Action[] { () => Overlay.HUD.Shown = false, () => OpenChart("chart"), () => Scenes.Load("Harbour") })
        {
            Overlay.HUD.Shown = true;
            Assert.True(Pay(Award("""{"Basic": 100}""")));
            World.Step(30);
            // Proves that the coins are still flying, or the interruption would test nothing.
            Assert.NotEqual(0, Save.Currency.Basic.Offset);
            end();
            World.Step(4);
            Assert.Equal(0, Save.Currency.Basic.Offset);
        }
    }

    [Fact]
    public void A_full_jar_takes_nothing_and_nothing_flies()
    {
        // Fills the jar exactly: 100 + 900 = 1000.
        Assert.True(Award("""{"Basic": 900}""").ApplyAwards(Save, "test"));
        Assert.False(Pay(Award("""{"Basic": 40}""")));
        // The apply function reports that nothing was given, so no pearl may fly even though the
        // award names one.
        Assert.False(CurrencyFlights.Pay(Save, Award("""{"Premium": 1}"""), Overlay.HUD, () => false));
        Assert.Equal((1000, 0, 0), (Save.Currency.Basic.Balance, Save.Currency.Basic.Offset, Save.Currency.Premium.Offset));
    }

    [Fact]
    public void The_ring_runs_to_its_end_before_the_next_level_begins()
    {
        var meter = new LevelMeter();
        meter.SetTarget(PrestorCalculator.TotalPrestorForLevel(2) + 20);
        // Takes the starting value without animation, so that level and fill can be read at once.
        meter.Jump();
        var (level, fill) = (meter.DisplayedLevel, meter.DisplayedFill);
        // Two levels at once: only the second is announced.
        meter.SetTarget(PrestorCalculator.TotalPrestorForLevel(4) + 40);
        var reached = 0;
        // The bound of 600 steps, ten seconds at this rate, keeps a stuck meter from hanging the
        // test.
        for (var i = 0; i < 600 && meter.IsMoving; i++)
        {
            var before = meter.DisplayedFill;
            // Step returns true on the frame that announces a level, when the ring may start again
            // from empty. On other frames the fill must not fall.
            if (!meter.Step(1 / 60f))
                Assert.True(meter.DisplayedFill >= before);
            else
                reached = meter.DisplayedLevel;
        }
        Assert.Equal((2, 4, 4, false), (level, reached, meter.DisplayedLevel, meter.IsMoving));
        Assert.InRange(fill, .1f, .9f);
    }
}
