using System.Collections;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Ui;
using Vantor.Util;

/// Loads scenes and hands them what they are about. A scene that cannot be shown is told to the player, who comes to the main menu.
public static class SceneLoadHelper
{
    // The notification center holds observers weakly: these wait for their scene.
    static readonly HashSet<object> RetainedObjects = [];
    static SceneLoad? loading;

    static SceneLoadHelper() =>
        FreshStart.Add(() =>
        {
            RetainedObjects.Clear();
            loading = null;
        });

    sealed class OneShotObserver(Action<Notification> handler)
    {
        readonly double start = Clock.RealTime;

        public void Answer(Notification notification)
        {
            EngineLog.Write(LogLevel.Info, $"Waited {Clock.RealTime - start:0.00} s for {notification.Name}");
            NotificationCenter.DefaultCenter.RemoveObserver(this);
            RetainedObjects.Remove(this);
            handler(notification);
        }
    }

    /// Calls the handler once, while the scene that posts this notification is being created.
    public static void RunOnLoad(string loadNotificationName, Action<Notification> handler)
    {
        var observer = new OneShotObserver(handler);
        RetainedObjects.Add(observer);
        NotificationCenter.DefaultCenter.AddObserver(observer.Answer, loadNotificationName);
    }

    public static void RunOnLoad(string loadNotificationName, SaveGame? saveGame, ObjectDictionary? userInfo) =>
        RunOnLoad(loadNotificationName, notification => ((SceneController)notification.Sender!).LoadScene(saveGame, userInfo));

    /// Without a word to the player, for scenes that follow one that says enough.
    public static SceneLoad Load(string sceneName)
    {
        var load = Scenes.Load(sceneName);
        ThreadingUtil.Instance.RunLater(FindWayOnAfterFailure(load));
        return load;
    }

    public static void Load(string sceneName, string loadNotificationName, SaveGame? saveGame, ObjectDictionary? userInfo)
    {
        RunOnLoad(loadNotificationName, saveGame, userInfo);
        Load(sceneName);
    }

    static IEnumerator FindWayOnAfterFailure(SceneLoad load)
    {
        yield return load;
        if (load.Error == null)
            yield break;
        var messages = MessageQueueManager.Instance.SystemMessages;
        if (load.SceneName == MainMenuController.SceneName)
            messages.QueueMessage(
                "The game cannot show its main menu. Please install it again.",
                "Damaged Files",
                answer =>
                {
                    if (answer.Result == DialogResult.Yes)
                        Load(load.SceneName);
                    else
                        App.Quit();
                },
                "Try again",
                "Quit"
            );
        else
            messages.QueueAlert("There is no way to this place right now.", "Lost", _ => Load(MainMenuController.SceneName), "Main menu");
    }

    static bool IsBusy => loading is { IsDone: false };

    /// One at a time: a second wish while a scene is loading is not heard.
    public static void LoadWithBusyIndicator(string sceneName)
    {
        if (IsBusy)
            return;
        var spinner = SceneLoadSpinner.Build();
        Scenes.Active?.Add(spinner);
        PointerRouter.IsEnabled = false;
        loading = Load(sceneName);
        ThreadingUtil.Instance.RunLater(EnableInputAgain(loading, spinner));
    }

    public static void LoadWithBusyIndicator(string sceneName, string loadNotificationName, SaveGame? saveGame, ObjectDictionary? userInfo)
    {
        if (IsBusy)
            return;
        RunOnLoad(loadNotificationName, saveGame, userInfo);
        LoadWithBusyIndicator(sceneName);
    }

    static IEnumerator EnableInputAgain(SceneLoad load, SceneObject spinner)
    {
        yield return load;
        PointerRouter.IsEnabled = true;
        // The old scene is still there when the new one could not be built.
        spinner.Destroy();
    }
}
