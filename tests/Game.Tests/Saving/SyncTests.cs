using Vantor.Saving;
using Vantor.Util;
using SaveResult = Vantor.Saving.AbstractSaveManager.SaveResult;
using SyncResult = Vantor.Saving.AbstractSaveManager.SyncResult;

namespace Halvik.Tests.Saving;

public sealed class SyncTests : DeviceTest
{
    /// Two games that began on their own.
    void PlayOnTwoDevices()
    {
        Start("phone", "ann");
        Play("Ann", reputation: 500);
        Buy("bought on the phone", 10);
        Assert.Equal(SyncResult.Success, SaveAndSync());
        Start("tablet", "ann");
        Play("Ben");
        Buy("bought on the tablet", 30);
    }

    [Theory, InlineData(true, "Ann"), InlineData(false, "Ben")]
    public void ThePlayerChoosesAGameAndKeepsEverythingBought(bool remote, string winner)
    {
        PlayOnTwoDevices();
        Assert.Equal(SyncResult.Conflict, SaveAndSync());
        Assert.Equal(SaveResult.Error, Manager.SaveData());
        var (local, other) = (SaveSummary.Of(Conflicts[0].Local), SaveSummary.Of(Conflicts[0].Remote));
        Assert.Equal(("0", "45 Pearls"), (local.Level, local.Currency[^9..]));
        Assert.Equal("45 Pearls", other.Currency[^9..]);

        Assert.Equal(SyncResult.Success, Choose(remote));
        Assert.Equal((winner, 45), (Game.GameData.Player.PlayerName, Game.Currency.Premium.Balance));
        foreach (var device in (string[])["phone", "tablet", "phone"])
        {
            Start(device, "ann");
            Assert.Equal(SyncResult.Success, SaveAndSync());
            Assert.Equal((winner, 45, 2), (Game.GameData.Player.PlayerName, Game.Currency.Premium.Balance, Game.Transactions.Count));
        }
        Assert.Empty(Conflicts);
    }

    [Fact]
    public void AChoiceHoldsForTheGamesThatWereShown()
    {
        PlayOnTwoDevices();
        Assert.Equal(SyncResult.Conflict, SaveAndSync());
        Start("phone", "ann");
        Play("Ann", reputation: 900);
        Assert.Equal(SyncResult.Success, SaveAndSync());
        Start("tablet", "ann");
        Assert.Equal(SyncResult.Conflict, SaveAndSync());
        Assert.Equal(SyncResult.Conflict, Wait(listener => Manager.Resolve(false, "sync:1", manualResolution: true, listener)));
        Assert.Equal(SyncResult.Success, Choose(remote: false));
    }

    [Fact]
    public void AnUntouchedGameNeverWinsAgainstARealOne()
    {
        Start("phone", "ann");
        Play("Ann");
        SaveAndSync();
        Start("tablet", "ann");
        Assert.Equal(SyncResult.Success, SaveAndSync());
        Assert.Equal("Ann", Game.GameData.Player.PlayerName);
        Assert.Empty(Conflicts);
    }

    [Fact]
    public void ADamagedGameIsFetchedFromTheCloud()
    {
        Start("phone", "ann");
        Play("Ann");
        Buy("rod", 10);
        SaveAndSync();
        File.Delete(RecordFile + ".previous");
        File.WriteAllText(RecordFile, "Mk01aRubbish");
        Start("phone", "ann");
        Assert.Equal(SyncResult.Success, SaveAndSync());
        Assert.Equal(("Ann", 15), (Game.GameData.Player.PlayerName, Game.Currency.Premium.Balance));
    }

    [Fact]
    public void WithoutTheCloudTheGameGoesOnHere()
    {
        Start("phone", "ann");
        Play("Ann");
        SaveAndSync();
        Directory.Move(Cloud, Cloud + " out of reach");
        Play("Ann", reputation: 500);
        Assert.Equal(SyncResult.Failed, SaveAndSync());
        Directory.Move(Cloud + " out of reach", Cloud);
        Assert.Equal(SyncResult.Success, SaveAndSync());
        Start("tablet", "ann");
        SaveAndSync();
        Assert.Equal(500, (int)Game.GameData.Player.Prestor);
    }

    [Fact]
    public void TwoAccountsOfOnePersonBringTheirGamesTogether()
    {
        Start("phone", "ann");
        Play("");
        Buy("bought on the phone", 10);
        SaveDoors.Cloud!.AddLogin("mail", "ann@example.com");
        SaveAndSync();
        Start("tablet", "ben");
        Play("Ben");
        Buy("bought on the tablet", 30);
        SaveAndSync();
        SaveDoors.Cloud!.AddLogin("mail", "ann@example.com");
        Assert.Equal(SyncResult.Success, SaveAndSync());
        Assert.Equal(("Ben", 45), (Game.GameData.Player.PlayerName, Game.Currency.Premium.Balance));
        Until(() =>
            Directory.GetDirectories(Cloud, "*", SearchOption.AllDirectories).All(path => !Path.GetFileName(path).StartsWith("Main."))
        );
        Start("phone", "ann");
        Assert.Equal(SyncResult.Success, SaveAndSync());
        Assert.Equal(("Ben", 45), (Game.GameData.Player.PlayerName, Game.Currency.Premium.Balance));
    }
}
