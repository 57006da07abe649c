/*
 * Registers the live well scene and the two trophy dialogs, each dialog with a function that
 * builds it and one that fills it.
 */
using Vantor.Engine;
using Vantor.Util;

namespace Halvik;

public static class TrophiesFeature
{
    /// <summary>
    /// Read at each use, so a dialog gets the save game that is current when it is filled.
    /// </summary>
    static SaveGame SaveGame => HalvikSaveManager.Instance!.CurrentSaveGame;

    public static void Register()
    {
        Scenes.Register(LiveWellController.SceneName, LiveWellController.Build);
        ScreenTemplates.Add<LeaderboardsDialog>(
            LeaderboardsDialog.Template,
            LeaderboardsDialog.Build,
            static dialog => dialog.Initialize(SaveGame, null)
        );
        ScreenTemplates.Add<TipSheet>(TipSheet.Template, TipSheet.Build, static sheet => sheet.Initialize(SaveGame, GameTime.Now));
    }
}
