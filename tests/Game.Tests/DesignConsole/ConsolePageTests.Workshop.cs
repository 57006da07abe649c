/*
 * Tests the console pages that edit saves, recover them through a server, read the log, browse
 * files and inspect live objects. Simple edits go into a table for Check, which starts each row at
 * the first page. Longer stories open a page with Use and continue on it with Press, Set and
 * Await, so that what one step leaves on the page is there for the next. Upload puts a record on
 * an in-process server and returns the key with which the recovery page can fetch it. Two tests
 * draw a Form of their own without any console, to look at a single control.
 */
using System.Numerics;
using Halvik.LocalServer;
using Vantor.DesignConsole;
using Vantor.Engine;
using Vantor.Engine.Graphics;
using Vantor.Engine.Interface;
using Vantor.Orvane;
using Vantor.Saving;
using Vantor.Util;
using Encoding = System.Text.Encoding;

namespace Halvik.Tests;

/// <summary>The pages over saves, logs, files and live objects.</summary>
public sealed partial class ConsolePageTests
{
    /// <summary>
    /// Beginnings of step paths into the data of the running game. The closing slash lets a row
    /// append its own steps directly.
    /// </summary>
    const string Data = "User Data/Browse Data/Game Data/",
        Kept = Data + "Caught Fish/";

    /// <summary>
    /// A component with one member for each sort of value the inspector has to handle: a number, a
    /// text that may be null, combined flags, a structure behind a property, and a property that
    /// cannot be read.
    /// </summary>
    sealed class Buoy : Component
    {
        /// <summary>
        /// The values are single bits, so both together make 3 and can be written as "Flag, Lamp".
        /// </summary>
        [Flags]
        public enum Marks
        {
            Flag = 1,
            Lamp = 2,
        }

        public float Height = 1;
        public string? Sign = "Slow";
        public Marks Fittings = Marks.Flag | Marks.Lamp;

        public Colour Paint { get; set; }
        /// <summary>
        /// Throws whenever it is read. The inspector must print the message in place of the value
        /// and still draw the rest of the page.
        /// </summary>
        public int Broken => throw new InvalidOperationException("Sunk");
    }

    /// <summary>
    /// Covers text rows only, so labels of buttons and sliders are not found here. It is evaluated
    /// afresh at each use and shows the rows of the last refresh.
    /// </summary>
    IEnumerable<string> Lines => console.Form.Rows.Where(static row => row.Kind == RowKind.Text).Select(static row => row.ToString());

    /// <summary>Presses buttons on the page that is open.</summary>
    void Press(params string[] titles) => Assert.All(titles, title => Assert.True(console.Form.Press(title)));

    /// <summary>
    /// Fails when the form does not accept the step, for instance because no row has that label. It
    /// does not prove that the value was taken: "many" for a number passes here and changes
    /// nothing.
    /// </summary>
    void Set(string label, string value) => Assert.True(console.Form.Set(label, value));

    /// <summary>
    /// Looks for the words within a line, in exact case, and redraws the page on each try so that
    /// results arriving later are seen.
    /// </summary>
    void Await(string words) =>
        Until(() =>
        {
            console.Form.Refresh();
            return Lines.Any(line => line.Contains(words));
        });

    /// <summary>
    /// The range comes from the first value: 3 allows up to 30, and 0 allows up to .1. The form is
    /// set twice because the first move already changes the value. Were the range taken from the
    /// moved value, 30 would allow 300 at the second try and the test would fail.
    /// </summary>
    [Theory]
    [InlineData(0, .1f)]
    [InlineData(3, 30)]
    public void A_dynamic_slider_keeps_the_range_that_it_began_with(float start, float end)
    {
        var value = start;
        // The same variable is shown by the slider and written by its callback, while start stays
        // as it was and goes on supplying the range.
        var form = new Form(form => form.DynamicRangeSlider("Pull", value, start, moved => value = moved));
        form.Set("Pull", "1000");
        form.Set("Pull", "1000");
        Assert.Equal(end, value);
    }

