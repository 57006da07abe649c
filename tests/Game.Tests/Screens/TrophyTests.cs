/*
 * Follows a player's catches into the screens that show them off, and the tip sheet that is sold
 * beside them. The constructor ends by opening the globe, from which the helpers press their way
 * to the live well and the tip sheet, while the leaderboards are shown directly. Catch writes the
 * records that the well and the boards read. For answers that arrive late, a fake platform keeps
 * requests in a list until the test answers them, so their order is under control. Dialogs are
 * found through the one active static dialog.
 */
using System.Numerics;
using Halvik.Tests.Saving;
using Vantor;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik.Tests;

/// <summary>The live well, the leaderboards and the tip sheet over the real catalogue, opened from the globe.</summary>
public sealed class TrophyTests : DeviceTest
{
    public TrophyTests()
    {
        Start();
        PrepareScreens();
        VeveduZoz.Reinitialize();
        Game.Tutorials.SkipTutorials();
        Game.PreferencesData.ImperialUnits = true;
        OpenGlobe();
    }

    static GlobeMapController Globe => Scenes.FindAll<GlobeMapController>().Single();
    static Lake Minnetonka => VeveduZoz.Instance.Lakes.First();
    static SceneObject OpenDialog => StaticDialog.ActiveStaticDialog!;
    /// <summary>
    /// Evaluated at each use, so it reflects the rows that are active at that moment.
    /// </summary>
    static List<LeaderboardsDialogRow> Rungs => [.. OpenDialog.GetAllBelow<LeaderboardsDialogRow>(includeInactive: false)];

    void OpenGlobe()
    {
        LoadScene(GlobeMapController.Request());
        World.Step(5);
    }

    /// <summary>
    /// Goes through a whole outing, because the catch and the record are two separate calls and the
    /// screens read the record.
    /// </summary>
    void Catch(string species, FishSize.Level level, string? name = null)
    {
        var outing = new SoloGame(Game, Minnetonka, Minnetonka.GetLocations()[0], Now);
        var fish = new FishEntry(VeveduZoz.Instance.Fish.Get(species), new(level, .9f));
        outing.CaughtFish(fish);
        outing.UpdateRecord(fish, name);
    }

    static LiveWellController OpenLiveWell()
    {
        Globe.PressedLiveWell();
        Until(() => Scenes.IsLoaded(LiveWellController.SceneName));
        return Scenes.FindAll<LiveWellController>().Single();
    }

    LeaderboardsDialog OpenBoards()
    {
        LeaderboardsDialog.Show(Game, Minnetonka);
        World.Step(2);
        return OpenDialog.Require<LeaderboardsDialog>();
    }

    static TipSheet OpenTipSheet()
    {
        Globe.PressedTipSheet();
        World.Step(70);
        return OpenDialog.Require<TipSheet>();
    }

    static void ChooseBoard(string species) =>
        OpenDialog.GetAllBelow<LeaderboardsDialogFishCell>().Single(cell => cell.Leaderboard.Fish == species).Pressed();

    /// <summary>
    /// An empty Unanswered list makes requests wait there until Answer is called. The tests below
    /// see ann's row but not the one for "gone".
    /// </summary>
    static FakeGamePlatform SignInToSlowBoards()
    {
        var platform = new FakeGamePlatform { Unanswered = [], Rows = _ => [new("ann", 52500, 1), new("gone", 9, 2)] };
        platform.SignIn();
        return platform;
    }

    [Fact]
    public void Without_a_catch_the_well_is_empty_and_no_row_can_be_chosen()
    {
        var well = OpenLiveWell();
        World.Step(5);
        Assert.Null(well.DisplayedFish);
        Assert.DoesNotContain(well.Rows, row => row.Interactable);
        Assert.False(Overlay.ActiveOverlay!.HUD.Shown);
    }

    [Fact]
    public void The_well_opens_with_the_best_of_the_last_species_even_when_its_lure_and_place_are_gone()
    {
        Catch("largemouthbass", FishSize.Level.Legendary, "Old Ironsides");
        Catch("largemouthbass", FishSize.Level.Monster);
        // Both catches share one record, so Single also checks that a species is listed once.
        var record = Game.GameData.Fish.InterestingFish.Single();
        (record.Lure, record.Location) = ("lure_thatWas", "spotThatWas");
        // The later fish does not replace the named one, and ids missing from the catalogue show
        // as question marks.
        var view = OpenLiveWell().View;
        Assert.Equal(("Old Ironsides", "???", "???"), (view.FishNameText.Value, view.LureNameText.Value, view.LocationCaught.Value));
    }

