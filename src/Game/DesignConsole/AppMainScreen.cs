/*
 * Fills the front page of the design console and runs two shortcuts that change the current save
 * on the spot. `Install` gives the console a factory for that page, and `Draw` lists its entries:
 * links open another page, while shortcuts run an action on the save and close the page. The
 * actions change the save through `WalletScreens` and `RecordScreens`, which have pages of their
 * own.
 */
using Vantor.DesignConsole;
using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>The game's part of the console's index, and the shortcuts that take one press. Nothing here saves the game.</summary>
public static class AppMainScreen
{
    const int QuickStartLevel = 10,
        QuickStartBalance = 2000;

    /// <summary>
    /// One fish is added for each entry, so a size is made more frequent by repeating it.
    /// </summary>
    static readonly FishSize.Level[] TidehaulSizes =
    [
        FishSize.Level.Medium,
        FishSize.Level.Medium,
        FishSize.Level.Medium,
        FishSize.Level.Large,
        FishSize.Level.Monster,
        FishSize.Level.Legendary,
    ];

    /// <summary>
    /// Looked up at each use, so a shortcut acts on the game that is current when it is pressed. A
    /// save manager must exist by then.
    /// </summary>
    static SaveGame Save => HalvikSaveManager.Instance!.CurrentSaveGame;

    /// <summary>Adds these pages to the console. This has an effect on test devices only.</summary>
    public static void Install()
    {
        DesignConsoleDisplayer.MainScreen = static () => DesignConsoleMainScreen.Create(Draw);
        DesignConsoleToggler.DesignConsoleEnabled = true;
    }

    static void Draw(Form form, DesignConsoleDisplayer console)
    {
        console.Link("Data Recovery", AppDataRecoveryScreen.Create);
        console.Link("Reachability", DeviceScreens.ReachabilityScreen);
        console.Link("Cognito", CognitoScreen.Create);
        console.Link("Volume", TuningScreens.AudioScreen);
        console.Link("Time", ClockScreens.TimeScreen);
        console.Link("Game Services", static () => PlatformScreens.GameServicesScreen(Save));
        console.Link("Game Play", TuningScreens.GamePlayScreen);
        console.Link("User Data", BrowseDataScreens.UserDataScreen);
        console.Link("Firebase", ServiceScreens.DesignConsoleFirebaseScreen);
        console.Link("VeveduZoz", CatalogueScreens.VeveduzozScreen);
        console.Link("Ads", PlatformScreens.AdsScreen);
        console.Link("Simulate URL", static () => DeviceScreens.SimulateURLScreen("mvhalvik://"));
        Shortcut("Quick Start", QuickStart);
        Shortcut("Fill Tide Haul", FillTidehaul);
        console.Link("Browse Hierarchy", SceneBrowser.DesignConsoleBrowseRootSceneObjects);
        // The search must not hide this button.
        form.ButtonFilter = "";
        // The link appears only while a loaded scene has a controller with a design page; the
        // first such controller wins.
        if (Scenes.FindAll<SceneController>().FirstOrDefault(static scene => scene.HasDesignScreen) is { } controller)
            console.Link("Current Scene Controls", controller.CreateDesignConsoleScreen);

        // Draws the button and, in the drawing in which it is pressed, runs the action and then
        // leaves the page.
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
        // Marks level 10 as already displayed, to match the level set just before.
        save.GameData.Player.LastLevelUpDisplayed = QuickStartLevel;
        foreach (var type in save.Currency.Currencies.Keys)
            WalletScreens.SetBalance(save, type, QuickStartBalance);
        foreach (var tutorial in Enum.GetValues<Tutorial>())
            save.Tutorials.SetHasSeenTutorial(tutorial, true);
        // Comes last, so the menu is loaded with the level, balances and tutorials already set.
        SceneLoadHelper.Load(MainMenuController.Request());
    }

    /// <summary>Puts a fish into a slot, the first one when none is free, and makes all kept fish a day older.</summary>
    static void FillTidehaul(SaveGame save)
    {
        foreach (var size in TidehaulSizes)
            RecordScreens.AddRandomFish(save, size);
        // Runs after the adding, so the new fish are aged as well.
        RecordScreens.AdvanceFish(save, static _ => TimeSpan.FromDays(-1));
    }
}
