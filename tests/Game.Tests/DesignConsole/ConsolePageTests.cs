/*
 * Walks through the console in the way a tester would and checks what each control does to the
 * running game. Launch brings the game up with stepped time, Use closes any open console and
 * follows a path of steps from the first page, and Check runs a table of such paths, reading a
 * value before and after each. The console field holds the console that Use opened last, and the
 * helpers that read rows depend on it. Game state is kept from one Use to the next within a test,
 * so the order of rows and calls matters.
 */
using Halvik.Desktop;
using Halvik.Tests.Saving;
using Vantor.DesignConsole;
using Vantor.Engine;
using Vantor.Engine.Graphics;
using Vantor.Engine.Interface;
using Vantor.Util;

namespace Halvik.Tests;

/// <summary>
/// Uses the console as a tester would, over the real catalogue. Steps are separated by "/": "Label" presses, "Label=value" sets.
/// </summary>
public sealed partial class ConsolePageTests : DeviceTest
{
    /// <summary>
    /// Each path chooses or opens what the rows need before their own step. The starred names are
    /// labels to be pressed as they stand, one for each level of "Population.Default.Large".
    /// </summary>
    const string Custom = "Graphics/Quality Level=Custom/",
        Large = "VeveduZoz/Browse App Values/Population.*/Default.*/Large/";
    const string Bass = "VeveduZoz/Browse Fish/largemouthbass/";

    /// <summary>
    /// Assigned by Use and null until then, so the helpers that read or press rows need a Use
    /// before them unless the test sets the field itself.
    /// </summary>
    DesignConsoleDisplayer console = null!;

    static GameplayConfigurationConstants Tuning => GameplayConfigurationConstants.Instance;
    static QualityLevel Quality => QualitySettings.Current;
    /// <summary>
    /// Looked up at each read, because reloading the catalogue replaces its objects and a kept fish
    /// would go on showing the old values.
    /// </summary>
    static Fish LargemouthBass => VeveduZoz.Instance.Fish.Get("largemouthbass")!;
    static double LargeShare => VeveduZoz.Instance.GetValue("Population.Default.Large", null, -1);
    /// <summary>
    /// Gives an empty text when nothing is scheduled, which is what the row for "Cancel all"
    /// expects.
    /// </summary>
    static string Pending =>
        string.Join(", ", LocalNotificationManager.ScheduledLocalNotifications!.Select(static pending => pending.Body));
    /// <summary>
    /// Throws unless exactly one lake is loaded, so a test must load the scene and wait for it
    /// first.
    /// </summary>
    static LakeController Lake => Scenes.FindAll<LakeController>().Single();

    IEnumerable<string> Buttons => console.Form.Rows.Where(static row => row.Kind == RowKind.Button).Select(static row => row.Label);

    /// <summary>
    /// Can be called again within a test to play the next start of the game. Without the option for
    /// test devices the console stays unavailable. Time is stepped from here on, so it advances
    /// under the control of the test.
    /// </summary>
    void Launch(params string[] options)
    {
        Start();
        Clock.IsStepped = true;
        OutsideWorld.Connect(Options.Parse(options));
        VeveduZoz.Reinitialize();
        GameplayConfigurationConstants.Initialize();
        GameFeatures.Register();
        AppMainScreen.Install();
    }

    /// <summary>Goes through pages and rows, beginning with the first page.</summary>
    void Use(string steps)
    {
        // A game that the test has launched itself is kept. Only when the console is not available
        // does Use launch one, so short tests can start with it directly.
        if (!DesignConsoleToggler.DesignConsoleEnabled)
            Launch("--test-device");
        // Leaves an open console by going back through its screens and not by closing it, since
        // closing also writes the slot in use. Another is then opened, so each path begins at the
        // first page.
        for (console = DesignConsoleToggler.DisplayDesignConsole()!; console.IsRunning; )
            console.PopScreen();
        console = DesignConsoleToggler.DisplayDesignConsole()!;
        // Empty steps are dropped, so an empty path just opens the first page. A step with exactly
        // one equals sign sets a row, and "Custom Player Key=" sets it to an empty text; any other
        // step is a press.
        foreach (var step in steps.Split('/', StringSplitOptions.RemoveEmptyEntries))
        {
            Assert.True(
                step.Split('=') is [var label, var value] ? console.Form.Set(label, value) : console.Form.Press(step),
                $"No {step} in {steps}"
            );
            Assert.Null(console.Form.Failure);
        }
        // Redraws once more so that the rows show what the last step brought about.
        console.Form.Refresh();
    }

