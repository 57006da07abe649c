using Vantor.Engine.Interface;

namespace Vantor.DesignConsole;

/// A page of the design console. `Draw` lists its controls in every frame and writes straight into the game's objects.
public sealed record DesignConsoleScreen(string WindowTitle, Action<Form, DesignConsoleDisplayer> Draw)
{
    public const string DefaultTitle = "Design Console";

    /// The page is left with Back, or the console is dismissed on it.
    public Action? OnClose { get; init; }
}
