/*
 * Tests the reward chest from its badges and row order to claims, refusals, level-ups,
 * achievements and tournaments. Each test that shows the chest calls Open, arranges the saved
 * data, shows a section and then plays steps or calls a row directly. Checks compare the visible
 * rows and labels with the purse and the list of unclaimed awards. The tournament test also goes
 * through the local server, where each request must be answered before the next step.
 */
using Halvik.LocalServer;
using Vantor;
using Vantor.Engine;
using Vantor.Util;
using AwardType = Halvik.UnclaimedAwardData.UnclaimedAwardType;

namespace Halvik.Tests.Rewards;

public sealed class ClaimDialogTests : ChestTest
{
    /// <summary>
    /// Reads the loaded catalogue on each use, so Open must have run. The first two steps are taken
    /// in the order the catalogue gives them.
    /// </summary>
    static EvaluatedAchievement[] Ladder =>
        [.. VeveduZoz.Instance.AllActions.GetUnorderedItems<EvaluatedAchievement>().Where(static step => step.TierID == "catches")];

    [Theory]
    [InlineData(false, ClaimDialog.Section.Rewards)]
    [InlineData(true, ClaimDialog.Section.Tidehaul)]
    public void The_chest_opens_on_the_slots_once_it_has_been_explained(bool isExplained, ClaimDialog.Section section)
    {
        Open();
        Earn();
        Game.Tutorials.SetHasSeenTutorial(Tutorial.ClaimDialog, isExplained);
        ClaimDialog.Show(Owner);
        Assert.Equal(section, Chest.ShownSection);
    }

    /// <summary>
    /// Zero and less give an empty text, and 99 is the last count written out.
    /// </summary>
    [Theory]
    [InlineData(-1, "")]
    [InlineData(0, "")]
    [InlineData(99, "99")]
    [InlineData(100, "99+")]
    public void A_badge_has_room_for_two_digits(int count, string text) => Assert.Equal(text, ClaimDialog.AlertNumber(count));

    [Fact]
    public void Badges_count_what_waits_and_the_list_keeps_its_order()
    {
        Open();
        var pending = Game.GameData.UnclaimedAwards;
        pending.Add(new(7, Noon.AddDays(-9)));
        UnclaimedAwardData[] challenges = [Earn("tutorialChallenge"), Earn(), Earn()];
        // Completed a day before the other two, though it was added last, so the order by date can
        // be told from the order of adding.
        challenges[2].CompletedDate = Noon.AddDays(-1);
        pending.AddRange([new(Ladder[0], Noon), new(Ladder[1], Noon)]);
        // Awards whose ID matches nothing in the catalogue, one for each type. They must neither
        // be counted nor break the list.
        pending.AddRange(Enum.GetValues<AwardType>().Select(static type => new UnclaimedAwardData { ID = "gone", AwardType = type }));
        Game.GameData.Challenges["nowhere"] = new(Challenge.Find("Basic_Any")) { FishCaught = { new() } };
        Game.Transactions.AddUnclaimedTransaction(new(Game, "code", Noon) { Contents = Award("""{"Basic": 5}""") });
        Game.GameData.Schedule.ConsecutiveDays = 7;
        Keep(0, FishSize.Level.Large, TimeSpan.Zero);
        // Still has an hour to wait, so only the fish in slot 0 counts for the Tidehaul badge.
        Keep(1, FishSize.Level.Large, TimeSpan.FromHours(1));

        // Three challenges, the code's gift and the bonus day make 5, and the tournament makes 6.
        // With one ready fish and two achievements the total is 6 + 1 + 2 = 9.
        Assert.Equal(
            (6, 5, 1, 2, "9"),
            (
                ClaimDialog.AwardCount(Game, includeTournaments: true),
                ClaimDialog.AwardCount(Game, includeTournaments: false),
                ClaimDialog.TidehaulCount(Game),
                ClaimDialog.AchievementCount(Game),
                ClaimDialog.TotalAwardableCount(Game)
            )
        );
        var rewards = RewardChest.Rewards(Game, includeTournaments: true).ToArray();
        // The oldest challenge comes first, and the two of equal date keep the order in which they
        // were earned. Two other rewards stand before them and the tournament stands last.
        Assert.Equal([challenges[2], challenges[0], challenges[1]], rewards[2..5].Select(static row => ((EarnedReward)row).Unclaimed));
        Assert.IsType<TournamentReward>(rewards[^1]);

        Game.Tutorials.SetHasSeenTutorial(Tutorial.ClaimDialog, false);
        ClaimDialog.Show(Owner);
        Play("wait .4", "key Escape", "wait .4");
        Assert.Equal(3, Seen<GenericClaimDialogRow>().Length);
        ClaimDialog.ShowTidehaul(Owner);
        Assert.Empty(Seen<SlotCard>());
    }

