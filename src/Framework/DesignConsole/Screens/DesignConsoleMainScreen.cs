/*
 * Builds the start page of the console, which leads to all the other pages. Each link is given the
 * method that creates its page and not a finished page, so the values a page captures when it is
 * created belong to that opening.
 */
using Vantor.Config;
using Vantor.Engine.Interface;

namespace Vantor.DesignConsole;

/// <summary>The index of all pages.</summary>
public static class DesignConsoleMainScreen
{
    /// <summary>A game's own buttons follow those of the framework.</summary>
    public static DesignConsoleScreen Create(Action<Form, DesignConsoleDisplayer>? drawOwn = null)
    {
        // Lives as long as this page, so the search text stays from draw to draw.
        var filter = "";
        return new(
            DesignConsoleScreen.DefaultTitle,
            (form, console) =>
            {
                form.Field("Search", ref filter);
                // Set before the links below, so that it is in place when they and the game's own
                // buttons are drawn.
                form.ButtonFilter = filter;
                // Read at each draw, so the title follows a change of slot.
                var slot = SlotScreens.SlotInUse;
                console.Link(
                    slot == SlotScreens.NoSlot ? "Save: Not Saving Changes" : $"Save: Writing to slot {slot}",
                    SlotScreens.DesignConsoleSaveScreen
                );
                console.Link($"Version Info (build {BuildInfo.BuildNumber})", InfoScreens.DesignConsoleVersionInfoScreen);
                console.Link("Time", ClockScreens.DesignConsoleTimeScreen);
                console.Link("Files", FileScreens.DesignConsoleFilesScreen);
                console.Link("Logging", DesignConsoleLoggingScreen.Create);
                console.Link("Remote Content Cache", BundleScreens.DesignConsoleRemoteCacheScreen);
                console.Link("Fonts", GraphicsScreens.DesignConsoleFontsScreen);
                console.Link("Graphics", GraphicsScreens.DesignConsoleGraphicsScreen);
                console.Link("Orvane", ServiceScreens.DesignConsoleOrvaneScreen);
                console.Link("System Info", InfoScreens.DesignConsoleSystemInfoScreen);
                console.Link("Ratings Prompt", ServiceScreens.DesignConsoleRatingsPromptScreen);
                console.Link("Other", DeviceScreens.DesignConsoleOtherScreen);
                drawOwn?.Invoke(form, console);
            }
        );
    }
}
