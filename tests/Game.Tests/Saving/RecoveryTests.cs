/*
 * Checks what happens to the running game when a recovery link is opened or a recovery record is
 * loaded directly. Export uploads a record and turns the returned key into a link; a test then
 * passes the link to RecoveryManager.HandleURL and waits with Until for the new game or an alert.
 * The servers are built on the same Cloud folder, so a link made on one device can be opened on
 * another. Game, Manager and Alerts come from the base class and belong to the device started
 * last, so a test must finish reading one device before it calls Start again.
 */
using System.Text;
using Halvik.Desktop;
using Halvik.LocalServer;
using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik.Tests.Saving;

public sealed class RecoveryTests : DeviceTest
{
    /// <summary>All devices meet at one server.</summary>
    void Connect() => Network.Connect(() => new InsideHandler(new GameServer(Cloud), ServerSettings.InsideAddress));

    /// <summary>
    /// Returns a link to the given text, which need not be a readable record: one test uploads
    /// rubbish this way. It connects the current device itself, but a test that starts another
    /// device afterwards has to call Connect again before it opens the link.
    /// </summary>
    string Export(string record)
    {
        Connect();
        string? key = null;
        GameDataTransfer.Instance.Upload(Encoding.UTF8.GetBytes(record), [GameDataTransfer.DontReplaceDataKey], (given, _) => key = given);
        // The key arrives through the callback, so the link cannot be put together until the
        // upload has answered.
        Until(() => key != null);
        return RecoveryManager.RecoveryURLPrefix + key;
    }

    [Fact]
    public void ARecoveryLinkReplacesTheGameAndKeepsTheOldOne()
    {
        Start("phone", "ann");
        Play("Ann");
        Buy("rod", 10);
        var link = Export(Manager.SaveCurrentDataToString()!);
        Start("tablet");
        Connect();
        Play("Ben");
        Manager.SaveData();
        RecoveryManager.HandleURL(link);
        Until(() => Game.GameData.Player.PlayerName == "Ann");
        // The purchase travels in the record: 5 pearls at the start and 10 from the rod make 15.
        Assert.Equal(15, Game.Currency.Premium.Balance);
        Assert.Empty(Alerts);
        // Assert.Single also demands that the replacement left exactly one copy, and that copy
        // must hold the game that was given up.
        SaveRecords.Read(File.ReadAllText(Assert.Single(Directory.GetFiles(SaveCopies.Folder))), out SaveGame? old);
        Assert.Equal("Ben", old!.GameData.Player.PlayerName);
        // Nothing was saved by the test since the recovery, so this start shows that the recovered
        // game reached the disk.
        Start("tablet");
        Assert.Equal("Ann", Game.GameData.Player.PlayerName);
    }

    /// <summary>
    /// A game that belongs to one account is refused while another is signed in, and the later sync
    /// must not bring it in either. After signing out, the very same link goes through.
    /// </summary>
    [Fact]
    public void AnotherAccountsGameStaysOutOfThePlayersCloud()
    {
        Start("phone", "ann");
        Play("Ann");
        var link = Export(Manager.SaveCurrentDataToString()!);
        Start("tablet", "ben");
        Connect();
        Play("Ben");
        SaveAndSync();
        RecoveryManager.HandleURL(link);
        Until(() => Alerts.Any(static alert => alert.StartsWith("This game belongs to ann.")));
        SaveAndSync();
        Assert.Equal("Ben", Game.GameData.Player.PlayerName);

        Manager.Account.SignOutAndResetGame();
        RecoveryManager.HandleURL(link);
        Until(() => Game.GameData.Player.PlayerName == "Ann");
    }

    [Fact]
    public void AnEarlierCopyOfTheOwnGameKeepsWhatWasBoughtSince()
    {
        Start("phone", "ann");
        Play("Ann", reputation: 10);
        Buy("before", 10);
        // The record is taken between two purchases, so it knows reputation 10 and the first 10
        // pearls, but neither the 500 pearls nor the daily spin that follow.
        var link = Export(Manager.SaveCurrentDataToString()!);
        Play("Ann", reputation: 20);
        Buy("since", 500);
        Game.GameData.DailySpin!.ChoseEntry(3);
        Game.Schedule.DailySpinActivated();
        // The link was pressed in a browser, which has the focus, and the cloud is out of reach.
        ((FolderCloud)SaveDoors.Cloud!).Refuses = true;
        App.SetFocus(false);
        RecoveryManager.HandleURL(link);
        Until(() => Reputation == 10);
        // Play goes back from 20 to 10, but purchases are united: 5 + 10 + 500 = 515.
        Assert.Equal(515, Game.Currency.Premium.Balance);
        Game.Schedule.UpdateDailySpinAvailable();
        // The spin was made after the record was exported, and still it counts as used in the
        // recovered game.
        Assert.Equal(1, Game.GameData.DailySpin!.TryCount);
        Start("phone");
        Assert.Equal((10, 515), (Reputation, Game.Currency.Premium.Balance));
    }