    [Fact]
    public void The_index_is_complete_and_in_order()
    {
        Use("");
        var index = Buttons.ToList();
        // The first two buttons are skipped and not compared. "Time" stands in the list twice,
        // which is why steps elsewhere say "Time#2" for the second one.
        Assert.Equal(
            "Time,Files,Logging,Remote Content Cache,Fonts,Graphics,Orvane,System Info,Ratings Prompt,Other,Data Recovery,Reachability,Cognito,"
                + "Volume,Time,Game Services,Game Play,User Data,Firebase,VeveduZoz,Ads,Simulate URL,Quick Start,Fill Tide Haul,Browse Hierarchy",
            string.Join(',', index.Skip(2))
        );
    }

    /// <summary>
    /// All rows work on one running save, and several need what an earlier one left: the progress
    /// row counts on level 7, removing the tournament on its having been joined, and locking on the
    /// achievement just unlocked. Moving a row can therefore make Check report that there is
    /// nothing to change.
    /// </summary>
    [Fact]
    public void Controls_change_the_save()
    {
        Launch("--test-device");
        var (data, lake) = (Game.GameData, VeveduZoz.Instance.Lakes.Get(LakeData.FirstLakeID)!);
        var (rod, timed) = (VeveduZoz.Instance.Inventory.GetItems<Rod>().Last(), VeveduZoz.Instance.Expirables.First());
        var achievement = VeveduZoz.Instance.AllActions.GetItems<EvaluatedAchievement>()[0];
        var payout = VeveduZoz.Instance.AutoAwards.GetAllPayouts().First().ID;
        // Where a row sets a field twice, the second value is one to be refused or not yet
        // applied: level 101 leaves 7, and a typed balance of 5 leaves 90000 until Set Balances is
        // pressed. Pressing that twice gives 5 and not 10. Progress of 1e9 stops one point short
        // of level 8. The tournament number 5000000000 is too large for 32 bits. "In 10 seconds"
        // puts the last spin 57,590 seconds back, ten short of sixteen hours.
        Check(
            (Data + "Auto Payouts/" + payout + "=on", () => data.PlayAwards!.HasBeenAwarded(payout), true),
            (Data + "Player Data/Player Name=Ann", () => data.Player.PlayerName, "Ann"),
            (Data + "Player Data/Won=3/Won=many", () => data.Player.TournamentsWon, 3),
            (Data + "Player Data/Award Random Prestor/Won=4", () => data.Player.TournamentsWon, 4),
            (Data + "Player Data/Level=7/Level=101", () => data.Player.Level, 7),
            (Data + "Player Data/Level Progress=1e9", () => (int)data.Player.Prestor, PrestorCalculator.TotalPrestorForLevel(8) - 1),
            (Data + $"Lake Status/{lake.Name}/Tournament Points=12", () => data.Player.GetLakeTournamentPoints(null), 12),
            (Data + $"Lake Status/{lake.Name}/Current Status=Locked", () => data.Lakes.GetStatus(lake.ID), LakeData.LocationStatus.Locked),
            (
                Data + $"Lake Status/{lake.Name}/Discovered Secret Hotspot=on",
                () => data.Lakes.GetHotSpotExpirationDate(lake.LocationIDs[0]),
                Now.Date
            ),
            (Data + "Currency/Basic Balance=90000/Set Balances/Basic Balance=5", () => Game.Currency.Basic.Balance, 90000),
            (Data + "Currency/Basic Balance=5/Set Balances/Set Balances", () => Game.Currency.Basic.Balance, 5),
            (Data + $"Inventory/Rod/{rod.ID}:/Quantity Spent (field)=4", () => Game.Inventory[rod.ID], -4),
            (Data + "Inventory/Rod/Own 0 of all", () => Game.Inventory[rod.ID], 0),
            (Data + "Inventory/Rod/Own 1 of all", () => Game.Inventory[rod.ID], 1),
            (Data + "Expirables/Purchase/Expire In 15 Seconds", () => Game.Expirables.GetExpirationDate(timed), Now.AddSeconds(15)),
            (Kept + "Add Random Monster Fish", () => data.Fish.RecentCatches[0]?.Fish.Level, FishSize.Level.Monster),
            (Kept + "Collect fish in 5 seconds", () => TidehaulManager.GetRedemptionTime(data.Fish.RecentCatches[0]!), Now.AddSeconds(5)),
            (Kept + "Clear Recent Catches", () => data.Fish.RecentCatches[0], null),
            (Kept + $"Set Legendary Record at {lake.Name}", () => data.Fish.InterestingFish.Count, 1),
            (
                Data + "Team Play Data/Tournament ID=x/Join Tournament/Tournament ID=5000000000/Join Tournament",
                () => string.Join(',', data.TeamPlay.Tournaments),
                "5000000000"
            ),
            (Data + "Team Play Data/5000000000/Remove From Tournament List", () => data.TeamPlay.Tournaments.Count(), 0),
            (Data + "Team Play Data/Custom Player Key=k", () => data.TeamPlay.LocalID, "k"),
            (Data + "Team Play Data/Custom Player Key=", () => data.TeamPlay.LocalID, null),
            (Data + "Schedule Data/in 10 seconds", () => data.Schedule.LastDailySpinActivationDate, Now.AddSeconds(-57_590)),
            (Data + "Schedule Data/Make Last Launch Two Days Ago", () => data.Schedule.LastLaunch, Now.Date.AddDays(-2)),
            (Data + "Tracked Achievements/Key To Add=casts/Add Key/casts=9", () => data.Achievements.GetTrackedData("casts"), 9),
            ("Game Services/View Achievements/Unlock", () => data.Achievements[achievement.UniqueIndex], true),
            ("Game Services/View Achievements/Reset", () => data.Achievements[achievement.UniqueIndex], false),
            (Data + "Unclaimed Awards/Clear Unclaimed Awards", () => data.UnclaimedAwards.Count, 0),
            (
                "User Data/Browse Data/Preferences Data/All Tutorials=on",
                () => Game.Tutorials.HasSeenTutorial(Tutorial.SaltwaterIntro),
                true
            ),
            ("Cognito/Force Save Now/Trigger Fake", () => Conflicts.Count, 1)
        );
    }

