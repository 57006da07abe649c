/*
 * Plays the shop and the loadout by pressing buttons over a lake, then compares the save, the
 * selected gear and the open page. Each test calls Open first, which starts the game, loads the
 * real catalogue and the lake and waits for the phase in which equipment is chosen; the field it
 * sets there is what Gear reads. Steps are texts for the hand, and Press and Await build the
 * commonest ones. Shop is looked up anew at each use and is null when no shop is open, which is
 * how a test knows that the player is back on the boat.
 */
using Halvik.Desktop;
using Halvik.Tests.Saving;
using Vantor.Config;
using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Ui;

namespace Halvik.Tests.Shop;

/// <summary>The real shop over the real loadout, played by a hand but not drawn.</summary>
public class ShopSceneTests : DeviceTest
{
    LakeController lake = null!;

    static ShopController? Shop => Overlay.ActiveOverlay!.ActiveShop.OrNull();
    Player Gear => lake.Game.Player;

    /// <summary>
    /// The preparation runs after the tutorials are skipped and before the lake is loaded, so the
    /// loadout begins with the save it leaves behind. A value for showAd replaces the catalogue's
    /// whole PoorHouse entry, not just that one key.
    /// </summary>
    void Open(Action? prepare = null, string location = "lakeMinnetonkaSpot0", string? showAd = null)
    {
        Start();
        Clock.IsStepped = true;
        PrepareScreens();
        LakePlaces.RegisterScenes(LakePlaces.All.Values);
        UseRealCatalogue(catalogue =>
        {
            if (showAd != null)
                catalogue["values"]!["PoorHouse"] = new System.Text.Json.Nodes.JsonObject { ["ShowAd"] = showAd };
        });
        Game.Tutorials.SkipTutorials();
        prepare?.Invoke();
        var place = VeveduZoz.Instance.LakeLocations.Get(location)!;
        SceneLoadHelper.Load(LakeController.Request(new SoloGame(Game, place.Lake!, place, Noon)), Game);
        World.Step(10);
        // Single throws unless exactly one lake has been built by now, so the ten steps before it
        // are needed. The equipment phase may come later still, hence the wait that follows.
        lake = Scenes.FindAll<LakeController>().Single();
        Until(() => lake.Input.CurrentPhase is ChooseEquipmentPhase);
        Play("wait .5");
    }

    /// <summary>
    /// The level last displayed is raised along with the level itself, so that no level-up is left
    /// over to be announced in the middle of a test.
    /// </summary>
    void BeVeteran()
    {
        Game.Prestor.SetLevel(9);
        Game.GameData.Player.LastLevelUpDisplayed = 9;
        Game.Currency.Basic.AwardInGame(1000, null);
    }

    /// <summary>
    /// Subtracting int.MaxValue empties an item whatever its count. Items of unlimited use are
    /// passed over, and silver is spent to exactly zero.
    /// </summary>
    void LoseEverything()
    {
        foreach (var item in VeveduZoz.Instance.Inventory.Where(static item => !item.UnlimitedUse))
            Game.Inventory.Subtract(item.ID, int.MaxValue);
        Game.Currency.Basic.Spend(Game.Currency.Basic.Balance, null);
    }

    static void Play(params string[] steps) => Hand.Play(steps);

    static string Press(string what) => $"press \"{what}\"";

    /// <summary>
    /// Awards just the difference to the maximum, so the purse is exactly full whatever was in it.
    /// </summary>
    void FillPurse() => Game.Currency.Basic.AwardInGame(Game.Currency.Basic.MaxBalance - Game.Currency.Basic.Balance, null);

    static string Await(string what) => $"wait-for \"{what}\" 10";

