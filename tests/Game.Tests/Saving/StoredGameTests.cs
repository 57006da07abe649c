/*
 * Checks how the save manager writes the game to disk and what it does when a record is held,
 * missing, damaged or too new. The tests usually save a game, tamper with RecordFile, and call
 * Start to read it again as a new run of the program would. Beside the record lies the previous
 * one, which takes over when the current record is lost, and unreadable records are put aside in
 * SaveCopies.Folder. Repack and Change produce the damage: the first spoils the packed bytes, the
 * second rewrites an entry inside a well-formed record.
 */
using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;
using SaveResult = Vantor.Saving.AbstractSaveManager.SaveResult;

namespace Halvik.Tests.Saving;

public sealed class StoredGameTests : DeviceTest
{
    [Fact]
    public void OnlyAChangedGameIsWrittenAgain()
    {
        Start();
        Play("Ann");
        // The second save finds nothing new and does not write. The same must hold after a
        // restart, so that loading a game does not count as a change.
        Assert.Equal([SaveResult.Success, SaveResult.NotRequired], [Manager.SaveData(), Manager.SaveData()]);
        var written = File.ReadAllText(RecordFile);
        Start();
        Assert.Equal(("Ann", SaveResult.NotRequired), (Game.GameData.Player.PlayerName, Manager.SaveData()));
        Assert.Equal(SaveResult.Success, Manager.SaveData(force: true));
        Assert.NotEqual(written, File.ReadAllText(RecordFile));
        // A forced save gives a different text for the same game. The difference lies outside the
        // entries compared here, which leave out MetaBytes.
        Assert.Equal(Entries(written), Entries(File.ReadAllText(RecordFile)));
    }

    [Fact]
    public void ADecisionAboutAFishSurvivesAKill()
    {
        Start();
        Assert.True(Game.Tidehaul.SaveFishForLaterRedemption(Perch(), null, 0));
        Start();
        // Called for its side effect: Perch loads the catalogue with this fish and its award, and
        // the returned fish is not needed.
        Perch();
        Assert.True(Game.Tidehaul.ClaimFish(Game.Tidehaul.GetFishInSlot(0), withBonus: false));
        Start();
        // The award for a medium fish is 10, so 100 becomes 110. The claim was not followed by a
        // save here, so the restart proves that claiming stores the game itself.
        Assert.Equal((null, 110), (Game.Tidehaul.GetFishInSlot(0), Game.Currency.Basic.Balance));
        Assert.True(Game.Tidehaul.ClaimAwardForImmediateThrowback(Perch()));
        Start();
        Assert.Equal(120, Game.Currency.Basic.Balance);

        // Without a decision the next start keeps it. When there is no room, it stays in hand until it is released.
        Game.GameData.Fish.InHand = new(Perch(), null, GameTime.Now);
        Manager.SaveData();
        Start();
        Assert.NotNull(Game.Tidehaul.GetFishInSlot(0));
        // On a second computer that is no play, about which the player would be asked.
        Assert.False(Game.GameData.DiffersInProgressFrom(StoredGame.GameData));
        // The call returns false when there is no free slot, so the loop ends with the ice full.
        while (Game.Tidehaul.SaveFishForLaterRedemptionInAnySlot(Perch(), null)) { }
        Game.GameData.Fish.InHand = new(Perch(), null, GameTime.Now);
        Assert.Equal((false, 120), (Game.Tidehaul.PutCatchOnIce(), Game.Currency.Basic.Balance));
        // A start pays for no fish that is ready, or both computers of a player would have been played.
        TidehaulManager.FinishWaitingForFish(Game.Tidehaul.GetFishInSlot(0)!);
        Manager.SaveData();
        Start();
        Assert.Equal((true, 120), (Game.GameData.Fish.InHand != null, Game.Currency.Basic.Balance));
        Perch();
        // The second release finds no fish in hand. The balance goes from 120 to 130 and not to
        // 140, so one fish is paid for once.
        Game.Tidehaul.ReleaseCatchInHand();
        Game.Tidehaul.ReleaseCatchInHand();
        Start();
        Assert.Equal((null, 130), (Game.GameData.Fish.InHand, Game.Currency.Basic.Balance));

        static FishEntry Perch() =>
            new(
                UseCatalogue(
                    """{"values": {"Awards": {"Tidehaul": {"Medium": {"Basic": 10}}}}, "fish": [{"id": "perch", "gameResources": ""}]}"""
                )
                    .Fish.Get("perch"),
                new(FishSize.Level.Medium, .5f)
            );
    }

