/*
 * Checks the rules that the catalogue applies to its entries: achievements, payouts, challenges,
 * store items, timed items and score tags. Most tests load a small catalogue in which sound
 * entries stand beside odd ones, then check which survive and what they yield. Conditions and
 * prices are expressions evaluated against variables, either a context passed in or the shared
 * EvaluatorVariables.Instance. Each load replaces the shared VeveduZoz.Instance, so a test loads
 * before it looks anything up.
 */
using Vantor.Engine;
using Vantor.Util;

namespace Halvik.Tests;

public sealed class RuleTests : CleanTest
{
    /// <summary>
    /// A test gives only the sections it needs; the rest of the catalogue may be missing.
    /// </summary>
    static VeveduZoz Use(string json)
    {
        VeveduZoz.Loader.LoadCustomData(Json.ParseObject(json));
        return VeveduZoz.Instance;
    }

    [Fact]
    public void AchievementsShareTheirBitsOverAllOccasions()
    {
        var catalogue = Use(
            """
            {"actions": {
              "catch": [
                {"type": "achievement", "achievementID": "a", "uniqueIndex": 0, "expression": "@TrackValue(\"x\") > 3", "award": {"prs": 5}},
                {"type": "achievement", "achievementID": "b", "uniqueIndex": 64, "expression": "1"},
                {"type": "achievement", "achievementID": "c", "expression": "1"},
                {"type": "achievement", "achievementID": "#d", "uniqueIndex": 5, "expression": "1"},
                {"type": "achievement", "achievementID": "e", "uniqueIndex": 6, "expression": "((" },
                {"type": "surprise", "id": "f"}],
              "outing": [
                {"type": "achievement", "achievementID": "g", "uniqueIndex": 0, "expression": "1"},
                {"type": "achievement", "achievementID": "h", "uniqueIndex": 1, "expression": "1", "increment": "1", "total": "0", "maxSteps": 5},
                {"type": "leaderboard", "leaderboardID": "#best", "expression": "1", "score": "Fish.Weight", "leaderboardType": "largestFish", "fish": "x"},
                {"type": "leaderboard", "leaderboardID": "flat", "expression": "1", "score": "10"},
                {"type": "quest", "eventID": "q", "expression": "1", "amount": "0"}],
              "tournament": [{"type": "achievement", "achievementID": "a", "uniqueIndex": 2, "expression": "1", "tierID": "t"}]}}
            """
        );
        // Only "a" is left. The others have an index of 64, no index, an id that begins with #, a
        // broken expression or an unknown type.
        Assert.Equal(["a"], catalogue.AfterCatchActions.Select(action => action.ID));
        // "g" is dropped because "a" already holds index 0 on another occasion. A total of 0, a
        // constant score and an amount of 0 rule out the rest.
        Assert.Equal(["#best"], catalogue.AfterOutingActions.Select(action => action.ID));
        // "a" appears again under "tournament" with a tier, and the lookup over all actions finds
        // that later entry.
        Assert.Equal("t", catalogue.AllActions.Get<EvaluatedAchievement>("a")!.TierID);
        var board = catalogue.AllActions.GetLeaderboards(GameLeaderboards.LeaderboardType.FishWeight, null).Single();
        // Unlike an achievement, a leaderboard with # is kept: the sign is cut from its id and
        // scores cannot be submitted to it.
        Assert.Equal(("best", false, "x"), (board.LeaderboardID, board.CanSubmitScores, board.Fish));
        Assert.Equal(5, (int)catalogue.AfterCatchActions.GetAwardForAchievement("a")!.GetPrestor()!.Amount);
    }

