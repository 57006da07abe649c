using System.Collections;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik;

/// <summary>
/// Loads scenes and hands them what they are about. A scene that cannot be shown is told to the player, who comes to the main menu.
/// </summary>
public static class SceneLoadHelper
{
    // The notification center holds observers weakly, so these are kept here until their scene has loaded.
    static readonly HashSet<object> RetainedObjects = [];
    static SceneLoad? loading;

    /// <summary>Asks for the main menu, which can always be shown. Set at the start.</summary>
    public static Func<SceneRequest> RequestMainMenu { get; set; } = null!;

    static SceneLoadHelper() =>
        FreshStart.Add(() =>
        {
            RetainedObjects.Clear();
            loading = null;
        });

    sealed class OneShotObserver(Action<Notification> handler) : IDisposable
    {
        readonly double start = Clock.RealTime;

        public void Answer(Notification notification)
        {
            EngineLog.Write(LogLevel.Info, $"Waited {Clock.RealTime - start:0.00} s for {notification.Name}");
            Dispose();
            handler(notification);
        }

        public void Dispose()
        {
            NotificationCenter.DefaultCenter.RemoveObserver(this);
            RetainedObjects.Remove(this);
        }
    }

    /// <summary>
    /// Calls the handler once, while the scene that posts this notification is being created. Disposing of the answer withdraws it.
    /// </summary>
    public static IDisposable RunOnLoad(string loadNotificationName, Action<Notification> handler)
    {
        var observer = new OneShotObserver(handler);
        RetainedObjects.Add(observer);
        NotificationCenter.DefaultCenter.AddObserver(observer.Answer, loadNotificationName);
        return observer;
    }

    public static IDisposable RunOnLoad(string loadNotificationName, SaveGame? saveGame, ObjectDictionary? userInfo) =>
        RunOnLoad(loadNotificationName, notification => ((SceneController)notification.Sender!).LoadScene(saveGame, userInfo));

    /// <summary>Loads a scene without a spinner.</summary>
    public static SceneLoad Load(SceneRequest request, SaveGame? saveGame = null)
    {
        var load = Start(request, saveGame, Scenes.Load);
        ThreadingUtil.Instance.RunLater(FindWayOnAfterFailure(load));
        return load;
    }

    /// <summary>Loads a scene on top of the others. The caller must handle a failure.</summary>
    public static SceneLoad LoadAdditive(SceneRequest request, SaveGame? saveGame = null) => Start(request, saveGame, Scenes.LoadAdditive);

    /// <summary>
    /// Starts a load. The request is dropped when that fails, so that it does not reach a later visit of the scene. A game that has been replaced
    /// asks in vain, since the new one is on its way.
    /// </summary>
    static SceneLoad Start(SceneRequest request, SaveGame? saveGame, Func<string, SceneLoad> start)
    {
        if (saveGame is { IsReplaced: true })
            return SceneLoad.Unwanted(request.SceneName);
        var observer = RunOnLoad(
            request.NotificationName,
            notification => request.HandOver((SceneController)notification.Sender!, saveGame)
        );
        var load = start(request.SceneName);
        load.WhenDone(observer.Dispose);
        return load;
    }

    static IEnumerator FindWayOnAfterFailure(SceneLoad load)
    {
        yield return load;
        if (load.Error == null)
            yield break;
        var messages = MessageQueueManager.Instance.SystemMessages;
        var menu = RequestMainMenu();
        if (load.SceneName == menu.SceneName)
            messages.QueueMessage(
                "The game cannot show its main menu. Please install it again.",
                "Damaged Files",
                answer =>
                {
                    if (answer.Result == DialogResult.Yes)
                        Load(menu);
                    else
                        App.Quit();
                },
                "Try again",
                "Quit"
            );
        else
            messages.QueueAlert("There is no way to this place right now.", "Lost", _ => Load(menu), "Main menu");
    }

    public static bool IsBusy => loading is { IsDone: false };

    /// <summary>Loads a scene with a spinner. Another request is ignored meanwhile.</summary>
    public static void LoadWithBusyIndicator(SceneRequest request, SaveGame? saveGame = null)
    {
        if (IsBusy)
            return;
        var spinner = SceneLoadSpinner.Build();
        Scenes.Active?.Add(spinner);
        PointerRouter.IsEnabled = false;
        loading = Load(request, saveGame);
        ThreadingUtil.Instance.RunLater(EnableInputAgain(loading, spinner));
    }

    static IEnumerator EnableInputAgain(SceneLoad load, SceneObject spinner)
    {
        yield return load;
        PointerRouter.IsEnabled = true;
        // When the new scene could not be built, the old one is still there.
        spinner.Destroy();
    }
}
