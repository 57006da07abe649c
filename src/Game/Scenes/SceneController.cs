using Vantor.DesignConsole;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Ui;
using Vantor.Util;

/// Leads one screen of the game. Its scene is opened with a `SceneRequest`; the controller
/// announces itself while it is created and is given the save game and the scene's settings in that moment.
public abstract partial class SceneController : Component, ITakesEscape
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

    /// Runs before anything else of the scene that needs the save game.
    public virtual void LoadScene(SaveGame? saveGame, ObjectDictionary? userInfo) => this.saveGame = saveGame ?? this.saveGame;

    /// A lesson is not to be disturbed.
    public virtual bool CanOpenShop => !SaveGame.Tutorials.ActiveTutorial.Exists();
    public virtual bool CanOpenPlayerCard => SaveGame.GameData.Player.PlayerName != "" && !SaveGame.Tutorials.ActiveTutorial.Exists();
    public virtual bool CanShowRemoteConfigMessages => !SaveGame.Tutorials.ActiveTutorial.Exists();

    /// An overlay covers the scene, or has gone.
    public virtual void SetSceneContentVisible(bool visible) { }

    /// It has a page of its own in the design console.
    public virtual bool HasDesignScreen => false;

    public virtual DesignConsoleScreen? CreateDesignConsoleScreen() => null;

    /// What the ticker says on this screen.
    public virtual ITickerMessageSource? GetTickerMessages() => new HintTickerMessageSource();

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

    /// Something beside the scene, such as the news or the chest, leads the player away. What would be lost asks first.
    public virtual void AskToLeave(Action leave) => leave();

    /// The scene's own way on, which asks nothing.
    protected void GotoScene(SceneRequest request) => SceneLoadHelper.LoadWithBusyIndicator(request, SaveGame);
}
