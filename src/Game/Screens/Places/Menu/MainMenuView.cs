/*
 * Builds the main menu's foreground once, in the constructor, and ties each button to a handler of
 * the controller that is passed in. The view keeps no state of the player's and never chooses
 * between signed-in and signed-out buttons; it only exposes the widgets and badges whose
 * visibility or content can change later. Layout is anchored to the screen's edges: the play
 * button in the middle, a row on either side of it, and a few round buttons placed on their own.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;

namespace Halvik;

/// <summary>The word mark and the buttons of the main menu. A button whose screen does not exist is hidden.</summary>
public sealed class MainMenuView : Widget
{
    /// <summary>
    /// The play button is 460 wide and so reaches 230 from the middle. Rows that begin 320 from the
    /// middle leave 90 free on both sides of it.
    /// </summary>
    const float Gap = 74,
        AboveTheEdge = 186,
        FromTheMiddle = 320;

    public MainMenuView(MainMenuController menu)
    {
        At = Place.Fill();
        var rewards = Door("Rewards", Icons.Gift, menu.PressedRewards, face: Face.Gold);
        var shop = Door("Shop", Icons.Shop, menu.PressedShop);
        var inbox = Door("Inbox", Icons.Inbox, menu.PressedInbox);
        var achievements = Door("Achievements", Icons.Achievements, menu.PressedAchievements);
        var leaderboards = Door("Leaderboards", Icons.Leaderboard, menu.PressedLeaderboards);
        var settings = Door("Settings", Icons.Settings, menu.PressedSettings);
        // Shares its handler with the small button below, so PressedSignInSignOut has to work out
        // from the current state which way to switch.
        SignInSignOut = Door("Resume achievements", Icons.Achievements, menu.PressedSignInSignOut);
        TournamentButton = Door("Tournament", Icons.Trophy, menu.PressedTournament, face: Face.Gold);
        TournamentButton.At = Place.Left(100, 130);
        RewardsButton = rewards;
        rewards.Add(AwardsCount);
        inbox.Add(InboxMessageNotificationIcon);

        var signOut = new RoundButton(Icons.Achievements, Face.Blue, menu.PressedSignInSignOut, "Pause achievements", radius: 34)
        {
            Name = "Pause achievements",
            At = Place.TopRight(222, 150),
        };
        // The sign-out button stands alone at the top right while the other two stand in the right
        // row, so hiding this group affects both places.
        GameServicesButtons = [signOut, achievements, leaderboards];
        var play = new Button("Play", Face.Orange, Icons.Play, menu.PressedPlay)
        {
            At = Place.Bottom(AboveTheEdge - 6),
            Size = new(460, 150),
            LabelSize = 84,
        };
        var title = TitleArt.MakeWordMark();
        // The swing is keyed in absolute positions, so the title's resting height is read here,
        // after the word mark has been made.
        Sway(title, Change.Y, title.Box.Position.Y, -12, seconds: 5);

        // The shade comes first so that it lies behind the title and the buttons.
        Children.Add([new Shade(), title, play, TournamentButton, signOut]);
        Children.Add(
            new Row(Gap) { At = Place.Bottom(AboveTheEdge, -FromTheMiddle) with { Pivot = new(1, 0) }, Children = { rewards, shop, inbox } }
        );
        Children.Add(
            new Row(Gap)
            {
                At = Place.Bottom(AboveTheEdge, FromTheMiddle) with { Pivot = new(0, 0) },
                Children = { achievements, leaderboards, SignInSignOut, settings },
            }
        );
        Children.Add(
            new RoundButton(Icons.Exit, Face.Blue, menu.EscapePressed, "Quit", radius: 34) { Name = "Quit", At = Place.TopRight(56, 150) }
        );
    }

    /// <summary>The buttons that are shown while the player is signed in; `SignInSignOut` stands in their place otherwise.</summary>
    public Button[] GameServicesButtons { get; }
    public Button SignInSignOut { get; }
    public Button TournamentButton { get; }
    public Button RewardsButton { get; }
    public Badge AwardsCount { get; } = new() { Name = "RewardsWaiting" };
    public Badge InboxMessageNotificationIcon { get; } = new("!") { Shown = false };

    static RoundButton Door(string name, Sprite icon, Action pressed, Face? face = null) =>
        new(icon, face ?? Face.Blue, pressed, name) { Name = name };

    /// <summary>
    /// Moves from rest to rest + by and back within one loop. The first and last keys are equal, so
    /// the loop has no jump: the title is 12 away after 2.5 seconds and home again after 5.
    /// </summary>
    static void Sway(Widget widget, Change change, float rest, float by, float seconds) =>
        widget
            .Object.Add(new Animator())
            .State("Swaying", new Clip(seconds, loops: true) { { "", change, (0, rest), (seconds / 2, rest + by), (seconds, rest) } });

    /// <summary>A shade behind the row of buttons, so that they can be read over the glittering water.</summary>
    sealed class Shade : Graphic
    {
        public Shade() => (At, Height) = (Place.FillBottom(), 470);

        protected override void Paint(Painter painter, Area area) =>
            painter.Fill(area.Shrunk(-4), 0, new Gradient(Palette.Deep.WithAlpha(0), Palette.Deep.WithAlpha(.9f)));
    }
}