    [Fact]
    public void Three_quick_choices_show_the_first_and_the_third()
    {
        string[] species = ["walleye", "yellowperch", "northernpike"];
        foreach (var id in species)
            Catch(id, FishSize.Level.Large);
        var well = OpenLiveWell();
        Until(() => well.CanShowNextFish);
        // The three choices come without a step between them. The first is already being shown,
        // and the third replaces the waiting second.
        foreach (var id in species)
            well.ShowRecord(well.Rows.Single(row => row.Fish.ID == id));
        var seen = new List<string>();
        // The condition doubles as a recorder: it notes the displayed name at each poll until the
        // well is ready again.
        Until(() =>
        {
            seen.Add(well.View.FishNameText.Value);
            return well.CanShowNextFish;
        });
        Assert.Equal(["Walleye", "Northern Pike"], seen.Distinct());
        // Gives the outgoing fish time to leave, so that a single model remains.
        World.Step(160);
        Assert.Equal("northernpike", Assert.Single(Scenes.FindAll<FishRenderer>()).Model.Body.Id);

        // The one on show can be turned.
        var heading = well.DisplayedFish!.Transform.Forward;
        Hand.Play("down .6 .5", "move .8 .5 .3", "up");
        // A dot product of .8 or less means that the fish has turned by at least 37 degrees.
        Assert.InRange(Vector3.Dot(heading, well.DisplayedFish.Transform.Forward), -1, .8f);
    }

    [Fact]
    public void A_model_that_cannot_be_loaded_does_not_block_the_next_choice()
    {
        Catch("walleye", FishSize.Level.Large);
        var well = OpenLiveWell();
        // A fish whose model does not exist. If its failed load kept the well busy, the walleye
        // chosen right after it would not appear.
        var ghost = new Fish(new ObjectDictionary { ["id"] = "ghost", ["gameResources"] = "FishThatWas" }, 0);
        Until(() => well.CanShowNextFish);
        well.ShowRecord(new(Game, ghost, well.ShowRecord));
        well.ShowRecord(well.Rows.Single(row => row.Record != null));
        Until(() => well.CanShowNextFish);
        Assert.Equal("walleye", well.DisplayedFish!.Require<FishRenderer>().Model.Body.Id);
    }

    [Fact]
    public void A_heavier_fish_moves_the_own_row_up_at_the_next_look_and_the_row_opens_the_own_card()
    {
        GameServices.Authenticate();
        Until(GameServices.IsLoggedIn);
        // Operands run from left to right, so the medium fish is ranked before the legendary one.
        // A smaller rank number is better.
        Assert.True(RankAfter(FishSize.Level.Medium) > RankAfter(FishSize.Level.Legendary));

        // The server has never heard of this player.
        var friends = OpenBoards().SocialLeaderboard;
        ChooseBoard("largemouthbass");
        friends.IsOn = true;
        // Among friends the player's own row is the sole entry, and pressing it opens the card.
        Assert.Single(Rungs).Pressed();
        World.Step(5);
        Assert.True(MessageQueueManager.Instance.DialogRoot!.GetBelow<PlayerCardDialog>()!.IsLocalPlayer);

        // Closes the board after reading it, so the next call has to open a fresh one and cannot
        // reuse the old rank.
        int RankAfter(FishSize.Level level)
        {
            Catch("largemouthbass", level);
            var boards = OpenBoards();
            ChooseBoard("largemouthbass");
            World.Step();
            // However far down it is, nobody has to look for it.
            Assert.Contains(ScreenFinder.FindPressables(), static seen => seen.Thing is LeaderboardsDialogRow { IsChosen: true });
            var rank = Rungs.First(row => row.IsChosen).CurrentScore!.Rank;
            boards.Object.Destroy();
            World.Step();
            return rank;
        }
    }

    [Fact]
    public void A_board_that_answers_after_another_was_chosen_changes_nothing()
    {
        var asked = SignInToSlowBoards().Unanswered!;
        var boards = OpenBoards();
        ChooseBoard("walleye");
        boards.Daily.IsOn = true;
        // Answers to earlier choices arrive while the last is pending. They must neither fill the
        // list nor stop the loading sign.
        foreach (var late in asked[..^1])
            late.Answer();
        Assert.True(boards.LoadingIndicator.Shown);
        Assert.Empty(Rungs);

        asked[^1].Answer();
        // Scores are whole numbers with four implied decimals: 52500 reads as 5.2500 lbs.
        Assert.Equal((LeaderboardScope.Daily, "5.2500 lbs"), (asked[^1].Scope, Assert.Single(Rungs).ScoreText));

        // Only weights are ranked by day.
        OpenDialog.GetAllBelow<Tab>().Single(tab => tab.Object.GetBelow<Text>()!.Value == "Most fish").IsOn = true;
        Assert.Equal((LeaderboardScope.Overall, false), (asked[^1].Scope, boards.TimeSpanSelector.Shown));

        // Logging out closes the dialog, and an answer arriving afterwards must not bring it back.
        GameServices.LogOut();
        World.Step();
        asked[^1].Answer();
        Assert.Null(StaticDialog.ActiveStaticDialog);
    }

