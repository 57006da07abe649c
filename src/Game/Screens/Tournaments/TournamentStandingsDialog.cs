/*
 * Shows the ranked scores of a tournament on a card that fills in two stages. CreateDialog wraps
 * the card from Build in a message, and Initialize puts in what the tournament object already
 * knows and asks for the top scores. When they arrive, Fill completes the list; without them the
 * dialog closes and an error is shown. ShowState derives the bottom line and the visible buttons
 * from the tournament, and runs at the start, when the scores arrive and when the countdown ends.
 * The list is handed ShowPlayerCard, which loads a player and puts their card at the front of the
 * message queue.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Orvane.TeamPlay;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik;

/// <summary>
/// The standings of a tournament, with what each place wins. After an outing it offers to go again, which is the answer Yes.
/// </summary>
public sealed class TournamentStandingsDialog : Dialog
{
    public const string Template = "TournamentStandings";
    const float CardWidth = 1360;

    readonly StandingsList list;
    readonly Spinner spinner = new(110) { At = Place.Center(), Colour = Palette.Orange };
    readonly Text condition = new("", 36)
    {
        Grow = 1,
        Align = TextAlign.Left,
        Wrap = false,
        ShrinkToFit = true,
    };
    /// <summary>
    /// Both start hidden: ShowState decides on the countdown, and the place appears only when Fill
    /// finds a line of the local player.
    /// </summary>
    readonly Pill ownPlace = new("", Icons.Person, Palette.Gold, Face.Gold.Ink, 50) { Shown = false },
        remaining = new("", Icons.Clock, Palette.Lake, height: 50) { Shown = false };
    /// <summary>
    /// The first number is written plainly and the others with two digits, so 5, 7 and 9 read
    /// 5:07:09.
    /// </summary>
    readonly CountdownTimer timer = new() { Format = "Entries close in {0}:{1:D2}:{2:D2}", ExpiredMessage = "Entries closed" };
    readonly Note withoutScore = new("", 30) { Shown = false },
        bottomMessage = new("", 30) { Wrap = false, ShrinkToFit = true };
    readonly EntryButton goAgain;
    readonly Button done;
    readonly RoundButton share;
    /// <summary>
    /// Null until Initialize has run, which ShowState has to allow for.
    /// </summary>
    HalvikTournament tournament = null!;
    /// <summary>
    /// True when the caller gave a callback that can act on the answer Yes; without one, "Go again"
    /// stays hidden.
    /// </summary>
    bool showEntryInfo;

    TournamentStandingsDialog()
    {
        list = new StandingsList(ShowPlayerCard);
        goAgain = new EntryButton("Go again", Yes) { Shown = false };
        done = new Button("Done", Face.Blue, pressed: No) { Size = new(200, 100) };
        share = new RoundButton(Icons.Share, Face.Blue, NotifyFriends, radius: 40) { Name = "Invite", Shown = false };
        remaining.Text.Components.Add(timer);
        // Entries can close while the dialog is open, and then the retry text, "Go again" and the
        // share button must go without any new answer from the server.
        timer.OnCountdownFinished += ShowState;
    }

    static MessageQueue Messages => MessageQueueManager.Instance.GameMessages;

    public static SceneObject Build()
    {
        var dialog = new TournamentStandingsDialog();
        var content = new Column(18)
        {
            Align = Align.Stretch,
            Children =
            {
                new Row(14) { Height = 50, Children = { dialog.condition, dialog.ownPlace, dialog.remaining } },
                new Column { Align = Align.Stretch, Children = { dialog.list, dialog.spinner } },
                new Column(0) { dialog.withoutScore, dialog.bottomMessage },
                new Row(22) { dialog.share, dialog.done, dialog.goAgain },
            },
        };
        return dialog.OnCard(Template, "Standings", width: CardWidth, content: [content]);
    }

    /// <summary>Shows the standings. With a callback the player may go again.</summary>
    public static void Show(HalvikTournament tournament, bool forGameOver, MessageQueue.MessageCallback? callback) =>
        Messages.QueueMessage(CreateDialog(callback != null, tournament, forGameOver), callback);

    /// <summary>
    /// Makes the message of the dialog, which is built anew whenever a message that covered it has closed. The fanfare only
    /// sounds the first time.
    /// </summary>
    public static PrefabDialogMessage CreateDialog(bool showEntryInfo, HalvikTournament tournament, bool forGameOver) =>
        new(
            Template,
            made =>
            {
                made.Require<TournamentStandingsDialog>().Initialize(showEntryInfo, tournament, canPlayPlacedSound: forGameOver);
                // The lambda shares this captured parameter between its runs, so the first build
                // passes the caller's value and each later one passes false.
                forGameOver = false;
            }
        );

    public void Initialize(bool showEntryInfo, HalvikTournament tournament, bool canPlayPlacedSound)
    {
        (this.showEntryInfo, this.tournament) = (showEntryInfo, tournament);
        (TitleText, condition.Value) = (Text.AsWritten(tournament.Title), Text.AsWritten(tournament.Condition));
        timer.ToDate = tournament.BufferedEndDate;
        // ShowState comes after this, so its rule has the last word on whether the button is seen.
        goAgain.Show(tournament);
        // Called before the scores are requested, so the state of the tournament can be read while
        // the spinner still turns.
        ShowState();
        // The answers are handled a frame later, because the queue only knows the dialog once it has been filled in.
        tournament.GetTopPlayersScores((response, _, scores) => ThreadingUtil.Instance.RunLater(() => Arrived(response, scores?.Scores)));

        void Arrived(Response? response, IReadOnlyList<PlayerScore>? scores)
        {
            // The player may have closed the dialog before the answer came. Without this check a
            // late failure would answer No a second time.
            if (!this.Exists() || Dismissed)
                return;
            if (scores != null)
                Fill(StandingsLine.List(tournament, scores), canPlayPlacedSound);
            else
            {
                // Only null counts as a failure; an empty list of scores is still filled in. The
                // dialog is answered before the error is displayed.
                No();
                TeamPlayErrors.DisplayError(response, "Couldn't fetch tournament results.");
            }
        }
    }

    void ShowState()
    {
        // The timer is hooked up in the constructor, so this can be called before there is a
        // tournament.
        if (tournament == null)
            return;
        var isOver = tournament.State is TournamentState.NotStarted or TournamentState.Completed;
        // Both are needed: a retryable tournament that takes no more entries shows the text about
        // waiting.
        var mayRetry = tournament is { Retryable: true, TakesEntries: true };
        bottomMessage.Value =
            isOver ? "The tournament is over!"
            : mayRetry ? "Play again to get a better score or wait until the tournament is over to see how you did!"
            : "Wait until the tournament is over to see how you did!";
        // While the tournament runs, the line speaks of the player's own result, so only those who
        // are registered see it. That it is over is told to everyone.
        bottomMessage.Shown = isOver || tournament.Registered;
        (goAgain.Shown, remaining.Shown, share.Shown) = (mayRetry && showEntryInfo, !isOver, mayRetry && FriendInvitation.Service != null);
        // Must follow the line above, which sets goAgain.Shown. "Done" is orange when it stands
        // without "Go again", and blue beside it.
        done.Face = goAgain.Shown ? Face.Blue : Face.Orange;
    }

    void Fill(List<StandingsLine> lines, bool canPlayPlacedSound)
    {
        spinner.Shown = false;
        // The state may have changed while the scores were on their way.
        ShowState();
        list.Show(lines, tournament.Completion.ScoreFormatter);
        // Those who have entered but handed in nothing yet hold no place.
        var (all, waiting) = (tournament.RegisteredPlayers, tournament.RegisteredPlayers - lines.Count(static line => line.Score != null));
        // With 20 registered and 17 lines that have a score, waiting is 3 and the note reads "3 of
        // 20 anglers have no score." It also needs a line without a score in the list, and a count
        // of zero or less hides it.
        withoutScore.Shown = waiting > 0 && lines.Exists(static line => line.Score == null);
        withoutScore.Value = $"{waiting} of {all} anglers {(waiting == 1 ? "has" : "have")} no score.";
        // Without a line of their own the player gets neither a place nor the fanfare.
        if (lines.Find(static line => line.IsLocalPlayer) is not { } own)
            return;
        (ownPlace.Shown, ownPlace.Text.Value) = (true, $"Place {own.Place} of {tournament.RegisteredPlayers}");
        if (canPlayPlacedSound && own.Prize != null)
            SoundManager.PlaySound(SoundEffect.PlacedInTournament);
    }

    public void NotifyFriends() => tournament.ShareOnFBFeed(null);

    static void ShowPlayerCard(PlayerScore score)
    {
        // NotFound serves twice: as what the wait falls back on, and as the way out when an answer
        // holds no player.
        var wait = new ServerWait("Loading Player Profile...", "", NotFound, mayCancel: true, delay: .1f, inFront: true);
        wait.Step(() => score.GetPlayer((response, player) => wait.Finish(() => Arrived(response, player))));

        void Arrived(Response? response, Vantor.Orvane.TeamPlay.Player? player)
        {
            if (player == null)
                NotFound(response);
            else
                Messages.InsertMessage(
                    0,
                    new PrefabDialogMessage(
                        PlayerCardDialog.Template,
                        made => made.Require<PlayerCardDialog>().Initialize(player, editable: false)
                    )
                );
        }

        void NotFound(Response? response)
        {
            // The server's detail goes only to the log, with a substitute when there is no
            // response or no error in it; the player reads a plain sentence.
            Log.D($"Couldn't find player with ID {score.PlayerID}. {response?.Error?.Detail ?? "(No error returned)"}");
            Messages.InsertMessage(0, new DialogMessage("Sorry, the player's info couldn't be found.", "Loading Error", "OK"));
        }
    }
}
