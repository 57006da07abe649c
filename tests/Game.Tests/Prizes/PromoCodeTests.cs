/*
 * Redeems promo codes against a small catalogue and checks when, how often and on which device
 * they pay. Each test starts a device through StartWithCodes, redeems through a helper that also
 * checks the timing of the answer, and then looks at the transactions or the balance. Redeeming
 * leaves an unclaimed transaction, and claiming it pays, so tests of the balance need both steps
 * in that order.
 */
using Halvik.Tests.Saving;
using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik.Tests.Prizes;

public sealed class PromoCodeTests : DeviceTest
{
    const string Codes = """
        {"codes": [{"id": "PIKE", "contents": {"Premium": 10}},
                   {"id": "NOON", "start": "2026-12-24T12:00:00Z", "end": "2026-12-24T13:00:00Z", "contents": {"Premium": 1}}]}
        """;

    void StartWithCodes(string device = "phone", string? account = null)
    {
        Start(device, account);
        Clock.IsStepped = true;
        UseCatalogue(Codes);
    }

    /// <summary>
    /// The callback must have come exactly once after two world steps. InvalidCode must not arrive
    /// before the first step, while every other result must be there at once.
    /// </summary>
    PromoCodeResult Redeem(string code)
    {
        List<PromoCodeResult> results = [];
        Game.PromoCodes.HandleCode(code, results.Add);
        var atOnce = results.Count > 0;
        World.Step();
        World.Step();
        Assert.Equal(Assert.Single(results) != PromoCodeResult.InvalidCode, atOnce);
        return results[0];
    }

    void ClaimAll() => Game.Transactions.UnclaimedTransactions.ToList().ForEach(Game.Transactions.ClaimTransaction);

    [Fact]
    public void A_code_counts_once_however_it_is_written_and_waits_over_a_kill()
    {
        StartWithCodes();
        Assert.Equal(PromoCodeResult.InvalidCode, Redeem("perch"));
        Assert.Equal(PromoCodeResult.Success, Redeem(" PiKe "));
        // Starting again without a claim stands for the kill. The balance is still 5 then, and
        // claiming adds PIKE's 10 to make 15.
        StartWithCodes();
        Assert.Equal((PromoCodeResult.AlreadyRedeemedLocally, 5), (Redeem("PIKE"), Game.Currency.Premium.Balance));
        ClaimAll();
        Assert.Equal((PromoCodeResult.AlreadyRedeemedLocally, 15), (Redeem("pike"), Game.Currency.Premium.Balance));
    }

    /// <summary>
    /// Both ends of the window belong to it: second 3600 succeeds and 3601 is too late. Offline,
    /// the code is refused even at second 10, inside the window.
    /// </summary>
    [Theory]
    [InlineData(-1, true, PromoCodeResult.Inactive), InlineData(0, true, PromoCodeResult.Success)]
    [InlineData(3600, true, PromoCodeResult.Success), InlineData(3601, true, PromoCodeResult.Expired)]
    [InlineData(10, false, PromoCodeResult.Unavailable)]
    public void A_dated_code_needs_the_servers_time(int secondsAfterNoon, bool isOnline, PromoCodeResult expected)
    {
        StartWithCodes();
        Network.Condition = isOnline ? default : NetworkCondition.Down;
        Now = Noon.AddSeconds(secondsAfterNoon);
        Assert.Equal(expected, Redeem("noon"));
    }

    [Fact]
    public void A_link_from_the_launch_waits_for_the_game_and_the_time()
    {
        StartWithCodes();
        Game.PromoCodes.ResignCurrentGame();
        TimeManager.Instance.RemoveTimestamp("test");
        TimeUtil.NeedAccurateTime();
        Zereze.Instance.SimulateHandleURL("mvhalvik://codes?NOON");
        Game.PromoCodes.BecomeCurrentGame();
        Now = Noon.AddMinutes(1);
        World.Step();
        // The cleared LastHandledURL shows that the link was used up; the link to another host
        // below must stay there.
        Assert.Equal(("noon", null), (Assert.Single(Game.Transactions.UnclaimedTransactions).Identifier, Zereze.Instance.LastHandledURL));

        Zereze.Instance.SimulateHandleURL("mvhalvik://other?PIKE");
        Assert.NotNull(Zereze.Instance.LastHandledURL);
    }

    [Theory, InlineData(true), InlineData(false)]
    public void Two_devices_of_one_player_pay_a_code_once(bool claimedOnBoth)
    {
        StartWithCodes("phone", "ann");
        Play("Ann");
        Redeem("pike");
        ClaimAll();
        SaveAndSync();
        StartWithCodes("tablet", "ann");
        Play("Ben");
        Assert.Equal(PromoCodeResult.Success, Redeem("pike"));
        if (claimedOnBoth)
            ClaimAll();
        // The tablet redeemed without knowing of the phone's claim, hence the conflict. Keeping
        // the local save must end at 5 + 10 = 15, whether or not the tablet had claimed too.
        Assert.Equal(AbstractSaveManager.SyncResult.Conflict, SaveAndSync());
        Choose(remote: false);
        ClaimAll();
        Assert.Equal(15, Game.Currency.Premium.Balance);
    }
}
