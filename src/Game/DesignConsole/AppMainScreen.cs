using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Saving;
using Vantor.Util;

namespace Vantor.DesignConsole;

/// The game's part of the console's index, and the shortcuts that take one press. Nothing here saves the game.
public static class AppMainScreen
{
    const int QuickStartLevel = 10,
        QuickStartBalance = 2000;

    static readonly FishSize.Level[] TidehaulSizes =
    [
        FishSize.Level.Medium,
        FishSize.Level.Medium,
        FishSize.Level.Medium,
        FishSize.Level.Large,
        FishSize.Level.Monster,
        FishSize.Level.Legendary,
    ];

    static SaveGame Save => HalvikSaveManager.Instance!.CurrentSaveGame;

    /// Takes effect on test devices only.
    public static void Install()
    {
        DesignConsoleDisplayer.MainScreen = static () => DesignConsoleMainScreen.Create(Draw);
        DesignConsoleToggler.DesignConsoleEnabled = true;
    }

    static void Draw(Form form, DesignConsoleDisplayer console)
    {
        console.Link("Data Recovery", Unbuilt.Value<Func<DesignConsoleScreen>?>("AppDataRecoveryScreen", null));
        console.Link("Reachability", DeviceScreens.ReachabilityScreen);
        console.Link("Cognito", Unbuilt.Value<Func<DesignConsoleScreen>?>("CognitoScreen", null));
        console.Link("Volume", TuningScreens.AudioScreen);
        console.Link("Time", ClockScreens.TimeScreen);
        console.Link("Game Services", Unbuilt.Value<Func<DesignConsoleScreen>?>("GameServicesScreen", null));
        console.Link("Game Play", TuningScreens.GamePlayScreen);
        console.Link("User Data", Unbuilt.Value<Func<DesignConsoleScreen>?>("UserDataScreen", null));
        console.Link("Firebase", Unbuilt.Value<Func<DesignConsoleScreen>?>("DesignConsoleFirebaseScreen", null));
        console.Link("VeveduZoz", CatalogueScreens.VeveduzozScreen);
        console.Link("Ads", Unbuilt.Value<Func<DesignConsoleScreen>?>("AdsScreen", null));
        console.Link("Simulate URL", static () => DeviceScreens.SimulateURLScreen("mvhalvik://"));
        Shortcut("Quick Start", QuickStart);
        Shortcut("Fill Tide Haul", FillTidehaul);
        console.Link("Browse Hierarchy", Unbuilt.Value<Func<DesignConsoleScreen>?>("DesignConsoleBrowseRootSceneObjects", null));
        // No search hides it.
        form.ButtonFilter = "";
        if (Scenes.FindAll<SceneController>().FirstOrDefault(static scene => scene.HasDesignScreen) is { } controller)
            console.Link("Current Scene Controls", controller.CreateDesignConsoleScreen);

        void Shortcut(string title, Action<SaveGame> run)
        {
            if (!form.Button(title))
                return;
            run(Save);
            console.PopScreen();
        }
    }

    static void QuickStart(SaveGame save)
    {
        ZAZDialog.Silence();
        save.Prestor.SetLevel(QuickStartLevel);
        save.GameData.Player.LastLevelUpDisplayed = QuickStartLevel;
        foreach (var (type, currency) in save.Currency.Currencies)
        {
            if (currency.Balance > QuickStartBalance)
                save.GameData.Currency.Spend(type, currency.Balance - QuickStartBalance);
            else
                save.GameData.Currency.Earn(type, QuickStartBalance - currency.Balance);
        }
        foreach (var tutorial in Enum.GetValues<Tutorial>())
            save.Tutorials.SetHasSeenTutorial(tutorial, true);
        SceneLoadHelper.Load(MainMenuController.Request());
    }

    /// Where no slot is free, the first is overwritten. All kept fish are a day older afterwards.
    static void FillTidehaul(SaveGame save)
    {
        var (catalogue, slots) = (VeveduZoz.Instance, save.GameData.Fish.RecentCatches);
        foreach (var size in TidehaulSizes)
        {
            var (slot, location) = (Math.Max(0, save.Tidehaul.FirstSlotAvailable), catalogue.LakeLocations.ToList().RandomElement()!);
            HalvikLocalNotifications.CancelTidehaulNotification(slots[slot]);
            slots[slot] = new()
            {
                Fish = new()
                {
                    FishID = location.GetFishInLocation().ToList().RandomElement()!,
                    Level = size,
                    Scale = GlobalRandom.Value,
                },
                Location = location.ID,
                Lure = catalogue.Inventory.GetItems<Lure>().ToList().RandomElement()?.ID,
                DateCaught = PropertyList.NearestPListDateTime(GameTime.Now),
            };
        }
        foreach (var entry in slots.OfType<FishCaughtData.FishCaughtEntry>())
        {
            HalvikLocalNotifications.CancelTidehaulNotification(entry);
            entry.DateCaught = entry.DateCaught.AddDays(-1);
            HalvikLocalNotifications.ScheduleTidehaulNotification(entry);
        }
    }
}