    [Fact]
    public void What_the_known_time_has_ended_can_be_claimed_from_the_open_chest()
    {
        Open();
        ClaimDialog.ShowRewards(Owner);
        Play("wait .4");
        Assert.Empty(Seen<ClaimDialogRow>());
        Earn();
        // Earn only adds to the saved list and tells nobody; this notification is what lets the
        // open chest learn of the award.
        NotificationCenter.DefaultCenter.PostNotification(TimeUtil.ServerTimeReceivedNotification);
        Play("wait .4");
        Assert.Single(Seen<ClaimDialogRow>());
    }

    [Fact]
    public void A_chest_that_was_left_open_overnight_offers_nothing_of_yesterday()
    {
        Open();
        Game.GameData.Schedule.ConsecutiveDays = 7;
        ClaimDialog.ShowRewards(Owner);
        Play("wait .4", "expect \"Bonus day!\"");
        // The chest stays open while the date moves on. The wait of 61 gives it a little over a
        // minute to drop the bonus row.
        Now += TimeSpan.FromDays(1);
        Play("wait 61", "expect-not \"Bonus day!\"");
    }

    [Theory]
    [InlineData(1000, 450, "45%")]
    [InlineData(100, 45, "45/100")]
    public void Large_goals_read_as_a_share(int total, int caught, string text)
    {
        // Sets the goal of the first challenge in the catalogue. 450 of 1000 reads as 45%, while
        // 45 of 100 is still written as a count.
        Open(catalogue => catalogue["challenges"]![0]!["value"] = total);
        var attempt = Game.Challenges.SetActiveChallenge(VeveduZoz.Instance.LakeLocations.First(), Challenge.Find("Basic_Any")!);
        // Blank entries are enough, since progress here is the number of fish and not their kind.
        attempt.FishCaught.AddRange(Enumerable.Repeat(new SavableFishEntry(), caught));
        ClaimDialog.ShowRewards(Owner);
        Play(Await(text), "expect-not Claim");
    }

    [Fact]
    public void A_claim_pays_once_what_it_is_worth_then_and_the_jar_is_right_when_the_chest_closes_early()
    {
        Open();
        BeVeteran();
        Earn();
        Game.GameData.Schedule.ConsecutiveDays = 7;
        ClaimDialog.ShowRewards(Owner);
        Play("wait .4");
        var row = Seen<ClaimDialogRow>().Single();
        // Doubled after the row was built, so the claim must work out the amount when it is made
        // and not use one kept from before.
        Game.Schedule.ActivateDoublePayouts();
        row.ClaimAward();
        // A second claim on the same row must add nothing: the purse holds 40 after both.
        row.ClaimAward();
        // The balance is paid at once, while the shown balance still waits for the coins to
        // arrive.
        Assert.Equal((40, 0), (Silver.Balance, Silver.DisplayBalance));

        Chest.Select(ClaimDialog.Section.Tidehaul);
        World.Step();
        // Changing the section removes the row while its coins are on the way. The shown balance
        // must still reach 40 after the chest is closed.
        Assert.False(row.Exists());
        Play(Press("Close"), "wait 4");
        Assert.Equal((40, 40), (Silver.Balance, Silver.DisplayBalance));
    }

    [Fact]
    public void A_refused_claim_leaves_row_badge_and_entry()
    {
        Open();
        BeVeteran();
        // Fills the purse to its limit, so the claim has no room and is refused with a message.
        Silver.AwardInGame(Silver.MaxBalance, null);
        Earn();
        ClaimDialog.ShowRewards(Owner);
        Play("wait .4", Press("Claim"), Await("reached your current"), Press("OK"), "wait 1", "expect Claim");
        Assert.Equal(("1", 1), (Chest.AwardCountLabel.Value, Game.GameData.UnclaimedAwards.Count));
    }

    [Fact]
    public void The_chest_comes_back_as_it_was_after_a_new_level_and_after_the_shop()
    {
        Open();
        // A low level, unlike BeVeteran, lets the second claim bring a new level, whose screen
        // takes the place of the chest. The third award is left for after the shop.
        Game.Prestor.SetLevel(1);
        foreach (var _ in Enumerable.Range(0, 3))
            Earn();
        ClaimDialog.ShowRewards(Owner);
        Play("wait .4", Press("Claim"), "wait .8", Press("Claim"), Await("Continue"));
        Assert.Null(ClaimDialog.Current);
        Play(Press("Continue"), Await("Claim"), "wait .4", "expect-not Tidehaul");
        Play(Press("Add"), Await("Back"), "wait .4");
        Assert.Null(ClaimDialog.Current);
        // Closes the shop by code, and the chest must then come back on the rewards and not on the
        // slots.
        Overlay.ActiveOverlay!.DismissOverlay();
        Play(Await("Claim"), "wait .4", "expect-not Tidehaul", Press("Claim"), Await("Nothing to claim"));
    }

