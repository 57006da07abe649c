/*
 * Builds the inbox's card with its four pages and keeps what they show up to date. The constructor
 * makes the parts, Build places them in a scene object, and OnCreate turns on the mail tab. A tab
 * leads to TurnTo, which shows the page of the same index and hides the rest. The displayer is
 * given the scroll view's content as the container for letters and reports through LettersChanged,
 * while OnStart fills in the gift and the ids through OfferGift and AddID.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Orvane;
using Vantor.Saving;

namespace Halvik;

public sealed partial class HalvikInbox
{
    const int GroupLength = 4;

    readonly ScrollView letters = new(
        new Column(34)
        {
            Align = Align.Stretch,
            Pack = Align.Start,
            Padding = new Edges(26, 34, 30, 30),
        }
    )
    {
        At = Place.Fill(),
    };
    readonly Column noLetters = Notice(Icons.Inbox, "No letters today", "The mail boat calls now and then. Go fishing meanwhile.");
    readonly Column identifiers = new(12) { Align = Align.Stretch, Pack = Align.Start };
    readonly InboxDisplayer displayer;
    readonly TabColumn tabs;
    readonly Widget[] pages;
    /// <summary>
    /// Set once the list has had its one chance to jump to an unread letter, so that later changes
    /// leave the player's place alone.
    /// </summary>
    bool hasScrolled;

    HalvikInbox()
    {
        // The label tells the present state and turnsOn what a press will do, so the two are
        // opposite: the button that reads "on" passes false.
        var (pushesOn, pushesOff) = (
            PushButton("Come-back reminders: on", turnsOn: false),
            PushButton("Come-back reminders: off", turnsOn: true)
        );
        displayer = new()
        {
            MessageContainer = letters.Content,
            LoadingTemplate = LetterPaper.BuildLoading,
            NoActionTemplate = LetterPaper.BuildPlain,
            ActionTemplate = LetterPaper.BuildWithButton,
            StyleTemplates = LetterPaper.StyleTemplates,
            PushNotificationsOn = pushesOn,
            PushNotificationsOff = pushesOff,
            Closed = Close,
            Changed = LettersChanged,
        };
        FacebookFreeGift = new Row(16) { new Sentence("A present for following:"), FacebookFreeGiftAmount };
        var social = Notice(Icons.Heart, "Follow Halvik Fishing", "News from the lakes, and codes for the reward chest.");
        social.Add([FacebookFreeGift, FacebookNoGift, new Button("Follow us", Face.Orange, Icons.Link, Follow)]);
        var feedback = SupportManager.HasReaders
            ? Notice(Icons.Chat, "Write to us", "A question, an idea, a fish that behaves oddly: we read it all.")
            : Notice(Icons.Chat, "Something wrong?", "Write down what happened. Your saved game and its logs are kept with your words.");
        feedback.Add(new Button("Write a message", Face.Orange, Icons.Pencil, ShowSupportRequest));
        // A page's index here is the number that MakeTab gets below, from 0 for mail to 3 for the
        // ids, so the two orders must change together.
        pages =
        [
            new Inset
            {
                Colour = Palette.PaperCell,
                Radius = 22,
                Components = { displayer },
                Children = { letters, noLetters, pushesOn, pushesOff },
            },
            new Column { social },
            new Column { feedback },
            new Column(22)
            {
                Padding = new Edges(0, 20, 0, 0),
                Align = Align.Stretch,
                Pack = Align.Start,
                Children =
                {
                    new Note($"Halvik Fishing {App.Version}. Whoever helps you may ask for one of these.", 32),
                    new ScrollView(identifiers) { Grow = 1 },
                },
            },
        ];
        tabs = new TabColumn(320, 860)
        {
            Children =
            {
                (MailToggle = MakeTab(0, "Mail", Icons.Inbox)),
                (SocialToggle = MakeTab(1, "Social", Icons.Heart)),
                (FeedbackToggle = MakeTab(2, "Feedback", Icons.Chat)),
                (AboutToggle = MakeTab(3, "About", Icons.Info)),
            },
        };
    }

    public Tab MailToggle { get; }
    public Tab SocialToggle { get; }
    public Tab FeedbackToggle { get; }
    public Tab AboutToggle { get; }
    public Row FacebookFreeGift { get; }
    public Text FacebookFreeGiftAmount { get; } = new("", 44);
    public Text FacebookNoGift { get; } = new Sentence("Good to have you aboard.");

    public static SceneObject Build()
    {
        var inbox = new HalvikInbox();
        var card = new Card("Inbox", inbox.Dismiss) { Name = "Card", Size = new(1360, 860) };
        // Only the first page starts visible, to agree with the mail tab that OnCreate turns on.
        foreach (var page in inbox.pages)
            (page.At, page.Shown) = (Place.Fill(new Edges(40, 76, 40, 52)), page == inbox.pages[0]);
        card.Add(inbox.pages);
        var box = new Row(40)
        {
            At = Place.Center(0, -14),
            Components = { new Group() },
            Children = { inbox.tabs, card },
        };
        (inbox.DialogBox, inbox.DarkLayer) = (box, new Dimmer(.7f));
        // DarkLayer has to be set before this, since the root takes the dimmer's object from the
        // inbox.
        var root = new SceneObject(Template, inbox) { inbox.DarkLayer.Object, box.Object };
        root.Box.At = Place.Fill();
        return root;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        MailToggle.IsOn = true;
    }

    Tab MakeTab(int page, string label, Sprite icon) => TabColumn.MakeTab(label, icon, () => TurnTo(page));

    void TurnTo(int page)
    {
        for (var i = 0; i < pages.Length; i++)
            pages[i].Shown = i == page;
    }

    /// <summary>
    /// Each call gives a new column, so the social and feedback pages can add their own rows and
    /// buttons below the note without touching the others.
    /// </summary>
    static Column Notice(Sprite icon, string heading, string note) =>
        new(20)
        {
            At = Place.Center(0, 20),
            Children =
            {
                new Picture(icon, 170) { Colour = Palette.CreamEdge },
                new Heading(heading),
                new Note(note, 34),
            },
        };

    /// <summary>A button on the card's lower edge.</summary>
    Button PushButton(string label, bool turnsOn) =>
        new(label, turnsOn ? Face.Grey : Face.Blue, Icons.Bell, () => TurnPushes(turnsOn)) { At = Place.On(.5f, 0, 0, -48), Height = 62 };

    /// <summary>
    /// The reminder is scheduled after either switch, on or off, and only once the displayer has
    /// been told of the new setting.
    /// </summary>
    void TurnPushes(bool on)
    {
        displayer.TogglePushNotifications(on);
        HalvikLocalNotifications.ScheduleGenericComeBackNotification();
    }

    /// <summary>Updates the list. A letter whose condition has just become true keeps its old date, and may lie far down.</summary>
    void LettersChanged()
    {
        noLetters.Shown = !displayer.Rows.Any();
        // A row without an UnreadMark counts as read. With nothing unread the method leaves before
        // hasScrolled is set, so an unread letter that turns up later can still be scrolled to.
        if (hasScrolled || displayer.Rows.FirstOrDefault(static row => row.UnreadMark?.Active == true) is not { } first)
            return;
        // The one chance is spent even if the unread letter is already at the top and no scrolling
        // is needed.
        hasScrolled = true;
        if (first != displayer.Rows.First())
            letters.ScrollTo(first.Object, margin: 34);
    }

    /// <summary>
    /// An empty award means that nothing is left to give: the row with the amount gives way to the
    /// thanks. The amount is still written then, but into a hidden row.
    /// </summary>
    void OfferGift(AwardData gift)
    {
        (FacebookFreeGift.Shown, FacebookNoGift.Shown) = (gift.Count > 0, gift.Count == 0);
        FacebookFreeGiftAmount.Value = "+ " + gift.GetList(" ", includeNothing: false);
    }

    /// <summary>Shows an id, large and in groups, so that it is easy to read out.</summary>
    void AddID(Identifier id)
    {
        // A value with hyphens has groups of its own and stays as it is. Any other is cut into
        // fours with three spaces between, the last group taking the rest: "abcdefghij" becomes
        // "abcd   efgh   ij".
        var groups = id.Value.Contains('-')
            ? id.Value
            : string.Join("   ", id.Value.Chunk(GroupLength).Select(static group => new string(group)));
        // The mask is the same for every secret, so it does not give away the length of the real
        // value.
        var value = new Text(id.IsSecret ? "**** **** **** ****" : Text.AsWritten(groups), 44)
        {
            Grow = 1,
            Align = TextAlign.Left,
            Wrap = false,
            ShrinkToFit = true,
        };
        var line = new Row(20)
        {
            Height = 62,
            Children =
            {
                new Note(id.Key + ":", 34) { Width = 190, Align = TextAlign.Right },
                value,
            },
        };
        if (id.IsSecret)
        {
            var show = new Button("Show", Face.Blue, Icons.Eye) { Height = 58 };
            // Added after the button is made because the action hides that same button. It works
            // one way: the value stays readable for as long as this line exists.
            show.Pressed += () => (value.Value, show.Shown) = (Text.AsWritten(groups), false);
            line.Add(show);
        }
        identifiers.Add(
            new Inset
            {
                Colour = Palette.PaperCell,
                Padding = (24, 8),
                Align = Align.Stretch,
                Children = { line },
            }
        );
    }
}
