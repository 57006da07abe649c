using Vantor.Util;

namespace Halvik;

/// <summary>
/// A screen to open: its scene, the notification that its controller announces itself with, and what it is to show.
/// Each controller has a static `Request(…)` that makes its own from typed arguments.
/// </summary>
public sealed record SceneRequest(string SceneName, string NotificationName, ObjectDictionary? Settings = null)
{
    /// <summary>Called while the controller is created, after it has been given its settings.</summary>
    public Action<SceneController>? OnLoaded { get; init; }

    public void HandOver(SceneController controller, SaveGame? saveGame)
    {
        controller.LoadScene(saveGame, Settings);
        OnLoaded?.Invoke(controller);
    }
}
