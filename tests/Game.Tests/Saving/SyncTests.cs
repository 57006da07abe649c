/*
 * Checks how games on several devices and accounts come together through a cloud that is a plain
 * folder. Start chooses the device, the account and the day; SaveAndSync saves and exchanges the
 * record; and when both sides were played the result is Conflict, until Choose or
 * Conflicts.Resolve picks a game. Purchases and tournament entries of both sides survive whichever
 * game wins, and games that lose are kept as old copies. Many tests act as a sync program or a
 * broken drive by rewriting, moving or locking files in the folder. Syncs run in the background,
 * so FolderCloud.WaitUntilIdle comes before such changes where a sync may still be running.
 */
using System.Text.RegularExpressions;
using Halvik.Desktop;
using Vantor.Engine;
using Vantor.Saving;
using Vantor.Ui;
using SaveResult = Vantor.Saving.AbstractSaveManager.SaveResult;
using SyncResult = Vantor.Saving.AbstractSaveManager.SyncResult;

namespace Halvik.Tests.Saving;

public sealed class SyncTests : DeviceTest
{
    /// <summary>
    /// Single throws unless exactly one file of this name lies in the cloud. Copies such as "Main
    /// 2" do not match the name, but a second account's record would.
    /// </summary>
    string RecordInCloud => Directory.GetFiles(Cloud, "Main", SearchOption.AllDirectories).Single();

    /// <summary>Plays an evening on the phone that the sync program has yet to copy, and returns the record that will come then.</summary>
    string PlayAnEveningThatIsCopiedLate()
    {
        Start("phone", "ann");
        Play("Ann", reputation: 10);
        SaveAndSync();
        var before = File.ReadAllText(RecordInCloud);
        Play("Ann", reputation: 20);
        SaveAndSync();
        var evening = File.ReadAllText(RecordInCloud);
        // The cloud goes back to reputation 10, while the phone's own disk keeps 20 and believes
        // it to be synced. Callers write the returned text when the sync program is supposed to
        // arrive.
        File.WriteAllText(RecordInCloud, before);
        return evening;
    }

    /// <summary>Begins a game on each of two devices.</summary>
    void PlayOnTwoDevices()
    {
        Start("phone", "ann");
        Play("Ann", reputation: 500);
        Buy("bought on the phone", 10);
        Game.GameData.TeamPlay.PayEntryFee(1);
        Assert.Equal(SyncResult.Success, SaveAndSync());
        // Without an account the tablet plays a game of its own. The last Start signs in over it,
        // so that the next sync meets two games that have nothing in common.
        Start("tablet");
        Play("Ben");
        Buy("bought on the tablet", 30);
        Game.GameData.TeamPlay.PayEntryFee(2);
        Manager.SaveData(synchronize: false);
        Start("tablet", "ann");
    }

    [Theory, InlineData(true, "Ann"), InlineData(false, "Ben")]
    public void ThePlayerChoosesAGameAndKeepsEverythingBought(bool remote, string winner)
    {
        PlayOnTwoDevices();
        Assert.Equal(SyncResult.Conflict, SaveAndSync());
        // While the question is open, saving is refused.
        Assert.Equal(SaveResult.Error, Manager.SaveData());
        var (local, other) = (SaveSummary.Of(Conflicts[0].Local), SaveSummary.Of(Conflicts[0].Remote));
        // Both sides of the question already show 5 + 10 + 30 = 45 pearls, so the choice does not
        // look like one about money. The slice takes the nine characters of "45 Pearls".
        Assert.Equal(("0", "45 Pearls"), (local.Level, local.Currency[^9..]));
        Assert.Equal("45 Pearls", other.Currency[^9..]);

        PrepareScreens();
        Scenes.Register(MainMenuController.SceneName, static _ => { });
        ConflictSceneController.Present(Conflicts[0]);
        World.Step(10);
        Hand.Play($"press \"{(remote ? "In your account" : "On this computer")}\"");
        Until(static () => Scenes.Active!.Name == MainMenuController.SceneName);
        Assert.Equal((winner, 45), (Game.GameData.Player.PlayerName, Game.Currency.Premium.Balance));
        // The game that was not chosen is kept: the tablet's with reputation 0 if the remote one
        // won, otherwise the phone's with 500.
        Assert.Equal([remote ? 0 : 500], OldReputations);
        // The phone comes twice, so that it also syncs after the tablet has. Two transactions must
        // stay two, as merging the same purchases again may not double them.
        foreach (var device in (string[])["phone", "tablet", "phone"])
        {
            Start(device, "ann");
            Assert.Equal(SyncResult.Success, SaveAndSync());
            Assert.Equal((winner, 45, 2), (Game.GameData.Player.PlayerName, Game.Currency.Premium.Balance, Game.Transactions.Count));
            Assert.Equal(2, Game.GameData.TeamPlay.ActiveTournamentCount);
        }
        Assert.Empty(Conflicts);
    }

    /// <summary>The frame that hears of the conflict also hears that the sync has ended, and another scene is on its way already.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void NoSceneTakesThePlaceOfTheQuestion(bool isOnSplashScreen)
    {
        Start("phone", "ann");
        Play("Ann", reputation: 500);
        SaveAndSync();
        Start("tablet");
        Play("Ben");
        Game.Tutorials.SkipTutorials();
        Manager.SaveData();
        Start("tablet", "ann");
        PrepareScreens();
        Scenes.Register(MainMenuController.SceneName, static _ => { });
        // Connects the conflicts to the scene that asks about them, which the test's own bare
        // setup would otherwise lack.
        AppInitialization.ShowConflicts(Manager.Conflicts);
        if (isOnSplashScreen)
            Scenes.Persistent.Add(new SceneObject("Splash", new GameSplashSceneController()));
        // Waits outside the usual helper for a conflict that awaits its answer, letting the
        // background work finish before each look.
        Until(() =>
        {
            FolderCloud.WaitUntilIdle();
            return Manager.Conflicts.AwaitsChoice;
        });
        World.Step(.1f);
        // The main menu is requested in the very moment of the question. In the other case the
        // splash screen opens the menu by itself.
        if (!isOnSplashScreen)
            SceneLoadHelper.Load(MainMenuController.Request());
        // A hundred frames of a tenth of a second give the competing scene ten seconds in which it
        // could take over.
        for (var frame = 0; frame < 100; frame++)
            World.Step(.1f);
        Assert.Equal(ConflictSceneController.SceneName, Scenes.Active!.Name);
        Scenes.FindAll<ConflictSceneController>().Single().ResolveConflict(useRemoteData: true);
        Until(() => Scenes.Active!.Name == MainMenuController.SceneName);
        Assert.Equal(("Ann", SaveResult.Success), (Game.GameData.Player.PlayerName, Manager.SaveData(force: true)));
    }

