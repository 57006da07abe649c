/*
 * Checks how awards, shop items and purchase results change a saved game. An award is parsed from
 * JSON and applied to Save, either as a whole or just the parts that fit. The shop tests load
 * their own catalogue first, then pass the result of Purchase to HandlePurchaseResult, whose
 * callbacks write into a local that the test compares. The expected numbers build on a fresh save
 * with 100 Silver (Basic), 5 Premium and a Silver limit of 1000. Confirmations go through the
 * shared message queue, so the order of buying and answering matters.
 */
using Vantor.Config;
using Vantor.Saving;
using Vantor.Ui;

namespace Halvik.Tests;

public sealed class AwardTests : SavedGameTest
{
    [Fact]
    public void OneFullPurseSpoilsABundleButNotWhatWasEarned()
    {
        var award = Award("""{"Basic": 10, "Premium": 2, "prs": 3}""");
        // Fills the purse to its limit, 100 + 900 = 1000, so that the 10 Silver of the award no
        // longer fit.
        Save.Currency.Basic.AwardInGame(900, "fish");
        // ApplyAwards is all or nothing: the Premium and the prs part would fit, yet they stay at
        // 5 and 0.
        Assert.False(award.ApplyAwards(Save, "gift"));
        Assert.Equal((1000, 5, 0), (Save.Currency.Basic.Balance, Save.Currency.Premium.Balance, (int)Save.GameData.Player.Prestor));
        // The return value holds the entries that were applied, here without the Basic one.
        Assert.Equal("""{"prem":2,"prs":3}""", award.ApplyWhatFits(Save, "gift").ToString());
        Assert.Equal((1000, 7, 3), (Save.Currency.Basic.Balance, Save.Currency.Premium.Balance, (int)Save.GameData.Player.Prestor));
        // A single entry applied directly does not lift the purse over its limit either.
        award[0].Apply(Save, "gift");
        Assert.Equal(1000, Save.Currency.Basic.Balance);
        // An award without entries has nothing that could fail to fit, so it counts as applied.
        Assert.True(Award("{}").ApplyAwards(Save, "gift"));
    }

    [Theory]
    [InlineData(5, 50, true)]
    [InlineData(15, 0, false)]
    [InlineData(100, 100, true)]
    public void AShareOfThePurseMustFitIntoIt(int percent, int pays, bool valid)
    {
        Save.Currency.Basic.AwardInGame(800, "fish");
        // The share is taken from the limit of 1000, not from the balance. With 900 in the purse,
        // 5 percent pays 50, while 15 percent would be 150 and is refused because 100 are free.
        // 100 percent is the exception: it fills the purse with the missing 100.
        var share = new AwardData().AddBasicCurrencyPercent(percent);
        Assert.Equal(valid, share.ApplyAwards(Save, "gift"));
        Assert.Equal(900 + pays, Save.Currency.Basic.Balance);
    }

    [Fact]
    public void DurabilityTopsUp()
    {
        Save.Inventory.AwardInGame("lure_a", 2);
        var award = Award("""{"dur": [{"id": "lure_a", "amt": 5}]}""");
        Assert.Equal("Lure A x5", award.GetDisplayString(includeNothing: true));
        // The amount is a level to reach, not a number to add: 2 becomes 5, not 7. The second call
        // finds 5 already there and returns false.
        Assert.Equal((true, false, 5), (award.ApplyAwards(Save, "gift"), award.ApplyAwards(Save, "gift"), Save.Inventory["lure_a"]));
    }

    [Fact]
    public void APrizeIsSentOnce()
    {
        var award = Award(
            """{"Basic": 5, "inv": "lure_b", "exp": "license", "real": {"id": "cup", "name": "Cup", "verificationCode": "v"}}"""
        );
        Assert.Equal("Cup, License, 5 Silver, and Lure B x1", award.GetDisplayString(includeNothing: true));
        // Applied twice on purpose: the prize leaves a single transaction, while the lure and the
        // license are granted again, giving two lures and two days.
        award.ApplyAwards(Save, "gift");
        award.ApplyAwards(Save, "gift");
        Assert.Equal(
            (1, 2, Noon.AddDays(2)),
            (
                Save.Transactions.Count,
                Save.Inventory["lure_b"],
                Save.Expirables.GetExpirationDate(VeveduZoz.Instance.Expirables.Get("license")!)
            )
        );
    }