    /// <summary>Checks rows, each of which passes only when its steps changed what it reads.</summary>
    void Check(params (string Steps, Func<object?> Read, object? Expected)[] table)
    {
        // The expected values were computed when the caller built the table, before any row ran.
        // They are compared as objects, so the type counts too: 5 is not equal to 5f. Putting the
        // steps into the comparison makes a failure name its row.
        foreach (var (steps, read, expected) in table)
        {
            Assert.False(Equals(expected, read()), $"{steps} has nothing to change.");
            Use(steps);
            Assert.Equal((steps, expected), (steps, read()));
        }
    }

    /// <summary>
    /// The order of rows carries meaning. Fish weight is hidden early on, saved to slot 1, reset,
    /// and brought back by loading that slot, and only then is the slot cleared. The fish named Bob
    /// gets its own name back from the reload that follows.
    /// </summary>
    [Fact]
    public void Controls_change_the_game()
    {
        Launch("--test-device");
        string? link = null;
        // Catches the address that the simulated opening hands to the game.
        Zereze.Instance.OnHandleURL += url => link = url;
        // Many rows ask for more than is allowed and expect the limit: time scale 9 gives 5, and
        // an override of 999 gives 100. Three hours forward and a day back make 10,800 - 86,400 =
        // -75,600 seconds. The clock row adds half a second so that a time just short of 23:59:30
        // is not read as :29. "2 +" is an unfinished formula, so "2 + FishSize" stays in force and
        // gives 3 for a large fish.
        Check(
            ("Time/Time Scale=9", () => Clock.TimeScale, 5f),
            ("Time/Reset Time Scale", () => Clock.TimeScale, 1f),
            ("Time/Add 1 Hour/Add 1 Hour/Add 1 Hour/Subtract 1 Day", () => Tuning.LocalTimeSecondsOffset, -75_600f),
            ("Time/Reset Time Offset", () => Tuning.LocalTimeSecondsOffset, 0f),
            ("Time#2/Day Offset=-3", () => Tuning.LocalTimeSecondsOffset, -259_200f),
            ("Time#2/Use Local Device Time=on", () => GameTime.UsingDeviceTime, true),
            ("Time/Set to 11:59:30 PM", () => $"{GameTime.Now.ToLocalTime().AddSeconds(.5):HH:mm:ss}", "23:59:30"),
            ("Graphics/Show Frame Rate=on", () => FrameRateDisplayer.Active?.RC, .2f),
            ("Graphics/Frame rate updating=Smoother", () => FrameRateDisplayer.Active?.RC, 2f),
            ("Graphics/Show Frame Rate=off", () => FrameRateDisplayer.Active, null),
            (Custom + "Anti Aliasing=8X", () => Quality.AntiAliasing, 8),
            (Custom + "Texture Quality=Eighth Res", () => Quality.TextureLimit, 3),
            (Custom + "Anistropic Textures=ForceEnable", () => Quality.AnisotropicFiltering, AnisotropicFiltering.ForceEnable),
            (Custom + "Realtime Reflection Probes=off", () => Quality.RealtimeReflections, false),
            (Custom + "Billboards Face Camera=on", () => Quality.BillboardsFaceCamera, true),
            (Custom + "Shadow Projection=StableFit", () => Quality.ShadowProjection, ShadowProjection.StableFit),
            (Custom + "Shadow Distance=150", () => Quality.ShadowDistance, 150f),
            (Custom + "V Sync Count=2", () => Quality.VSyncCount, 2),
            (Custom + "LOD Bias=0.5", () => Quality.LodBias, .5f),
            (Custom + "Max LOD Level=3.5", () => Quality.MaximumLodLevel, 3),
            ("Other/Pretend connection is cellular=on", () => ApplicationUtils.InternetReachability, Reachability.Carrier),
            ("Reachability/Network Reachability Override=NotReachable", () => Tuning.OverrideReachability, Reachability.None),
            ("Reachability/Network Reachability Override=[Unset]", () => Tuning.OverrideReachability, null),
            ("Other/(30sec)/(60sec)", () => Pending, "Test notification body: 60sec"),
            ("Other/Cancel all", () => Pending, ""),
            ("Other/Use Raw API=on/(+5hr)", () => Pending, "Test notification body: 5hr"),
            ("Other/Clear Player Preferences", () => Preferences.Has("DesignConsole"), false),
            ("Volume/Music=-12", () => SoundManager.Volumes[SoundCategory.Music], -12f),
            ("Game Play/Hide 3D UI Elements=on", () => Tuning.HideFishing3DUI, true),
            ("Game Play/Hide Fish Weight=on", () => Tuning.HideFishWeight, true),
            ("Game Play/Allow access to beta lakes=on", () => Tuning.ShowBetaLakesInNonBeta, true),
            ("Game Play/Fishing/Big Jump Duration=2.5", () => Tuning.FishBigJumpDuration, 2.5f),
            ("Game Play/Camera Controls/FOV#3=30", () => Tuning.CameraFightingZoomFOV, 30f),
            (
                "Game Play/Fishing/Generate Name/Generate Name/Generate Name",
                () => console.Form.Rows.TakeLast(3).Where(row => row.Kind == RowKind.Text).Distinct().Count(),
                3
            ),
            ("Simulate URL/mvhalvik=mvhalvik:codes?A/Simulate Opening URL", () => link, "mvhalvik:codes?A"),
            (Large + "Override/Override=0.25", () => LargeShare, .25),
            (Large + "Larger Values/Negative Values/Override=-99", () => LargeShare, -10.0),
            (Large + "Positive values only", () => LargeShare, 10.0),
            ("VeveduZoz/Browse App Values", () => Buttons.Count(title => title == "<color=red><i>Population.*</i></color>"), 1),
            (Large + "Override=999", () => LargeShare, 100.0),
            (Large + "Remove Override", () => Tuning.DesignConsoleValueOverrides.Count, 0),
            (Bass + "IdleSpeed=2 + FishSize/IdleSpeed=2 +", () => LargemouthBass.IdleSpeed[new FishSize(FishSize.Level.Large, 0)], 3f),
            (Bass + "Jump Count=7/Jump Count=-1", () => LargemouthBass.JumpCount, 7f),
            (Bass + "Name=Bob", () => LargemouthBass.Name, "Bob"),
            ("VeveduZoz/Reload Vevedu Zoz", () => LargemouthBass.Name, "Largemouth Bass"),
            (
                "VeveduZoz/Browse Lakes/lakePowell/LegendaryPercent=0.5",
                () => VeveduZoz.Instance.Lakes.Get("lakePowell")!.LegendaryPercent,
                .5f
            ),
            ("VeveduZoz/Revert to built in file", () => VeveduZoz.Instance.Lakes.Get("lakePowell")!.LegendaryPercent < .5f, true),
            ("Save:/Slot 1/Save current", () => GameplayConfigurationConstantsManager.GetSaveFileExists(1), true),
            ("Save:/Reset To Defaults", () => Tuning.HideFishWeight, false),
            ("Save:/Slot 1/Load configuration", () => Tuning.HideFishWeight, true),
            ("Save:/Slot 1/Clear this slot", () => GameplayConfigurationConstantsManager.GetSaveFileExists(1), false),
            ("Save:/Slot 3/Use slot", () => SlotScreens.SlotInUse, 3),
            ("Save: Writing to slot 3/Disable Autosave", () => SlotScreens.SlotInUse, -1),
            (
                "Quick Start",
                () => (Game.GameData.Player.Level, Game.Currency.Basic.Balance, Game.Currency.Premium.Balance),
                (10, 2000, 2000)
            )
        );
    }

