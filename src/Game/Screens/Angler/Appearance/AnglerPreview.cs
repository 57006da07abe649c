using System.Collections;
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>The figure as it will stand in the boat. Dragging turns it.</summary>
public sealed class AnglerPreview : ModelView, IDraggable
{
    const float DegreesPerUnit = .6f;

    /// <summary>The exposure. The studio's light is set for fish, and too bright for shirts and faces.</summary>
    static readonly Vector4 Exposure = new(.74f, .74f, .76f, 1);

    float yaw = 208;
    SaveGame? wanted;

    public AnglerPreview() => (Name, TakesPointer, Zoom) = ("Figure", true, 1.8f);

    /// <summary>Shows the player's look. When choices come faster than clothes are painted, some are skipped.</summary>
    public void Show(SaveGame save) => wanted = save;

    protected override void OnStart() => StartRoutine(FollowChoices());

    IEnumerator FollowChoices()
    {
        while (true)
        {
            if (wanted is { } save)
            {
                wanted = null;
                yield return PlayerLook.Load(this, save, Stand);
            }
            yield return null;
        }
    }

    void Stand(Fisherman template, Texture clothes)
    {
        Show(template.Object.Clone());
        var angler = Model!.Require<Fisherman>();
        angler.Wear(clothes);
        angler.Character.Material.Set("tint", Exposure);
        // The rod comes after the view was fitted to the figure, as it may reach out of the picture.
        angler.Rod = GameTemplates.Get(GearRecords.Rods.Values.First().Template)?.Clone().Get<RodBehavior>();
        Pivot.Transform.LocalRotation = Maths.Yaw(yaw);
    }

    bool IDraggable.WantsDrag(Vector2 direction) => true;

    void IDraggable.DragBegan(PointerAction pointer) { }

    void IDraggable.Dragged(PointerAction pointer) => Pivot.Transform.LocalRotation = Maths.Yaw(yaw -= pointer.Moved.X * DegreesPerUnit);

    void IDraggable.DragEnded(PointerAction pointer) { }
}