    /// <summary>
    /// The recovery page works on a copy of the save. The test changes that copy step by step,
    /// compares the listed differences, uploads it, checks that the running game is unchanged, and
    /// only then loads the copy back into the game.
    /// </summary>
    [Fact]
    public void A_save_is_fetched_mended_reviewed_and_sent_back_without_touching_the_running_game()
    {
        Launch("--test-device");
        // The server answers in the same process, and must be connected before the first download
        // is tried.
        var server = new GameServer(Cloud);
        Network.Connect(() => new InsideHandler(server, ServerSettings.InsideAddress));
        // Taken before any edit, to show after the upload that the running game kept its own
        // balance and level.
        var (silver, level) = (Game.Currency.Basic.Balance, Game.GameData.Player.Level);
        Use("Data Recovery/Key=nobody/Download data");
        Await("Error loading data: ");

        // The counters of an earlier load must not reach the next one.
        Game.GameData.Currency.Earn(CurrencyType.Basic, 300);
        Press("Load data from local game");
        Set("Basic balance", "1");
        // Takes the 300 earned above out of the running game again, so its balance is back at the
        // remembered one. The copy loaded next must match that, with nothing left from the copy
        // that held the 300.
        Game.GameData.Currency.SetEarned(CurrencyType.Basic, Game.GameData.Currency.GetEarned(CurrencyType.Basic) - 300);
        Press("Load data from local game");
        // Goes down to 0 and back to the first balance, as typing would. The list of differences
        // must then be empty, so the detour may not leave traces in the counters behind the
        // balance.
        Set("Basic balance", "0");
        Set("Basic balance", $"{silver}");
        Press("Upload...");
        Assert.Empty(Lines);
        console.PopScreen();

        Set("Basic balance", "7777");
        Press("Upload...");
        Assert.Contains("Game.Currency", Assert.Single(Lines, static line => line.Contains("Game.")));
        console.PopScreen();
        // These pages show the loaded copy, so the record and the lake status below are added
        // there and not in the running game.
        Press("Browse All Data...", "Game Data", "Caught Fish", "Set Legendary Record at");
        console.PopScreen();
        Press("Lake Status", "Lake Powell");
        Set("Current Status", "Available");
        // Use closes the console and starts again at the first page. The loaded copy outlives
        // that, and the differences are still listed.
        Use("Data Recovery/Upload...");
        // Currency was changed further up and is filtered out. Sorting makes the comparison
        // independent of the order in which the page lists the two additions.
        Assert.Equal(
            ["ADDED Game.Fish.InterestingFish.0", "ADDED Game.Lakes.Statuses.lakePowell"],
            Lines.Where(static line => line.Contains(" Game.") && !line.Contains("Game.Currency")).Order()
        );
        console.PopScreen();
        Set("Level", "12");
        Press("Upload...", "Upload Modified Data Now");
        Await("Upload Completed.");
        Assert.Equal((silver, level), (Game.Currency.Basic.Balance, Game.GameData.Player.Level));

        // The upload is the last one in the server's list, and its key is what follows the fixed
        // beginning of the recovery link.
        var key = SaveCopyCalls.List(server)[^1].RecoveryLink[RecoveryManager.RecoveryURLPrefix.Length..];
        // A failed download comes first, to show that the right key still works on the same page
        // after an error.
        Use("Data Recovery/Load data from local game/Key=nobody/Download data");
        Await("Error loading data: ");
        Set("Key", key);
        Press("Download data");
        Await("Downloaded ");
        Press("Load data into game");
        Until(() => Game.GameData.Player.Level == 12);
        Assert.Equal(7777, Game.Currency.Basic.Balance);
    }

