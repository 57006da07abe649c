/*
 * Checks what a change of level or reputation pays and announces, and how automatic awards and
 * skipped tutorials pay out. The constructor sets a small catalogue with easily summed payouts and
 * registers Listen, which writes each notification into told as a short text. Tests clear told
 * after their preparation, so that it holds the order of the notifications under test.
 */
using Vantor.Util;

namespace Halvik.Tests;

public sealed class LevelTests : SavedGameTest
{
    readonly List<string> told = [];

    public LevelTests()
    {
        UseCatalogue(
            """
            {"values": {"Currency": {"Basic": {"Max": 1000}}, "Awards": {"LevelUp": {"Basic": "Player.Level * 10", "Reputation": "Player.Level == 9 ? 500 : 0"}}},
             "awards": {"auto": [
              {"id": "five", "condition": "Player.Level >= 5", "payout": {"Premium": 1}},
              {"id": "quiet", "condition": "Player.Level >= 5", "payout": {"inv": "lure_a"}, "metadata": "dontNotify"}]}}
            """
        );
        NotificationCenter.DefaultCenter.AddObserver(Listen, PrestorManager.LevelChangedNotification);
        NotificationCenter.DefaultCenter.AddObserver(Listen, PrestorManager.PrestorChangedNotification);
    }

    /// <summary>
    /// Cuts "Changed" off the end of the name, so a step from 60 to 300 reads "prestor 60-300".
    /// Both notifications must carry whole numbers under "old" and "new".
    /// </summary>
    void Listen(Notification note) =>
        told.Add($"{note.Name[..^"Changed".Length]} {note.UserInfo.Get<int>("old")}-{note.UserInfo.Get<int>("new")}");

    [Fact]
    public void ARisePaysEveryLevelOnce()
    {
        Save.Prestor.SetLevel(3);
        told.Clear();
        // Level 3 stands at 60, and 240 more make 300, which is level 6. The last reward sums
        // levels 4 to 6, 40 + 50 + 60 = 150, while the balance also holds the start of 100 and the
        // payouts of levels 1 to 3.
        Save.Prestor.AwardPrestor(240);
        Assert.Equal(["prestor 60-300", "level 3-6"], told);
        Assert.Equal((100 + 10 + 20 + 30 + 40 + 50 + 60, 6), (Save.Currency.Basic.Balance, Save.Currency.Premium.Balance));
        Assert.Equal(
            """{"bas":150,"loc":["lakeMinnetonkaSpot1","lakePowellSpot0"],"prem":1,"inv":["lure_a"]}""",
            Save.Prestor.LastLevelUpReward!.ToString()
        );
        // Both automatic awards are paid, but "quiet" is marked dontNotify and so is missing here.
        Assert.Equal(["five"], Save.PlayAwards.AwardsNeedingNotification);

        // Falling and rising again is announced but pays nothing more. Setting the same reputation
        // and awarding a negative amount do not even send a notification.
        Save.Prestor.SetLevel(2);
        Save.Prestor.SetLevel(6);
        Save.Prestor.SetPrestor(300);
        Save.Prestor.AwardPrestor(-5);
        Assert.Equal(["prestor 60-300", "level 3-6", "prestor 300-20", "level 6-2", "prestor 20-300", "level 2-6"], told);
        Assert.Equal((310, 6, 1), (Save.Currency.Basic.Balance, Save.Currency.Premium.Balance, Save.Inventory["lure_a"]));
    }

    [Fact]
    public void AnAwardOfReputationMayRaiseTheLevelAgain()
    {
        Save.Prestor.SetLevel(8);
        told.Clear();
        Save.Prestor.SetLevel(9);
        // Paying level 9 grants 500 reputation, which raises the level to 11 before the first rise
        // has been announced. The inner "level 9-11" therefore comes before "level 8-9". Levels 1
        // to 11 pay 10 each per level, 66 * 10 in all.
        Assert.Equal(["prestor 560-720", "prestor 720-1220", "level 9-11", "level 8-9"], told);
        Assert.Equal(100 + 66 * 10, Save.Currency.Basic.Balance);
    }

    [Fact]
    public void AFullPurseDoesNotCostTheRestOfALevel()
    {
        Save.Currency.Basic.AwardInGame(900, "fish");
        Save.Prestor.SetLevel(5);
        // The purse is full at 1000, so the silver of the levels is lost, but the premium and the
        // lure of the automatic awards still arrive.
        Assert.Equal((1000, 6, 1), (Save.Currency.Basic.Balance, Save.Currency.Premium.Balance, Save.Inventory["lure_a"]));
    }

    [Fact]
    public void AnAutomaticAwardWaitsWholeForRoomInThePurse()
    {
        UseCatalogue("""{"awards": {"auto": [{"id": "back", "condition": "1", "payout": {"Basic": 60, "Premium": 1}}]}}""");
        Save.Currency.Basic.AwardInGame(900, "fish");
        // There is no room for 60 at 1000, so the premium is held back with it. After 100 are
        // spent, both parts are paid: 900 + 60 = 960.
        Assert.Null(Save.PlayAwards.CheckAwards());
        Assert.Empty(Save.PlayAwards.AwardsNeedingNotification);
        Save.Currency.Basic.Spend(100, "shop");
        Save.PlayAwards.CheckAwards();
        Assert.Equal((960, 6), (Save.Currency.Basic.Balance, Save.Currency.Premium.Balance));
    }

    [Fact]
    public void WhoSkipsTheTutorialsCanFishAtOnce()
    {
        // Called twice on purpose: the lure must come once. The 10 in the sum is the payout of
        // level 1.
        Save.Tutorials.SkipTutorials();
        Save.Tutorials.SkipTutorials();
        Assert.Equal(
            (1, 100 + 10 + 270, 15, 1),
            (Save.GameData.Player.Level, Save.Currency.Basic.Balance, Save.Currency.Premium.Balance, Save.Inventory["lure_SlateFin"])
        );
        Assert.True(Save.HasNontrivialData());
        Assert.All(Enum.GetValues<Tutorial>(), tutorial => Assert.True(Save.Tutorials.HasSeenTutorial(tutorial)));
    }
}
