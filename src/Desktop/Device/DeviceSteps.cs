using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Util;

namespace Halvik.Desktop;

/// <summary>Script steps for what the device does to the game.</summary>
public static class DeviceSteps
{
    /// <summary>
    /// `leave-and-return`: the application is paused and resumed, as when its window is minimised for a moment.
    /// `open-link LINK`: the running game is handed a link.
    /// `expect-copied "text"`: it is on the clipboard, perhaps among others.
    /// `app-action TYPE:INFO`: an action is carried out as if mail or an advertisement had brought it.
    /// </summary>
    public static void Register()
    {
        Script.AddInstantStep("open-link", static (_, arguments) => Zereze.Instance.SimulateHandleURL(string.Concat(arguments)));
        Script.AddInstantStep(
            "app-action",
            static (_, arguments) => AdvertisingEvents.Instance.ActivateAdvertisingAction(null, string.Concat(arguments))
        );
        Script.AddInstantStep(
            "expect-copied",
            static (script, arguments) =>
            {
                if (!Clipboard.Text.Contains(string.Concat(arguments)))
                    script.Fail($"the clipboard has: {Clipboard.Text}");
            }
        );
        Script.AddInstantStep(
            "leave-and-return",
            static (_, _) =>
            {
                App.SetPaused(true);
                App.SetPaused(false);
            }
        );
    }
}