    [Fact]
    public void A_ladder_is_climbed_step_by_step_and_the_first_rod_brings_its_reel()
    {
        Open(BeVeteran);
        // BeVeteran has set level 9, so after reel_spinner3 the ladder has to stop and name level
        // 10. The purse is filled again after each purchase, so that silver is not what stops the
        // climb.
        Play(Press("Reel"), Await("Yours: Whirligig - I"), Press("Buy reel_spinner2"));
        FillPurse();
        Play(Press("Buy reel_spinner3"), Await("Next step at level 10"));
        FillPurse();
        Assert.Equal(("rod_spinner1", "reel_spinner3"), (Gear.SelectedRod!.ID, Gear.SelectedReel!.ID));
        // The reel of the new rod is not sold by itself but comes with the rod. Buying that rod
        // must leave the old one in the player's hands; only the press on Use below changes rod
        // and reel, both at once.
        Play("expect-not \"Buy reel_willow1\"", Press("Buy rod_willow1"), Await("Yours: Pocket Cricket - I"));
        Assert.Equal("rod_spinner1", Gear.SelectedRod!.ID);
        Play(Press("Use rod_willow1"), Await("Go fishing"), "expect \"Whisperwillow - I\"", Press("Go fishing"), "wait .2");
        Assert.Equal(("rod_willow1", "reel_willow1"), (Gear.SelectedRod!.ID, Gear.SelectedReel!.ID));
        Assert.IsType<CastLinePhase>(lake.Input.CurrentPhase);
    }

    [Fact]
    public void A_spool_is_filled_once_and_only_gear_of_this_water_is_offered()
    {
        Open(BeVeteran);
        // Both are read before the presses, since the expected balance is the old one less a
        // single price.
        var silver = Game.Currency.Basic.Balance;
        var price = VeveduZoz.Instance.Store.Get("line_strandix6")!.Price;
        // The second press follows at once on the first. It must neither add line nor take silver:
        // the spool stays at 10 and the price is paid once.
        Play(Press("Line"), Press("Buy line_strandix6"), Press("Buy line_strandix6"), "wait .1");
        // The stored game is compared too, so the purchase must have been saved already and not
        // only be held in memory.
        foreach (var game in (SaveGame[])[Game, StoredGame])
            Assert.Equal((10, silver - price), (game.Inventory["line_strandix6"], game.Currency.Basic.Balance));
        Assert.DoesNotContain(
            Shop!.Line.Object.GetAllBelow<ShopDisplayItemFishingLine>(),
            static entry => entry.DisplayedItem.Family == "saltwater"
        );
        Play(Press("Use line_strandix6"), Await("Go fishing"));
        // The choice has to reach both the player who fishes now and the preference that remembers
        // it.
        Assert.Equal(("line_strandix6", "line_strandix6"), (Gear.SelectedLine!.ID, Game.PreferencesData.LastSelectedLine));
    }

    [Fact]
    public void Back_goes_down_the_pages_and_a_page_on_the_stack_is_gone_back_to()
    {
        Open();
        Overlay.ActiveOverlay!.PressedShop();
        // The second press on Lines finds that page already on the stack and returns to it,
        // dropping Pearls. What remains is Home, Rods, Lines, so one Back shows Rods, the next
        // Home, and the third closes the shop. Were Lines stacked twice, the first Back would show
        // Pearls.
        Play(Press("Rods & Reels"), Press("Lines"), Press("Pearls"), Press("Lines"), Press("Back"), "wait .1");
        Assert.Same(Shop!.Rods, Shop.ActivePage);
        Play(Press("Back"), "wait .1");
        Assert.Same(Shop!.Home, Shop.ActivePage);
        Play(Press("Back"), Await("Go fishing"));
        Assert.Null(Shop);

        // Opened for one kind of gear, the shop leads back to the boat from all its tabs.
        Play(Press("Rod"), "wait .5", Press("Lines"), Press("Back"), Await("Go fishing"));
        Assert.Null(Shop);
    }

    [Fact]
    public void Whoever_has_chosen_a_lure_is_back_on_the_boat_whatever_page_came_before()
    {
        Open();
        Overlay.ActiveOverlay!.PressedShop();
        // Rods & Reels lies below Lures on the stack. Choosing a lure closes the whole shop and
        // does not go back to that page.
        Play(Press("Rods & Reels"), "wait .5", Press("Lures"), Press($"Use {Gear.SelectedLure!.ID}"), Await("Go fishing"));
        Assert.Null(Shop);
    }