    /// <summary>
    /// Lists the record's entries as text, with the bytes in hexadecimal, so that two records can
    /// be compared by content. MetaBytes is left out because it may differ between two saves of the
    /// same game.
    /// </summary>
    static IEnumerable<string> Entries(string record)
    {
        Assert.Equal(ErrorCode.NoError, SaveRecordFormat.Read(record, "MainData", out var entries).Code);
        return entries!.Where(entry => entry.Key != "MetaBytes").Select(entry => $"{entry.Key} {Convert.ToHexString(entry.Value)}");
    }

    [Fact]
    public void WithoutRoomOnTheDiskSavingFailsAndTheOldGameStays()
    {
        Start();
        Play("Ann");
        Manager.SaveData();
        // A folder under the name of the temporary file makes it impossible to create that file,
        // which has the same effect on the save as a full disk.
        Directory.CreateDirectory(RecordFile + ".new");
        Play("Ben");
        // Two saves fail, but the player is told once, as Assert.Single demands.
        Assert.Equal([SaveResult.Error, SaveResult.Error], [Manager.SaveData(), Manager.SaveData()]);
        Assert.Contains(DataFolder.Path, Assert.Single(Alerts));
        Directory.Delete(RecordFile + ".new");
        Assert.Equal(SaveResult.Success, Manager.SaveData());
        Start();
        Assert.Equal("Ben", Game.GameData.Player.PlayerName);
    }

    /// <summary>
    /// Opens the file without sharing, so that others cannot open it until the stream is disposed.
    /// The file is created if it is not there.
    /// </summary>
    static FileStream Hold(string file) => new(file, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);

    /// <summary>
    /// Leaves reputation 20 in the current record and 10 in the one before it, so a test can tell
    /// from the number which of them was loaded.
    /// </summary>
    void SaveTwice()
    {
        Start();
        foreach (var reputation in (int[])[10, 20])
        {
            Play("Ann", reputation);
            Manager.SaveData();
        }
    }

    [Fact]
    public void AFileThatIsHeldForAMomentIsWaitedFor()
    {
        SaveTwice();
        // This holds the current record, whatever the variable is called. It is released after 400
        // milliseconds on another thread, while Start is already trying to read.
        var backup = Hold(RecordFile);
        new Thread(() =>
        {
            Thread.Sleep(400);
            backup.Dispose();
        }).Start();
        Start();
        Assert.Equal((20, 0), (Reputation, Alerts.Count));
    }

    [Fact]
    public void WhatCannotBeReadIsLeftAlone()
    {
        SaveTwice();
        // The file stays held for the whole start, so waiting does not help. Unlike a damaged
        // record it must not be replaced or put aside: saving is refused until the alert's button
        // has led to a successful read.
        using (Hold(RecordFile))
            Start();
        Assert.Contains(DataFolder.Path, Assert.Single(Alerts));
        Assert.Equal(SaveResult.Error, Manager.SaveData());
        PressAlertButton!();
        Assert.Equal((20, SaveResult.Success), (Reputation, Manager.SaveData(force: true)));
        Assert.False(Directory.Exists(SaveCopies.Folder));
    }

    [Fact]
    public void AMissingGameGivesWayToTheOneBeforeIt()
    {
        SaveTwice();
        File.Delete(RecordFile);
        Start();
        Assert.Equal((10, 1), (Reputation, Alerts.Count));
    }

    [Fact]
    public void ADataFolderHasOneWriterAtATime()
    {
        Start();
        using (Hold(DataFolderLock.FilePath))
            Assert.False(DataFolderLock.TryTake());
        Assert.True(DataFolderLock.TryTake());
        // After TryTake has succeeded this process keeps the lock file open, and a second attempt
        // to open it throws.
        Assert.Throws<IOException>(() => Hold(DataFolderLock.FilePath));
    }

    [Fact]
    public void ASaveThatWasPutInPlaceByHandKeepsWhatWasBought()
    {
        Start();
        Play("Ann");
        Buy("one", 10);
        Manager.SaveData();
        var record = File.ReadAllText(RecordFile);
        Start("other device");
        Play("Ann");
        Buy("other", 20);
        Manager.SaveData();
        // The file changes underneath the running game, to a record that knows the first purchase
        // but not the second.
        File.WriteAllText(RecordFile, record);
        Buy("third", 40);
        Assert.Equal(SaveResult.Success, Manager.SaveData());
        Start("other device");
        // The save has to unite the record on disk with the game in memory: 5 + 10 + 20 + 40 = 75.
        Assert.Equal(75, Game.Currency.Premium.Balance);
    }

