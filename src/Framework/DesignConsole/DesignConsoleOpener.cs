using Vantor.Engine;

namespace Vantor.DesignConsole;

/// <summary>Opens the console as soon as the start has enabled it, and presses the buttons of a path such as "Game Play/Fishing".</summary>
public sealed class DesignConsoleOpener(string path) : Component
{
    /// <summary>The most seconds that a button is waited for, since some come with their scene.</summary>
    const float LongestWait = 20;

    readonly Queue<string> buttons = new(path.Split('/', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries));
    DesignConsoleDisplayer? console;
    float waited;

    protected override void OnUpdate()
    {
        console ??= DesignConsoleToggler.DisplayDesignConsole();
        if (console == null)
            return;
        while (buttons.TryPeek(out var title) && console.Form.Press(title))
            buttons.Dequeue();
        waited += Clock.UnscaledDeltaTime;
        if (buttons.Count > 0 && console.IsRunning && waited < LongestWait)
            return;
        if (buttons.Count > 0)
            EngineLog.Write(LogLevel.Error, $"The design console has no button \"{buttons.Peek()}\" on the way to \"{path}\".");
        Object.Destroy();
    }
}
