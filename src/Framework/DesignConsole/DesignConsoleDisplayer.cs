using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Util;

namespace Vantor.DesignConsole;

/// <summary>The console's window. Its stack of pages lasts as long as the process: it opens again where it was left.</summary>
public sealed class DesignConsoleDisplayer : Component
{
    static readonly Stack<DesignConsoleScreen> Screens = [];
    static DesignConsoleDisplayer? active;

    readonly List<(string Title, Func<DesignConsoleScreen?> Open)> links = [];
    DeveloperWindow window = null!;
    Button back = null!;

    static DesignConsoleDisplayer() =>
        FreshStart.Add(static () =>
        {
            Screens.Clear();
            (active, MainScreen) = (null, null);
        });

    DesignConsoleDisplayer() => Form = new Form(Draw);

    /// <summary>Makes the page at the bottom of the stack; without one it is the framework's own.</summary>
    public static Func<DesignConsoleScreen>? MainScreen { get; set; }

    /// <summary>The console that is open, or null.</summary>
    public static DesignConsoleDisplayer? Active => active;

    public Form Form { get; }
    public DesignConsoleScreen CurrentScreen => Screens.Peek();

    /// <summary>The pages that the current one leads to.</summary>
    public IReadOnlyList<(string Title, Func<DesignConsoleScreen?> Open)> Links => links;

    /// <summary>Opens the console. `firstScreen` counts only for the first time.</summary>
    public static DesignConsoleDisplayer ShowDesignConsole(SceneObject parent, DesignConsoleScreen? firstScreen = null)
    {
        active?.Hide();
        if (Screens.Count == 0)
            Screens.Push(firstScreen ?? MainScreen?.Invoke() ?? DesignConsoleMainScreen.Create());
        return parent.Add(new DesignConsoleDisplayer());
    }

    /// <summary>A button that leads to a page.</summary>
    public void Link(string title, Func<DesignConsoleScreen?> open)
    {
        links.Add((title, open));
        if (Form.Button(title) && open() is { } screen)
            PushScreen(screen);
    }

    public void PushScreen(DesignConsoleScreen screen)
    {
        Screens.Push(screen);
        window.ScrollToTop();
        ShowCurrentScreen();
    }

    /// <summary>Shows a page in place of the current one, which must not be the first.</summary>
    public void ReplaceScreen(DesignConsoleScreen screen)
    {
        PopScreen();
        PushScreen(screen);
    }

    /// <summary>Goes back a page. From the last one it closes the window, without writing the tuning slot.</summary>
    public void PopScreen()
    {
        var left = CurrentScreen;
        if (Screens.Count > 1)
            Screens.Pop();
        else
            Hide();
        ShowCurrentScreen();
        left.OnClose?.Invoke();
    }

    /// <summary>Closes the console and writes the tuning slot that is in use.</summary>
    public void CloseConsole()
    {
        Hide();
        CurrentScreen.OnClose?.Invoke();
        GameplayConfigurationConstantsManager.SaveFile();
    }

    void Hide()
    {
        Enabled = false;
        Destroy();
    }

    void ShowCurrentScreen()
    {
        (window.Title, back.Shown) = (CurrentScreen.WindowTitle, Screens.Count > 1);
        Form.ForgetFailure();
    }

    void Draw(Form form)
    {
        links.Clear();
        // A button may have closed the console and ended what its page shows.
        if (active == this)
            CurrentScreen.Draw(form, this);
    }

    protected override void OnEnable()
    {
        active = this;
        window = DeveloperWindow.Open(Form);
        back = window.AddButton("Back", PopScreen);
        var dismiss = window.AddButton("Dismiss", CloseConsole, Face.Orange);
        window.EscapePressed = () => (back.Shown ? back : dismiss).Pressed();
        ShowCurrentScreen();
    }

    protected override void OnDisable()
    {
        active = null;
        window.OrNull()?.Close();
    }
}
