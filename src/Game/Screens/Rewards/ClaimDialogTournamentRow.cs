using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Orvane.TeamPlay;
using Vantor.Saving;
using Vantor.Ui;
using Vantor.Util;

/// <summary>The row of a tournament that is running, won or lost. It stays hidden until the server has sent that.</summary>
public sealed class ClaimDialogTournamentRow : GenericClaimDialogRow
{
    /// <summary>The age up to which data about the tournament are used without asking the server.</summary>
    static readonly TimeSpan Fresh = TimeSpan.FromMinutes(5);

    readonly ClaimDialog dialog;
    readonly Button goFishing,
        dismiss,
        hide;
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
            hide = new Button("Hide", Face.Blue, pressed: Hide) { Height = 84, Shown = false },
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
        // A guest who has just signed in becomes the account's player with this login, and only then gets the results.
        teamPlay.Login(_ =>
            teamPlay.Session.TournamentFactory.Get(
                shown.TournamentID,
                GameTime.Now - Fresh,
                null,
                (response, tournament) =>
                {
                    if (IsDestroyed)
                        return;
                    if (shown.Result == null && (shown.IsWaiting || tournament is not { Registered: true }))
                        ShowUnreachable(shown, isAnswered: tournament != null || response?.Error?.Type == ErrorType.TournamentsNotFound);
                    else if (!Shown)
                        Present(shown);
                    results.Shown = shown.IsWaiting && HasStandings;
                }
            )
        );
        return this;
    }

    /// <summary>
    /// Shows a tournament of which only the entry is known. A server may answer and not know that, as it was made elsewhere, or as the
    /// server's database was damaged.
    /// </summary>
    void ShowUnreachable(TournamentReward shown, bool isAnswered)
    {
        Location.Value = shown.IsWaiting ? "Its result is waiting for you." : "You have entered one.";
        Description.Value =
            !isAnswered ? "It cannot be fetched now. Look again when you are online."
            : shown.SaveGame.GameData.TeamPlay.WasEnteredHere(shown.TournamentID)
                ? "Its result is lost, as the tournament records here were damaged."
            : "Its result comes from the device or server where you entered it, also if you hide it.";
        goFishing.Shown = results.Shown = dismiss.Shown = false;
        hide.Shown = isAnswered;
        SetPicture(Icons.Trophy, Palette.Blue);
        Shown = true;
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
            reward.SaveGame.SaveLocally();
        GiveWay();
    }

    void Hide()
    {
        reward?.Hide();
        GiveWay();
    }

    void GiveWay()
    {
        MakeDisappear();
        dialog.FillGap();
    }
}
