/*
 * Checks how a luck between 0 and 1 becomes a prize, without any screen. The first tests write a
 * small catalogue with UsePayouts, where weights and amounts can be reckoned by hand; the others
 * load the real one and look at many draws. A catalogue has to be in use before prizes are drawn
 * from it.
 */
using Vantor.Engine;
using Vantor.Saving;

namespace Halvik.Tests.Prizes;

public sealed class PickOnePrizesTests : SavedGameTest
{
    /// <summary>
    /// Builds the catalogue as JSON. Payouts get the ids p0, p1 and so on by position, all have
    /// size 0, and the payout text goes in as it stands, so it must be valid JSON itself.
    /// </summary>
    static void UsePayouts(params (double Weight, string Payout)[] payouts) =>
        UseCatalogue(
            $$$"""{"awards": {"dailySpin": [{{{string.Join(',', payouts.Select(static (one, i) =>
                $$"""{"id": "p{{i}}", "condition": "weight = {{one.Weight}}, size = 0", "payout": {{one.Payout}}}"""))}}}]}}"""
        );

    static void UseShippedCatalogue() => UseRealCatalogue();

    /// <summary>
    /// Gives 0 both when no payout is drawn and when the prize holds no silver.
    /// </summary>
    int Silver(float luck, int size = PickOnePrizes.Small) => new PickOnePrizes(Save).GetAward(luck, size).GetBasicCurrency()?.Amount ?? 0;

    [Theory]
    [InlineData(9, 9), InlineData(12, 10), InlineData(13, 15), InlineData(99, 100), InlineData(122, 120)]
    [InlineData(123, 125), InlineData(135, 140), InlineData(1000, 1000)]
    public void Money_is_rounded_to_friendly_amounts(int drawn, int shown)
    {
        UsePayouts((1, $$"""{"Basic": {{drawn}}}"""));
        Assert.Equal(shown, Silver(.5f));
    }

    [Fact]
    public void Luck_walks_the_weights_and_passes_by_those_without_any()
    {
        UsePayouts(
            (0, """{"Basic": 1}"""),
            (-2, """{"Basic": 2}"""),
            (1, """{"Basic": 3}"""),
            (3, """{"Basic": "4 + 4 * luck"}"""),
            (0, """{"Basic": 9}""")
        );
        // Only the weights 1 and 3 count, 4 in all. Luck .25 reaches 1 and still gets the first of
        // them. Luck .625 reaches 2.5, which is 1.5 of 3 into the second, so its formula sees luck
        // .5 and gives 4 + 4 * .5 = 6. Luck .26 becomes about .013 there and gives 4.
        Assert.Equal([3, 3, 4, 6, 8], ((float[])[0, .25f, .26f, .625f, 1]).Select(luck => Silver(luck)));
        Assert.Equal(0, Silver(.5f, PickOnePrizes.Big));

        // In floating point .1 + .2 is slightly more than .3, so a walk at luck 1 can step past
        // the last weight. It must still end on the last payout.
        UsePayouts((.1, """{"Basic": 1}"""), (.2, """{"Basic": 2}"""));
        Assert.Equal(2, Silver(1));
        UsePayouts((0, """{"Basic": 1}"""));
        Assert.Equal(0, Silver(0));
    }

    [Fact]
    public void A_thousand_days_follow_the_weights_and_no_card_is_empty()
    {
        UseShippedCatalogue();
        Save.Prestor.SetLevel(20);
        // A fixed seed draws the same thousand days in every run, so the bounds below do not fail
        // by chance.
        GlobalRandom.Seed(29);
        var (prizes, day, drawn) = (new PickOnePrizes(Save), new DailySpinData(), new List<string>());
        for (var days = 0; days < 1000; days++)
        {
            day.ResetToNewDay();
            foreach (var (index, luck) in day.GetDailyLuck().Index())
            {
                drawn.Add(prizes.ChoosePayout(luck, PickOnePrizes.SizeOf(index))!.Value.Payout.ID);
                Assert.True(prizes.GetAward(luck, PickOnePrizes.SizeOf(index)).ContentsExist(), drawn[^1]);
            }
        }
        var payouts = VeveduZoz
            .Instance.DailySpin.GetAllPayouts()
            .Select(payout => (payout.ID, Has: PickOnePrizes.GetParameters(payout, prizes.Context)));
        foreach (var kind in payouts.GroupBy(static one => one.Has.Size))
        foreach (var (id, has) in kind)
        {
            // A day has one big card and eight small ones, and a payout expects its share of the
            // weight within its size. The bounds are four square roots wide: 100 expected draws
            // allow 60 to 140.
            var expected = (kind.Key == PickOnePrizes.Big ? 1000 : 8000) * has.Weight / kind.Sum(static one => one.Has.Weight);
            Assert.InRange(drawn.Count(id.Equals), expected - 4 * Math.Sqrt(expected), expected + 4 * Math.Sqrt(expected));
        }
    }

    [Fact]
    public void Placeholders_become_what_this_angler_can_use()
    {
        UseShippedCatalogue();
        Save.Prestor.SetLevel(4);
        Save.PlayAwards.CheckAwards();
        // Steps evenly through luck from 0 to .9975 instead of drawing at random, and reads the
        // save anew at each step.
        AwardData[] DrawAll() =>
            [.. Enumerable.Range(0, 400).Select(step => new PickOnePrizes(Save).GetAward(step / 400f, PickOnePrizes.Small))];

        var lures = DrawAll().SelectMany(static prize => prize.GetInventory()).Select(static entry => entry.ItemID).Distinct().ToArray();
        Assert.True(lures.Length > 3);
        Assert.All(lures, id => Assert.True(VeveduZoz.Instance.Store.Get(id)!.GetUnlocked(Save), id));

        var lacking = VeveduZoz.Instance.Lakes.Get("lakePowell")!.LicenseID!;
        var licenses = DrawAll().Where(static prize => prize.OfType<AwardEntryExpirable>().Any()).ToArray();
        Assert.NotEmpty(licenses);
        // The licence comes alone in its prize, and it is the one for the lake this angler cannot
        // fish yet.
        Assert.All(licenses, prize => Assert.Equal(lacking, ((AwardEntryExpirable)Assert.Single(prize)).ExpirableItemID));

        // Once the licence is owned, its share of luck must yield something else and not an empty
        // prize.
        licenses[0].ApplyAwards(Save, "test");
        Assert.All(DrawAll(), static prize => Assert.True(prize.Count > 0 && !prize.OfType<AwardEntryExpirable>().Any()));
    }
}
