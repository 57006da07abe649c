/*
 * Registers the code dialog's builder under the template name it is opened by.
 */
namespace Halvik;

public static class CodesFeature
{
    public static void Register() => ScreenTemplates.Add(RedeemCodeDialog.Template, RedeemCodeDialog.Build);
}
