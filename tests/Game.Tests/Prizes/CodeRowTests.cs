/*
 * Redeems codes by typing and by link, and claims what they bring from the rewards chest. The
 * tests start the game with Arrive, then drive the screen with scripts given to Do and check the
 * silver, the unclaimed transactions or the section shown. A redeemed code first becomes an
 * unclaimed entry, and its contents reach the player only with Claim.
 */
using Vantor.Saving;
using Vantor.Util;

namespace Halvik.Tests.Prizes;

public sealed class CodeRowTests : PrizesTest
{
    static void OpenChest()
    {
        ClaimDialog.ShowRewards(Overlay.ActiveOverlay!.Owner!);
        Do("wait .5");
    }

    static void Type(string code) => Do($"press 'Redeem code' · wait .5 · type '{code}' · key Enter · wait .5");

    [Fact]
    public void A_typed_code_appears_in_the_open_chest_and_waits_for_room_in_the_jar()
    {
        Arrive();
        OpenChest();
        Type("Bo");
        // Two letters of the code are refused, so a beginning does not pass for the whole.
        Do("expect 'Invalid Code'");
        // Confirming the refusal must not redeem what stands in the field.
        OnScreen<RedeemCodeDialog>()!.Code.Value = "Bob";
        Do("press OK · wait .2 · expect 'Redeem Code'");
        Assert.Empty(Game.Transactions.UnclaimedTransactions);
        Do("press OK · wait .5 · expect 'Promo Code Item'");

        // With a full jar the claim is refused and the entry stays, which the second Claim relies
        // on.
        FillTheJar();
        Do("press Claim · wait .5 · expect 'Silver limit' · press OK · wait .5");
        Game.Currency.Basic.Spend(100, "test");
        // Read after the spending, so that the 41 silver of the code is the only difference.
        var before = Silver;
        Do("press Claim · wait 3 · expect-not 'Promo Code Item'");
        Assert.Equal(before + 41, Silver);
        // Capitals make no new code: BOB counts as the Bob that was redeemed above.
        Type("BOB");
        Do("expect 'You already redeemed this code.'");
    }

    [Fact]
    public void A_code_for_a_place_that_is_open_already_can_be_claimed()
    {
        Arrive();
        var code = new TransactionData(Game, "key", Now);
        code.Contents.AddLakeLocation("lakeMinnetonkaSpot0");
        // Puts the entry in directly, without a typed code. Its only content is a place the player
        // has already, and claiming must still clear it away.
        Game.Transactions.AddUnclaimedTransaction(code);
        OpenChest();
        Do("press Claim · wait 3 · expect-not 'Promo Code Item'");
        Assert.Empty(Game.Transactions.UnclaimedTransactions);
    }

    [Fact]
    public void A_link_opens_the_chest_and_its_money_tree_gives_once_a_day()
    {
        Arrive();
        var before = Silver;
        Zereze.Instance.SimulateHandleURL("mvhalvik://codes?Acorn");
        Do("wait .5");
        Assert.Equal(ClaimDialog.Section.Tidehaul, OnScreen<ClaimDialog>()!.ShownSection);
        Do("press 'Rewards Toggle' · wait .5 · press Claim · wait .5 · press Collect · wait 3 · expect-not Collect");
        Arrive(hoursLater: 1);
        OpenChest();
        Do("expect-not Collect");
        Arrive(hoursLater: 24);
        OpenChest();
        Do("expect 'Money Tree Payout' · press Collect · wait 3");
        // Both payouts together make 50 silver; the visit after one hour added nothing.
        Assert.Equal(before + 50, Silver);
    }
}
