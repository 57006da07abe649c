/*
 * Drives the globe and the single-lake map as a player would, by loading scenes, pressing buttons
 * and moving the clock, then reads the live controllers. The constructor prepares the device, the
 * screens and a fresh catalogue. Open loads a scene and steps the world so that its controllers
 * exist before the Globe, Map and Panel lookups run. License and Reach shape the player's progress
 * beforehand, because a screen is judged by what it shows for that state. Time comes from Now,
 * which tests set directly to make licences lapse, weather change and days roll over.
 */
using Halvik.Tests.Saving;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Orvane;
using Vantor.Ui;

namespace Halvik.Tests;

/// <summary>The globe and the lake maps over the real catalogue, for a player who has had the lessons.</summary>
public sealed class MapTests : DeviceTest
{
    public MapTests()
    {
        Start();
        PrepareScreens();
        VeveduZoz.Reinitialize();
        Game.Tutorials.SkipTutorials();
    }

    /// <summary>
    /// Single throws unless exactly one globe is loaded, so a doubled or missing scene fails here
    /// and not in a later assertion.
    /// </summary>
    static GlobeMapController Globe => Scenes.FindAll<GlobeMapController>().Single();
    static LakeMapController Map => Scenes.FindAll<LakeMapController>().Single();
    /// <summary>
    /// Needs a lake to be selected on the globe. Without an active selector the lookup fails.
    /// </summary>
    static MapPanelController Panel => Globe.ActiveGameTypeSelector!.SoloLakeInfo;

    /// <summary>
    /// Takes the id without its prefix: "Powell" finds "lakePowell".
    /// </summary>
    static Lake Lake(string name) => VeveduZoz.Instance.Lakes.Get("lake" + name)!;

    void Open(SceneRequest request)
    {
        LoadScene(request);
        World.Step(5);
    }

    void License(string lake) => Game.Expirables.PurchaseInGame(Lake(lake).License!);

    /// <summary>Brings the player to a level, with everything that it opens fished already.</summary>
    void Reach(int level)
    {
        Game.Prestor.SetLevel(level);
        Game.Lakes.UnlockLocations(level);
        // Finishing an outing at each location takes away its newness, which would otherwise
        // affect which lake the globe prefers.
        foreach (var location in VeveduZoz.Instance.LakeLocations)
            Game.Lakes.FinishedFishing(new SoloGame(Game, location.Lake!, location, Now));
    }

    [Fact]
    public void The_globe_turns_to_a_new_lake_before_the_longest_licence()
    {
        // Asking for Kenai does not make it the default: the player still has Minnetonka as the
        // default lake.
        Open(GlobeMapController.Request(Lake("Kenai")));
        Assert.Equal(Lake("Minnetonka"), Globe.DefaultLake);

        Reach(7);
        Now = Noon.AddDays(30);
        // Both licences start at the same moment, so the choice of Powell rests on the licences
        // themselves. The second Atchafalaya licence below then tips the choice the other way.
        foreach (var lake in new[] { "Atchafalaya", "Powell" })
            Game.Expirables.PurchaseInGame(Lake(lake).License!, Noon.AddDays(30));
        Assert.Equal(Lake("Powell"), GlobeMapController.FindDefaultLake(Game));
        License("Atchafalaya");
        Assert.Equal(Lake("Atchafalaya"), GlobeMapController.FindDefaultLake(Game));
        // Level 8 is unlocked without fishing there, unlike in Reach, so the Gulf is new and goes
        // before both licensed lakes.
        Game.Lakes.UnlockLocations(8);
        Assert.Equal(Lake("GulfOfMexico"), GlobeMapController.FindDefaultLake(Game));

        // The day's prize comes before any lake.
        Open(GlobeMapController.Request());
        Assert.Null(Globe.DefaultLake);
    }

    [Fact]
    public void No_pin_covers_another_or_lies_under_the_heading_however_the_globe_is_turned()
    {
        Reach(60);
        Open(GlobeMapController.Request());
        // Y grows upwards here, so a pin stays clear of the heading when its top edge is below
        // this height.
        var heading = Globe.Globe.Box.Area.Top - 114;
        foreach (var centered in Globe.Globe.Pins)
        {
            Globe.Globe.ScrollTo(centered.Location);
            // The globe needs time to turn and the pins to fade. Pins that are still partly
            // transparent are left out of the check by the exact opacity of 1.
            World.Step(70);
            var seen = Globe.Globe.Pins.FindAll(pin => pin.Get<Group>()!.Opacity == 1);
            Assert.Contains(centered, seen);
            foreach (var pin in seen)
            {
                // Position is the pin's centre, so half the scaled height is added to reach its
                // top edge.
                Assert.True(pin.Box.Position.Y + pin.Height * pin.Scale / 2 < heading);
                // Two pins overlap when their centres are closer than one scaled pin width.
                Assert.DoesNotContain(
                    seen,
                    other => other != pin && (other.Box.Position - pin.Box.Position).Length() < pin.Width * pin.Scale
                );
            }
        }
    }