    [Fact]
    public void AChoiceHoldsForTheGamesThatWereShown()
    {
        PlayOnTwoDevices();
        Assert.Equal(SyncResult.Conflict, SaveAndSync());
        // The game in the cloud moves on to 900 after the tablet's player was asked, so the
        // question on the tablet is no longer about the game that was shown.
        Start("phone", "ann");
        Play("Ann", reputation: 900);
        Assert.Equal(SyncResult.Success, SaveAndSync());
        Start("tablet", "ann");
        Assert.Equal(SyncResult.Conflict, SaveAndSync());
        // An answer under this key settles nothing and results in Conflict again. The choice that
        // follows, for the question as it stands now, is accepted.
        Assert.Equal(SyncResult.Conflict, Wait(listener => Manager.Conflicts.Resolve(false, "sync:1", manualResolution: true, listener)));
        Assert.Equal(SyncResult.Success, Choose(remote: false));
    }

    /// <summary>The game here is an earlier state of the cloud's, and was stored once more just as the question came up.</summary>
    [Fact]
    public void AChoiceHoldsAlthoughTheGameHereWasStoredSince()
    {
        Start("phone", "ann");
        Play("Ann", reputation: 10);
        Manager.SaveData(synchronize: false);
        var earlier = File.ReadAllText(RecordFile);
        Start("phone");
        // The three states are dated so that the cloud's lies between the two local ones: the
        // earlier on day 0, the cloud's on day 1 and the later on day 2.
        Clock.StartAt(Noon.AddDays(2));
        Play("Ann", reputation: 11);
        Manager.SaveData(synchronize: false);
        var later = File.ReadAllText(RecordFile);
        Start("phone", "ann");
        Clock.StartAt(Noon.AddDays(1));
        Play("Ann", reputation: 500);
        Assert.Equal(SyncResult.Success, SaveAndSync());
        // Removes what lies beside the record, so the device no longer knows which state it last
        // shared with the cloud and has to ask.
        foreach (var agreement in Directory.GetFiles(Path.GetDirectoryName(RecordFile)!, "Main.*"))
            File.Delete(agreement);
        File.WriteAllText(RecordFile, earlier);
        Start("phone", "ann");
        Assert.Equal(SyncResult.Conflict, Wait(listener => Manager.Cloud.Synchronize(resultListener: listener)));
        // The record on disk changes after the question was put, and bears a later date than the
        // cloud's game. The answer must hold nevertheless and bring 500.
        File.WriteAllText(RecordFile, later);
        Assert.Equal((SyncResult.Success, 500), (Choose(remote: true), Reputation));
    }

    /// <summary>
    /// The tablet's new game was not played, so there is nothing to choose: the sync succeeds at
    /// once and takes the account's game.
    /// </summary>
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

    /// <summary>Begins one game on both devices, which then goes on with the phone.</summary>
    void LeaveTheTabletBehind()
    {
        Start("phone", "ann");
        Play("", reputation: 10);
        Game.Tutorials.SkipTutorials();
        SaveAndSync();
        Start("tablet", "ann");
        // The tablet fetches the game with reputation 10 and syncs once more. The phone then goes
        // on to 9000, so the tablet is left with an earlier state of the same game.
        SaveAndSync();
        SaveAndSync();
        Start("phone", "ann");
        SaveAndSync();
        Play("", reputation: 9000);
        Assert.Equal(SyncResult.Success, SaveAndSync());
    }

    [Fact]
    public void PearlsBoughtElsewhereArriveInTheGameThatWentOnHere()
    {
        Start("phone", "ann");
        Play("Ann");
        SaveAndSync();
        Start("tablet", "ann");
        SaveAndSync();
        Start("phone", "ann");
        Buy("pearls", 20);
        SaveAndSync();
        Start("tablet");
        Play("Ann", reputation: 20);
        Manager.SaveData();
        Start("tablet", "ann");
        SaveAndSync();
        // The tablet went on to reputation 20 without the cloud, and the phone added a purchase.
        // Play comes from the one and pearls from the other: 5 + 20 = 25.
        Assert.Equal((20, 25), (Reputation, Game.Currency.Premium.Balance));
    }

    [Fact]
    public void AGameIsNoOlderAfterAJourney()
    {
        Start("tablet");
        Play("Ann");
        Manager.SaveData();
        var played = StoredGame.LastSaveData!.Metadata.Record.SaveDate;
        Travel("Asia/Tokyo");
        // This flag changes the record, so that a save is written, but it is not play. The save
        // date therefore has to stay that of the last play, also in another time zone.
        Game.GameData.Player.UserFunnelFinished = true;
        Assert.Equal(SaveResult.Success, Manager.SaveData());
        Assert.Equal(played, StoredGame.LastSaveData!.Metadata.Record.SaveDate);
    }

