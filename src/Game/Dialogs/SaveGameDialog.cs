using Vantor.Util;

namespace Halvik;

/// <summary>A static dialog that shows or edits one save game, and is gone at once when another takes that game's place.</summary>
public abstract class SaveGameDialog : StaticDialog
{
    public SaveGame SaveGame { get; protected set; } = null!;

    protected override void OnStart()
    {
        base.OnStart();
        Object.Add(new GoesWithTheSave());
    }

    protected override void OnDestroy()
    {
        NotificationCenter.DefaultCenter.RemoveObserver(this);
        base.OnDestroy();
    }
}