    [Fact]
    public void PayoutsAreTriedInOrder()
    {
        var matrix = Use(
            """
            {"awards": {"auto": [
              {"id": "rich", "condition": "money > 10", "payout": {"Basic": "money * 2"}},
              {"id": "rich", "condition": "1", "payout": {"Basic": 1}},
              {"id": "empty", "condition": "1", "payout": {}},
              {"id": "broken", "condition": "((", "payout": {"Basic": 1}},
              {"id": "set", "condition": "weight = 3, size = 0", "payout": {"loc": ["here", "here"], "dur": [{"id": "line", "amt": 4}], "bpc": 5}}],
             "dailySpin": {"id": "only", "condition": "1", "payout": {"Premium": 1}}}}
            """
        ).AutoAwards;
        var context = new EvaluatorVariables { ["money"] = 20 };
        // The second "rich" goes as a duplicate id, "empty" for paying nothing and "broken" for
        // its condition.
        Assert.Equal(["rich", "set"], matrix.GetAllPayouts().Select(payout => payout.ID));
        // money is 20, which is over 10, so "rich" applies first and pays 20 * 2 = 40.
        Assert.Equal(40, (int)matrix.GetPayout(context)!.GetAward(context).GetBasicCurrency()!.Amount);
        // Without money "rich" fails and the last payout is returned, although the next check
        // shows that its condition does not count as met.
        Assert.Equal("set", matrix.GetPayout([])!.ID);
        Assert.Equal(["rich"], matrix.GetValidPayouts(context).Select(payout => payout.ID));
        // Trying the condition of "set" assigns its variables in the caller's own context, even
        // though the payout is not chosen.
        Assert.Equal(3, context["weight"]);
        // The location listed twice is awarded once. A fixed payout needs no context, so null will
        // do.
        Assert.Equal("""{"bpc":5,"dur":[{"id":"line","amt":4}],"loc":["here"]}""", matrix["set"].GetAward(null).ToString());
        // An unknown id gives a payout that applies and awards nothing, so callers need no null
        // check.
        Assert.Equal((true, 0), (matrix["unknown"].Applies([]), matrix["unknown"].GetAward(null).Count));
        // The daily spin is a single object instead of a list and counts as one payout.
        Assert.Single(VeveduZoz.Instance.DailySpin.GetAllPayouts());
    }

    [Fact]
    public void ChallengesCountTheRightFish()
    {
        var catalogue = Use(
            """
            {"challenges": [
              {"id": "any", "type": "count"},
              {"id": "bass", "type": "poundage", "fishTypes": ["bass"], "constraint": "luck > 0.5", "basicCurrencyAward": 5},
              {"id": "never", "type": "length", "constraint": "0"},
              {"id": "loose", "type": "count", "constraint": "(("},
              {"id": "odd", "type": "odd"}],
             "fish": [{"id": "largemouth", "gameResources": "", "fishType": "bass"}, {"id": "pike", "gameResources": ""}]}
            """
        );
        var lucky = new EvaluatorVariables { ["luck"] = 1 };
        // A broken constraint is ignored, so "loose" counts both fish, while the constraint 0
        // counts none. "odd" is missing because its type is unknown, and "bass" leaves out the
        // pike for its kind.
        Assert.Equal(
            "any largemouth pike, bass largemouth, never, loose largemouth pike",
            string.Join(
                ", ",
                catalogue.Challenges.Select(challenge =>
                    string.Join(
                        ' ',
                        [
                            challenge.ID,
                            .. catalogue
                                .Fish.Where(fish => challenge.DoesFishCount(new FishEntry(fish, default), lucky))
                                .Select(fish => fish.ID),
                        ]
                    )
                )
            )
        );
        // Without the luck variable the constraint fails, so the right kind of fish alone is not
        // enough.
        Assert.False(catalogue.Challenges.Get("bass")!.DoesFishCount(new FishEntry(catalogue.Fish.Get("largemouth"), default), []));
        // The entry names only the basic currency; the prs of 20 is added to it.
        Assert.Equal("""{"prs":20,"bas":5}""", catalogue.Challenges.Get("bass")!.Awards.ToString());
    }

    [Fact]
    public void StoreItemsAskBeforeTheySell()
    {
        var catalogue = Use(
            """
            {"values": {"Sale": {"Now": 3}},
             "iap": [{"id": "box", "productID": "", "productID-Android": "halvik.box", "price": "$2"}],
             "store": [
              {"id": "a", "type": "bundle", "tags": "lure,spinner", "price": "¢Sale.Now * 10", "contents": {"inv": ["x"]}, "numericID": 9001,
               "banner": {"text": "Sale", "color": "#ff0000"}, "salePrice": "¢20", "confirmationMessage": "Pay {0}, or <priceof:b>? Not <priceof:c>, <priceof:b>"},
              {"id": "b", "type": "bundle", "tags": ["lure"], "iapID": "box", "contents": {"Basic": 5}, "salePrice": "half"},
              {"id": "none", "type": "bundle", "tags": ["lure"]},
              {"id": "untagged", "type": "bundle", "price": "¢1"},
              {"id": "lost", "type": "bundle", "tags": ["lure"], "iapID": "gone"}]}
            """
        );
        // "none" has neither price nor contents, and "lost" points to a purchase that does not
        // exist, so neither is offered.
        Assert.Equal(["a", "b"], catalogue.Store.GetItems("lure").Select(item => item.ID));
        // The list for a tag is kept and handed out again, so callers share it and must not change
        // it.
        Assert.Same(catalogue.Store.GetItems("lure"), catalogue.Store.GetItems("lure"));
        Assert.Empty(catalogue.Store.GetItems("nothing"));
        var (a, b) = (catalogue.Store.Get<HalvikStoreItemBundle>("a")!, catalogue.Store.Get<HalvikStoreItemBundle>("b")!);
        // The price is 3 * 10 = 30 from the loaded values, and UnitPrice is the lower sale price
        // of 20.
        Assert.Equal((30, "30 Silver", 20, "20 Silver"), (a.Price, a.DisplayPrice, a.UnitPrice, a.DisplaySalePrice));
        // An item sold for real money has a Price of -1 and shows the text of its purchase. A sale
        // price that is no amount of currency is shown as written.
        Assert.Equal((-1, "$2", "half"), (b.Price, b.DisplayPrice, b.DisplaySalePrice));
        // Replacing stops at the first unknown item, so the second mention of b stays as it is
        // although b is known.
        Assert.Equal("Pay 30 Silver, or $2? Not <priceof:c>, <priceof:b>", a.ConfirmationText);
        Assert.Equal((true, false, "x"), (a.IsItemSetBundle(), b.IsItemSetBundle(), a.PrimaryInventoryItem));
        // Prices are worked out again when the variable changes. At 10 the normal price is below
        // the sale price of 20, and UnitPrice takes the lower one.
        EvaluatorVariables.Instance["Sale.Now"] = 1;
        Assert.Equal((10, "10 Silver", 10), (a.Price, a.DisplayPrice, a.UnitPrice));
    }