    [Fact]
    public void AStartDoesNotMakeAStaleGameTheNewerOne()
    {
        LeaveTheTabletBehind();
        // The start is three days later and without an account. If it moved the save date, the
        // tablet's stale game would look newer than the phone's.
        Start("tablet", day: 3);
        var played = StoredGame.LastSaveData!.Metadata.Record.SaveDate;
        Game.GameData.Player.UserFunnelFinished = true;
        Assert.Equal(SaveResult.Success, Manager.SaveData());
        Assert.Equal(played, StoredGame.LastSaveData!.Metadata.Record.SaveDate);
        Start("tablet", "ann", day: 4);
        Assert.Equal((SyncResult.Success, 9000), (SaveAndSync(), Reputation));
        // The tablet's state with reputation 10 gives way to 9000 without a question, but a copy
        // of it remains.
        Assert.Contains(10, OldReputations);

        // Nor does it stand in the way of a game that went on without the cloud.
        SaveAndSync();
        Start("phone", day: 4);
        Play("", reputation: 9500);
        Manager.SaveData();
        Start("phone", "ann", day: 4);
        Assert.Equal((SyncResult.Success, 9500), (SaveAndSync(), Reputation));
    }

    [Fact]
    public void TheTitleWaitsForASlowCloudBeforeItOpensAStaleGame()
    {
        LeaveTheTabletBehind();
        FolderCloud.WaitUntilIdle();
        // Holding the lock file keeps the sync from getting on, which makes the cloud slow rather
        // than absent.
        using (new FileStream(Path.Combine(Cloud, "lock"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None))
        {
            Start("tablet", "ann", day: 1);
            PrepareScreens();
            Scenes.Register(MainMenuController.SceneName, static _ => { });
            Scenes.Persistent.Add(new SceneObject("Splash", new GameSplashSceneController()));
            // Two minutes pass at the title, and the menu must still not open, as it would do so
            // with the stale game.
            World.Step(120);
            Assert.NotEqual(MainMenuController.SceneName, Scenes.Active?.Name);
        }
        // After the lock is released the title gets at most a hundred frames to reach the menu.
        // The bound keeps a failure from running forever.
        for (var frame = 0; frame < 100 && Scenes.Active?.Name != MainMenuController.SceneName; frame++)
        {
            FolderCloud.WaitUntilIdle();
            World.Step(.1f);
        }
        Assert.Equal(9000, Reputation);
        Assert.Empty(Conflicts);
    }

    [Fact]
    public void TheLastSaveReachesTheCloudAfterASyncThatIsUnderWay()
    {
        Start("phone", "ann");
        Play("Ann", reputation: 10);
        SaveAndSync();
        // FileMode.Open expects the lock file to exist already, which the first sync has seen to.
        using (new FileStream(Path.Combine(Cloud, "lock"), FileMode.Open, FileAccess.ReadWrite, FileShare.None))
        {
            Play("Ann", reputation: 20);
            // This save meets a sync that cannot finish. The game then changes once more before
            // the program quits, so the last state has to be sent after the one under way.
            Assert.True(Game.SaveNow());
            Play("Ann", reputation: 30);
            App.RaiseQuitting();
        }
        // Quitting does not wait by itself here; the test waits for the work that was registered
        // to be finished first.
        Until(static () => App.FinishBeforeQuit.TrueForAll(static work => work.IsDone));
        Assert.False(Manager.Backing.HasUnsynchronizedData);
    }

    [Fact]
    public void WhatTheCloudCouldNotStoreIsStillToBeSent()
    {
        Start("phone", "ann");
        Play("Ann", reputation: 10);
        SaveAndSync();
        var dataset = Path.GetDirectoryName(RecordInCloud)!;
        Directory.Move(dataset, Cloud + " Main");
        // A file in the folder's place is in the way.
        File.WriteAllText(dataset, "");
        Play("Ann", reputation: 20);
        // The failed sync must leave the mark that something is still to be sent, or reputation 20
        // would stay on this device.
        Assert.Equal((SyncResult.Failed, true), (SaveAndSync(), Manager.Backing.HasUnsynchronizedData));
        File.Delete(dataset);
        Directory.Move(Cloud + " Main", dataset);
        Assert.Equal(SyncResult.Success, SaveAndSync());
        Start("tablet", "ann");
        Assert.Equal((SyncResult.Success, 20), (SaveAndSync(), Reputation));
    }

    /// <summary>A sync program copies the cloud, and brings the phone's evening to the tablet when that was used already.</summary>
    [Theory, InlineData(true), InlineData(false)]
    public void AnEveningThatIsCopiedLateIsAskedAboutWherePlayWentOn(bool isPlayed)
    {
        Start("phone", "ann");
        Play("Ann", reputation: 10);
        SaveAndSync();
        Start("tablet", "ann");
        SaveAndSync();
        var before = File.ReadAllText(RecordInCloud);
        Start("phone", "ann");
        Play("Ann", reputation: 20);
        SaveAndSync();
        var evening = File.ReadAllText(RecordInCloud);
        File.WriteAllText(RecordInCloud, before);
        Start("tablet", "ann", day: 1);
        // Counting a day changes the tablet's game without being play. This is what separates the
        // two cases: alone it gives way to the evening, with real play it leads to a question.
        Game.GameData.Schedule.ConsecutiveDays++;
        if (isPlayed)
            Play("Ann", reputation: 30);
        SaveAndSync();
        File.WriteAllText(RecordInCloud, evening);
        if (isPlayed)
        {
            // Nobody is asked on the water, and the game is saved there.
            Manager.Conflicts.MayAsk = static () => false;
            // When no question may be asked, the sync ends as Failed instead of Conflict, and
            // saving still works. With the question open it would be refused.
            Assert.Equal((SyncResult.Failed, SaveResult.Success), (SaveAndSync(), Manager.SaveData(synchronize: false, force: true)));
            Manager.Conflicts.MayAsk = static () => true;
        }
        Assert.Equal(isPlayed ? SyncResult.Conflict : SyncResult.Success, SaveAndSync());
        if (isPlayed)
            Choose(remote: false);
        Start("phone", "ann", day: 2);
        // If the tablet was played and chose its own game, the phone takes over 30; if not, both
        // have the evening's 20.
        Assert.Equal((SyncResult.Success, isPlayed ? 30 : 20), (SaveAndSync(), Reputation));
    }

    /// <summary>
    /// The tablet was only started and pearls bought there, before the phone's evening was copied. The sync program keeps the tablet's file,
    /// as it is newer, and leaves the evening beside it.
    /// </summary>
    [Theory]
    [InlineData("tablet", 20)]
    [InlineData("phone", 20)]
    [InlineData("tablet", 10, 99)]
    public void AnEveningInAConflictedCopyGoesOn(string next, int reputation, int lost = 0)
    {
        var evening = PlayAnEveningThatIsCopiedLate();
        Start("tablet", "ann", day: 1);
        // A save while the first sync brings the game would be refused.
        Until(() => !Manager.Cloud.AwaitsFirstSync);
        Buy("pearls", 20);
        SaveAndSync();
        // With lost at 0 the range covers the whole text. With 99 the end is missing, as if the
        // copy were still being written, and the tablet stays at 10.
        File.WriteAllText(RecordInCloud + " (conflicted copy)", evening[..^lost]);
        Start(next, "ann", day: 1);
        // The single transaction is the purchase on the tablet, which has to survive beside the
        // evening's reputation on whichever device comes next.
        Assert.Equal((SyncResult.Success, reputation, 1), (SaveAndSync(), Reputation, Game.Transactions.Count));
        foreach (var device in (string[])["phone", "tablet"])
        {
            Start(device, "ann", day: 2);
            // The phone has the evening on its own disk, so even after the incomplete copy both
            // devices reach 20.
            Assert.Equal((SyncResult.Success, 20, 1), (SaveAndSync(), Reputation, Game.Transactions.Count));
        }
    }

    /// <summary>Both were played. The phone asks, as it has the evening itself, and the copy of it that stays there brings no question back.</summary>
    [Fact]
    public void ACopyOfAnEveningThatWasGivenUpStaysAside()
    {
        var evening = PlayAnEveningThatIsCopiedLate();
        Start("tablet", "ann", day: 1);
        SaveAndSync();
        Play("Ann", reputation: 30);
        SaveAndSync();
        File.WriteAllText(RecordInCloud + " 2", evening);
        // The tablet has gone on to 30, and the evening lying beside the record does not lead to a
        // question there.
        Assert.Equal((SyncResult.Success, 30), (SaveAndSync(), Reputation));
        Start("phone", "ann", day: 1);
        Assert.Equal((SyncResult.Conflict, SyncResult.Success), (SaveAndSync(), Choose(remote: true)));
        // On the next day the copy is still in the folder. Neither device may ask again or fall
        // back to 20.
        foreach (var device in (string[])["phone", "tablet"])
        {
            Start(device, "ann", day: 2);
            Assert.Equal((SyncResult.Success, 30), (SaveAndSync(), Reputation));
        }
    }

    [Fact]
    public void ADayWithoutPlayCountsOnTheOtherDevice()
    {
        for (var day = 0; day < 3; day++)
        {
            Start(day == 1 ? "tablet" : "phone", "ann", day);
            // The day is counted in the game that the first sync brings. Going on before that
            // would count it in an outdated one.
            Until(() => !Manager.Cloud.AwaitsFirstSync);
            if (day == 0)
                Play("Ann", reputation: 10);
            // The phone, the tablet and the phone again start on successive days, and the count
            // runs 1, 2, 3 across them.
            Assert.Equal((SyncResult.Success, day + 1), (SaveAndSync(), Game.GameData.Schedule.ConsecutiveDays));
        }
    }

    /// <summary>The tablet's player has chosen the phone's game, which went on before the sync program told the phone.</summary>
    [Fact]
    public void WhoChoseTheOtherDevicesGameIsNotAskedAgain()
    {
        var evening = PlayAnEveningThatIsCopiedLate();
        Start("tablet", "ann");
        SaveAndSync();
        Play("Ann", reputation: 30);
        SaveAndSync();
        File.WriteAllText(RecordInCloud, evening);
        Assert.Equal((SyncResult.Conflict, SyncResult.Success), (SaveAndSync(), Choose(remote: true)));
        // The sync program puts the evening back over the tablet's answer, so the phone goes on to
        // 40 without having seen it.
        File.WriteAllText(RecordInCloud, evening);
        Start("phone", "ann", day: 1);
        Play("Ann", reputation: 40);
        SaveAndSync();
        Start("tablet", "ann", day: 1);
        // The tablet's player gave up reputation 30 for the phone's game, and 40 continues that
        // game. It must be taken without a second question.
        Assert.Equal((SyncResult.Success, 40), (SaveAndSync(), Reputation));
    }

    /// <summary>
    /// A guest enters a tournament, signs in and goes on with the account's game, while that has gone on at the phone. The sync program then
    /// brings the phone an earlier game than its own, but with the entry.
    /// </summary>
    [Fact]
    public void AnEntryReachesTheGameThatWentOnElsewhere()
    {
        PlayAnEveningThatIsCopiedLate();
        Start("tablet");
        Play("Gus", reputation: 5);
        Game.GameData.TeamPlay.PayEntryFee(1);
        Manager.SaveData(synchronize: false);
        Start("tablet", "ann");
        Assert.Equal((SyncResult.Conflict, SyncResult.Success), (SaveAndSync(), Choose(remote: true)));
        Start("phone", "ann");
        // The phone keeps its own 20 over the cloud's 10, but takes the one tournament entry that
        // came with the earlier game.
        Assert.Equal((SyncResult.Success, 20, 1), (SaveAndSync(), Reputation, Game.GameData.TeamPlay.ActiveTournamentCount));
    }

    /// <summary>
    /// The phone has the files of an older program, which goes on on the tablet. That one writes numbers, and takes a version for damage.
    /// </summary>
    [Fact]
    public void AnOlderProgramsGameGoesOn()
    {
        Start("phone", "ann");
        Play("Ann", reputation: 10);
        SaveAndSync();
        var (record, text) = (RecordInCloud, File.ReadAllText(RecordFile));
        // The first line is kept, as it says which identity the files belong to. The rest is
        // written the way the older program does, with a plain count in the second line.
        var identity = File.ReadAllLines(RecordFile + ".synced")[0];
        File.WriteAllText(RecordFile + ".synced", $"{identity}\n5\nits digest");
        File.WriteAllText(RecordFile + ".common", text);
        PlayOnTheTablet("6", reputation: 20);
        Start("phone", "ann", day: 1);
        Assert.Equal((SyncResult.Success, 20), (SaveAndSync(), Reputation));
        Play("Ann", reputation: 30);
        SaveAndSync();
        // Here the number is a time in ticks instead of a small count, which must be accepted as
        // well.
        PlayOnTheTablet($"{DateTime.UtcNow.Ticks}", reputation: 40);
        Start("phone", "ann", day: 2);
        Assert.Equal((SyncResult.Success, 40), (SaveAndSync(), Reputation));

        void PlayOnTheTablet(string number, int reputation)
        {
            // The record is the last line of the cloud's file, after the line with the number. It
            // is read, given a new reputation and written back under the given number, as the
            // older program would.
            SaveRecords.Read(File.ReadAllText(record).Split('\n')[^1], out SaveGame? game);
            game!.GameData.Player.Prestor = reputation;
            File.WriteAllText(record, $"{number}\n{SaveRecords.Write(game)}");
        }
    }

    void WithAnotherFolderAsCloud(Action visit)
    {
        // A sync that is still running could hold or write files in the folder, so both moves wait
        // for it.
        FolderCloud.WaitUntilIdle();
        Directory.Move(Cloud, Cloud + " elsewhere");
        visit();
        FolderCloud.WaitUntilIdle();
        // The visit has to leave a folder at this path, since deleting a missing one throws.
        // Starting a device with an account and syncing creates it.
        Directory.Delete(Cloud, recursive: true);
        Directory.Move(Cloud + " elsewhere", Cloud);
    }

    [Fact]
    public void AnEveningWithoutTheCloudsDriveIsKept()
    {
        Start("phone", "ann");
        Play("Ann", reputation: 10);
        SaveAndSync();
        Play("Ann", reputation: 20);
        SaveAndSync();
        WithAnotherFolderAsCloud(() =>
        {
            Start("phone", "ann");
            Clock.StartAt(Noon.AddDays(1));
            Play("Ann", reputation: 30);
            SaveAndSync();
        });
        // The evening with 30 was synced to the other folder. The phone must notice that this
        // cloud has not received it, and send it again.
        foreach (var device in (string[])["phone", "tablet"])
        {
            Start(device, "ann");
            Assert.Equal((SyncResult.Success, 30), (SaveAndSync(), Reputation));
        }
    }

    /// <summary>A sync program brings the account late, and until then another one stands in for it here.</summary>
    [Fact]
    public void AnEveningElsewhereIsTakenWhenItsAccountIsCopied()
    {
        Start("phone", "ann");
        Play("Ann", reputation: 10);
        SaveAndSync();
        Start("tablet", "ann");
        SaveAndSync();
        Play("Ann", reputation: 20);
        SaveAndSync();
        WithAnotherFolderAsCloud(() =>
        {
            Start("phone", "ann");
            SaveAndSync();
        });
        Start("phone", "ann");
        // The phone synced its 10 with the other folder in the meantime. This must not make it
        // look newer than the 20 that the tablet stored in the real one.
        Assert.Equal((SyncResult.Success, 20), (SaveAndSync(), Reputation));
    }

    [Fact]
    public void TwoPlayedGamesAreAskedAboutWithoutNames()
    {
        LeaveTheTabletBehind();
        Start("tablet");
        Play("", reputation: 20);
        Manager.SaveData();
        Start("tablet", "ann");
        Assert.Equal(SyncResult.Conflict, SaveAndSync());
        // Both games have an empty name and were played since they parted, so the missing name
        // must not make either count as untouched.
        Assert.Equal((SyncResult.Success, 9000), (Choose(remote: true), Reputation));
    }

    [Fact]
    public void ASaveAtTheEndOfASyncLeavesTheFetchedGameAlone()
    {
        Start("tablet", "ann");
        Play("", reputation: 10);
        SaveAndSync();
        var fetched = SaveRecords.Write(Game);
        SaveRecords.Read(fetched, out SaveGame? elsewhere);
        elsewhere!.GameData.Player.Prestor = 9000;
        fetched = SaveRecords.Write(elsewhere);
        // Puts a later state of the same game into the cloud by hand, under a version line made
        // from the current time.
        File.WriteAllText(RecordInCloud, $"{DateTime.UtcNow.Ticks}\n{fetched}");

        Manager.Cloud.Synchronize();
        // No frame passes, so the manager does not hear of it.
        Assert.True(SpinWait.SpinUntil(() => Manager.Backing.GetData() == fetched, TimeSpan.FromSeconds(30)));
        Play("", reputation: 11);
        Buy("just now", 10);
        // Saving now would overwrite the fetched game with the one in memory, so it is refused.
        Assert.Equal(SaveResult.Error, Manager.SaveData(synchronize: false));
        Until(() => Reputation == 9000);
        SaveAndSync();
        // The synced state 10 and the play up to 11 that could not be saved are both kept as
        // copies.
        Assert.Equal([10, 11], OldReputations);
        Start("phone", "ann");
        SaveAndSync();
        // The purchase made in that moment is not lost with the play: it arrives in the game with
        // 9000, and on the other device too.
        Assert.Equal((9000, 1), (Reputation, Game.Transactions.Count));
    }

    /// <summary>The window has stood open while the player went on elsewhere. The sync that looks for it takes its time.</summary>
    [Fact]
    public void WhoSignsOutWhileASyncIsUnderWayStaysSignedOut()
    {
        Start("phone", "ann");
        Play("Ann", reputation: 10);
        SaveAndSync();
        SaveRecords.Read(File.ReadAllText(RecordFile), out SaveGame? elsewhere);
        elsewhere!.GameData.Player.Prestor = 20;
        // The version line keeps what was there and adds an entry from another device, so the
        // record counts as a successor of the phone's game.
        var evening = $"{File.ReadAllLines(RecordInCloud)[0]} {DateTime.UtcNow.Ticks}@elsewhere\n{SaveRecords.Write(elsewhere)}";
        // The text lacks its last 99 characters, like a file that is still being copied, and this
        // keeps the sync busy.
        File.WriteAllText(RecordInCloud, evening[..^99]);
        App.SetFocus(false);
        // Coming back to the window begins a sync. The short sleep lets it get under way before
        // the player signs out.
        App.SetFocus(true);
        Thread.Sleep(100);
        Assert.Equal(SaveResult.NotRequired, Manager.SaveData());
        Manager.Account.SignOutAndResetGame();
        Assert.Equal(0, Reputation);
        // The complete record arrives after the player has left. Thirty frames then give the old
        // sync the chance to deliver it, which it must not do.
        File.WriteAllText(RecordInCloud, evening);
        FolderCloud.WaitUntilIdle();
        for (var frame = 0; frame < 30; frame++)
            World.Step(.1f);
        Assert.Equal((0, ""), (Reputation, Game.Identity.ID ?? ""));
    }

    /// <summary>The question stood there for a while, and the window was minimised meanwhile.</summary>
    [Fact]
    public void AChoiceCountsAfterALongPause()
    {
        PlayOnTwoDevices();
        Assert.Equal(SyncResult.Conflict, SaveAndSync());
        (Clock.IsStepped, Clock.LongestFrame) = (true, 1000);
        App.SetPaused(true);
        World.Step(1000f);
        using (new FileStream(Path.Combine(Cloud, "lock"), FileMode.Open, FileAccess.ReadWrite, FileShare.None))
        {
            App.SetPaused(false);
            World.Step(.1f);
            SyncResult? result = null;
            // The lock keeps any sync from finishing, so the choice cannot be carried out yet. A
            // null result means that it is waiting and was not turned away for the long pause.
            Manager.Conflicts.Resolve(true, Conflicts[^1].Key, manualResolution: true, how => result = how);
            Assert.Null(result);
        }
    }

    [Fact]
    public void SigningOutKeepsACopyOrDoesNotHappen()
    {
        Start("phone", "ann");
        Play("Ann", reputation: 10);
        SaveAndSync();
        Play("Ann", reputation: 20);
        // A file in the folder's place makes it impossible to keep a copy. Signing out must then
        // be called off with one alert, and the game with 20 stays in play.
        File.WriteAllText(SaveCopies.Folder, "in the way");
        Manager.Account.SignOutAndResetGame();
        Assert.Equal((20, 1), (Reputation, Alerts.Count));
        File.Delete(SaveCopies.Folder);
        Manager.Account.SignOutAndResetGame();
        Assert.Equal([10, 20], OldReputations);
        Assert.Equal((0, SaveResult.Success), (Reputation, Manager.SaveData(synchronize: false)));
    }

    /// <summary>
    /// What the account has in the cloud was damaged while the player was signed out. A record that only lost its count is whole.
    /// </summary>
    [Theory]
    [InlineData(@"^", "x", false)]
    [InlineData(@"\n[\s\S]*", "\nMk01aRubbish", true)]
    [InlineData(@"[\s\S]", "\0", true)]
    [InlineData(@"[\s\S]*", "", true)]
    public void WhoSignsInToADamagedGameIsOfferedTheCopy(string lost, string damage, bool isOffered)
    {
        Start("phone", "ann");
        Play("Ann", reputation: 20);
        SaveAndSync();
        var cloudRecord = Assert.Single(Directory.GetFiles(Path.Combine(Cloud, "identities"), "Main", SearchOption.AllDirectories));
        Manager.Account.SignOutAndResetGame();
        // Another player uses the phone in between and leaves a copy too, so the one that is
        // offered has to be picked by account and not by age.
        Play("Ben", reputation: 30);
        Game.Identity.ID = "ben";
        Manager.Account.SignOutAndResetGame();
        Manager.SaveData(synchronize: false);
        // The pattern and its replacement stand for the damage: an x before the first line leaves
        // the record whole, the others replace the record line, turn each character into a null
        // character, or empty the file.
        File.WriteAllText(cloudRecord, Regex.Replace(File.ReadAllText(cloudRecord), lost, damage));
        File.SetLastWriteTimeUtc(cloudRecord, Noon);
        Manager.IdentityProvider!.Login(null);
        // Either a copy is offered or the game comes straight from the cloud, so both ends are
        // waited for and told apart below.
        Until(() => Manager.Store.CopyOfLostGame != null || Reputation > 0);
        Assert.Equal(isOffered, Manager.Store.CopyOfLostGame != null);
        if (isOffered)
            Manager.LoadRecoveryData(Manager.Store.CopyOfLostGame!.Record, forSupport: true);
        Until(() => Reputation == 20);
        SaveAndSync();
        Start("tablet", "ann");
        SaveAndSync();
        Assert.Equal((20, 0), (Reputation, Alerts.Count));
    }

    [Fact]
    public void ADamagedLoginLeadsToTheSameGameAndNowhereElse()
    {
        Start("phone", "ann");
        Play("Ann");
        SaveAndSync();
        // The login file now holds a path that leads out of the cloud's folder. The player must
        // still reach the same game, and no folder of that name may appear.
        File.WriteAllText(Assert.Single(Directory.GetFiles(Path.Combine(Cloud, "logins"))), "../../elsewhere");
        Start("tablet", "ann");
        SaveAndSync();
        Assert.Equal("Ann", Game.GameData.Player.PlayerName);
        Assert.Empty(Directory.GetDirectories(AllDevices, "elsewhere", SearchOption.AllDirectories));
    }

    [Fact]
    public void AnotherAccountDoesNotGetTheGame()
    {
        Start("phone", "ann");
        Play("Ann", reputation: 10);
        SaveAndSync();
        // Ben has signed in on Ann's phone.
        Preferences.SetText("Account", "ben");
        Preferences.Save();
        Start("phone", "ben");
        Play("Ann", reputation: 20);
        SaveAndSync();
        Assert.Equal(20, Reputation);
        Start("tablet", "ben");
        SaveAndSync();
        // Play went on locally with 20, but the tablet shows 0 for the new account: the game was
        // not sent to a cloud account it does not belong to.
        Assert.Equal(0, Reputation);
    }

    [Fact]
    public void ADamagedGameIsFetchedFromTheCloud()
    {
        Start("phone", "ann");
        Play("Ann");
        Buy("rod", 10);
        SaveAndSync();
        // Without the previous record nothing on this device can replace the damaged one, so the
        // game has to come from the cloud, with 5 + 10 = 15 pearls.
        File.Delete(RecordFile + ".previous");
        File.WriteAllText(RecordFile, "Mk01aRubbish");
        Start("phone", "ann");
        Assert.Equal(SyncResult.Success, SaveAndSync());
        Assert.Equal(("Ann", 15), (Game.GameData.Player.PlayerName, Game.Currency.Premium.Balance));
    }

    /// <summary>Damages the record, and starts while the cloud's drive is missing.</summary>
    void StartDamagedWithoutTheCloud()
    {
        File.WriteAllText(RecordFile, "Mk01aRubbish");
        Directory.Move(Cloud, Cloud + " out of reach");
        Start("phone", "ann");
        FolderCloud.WaitUntilIdle();
        // The start has left a folder at the missing drive's path, which must go before the real
        // one can be moved back.
        Directory.Delete(Cloud, recursive: true);
        Directory.Move(Cloud + " out of reach", Cloud);
    }

    /// <summary>The record before the damaged one may be older than the synced one, or newer.</summary>
    [Theory, InlineData(20, 20), InlineData(30, 20), InlineData(40, 30)]
    public void ADamageCostsOnlyWhatWasStoredLast(int reputation, int left)
    {
        Start("phone", "ann");
        Play("Ann", reputation: 10);
        Manager.SaveData(synchronize: false);
        Play("Ann", reputation: 20);
        SaveAndSync();
        for (var next = 30; next <= reputation; next += 10)
        {
            Play("Ann", reputation: next);
            Manager.SaveData(synchronize: false);
        }
        StartDamagedWithoutTheCloud();
        // The better of two sources is used. For 20 the previous record has 10 and the synced one
        // 20; for 30 both have 20; for 40 the previous one has 30, which is newer than the synced
        // 20.
        Assert.Equal(left, Reputation);
        Assert.Equal((SyncResult.Success, left), (SaveAndSync(), Reputation));
    }

    /// <summary>The record here is once more the one that was synced last, after a later one that the cloud never had.</summary>
    [Fact]
    public void ADamageBringsBackNoGameThatThePlayerHasLeft()
    {
        Start("phone", "ann");
        Play("Ann", reputation: 10);
        SaveAndSync();
        var earlier = File.ReadAllText(RecordFile);
        Play("Ann", reputation: 20);
        Manager.SaveData(synchronize: false);
        // PutData gets the record to store and the one that it expects to replace. Afterwards the
        // previous record has 20, although the player has gone back to 10.
        Assert.True(Manager.Backing.PutData(earlier, File.ReadAllText(RecordFile)));
        Assert.Equal(SyncResult.Success, Wait(listener => Manager.Cloud.Synchronize(resultListener: listener)));
        StartDamagedWithoutTheCloud();
        // The synced record with 10 must win over the later one with 20, which would otherwise
        // come back as the previous record.
        Assert.Equal((SyncResult.Success, 10), (SaveAndSync(), Reputation));
    }

    /// <summary>The cloud has play of which nothing is left here, and the player went on without it.</summary>
    [Fact]
    public void WhoWentOnFromAnEarlierGameAfterADamageChooses()
    {
        Start("phone", "ann");
        Play("Ann", reputation: 10);
        Manager.SaveData(synchronize: false);
        Play("Ann", reputation: 20);
        SaveAndSync();
        // Without this file the device does not know what it last synced, so after the damage it
        // falls back to the previous record with 10.
        File.Delete(RecordFile + ".synced");
        StartDamagedWithoutTheCloud();
        Assert.Equal(10, Reputation);
        Play("Ann", reputation: 15);
        // Play went on from 10 to 15 while the cloud has 20. Neither contains the other, so the
        // player is asked, and the 15 remains as a copy.
        Assert.Equal(SyncResult.Conflict, SaveAndSync());
        Assert.Equal((SyncResult.Success, 20), (Choose(remote: true), Reputation));
        Assert.Contains(OldSave.List(), static one => one.Data.Game.Record.Player.Prestor == 15);
    }

    [Fact]
    public void ACopiedDataFolderIsAnotherDevice()
    {
        Start("phone", "ann");
        Play("Ann", reputation: 10);
        SaveAndSync();
        Preferences.Save();
        // Copies the whole data folder with its subfolders, including the device's identity.
        // Preferences were saved just before, so they are in the copy.
        foreach (var file in Directory.GetFiles(DataFolder.Path, "*", SearchOption.AllDirectories))
        {
            var copy = Path.Combine(AllDevices, "copy", Path.GetRelativePath(DataFolder.Path, file));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy);
        }
        Play("Ann", reputation: 20);
        SaveAndSync();
        Start("copy", day: 1);
        Play("Ann", reputation: 30);
        Manager.SaveData();
        Start("copy", "ann", day: 2);
        Assert.Equal(SyncResult.Conflict, SaveAndSync());
        // The copied folder must have been given an identity of its own, or the two would pass for
        // one device and the play of one could replace the other's without a question.
        Assert.NotEqual(File.ReadAllText(Path.Combine(AllDevices, "phone", "device-id")), File.ReadAllText(DataFolder.File("device-id")));
        Choose(remote: false);
        Start("copy", "ann", day: 3);
        Assert.Equal((SyncResult.Success, 30), (SaveAndSync(), Reputation));
    }

