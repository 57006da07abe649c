/*
 * Makes the support form available: as a screen template, and to scripts through the "support"
 * step.
 */
using Vantor.Engine;

namespace Halvik;

public static class SupportFeature
{
    public static void Register()
    {
        ScreenTemplates.Add(HalvikInbox.SupportTemplate, HalvikSupportManager.Build);
        Script.AddInstantStep("support", static (_, _) => HalvikInbox.LoadSupportRequest(null));
    }
}