    [Fact]
    public void A_licence_that_ends_changes_the_open_panel_and_bars_the_map()
    {
        var end = Game.Lakes.ExpirationDateForLakeLicense(Lake("Minnetonka"));
        // Two seconds before the end the panel warns, and two seconds after it offers a new
        // licence, without the scene being loaded again.
        Now = end.AddSeconds(-2);
        Open(GlobeMapController.Request(Lake("Minnetonka"), showLakeAsPoster: true));
        Assert.Equal((true, false), (Panel.PermitExpiring.Shown, Panel.PurchasePermit.Shown));
        Now = end.AddSeconds(2);
        Until(() => !Panel.PermitExpiring.Shown);
        Assert.Equal((false, true), (Panel.PermitExpiring.Shown, Panel.PurchasePermit.Shown));
        // The map is requested without a licence, and the player ends up on the globe instead.
        Open(LakeMapController.Request(Lake("Minnetonka"), Now));
        Assert.Equal(GlobeMapController.SceneName, Scenes.Active!.Name);
    }

    [Fact]
    public void A_card_that_was_left_open_overnight_tells_the_weather_of_today()
    {
        var lake = Lake("Minnetonka");
        Open(GlobeMapController.Request(lake, showLakeAsPoster: true));
        var before = lake.GetWeather(Now);
        // Weather can repeat from one day to the next, so days are added until it differs.
        // Otherwise a stale card would pass.
        while (lake.GetWeather(Now) == before)
            Now += TimeSpan.FromDays(1);
        // Coming back from a pause is what makes the open card read the clock again.
        App.SetPaused(true);
        App.SetPaused(false);
        Assert.Equal(lake.GetWeather(Now).Description(0, includeTemperature: false), Panel.Weather.WeatherCondition.Value);
    }

    [Fact]
    public void A_visit_stays_on_its_day_over_midnight_but_not_until_the_morning()
    {
        Open(LakeMapController.Request(Lake("Minnetonka"), Now));
        // Thirty-five hours after noon is 23:00 on the following day, one hour before midnight.
        var evening = Now = Noon.AddHours(35);
        World.Step();
        Map.GoToLocation();
        Until(static () => Scenes.FindAll<LakeController>().Any());
        var outing = Scenes.FindAll<LakeController>().Single().Game;
        Assert.Equal(evening.Date, outing.ReferenceTime.Date);
        // The clock may also turn out to have been a day ahead.
        foreach (var (hours, day) in ((int, int)[])[(2, 0), (10, 1), (-24, -1)])
        {
            Now = evening.AddHours(hours);
            Open(LakeMapController.Request(outing));
            Assert.Equal(evening.Date.AddDays(day), Map.ReferenceTime.Date);
        }
    }

    [Fact]
    public void Double_clicks_open_one_selector_and_pay_once()
    {
        Open(GlobeMapController.Request());
        var (pin, pearls, silver) = (Globe.IconOf(Lake("Powell"))!, Game.Currency.Premium.Balance, Game.Currency.Basic.Balance);
        Twice(pin);
        Assert.Single(Scenes.FindAll<GameTypeSelector>());
        Assert.True(pin.Lock.Shown && pin.Desaturation.Enabled);
        Twice(Panel.UnlockButton);
        Assert.False(pin.Lock.Shown || pin.Desaturation.Enabled);
        Twice(Panel.BuyButton);
        // Both purchases were pressed twice. Paying double would have cost 12 pearls and 120
        // silver.
        Assert.Equal((pearls - 6, silver - 60), (Game.Currency.Premium.Balance, Game.Currency.Basic.Balance));
        Assert.Equal(Lake("Powell"), Map.Lake);
    }

    /// <summary>
    /// The second press comes before the world has stepped, so it meets the button while the first
    /// is still being handled. Waiting for the loader then lets a scene opened by the press settle.
    /// </summary>
    static void Twice(Button button)
    {
        button.Pressed();
        button.Pressed();
        Until(() => !SceneLoadHelper.IsBusy);
        World.Step(5);
    }