    /// <summary>
    /// Each row pairs a way to damage a record with the reason that the player is shown. The rows
    /// go from the outside in: first the head and the text encoding, then the packed bytes, then
    /// the name of the data, and at last content that unpacks well but cannot be turned into a
    /// valid game.
    /// </summary>
    public static TheoryData<Func<string, string>, string> Damages =>
        new()
        {
            { _ => "", "incomprehensible data" },
            { _ => "Mk01", "incomprehensible data" },
            { _ => "MK01a", "incomprehensible data" },
            { record => "Mk01x" + record[5..], "incomprehensible data" },
            { record => Repack(record, bytes => bytes[..^7]), "corrupt data" },
            { record => Repack(record, bytes => [.. bytes[..99], (byte)~bytes[99], .. bytes[100..]]), "corrupt data" },
            { _ => SaveRecordFormat.Write("OtherData", []), "deserialization error" },
            { record => Change(record, "GameBytes", "\"Player\":", "\"Nobody\":"), "deserialization error" },
            { record => Change(record, "GameBytes", "\"Beta\":false", "\"Beta\":true"), "validation error" },
        };

    /// <summary>
    /// The packed bytes begin after a head of five characters. They are changed and written back as
    /// proper Base64 under the head for that encoding, so the text decodes and the damage shows up
    /// in the bytes.
    /// </summary>
    static string Repack(string record, Func<byte[], byte[]> change) => "Mk016" + Convert.ToBase64String(change(Ascii85.Decode(record, 5)));

    /// <summary>
    /// Replaces text inside one entry and writes the record anew, so that the container is intact
    /// and only the content is wrong. Text that does not occur leaves the entry as it was, so the
    /// pattern has to match what the game writes.
    /// </summary>
    static string Change(string record, string entry, string old, string changed)
    {
        SaveRecordFormat.Read(record, "MainData", out var entries);
        entries![entry] = System.Text.Encoding.UTF8.GetBytes(System.Text.Encoding.UTF8.GetString(entries[entry]).Replace(old, changed));
        return SaveRecordFormat.Write("MainData", entries);
    }

    [Theory, MemberData(nameof(Damages))]
    public void ADamagedGameGivesWayToTheOneBeforeIt(Func<string, string> damage, string reason)
    {
        Start();
        Play("Ann");
        Manager.SaveData();
        Play("Ben");
        Manager.SaveData();
        var damaged = damage(File.ReadAllText(RecordFile));
        File.WriteAllText(RecordFile, damaged);
        Start();
        Assert.Equal(
            ("Ann", $"The last save cannot be read. ({reason}) Your game goes on from the one before it."),
            (Game.GameData.Player.PlayerName, Assert.Single(Alerts))
        );
        // The unreadable text is kept to the letter as a copy, although the game has gone on from
        // the earlier record.
        Assert.Equal(damaged, File.ReadAllText(Assert.Single(Directory.GetFiles(SaveCopies.Folder))));

        // The same damage again, with no save by the test in between. Now no earlier record takes
        // over, so a new game without a name begins, and the damaged text becomes the second copy.
        File.WriteAllText(RecordFile, damaged);
        Start();
        Assert.Equal(("", $"Game progress will be lost. ({reason})"), (Game.GameData.Player.PlayerName, Assert.Single(Alerts)));
        Assert.Equal(2, Directory.GetFiles(SaveCopies.Folder).Length);
        Assert.Equal(SaveResult.Success, Manager.SaveData());
    }