    /// <summary>The item costs 50, or 35 in the sale.</summary>
    [Theory]
    [InlineData("pack", 1, "sold", 65, 1)]
    [InlineData("pack", 2, "sold", 30, 2)]
    [InlineData("pack", 3, "refused", 100, 0)]
    [InlineData("pack", int.MaxValue, "refused", 100, 0)]
    [InlineData("pack", 0, "refused", 100, 0)]
    [InlineData("misprint", 1, "refused", 100, 0)]
    [InlineData("jar", 1, "refused", 100, 0)]
    [InlineData("veteran", 1, "refused", 100, 0)]
    [InlineData("secret", 1, "refused", 100, 0)]
    public void AShopTakesThePriceAndGivesEveryCopy(string item, int quantity, string outcome, int silver, int lures)
    {
        // With 100 Silver and the sale price of 35, two packs leave 30 and three would cost 105.
        // The largest int must not overflow into a price that can be paid. The jar is affordable,
        // but its Premium finds a purse that is full at 5. The negative price, the Unlocked value
        // of 2 and the Hidden flag each stop a purchase that the balance would allow.
        UseCatalogue(
            """
            {"values": {"Currency": {"Basic": {"Max": 1000}, "Premium": {"Max": 5}}, "StoreItem": {"veteran": {"Unlocked": 2}, "secret": {"Hidden": true}}},
             "store": [
              {"id": "pack", "type": "bundle", "tags": "lure", "price": "¢50", "banner": {}, "salePrice": "¢35", "contents": {"inv": "lure_a", "loc": ["lakePowellSpot0"]}},
              {"id": "misprint", "type": "bundle", "tags": "lure", "price": "¢-5", "contents": {"inv": "lure_a"}},
              {"id": "jar", "type": "bundle", "tags": "premium", "price": "¢1", "contents": {"inv": "lure_a", "Premium": 1}},
              {"id": "veteran", "type": "bundle", "tags": "lure", "price": "¢1", "contents": {"inv": "lure_a"}},
              {"id": "secret", "type": "bundle", "tags": "lure", "price": "¢1", "contents": {"inv": "lure_a"}}]}
            """
        );
        var told = "";
        VeveduZoz
            .Instance.Store.Get(item)!
            .Purchase(Save, "test", quantity)
            .HandlePurchaseResult(Save, () => told = "sold", () => told = "refused", null);
        Assert.Equal((outcome, silver, lures), (told, Save.Currency.Basic.Balance, Save.Inventory["lure_a"]));
    }

    [Fact]
    public void SomePurchasesAskFirstAndThankAfterwards()
    {
        UseCatalogue(
            """
            {"store": [{"id": "pack", "type": "bundle", "tags": "lure", "price": "¢50", "contents": {"inv": "lure_a"}, "confirmationMessage": "Pay {0}?", "notificationMessage": "Thanks!"}]}
            """
        );
        var (told, queue) = (new List<string>(), MessageQueueManager.Instance.GameMessages);
        Buy();
        Answer("Pay 50 Silver?", DialogResult.No);
        Buy();
        Answer("Pay 50 Silver?", DialogResult.Yes);
        // The Silver is already gone, but the one entry told so far is "cancelled": "sold" is
        // reported after the thanks have been answered.
        Assert.Equal((50, 1), (Save.Currency.Basic.Balance, told.Count));
        Answer("Thanks!", DialogResult.Yes);
        Assert.Equal(["cancelled", "sold"], told);

        void Buy() =>
            VeveduZoz
                .Instance.Store.Get("pack")!
                .Purchase(Save, "test")
                .HandlePurchaseResult(Save, () => told.Add("sold"), null, () => told.Add("cancelled"));

        void Answer(string text, DialogResult answer)
        {
            var message = (DialogMessage)queue.GetMessageAt(0)!.Message;
            Assert.Equal(text, message.Message);
            // Removing the message with an answer is what lets the waiting purchase go on, so each
            // Buy needs its Answer before the next message is read from the front.
            queue.Remove(message, answer);
        }
    }

    [Fact]
    public void APurchaseAnswersWheneverItIsAsked()
    {
        var told = new List<string>();
        var (early, late, cancelled) = (new PurchaseResultDeferred(), new PurchaseResultDeferred(), new PurchaseResultDeferred());
        // The result is finished before anyone listens, so the callback has to run as soon as it
        // is handed over.
        early.Finish(DeferredPurchaseResultState.Success);
        early.HandlePurchaseResult(Save, () => told.Add("early"), null, null);
        late.HandlePurchaseResult(Save, null, null, () => told.Add("late"));
        late.Finish(DeferredPurchaseResultState.Cancel);
        // Without a callback for cancelling, a cancelled purchase is reported through the one for
        // failure.
        cancelled.HandlePurchaseResult(Save, null, () => told.Add("failed"), null);
        cancelled.Finish(DeferredPurchaseResultState.Cancel);
        Assert.Equal(["early", "late", "failed"], told);
    }
}