    [Fact]
    public void Controls_change_the_outing()
    {
        Launch("--test-device");
        Scenes.Load(LakeController.SceneName);
        // The page for the scene exists only once the lake has its design screen. Weather and
        // water are then set to known values, because Check refuses a row whose result is already
        // there.
        Until(() => Scenes.FindAll<LakeController>().Any(static lake => lake.HasDesignScreen));
        (Lake.Game.Weather, Lake.Game.WaterCondition) = (WeatherType.Sunny, WaterConditionType.Clear);
        var hotspot = Lake.LakeCastArea.SecretHotspot;
        // Three rows share the label W, and the numbers after # tell them apart. The blur row
        // expects the setting to be on while the effect itself is still off. Catching the shark
        // comes last, since the lines below look at the phase it leads to.
        Check(
            ("Current Scene/Weather=HeavyRain", () => (Lake.Game.Weather, SceneLight.Raining), (WeatherType.HeavyRain, true)),
            ("Current Scene/Water Conditions=Murky", () => Lake.Game.WaterCondition, WaterConditionType.Murky),
            ("Current Scene/Move Secret Hotspot", () => Lake.LakeCastArea.SecretHotspot == hotspot, false),
            ("Current Scene/Show underwater blur=on", () => (Tuning.ShowBlur, Lake.WaterTransition.Get<Blur>()!.Enabled), (true, false)),
            ("Current Scene/Wind/W=-1/W#2=-1/W#3=-1", () => SceneLight.Wind.W, -1f),
            ("Current Scene/Wind/View vertex colors", () => Lake.Camera3D.ShowsVertexColours, true),
            ("Current Scene/Fish Bucket/Make Sharks Appear Here", () => Lake.Game.Location.HasSharkEncounter(), true),
            (
                "Current Scene/Fish Bucket/ID=bullshark/Catch This Fish Now",
                () => Game.GameData.Fish.LastFishCaught?.Fish.FishID,
                "bullshark"
            )
        );
        // Neither the welcome that was under way nor anything else takes the catch away.
        World.Step(300);
        Assert.IsType<FishCaughtPhase>(Lake.Input.CurrentPhase);
    }

