using Vantor.Engine;

namespace Halvik.Desktop;

/// Script steps for what the device does to the game.
static class DeviceSteps
{
    /// `leave-and-return`: the application is paused and resumed, as when its window is minimised for a moment.
    public static void Register() =>
        Script.AddInstantStep(
            "leave-and-return",
            static (_, _) =>
            {
                App.SetPaused(true);
                App.SetPaused(false);
            }
        );
}
