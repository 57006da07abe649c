/*
 * Checks the inbox from the letter files on the server to the rows on the screen. The constructor
 * writes four letters and starts the game on day 0; tests then move on with SwitchOn, which starts
 * the game anew on a later day, or with Resume, which makes the running game look for letters
 * again. Results are read from InboxManager, or from the open dialog after Open.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Orvane;
using Vantor.Util;

namespace Halvik.Tests.Mail;

public sealed class InboxTests : MailTest
{
    public InboxTests()
    {
        // Set before SwitchOn, which hands the folder to the server. A number in "when" counts
        // days, so on day 0 just letter 1 is due.
        Letters = DataFolder.File("letters");
        Write(1, """ "when": 0 """, Letters);
        Write(2, """ "when": 1, "forceRead": true """, Letters);
        Write(3, """ "when": 2 """, Letters);
        Write(4, """ "when": 4 """, Letters);
        SwitchOn();
    }

    static InboxManager Inbox => InboxManager.Instance;
    static int[] Listed => [.. Inbox.GetAvailableMessages().Select(static letter => letter.ID)];
    /// <summary>
    /// Single fails unless exactly one inbox is on the screen, so call Open first.
    /// </summary>
    static InboxMessageDisplayer[] Rows => [.. Scenes.FindAll<InboxDisplayer>().Single().Rows];

    /// <summary>
    /// The fields are raw JSON that follows the ID. Without a folder the letter goes to the
    /// server's own, whose letters come in addition to those of the constructor.
    /// </summary>
    void Write(int id, string fields, string? folder = null) =>
        File.WriteAllText(
            Path.Combine(Directory.CreateDirectory(folder ?? Path.Combine(Server.Folder, "letters")).FullName, $"{id}.json"),
            $$"""{"messageID": {{id}}, {{fields}} }"""
        );

    /// <summary>
    /// Showing the inbox also marks its letters as read, which the tests count on.
    /// </summary>
    static void Open()
    {
        HalvikInbox.ShowMail();
        Pass(1);
    }

    [Fact]
    public void Letters_come_with_the_days_and_stay_read_or_thrown_away()
    {
        Assert.Equal([1], Listed);
        Assert.False(Inbox.MustShow());
        Resume();
        SwitchOn(day: 2);
        // The newest day comes first and letters of one day stand by ID. Row 1, thrown away below,
        // is therefore letter 3.
        Assert.Equal([2, 3, 1], Listed);
        Assert.True(Inbox.MustShow());
        Open();
        Assert.Equal((0, false), (Inbox.CountUnreadMessages(), Inbox.MustShow()));
        Rows[1].DeleteMessage();

        SwitchOn(day: 4);
        Assert.Equal([4, 2, 1], Listed);
        // A letter bears the day it came, not the one it was due: letter 2 was due on day 1 but
        // came on day 2, and 24 + 2 is 26.
        Assert.Equal([28, 26, 24], Inbox.GetAvailableMessages().Select(static letter => letter.MessageDate.Day));
        Assert.Equal(1, Inbox.CountUnreadMessages());
        // Without a network the letters already received stay, and so does what is known of them.
        Network.Condition = NetworkCondition.Down;
        Resume();
        Assert.Equal([4, 2, 1], Listed);
        Assert.Equal(1, Inbox.CountUnreadMessages());
    }

    [Fact]
    public void What_one_player_reads_or_throws_away_is_new_to_the_next()
    {
        SwitchOn(day: 2);
        Open();
        // No Resume came before day 2 here, so the three letters share a day and stand by ID: row
        // 1 is letter 2.
        Rows[1].DeleteMessage();
        var first = Game.GameData.SaveID;
        Game.GameData.SaveID = "next";
        SwitchOn(day: 2);
        Assert.Equal([1, 2, 3], Listed);
        Assert.Equal(3, Inbox.CountUnreadMessages());
        // The list follows the SaveID at once, without a new start.
        Game.GameData.SaveID = first;
        Assert.Equal([1, 3], Listed);
        Assert.Equal(0, Inbox.CountUnreadMessages());
    }

    [Fact]
    public void The_menu_marks_new_letters_and_counts_what_waits_in_the_chest()
    {
        Game.Tutorials.SkipTutorials();
        Game.GameData.Player.PlayerName = "Ann";
        Game.GameData.UnclaimedAwards.Add(new(Challenge.Find("Basic_Any")!, Noon));
        LoadScene(MainMenuController.Request());
        Pass(2);
        var menu = Scenes.FindAll<MainMenuView>().Single();
        Assert.Equal(("1", true), (menu.AwardsCount.Value, menu.InboxMessageNotificationIcon.Shown));
        Hand.Play("press Rewards", "wait 1", "press \"Rewards Toggle\"", "wait 1", "press Claim", "wait 3", "press Close", "wait 1");
        Hand.Play("press Inbox", "wait 1", "key Escape", "wait 1");
        // Nothing to claim shows as an empty text, not as 0.
        Assert.Equal(("", false), (menu.AwardsCount.Value, menu.InboxMessageNotificationIcon.Shown));
    }

    [Fact]
    public void A_letter_written_meanwhile_comes_with_the_next_resume_and_counts_while_its_condition_holds()
    {
        // Here "when" is a date, and the condition holds at a balance of exactly 5, which the
        // spending below brings about.
        Write(100, """ "when": "2026-12-01", "evaluator": "Currency.Premium == 5", "messageText": "%PREMIUM_CURRENCY% pearls" """);
        Write(101, """ "when": "2027-01-01" """);
        Game.Currency.Premium.Spend(Game.Currency.Premium.Balance - 5, "test");
        Resume();
        Assert.Equal([1, 100], Listed);
        Assert.Equal("5 pearls", Inbox.GetAvailableMessages()[1].MessageText);
        // At 4 the condition fails and the letter drops out of the count without a Resume; the
        // award brings the balance back to 5 and the letter with it.
        Game.Currency.Premium.Spend(1, "test");
        Assert.Equal(1, Inbox.CountUnreadMessages());
        Award("""{"Premium": 1}""").ApplyAwards(Game, "test");
        Assert.Equal(2, Inbox.CountUnreadMessages());
    }

    [Fact]
    public void Bad_letters_harm_no_other_and_open_nothing()
    {
        Write(
            100,
            $$""" "title": "<size=900>Big", "messageText": "{{new string('x', 100_000)}}", "buttonTitle": "Go", "appAction": "OpenURL:file:///bin/sh" """
        );
        Write(101, """ "evaluator": "1 +* (" """);
        Write(102, """ "evaluator": "@NoSuchFunction(1)" """);
        Write(103, """ "title": 7, "messageText": {}, "forceRead": "x", "contentName": "gone" """);
        Write(104, """ "when": "soon" """);
        Resume();
        // A condition that cannot be parsed or calls an unknown function, or an unreadable date,
        // keeps a letter out. Letter 103 has fields of the wrong type and is still listed.
        Assert.Equal([1, 100, 103], Listed);
        RemoteBundleManager.Instance.DefaultBucket = "halvik";
        Open();
        Assert.Equal(3, Rows.Length);
        Assert.Empty(Scenes.FindAll<Spinner>());
        // The tag is shown as text instead of setting the size, and the message of 100,000
        // characters is cut to a few thousand.
        Assert.Contains("size=900>", Rows[1].TitleBox!.Plain);
        Assert.InRange(Rows[1].MessageBox!.Value.Length, 1000, 5000);
        var lines = new List<string>();
        EngineLog.LineLogged += line => lines.Add(line.Text);
        // The address is refused with a line in the log, so the listener must be in place before.
        Rows[1].PerformAction();
        Assert.Contains("This is no address that the game opens: file:///bin/sh", lines);
    }

    [Fact]
    public void A_button_waits_for_its_advertisement_but_not_for_ever()
    {
        Write(100, """ "buttonTitle": "Watch", "appAction": "ShowInterstitial:neverAskedFor" """);
        Resume();
        Open();
        var button = Rows[1].Button!;
        Assert.Equal(("Loading...", false), (button.Label, button.Interactable));
        Pass(15);
        // The advertisement never came, yet after the wait the button has its own label back and
        // can be pressed.
        Assert.Equal(("Watch", true), (button.Label, button.Interactable));
    }

    [Fact]
    public void A_damaged_list_keeps_what_can_be_read()
    {
        // A number and an entry without an ID are passed over. Of the two that can be read,
        // "Eaten" is listed and counts as unread, while "Deleted" stays hidden.
        File.WriteAllText(
            DataFolder.File("inbox.json"),
            """{"messages": [7, {"title": "no id"}, {"messageID": 5, "_internal_state": "Eaten"}, {"messageID": 6, "_internal_state": "Deleted"}]}"""
        );
        Inbox.LoadContentListFromDisk();
        Assert.Equal([5], Listed);
        Assert.Equal(1, Inbox.CountUnreadMessages());
    }

    [Fact]
    public void The_present_for_following_is_given_once_and_the_login_stays_hidden()
    {
        var (pearls, key) = (Game.Currency.Premium.Balance, Game.TeamPlay.PlayerKey["guid:".Length..]);
        Open();
        // The second round must add nothing: the balance is 3 above the start both times.
        for (var time = 0; time < 2; time++)
        {
            HalvikInbox.ActiveInbox!.MarkAsFollowed(forFacebook: true);
            Resume();
            Assert.Equal(pearls + 3, Game.Currency.Premium.Balance);
        }
        HalvikInbox.ShowAbout();
        Pass(1);
        // The key is looked for without its "guid:" prefix, and appears after Show is pressed.
        Assert.DoesNotContain(Scenes.FindAll<Text>(), text => text.Value == key);
        Scenes.FindAll<Button>().Single(static button => button.Label == "Show").Pressed();
        Assert.Contains(Scenes.FindAll<Text>(), text => text.Value == key);
    }
}
