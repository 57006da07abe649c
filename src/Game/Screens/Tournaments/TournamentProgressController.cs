/*
 * Runs the choices of a player whose tournament outing pauses or ends: go on, gain time by a
 * video, submit the score or give up. The scene supplies the game and hears the outcome through
 * the delegate. OnEnable notes whether a score can be handed in, and PressedBack picks among the
 * same actions as the buttons. A submission runs inside one ServerWait, from sending the score
 * through fetching the standings to Submitted or SubmissionFailed. Submitting, giving up and
 * finding the tournament closed end in Finish, which hides the panel before it tells the scene.
 */
using System.Collections;
using Vantor.Config;
using Vantor.Engine;
using Vantor.Orvane.TeamPlay;
using Vantor.Ui;

namespace Halvik;

/// <summary>What the progress panel needs of the scene that it stands in.</summary>
public abstract class TournamentProgressControllerDelegate
{
    public abstract TournamentGame Game { get; }

    /// <summary>Whether the time has run out in a fight, which goes on with more time.</summary>
    public virtual bool HasFishOnHook => false;

    public virtual void ProgressControllerEnabled() { }

    public virtual void TimeAdded() { }

    /// <summary>Called when the outing is over, with or without a submitted score.</summary>
    public abstract void FinishedTournament();

    public abstract void KeepFishing();
}

/// <summary>The panel of a tournament outing: score, ranked fish, and the choice to go on, buy time, submit or give up.</summary>
public sealed partial class TournamentProgressController
{
    public const int MaximumAddTimeCount = 3;
    const int DefaultExtraTime = 300;

    readonly TournamentProgressControllerDelegate surroundings;
    bool hasFailedToSubmit;

    public bool CanSubmit { get; private set; }
    public bool CanKeepFishing { get; private set; }

    TournamentGame Game => surroundings.Game;
    HalvikTournament Tournament => Game.Tournament;
    SaveGame SaveGame => Game.SaveGame!;
    static MessageQueue Messages => MessageQueueManager.Instance.GameMessages;

    protected override void OnEnable()
    {
        // The scene is told before Game is read below, so whatever it changes here is already in
        // what the panel shows.
        surroundings.ProgressControllerEnabled();
        // CanSubmit still holds its earlier value here, so the event goes out when it turns from
        // false to true, and not again while it stays true. The assignment must therefore come
        // after this check.
        if (!CanSubmit && Game.CanSubmit)
            Report("Tournament Completed");
        CanSubmit = Game.CanSubmit;
        ShowOuting();
        ShowChoices();
        if (surroundings.HasFishOnHook)
            StartRoutine(HoldSubmitBack());
    }

    /// <summary>Gives a hand that fights on a second to notice that the time is up, wherever it pulls next.</summary>
    IEnumerator HoldSubmitBack()
    {
        // SubmitPressed returns at once while this is false, so a back press that leads there is
        // held off too.
        Submit.Interactable = false;
        yield return Wait.RealSeconds(1);
        Submit.Interactable = true;
    }

    void Report(string eventName) => AnalyticsEvents.TournamentEvent(SaveGame, Tournament.TournamentID, eventName);

    public void PressedBack()
    {
        if (Forfeit.IsNew || Submit.IsNew)
            return;
        // The choice that gives up least comes first: going on, then submitting, and only then
        // leaving, which still asks for a Yes.
        if (CanKeepFishing)
            KeepFishingPressed();
        else if (CanSubmit)
            SubmitPressed();
        else
            ForfeitPressed();
    }

    public void KeepFishingPressed() => surroundings.KeepFishing();

    public void GetMoreTimePressed() => new AppIncentivizedVideoLoader("addTournamentTime", AddTime, SaveGame).LoadVideo();

    public void AddTime()
    {
        // The video ends long after the press, so the panel may be gone by now. Counts of 0, 1 and
        // 2 pass, and 3 is refused.
        if (!this.Exists() || Game.TimeAddedCount >= MaximumAddTimeCount)
            return;
        SoundManager.PlaySound(SoundEffect.TournamentMulligan);
        // The cast drops fractions: 90.5 seconds become 90, and 0.9 becomes 0, which falls through
        // to the configured value for this count.
        var seconds = (int)Tournament.ExtraTime.TotalSeconds;
        if (seconds < 1)
            seconds = VeveduZoz.Instance.GetIntValue(
                "Tournament.ExtraTime",
                new() { ["timeAddedCount"] = Game.TimeAddedCount },
                DefaultExtraTime
            );
        // The time is added before ShowChoices, so the choices are drawn from the new count.
        Game.AddTime(seconds);
        ShowChoices();
        surroundings.TimeAdded();
    }

