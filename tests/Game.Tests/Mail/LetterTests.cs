/*
 * Checks the content's own letters, as Letters stays unset: more come with the days, and a reset
 * game begins again with the first list, though the clock still stands at day 30.
 */
using Vantor.Orvane;

namespace Halvik.Tests.Mail;

/// <summary>The letters that come with the game.</summary>
public sealed class LetterTests : MailTest
{
    static int[] Listed => [.. InboxManager.Instance.GetAvailableMessages().Select(static letter => letter.ID).Order()];

    [Fact]
    public void Who_begins_on_an_old_computer_gets_them_from_the_first_one_on()
    {
        SwitchOn();
        Game.Tutorials.SkipTutorials();
        var first = Listed;
        SwitchOn(day: 1);
        Assert.True(InboxManager.Instance.MustShow());
        SwitchOn(day: 30);
        Assert.True(Listed.Length > first.Length + 5);
        Manager.Account.SignOutAndResetGame();
        Assert.Equal(first, Listed);
    }
}
