using Vantor.DesignConsole;
using Vantor.Engine;

namespace Halvik.Desktop;

/// <summary>Stands in for a tester's way through the design console.</summary>
static class ConsoleOption
{
    public static readonly Option<string?> Path = Option.Text(
        "--console",
        "\"A/B\"",
        "with --test-device: open the design console and press these buttons"
    );

    public static readonly StandIn StandIn = new(
        static options =>
        {
            if (options.Get(Path) is not { } path)
                return;
            if (options.Get(DesktopBridge.TestDevice))
                Scenes.Persistent.Add(new SceneObject("Design Console Opener", new DesignConsoleOpener(path)));
            else
                Console.Error.WriteLine($"{Path.Name} does nothing without {DesktopBridge.TestDevice.Name}.");
        },
        Path
    );
}