    /// <summary>
    /// Sets each slider to its lowest value and counts the float fields that then differ from a new
    /// set of defaults. Two sliders on one field would make that count smaller than the number of
    /// sliders. So would a slider whose minimum equals its default, which a new slider has to
    /// avoid.
    /// </summary>
    [Theory]
    [InlineData("Game Play/Camera Controls")]
    [InlineData("Game Play/Fishing")]
    public void Every_tuning_slider_has_a_value_of_its_own(string page)
    {
        Use(page);
        var fields = typeof(GameplayConfigurationConstants).GetFields().Where(static field => field.FieldType == typeof(float)).ToList();
        var sliders = console.Form.Rows.Where(static row => row.Kind == RowKind.Slider).ToList();
        // Sliders with the same label are addressed by number, counted from 1, while the index
        // counts from 0.
        foreach (var same in sliders.GroupBy(static row => row.Label))
        foreach (var (i, slider) in same.Index())
            console.Form.Set($"{slider.Label}#{i + 1}", $"{slider.Min}");
        var defaults = new GameplayConfigurationConstants();
        Assert.Equal(sliders.Count, fields.Count(field => !Equals(field.GetValue(Tuning), field.GetValue(defaults))));
    }

    [Fact]
    public void No_page_of_the_catalogue_or_the_device_fails()
    {
        foreach (var page in (string[])["Version Info", "System Info", "Fonts/Font:"])
            Use(page);
        Use("VeveduZoz");
        // The list is fixed beforehand, because Buttons follows the page that is open and would
        // change during the visits.
        foreach (var browse in Buttons.Where(static title => title.StartsWith("Browse")).ToList())
            Visit(browse, depth: 3);

        // With depth 3 it opens a page, the pages behind its buttons, and those one level further.
        // Buttons that would override, add or delete something are passed over, so the catalogue
        // is only read.
        void Visit(string title, int depth)
        {
            // Remembered to tell whether the press opened a page. Only then is there one to leave,
            // and going back regardless would lose the page that the caller is still working
            // through.
            var from = console.CurrentScreen;
            console.Form.Press(title);
            Assert.True(console.Form.Failure == null, $"{title} on {from.WindowTitle}: {console.Form.Failure}");
            foreach (
                var next in Buttons
                    .Where(next => depth > 1 && next is not ("Override" or "Add Item") && !next.StartsWith("Delete"))
                    .ToList()
            )
                Visit(next, depth - 1);
            if (console.CurrentScreen != from)
                console.PopScreen();
        }
    }

