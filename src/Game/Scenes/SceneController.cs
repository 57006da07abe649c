using Vantor.DesignConsole;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik;

/// <summary>
/// Leads one screen of the game. Its scene is opened with a `SceneRequest`; the controller
/// announces itself while it is created and is given the save game and the scene's settings in that moment.
/// </summary>
public abstract class SceneController : Component, ITakesEscape
{
    SaveGame? saveGame;

    public abstract string NotificationName { get; }
    public abstract MusicSituation MusicSituation { get; }

    public SaveGame SaveGame
    {
        get
        {
            if (saveGame == null)
                EngineLog.Write(
                    LogLevel.Warning,
                    "Save game is being accessed before the scene is awoken. Returning the current save game, which may not be what you want."
                );
            return saveGame ??= HalvikSaveManager.Instance!.CurrentSaveGame;
        }
        protected set => saveGame = value;
    }

    protected override void OnCreate()
    {
        NotificationCenter.DefaultCenter.PostNotification(NotificationName, this);
        saveGame ??= HalvikSaveManager.Instance!.CurrentSaveGame;
        SaveGame.Prefs.SetLastLocation(this);
        MusicManager.CurrentSituation = MusicSituation;
    }

    /// <summary>Sets the scene up. This runs before anything else of it that needs the save game.</summary>
    public virtual void LoadScene(SaveGame? saveGame, ObjectDictionary? userInfo) => this.saveGame = saveGame ?? this.saveGame;

    /// <summary>Whether the shop can open, which it cannot during a lesson.</summary>
    public virtual bool CanOpenShop => !SaveGame.Tutorials.ActiveTutorial.Exists();
    public virtual bool CanOpenPlayerCard => SaveGame.GameData.Player.PlayerName != "" && !SaveGame.Tutorials.ActiveTutorial.Exists();
    public virtual bool CanShowRemoteConfigMessages => !SaveGame.Tutorials.ActiveTutorial.Exists();

    /// <summary>Called when an overlay scene covers this one or has closed.</summary>
    public virtual void SetSceneContentVisible(bool visible) { }

    /// <summary>Whether the scene has a page of its own in the design console.</summary>
    public virtual bool HasDesignScreen => false;

    public virtual DesignConsoleScreen? CreateDesignConsoleScreen() => null;

    /// <summary>What the ticker says on this screen; null for the catalogue's general hints.</summary>
    public virtual ITickerMessageSource? GetTickerMessages() => null;

    /// <summary>What a remote message for the guide character calls this scene.</summary>
    public virtual string? SceneOfGuideMessages => null;

    /// <summary>Where the next start of the game begins when it is closed here. Null leaves what an earlier scene has set.</summary>
    public virtual (PreferencesData.SceneType Type, string? ID)? LastLocation => null;

    /// <summary>The outing of the fishing scene; null on land.</summary>
    public virtual Game? Outing => null;

    /// <summary>
    /// Whether the scene shows the HUD, which it may hide to leave the view free. A dialog over it can show the HUD with
    /// `EnableHUD`.
    /// </summary>
    public virtual bool NeedsHUD => true;

    public virtual void EnableHUD() { }

    /// <summary>Hides what the guide says of the scene while something lies over it, and shows it again afterwards.</summary>
    public virtual void UpdateGuide() { }

    /// <summary>Whether the scene has signs of its own in the top left corner, so that the free gift hangs at the right.</summary>
    public virtual bool UsesTopLeftCorner => false;

    public virtual void EscapePressed() { }

    bool ITakesEscape.TakeEscape()
    {
        if (
            MessageQueueManager.Instance.ActiveQueue != null
            || StaticDialog.ActiveStaticDialog.Exists()
            || SaveGame.Tutorials.ActiveTutorial.Exists()
        )
            return false;
        EscapePressed();
        return true;
    }

    /// <summary>
    /// Called when something beside the scene, such as the news or the chest, leads the player away. A scene with something to
    /// lose asks first.
    /// </summary>
    public virtual void AskToLeave(Action leave) => leave();

    /// <summary>Goes to another scene without asking the player.</summary>
    protected void GotoScene(SceneRequest request) => SceneLoadHelper.LoadWithBusyIndicator(request, SaveGame);
}
