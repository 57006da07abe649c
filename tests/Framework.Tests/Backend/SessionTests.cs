/*
 * Plays whole runs of the program against a fake server. Start saves what the previous run left,
 * begins afresh and initializes Orvane, which sends the first report; its reply is handled only
 * when the test steps the World or lets time pass. Tests then look at the notifications in
 * results, the logged errors and the reports that the server noted. Files and preferences last
 * from one Start to the next within a test, so the order of the starts matters. The last two tests
 * check plain text conversions and need no run.
 */
using System.Security.Cryptography;
using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Orvane.Reward;
using Vantor.Util;

namespace Halvik.Tests;

public sealed class SessionTests : CleanTest
{
    /// <summary>
    /// User42 is one segment of a reply in hex: type 02, a length of 8 and the user id 42 in eight
    /// bytes. The closing 00 is left to the test.
    /// </summary>
    const string Key = "key",
        User42 = "02 00000008 000000000000002A";

    /// <summary>
    /// Holds the user info of the session notifications of the current run, so its count tells how
    /// many exchanges have ended.
    /// </summary>
    readonly List<ObjectDictionary> results = [];
    readonly List<string> errors = [];
    /// <summary>
    /// Set by Start, so Reports and LastReport can be used only after it.
    /// </summary>
    FakeServer server = null!;

    /// <summary>
    /// The spaces only set the fields apart for the reader and must go before the conversion.
    /// </summary>
    static byte[] Hex(string text) => Convert.FromHexString(text.Replace(" ", ""));

    static byte[] Config(string name) => AppConfig.Encode(new() { ["app"] = new ObjectDictionary { ["name"] = name } }, Key);

    /// <summary>
    /// Grants user 42 and instance 7 and carries settings with the id 3, by default ones whose name
    /// is live, to tell them from the default file.
    /// </summary>
    static byte[] Welcome(byte[]? config = null) =>
        new ResponseWriter().AddIDs(42, 7).AddConfiguration(new(3, config ?? Config("live"))).ToArray();

    static string? ConfigName => Orvane.Instance!.GetAppDictionary().Get<string>("name");
    static (ulong User, ulong Instance) IDs =>
        (RequestParameters.Instance.UserID, Orvane.Instance!.GetAppInstanceManager().GetCurrentAppInstanceID());

    /// <summary>
    /// Filters by path, because the inbox sends its requests to the same server.
    /// </summary>
    List<FakeServer.Request> Reports => server.Requests.FindAll(static request => request.Path == SessionControl.Path);
    OrderedDictionary<string, string> LastReport => SessionControl.ReadReport(Reports[^1].Body).Parameters;

    /// <summary>A new run of the program, up to the moment when its first report is on the way.</summary>
    void Start(byte[] reply, Action? before = null)
    {
        // Preferences must be saved before the fresh start, or the new run would not find what the
        // last one set.
        Preferences.Save();
        StartAfresh();
        (Clock.IsStepped, EngineLog.PrintFrom) = (true, LogLevel.Exception);
        results.Clear();
        errors.Clear();
        EngineLog.LineLogged += line => errors.AddRange(line.Level == LogLevel.Error ? [line.Text] : []);
        NativeBridge.Instance = new FakeDevice { UID = new("uid"), AllIDs = ["androidID:device", "androidAdID:"] };
        NotificationCenter.DefaultCenter.AddObserver(Heard, Orvane.SessionControlResponseNotification);
        // The inbox gets a valid empty list, so that the reply under test reaches only the
        // reports.
        server = new(request => FakeServer.Reply(request.Path == InboxManager.Path ? """{"messages": []}"""u8.ToArray() : reply));
        // Runs when the device and the server are in place but before the first report, so it can
        // still change the network or the parameters for it.
        before?.Invoke();
        Orvane.Initialize(Key, AppConfig.WriteDefaultFile(Config("default")), null, "game", "release", AppStore.Google, 0x1234);
    }

    void Heard(Notification note) => results.Add(note.UserInfo!);

