using Vantor.Engine;

namespace Vantor.Saving;

/// <summary>A message with at most one button. Without one it stays until it is taken away.</summary>
public sealed record SaveAlert(string Text, string Title, string? Button = "OK", Action? Pressed = null);

/// <summary>The outside world as the save layer sees it. The program chooses once, before it builds the save manager.</summary>
public static class SaveDoors
{
    static SaveDoors() => FreshStart.Add(Reset);

    /// <summary>Shows the player a message and returns what takes it away again.</summary>
    public static Func<SaveAlert, Action> ShowAlert { get; set; } = LogAlert;

    /// <summary>The cloud; without one the game is kept on this device only.</summary>
    public static ICloudSync? Cloud { get; set; }
    public static ISocialSignIn? SignIn { get; set; }
    public static ISaveTransfer? Transfer { get; set; }

    static void Reset()
    {
        ShowAlert = LogAlert;
        Cloud = null;
        SignIn = null;
        Transfer = null;
    }

    static Action LogAlert(SaveAlert alert)
    {
        EngineLog.Write(LogLevel.Warning, $"{alert.Title}: {alert.Text}");
        return static () => { };
    }
}
