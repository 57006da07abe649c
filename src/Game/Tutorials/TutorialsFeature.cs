/*
 * Registers the overlay templates and fills static hooks through which other classes reach the
 * tutorials' code.
 */
namespace Halvik;

public static class TutorialsFeature
{
    public static void Register()
    {
        OverlayTemplates.Register();
        SettingsDialog.PractiseAiming = AimingTutorial.ShowOnNextGame;
        TutorialsController.Make = LessonTemplates.Build;
        TutorialManager.MakeGuide = static tutorials => new TutorialGuide(tutorials);
    }
}
