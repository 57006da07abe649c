using Vantor.Orvane.TeamPlay;
using Vantor.Saving;
using Vantor.Ui;
using Vantor.Util;
using Error = Vantor.Orvane.TeamPlay.Error;

namespace Halvik;

/// <summary>
/// One attempt to enter a tournament: profile, registration, and last of all the fee, so that no failure costs anything.
/// Whatever stops it is told to the player; `entered` is called when the entry is paid and noted.
/// </summary>
public sealed class TournamentRegistration(SaveGame saveGame, HalvikTournament tournament, bool ignoreCost, Action entered)
{
    const string FeeSource = "tournamentEntryFee";
    const string NoProfile = "Your profile could not be updated. Please try again later.",
        NoEntry = "The tournament entry form has been misplaced. Please try again later.";

    ServerWait wait = null!;

    TeamPlay TeamPlay => saveGame.TeamPlay;
    bool IsPaid => saveGame.GameData.TeamPlay.PaidForTournament(tournament.TournamentID);

    public void Begin()
    {
        if (saveGame.GameData.TeamPlay.Outings.ContainsKey(tournament.TournamentID))
        {
            entered();
            return;
        }
        if (!ignoreCost && CheckInsufficientFunds())
        {
            AnalyticsEvents.TournamentEvent(saveGame, tournament.TournamentID, "Tournament Insufficient Funds");
            return;
        }
        wait = new(
            "Registering entry with tournament officials...",
            Vantor.Engine.Interface.Text.AsWritten(tournament.Title),
            static response => TeamPlayErrors.DisplayError(response, NoEntry)
        );
        wait.Step(() => TeamPlay.Login(error => wait.Step(() => UpdateProfile(error))));
    }

    void UpdateProfile(Error? loginError)
    {
        // A player whom the server has forgotten registers anew.
        if (loginError is { Type: not ErrorType.PlayerNotFound })
            Refuse(new() { Error = loginError }, NoProfile);
        else
            TeamPlay.Profile.UpdateProfileIfNecessary(
                (response, player) => wait.Step(() => Join(response, player)),
                registerIfNecessary: true
            );
    }

    void Join(Response? profileResponse, LocalPlayer? player)
    {
        if (player == null || profileResponse?.Error != null)
        {
            Refuse(profileResponse, NoProfile);
            return;
        }
        saveGame.GameData.TeamPlay.PlayerID = player.PlayerID;
        Log.D($"Joining tournament {tournament.TournamentID}");
        // Who has fetched the prize, as a clock that was ahead had ended the tournament, could win nothing more.
        if (saveGame.GameData.TeamPlay.TakenResults.Contains(tournament.TournamentID))
            wait.Finish(TellClosed);
        else if (!tournament.Registered)
            tournament.Join(null, Joined);
        // The server is not asked about a second entry, so the clock must say whether there is time for one.
        else if (tournament.TakesEntries)
            wait.Finish(PayFee);
        else
            wait.Finish(TellClosed);
    }

    void Joined(Response<Tournament>? response, Tournament? joined)
    {
        if (joined != null || response?.Error?.Type == ErrorType.PlayerAlreadyInTournament)
            wait.Finish(PayFee);
        else if (response?.Error?.Type == ErrorType.TournamentClosed)
            wait.Finish(TellClosed);
        else
            Refuse(response, NoEntry);
    }

    void Refuse(Response? response, string withoutError) => wait.Finish(() => TeamPlayErrors.DisplayError(response, withoutError));

    static void TellClosed() =>
        MessageQueueManager.Instance.GameMessages.QueueAlert(
            "This tournament takes no more entries. You have not been charged, and the next one starts soon.",
            "Entries closed"
        );

    void PayFee()
    {
        if (!IsPaid && tournament.EntryFeeIsVideo)
            new AppIncentivizedVideoLoader(FeeSource, Enter, saveGame).LoadVideo();
        else if (IsPaid || ignoreCost || saveGame.Currency.GetCurrency(tournament.EntryFeeCurrency).Spend(tournament.EntryFee, FeeSource))
            Enter();
        else
            CheckInsufficientFunds();
    }

    void Enter()
    {
        TeamPlay.JoinTournament(tournament);
        saveGame.SaveNow();
        entered();
    }

    /// <summary>Whether the player cannot pay the fee; then they are offered the shop.</summary>
    bool CheckInsufficientFunds()
    {
        var shortage = tournament.EntryFee - saveGame.Currency.GetCurrency(tournament.EntryFeeCurrency).Balance;
        if (IsPaid || tournament.EntryFeeIsVideo || shortage <= 0)
            return false;
        new HalvikPurchaseResultInsufficientCurrency(tournament.EntryFeeCurrency, shortage, "Tourament entry fee").HandlePurchaseResult(
            saveGame,
            null,
            null,
            null
        );
        return true;
    }
}