    [Fact]
    public void NobodyIsAskedAboutALostGameThatTheCloudHasBroughtBack()
    {
        Start("phone", "ann");
        Play("Ann");
        SaveAndSync();
        SaveCopies.Keep(File.ReadAllText(RecordFile), "replaced");
        // With the files beside the record gone and the cloud out of reach, the copy kept above is
        // all that can be offered, which puts the question on the title screen.
        foreach (var beside in Directory.GetFiles(Path.GetDirectoryName(RecordFile)!, "Main.*"))
            File.Delete(beside);
        File.WriteAllText(RecordFile, "Mk01aRubbish");
        Directory.Move(Cloud, Cloud + " out of reach");
        Start("phone", "ann");
        PrepareScreens();
        Scenes.Register(
            GameSplashSceneController.SceneName,
            static scene => scene.Add(new SceneObject("Splash", new GameSplashSceneController()))
        );
        Scenes.Register(MainMenuController.SceneName, static _ => { });
        Scenes.Load(GameSplashSceneController.SceneName);
        var questions = MessageQueueManager.Instance.SystemMessages;
        Until(() => questions.NumberOfMessages() == 1);
        Directory.Delete(Cloud, recursive: true);
        Directory.Move(Cloud + " out of reach", Cloud);
        Manager.Cloud.Synchronize(syncAgainEvenIfAlreadySyncing: true);
        Until(() => Game.GameData.Player.PlayerName == "Ann");
        World.Step();
        // The sync has brought the game back, so the question about the copy must be withdrawn
        // without an answer.
        Assert.Equal(0, questions.NumberOfMessages());
    }

