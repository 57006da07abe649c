/*
 * Checks that the shared table of gameplay settings outlives a restart when a save slot is chosen,
 * and falls back to its defaults otherwise. Each test changes the table, saves through the
 * manager, calls Restart and reads the table again. The slot number is a preference, so it has to
 * be set before SaveFile(-1).
 */
using Vantor.Engine;
using Vantor.Util;
using Manager = Vantor.Util.GameplayConfigurationConstantsManager;

namespace Halvik.Tests;

public class TuningTests : CleanTest
{
    static GameplayConfigurationConstants Table => GameplayConfigurationConstants.Instance;

    /// <summary>Starts the program again; only files and preferences stay.</summary>
    static void Restart()
    {
        Preferences.Save();
        // Read before StartAfresh and put back after it, so that the new run looks for its slots
        // in the same folder.
        var (folder, level) = (DataFolder.Path, EngineLog.PrintFrom);
        StartAfresh();
        (DataFolder.Path, EngineLog.PrintFrom, Clock.IsStepped) = (folder, level, true);
    }

    [Fact]
    public void Without_a_slot_the_settings_end_with_the_program()
    {
        Table.LureStrikeRadius = 9;
        Assert.True(Manager.SaveFile(-1));
        // Saving without a slot reports success, yet slot 0 has no modification time.
        Assert.Equal(default, Manager.GetSaveFileModificationTime(0));
        Restart();
        Assert.Equal(.85f, Table.LureStrikeRadius);
        Assert.Equal(600, Table.DefaultTournamentOutingLength);
    }

    [Fact]
    public void A_slot_keeps_every_kind_of_setting()
    {
        Preferences.SetInt(Manager.PlayerPrefsSaveSlotKey, 2);
        Table.LureStrikeRadius = 9;
        Table.UseLocalTime = true;
        Table.LocalTimeSecondsOffset = 86_400;
        Table.OverrideReachability = Reachability.Carrier;
        Table.DesignConsoleValueOverrides["FishFight.Flee.Time"] = 2.5;
        Assert.True(Manager.SaveFile(-1));
        Restart();
        Assert.Equal(9, Table.LureStrikeRadius);
        // 86,400 seconds are one day.
        Assert.Equal(Clock.DeviceNow.AddDays(1), GameTime.Now);
        Assert.Equal(Reachability.Carrier, ApplicationUtils.InternetReachability);
        Assert.Equal(2.5, Table.DesignConsoleValueOverrides["FishFight.Flee.Time"]);

        Manager.ResetToDefaults();
        Assert.Equal(.85f, Table.LureStrikeRadius);
        var loaded = Manager.LoadFile(2);
        // Loading fills the existing instance, so references to the table stay valid.
        Assert.Same(Table, loaded);
        Assert.Equal(9, Table.LureStrikeRadius);
        Assert.True(Manager.DeleteFile(2));
        // Deleting a slot that is already gone also succeeds.
        Assert.True(Manager.DeleteFile(2));
        Assert.Null(Manager.LoadFile(2));
    }

    [Fact]
    public void A_damaged_slot_gives_the_defaults_and_stays_for_those_who_want_to_look()
    {
        EngineLog.PrintFrom = LogLevel.Exception + 1;
        Preferences.SetInt(Manager.PlayerPrefsSaveSlotKey, 1);
        Table.LureStrikeRadius = 9;
        Manager.SaveFile(-1);
        var file = DataFolder.File("GameplayConfigurationConstants1");
        // Keeps the first 100 bytes, so the load after the restart meets a truncated file.
        File.WriteAllBytes(file, File.ReadAllBytes(file)[..100]);
        Restart();
        Assert.Equal(.85f, Table.LureStrikeRadius);
        Assert.True(Manager.GetSaveFileExists(1));
    }

    /// <summary>
    /// The diagonal is about 2203 pixels: 6.9 inches at 320 dpi and 7.3 at 300, on either side of
    /// the limit.
    /// </summary>
    [Theory]
    [InlineData(320, false)]
    [InlineData(300, true)]
    [InlineData(0, true)]
    public void Tablets_are_large(float dpi, bool isTablet) => Assert.Equal(isTablet, Manager.IsTabletScreen(1920, 1080, dpi));
}
