using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

/// <summary>Destroys its object when another save game takes the current one's place, or the player must choose between two.</summary>
public sealed class GoesWithTheSave : Component
{
    protected override void OnCreate()
    {
        NotificationCenter.DefaultCenter.AddObserver(Go, AbstractSaveManager.DataWillReloadNotification);
        NotificationCenter.DefaultCenter.AddObserver(Go, AbstractSaveManager.ConflictSceneWillDisplayNotification);
    }

    protected override void OnDestroy() => NotificationCenter.DefaultCenter.RemoveObserver(this);

    void Go(Notification note) => Object.Destroy();
}
