/*
 * Builds the widgets of the chest dialog and switches between its three pages. The constructor
 * makes the pages and the tabs, and Build sets them beside and on a card and hands the title, box
 * and dimmer to the dialog. Afterwards Select turns a tab on, and that tab's callback, TurnTo,
 * shows the page. The number of a Section indexes both Titles and pages, so the enum and the two
 * arrays must keep the same order.
 */
using Vantor;
using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik;

public sealed partial class ClaimDialog
{
    /// <summary>
    /// The canvas order, in front of the scenes but behind the HUD, so that the purses stay sharp and coins fly over the card.
    /// </summary>
    const int Order = 450;

    static readonly string[] Titles = ["Rewards", "Tidehaul", "Achievements"];

    readonly ChestPicture chest = new(330);
    readonly LazyScrollViewContentGenerator achievementView = new();
    readonly Sentence logInForAchievementsLabel = new("") { Width = 800 };
    readonly Column signedOut;
    /// <summary>
    /// Also serves as a flag: AchievementsReloaded fills the list again only while this spinner is
    /// shown.
    /// </summary>
    readonly Spinner loadingAchievementsSpinner = new() { At = Place.Center() };
    readonly Button nativeAchievementsButton = Footer("All achievements", Icons.Achievements, AchievementsManager.ShowAchievements);
    readonly Column noRewards = new(6)
    {
        At = Place.Center(0, 20),
        Children =
        {
            new Picture(Icons.Gift, 170) { Colour = Palette.CreamEdge },
            new Heading("Nothing to claim right now"),
            new Note("Finish a challenge on the water, and its reward waits here.", 34),
        },
    };
    readonly Sentence slotsClosed = new("Claim your first reward, then come back for your fish.")
    {
        At = Place.Center(),
        Width = 800,
        Shown = false,
    };
    readonly TabColumn tabs;
    readonly Widget[] pages;

    ClaimDialog()
    {
        signedOut = new Column(30)
        {
            At = Place.Center(),
            Children =
            {
                logInForAchievementsLabel,
                new Button("Sign in", Face.Orange, Icons.Person, GameServices.AuthenticateOrExplain) { Name = "Sign in to profile" },
            },
        };
        var redeemCode = Footer("Redeem code", Icons.Ticket, RedeemCode);
        // In the order of Section. The Tidehaul page receives the dialog while tabs is still null,
        // so its constructor must not use them.
        pages =
        [
            ListPage(RewardView, QuestRow, noRewards, redeemCode),
            Tidehaul = new ClaimDialogTidehaulPage(this),
            ListPage(achievementView, signedOut, loadingAchievementsSpinner, nativeAchievementsButton),
        ];
        // The 844 equals the card's height in Build, so the two should change together.
        tabs = new TabColumn(380, 844)
        {
            Children =
            {
                (RewardsToggle = MakeTab(Section.Rewards, "Rewards Toggle", Icons.Gift, AwardCountLabel)),
                (TidehaulToggle = MakeTab(Section.Tidehaul, "Tide Haul Toggle", Icons.Net, TidehaulCountLabel)),
                (AchievementsToggle = MakeTab(Section.Achievements, "Achievements Toggle", Icons.Achievements, AchievementCountLabel)),
                chest,
            },
        };
        chest.At = Place.Bottom(0);
    }

    public Tab RewardsToggle { get; }
    public Tab TidehaulToggle { get; }
    public Tab AchievementsToggle { get; }
    public Badge AwardCountLabel { get; } = new();
    public Badge TidehaulCountLabel { get; } = new();
    public Badge AchievementCountLabel { get; } = new();
    public LazyScrollViewContentGenerator RewardView { get; } = new();

    /// <summary>The row for quest events, which stays hidden because they pay nothing.</summary>
    public ClaimDialogRow QuestRow { get; } = new() { Shown = false };
    public ClaimDialogTidehaulPage Tidehaul { get; }
    public Button CloseButton { get; private set; } = null!;

    public static SceneObject Build()
    {
        var dialog = new ClaimDialog();
        var card = new Card(Titles[0], dialog.Yes) { Name = "Card", Size = new(1340, 844) };
        // Each page starts hidden, and TurnTo reveals one. The note slotsClosed goes on the card
        // itself, because it is shown just when TurnTo hides all the pages.
        foreach (var page in dialog.pages)
            (page.At, page.Shown) = (Place.Fill(new Edges(48, 86, 48, 44)), false);
        card.Add([.. dialog.pages, dialog.slotsClosed]);
        var box = new Row(44)
        {
            At = Place.Center(0, -76),
            Components = { new Group() },
            Children = { dialog.tabs, card },
        };
        (dialog.Title, dialog.DialogBox, dialog.DarkLayer) = (card.Plank!.Title, box, new Dimmer(.7f));
        // Looked up by name, so the card must have a child called Close, or building the dialog
        // fails here.
        dialog.CloseButton = card.Object.Find("Close")!.Require<RoundButton>();
        dialog.Tidehaul.Redeemer.Table = card;
        var root = new SceneObject(Template, dialog, new Canvas { Order = Order }) { dialog.DarkLayer.Object, box.Object };
        root.Box.At = Place.Fill();
        return root;
    }

    /// <summary>
    /// Only switches the tab on; the page follows through TurnTo. DoShow reads ShownSection
    /// straight afterwards.
    /// </summary>
    public void Select(Section section) => TabOf(section).IsOn = true;

    Tab TabOf(Section section) =>
        section switch
        {
            Section.Rewards => RewardsToggle,
            Section.Tidehaul => TidehaulToggle,
            _ => AchievementsToggle,
        };

    /// <summary>
    /// Needs SaveGame for the Tidehaul section, as OnlyShowChallenges reads the tutorials from it;
    /// DoShow therefore calls Initialize before Select.
    /// </summary>
    void TurnTo(Section section)
    {
        ShownSection = section;
        Title!.Value = Titles[(int)section];
        // While the tutorial is unseen, turning to Tidehaul (1) shows this note, and the loop then
        // hides pages 0, 1 and 2. Once it has been seen, page 1 appears instead.
        slotsClosed.Shown = section == Section.Tidehaul && OnlyShowChallenges;
        for (var i = 0; i < pages.Length; i++)
            pages[i].Shown = i == (int)section && !slotsClosed.Shown;
    }

    /// <summary>
    /// The name identifies the tab's object and appears in DoShow's log line, while the visible
    /// label comes from Titles.
    /// </summary>
    Tab MakeTab(Section section, string name, Sprite icon, Badge badge)
    {
        badge.At = Place.On(1, 1, -22, -20);
        var tab = TabColumn.MakeTab(Titles[(int)section], icon, () => TurnTo(section));
        tab.Name = name;
        tab.Add(badge);
        return tab;
    }

    /// <summary>
    /// The extra widgets stand outside the scroll view. ShowIfEmpty searches below the generator's
    /// object, so it counts the list's rows but not QuestRow.
    /// </summary>
    static Column ListPage(LazyScrollViewContentGenerator generator, params Widget[] more)
    {
        var list = new ScrollView(new Column(0) { Align = Align.Stretch, Pack = Align.Start })
        {
            At = Place.Fill(new Edges(0, 0, 0, 12)),
            Components = { generator },
        };
        generator.View = list;
        return new Column(0) { list, more };
    }

    /// <summary>A button on the card's lower edge.</summary>
    static Button Footer(string label, Sprite icon, Action pressed) =>
        new(label, Face.Blue, icon, pressed) { At = Place.On(.5f, 0, 0, -36), Height = 66 };
}
