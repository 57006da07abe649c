/*
 * Registers the account dialogs as templates, the old games list with sample content.
 */
namespace Halvik;

public static class AccountsFeature
{
    public static void Register()
    {
        ScreenTemplates.Add(FacebookSignoutFlow.Template, FacebookSignoutFlow.BuildDialog);
        ScreenTemplates.Add<OldSavesDialog>(OldSavesDialog.Template, OldSavesDialog.Build, Sample);
    }

    static void Sample(OldSavesDialog dialog)
    {
        var game = HalvikSaveManager.Instance?.CurrentSaveGame ?? SaveGame.CreateNew();
        // Eight entries are more than the six rows in view, so the sample scrolls too.
        dialog.Initialize([.. Enumerable.Repeat(new OldSave("", new(game, SaveRecords.NewMetadata())), 8)]);
    }
}
