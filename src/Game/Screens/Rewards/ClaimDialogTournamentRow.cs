using System.Collections;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Orvane.TeamPlay;
using Vantor.Saving;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik;

/// <summary>The row of a tournament that is running, won or lost. It stays hidden until it is known how the player did.</summary>
public sealed class ClaimDialogTournamentRow : GenericClaimDialogRow
{
    const float SecondsToNextTry = 30;

    /// <summary>The age up to which data about the tournament are used without asking the server.</summary>
    static readonly TimeSpan Fresh = TimeSpan.FromMinutes(5);

    readonly ClaimDialog dialog;
    readonly Button goFishing,
        dismiss;
    readonly RoundButton results;
    TournamentReward? reward;

    public ClaimDialogTournamentRow(ClaimDialog dialog)
    {
        (this.dialog, Shown) = (dialog, false);
        Title.Configurable("ClaimTitle").Value = "Tournament";
        Icon.Configurable("PrizeImage");
        Extras.Add([
            results = new RoundButton(Icons.Leaderboard, Face.Blue, () => dialog.ViewTournamentResults(this), radius: 38)
            {
                Name = "Results",
            },
            goFishing = new Button("Go there", Face.Blue, Icons.Globe, () => dialog.GoToTournament(this)) { Height = 84 },
            dismiss = new Button("Dismiss", Face.Blue, pressed: Dismiss) { Height = 84 },
        ]);
    }

    public HalvikTournament? Tournament => reward?.Tournament;

    /// <summary>Whether the server has sent the standings, with the player among them.</summary>
    bool HasStandings => Tournament is { Registered: true };

    public ClaimDialogTournamentRow Setup(TournamentReward shown)
    {
        reward = shown;
        if (shown.Result != null)
            Present(shown);
        var teamPlay = shown.SaveGame.TeamPlay;
        // Data from before the end don't know the result.
        var isOver = shown.Tournament is { State: TournamentState.Active, IsRunning: false };
        // A guest who has just signed in becomes the account's player with this login, and only then gets the results.
        teamPlay.Login(_ =>
            teamPlay.Session.TournamentFactory.Get(
                shown.TournamentID,
                TimeUtil.BestGuessCurrentDateTime - (isOver ? TimeSpan.Zero : Fresh),
                null,
                (_, tournament) =>
                {
                    if (IsDestroyed)
                        return;
                    if (!Shown && (shown.Result != null || (!shown.IsWaiting && tournament is { Registered: true })))
                        Present(shown);
                    else if (!shown.IsWaiting && tournament != null)
                        EngineLog.Write(LogLevel.Warning, "No player score present for active tournament in claim dialog?");
                    dialog.ShowIfEmpty();
                    results.Shown = shown.IsWaiting && HasStandings;
                    if (Tournament is { State: TournamentState.Active } active)
                        StartRoutine(AskForResult(active));
                }
            )
        );
        return this;
    }

    /// <summary>
    /// Asks how a tournament went once it is over, until the server has told. The chest hears of the answer and shows the result.
    /// </summary>
    static IEnumerator AskForResult(HalvikTournament tournament)
    {
        yield return Wait.Until(() => !tournament.IsRunning);
        while (tournament.State == TournamentState.Active)
        {
            tournament.Refresh(TeamPlaySession.NoActionRequirement, null);
            yield return Wait.RealSeconds(SecondsToNextTry);
        }
    }

    /// <summary>Shows the result that the save holds, or how a running tournament stands.</summary>
    void Present(TournamentReward shown)
    {
        var prize = shown.Award;
        Show(shown.Location, shown.Description, shown.IsWaiting, prize, shown.SaveGame.Inventory.GetSponsorships());
        results.Shown &= HasStandings;
        if (prize == null)
            return;
        Claimable = shown;
        ConfigurableUIComponent.ApplyAll(Object, part => Tournament?.CurrentPlayerPrize()?.GetViewConfiguration(part));
    }

    /// <summary>Fills in the row. A tournament that has ended without a prize is shown as lost.</summary>
    public ClaimDialogTournamentRow Show(string title, string place, bool hasEnded, AwardData? prize, int sponsorships = 0)
    {
        (Location.Value, Description.Value) = (Text.AsWritten(title), Text.AsWritten(place));
        (goFishing.Shown, results.Shown, dismiss.Shown) = (!hasEnded, hasEnded, hasEnded && prize == null);
        SetPicture(
            Icons.Trophy,
            prize != null ? Palette.Gold
                : hasEnded ? Face.Grey.Lip
                : Palette.Blue
        );
        if (prize != null)
            ShowClaimButton(prize);
        if (sponsorships >= 1 && (prize?.GetBasicCurrency() ?? prize?.GetPremiumCurrency()) != null)
            Description.Value += $"  ·  Includes {Units.Percent(sponsorships * UnclaimedAwardsManager.SponsorShare)} Sponsorship";
        Shown = true;
        return this;
    }

    public override void ClaimAward()
    {
        if (Claimable != null && reward?.Result is { ClaimMessage: not "" } result)
            MessageQueueManager.Instance.GameMessages.QueueAlert(result.ClaimMessage, result.ClaimMessageTitle, ok: "OK");
        base.ClaimAward();
    }

    /// <summary>Removes a lost tournament.</summary>
    public void Dismiss()
    {
        if (reward?.Claim() == true)
            reward.SaveGame.SaveNow();
        MakeDisappear();
        dialog.FillGap();
    }
}