    /// <summary>
    /// Each case gives the words expected with the strict setting and with inconsistent data
    /// allowed. Only the incomplete save differs between the two: permission helps against a
    /// missing part, but not against a damaged record or one from a newer version.
    /// </summary>
    [Theory]
    [InlineData("damaged", "has error: IncomprehensibleData", "has error: IncomprehensibleData")]
    [InlineData("too new", "has error: IncompatibleData", "has error: IncompatibleData")]
    [InlineData("incomplete", "has error: DeserializationError", "Date Saved: ")]
    public void A_bad_save_is_refused_and_an_incomplete_one_loads_on_request(string fault, string strictly, string leniently)
    {
        Launch("--test-device");
        SaveRecordFormat.Read(SaveRecords.Write(Game), nameof(MainData), out var entries);
        // Renames the "Player" entry inside the game's own bytes, so that the record is well
        // formed but has no player data. Only the incomplete case uses these entries.
        entries!["GameBytes"] = Encoding.UTF8.GetBytes(Encoding.UTF8.GetString(entries["GameBytes"]).Replace("\"Player\":", "\"Nobody\":"));
        // The damaged record has its first five characters replaced and keeps the rest. The one
        // that is too new carries version numbers of 990000.
        var key = Upload(
            fault switch
            {
                "damaged" => "Mk01x" + SaveRecords.Write(Game)[5..],
                "too new" => SaveRecords.Write(new MainData(Game, new Metadata(990000, 990000))),
                _ => SaveRecordFormat.Write(nameof(MainData), entries),
            }
        );
        Use($"Data Recovery/Key={key}/Download data");
        Await(strictly);
        // Without a loaded save there is nothing to send, so the button must be absent after the
        // refusal.
        Assert.DoesNotContain("Upload...", Buttons);
        Use($"Data Recovery/Key={key}/Allow inconsistent data=on/Download data");
        Await(leniently);
        Assert.Null(console.Form.Failure);
        if (fault != "incomplete")
            return;
        // The part that was missing must be usable after the lenient load: its level can be set,
        // compared on the upload page and carried into the game.
        Set("Level", "4");
        Press("Upload...");
        Assert.Null(console.Form.Failure);
        Use("Data Recovery/Load data into game");
        Until(() => Game.GameData.Player.Level == 4);
    }

    /// <summary>
    /// Only the identity is taken from the record under the key. It goes into the copy loaded on
    /// the page, so without such a copy the page asks for one first, and the running game stays
    /// without an identity.
    /// </summary>
    [Fact]
    public void The_identity_of_another_key_goes_into_the_loaded_save()
    {
        Launch("--test-device");
        var other = SaveGame.CreateNew();
        (other.Identity.Provider, other.Identity.ID) = ("Local", "ann");
        var key = Upload(SaveRecords.Write(other));
        Use($"Data Recovery/Key={key}/Apply login identity");
        Await("Load a game first");
        Press("Load data from local game", "Apply login identity");
        Await("Applied identity");
        Await("ID=ann");
        Assert.True(string.IsNullOrEmpty(Game.Identity.ID));
    }

