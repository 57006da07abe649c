/*
 * Works the dialog for name and looks by hand and checks what a new name costs, when it is paid
 * for and where the dialog goes when money is short. Open starts a player with 100 Silver and 5
 * Pearls; Type enters a name, but only pressing Accept takes it over and pays.
 */
using Vantor.Ui;

namespace Halvik.Tests.Angler;

public sealed class AppearanceTests : AnglerTest
{
    const string Accept = "That's me";

    /// <summary>
    /// Looked up anew at each reading, so it turns null as soon as the dialog is dismissed.
    /// </summary>
    static CharacterAppearanceDialog? Dialog => OnScreen<CharacterAppearanceDialog>();

    void Show(bool initial = false)
    {
        CharacterAppearanceDialog.Show(Game, redisplayPlayerCard: false, initial);
        Hand.Play("wait .4");
    }

    static void Type(string name) => Hand.Play($"type \"{name}\"", "key Enter", "wait .1");

    [Fact]
    public void The_first_name_is_free_but_must_be_there_and_decent()
    {
        Open("");
        Show(initial: true);
        Type("   ");
        Press(Accept);
        Expect("Name Missing");
        Press("OK");
        // The bad word is in capitals and inside a longer one, so the filter must find it
        // regardless of case and word limits. The refusal comes on Enter, before Accept.
        Type($"A{SwearFilter.BadWords[0].ToUpperInvariant()}er");
        Expect("Invalid Name");
        Press("OK", "PlayerName");
        Type("Ann");
        Press(Accept);
        // The first name neither counts as a renaming nor costs any of the 5 Pearls.
        Assert.Equal(("Ann", 0, 5), (Me.PlayerName, (int)Me.RenameCount, Game.Currency.Premium.Balance));
        Expect("Ann");
    }

    [Fact]
    public void Messages_over_the_dialog_leave_the_keyboard_to_the_name()
    {
        Open("");
        MessageQueueManager.Instance.GameMessages.QueueAlert("Lessons can be played again.", "Reminder");
        Show(initial: true);
        Hand.Play("key Enter");
        Press("OK");
        // No Enter here: the half-typed "An" must outlive the news, so that the "n" typed
        // afterwards makes it "Ann".
        Hand.Play("type \"An\"");
        MessageQueueManager.Instance.GameMessages.QueueAlert("There is news.", "News");
        Press("OK");
        Type("n");
        Press(Accept);
        Assert.Equal("Ann", Me.PlayerName);
    }

    [Theory]
    [InlineData("""{"PremiumCost": "1 + renameCount", "BasicCost": 9}""", " for 3 Pearls", "Cy", "Cy", 3, 100, 2)]
    [InlineData("""{"BasicCost": 40}""", " for 40 Silver", "Cy", "Cy", 3, 60, 5)]
    [InlineData("""{"PremiumCost": 0, "BasicCost": 40}""", "", "Cy", "Cy", 3, 100, 5)]
    [InlineData("""{"PremiumCost": 3}""", " for 3 Pearls", "Bob", "bob", 2, 100, 5)]
    public void A_new_name_is_paid_for_when_it_is_accepted(
        string prices,
        string asked,
        string typed,
        string name,
        int renames,
        int silver,
        int pearls
    )
    {
        Open("bob", prices);
        // Set before the dialog asks, because the price may be reckoned from it.
        Me.RenameCount = 2;
        Show();
        Press("Rename");
        Expect($"Do you want to change your name{asked}?");
        Press("Yes");
        Type(typed);
        Assert.Equal((100, 5), (Game.Currency.Basic.Balance, Game.Currency.Premium.Balance));
        Press(Accept);
        Assert.Equal(
            (name, renames, silver, pearls),
            (Me.PlayerName, (int)Me.RenameCount, Game.Currency.Basic.Balance, Game.Currency.Premium.Balance)
        );
    }

    [Fact]
    public void A_balance_that_fell_since_the_question_keeps_the_name()
    {
        Open("bob", """{"PremiumCost": 5}""");
        Show();
        Press("Rename", "Yes");
        Type("Cy");
        // The question was answered with 5 Pearls in hand; now 4 are left for a price of 5. Accept
        // must check again, and it closes the dialog without taking anything.
        Game.Currency.Premium.Spend(1, null);
        Press(Accept);
        Assert.Equal(("bob", 0, 4), (Me.PlayerName, (int)Me.RenameCount, Game.Currency.Premium.Balance));
        Assert.Null(Dialog);
    }

    [Fact]
    public void Short_of_pearls_the_dialog_comes_back_after_the_offer_or_the_shop()
    {
        Open("bob");
        Show();
        Press("Rename");
        Expect("Do you want to change your name for 160 Pearls?");
        Press("Yes");
        // Turning down the offer brings the dialog back, or Rename could not be pressed next.
        Hand.Play("key Escape", "wait .4");
        Press("Rename", "Yes");
        OnScreen<Dialog>()!.Yes();
        Until(() => Overlay.ActiveOverlay!.ActiveShop != null);
        Hand.Play("wait .4");
        // The dialog stays away while the shop is open and returns only when the overlay is
        // dismissed.
        Assert.Null(Dialog);
        Overlay.ActiveOverlay!.DismissOverlay();
        Until(() => Dialog != null);
    }

    [Fact]
    public void It_comes_back_at_once_when_no_shop_could_help()
    {
        // A price beyond what the purse can hold, so buying Silver would not help and no shop is
        // offered.
        Open("bob", """{"BasicCost": 900000}""");
        Show();
        Press("Rename", "Yes");
        Expect("Insufficient Capacity");
        Press("OK");
        Assert.Same(Dialog!.Object, StaticDialog.ActiveStaticDialog);
    }

    [Fact]
    public void Looks_are_kept_without_accepting_and_the_card_comes_back_with_them()
    {
        Open("Ann");
        Press("LevelRing", "Edit", "Fisherwoman", "Green");
        Hand.Play("key Escape", "wait .5");
        Assert.Equal("anglers/FishingGal2", OnScreen<PlayerCardDialog>()!.Border.PlayerFace.Sprite!.Name);
    }
}