    [Fact]
    public void The_card_of_a_lure_knows_the_tip_of_a_report_that_the_player_has()
    {
        Open(BeVeteran, "lakePowellSpot0");
        var catalogue = VeveduZoz.Instance;
        // The expected sentence is made from the bonus of this lake at Noon, the time at which
        // Open starts the game, so it holds whichever fish and lure the catalogue names. The lake
        // opened above must be the same one.
        var tip = catalogue.WeeklyLakeBonuses.GetFromLake("lakePowell", Noon)!;
        var told = $"{catalogue.Fish.Get(tip.AffectedFish)!.Name} love it this week";
        var seller = catalogue.Inventory.Get<Lure>(tip.LureID)!.GetStoreItemIncludingUnavailable(Game);
        Overlay.ActiveOverlay!.DisplayShop("", seller);
        // Without the tip sheet the card must keep silent. The card is then closed, the sheet
        // bought and the card opened anew with the same seller, so the sheet alone makes the
        // difference.
        Play("wait 1", $"expect-not \"{told}\"", Press("Back"), Await("Go fishing"));
        Game.Expirables.PurchaseInGame(catalogue.Expirables.Get(HalvikExpirableItems.OneWeekTipSheetID)!);
        Overlay.ActiveOverlay!.DisplayShop("", seller);
        Play("wait 1", $"expect \"{told}\"");
    }

    [Fact]
    public void A_new_lure_moves_up_among_the_owned_and_a_second_copy_moves_nothing()
    {
        Open(BeVeteran);
        Play(Press("Lure"), Press("Pinwheel"), Press("Buy"), "wait .1");
        // Taken after the first purchase, which has already moved the lure up. The second purchase
        // is compared with this order, and only once "You have 2." proves that it went through.
        var order = Order();
        Assert.True(Array.IndexOf(order, "lure_pinwheel") < Array.IndexOf(order, "lure_tinydancer"));
        Play(Press("Buy"), Await("You have 2."));
        Assert.Equal(order, Order());

        static string[] Order() => [.. Shop!.Lures.Cells.Select(static cell => cell.DisplayedItem.ID)];
    }

    [Fact]
    public void A_filter_keeps_the_order_of_the_shelf_and_the_chosen_lure_as_long_as_the_fish_likes_it()
    {
        Open(BeVeteran);
        var first = HalvikInventoryItems.DefaultLureID;
        // The default lure is taken away so that it stands behind owned ones on the shelf. The
        // last lines of the test depend on that.
        Game.Inventory.Subtract(first, int.MaxValue);
        Play(Press("Lure"), Press("Pinwheel"), "wait .1");
        var all = Order();
        var chosen = Shop!.Lures.SelectedLure!;
        foreach (var isLiked in (bool[])[true, false])
        {
            // First a fish that likes the chosen lure, which must then stay chosen, and then one
            // that does not, whereupon the first lure left takes its place. The second filter
            // replaces the first: what is expected is drawn from the full shelf each time.
            var fish = VeveduZoz.Instance.Fish.First(fish => LureShelf.Tempts(chosen, fish) == isLiked);
            Shop.Lures.ApplyFilter(fish);
            var tempting = all.Where(id => LureShelf.Tempts(VeveduZoz.Instance.Inventory.Get<Lure>(id)!, fish)).ToArray();
            Assert.Equal(tempting, Order());
            Assert.Equal(isLiked ? chosen.ID : tempting[0], Shop.Lures.SelectedLure!.ID);
        }

        // The next visit begins with the same filter, and with the catalogue's first lure for that fish, though owned ones stand before it.
        var filtered = Order();
        Play(Press("Back"), Await("Go fishing"));
        Overlay.ActiveOverlay!.PressedShop();
        Play("wait .5", Press("Lures"), "wait .1");
        Assert.Equal(filtered, Order());
        // InRange includes both ends. The lower bound does the work: 0 would mean that no other
        // lure stands before it, and -1 that the filter has dropped it.
        Assert.InRange(Array.IndexOf(filtered, first), 1, filtered.Length);
        Assert.Equal(first, Shop.Lures.SelectedLure!.ID);

        static string[] Order() => [.. Shop!.Lures.Cells.Select(static cell => cell.DisplayedItem.ID)];
    }

