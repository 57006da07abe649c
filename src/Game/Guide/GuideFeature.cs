namespace Halvik;

public static class GuideFeature
{
    public static void Register()
    {
        ScreenTemplates.Add<ZAZDialog>(ZAZDialog.Template, static () => ZAZDialog.Build(rightAnchored: false), Sample);
        ScreenTemplates.Add<ZAZDialog>(ZAZDialog.AltTemplate, static () => ZAZDialog.Build(rightAnchored: true), Sample);
    }

    /// <summary>Fills in the longest line as a sample, since that one must fit too.</summary>
    static void Sample(ZAZDialog dialog)
    {
        var line = TutorialScript.Instance.Lines.Values.MaxBy(static line => line.Message.Length)!;
        (dialog.Message, dialog.Character) = (line.Message, line.Character);
    }
}
