/*
 * Checks that StandardDialog.ExplainWhyAwardCantBeClaimed shows a message about the full Silver
 * purse when Silver does not fit, a general one when something else is in the way, and throws when
 * the award could be applied.
 */
using Vantor.Ui;

namespace Halvik.Tests;

public class ExplanationTests : SavedGameTest
{
    [Theory]
    [InlineData("""{"Basic": 10}""", "limit! Spend some Silver")]
    [InlineData("""{"inv": ["lure_a"], "bpc": 20}""", "limit! Spend some Silver")]
    [InlineData("""{"dur": [{"id": "lure_a", "amt": 1}]}""", "You can't do this right now.")]
    public void The_player_is_told_why_an_award_does_not_fit(string award, string reason)
    {
        Save.Currency.Basic.AwardInGame(900, "test");
        // Three lures are more than the level of 1 that the durability award would top up to, so
        // that award has no effect and gets the general answer.
        Save.Inventory.AwardInGame("lure_a", 3);
        StandardDialog.ExplainWhyAwardCantBeClaimed(Save, Award(award));
        Assert.Contains(reason, ((DialogMessage)MessageQueueManager.Instance.CurrentMessage!.Message).Message);
    }

    [Fact]
    public void An_award_that_fits_needs_no_explanation() =>
        Assert.Throws<ArgumentException>(() => StandardDialog.ExplainWhyAwardCantBeClaimed(Save, Award("""{"Basic": 10}""")));
}