    [Fact]
    public void Of_three_hundred_rewards_seven_rows_are_built_and_one_more_for_a_claim()
    {
        Open();
        BeVeteran();
        foreach (var _ in Enumerable.Range(0, 300))
            Earn();
        ClaimDialog.ShowRewards(Owner);
        Play("wait .4");
        Assert.Equal(7, Seen<ClaimDialogRow>().Length);
        // Claims on the row itself, without a press. After the wait a further row has moved up, so
        // seven are seen again although one is gone.
        Seen<ClaimDialogRow>()[0].ClaimAward();
        Play("wait 1");
        Assert.Equal(7, Seen<ClaimDialogRow>().Length);
    }

    [Fact]
    public void An_achievement_row_climbs_its_ladder()
    {
        Open();
        BeVeteran();
        GameServices.Authenticate();
        // The achievements arrive some time after signing in, and unlocking before that would find
        // none.
        Until(() => Game.Achievements.GetTieredAchievements().Any());
        Game.Achievements.UnlockAchievement(Ladder[0]);
        Game.Achievements.UnlockAchievement(Ladder[1]);
        Game.GameData.Achievements.SetTrackedData("catches", 500);
        ClaimDialog.ShowAchievements(Owner);
        Play("wait .4", Press("Claim"), Await("Smells Like Fish"), Await("Bobber & Daughters"));
        var row = Seen<TieredAchievementRow>()[0];
        // One star for the step just claimed, and a badge of 1 for the second step that still
        // waits.
        Assert.Equal((1, "1"), (row.Stars.Value, Chest.AchievementCountLabel.Value));
        // With both unlocked steps claimed, the row shows progress towards the next one and offers
        // no further claim.
        Play(Press("Claim"), Await("25%"), "expect-not Claim", "expect-not Bobber");
        Assert.Equal((2, "", 150), (row.Stars.Value, Chest.AchievementCountLabel.Value, Silver.Balance));
    }

    [Theory]
    [InlineData(9, "Claim")]
    [InlineData(0, "Dismiss")]
    public void A_tournament_is_claimed_when_won_and_dismissed_in_silence_when_lost(int factor, string button)
    {
        Open();
        BeVeteran();
        GameServices.Authenticate();
        var teamPlay = Game.TeamPlay;
        HalvikTournament sprint = null!;
        Ask(answered => teamPlay.Login(_ => answered()));
        Ask(answered => teamPlay.Profile.UpdateProfileIfNecessary((_, _) => answered(), registerIfNecessary: true));
        // The callback may come later, so the tournament is taken over into a local and waited for
        // below.
        teamPlay.Session.TournamentScheduleFactory.GetCached(1)!.GetCurrentTournaments((_, all) => sprint = (HalvikTournament)all![0]);
        Until(() => sprint != null);
        Ask(answered => sprint.Join(null, (_, _) => answered()));
        teamPlay.JoinTournament(sprint);
        ClaimDialog.ShowRewards(Owner);
        Until(static () => Script.Find("No Entry") != null);
        Play("wait .4", Press("Close"), "wait .4");

        (Now, Network.Condition) = (Noon.AddMinutes(6), NetworkCondition.Down);
        ClaimDialog.ShowRewards(Owner);
        Play("wait 8", Await("Nothing to claim"), "expect-not Tournament", Press("Close"), "wait .4");
        Network.Condition = NetworkCondition.Ok;
        // Takes the lowest of the last spread values. If that were 50, factor 9 would give 451 and
        // win, while factor 0 gives 1 and loses.
        var score = 1 + Par.Read().Of(1).Spreads.Values.Min(static spread => spread[^1]) * factor;
        Ask(answered => sprint.SubmitScore(score, 1, (_, _) => answered()));

        // Past the end of the tournament; the refresh then fetches the result, which arrives as an
        // unclaimed award.
        Now = Noon.AddHours(2);
        sprint.Refresh(null, null);
        Until(() => Game.GameData.UnclaimedAwards.Count > 0);
        ClaimDialog.ShowRewards(Owner);
        Until(() => Script.Find(button) != null);
        Play("wait .4", Press(button), Await("Nothing to claim"));
        Assert.DoesNotContain(Game.GameData.UnclaimedAwards, static award => award.AwardType == AwardType.Tournament);
        // Only the win pays silver and counts for the podium. The lost one leaves the list just
        // the same, without either.
        Assert.Equal((button == "Claim", factor > 0 ? 1 : 0), (Silver.Balance > 0, Game.GameData.Achievements.GetTrackedData("podium")));
        Assert.NotNull(ClaimDialog.Current);

        // Turns a call with a callback into one that waits, by running the game until the answer
        // is there. It waits for an answer of any kind and does not look at whether the request
        // succeeded.
        static void Ask(Action<Action> call)
        {
            var isAnswered = false;
            call(() => isAnswered = true);
            Until(() => isAnswered);
        }
    }
}
