using System.Collections;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Util;

/// Loads scenes and hands them what they are about.
public static class SceneLoadHelper
{
    // The notification center holds observers weakly: these wait for their scene.
    static readonly HashSet<object> RetainedObjects = [];
    static SceneLoad? loading;

    static SceneLoadHelper() => FreshStart.Add(() =>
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

    static bool IsBusy => loading is { IsDone: false };

    /// One at a time: a second wish while a scene is loading is not heard.
    public static void LoadWithBusyIndicator(string sceneName)
    {
        if (IsBusy)
            return;
        Scenes.Active?.Add(SceneLoadSpinner.Build());
        PointerRouter.IsEnabled = false;
        loading = Scenes.Load(sceneName);
        ThreadingUtil.Instance.RunLater(EnableInputAgain(loading), 0);
    }

    public static void LoadWithBusyIndicator(string sceneName, string loadNotificationName, SaveGame? saveGame, ObjectDictionary? userInfo)
    {
        if (IsBusy)
            return;
        RunOnLoad(loadNotificationName, saveGame, userInfo);
        LoadWithBusyIndicator(sceneName);
    }

    static IEnumerator EnableInputAgain(SceneLoad load)
    {
        yield return load;
        PointerRouter.IsEnabled = true;
    }
}