    [Fact]
    public void A_spot_stays_chosen_under_the_shop_and_opens_when_it_is_bought()
    {
        Open(LakeMapController.Request(Lake("Minnetonka"), Now));
        Map.ClickedSpot(2);
        Overlay.ActiveOverlay!.PressedShop();
        World.Step(5);
        Overlay.ActiveOverlay.DismissOverlay();
        World.Step(30);
        // Index 2 is the clicked spot. Its half opacity shows that the choice survived the shop
        // while the spot is still locked.
        Assert.Equal([0, 0, .5f, 0], Map.Screenshots.Select(picture => picture.Opacity));
        Assert.Equal(SpotButton.Kinds.Locked, Map.Buttons[2].Kind);
        Twice(Map.Info.UnlockButton);
        Assert.True(Map.Buttons[2] is { Kind: SpotButton.Kinds.New, IsChosen: true } && Map.Info.GoFishButton.Shown);
        Assert.Equal(["Pumpkinseed", "Largemouth Bass", "Black Crappie", "Walleye"], Map.Info.Fish.Names);
    }

    [Fact]
    public void The_sea_shows_its_shark_where_it_bites_and_gives_its_gear_once()
    {
        var gulf = Lake("GulfOfMexico");
        Reach(8);
        License("GulfOfMexico");
        Game.Inventory.AwardInGame("rod_offshore1", 1);
        // The scene is opened twice with different shark settings, which also gives the gear two
        // chances to be handed out.
        foreach (var fixedShark in new[] { -1, 2 })
        {
            gulf.SharkLocation = fixedShark;
            Open(LakeMapController.Request(gulf, Now));
            var sharks = gulf.GetLocations()
                .Select(location => new FishPopulator(new SoloGame(Game, gulf, location, Now)).SharkHere)
                .ToList();
            // Guards the comparison below, which would also hold if no location had a shark and no
            // button showed one.
            Assert.Contains(true, sharks);
            Assert.Equal(sharks, Map.Buttons.Select(button => button.Kind == SpotButton.Kinds.Shark));
            // The rod was owned beforehand and stays at one. A second gift would show as two reels
            // and twenty lines.
            Assert.Equal(
                (1, 1, 10),
                (Game.Inventory["rod_offshore1"], Game.Inventory["reel_offshore1"], Game.Inventory["line_saltwater40"])
            );
        }
    }

    [Fact]
    public void Stickers_stand_centered_in_the_order_in_which_they_came()
    {
        var row = new LakeIconStickerController();
        row.SetTournamentSticker(true);
        row.SetLegendarySticker(true);
        row.SetSharkAttackSticker(true);
        // Switching the tournament sticker off and on again sends it to the end of the row. Three
        // stickers stand 175 apart, with the middle one at zero.
        row.SetTournamentSticker(false);
        row.SetTournamentSticker(true);
        Assert.Equal(
            [-175, 0, 175],
            new[] { row.LegendarySticker, row.SharkAttackSticker, row.TournamentSticker }.Select(sticker => sticker.Box.Position.X)
        );
    }

    /// <summary>
    /// An unknown lake in a well-formed action is still handled and falls back to Minnetonka. The
    /// verb is case-sensitive, and the card number is 2 to the power of 64, one more than an
    /// unsigned 64-bit integer holds.
    /// </summary>
    [Theory]
    [InlineData("ViewLake:lakePowell", true, "lakePowell")]
    [InlineData("ViewLake:lakeThatWas", true, "lakeMinnetonka")]
    [InlineData("viewlake:lakePowell", false, null)]
    [InlineData("ViewShop:nothing", false, null)]
    [InlineData("ViewPlayerCard:18446744073709551616", false, null)]
    public void App_actions_lead_where_they_point_or_nowhere(string action, bool handled, string? lake)
    {
        Open(MainMenuController.Request());
        Assert.Equal(handled, AdvertisingEvents.Instance.ActivateAdvertisingAction("Test", action));
        World.Step(5);
        Assert.Equal(lake, Scenes.FindAll<GameTypeSelector>().SingleOrDefault()?.Lake!.ID);
        // When no lake is expected, the main menu must still be in front.
        Assert.Equal(lake == null, Overlay.ActiveOverlay!.Owner is MainMenuController);
        Assert.Null(MessageQueueManager.Instance.CurrentMessage);
    }
}
