using Vantor.Util;

namespace Halvik;

public static class InboxFeature
{
    public static void Register()
    {
        ScreenTemplates.Add<HalvikInbox>(HalvikInbox.Template, HalvikInbox.Build, static inbox => inbox.DialogFinished = true);
        // A letter's own bundle can choose its stamp: {"kind": "letter", "stamp": "icons/shark"}.
        FileBundle.TemplateKinds["letter"] = static (record, _) => LetterPaper.Build(LetterPaper.StampNamed(record.Get<string>("stamp")));
    }
}
