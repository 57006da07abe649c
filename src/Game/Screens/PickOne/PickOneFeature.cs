/*
 * Registers the pick-one dialog's template, its builder and a callback that sets DialogFinished.
 */
namespace Halvik;

public static class PickOneFeature
{
    public static void Register() =>
        ScreenTemplates.Add<PickOneDialog>(PickOneDialog.Template, PickOneDialog.Build, static dialog => dialog.DialogFinished = true);
}
