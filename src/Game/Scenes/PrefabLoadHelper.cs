using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Util;

/// <summary>Loads a template while the player is kept from pressing anything else.</summary>
public static class PrefabLoadHelper
{
    /// <summary>The callback gets null when there is no such template.</summary>
    public static void LoadWithBusyIndicator(string prefabName, Action<SceneObject?>? callback)
    {
        var wasEnabled = PointerRouter.IsEnabled;
        PointerRouter.IsEnabled = false;
        var spinner = SceneLoadSpinner.Build();
        // What is there at once needs no spinner.
        var showing = ThreadingUtil.Instance.RunLater(() => Scenes.Persistent.Add(spinner));
        PrefabLoader.Load(
            prefabName,
            loaded =>
            {
                try
                {
                    callback?.Invoke(loaded);
                }
                finally
                {
                    PointerRouter.IsEnabled = wasEnabled;
                    ThreadingUtil.Instance.CancelRunLater(showing);
                    spinner.Destroy();
                }
            },
            asynchronous: true
        );
    }
}