    [Fact]
    public void The_second_start_begins_with_the_ids_and_the_settings_of_the_first()
    {
        Start(Welcome());
        // The reply has not been handled yet, so the name comes from the default file and there
        // are no settings from the server.
        Assert.Equal(("default", null), (ConfigName, Orvane.Instance!.GetConfig(mustUseNonCached: true)));
        // The last two of these bytes are the build number 0x1234 given to Initialize.
        Assert.Equal(Hex("05 00 1234"), Reports[0].Body[..4]);
        Assert.Equal(
            "testDevice contentUseHttps optout appID build store version deviceType osVersion screenWidth screenHeight deviceWidth deviceHeight "
                + "androidID needAppConfig",
            string.Join(' ', LastReport.Keys)
        );
        World.Step();
        var stored = File.ReadAllBytes(DataFolder.File("RequestParameters.mvd"));
        // The file begins with four bytes holding 1, then eight for the user id 42 and four for
        // the settings id 3.
        Assert.Equal((24, "00000001000000000000002A00000003"), (stored.Length, Convert.ToHexString(stored, 0, 16)));

        // This server sends nothing back, so the ids and the live settings can only come from the
        // disk.
        Start([], () => RequestParameters.Instance.IsEeaUser = true);
        Assert.Equal(("live", (42ul, 7ul)), (ConfigName, IDs));
        Assert.Equal(
            ("42", "7", "3", "1.7"),
            (LastReport["userID"], LastReport["appInstanceID"], LastReport["appConfigID"], LastReport["version"])
        );
        Assert.DoesNotContain("androidID", LastReport.Keys);

        // With another OS value the user id stays, but the stored instance id is given up, and the
        // empty reply brings no new one.
        Preferences.SetText("OSOverride", "true");
        Preferences.SetText("OSValue", "99");
        Start([]);
        Assert.Equal((42ul, 0ul), IDs);
    }

    /// <summary>
    /// Older games and servers use this format, and a round trip would not notice a change, as both sides share one codec.
    /// </summary>
    [Fact]
    public void Fields_keep_their_order_on_the_wire()
    {
        var report = SessionControl.WriteReport(0x19E8A1B2C00, [new("userID", "42"), new("version", "1.7")]);
        // The time takes eight bytes. Names and values follow, each behind a two-byte length, so
        // 0002 3432 is the text 42. The head in front is not compressed and must be cut off first.
        Assert.Equal(
            Hex("0000019E8A1B2C00 0006757365724944 00023432 000776657273696F6E 0003312E37 0000 00"),
            GZipUtil.Decompress(report[OrvaneWire.HeadLength..])
        );
        // The settings segment is 6 bytes long: four for the id 3 and two for the data AABB.
        Assert.Equal(
            Hex(User42 + "03 00000008 0000000000000007 04 00000006 00000003 AABB 05 00000008 0000019E8A1B2C00 00"),
            new ResponseWriter().AddIDs(42, 7).AddConfiguration(new(3, [0xAA, 0xBB])).AddTime(0x19E8A1B2C00).ToArray()
        );
    }

    [Theory]
    [InlineData("RequestParameters.mvd", 0, 7)]
    [InlineData("appInstanceManager.mvd", 42, 0)]
    public void A_damaged_id_file_costs_its_id_and_nothing_else(string name, ulong user, ulong instance)
    {
        Start(Welcome());
        World.Step();
        var sound = File.ReadAllBytes(DataFolder.File(name));
        // Inverts one byte per copy, at each position in turn. A file cut by one byte and an empty
        // one are added below.
        var flipped = Enumerable
            .Range(0, sound.Length)
            .Select(at => sound.Select((value, i) => (byte)(i == at ? ~value : value)).ToArray());
        foreach (var damaged in flipped.Append(sound[..^1]).Append([]))
        {
            File.WriteAllBytes(DataFolder.File(name), damaged);
            Start(Welcome());
            // Checked before any step, so the ids come from the files and not from the new reply.
            // The file that was left alone must still give its id.
            Assert.Equal((user, instance), IDs);
            Assert.NotEmpty(errors);
        }
        // Only now is the last reply handled, and it writes the damaged file again just as it was.
        World.Step();
        Assert.Equal(sound, File.ReadAllBytes(DataFolder.File(name)));
    }

    /// <summary>
    /// Rows give a reply, the user id that must result and a part of the error, or null for
    /// success. The unknown type 09 is skipped. A segment of the wrong size is reported, but those
    /// after it still count. A reply that ends without 00 is told as No Connection even though its
    /// user id was taken. Bad lengths, a repeated user segment and 100 segments end the reading
    /// with an error.
    /// </summary>
    public static TheoryData<string, ulong, string?> Replies =>
        new()
        {
            { User42 + "00", 42, null },
            { "09 00000002 AABB" + User42 + "00", 42, null },
            { "01 0000000A 0008 4261642061757468  01 00000003 0001 78  00", 0, "Bad auth\r\nx" },
            { "02 0000000C 0000000000000001 00000000" + User42 + "00", 42, "Error reading response: 2" },
            { "04 00000002 0001" + User42 + "00", 42, "Error reading response: 4" },
            { "", 0, "No Connection" },
            { User42, 42, "No Connection" },
            { "02 0000", 0, "Response not long enough. Length = 3; Remaining = 2" },
            { "02 FFFFFFFF 00", 0, "Invalid segment length: -1" },
            { "04 7FFFFFFF 00", 0, "Segment longer than remaining response. Length = 2147483647; Remaining = 1" },
            { User42 + User42 + "00", 42, "Client Error: " },
            { string.Concat(Enumerable.Repeat("09 00000000", 100)) + "00", 0, "More than 100 responses" },
        };

