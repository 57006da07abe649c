/*
 * Checks platform helpers such as DeviceUID, ApplicationUtils and AudioUtil against a FakeDevice,
 * which the constructor installs as NativeBridge.Instance. xUnit builds a new instance of the
 * class per test case, so a case starts with an empty Calls list. A test sets what the device will
 * answer, calls the static helper, then compares the result, and often Calls, with what it
 * expects. Where an answer needs later frames, World.Step runs them.
 */
using Vantor.Config;
using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Util;

namespace Halvik.Tests;

public class DeviceTests : CleanTest
{
    readonly FakeDevice device = new() { UID = new("7f", OptedOut: true) };

    public DeviceTests() => NativeBridge.Instance = device;

    [Fact]
    public void Other_threads_wait_until_the_main_one_has_found_out_the_device_id()
    {
        var answer = ("", false);
        _ = Vantor.Util.ThreadingUtil.Instance;
        // Both answers must arrive before the thread ends. The main thread keeps stepping instead
        // of joining, because the device is asked there while the worker waits.
        var worker = new Thread(() => answer = (DeviceUID.GetCachedDeviceUID().ID, TestDevice.IsTestDevice()));
        worker.Start();
        while (worker.IsAlive)
            World.Step();
        Assert.Equal(("7f", true), answer);
        Assert.Equal(["device id on the main thread"], device.Calls);

        // The fake now throws when asked for an id. That failure is not cached: once an id exists,
        // the next non-blocking call finds it and keeps it.
        device.UID = null;
        DeviceUID.CacheDeviceUIDNow();
        Assert.False(DeviceUID.HasCachedDeviceUID);
        Assert.Null(DeviceUID.GetDeviceUIDNonBlocking());
        device.UID = new("80");
        Assert.Equal("80", DeviceUID.GetDeviceUIDNonBlocking()!.ID);
        Assert.True(DeviceUID.HasCachedDeviceUID);
    }

    [Fact]
    public void All_ids_are_known_by_name()
    {
        // An entry splits at its first colon, so "a:b:c" gives "a" and "b:c". Entries without a
        // colon are dropped, and the later "adid" wins.
        device.AllIDs = ["adid:1", "", "nameless", "a:b:c", "adid:1234"];
        Assert.Equal(new Dictionary<string, string> { ["adid"] = "1234", ["a"] = "b:c" }, DeviceUID.GetAllDeviceIDs());
    }

    [Theory]
    [InlineData(null, true, false)]
    [InlineData("", true, false)]
    [InlineData("https://halvik.example/news?a=1", true, true)]
    [InlineData("mailto:support@halvik.example", true, true)]
    [InlineData("file:///etc/passwd", false, false)]
    [InlineData("steam://run/1", false, false)]
    [InlineData("halvik.example", false, false)]
    public void Only_web_and_mail_addresses_leave_the_game(string? url, bool succeeds, bool opens)
    {
        EngineLog.PrintFrom = LogLevel.Error;
        // Null and empty count as success although nothing is opened. A refused scheme must not
        // reach the device at all.
        Assert.Equal(succeeds, ApplicationUtils.OpenURL(url));
        Assert.Equal(opens ? [$"open {url}"] : [], device.Calls);
    }

    [Fact]
    public void The_answer_to_a_native_dialog_comes_in_a_later_frame()
    {
        // The fake looks up the object "Zereze" by name to deliver its answer, so the instance is
        // created first.
        _ = Zereze.Instance;
        var pressed = -1;
        NativeDialog.Show("Storm", "Row home?", ["Yes", "No"], index => pressed = index);
        // The fake has already answered inside Show, yet the callback must not have run. Its
        // answer is the last button, index 1 of two.
        Assert.Equal(-1, pressed);
        World.Step();
        World.Step();
        Assert.Equal(1, pressed);
    }

    [Fact]
    public void Other_music_is_told_only_when_it_changes()
    {
        var told = new List<bool>();
        AudioUtil.OtherAppPlayingAudioChanged += told.Add;
        AudioUtil.Initialize();
        device.IsOtherMusicActive = true;
        // Music is already on at the first return of focus, which is a change from false to true.
        // The second return finds the same value and tells nobody.
        for (var i = 0; i < 2; i++)
        {
            App.SetFocus(false);
            App.SetFocus(true);
        }
        Assert.Equal([true], told);
    }

    [Fact]
    public void Flat_remote_values_become_dictionaries()
    {
        var values = new ObjectDictionary();
        FirebaseRemoteConfigUtil.Put(values, "x__y", 5);
        FirebaseRemoteConfigUtil.Put(values, "a__b__c", 1);
        Assert.Equal("""{"x":{"y":5},"a":{"b":{"c":1}}}""", values.ToJson());
        // A plain value replaces a whole dictionary: "x" loses {"y":5}, and "a__b" swaps {"c":1}
        // for 2.
        FirebaseRemoteConfigUtil.Put(values, "x", 1);
        FirebaseRemoteConfigUtil.Put(values, "a__b", 2);
        // Text that parses as JSON is stored as its value, other text as it stands.
        FirebaseRemoteConfigUtil.AddToDictionary(values, "list", "[1, 2]");
        FirebaseRemoteConfigUtil.AddToDictionary(values, "text", "{ not json");
        Assert.Equal("""{"x":1,"a":{"b":2},"list":[1,2],"text":"{ not json"}""", values.ToJson());
    }

    /// <summary>
    /// The region is the part after the hyphen, even behind the unknown language "qq". An empty or
    /// absent region gives US.
    /// </summary>
    [Theory]
    [InlineData("de-DE", "DE")]
    [InlineData("qq-CH", "CH")]
    [InlineData("en-", "US")]
    [InlineData("sv", "US")]
    public void A_country_is_found_even_for_a_language_that_nobody_speaks_there(string culture, string country) =>
        Assert.Equal(country, MobileCurrentRegion.GetRegion(culture).TwoLetterISORegionName);
}