    [Fact]
    public void A_lure_that_came_as_a_gift_is_counted_while_its_level_locks_others()
    {
        // The gift has to be in the save before the lake loads. An owned lure shows its count and
        // no level, while one that is not owned shows the level that locks it.
        Open(() => Game.Inventory.AwardInGame("lure_popquiz", 2));
        Play(Press("Lure"), "wait .1");
        Assert.Equal(["Pop Quiz", "20", "×2"], TextsOf("lure_popquiz"));
        Assert.Equal(["Plain Jane", "LVL 3"], TextsOf("lure_plainjane"));

        // Hidden and empty texts are left out, so the lists hold just what a player could read, in
        // the order of the objects.
        static IEnumerable<string> TextsOf(string lure) =>
            Shop!
                .Lures.Cells.Single(cell => cell.DisplayedItem.ID == lure)
                .Object.GetAllBelow<Vantor.Engine.Interface.Text>(includeInactive: false)
                .Select(static text => text.Value)
                .Where(static text => text != "");
    }

    [Fact]
    public void The_open_page_follows_a_new_catalogue()
    {
        Open(BeVeteran);
        Play(Press("Lure"), Press("Pinwheel"), "wait .1");
        // The price changes while the page is open and the lure chosen. The next press on Buy has
        // to take the new 7, not the price the page was opened with.
        var silver = Game.Currency.Basic.Balance;
        UseRealCatalogue(static catalogue =>
        {
            foreach (var item in catalogue["store"]!.AsArray())
                if ((string?)item!["id"] == "lure_pinwheel")
                    item["price"] = "¢7";
        });
        Play("wait .1", Press("Buy"), Await("You have 1."));
        Assert.Equal(silver - 7, Game.Currency.Basic.Balance);
    }

    [Fact]
    public void Who_is_short_of_silver_is_led_to_a_pack_and_keeps_their_hands()
    {
        // The first press on Buy meets an empty purse and leads to the packs. After Back, Buy is
        // pressed without choosing a lure again, so the page must have kept its selection.
        Open(() => Game.Currency.Basic.Spend(Game.Currency.Basic.Balance, null));
        Play(
            Press("Lure"),
            Press("Buy"),
            Press("Get more"),
            "wait .5",
            Press("Buy silver10"),
            "wait .1",
            Press("Back"),
            Press("Buy"),
            Await("You have 6.")
        );
    }

    [Fact]
    public void Filling_a_jar_that_is_nearly_full_costs_few_pearls()
    {
        Open(FillPurse);
        var (silver, pearls) = (Game.Currency.Basic, Game.Currency.Premium);
        pearls.AwardInGame(100, null);
        // A twentieth of the maximum is missing. The pack fills the jar just to the brim, and the
        // 4 pearls are the price of that missing part. The pearls are counted after the award, so
        // what the player had before does not matter.
        silver.Spend(silver.MaxBalance / 20, null);
        var before = pearls.Balance;
        Overlay.ActiveOverlay!.DisplayFundsShop("test");
        Play("wait .5", Press("For tackle and licenses"), "wait .5", Press("Buy silver100"), "wait .1");
        Assert.Equal((silver.MaxBalance, before - 4), (silver.Balance, pearls.Balance));
    }