    [Fact]
    public void WhoWaitsForTheNextSyncIsToldAlsoWhenAnAnswerBeginsIt()
    {
        Start("phone", "ann");
        SaveAndSync();
        var told = "";
        // The first listener begins a new sync from within its answer, while the second caller is
        // already waiting for the next one. Both must be told once, in this order.
        Manager.Cloud.Synchronize(resultListener: _ => Manager.Cloud.Synchronize(resultListener: _ => told += "answered "));
        Manager.Cloud.Synchronize(syncAgainEvenIfAlreadySyncing: true, resultListener: _ => told += "waited ");
        Until(() => told == "answered waited ");
    }

    /// <summary>Who signs in hears of it there. From the next start on the game would look as if it were in the cloud.</summary>
    [Fact]
    public void WhoHasNeverReachedTheCloudIsToldAtTheNextStart()
    {
        // A file at the cloud's path keeps its folder from being created, so no sync can succeed.
        File.WriteAllText(Cloud, "in the way");
        Start("phone", "ann");
        FolderCloud.WaitUntilIdle();
        World.Step();
        Assert.Empty(Alerts);
        Start("phone", "ann");
        Until(() => Alerts.Count == 1);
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
        // The same mail login on both accounts makes them one person's, so the next sync brings
        // their games together and finds two that were played.
        SaveDoors.Cloud!.AddLogin("mail", "ann@example.com");
        Assert.Equal(SyncResult.Conflict, SaveAndSync());
        // Which of the two games counts as the remote one is not assumed: the answer is worked out
        // so that Ben's is chosen either way.
        Assert.Equal(SyncResult.Success, Choose(remote: Conflicts[^1].Remote.Game.Record.Player.PlayerName == "Ben"));
        Assert.Equal(("Ben", 45), (Game.GameData.Player.PlayerName, Game.Currency.Premium.Balance));
        // Waits until no folder with a name beginning "Main." is left in the cloud, so that the
        // phone meets the finished result.
        Until(() =>
            Directory.GetDirectories(Cloud, "*", SearchOption.AllDirectories).All(path => !Path.GetFileName(path).StartsWith("Main."))
        );
        Start("phone", "ann");
        Assert.Equal((SyncResult.Conflict, SyncResult.Success), (SaveAndSync(), Choose(remote: true)));
        Assert.Equal(("Ben", 45), (Game.GameData.Player.PlayerName, Game.Currency.Premium.Balance));
    }

    /// <summary>The game of the player's other account went on in an evening that a sync program has put aside.</summary>
    [Fact]
    public void AnEveningOfTheOtherAccountComesAlong()
    {
        var evening = PlayAnEveningThatIsCopiedLate();
        Start("tablet", "ann");
        SaveDoors.Cloud!.AddLogin("mail", "ann@example.com");
        SaveAndSync();
        // The account's record has 10, and the evening with 20 lies beside it under another name.
        File.WriteAllText(RecordInCloud + " 2", evening);
        Start("laptop", "ben");
        Play("Ben", reputation: 30);
        SaveAndSync();
        SaveDoors.Cloud!.AddLogin("mail", "ann@example.com");
        Assert.Equal(SyncResult.Conflict, SaveAndSync());
        // The remote game is the account's with the evening included, so choosing it gives 20
        // rather than 10.
        Assert.Equal((SyncResult.Success, 20), (Choose(remote: true), Reputation));
    }
}