    [Theory]
    [InlineData(10)]
    [InlineData(60)]
    [InlineData(24 * 60)]
    public void WhenBothRecordsAreLostAnEarlierOneIsOffered(int minutes)
    {
        Start();
        Play("Ann", reputation: 10);
        Manager.SaveData();
        Play("Ann", reputation: 20);
        Manager.SaveData();
        Clock.StartAt(Noon.AddMinutes(minutes));
        Play("Ann", reputation: 30);
        Manager.SaveData();
        // Both the record and the one before it are cut to 99 characters, so reputation 30 is lost
        // and the game has to come from a separate copy.
        foreach (var file in (string[])[RecordFile, RecordFile + ".previous"])
            File.WriteAllText(file, File.ReadAllText(file)[..99]);
        Start();
        // The window is closed at the question, which the next start asks again.
        Manager.SaveData();
        Start();
        Assert.Empty(Alerts);
        Manager.LoadRecoveryData(Manager.Store.CopyOfLostGame!.Record, forSupport: true);
        // The copy holds 20, the last state before the clock moved on. Loading it also withdraws
        // the offer.
        Assert.Equal((20, null), (Reputation, Manager.Store.CopyOfLostGame));
    }

    [Fact]
    public void CopiesStandInTheOrderInWhichTheyWereWritten()
    {
        Start();
        // The second copy is written with the clock 400 days ahead, after which the clock goes
        // back. Sorted by date the list would be 20, 40, 30; by order of writing it is 40, 30, 20,
        // and 10 falls out because three are kept.
        foreach (var (reputation, day) in ((int, int)[])[(10, 0), (20, 400), (30, 1), (40, 2)])
        {
            Clock.StartAt(Noon.AddDays(day));
            Play("Ann", reputation);
            Assert.True(SaveCopies.Keep(SaveRecords.Write(Game), "synced", most: 3));
        }
        Assert.Equal([40, 30, 20], OldSave.List().Select(static save => (int)save.Data.Game.Record.Player.Prestor));
    }

    [Fact]
    public void OneBadEntryDoesNotCostTheWholeGame()
    {
        Start();
        Play("Ann");
        Buy("one", 10);
        Buy("other", 20);
        Game.GameData.Fish.InterestingFish.Add(new(new FishEntry(null, new(FishSize.Level.Medium, .5f)), null, Noon));
        Game.GameData.Fish.RecentCatches[0] = new(new FishEntry(null, new(FishSize.Level.Medium, .5f)), null, Noon.AddYears(-1));
        Game.GameData.Fish.RecentCatches[0]!.Fish.Level = (FishSize.Level)7;
        Game.GameData.RemoteConfigEntries["kept"] = "";
        Manager.SaveData();
        var record = File.ReadAllText(RecordFile);
        // These changes spoil single items within the record: one purchase, the catches dated 2026
        // and the challenge. The record as a whole still reads, so no alert may appear.
        record = Change(record, "TransactionBytes", "\"Identifier\":\"one\"", "\"Name\":\"one\"");
        record = Change(record, "GameBytes", "\"DateCaught\":\"2026", "\"DateCaught\":\"May 2026");
        record = Change(record, "GameBytes", "\"ChallengeID\":\"Basic_Any\"", "\"ChallengeID\":\"\"");
        File.WriteAllText(RecordFile, record);
        Start();
        Assert.Empty(Alerts);
        Assert.Null(Game.Tidehaul.GetFishInSlot(0));
        // The spoiled purchase of 10 is dropped and the one of 20 remains: 5 + 20 = 25. The fish
        // and the challenge are gone from their lists, while the name is untouched.
        Assert.Equal(
            ("Ann", 25, 0, 0),
            (
                Game.GameData.Player.PlayerName,
                Game.Currency.Premium.Balance,
                Game.GameData.Fish.InterestingFish.Count,
                Game.GameData.Challenges.Count
            )
        );
    }

    [Fact]
    public void AGameFromANewerVersionIsLeftAlone()
    {
        Start();
        Manager.SaveData();
        // The number 10801 stands for version 1.8.1, as the message shows. The second case changes
        // just the two digits after Mk, so the data version itself is unknown.
        var newer = SaveRecords.Write(new MainData(Game, new Metadata(10801, 10801)));
        foreach (
            var (record, message) in new[]
            {
                (newer, "You must be running at least version 1.8.1 to load this game."),
                ("Mk02" + newer[4..], "You must be running the most recent version. (Data version code 02)"),
            }
        )
        {
            File.WriteAllText(RecordFile, record);
            Start();
            Assert.Equal([message, "Please Upgrade to Continue."], Alerts);
            Play("Ben");
            Assert.Equal(SaveResult.Error, Manager.SaveData());
            // Pausing the app must not write either, so the newer record is still there unchanged
            // for a program that can read it.
            App.SetPaused(true);
            Assert.Equal(record, File.ReadAllText(RecordFile));
        }
    }
}