    [Fact]
    public void After_midnight_an_outing_has_the_next_days_weather()
    {
        Use("Time/Use Local Device Time=on");
        var lake = VeveduZoz.Instance.Lakes.First();
        // Moves on a day at a time until today and tomorrow differ in weather. With equal weather
        // the final comparison could not tell whether the day had changed.
        while (lake.GetWeather(GameTime.Now) == lake.GetWeather(GameTime.Now.AddDays(1)))
            Use("Time/Add 1 Day");
        Use("Time/Set to 11:59:30 PM");
        // Days change at the local midnight only where that is the one of UTC.
        Tuning.LocalTimeSecondsOffset += (float)TimeZoneInfo.Local.GetUtcOffset(GameTime.Now).TotalSeconds;
        // Read before midnight, so that adding a day names the day on which the outing takes
        // place.
        var today = GameTime.Now;
        // These 2,400 steps have to last longer than the thirty seconds that were left until
        // midnight.
        World.Step(40 * 60);
        Game.Tutorials.SkipTutorials();
        Scenes.Load(LakeController.SceneName);
        World.Step();
        Assert.Equal(
            (lake.GetWeather(today.AddDays(1)), lake.GetWaterCondition(today.AddDays(1))),
            (Lake.Game.Weather, Lake.Game.WaterCondition)
        );
    }

    [Fact]
    public void The_search_leaves_the_buttons_that_match()
    {
        Use("Search=TIME");
        // Upper case finds "Time", so case does not matter, and it comes twice because the index
        // has two entries of that name.
        Assert.Equal(["Time", "Time"], Buttons);
    }

    [Fact]
    public void Only_test_devices_have_it()
    {
        // Launched without any option, so the game does not count as running on a test device and
        // no console is returned.
        Launch();
        Assert.Null(DesignConsoleToggler.DisplayDesignConsole());
    }

    /// <summary>
    /// The change is made while slot 2 is in use, and the second launch stands for the next start.
    /// Closing the console writes the slot, so the setting returns; leaving by going back does not,
    /// and the setting is at its default again.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Dismiss_writes_the_slot_for_the_next_start_and_going_back_does_not(bool dismisses)
    {
        Use("Save:/Slot 2/Use slot");
        Use("Game Play/Hide Fish Weight=on");
        if (dismisses)
            console.CloseConsole();
        // Goes back until the console stops running. After a dismissal there is nothing left to do
        // here.
        while (console.IsRunning)
            console.PopScreen();
        Launch("--test-device");
        Assert.Equal(dismisses, Tuning.HideFishWeight);
    }

    /// <summary>
    /// With six free slots the sizes land in order, from Medium to Legendary. With only slot 4
    /// free, that slot takes the first size, Medium, and the rest go into slot 0 one after another,
    /// so the last, Legendary, is what remains there. The other slots keep their Large fish.
    /// </summary>
    [Theory]
    [InlineData(new[] { 0, 1, 2, 3, 4, 5 }, "Medium Medium Medium Large Monster Legendary")]
    [InlineData(new[] { 4 }, "Legendary Large Large Large Medium Large")]
    public void Filling_the_tide_haul_overwrites_the_first_slot_when_none_is_free(int[] free, string sizes)
    {
        Launch("--test-device");
        var slots = Game.GameData.Fish.RecentCatches;
        for (var slot = 0; slot < slots.Length; slot++)
        {
            // Some slots belong to an item in the inventory. One of each is awarded so that all
            // slots can be used, whatever the save starts with.
            if (TidehaulManager.GetInventoryItemForSlot(slot) is { } item)
                Game.Inventory.AwardInGame(item.ID, 1);
            slots[slot] = free.Contains(slot) ? null : new(new FishEntry(LargemouthBass, new(FishSize.Level.Large, 0)), null, Now);
        }
        Use("Fill Tide Haul");
        Assert.Equal(sizes, string.Join(' ', slots.Select(static entry => entry!.Fish.Level)));
        // All slots must be dated a day back, including those that held a fish before and were not
        // overwritten. A second of tolerance allows for time passing between the two readings.
        Assert.All(slots, static entry => Assert.Equal(Now.AddDays(-1), entry!.DateCaught, TimeSpan.FromSeconds(1)));
    }
}