    /// <summary>
    /// A weekday means the next one after the start: from Thursday the 24th it is the 31st, not the
    /// same day. A timestamp holds whatever the start, even when it is already past.
    /// </summary>
    [Theory]
    [InlineData("date", "Thursday", "2026-12-21", "2026-12-24")]
    [InlineData("date", "Thursday", "2026-12-24", "2026-12-31")]
    [InlineData("date", "Thursday", "2026-12-25", "2026-12-31")]
    [InlineData("timestamp", "2020-02-03T00:00:00", "2026-12-25", "2020-02-03")]
    public void TimedItemsEndOnTheirDay(string type, string value, string start, string end)
    {
        var item = Use($$$"""{"expirables": [{"id": "x", "type": "{{{type}}}", "{{{type}}}": "{{{value}}}"}]}""").Expirables.Get("x")!;
        // The start is at 15:00, yet the end must fall on midnight.
        Assert.Equal(DateTime.Parse(end), item.CalculateExpirationDate(DateTime.Parse(start).AddHours(15)));
    }

    [Fact]
    public void ScoresCarryWhatTheyWereCaughtWith()
    {
        var catalogue = Use(
            """
            {"inventory": [{"id": "l0", "type": "lure", "gameResources": ""}, {"id": "s", "type": "line"}, {"id": "l1", "type": "lure", "gameResources": ""}]}
            """
        );
        var (lure, line) = (catalogue.Inventory.Get<Lure>("l1"), catalogue.Inventory.Get<FishingLine>("s"));
        // 512 lies just above the nine bits that are kept, so 512 + 7 is stored as 7.
        var tag = new GameLeaderboards.ScoreMetadata(lure, line, 512 + 7);
        // Gear is stored by its index within its own type: "l1" is the second lure and gets 1,
        // although it is third in the inventory.
        Assert.Equal("00~1~0~7", tag.ToRaw());
        Assert.Equal(tag, new GameLeaderboards.ScoreMetadata(tag.ToRaw()));
        // The packed number holds the lure from bit 54 and the 7 from bit 40; the line's index is
        // 0 and adds nothing.
        Assert.Equal(tag, new GameLeaderboards.ScoreMetadata((1ul << 54) | (7ul << 40)));
        // A tag with another beginning is not read: both indexes become -1, which means no gear.
        // One with too few fields has no lure either.
        Assert.Equal("00~-1~-1~0", new GameLeaderboards.ScoreMetadata("01~1~0~7").ToRaw());
        Assert.Null(new GameLeaderboards.ScoreMetadata("00~1~0").Lure);
    }

    [Fact]
    public void TheBuiltInCatalogueIsOursAndOneFlippedByteSpoilsIt()
    {
        // The folder must be set before the instance is first used here, as the built-in files are
        // read from it.
        BuiltInFiles.Folder = AppContext.BaseDirectory;
        Assert.NotNull(VeveduZoz.Instance.Challenges.Get(ChallengeDatabase.FirstChallengeID));
        Assert.Same(VeveduZoz.Instance, Vantor.Config.ConfigManager.Instance.App);

        var file = BuiltInFiles.Read("veveduzoz.json.gz")!;
        // The untouched bytes must load first, so that the null below can only come from the one
        // changed bit.
        Assert.NotNull(VeveduZoz.Loader.LoadConfigurationFile(file));
        file[file.Length / 2] ^= 1;
        Assert.Null(VeveduZoz.Loader.LoadConfigurationFile(file));
    }
}