    /// <summary>
    /// Typing 12 passes through 1, which is below the 5 already earned. If that step were booked as
    /// spending, the counters would end at 16 earned and 4 spent. The test wants 12 and 0, so the
    /// one counter must follow the typed number both down and up.
    /// </summary>
    [Fact]
    public void A_count_typed_digit_by_digit_moves_one_counter()
    {
        Launch("--test-device");
        var (id, counters) = (VeveduZoz.Instance.Inventory.GetItems<Lure>().Last().ID, Game.GameData.Inventory);
        counters.SetEarned(id, 5);
        var form = new Form(new BalanceFields(Game).AddDefaultInventoryControls);
        form.Set($"{id}:", "1");
        form.Set($"{id}:", "12");
        Assert.Equal((12, 0), (counters.GetEarned(id), counters.GetSpent(id)));
    }

    /// <summary>Uploads a record to a server and returns its key.</summary>
    string Upload(string record)
    {
        // Each call makes a server over the same Cloud and connects it in place of the previous
        // one.
        var server = new GameServer(Cloud);
        Network.Connect(() => new InsideHandler(server, ServerSettings.InsideAddress));
        // Set by the callback when the transfer reports back. The list of the server is read only
        // after that.
        var isStored = false;
        GameDataTransfer.Instance.TransferToServer(Encoding.UTF8.GetBytes(record), true, true, true, _ => isStored = true);
        Until(() => isStored);
        return SaveCopyCalls.List(server)[^1].RecoveryLink[RecoveryManager.RecoveryURLPrefix.Length..];
    }

    [Fact]
    public void The_log_is_kept_with_the_console_closed_folded_filtered_and_bounded()
    {
        Use("Logging/Read Logs Here=on");
        // The messages below are written after the console was closed, and must still be
        // collected.
        console.CloseConsole();
        // Reading is already on. Starting it again must not record messages twice, or the repeat
        // counts below would be too high.
        DesignConsoleLoggingScreen.InitializeReadingLogs();
        Use("Logging/Clear Logs");
        // Equal messages in a row fold into the first and a line with their total, so three times
        // "bite" gives "repeated 3 times". The "<b>" must appear as written and not act as markup.
        foreach (var text in (string[])["bite", "bite", "bite", "<b>"])
            EngineLog.Write(LogLevel.Info, text);
        EngineLog.Write(LogLevel.Error, "snap");
        EngineLog.Write(LogLevel.Error, "snap");
        Use("Logging");
        Assert.Equal(["bite", "Last message repeated 3 times", "<b>", "Error: snap", "Last message repeated 2 times"], Lines);
        Set("Min Log Level", "Error");
        Assert.Equal(["Error: snap", "Last message repeated 2 times"], Lines);
        // No two messages are alike, so nothing folds. With "cast 1000" as the first line, casts
        // 1000 to 5999 remain, which makes 5000 lines; the older ones have been dropped.
        for (var i = 0; i < 6000; i++)
            EngineLog.Write(LogLevel.Info, $"cast {i}");
        Use("Logging");
        Assert.Equal((DesignConsoleLoggingScreen.Capacity, "cast 1000"), (Lines.Count(), Lines.First()));
    }

    [Fact]
    public void A_huge_file_shows_its_beginning_and_a_deleted_one_leaves_the_listing()
    {
        Launch("--test-device");
        var path = Path.Combine(ApplicationUtils.PersistentDataPath, "huge.txt");
        // Three megabytes, 3,145,728 characters of one byte each. The page may show 1,048,576 of
        // them after a first line that names the full size.
        File.WriteAllText(path, new string('x', 3 << 20));
        Use("Files/Browse Persistent Data/huge.txt/View File");
        Assert.Equal(
            ($"Showing the first megabyte of {3 << 20} bytes.", 1 << 20),
            (Lines.First(), Lines.Skip(1).Sum(static line => line.Length))
        );
        // The second Delete answers the question. Afterwards the folder's listing is open without
        // the file, and a single step back reaches "Files", so no page of the deleted file remains
        // in between.
        Use("Files/Browse Persistent Data/huge.txt/Delete File/Delete");
        Assert.False(File.Exists(path));
        Assert.DoesNotContain(Buttons, static title => title.Contains("huge.txt"));
        console.PopScreen();
        Assert.Equal("Files", console.CurrentScreen.WindowTitle);

        File.WriteAllText(path, "");
        Use("Files/Browse Persistent Data/huge.txt");
        // The file vanishes while its page is open. Viewing it must then report a failure on that
        // page and not open another one.
        File.Delete(path);
        Press("View File");
        Assert.Equal(("huge.txt", true), (console.CurrentScreen.WindowTitle, console.Form.Failure != null));
    }