    [Fact]
    public void A_lake_without_a_points_board_asks_for_no_list()
    {
        var asked = SignInToSlowBoards().Unanswered!;
        LeaderboardsDialog.Show(Game, VeveduZoz.Instance.Lakes.Get("lakeTutorial"));
        World.Step(2);
        var boards = OpenDialog.Require<LeaderboardsDialog>();
        boards.SocialLeaderboard.IsOn = true;
        // With no board there is nothing to wait for, so neither a request nor a loading sign may
        // appear, even after switching to friends.
        Assert.Empty(asked);
        Assert.False(boards.LoadingIndicator.Shown);
    }

    [Fact]
    public void The_first_tip_sheet_is_free_the_next_is_paid_and_the_one_after_is_offered_for_less()
    {
        Award("""{"Premium": 20}""").ApplyAwards(Game, "test");
        var pearls = Game.Currency.Premium.Balance;
        var sheet = OpenTipSheet();
        Assert.Equal("FREE", sheet.BuyPage.BuyButton.Label);
        // The offer stays open until the next week has begun.
        Now = Noon.AddDays(7);
        sheet.BuyTipSheet();
        // A second press must not buy again.
        sheet.BuyTipSheet();
        World.Step(70);
        var tip = VeveduZoz.Instance.WeeklyLakeBonuses.GetFromLake(Minnetonka.ID, Now)!;
        Assert.Equal(
            (tip.ReportText, tip.LureID, TipSheet.DateLine(Now)),
            (sheet.NormalPage.Tip.Value, sheet.NormalPage.DisplayedLure!.ID, sheet.Date.Value)
        );
        Assert.Equal(pearls, Game.Currency.Premium.Balance);
        sheet.Dismiss();
        World.Step();

        Now = Noon.AddDays(14);
        OpenTipSheet().BuyTipSheet();
        // The second sheet costs two pearls.
        Assert.Equal(pearls - 2, Game.Currency.Premium.Balance);
        Assert.True(Game.Expirables.HasTipSheet(Now));
        OpenDialog.Destroy();

        // Not a pearl is taken before the player has agreed.
        Now = Noon.AddDays(21);
        OpenGlobe();
        // Opening the globe in the third week brings up the offer, and agreeing to it costs one
        // pearl, three in total.
        Assert.Equal(pearls - 2, Game.Currency.Premium.Balance);
        ((DialogMessage)MessageQueueManager.Instance.CurrentMessage!.Message).Dialog!.Yes();
        World.Step(30);
        Assert.Equal(pearls - 3, Game.Currency.Premium.Balance);
        Assert.True(OpenDialog.Require<TipSheet>().NormalPage.Shown);
    }

    [Fact]
    public void Catches_that_arrive_after_the_page_was_turned_are_not_written_on_the_next()
    {
        var asked = SignInToSlowBoards().Unanswered!;
        Game.Expirables.PurchaseInGame(VeveduZoz.Instance.Expirables.Get("tipSheet")!, Now);
        var sheet = OpenTipSheet();
        // A copy, because turning the page adds new requests to the same list.
        var firstPage = asked.ToList();
        sheet.FlipRight();
        World.Step(70);
        firstPage.ForEach(late => late.Answer());
        var lines = sheet.NormalPage.CatchesSide.Catches;
        Assert.Equal("", lines[0].Value);

        // The first request after the copied ones belongs to the new page. Its answer prints the
        // name in capitals and the weight without trailing zeros.
        asked[firstPage.Count].Answer();
        Assert.Equal(["ANN caught a Smallmouth Bass weighing 5.25 lbs.", ""], lines[..2].Select(line => line.Value));
    }

    [Fact]
    public void A_tip_sheet_that_made_way_for_the_shop_leaves_the_live_well_usable()
    {
        OpenTipSheet();
        Overlay.ActiveOverlay!.DisplayShop("test", null);
        Until(() => Overlay.ActiveOverlay.Owner is ShopController);
        Overlay.ActiveOverlay.DismissOverlay();
        Until(() => Overlay.ActiveOverlay.Owner == Globe);
        // Works as the check itself: the well must finish loading, and Single needs its
        // controller.
        OpenLiveWell();
    }

    /// <summary>
    /// "Lake" and "The" are dropped from the name, and a name that ends in s takes just an
    /// apostrophe.
    /// </summary>
    [Theory]
    [InlineData("Pine Lake", "Pine's Pro Tip:")]
    [InlineData("Lake Powell", "Powell's Pro Tip:")]
    [InlineData("The Everglades", "Everglades' Pro Tip:")]
    public void A_tip_is_headed_by_the_lakes_own_name(string lake, string heading) =>
        Assert.Equal(heading, TipSheetNormalPage.TipHeading(lake));

    /// <summary>
    /// The 23rd is a Wednesday and still belongs to the week of the 17th. The next day starts a new
    /// one.
    /// </summary>
    [Theory]
    [InlineData(23, "For the Week of December 17, 2026")]
    [InlineData(24, "For the Week of December 24, 2026")]
    public void A_week_begins_on_Thursday(int day, string line) => Assert.Equal(line, TipSheet.DateLine(new(2026, 12, day, 12, 0, 0)));
}
