/*
 * Checks that achievements, leaderboard scores, daily gifts, film rewards and old copies stay with
 * the game they belong to when players take turns on one computer. A typical test keeps the
 * current Game in a variable, calls SignOut to get a new game, and later passes the kept one to
 * SignOut to return to it. The profile is opened with GameServices.Authenticate and closed with
 * LogOut, and progress made while it is closed has to reach the right player later. Changes take
 * effect in a later frame, which is why the helpers end with Pass(1).
 */
using Halvik.Desktop;
using Vantor;
using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Saving;
using Vantor.Util;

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
        // The score is delivered through a callback but read directly after the call, so this
        // relies on LoadScores answering before it returns. Null rows give a null score, whereas
        // an empty list would make Single throw.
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

    static EvaluatedAchievement Achievement(string id) =>
        VeveduZoz.Instance.AllActions.GetItems<EvaluatedAchievement>().Single(known => known.AchievementID == id);

    /// <summary>
    /// The file is read anew at every call, so the answer follows whichever game is being played
    /// now. Take books its gift for the same day, that of Noon.
    /// </summary>
    static bool IsTaken => Sales.File.Read().WasTaken("pearls", DateOnly.FromDateTime(Noon));

    static void Take() => Sales.File.TryWrite(Sales.File.Read().With(new("pearls", "sale", Noon), DateOnly.FromDateTime(Noon)));

    /// <summary>
    /// Goes on with the given game, or with a new one when there is none, and lets time pass so
    /// that the profile follows the change.
    /// </summary>
    void SignOut(SaveGame? next = null)
    {
        Manager.Account.SignOutAndResetGame(next);
        Pass(1);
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
        OpenProfile();
        LeaderboardsManager.SubmitScore(Bass, 77, "a");
        Assert.True(AchievementsManager.UnlockAchievementOnce(Catches));

        // Whoever signs in takes along what they did before, also while the profile is closed.
        GameServices.LogOut();
        App.RaiseQuitting();
        Start();
        // The score and the achievement were made before the game had an account. Giving it an ID
        // now, after a restart with the profile closed, must not separate it from them.
        Game.Identity.ID = "ana";
        var ana = Game;
        SignOut();
        GameServices.Authenticate();
        Pass(1);
        Assert.Equal((null, false), Records);
        LeaderboardsManager.SubmitScore(Bass, 50, "b");

        // What a guest did stays with their game, whichever is played in between.
        var guest = Game;
        SignOut();
        // The empty game that the first SignOut brings lies between the two played ones, and must
        // neither take nor spoil the records of either.
        SignOut(ana);
        Assert.Equal((77, true), Records);
        SignOut(guest);
        // Both games now carry the same account ID, yet the score stays 50 and not 77: the records
        // go by the game and not by the ID.
        Game.Identity.ID = "ana";
        Assert.Equal((50, false), Records);
        // The game in between, which nobody played, leaves nothing.
        LeaderboardsManager.SubmitScore(Bass, 51, "c");
        App.RaiseQuitting();
        // The profiles are keyed by SaveID. The comparison covers the order too, with the guest's
        // game before Ana's.
        Assert.Equal([guest.GameData.SaveID, ana.GameData.SaveID], ProfileRecord.File.Read().Keys);
    }

    [Theory]
    [InlineData("profile.json", "{0}")]
    [InlineData("profiles.json", """{{"": {0} }}""")]
    [InlineData("profiles.json", """{{"ana": {0}, "": {{}} }}""")]
    public void WhatEarlierVersionsKeptGoesToWhoeverPlaysAndNobodyElse(string file, string content)
    {
        Start();
        // The content is a format string, in which doubled braces become single ones and {0}
        // becomes the profile. The second row thus gives an object with one profile under an empty
        // name, and the third puts it under "ana" beside an empty profile.
        File.WriteAllText(DataFolder.File(file), string.Format(content, """{"id": "local:1", "achievements": {"catches1": 100}}"""));
        var ana = SaveGame.CreateNew();
        (ana.Identity.ID, ana.GameData.Player.PlayerName) = ("ana", "Ana");
        ana.Tutorials.SetHasSeenTutorial(Tutorial.ToFirstGame, true);
        GameServices.Authenticate();
        Pass(1);
        // Ana's game cannot be read at first.
        Assert.False(Records.Item2);
        // The old progress is handed to this game when it comes into play, and the new game after
        // it gets none.
        SignOut(ana);
        Assert.True(Records.Item2);
        SignOut();
        Assert.False(Records.Item2);
        App.RaiseQuitting();
    }

    [Fact]
    public void WhatAGameUnlockedUnseenIsKnownToItsPlayerAlone()
    {
        OpenProfile();
        Game.Identity.ID = "ana";
        GameServices.LogOut();
        // The profile is closed here, so the unlocking waits in the game. When the profile opens
        // again another game is being played, which must not receive it.
        Game.Achievements.SetAchievementProgress(Achievement(Catches), 1);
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
    public void ProgressThatWaitsForTheProfileOutlastsASync()
    {
        OpenProfile();
        GameServices.LogOut();
        var bass = Achievement("bass10");
        Game.Achievements.SetAchievementProgress(bass, 3);
        // Saving and reloading replaces the game in memory by the one from the record, so waiting
        // progress survives only if it was stored.
        Manager.SaveData(synchronize: false);
        Manager.ForceReloadSaveData();
        GameServices.Authenticate();
        Pass(1);
        // Progress of 3 reads as 30 percent, since this achievement is complete at 10.
        Assert.Equal(30, AchievementsManager.GetMetadata(bass.AchievementID)!.PercentComplete);
        App.RaiseQuitting();
    }

    [Fact]
    public void EachGameTakesTheGiftsOfADayOnce()
    {
        Start();
        // This is a form of the file that names no game, just the last day for each offer. It must
        // still count as taken. It is deleted afterwards, so that the loop starts with no gifts
        // taken.
        File.WriteAllText(Sales.File.Path, $$"""{"lastTaken": {"pearls": "{{Noon:yyyy-MM-dd}}" } }""");
        Assert.True(IsTaken);
        File.Delete(Sales.File.Path);

        for (var player = 0; player < 2; player++)
        {
            Assert.False(IsTaken);
            Take();
            // Whoever signs in afterwards has the same game.
            Game.Identity.ID = $"{player}";
            // The gift was taken before the game had an account, and remains taken once it has
            // one. The new game from SignOut may take it again in the next round.
            Assert.True(IsTaken);
            SignOut();
        }
    }

    [Fact]
    public void EachIsPaidForTheFilmsThatTheyWatch()
    {
        Start();
        var (ana, pearls) = (Game, Game.Currency.Premium.Balance);
        // In an earlier version Ana watched today's first film, and left before it was booked.
        Game.Transactions.SetIronSourceTotal(2);
        File.WriteAllText(
            DataFolder.File("offerwall.json"),
            $$"""{"watched": {"{{HouseFilm.All[0].ID}}": {{DateOnly.FromDateTime(Noon.ToLocalTime()).DayNumber}}}, "total": 3}"""
        );
        var wall = new LocalOfferWall(OfferMode.On);
        AdDoors.OfferWall = wall;
        IronSourceManager.InitializeIronSource("key", "key");
        Pass(1);
        Assert.Equal(pearls + 1, Game.Currency.Premium.Balance);
        Watch(films: 1);
        // The first film is already marked as watched on this day, so playing it again pays
        // nothing.
        Assert.Equal(pearls + 1, Game.Currency.Premium.Balance);
        SignOut();
        var ben = Game;
        Watch(films: 3);
        Assert.Equal(pearls + 3, Game.Currency.Premium.Balance);
        SignOut(ana);
        Assert.Equal(pearls + 1, Game.Currency.Premium.Balance);
        // Of these two films she has seen the first, so one pearl is added: from 1 above the start
        // to 2. His three films have no effect on hers.
        Watch(films: 2);
        Assert.Equal(pearls + 2, Game.Currency.Premium.Balance);
        // She goes on with this game where she had his.
        Game.Merge(ben);
        // She had 2 above the start and he had 3. The result is 3, not the 5 of a sum, so films
        // that both have watched are not paid twice.
        Assert.Equal(pearls + 3, Game.Currency.Premium.Balance);
        Watch(films: 3);
        // The third film is the one that she has not been paid for herself, and it adds the last
        // pearl.
        Assert.Equal(pearls + 4, Game.Currency.Premium.Balance);

        // The number counts films from the front of the list, not new ones: Watch(3) plays the
        // first two again as well.
        void Watch(int films)
        {
            foreach (var film in HouseFilm.All.Take(films))
                wall.Pay(film);
            IronSourceManager.UpdateCredits();
            Pass(1);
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
        // Her game exists on this computer alone, as the cloud refused it. Each turn leaves the
        // other player's game, which the cloud does have, and 21 such changes must not push hers
        // out of the copies.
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