    public void ForfeitPressed() =>
        Messages.QueueMessage(
            "Are you sure you want to leave the tournament? Your entry fee will not be refunded.",
            "Leave Tournament?",
            answer =>
            {
                if (answer.Result == DialogResult.Yes)
                    Finish();
            },
            "Yes",
            "No"
        );

    public void SubmitPressed()
    {
        if (!Submit.Interactable)
            return;
        // With contact details to ask for, the score is sent only after the dialog is answered
        // with Yes; otherwise nothing is submitted and the button stays usable.
        if (!Tournament.AsksContactInfo)
            DoSubmitScore();
        else
            TournamentSubmissionDialog.Show(
                SaveGame,
                Tournament,
                submitted: () =>
                {
                    Report("Submitted Data for Tournament");
                    DoSubmitScore();
                }
            );
    }

    public void DoSubmitScore()
    {
        // Checked again, because the contact dialog may have stood open for a while since the
        // press.
        if (!Game.CanSubmit)
            return;
        // Locks out a second submission. SubmissionFailed unlocks it for another try; success
        // closes the panel instead.
        Submit.Interactable = false;
        // Read when the wait breaks off, not when it is made: once the server has taken the score,
        // a failure to fetch the standings still counts as submitted.
        var isTaken = false;
        var wait = new ServerWait(
            "Submitting your entry to the tournament. Please wait...",
            "Submitting Score",
            response => (isTaken ? Submitted : (Action)(() => SubmissionFailed(response)))(),
            delay: .1f
        );
        wait.Step(() => Game.SubmitScore((response, tournament) => wait.Step(() => Answered(response, tournament))));

        void Answered(Response? response, Tournament? tournament)
        {
            // A returned tournament is the proof that the score was taken. If the answer does not
            // include the result yet, the tournament is refreshed for that action before the
            // standings are fetched.
            isTaken = tournament != null;
            if (tournament == null)
                wait.Finish(() => SubmissionFailed(response));
            else if (response!.Headers.IncludesRequestResult)
                RefreshStandings();
            else
                tournament.Refresh(response.Headers.ActionID, (_, _) => wait.Step(RefreshStandings));
        }

        void RefreshStandings() => FetchStandings(wait, Submitted);
    }

    /// <summary>Gets the standings from the server, whatever the cache holds.</summary>
    void FetchStandings(ServerWait wait, Action next) =>
        Tournament.RefreshScores(DateTime.MaxValue, LeaderboardType.OverallMVPs, (_, _) => wait.Finish(next));

    void Submitted()
    {
        AnalyticsEvents.SubmittedTournamentScore(SaveGame, Game.TournamentScore, Tournament.TournamentID);
        Finish();
    }

    void SubmissionFailed(Response? response)
    {
        // The response may be null, and then the tournament's own state decides. A closed
        // tournament offers no second try and leads to the standings.
        if (response?.Error?.Type == ErrorType.TournamentClosed || Tournament.State == TournamentState.Completed)
        {
            Messages.QueueAlert(
                "The tournament ended before your score came in. Let's see how it turned out.",
                "Too late",
                callback: _ => GoToResults()
            );
            return;
        }
        TeamPlayErrors.DisplayError(response, "Your score could not be submitted.");
        // Both are set before ShowChoices, which would otherwise draw the choices from the state
        // before the failure.
        Submit.Interactable = hasFailedToSubmit = true;
        ShowChoices();
    }

    void GoToResults()
    {
        // Success and failure both lead to Finish, so missing standings do not keep the player on
        // the panel.
        var wait = new ServerWait("Checking current standings...", "LOADING...", _ => Finish(), delay: .1f);
        wait.Step(() => FetchStandings(wait, Finish));
    }

    void Finish()
    {
        // Several late callbacks lead here. Shown is cleared before the scene is told, so a second
        // call does nothing.
        if (!this.Exists() || !Shown)
            return;
        Shown = false;
        surroundings.FinishedTournament();
    }
}
