using Halvik.Desktop;
using Vantor;
using Vantor.Engine;
using Vantor.Saving;

namespace Halvik.Tests.Saving;

/// <summary>Several players take turns on one computer, and what lies outside the save must not mix them up.</summary>
public sealed class SecondPlayerTests : DeviceTest
{
    const string Bass = "largest_largemouthbass",
        Catches = "catches1";

    protected override void LoadCatalogue() => VeveduZoz.Reinitialize();

    /// <summary>The player's best score, and whether the first catch is known.</summary>
    static (long?, bool) Records
    {
        get
        {
            long? best = null;
            LeaderboardsManager.LoadScores(
                Bass,
                LeaderboardScope.Overall,
                social: true,
                TimeSpan.MaxValue,
                rows => best = rows?.Single()!.Value,
                max: 1
            );
            return (best, AchievementsManager.GetMetadata(Catches)!.Completed);
        }
    }

    static bool IsTaken => Sales.File.Read().WasTaken("pearls", DateOnly.FromDateTime(Noon));

    static void Take() => Sales.File.TryWrite(Sales.File.Read().With(new("pearls", "sale", Noon), DateOnly.FromDateTime(Noon)));

    void SignOut(SaveGame? next = null)
    {
        Manager.Account.SignOutAndResetGame(next);
        Pass(1);
    }

    static SaveGame GameOf(string account)
    {
        var game = SaveGame.CreateNew();
        game.Identity.ID = account;
        return game;
    }

    void OpenProfile()
    {
        Start();
        GameServices.Authenticate();
        Pass(1);
    }

    [Fact]
    public void EachHasTheirOwnAchievementsAndBoards()
    {
        Start();
        File.WriteAllText(ProfileRecord.EarlierFile.Path, """{"id": "local:1", "achievements": {"catches1": 100}}""");
        OpenProfile();
        LeaderboardsManager.SubmitScore(Bass, 77, "a");
        Assert.Equal((77, true), Records);

        // Whoever signs in takes along what they did before, and goes on with another game from the cloud.
        Game.Identity.ID = "ana";
        SignOut();
        Assert.Equal((null, false), Records);
        Assert.True(AchievementsManager.UnlockAchievementOnce(Catches));
        LeaderboardsManager.SubmitScore(Bass, 50, "b");
        Assert.Equal((50, true), Records);

        // Ana takes the place of a player who has no account.
        Game.Identity.ID = "ana";
        SignOut(GameOf("ana"));
        Assert.Equal((77, true), Records);
        SignOut(GameOf("carl"));
        Assert.Equal((null, false), Records);
        App.RaiseQuitting();
        OpenProfile();
        SignOut(GameOf("ana"));
        Assert.Equal((77, true), Records);
        App.RaiseQuitting();
    }

    [Fact]
    public void WhatAGameUnlockedUnseenIsKnownToItsPlayerAlone()
    {
        OpenProfile();
        Game.Identity.ID = "ana";
        GameServices.LogOut();
        var first = VeveduZoz.Instance.AllActions.GetItems<EvaluatedAchievement>().Single(known => known.AchievementID == Catches);
        Game.Achievements.SetAchievementProgress(first, 1);
        var ana = Game;
        SignOut();
        GameServices.Authenticate();
        Pass(1);
        Assert.False(Records.Item2);
        SignOut(ana);
        Assert.True(Records.Item2);
        App.RaiseQuitting();
    }

    [Fact]
    public void EachGameTakesTheGiftsOfADayOnce()
    {
        Start();
        File.WriteAllText(Sales.File.Path, $$"""{"lastTaken": {"pearls": "{{Noon:yyyy-MM-dd}}" } }""");
        Assert.True(IsTaken);
        File.Delete(Sales.File.Path);

        for (var player = 0; player < 2; player++)
        {
            Assert.False(IsTaken);
            Take();
            // Whoever signs in afterwards has the same game.
            Game.Identity.ID = $"{player}";
            Assert.True(IsTaken);
            SignOut();
        }
    }

    [Fact]
    public void AGameThatTheCloudLacksStaysAmongTheOldOnesHoweverOftenTheyChangePlaces()
    {
        Start("phone", "Ana");
        Play("Ana", reputation: 900);
        ((FolderCloud)SaveDoors.Cloud!).Refuses = true;
        Manager.SaveData(synchronize: false);
        SignOut();
        for (var turn = 1; turn <= 21; turn++)
        {
            Start("phone", "Ben", day: turn);
            SaveAndSync();
            Play("Ben", reputation: turn);
            Assert.Equal(AbstractSaveManager.SyncResult.Success, SaveAndSync());
            SignOut();
        }
        Start("phone", "Ana");
        Assert.Equal(900, (int)OldSave.List()[0].Data.Game.Record.Player.Prestor);
    }
}
