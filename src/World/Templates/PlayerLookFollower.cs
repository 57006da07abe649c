using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

/// <summary>On a `Fisherman`: keeps the figure looking like the player, who may choose other looks while it stands there.</summary>
public sealed class PlayerLookFollower : Component
{
    /// <summary>Whether the figure has yet to change its look to the player's. It does so as soon as it is active.</summary>
    public bool IsStale { get; set; }

    protected override void OnCreate() => NotificationCenter.DefaultCenter.AddObserver(LookChosen, PlayerLook.ChosenNotification);

    protected override void OnDestroy() => NotificationCenter.DefaultCenter.RemoveObserver(this);

    void LookChosen(Notification note) => IsStale = true;

    protected override void OnUpdate()
    {
        if (!IsStale || SaveGameExtensions.CurrentSaveGame is not SaveGame save)
            return;
        IsStale = false;
        StartRoutine(PlayerLook.Load(this, save, Change));
    }

    void Change(Fisherman template, Vantor.Engine.Graphics.Texture clothes)
    {
        var angler = Object.Require<Fisherman>();
        angler.Become(template.Model);
        angler.Wear(clothes);
    }
}
