/*
 * Builds a card with a side column for the account and the tabs, and beside it a sheet that holds
 * one page at a time. Register files the builder under its template name; Show queues a message
 * that stores the wanted page in the dialog made from it. OnStart then opens the stored page. Tabs
 * and account events lead to Open, which redraws the account part and replaces the page, so
 * nothing else has to keep the two in step.
 */
using Vantor;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Ui;

namespace Halvik.Desktop;

/// <summary>The platform's own screen: who is signed in, their achievements, the boards, and what is kept about them.</summary>
public sealed class ProfileDialog : Dialog
{
    const string Template = "Profile";
    internal const float PageHeight = 740;
    const float SideWidth = 350;

    public enum Page
    {
        Achievements,
        Leaderboards,
        Privacy,
    }

    /// <summary>
    /// Filled by Build with one tab for each page; OnStart looks up the stored page here, so a page
    /// without a tab would throw.
    /// </summary>
    readonly Dictionary<Page, Tab> tabs = [];
    /// <summary>
    /// Build assigns these widgets right after the constructor, and Open relies on them.
    /// </summary>
    Column sheet = null!;
    Avatar avatar = null!;
    Text userName = null!,
        standing = null!;
    Button account = null!;
    Page page;
    /// <summary>
    /// Set by a failed sign-in and cleared by the next sign-in or sign-out. Changing tabs keeps it,
    /// so the warning stays on the signed-out pages.
    /// </summary>
    bool signInFailed;

    public static void Register() => ScreenTemplates.Add(Template, Build);

    public static void Show(Page page) =>
        MessageQueueManager.Instance.SystemMessages.QueueMessage(
            new PrefabDialogMessage(Template, made => made.Require<ProfileDialog>().page = page)
        );

    static SceneObject Build()
    {
        // The dialog must exist before its widgets, since the initialisers below store them in its
        // fields and the tabs capture it.
        var dialog = new ProfileDialog();
        var side = new Column(14)
        {
            Width = SideWidth,
            Align = Align.Stretch,
            Pack = Align.Start,
            Children =
            {
                new Row { (dialog.avatar = new Avatar(190)) },
                new Column(0)
                {
                    Align = Align.Stretch,
                    Padding = new Edges(0, 0, 0, 10),
                    Children =
                    {
                        (dialog.userName = new Heading("", 46) { Wrap = false, ShrinkToFit = true }),
                        (dialog.standing = new Note("")),
                    },
                },
            },
        };
        var choice = new ToggleGroup();
        // The enum name doubles as the label of the tab, so renaming a member changes what the
        // player reads.
        foreach (
            var (page, icon) in new[]
            {
                (Page.Achievements, Icons.Achievements),
                (Page.Leaderboards, Icons.Leaderboard),
                (Page.Privacy, Icons.Lock),
            }
        )
            side.Add(dialog.tabs[page] = new Tab(page.ToString(), icon, choice, () => dialog.Open(page)));
        // Takes up the spare height, which pushes the account button to the bottom of the column.
        side.Add(new Column { Grow = 1 });
        // The label and colour here last only until Open sets them by whether somebody is signed
        // in.
        side.Add(dialog.account = new Button("Sign out", Face.Blue, pressed: ChangeAccount) { Height = 80 });
        dialog.sheet = new Column { Grow = 1, Align = Align.Stretch };
        return dialog.OnCard(
            Template,
            "Profile",
            closed: dialog.Dismiss,
            width: 1660,
            content:
            [
                new Row(36)
                {
                    Height = PageHeight,
                    Align = Align.Stretch,
                    Children = { side, dialog.sheet },
                },
            ]
        );
    }

    /// <summary>
    /// Only starts the change. The dialog is redrawn when GameServices raises one of the events
    /// that OnStart subscribes to.
    /// </summary>
    static void ChangeAccount()
    {
        if (GameServices.IsLoggedIn())
            GameServices.LogOut();
        else
            GameServices.Authenticate();
    }

    protected override void OnStart()
    {
        base.OnStart();
        GameServices.Authenticated += AccountChanged;
        GameServices.UserSignedOut += AccountChanged;
        GameServices.AuthenticationFailed += SignInFailed;
        // This marks the tab; the page itself is opened by the next line.
        tabs[page].SetSilently(true);
        Open(page);
    }

    /// <summary>
    /// The events are static and outlive the dialog, so a handler left behind would keep it in
    /// memory and call Open on destroyed widgets.
    /// </summary>
    protected override void OnDestroy()
    {
        GameServices.Authenticated -= AccountChanged;
        GameServices.UserSignedOut -= AccountChanged;
        GameServices.AuthenticationFailed -= SignInFailed;
        base.OnDestroy();
    }

    void AccountChanged(object? sender, EventArgs nothing)
    {
        signInFailed = false;
        Open(page);
    }

    void SignInFailed(object? sender, EventArgs nothing)
    {
        signInFailed = true;
        Open(page);
    }

    void Open(Page next)
    {
        page = next;
        var user = GameServices.Platform?.LocalUser;
        avatar.Sprite = user?.Image;
        (userName.Value, standing.Value) = (Text.AsWritten(user?.UserName ?? "Signed out"), " ");
        (account.Label, account.Face) = user == null ? ("Sign in", Face.Orange) : ("Sign out", Face.Blue);
        // The summary comes through a callback; until then the line holds the blank set above.
        if (user != null)
            AchievementList.Load(achievements => standing.Value = AchievementList.Summary(achievements));

        // Walks a copy, because destroying a child can change the collection.
        foreach (var old in sheet.Children.ToArray())
            old.DestroyNow();
        // The order of the arms matters. Privacy comes before the check for a user, so it opens
        // for everybody; with nobody signed in, Leaderboards and Achievements both give the
        // signed-out page. The last arm is Leaderboards.
        Widget shown = page switch
        {
            Page.Privacy => new PrivacyPage(38) { Colour = Palette.PaperCell.WithAlpha(.75f) },
            _ when user == null => SignedOutPage(),
            Page.Achievements => new AchievementList(),
            _ => new BoardList(),
        };
        shown.Height = PageHeight;
        sheet.Add(shown);
    }

    Inset SignedOutPage() =>
        new(24)
        {
            Colour = Palette.PaperCell.WithAlpha(.75f),
            Padding = 80,
            Children =
            {
                new Picture(signInFailed ? Icons.Warning : Icons.Trophy, 130) { Colour = signInFailed ? Palette.Red : Palette.Blue },
                new Heading(signInFailed ? "Signing in did not work" : "Nobody is keeping score"),
                new Sentence(
                    signInFailed
                        ? "Nothing is lost. Please try again later."
                        : "Sign in to earn achievements and climb the boards.\nYour profile stays on this computer."
                ),
            },
        };
}
