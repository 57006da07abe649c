using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Util;

namespace Halvik;

/// <summary>Loads a template while the player is kept from pressing anything else.</summary>
public static class PrefabLoadHelper
{
    /// <summary>Loads a template; the callback gets null when there is none.</summary>
    public static void LoadWithBusyIndicator(string prefabName, Action<SceneObject?>? callback)
    {
        var wasEnabled = PointerRouter.IsEnabled;
        PointerRouter.IsEnabled = false;
        var spinner = SceneLoadSpinner.Build();
        // The spinner only appears when the template is not there at once.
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
