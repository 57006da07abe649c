using Vantor.Config;
using Vantor.Engine;
using Vantor.Orvane;

namespace Vantor.DesignConsole;

/// <summary>The console's gate: only test devices can enable it, and then Shift and a click open it.</summary>
public static class DesignConsoleToggler
{
    /// <summary>The preference with the number of the build that enabled the console.</summary>
    const string PreferenceKey = "DesignConsole";

    static bool consoleEnabled;
    static SceneObject? listener;

    static DesignConsoleToggler() => FreshStart.Add(static () => (consoleEnabled, listener, ShouldDisplayConsoleNow) = (false, null, null));

    public static bool DesignConsoleEnabled
    {
        get => consoleEnabled;
        set
        {
            if (value == consoleEnabled || (value && !TestDevice.IsTestDevice()))
                return;
            consoleEnabled = value;
            listener ??= Scenes.Persistent.Add(new SceneObject("Design Console", new ConsoleDisplayListener()));
            listener.Active = value;
            if (value)
                Preferences.SetInt(PreferenceKey, BuildInfo.BuildNumber);
            else
                Preferences.Delete(PreferenceKey);
        }
    }

    public static bool DesignConsoleDisplaying => consoleEnabled && DesignConsoleDisplayer.Active != null;

    /// <summary>Lets a game refuse the gesture at times.</summary>
    public static Func<bool>? ShouldDisplayConsoleNow { get; set; }

    /// <summary>Reads whether the console is enabled. One that another build enabled stays off.</summary>
    public static void Initialize() => DesignConsoleEnabled = Preferences.GetInt(PreferenceKey) == BuildInfo.BuildNumber;

    /// <summary>Opens the console; null while it is not enabled.</summary>
    public static DesignConsoleDisplayer? DisplayDesignConsole() =>
        consoleEnabled ? DesignConsoleDisplayer.ShowDesignConsole(listener!) : null;

    sealed class ConsoleDisplayListener : Component
    {
        protected override void OnUpdate()
        {
            if (Pointer.WentDown && Keys.IsHeld(Key.Shift) && ShouldDisplayConsoleNow?.Invoke() != false)
                DisplayDesignConsole();
        }
    }
}