    [Theory]
    [MemberData(nameof(Replies))]
    public void Every_reply_ends_in_one_notification(string reply, ulong user, string? error)
    {
        Start(Hex(reply));
        Pass(1);
        var told = Assert.Single(results).Get<string>(Orvane.ErrorKey);
        Assert.Equal((user, error == null), (RequestParameters.Instance.UserID, told == null));
        // For a success this holds for any text, so the line before does the checking there.
        Assert.Contains(error ?? "", told ?? "");
        // None of these replies leaves an id file, not even those that set the user id.
        Assert.False(File.Exists(DataFolder.File("RequestParameters.mvd")));
    }

    [Fact]
    public void Settings_that_cannot_be_read_leave_the_old_ones()
    {
        // 100 MB of zeros pack into very little, and the right key lets them pass decryption, so
        // only their unpacked size can stop them.
        var bomb = EncryptionUtil.EncryptData(GZipUtil.Compress(new byte[100 << 20]), Key, PaddingMode.Zeros)!;
        Start(Welcome());
        World.Step();
        foreach (var config in (byte[][])[AppConfig.Encode([], "another key"), Config("cut")[..^5], bomb])
        {
            errors.Clear();
            server.Answer = _ => FakeServer.Reply(new ResponseWriter().AddConfiguration(new(4, config)).ToArray());
            var allocated = GC.GetAllocatedBytesForCurrentThread();
            Orvane.Instance!.Send();
            World.Step();
            // Bounds what this thread allocates to 50 MB, so unpacking has to stop long before the
            // 100 MB are reached.
            Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - allocated, 0, 50 << 20);
            Assert.StartsWith("Error loading new config: ", Assert.Single(errors));
            // The id stays 3 as well, so the unreadable settings 4 do not count as received.
            Assert.Equal(("live", 3), (ConfigName, Orvane.Instance.AppConfigID));
        }
        // The stored copy must have survived too, as this start gets no settings.
        Start([]);
        Assert.Equal("live", ConfigName);
    }

    /// <summary>
    /// The reply arrives after the given latency. At 25 seconds it still succeeds, but its time is
    /// too old to be used.
    /// </summary>
    [Theory]
    [InlineData(19, true)]
    [InlineData(25, false)]
    public void Only_a_quick_reply_sets_the_clock(float seconds, bool isSet)
    {
        Start(
            new ResponseWriter().AddTime(4_000_000_000_000).ToArray(),
            () => (Network.Condition, Network.SlowLatency) = (NetworkCondition.Slow, seconds)
        );
        ThreadingUtil.Instance.RunLater(new OrvaneClient().Send(30));
        Pass(26);
        Assert.False(results[^1].ContainsKey(Orvane.ErrorKey));
        // 4,000,000,000,000 milliseconds after the start of 1970 fall in the year 2096, which no
        // real clock shows here.
        Assert.Equal(isSet, TimeUtil.CurrentDate.Year == 2096);
    }

    [Fact]
    public void Reports_go_out_every_five_minutes_at_pause_resume_and_the_end_but_not_for_another_window()
    {
        Start(Welcome());
        // With game time standing still, the schedule must run on unscaled time.
        Clock.TimeScale = 0;
        Pass(299);
        // Losing the focus alone sends nothing, and 299 seconds are still short of the 300 of the
        // schedule.
        App.SetFocus(false);
        Assert.Single(results);
        Pass(2);
        Assert.Equal(2, results.Count);

        // Pausing sends the third report, and the schedule adds none during the 400 seconds that
        // follow.
        App.SetPaused(true);
        Pass(400);
        Assert.Equal(3, results.Count);
        App.SetPaused(false);
        Assert.Equal(4, Reports.Count);
        Pass(1);

        App.RaiseQuitting();
        // The last report is handed over as unfinished work, which quitting has to wait for. One
        // step completes it.
        Assert.Contains(App.FinishBeforeQuit, work => !work.IsDone);
        World.Step();
        Assert.Equal(5, results.Count);
        Assert.All(App.FinishBeforeQuit, work => Assert.True(work.IsDone));
    }

    [Fact]
    public void Stop_right_after_Start_replaces_the_exchange_by_a_short_one()
    {
        // The latency of 6 seconds is longer than the exchange sent at the pause may take. The
        // first exchange is dropped without a notification, so the single result is the timeout of
        // the second.
        Start(Welcome(), () => (Network.Condition, Network.SlowLatency) = (NetworkCondition.Slow, 6));
        Orvane.Instance!.Pause();
        Pass(400);
        Assert.Equal(2, Reports.Count);
        Assert.Equal("Request Error downloading App Config: Request timeout", Assert.Single(results)[Orvane.ErrorKey]);
    }

    [Fact]
    public void An_exchange_that_the_schedule_started_is_left_alone()
    {
        Start(Welcome());
        World.Step();
        Network.Condition = NetworkCondition.Slow;
        // Passing the five minutes starts the second report, which hangs in the slow network.
        // Neither Send nor Pause may replace it or add another.
        Pass(301);
        Orvane.Instance!.Send();
        Orvane.Instance.Pause();
        Pass(400);
        Assert.Equal((2, 2), (Reports.Count, results.Count));
    }

    [Fact]
    public void A_report_that_cannot_be_built_keeps_a_single_schedule()
    {
        // A value has a two-byte length, which ends at 65,535, so 70,000 characters make the
        // report fail before anything is sent.
        Start(Welcome(), () => RequestParameters.Instance.SetParameter("long", new('x', 70_000)));
        Assert.StartsWith("Client Error: ", Assert.Single(results).Get<string>(Orvane.ErrorKey));
        Pass(100);
        Orvane.Instance!.Send();
        // The results are the failures at the start, at Send after 100 seconds and 300 seconds
        // later. A timer left over from the start would add a fourth in between.
        Pass(301);
        Assert.Equal(3, results.Count);
    }

    sealed class Rewards : OrvaneRewardManager
    {
        public List<OrvaneReward> Received { get; } = [];

        protected override void ReceiveAndShowReward(OrvaneReward reward) => Received.Add(reward);

        protected override void ReceiveReward(int amount) { }
    }

    [Fact]
    public void A_reward_is_handed_over_a_frame_later()
    {
        // The 11 bytes are a two-byte length, the letter p and an eight-byte amount, where 32 in
        // hex is 50.
        Start(Hex("08 0000000B 0001 70 0000000000000032 00"));
        var rewards = Scenes.Persistent.Add(new SceneObject("Rewards")).Add<Rewards>();
        World.Step();
        // The exchange has ended, but the reward waits for the next step.
        Assert.Equal((1, 0), (results.Count, rewards.Received.Count));
        World.Step(2);
        Assert.Equal([new("p", 50)], rewards.Received);
    }

    [Fact]
    public void Pushes_turn_themselves_on_only_once()
    {
        Start([]);
        Assert.False(PushManager.Instance!.PushesEnabled);
        PushManager.Instance.AutoEnablePushes();
        Assert.True(PushManager.Instance.PushesEnabled);
        // The switch was turned off by hand, and the next start must not turn it on again.
        PushManager.Instance.PushesEnabled = false;
        Start([]);
        PushManager.Instance.AutoEnablePushes();
        Assert.False(PushManager.Instance.PushesEnabled);
    }

    /// <summary>
    /// Each of the first four parts takes one byte, so 1.7 becomes 01 07 00 00. A leading v and the
    /// parts after the fourth are ignored, and a part above 255 counts as 0. Going back drops zeros
    /// at the end but keeps those in between.
    /// </summary>
    [Theory]
    [InlineData("1.7.0", 0x01070000, "1.7")]
    [InlineData("v2.0.1.4.9 beta", 0x02000104, "2.0.1.4")]
    [InlineData("1.256", 0x01000000, "1")]
    [InlineData("99999999999", 0, "0")]
    [InlineData(null, 0, "0")]
    public void Versions_become_four_bytes(string? text, long code, string back) =>
        Assert.Equal((code, back), (AppInstance.EncodeVersion(text), AppInstance.DecodeVersion(code)));

    /// <summary>
    /// A repeated name without a value replaces the earlier one, so the source becomes empty, which
    /// differs from a missing source. Only an empty referrer counts as direct.
    /// </summary>
    [Theory]
    [InlineData("utm_source=store&utm_medium=banner&x=1", "store / banner")]
    [InlineData("utm_source=a&utm_source", " / (no medium)")]
    [InlineData("x=1", "(no source) / (no medium)")]
    [InlineData("", "(direct) / (none)")]
    public void A_referrer_is_told_by_source_and_medium(string referrer, string told) =>
        Assert.Equal(told, OrvaneBehaviour.FormatReferrer(referrer));
}
