using Vantor.Engine;
using Vantor.Orvane.TeamPlay;

namespace Halvik;

/// <summary>
/// The player card, the appearance dialog and the settings. The script step
/// <code>show-card "NAME" FILE</code>
/// opens the card of a stranger whose profile text, as `./tool save profile` prints it, is in the file.
/// </summary>
public static class AnglerFeature
{
    static SaveGame Current => HalvikSaveManager.Instance!.CurrentSaveGame;

    public static void Register()
    {
        ScreenTemplates.Add<PlayerCardDialog>(
            PlayerCardDialog.Template,
            PlayerCardDialog.Build,
            static card => card.Initialize(Current.TeamPlay.Profile.RefreshLocalPlayer(), editable: true)
        );
        ScreenTemplates.Add<CharacterAppearanceDialog>(
            CharacterAppearanceDialog.Template,
            CharacterAppearanceDialog.Build,
            static dialog =>
            {
                dialog.Initialize(Current, redisplayPlayerCard: false, initial: false);
                dialog.DialogFinished = true;
            }
        );
        ScreenTemplates.Add<SettingsDialog>(
            SettingsDialog.Template,
            SettingsDialog.Build,
            static dialog =>
            {
                dialog.Initialize(Current);
                dialog.DialogFinished = true;
            }
        );
        Script.AddInstantStep("show-card", ShowCard);
    }

    static void ShowCard(Script script, string[] arguments)
    {
        if (arguments is [var name, var file] && File.Exists(file))
            PlayerCardDialog.Show(new LocalPlayer(Current.TeamPlay.Session, 0) { Name = name, ProfileData = File.ReadAllText(file) });
        else
            script.Fail("it takes a name and the file of a profile text");
    }
}