    [Fact]
    public void The_inspector_edits_a_live_object_until_it_is_destroyed()
    {
        // The first "edit" opens the object and the second chooses one of its components. The
        // plain one is the transform, as the LocalScale row shows, and "edit#2" is the buoy.
        const string Page = "Browse Hierarchy/Marker/edit/edit#2/";
        Launch("--test-device");
        var buoy = new Buoy();
        var marker = Scenes.Persistent.Add(new SceneObject("Marker", buoy));
        // The second value in a row is one the field cannot take, such as "tall" or a broken piece
        // of JSON, and the first must survive it. The exception is Fittings, which is first set to
        // what it already holds. A value here may contain neither a slash nor an equals sign,
        // because Use splits steps at those.
        Check(
            (Page + "Height=2./Height=tall", () => buoy.Height, 2f),
            (Page + "Sign=null", () => buoy.Sign, null),
            (Page + "Fittings=Flag, Lamp/Fittings=Lamp", () => buoy.Fittings, Buoy.Marks.Lamp),
            (Page + """Paint={"r":1,"g":0.5,"b":0,"a":1}/Paint={"r":""", () => buoy.Paint, new Colour(1, .5f, 0)),
            ("""Browse Hierarchy/Marker/edit/edit/LocalScale={"x":2,"y":2,"z":2}""", () => marker.Transform.LocalScale, new Vector3(2)),
            ("Browse Hierarchy/Marker/active=off", () => marker.Active, false)
        );
        Use(Page);
        Assert.Contains("Broken=Sunk", Lines);
        // The page is still open on the object that is now gone. Redrawing it must leave a single
        // line that says so, without the old fields.
        marker.DestroyNow();
        console.Form.Refresh();
        Assert.Contains("has been destroyed", Assert.Single(Lines));
    }

    [Fact]
    public void A_material_takes_another_texture_and_shader_and_keeps_its_values()
    {
        const string Page = "Browse Hierarchy/Hull/edit/edit#2/Material :/Material Values/";
        Launch("--test-device");
        // Four bytes for each pixel, hence 4 for one pixel and 8 for two.
        Texture wood = new(1, 1, new byte[4]),
            tar = new(2, 1, new byte[8]);
        var (hull, keel) = (Material.Plain(wood), Material.Plain(tar, lit: false));
        // Keel has to be in the scene too, since the pages offer textures and shaders that some
        // object uses. The renderers need no mesh for this.
        Scenes.Persistent.Add(
            new SceneObject("Hull", new MeshRenderer(null!, hull)) { new SceneObject("Keel", new MeshRenderer(null!, keel)) }
        );
        // The hull is lit and the keel is not, so their shaders differ at first and choosing the
        // other is a real change. That row also reads the tint, to show that the material's values
        // outlast the new shader.
        Check(
            (Page + "picture :/Pick New Texture/Choose Keel", () => hull.Values.Single(value => value.Name == "picture").Content, tar),
            (Page + "Other Property=bend/Type=Matrix/Add Property", () => hull.Get<Matrix4x4>("bend"), Matrix4x4.Identity),
            (Page + "Shader :/Choose solid TEXTURED UNLIT", () => (hull.Shader, hull.Get<Vector4>("tint")), (keel.Shader, Vector4.One))
        );
    }

    [Fact]
    public void A_sprite_is_replaced_by_one_that_a_scene_shows()
    {
        Launch("--test-device");
        Picture sign = new(Sprite.OfEncoded("Slow", [], Vector2.One)),
            other = new(Sprite.OfEncoded("Wake", [], Vector2.One));
        // The spare object is there only to show the other sprite, so that the page can find it in
        // a scene and offer it.
        Scenes.Persistent.Add(new SceneObject("Signpost", sign) { new SceneObject("Spare", other) });
        // The filter is typed as "wak" and must find "Wake", so case does not count.
        Check(
            ("Browse Hierarchy/Signpost/edit/edit#2/Sprite : Slow/Pick New Sprite/Filter=wak/Choose Wake", () => sign.Sprite, other.Sprite)
        );
    }
}
