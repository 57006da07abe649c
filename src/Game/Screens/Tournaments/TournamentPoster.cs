/*
 * Presents a tournament and leads the player into it. Build makes the objects, and Initialize must
 * then supply the lake and the tournament before a button is used. Enter and the invitation both
 * end in Join, which hands over to the owner: the first with the fee, the second without. Where
 * the tournament has an eligibility alert, a queued dialog comes in between and IfEligible handles
 * its answer. When the countdown ends, Expire closes both ways in.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Orvane.TeamPlay;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik;

/// <summary>One tournament before the player enters: lake, rule, prizes, the time that is left and the fee.</summary>
public sealed class TournamentPoster : Component
{
    public const string Template = "TournamentPoster",
        EligibilityTemplate = "EligibilityNoticeDialog";
    const float CardWidth = 1000,
        AppearSeconds = .25f;
    /// <summary>
    /// RewardRows limits the prize groups on the card; ViewAllPrizes shows the complete list.
    /// PrizesInARow is the least number of prizes per row, with dashes for missing ones, and not a
    /// limit.
    /// </summary>
    const int RewardRows = 3,
        PrizesInARow = 3;

    readonly Card card;
    readonly PlacePhoto photo = new(CardWidth - 72) { Height = 236 };
    readonly Pill location = Tag(Icons.Pin, Place.BottomLeft(16, 16)),
        outing = Tag(Icons.Hook, Place.TopRight(16, 16)),
        remaining = Tag(Icons.Clock, Place.BottomRight(16, 16));
    readonly CountdownTimer timer = new() { Format = "{0}:{1:D2}:{2:D2} Remaining" };
    readonly Text objective = new("", 44)
    {
        Wrap = false,
        ShrinkToFit = true,
        Height = 58,
    };
    readonly Column rewards = new(TournamentPrizeRow.RowGap) { Align = Align.Stretch };
    readonly Button shareButton;

    /// <summary>
    /// Private because the card is made here but only Build puts it into the tree, together with
    /// the poster.
    /// </summary>
    TournamentPoster()
    {
        card = new Card(" ", gap: 16)
        {
            At = Place.Center(0, -66),
            Width = CardWidth,
            Align = Align.Stretch,
            Padding = new Edges(36, 62, 36, 40),
        }.Configurable("Card");
        (card.Plank!.Title.Wrap, card.Plank.Title.ShrinkToFit, card.Plank.Width) = (false, true, CardWidth - 140);
        remaining.Text.Components.Add(timer);
        card.Plank.Title.Configurable("Title");
        photo.Add([
            new Picture
            {
                At = Place.Fill(),
                KeepProportions = false,
                Shown = false,
            }.Configurable("Image"),
            location,
            outing,
            remaining,
        ]);
        EnterButton = new EntryButton("Enter", Enter);
        shareButton = Quiet("Invite", Icons.Share, InviteAFriendPressed);
        card.Add([
            photo,
            objective.Configurable("Objective"),
            rewards,
            EnterButton,
            new Row(18)
            {
                Padding = new Edges(0, 12, 0, 0),
                Children =
                {
                    Quiet("Not now", Icons.Back, Later),
                    Quiet("Standings", Icons.Leaderboard, ViewCurrentStandings),
                    Quiet("All prizes", Icons.Gift, ViewAllPrizes),
                    shareButton,
                },
            },
        ]);
        // Has to follow card.Add, so that the plank also lies in front of what was added there.
        card.Plank.Object.MoveToFront();
        timer.OnCountdownFinished += Expire;
    }

    /// <summary>The controller of the globe; null where the poster is shown alone.</summary>
    public GlobeMapController? Owner { get; private set; }
    public Lake Lake { get; private set; } = null!;
    public HalvikTournament Tournament { get; private set; } = null!;
    public EntryButton EnterButton { get; }

    /// <summary>
    /// Read at each use. A poster without an owner works on the current save game.
    /// </summary>
    SaveGame SaveGame => Owner?.SaveGame ?? HalvikSaveManager.Instance!.CurrentSaveGame;
    static MessageQueue Messages => MessageQueueManager.Instance.GameMessages;
    /// <summary>
    /// The flag alone is not enough: with an empty text nothing is asked.
    /// </summary>
    bool HasEligibilityAlert => Tournament is { DisplayEligibilityAlert: true, EligibilityAlertText: not "" };

    static Pill Tag(Sprite icon, Place at) => new("", icon, Palette.Night.WithAlpha(.8f), height: 50) { At = at, Text = { Wrap = false } };

    static Button Quiet(string label, Sprite icon, Action pressed) =>
        new(label, Face.Blue, icon, pressed)
        {
            Height = 64,
            LabelSize = 30,
            Grow = 1,
        };

    public static SceneObject Build()
    {
        var poster = new TournamentPoster();
        var entrance = new Animator();
        // The poster is opaque after .125 seconds. The card grows from .8 to 1.03 at .175 seconds
        // and settles at 1 at .25.
        entrance.State(
            "Entering",
            new Clip(AppearSeconds)
            {
                { "", Change.Opacity, (0, 0), (AppearSeconds / 2, 1) },
                { "Card", Change.Scale, (0, .8f), (AppearSeconds * .7f, 1.03f), (AppearSeconds, 1) },
            }
        );
        return new Column
        {
            Name = Template,
            At = Place.Fill(),
            Components = { poster, new Group(), entrance },
            Children = { new Dimmer(), poster.card },
        };
    }

    /// <summary>
    /// The question that Enter queues by its template name. Yes and No become the results that
    /// IfEligible tells apart.
    /// </summary>
    public static SceneObject BuildEligibilityNotice()
    {
        var dialog = new Dialog();
        return dialog.OnCard(
            EligibilityTemplate,
            "Eligibility Notice",
            "This tournament has real prizes. Are you 18 or older?",
            buttons: [new Button("Yes", Face.Orange, pressed: dialog.Yes), new Button("No", Face.Blue, pressed: dialog.No)]
        );
    }

    /// <summary>Hides the bar again, which was not there yet when the game has started with a poster.</summary>
    protected override void OnStart() => OnEnable();

    /// <summary>
    /// Without an active overlay there is no bar and nothing happens, which is why OnStart tries
    /// once more.
    /// </summary>
    protected override void OnEnable() => Overlay.ActiveOverlay.OrNull()?.BottomBar.Shown = false;

    protected override void OnDisable() => Overlay.ActiveOverlay.OrNull()?.BottomBar.Shown = true;

    public void Initialize(GlobeMapController? owner, Lake lake, HalvikTournament tournament)
    {
        (Owner, Lake, Tournament) = (owner, lake, tournament);
        (card.Plank!.Title.Value, objective.Value) = (Text.AsWritten(tournament.Title), Text.AsWritten(tournament.Condition));
        // A lake without locations gets the picture of the default location.
        photo.Sprite = PlacePictures.Find((lake.GetLocations().FirstOrDefault() ?? LakeLocation.DefaultLocation).LocationScene);
        (location.Text.Value, outing.Text.Value) = (
            lake.Name ?? "",
            $"{Units.Minutes((int)tournament.OutingDuration.TotalSeconds)} to fish"
        );
        // A player who can already go fishing has entered before: the button then says Continue,
        // and the invitation is hidden, as its free entry would bring nothing.
        var isPaid = SaveGame.GameData.TeamPlay.CanGoFishing(tournament.TournamentID);
        EnterButton.Show(tournament, isPaid);
        EnterButton.Label = isPaid ? "Continue" : "Enter";
        shareButton.Shown = FriendInvitation.Service != null && !isPaid;
        // Undoes what Expire did for a tournament shown earlier.
        EnterButton.Interactable = shareButton.Interactable = true;
        rewards.Fill(
            tournament.Winnings.Take(RewardRows),
            static () => new TournamentPrizeRow(PrizesInARow),
            static (row, group, place) => row.Initialize(group, place)
        );
        timer.ToDate = tournament.BufferedEndDate;
        // Runs after the standard texts and pictures are set, so that whatever the tournament's
        // configuration changes stays.
        ConfigurableUIComponent.ApplyAll(Object, tournament.GetViewConfiguration);
    }

    /// <summary>
    /// Reads the state anew, since the end of the countdown may mean that results are still being
    /// processed. `?.` covers a countdown that ends before Initialize. The quiet buttons for
    /// standings and prizes stay usable.
    /// </summary>
    void Expire()
    {
        remaining.Text.Value =
            Tournament?.DisplayState(GameTime.Now) == HalvikTournament.UIState.Expired ? "Expired" : "PROCESSING RESULTS";
        EnterButton.Interactable = shareButton.Interactable = false;
    }

    /// <summary>
    /// Without an owner this does nothing, so a poster shown alone cannot enter the player.
    /// </summary>
    void Join(bool ignoreCost) => Owner.OrNull()?.JoinTournament(Lake, Tournament, ignoreCost);

    public void Enter()
    {
        // Joins at once when there is no alert or the player has confirmed the age before.
        // Otherwise joining waits for the answer, and this method returns before it is given.
        if (!HasEligibilityAlert || SaveGame.Identity.HasAssertedEighteenPlus)
        {
            Join(ignoreCost: false);
            return;
        }
        Messages.QueueMessage(
            new PrefabDialogMessage(EligibilityTemplate),
            IfEligible(() =>
            {
                // Kept in the save game's identity, so that the question is not asked again for
                // the next tournament.
                SaveGame.Identity.HasAssertedEighteenPlus = true;
                Join(ignoreCost: false);
            })
        );
    }

    public void InviteAFriendPressed()
    {
        // Asks at each invitation, with the tournament's own text. The age confirmed in Enter is
        // neither read nor set here.
        if (HasEligibilityAlert)
            Messages.QueueMessage(
                Text.AsWritten(Tournament.EligibilityAlertText),
                "Eligibility Notice",
                IfEligible(NotifyFriends),
                "Proceed",
                "Cancel"
            );
        else
            NotifyFriends();
    }

    MessageQueue.MessageCallback IfEligible(Action goOn) =>
        answer =>
        {
            // Yes goes on and No is logged as a cancelled entry. Any other result is dropped
            // without a trace.
            if (answer.Result == DialogResult.Yes)
                goOn();
            else if (answer.Result == DialogResult.No)
                AnalyticsEvents.TournamentEvent(SaveGame, Tournament.TournamentID, "Tournament Entry Cancelled");
        };

    /// <summary>Invites friends. A player who does so enters free.</summary>
    public void NotifyFriends() =>
        Tournament.ShareOnFBFeed(recipients =>
        {
            // One real recipient is enough: "" and "42" join, while two empty ones do not. An
            // empty list does not join either, because All is true for it.
            if (!recipients.All(string.IsNullOrEmpty))
                Join(ignoreCost: true);
        });

    public void ViewAllPrizes() => TournamentPrizesDialog.Show(Tournament);

    public void ViewCurrentStandings()
    {
        var wait = new ServerWait(
            "Checking current standings...",
            "LOADING...",
            static response => TeamPlayErrors.DisplayError(response, null),
            mayCancel: true,
            delay: .1f
        );
        // Started through Step, so that an exception in the call closes the dialog and is
        // reported. The answer goes through Finish, which does nothing once the player has
        // cancelled or the time is up; the standings then do not pop up late.
        wait.Step(() =>
            Tournament.RefreshScores(
                GameTime.Now - Vantor.Orvane.TeamPlay.Tournament.RankingsAge,
                LeaderboardType.OverallMVPs,
                (_, _) => wait.Finish(() => TournamentStandingsDialog.Show(Tournament, forGameOver: false, null))
            )
        );
    }

    public void Later() => Owner?.HideTournamentPoster();
}