    [Fact]
    public void AGuestsGameThatThePlayerGoesBackToTakesWhatTheAccountBought()
    {
        Start("tablet", "ann");
        Play("Ann", reputation: 20);
        Buy("for the account", 500);
        SaveAndSync();
        Start("phone");
        Play("Guest", reputation: 10);
        var guest = Manager.SaveCurrentDataToString()!;
        Manager.SaveData();
        Start("phone", "ann");
        // The guest's game and the account's game were both played, so the sync asks. Taking the
        // remote one leaves the guest's game behind, which the recovery below brings back.
        Assert.Equal(AbstractSaveManager.SyncResult.Conflict, SaveAndSync());
        Choose(remote: true);
        Manager.LoadRecoveryData(guest, forSupport: true);
        // Reputation 10 is the guest's, while the balance is 5 + 500 from the account's purchase.
        // The tablet must arrive at the same pair after its sync.
        Assert.Equal((10, 505), (Reputation, Game.Currency.Premium.Balance));
        SaveAndSync();
        Start("tablet", "ann");
        SaveAndSync();
        Assert.Equal((10, 505), (Reputation, Game.Currency.Premium.Balance));
    }

    [Fact]
    public void ALinkWaitsForACatalogueAndWithItForAGame()
    {
        Start("phone");
        Play("Ann");
        var link = Export(Manager.SaveCurrentDataToString()!);
        // The device is set up by hand from here, because the link has to come in before there is
        // a catalogue or a save manager. Each of the two is then supplied in turn, and the game
        // appears once both are there.
        StartAfresh();
        DataFolder.Path = Path.Combine(AllDevices, "tablet");
        DataFolder.Prepare();
        Connect();
        SaveDoors.Transfer = GameDataTransfer.Instance;
        RecoveryManager.HandleURL(link);
        Pass(2);
        UseCatalogue("{}");
        Manager = new();
        Until(() => Game.GameData.Player.PlayerName == "Ann");
    }

    [Fact]
    public void ARecoveryThatWaitsForAFailingSyncComesWhenThatEnds()
    {
        Start("phone", "ann");
        Play("Ann", reputation: 500);
        var record = Manager.SaveCurrentDataToString()!;
        Play("Ann", reputation: 10);
        SaveAndSync();
        Directory.Move(Cloud, Cloud + " out of reach");
        // The recovery is requested while the sync is still under way. With the cloud folder moved
        // off the sync ends as Failed, and the record with reputation 500 must replace the running
        // game with 10 all the same.
        var result = Wait(listener =>
        {
            Manager.Cloud.Synchronize(resultListener: listener);
            Manager.LoadRecoveryData(record, forSupport: true);
        });
        Assert.Equal((AbstractSaveManager.SyncResult.Failed, 500), (result, Reputation));
    }

    [Fact]
    public void AUselessLinkChangesNothing()
    {
        Start("phone", "ann");
        Play("Ann");
        var newer = SaveRecords.Write(new MainData(Game, new Metadata(10801, 10801)));
        foreach (
            var (link, answer) in new[]
            {
                (RecoveryManager.RecoveryURLPrefix + "gone", "The game data you are trying to load does not exist or is expired."),
                (RecoveryManager.RecoveryURLPrefix + "../lock", "The game data you are trying to load does not exist or is expired."),
                (
                    Export("rubbish"),
                    "The data returned by the server is corrupt. (2) Please try again or contact support for more assistance."
                ),
                (Export(newer), "You must upgrade to the latest version of the application before you can load this data"),
            }
        )
        {
            // Alerts is emptied for each link, so the comparison below sees this link's answer
            // alone. It also proves that the interim "Loading..." is no longer in the list by
            // then.
            Alerts.Clear();
            RecoveryManager.HandleURL(link);
            Until(() => Alerts.Any(alert => alert != "Loading..."));
            Assert.Equal([answer], Alerts);
        }
        Assert.Equal("Ann", Game.GameData.Player.PlayerName);
    }
}
