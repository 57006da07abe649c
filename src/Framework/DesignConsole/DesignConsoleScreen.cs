using Vantor.Engine.Interface;

namespace Vantor.DesignConsole;

/// <summary>A page of the design console. `Draw` lists its controls in every frame and writes straight into the game's objects.</summary>
public sealed record DesignConsoleScreen(string WindowTitle, Action<Form, DesignConsoleDisplayer> Draw)
{
    public const string DefaultTitle = "Design Console";
    const int LongestRow = 1000;

    /// <summary>Called when the page is left with Back, or the console is closed on it.</summary>
    public Action? OnClose { get; init; }

    /// <summary>Shows a text as it stands, tags too. Each line is a row, so that only those in view are drawn.</summary>
    public static DesignConsoleScreen OfText(string title, string text)
    {
        var lines = text.ReplaceLineEndings("\n")
            .Split('\n')
            .SelectMany(static line => line.Chunk(LongestRow).DefaultIfEmpty([]))
            .Select(static part => Text.AsWritten(new(part)))
            .ToList();
        return new(title, (form, _) => lines.ForEach(form.Text));
    }

    /// <summary>A page that asks a question. Either answer goes back a page; `confirmed` runs after that.</summary>
    public static DesignConsoleScreen Confirmation(string title, string question, string yes, Action confirmed) =>
        new(
            title,
            (form, console) =>
            {
                form.Text(Text.AsWritten(question));
                if (form.Button(yes))
                {
                    console.PopScreen();
                    confirmed();
                }
                form.Button("Cancel", console.PopScreen);
            }
        );
}