    /// <summary>
    /// With "0" the gear is simply free, while "1" announces handouts. If no advertisement can be
    /// had, a poster takes its place and must be pressed before the gear arrives. All three ways
    /// end with one lure, five of the line and a cast.
    /// </summary>
    [Theory]
    [InlineData("0", AdMode.Ok, "Free Gear!", "OK", null)]
    [InlineData("1", AdMode.Ok, "Handouts!", "OK", null)]
    [InlineData("1", AdMode.NoFill, "Handouts!", "OK", "Thanks, Zaz")]
    public void An_angler_without_anything_still_gets_to_cast(string showAd, AdMode ads, string title, string answer, string? poster)
    {
        Open(LoseEverything, showAd: showAd);
        ((LocalAds)AdDoors.Network!).Behavior = ads;
        // The network's behaviour is set before this call, so advertisements start out with the
        // answer the case asks for.
        AppAdManager.Initialize();
        Play(Await(title), Press(answer));
        if (poster != null)
            Play($"wait-for \"{poster}\" 60", "wait 2.5", Press(poster));
        Play("wait-for \"Classic Drifter\" 60", "wait .5", Press("Go fishing"), "wait .2");
        Assert.IsType<CastLinePhase>(lake.Input.CurrentPhase);
        Assert.Equal((1, 5), (Game.Inventory["lure_classicdrifter"], Game.Inventory["line_strandix4"]));
    }

    [Fact]
    public void A_refused_handout_is_offered_again_and_the_sea_gives_a_line_of_its_own()
    {
        Open(
            () =>
            {
                // The player keeps a lure and some line, but not line for the sea. Only line must
                // therefore be handed out, and the Classic Drifter stays at 0.
                LoseEverything();
                Game.Inventory.AwardInGame("line_strandix4", 3);
                Game.Inventory.AwardInGame("lure_deckhand", 1);
            },
            "lakeGulfOfMexicoSpot0",
            showAd: "PoorHouse.Count < 1"
        );
        Play(Await("some free fishing line"), Press("Nope"), "wait .5");
        // Raises the count so that "PoorHouse.Count < 1" no longer holds. The next press on Go
        // fishing then brings the offer titled "Free Line!" in place of the one refused before.
        PoorHouse.IncrementHandoutCount();
        Play(Press("Go fishing"), Await("Free Line!"), Press("OK"), "wait .5");
        Assert.Equal(
            ("line_saltwater40", 5, 0),
            (Gear.SelectedLine!.ID, Game.Inventory["line_saltwater40"], Game.Inventory["lure_classicdrifter"])
        );
    }

    [Fact]
    public void A_failed_challenge_is_told_once_and_a_new_one_stands_in_its_place()
    {
        Open(BeVeteran);
        Play(Press("Go fishing"), "wait .2");
        // Takes the first challenge with a time limit that is valid at this place, so that the
        // test does not hang on a name in the catalogue.
        var timed = VeveduZoz.Instance.Challenges.First(challenge =>
            challenge.TimeAllowed > 0 && !challenge.IsInvalid(lake.Game.Location, Game)
        );
        Game.Challenges.SetActiveChallenge(lake.Game.Location, timed);
        Play(Press("Pause"), "wait .2", Press("Resume"), Await("Time Left"));
        // One past the limit, and the return to the first phase is where the failure is noticed.
        // Visiting the lure page afterwards and coming back must not tell it again.
        lake.Game.TimeElapsed += timed.TimeAllowed + 1;
        lake.ResetToFirstPhase(GameFishingEndReason.ReeledIn);
        Play(Await($"You failed the challenge {timed.Name}."), Press("OK"), "wait .5", Press("Lure"), Press("Back"), "wait .5");
        Assert.Null(MessageQueueManager.Instance.CurrentMessage);
        Assert.False(lake.Game.ShouldShowLoadout);
        ((LocalAds)AdDoors.Network!).Behavior = AdMode.Ok;
        AppAdManager.Initialize();
        Play(Press("SkipChallenge"), "wait 1");
        // The new challenge counts from the present time, so the time used up by the failed one is
        // not charged to it.
        Assert.Equal(lake.Game.TimeElapsed, ((SoloGame)lake.Game).CurrentChallenge!.LastGameTime);
    }
}
