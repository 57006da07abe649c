/*
 * Registers how the two advertisement dialogs are built, each under its template name.
 */
namespace Halvik;

public static class AdsFeature
{
    public static void Register()
    {
        ScreenTemplates.Add(AdFillFailedDialog.Template, AdFillFailedDialog.Build);
        ScreenTemplates.Add(StaticAdDialog.Template, StaticAdDialog.Build);
    }
}
