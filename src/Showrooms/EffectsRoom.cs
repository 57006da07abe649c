/*
 * Shows eight underwater effects, each on a fish or a lure, and replays them without end. Build
 * opens the world layer, fills the tank and adds the room, whose paging comes from PagedShowroom.
 * Make turns an index into the Effects table into a model that carries a Repeating component. That
 * component clones the effect's template under its model every 2.5 seconds and removes the clone
 * before.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>What happens around fish and lures under water, again and again.</summary>
public sealed class EffectsRoom() : PagedShowroom("Effects", 3, 3)
{
    static readonly (string Name, SceneObject Template, bool Swims)[] Effects =
    [
        ("Interest", FishingEffects.Interest, false),
        ("Warning", FishingEffects.Warning, false),
        ("Prize", FishingEffects.Prize, false),
        ("Dart", FishingEffects.Dart, true),
        ("Loose line", FishingEffects.LooseLine, true),
        ("Wake", FishingEffects.Wake, true),
        ("Sad faces", FishingEffects.SadFaces, false),
        ("Lure rings", FishingEffects.LureRings, false),
    ];

    protected override int Count => Effects.Length;
    protected override Vector2 Spacing => new(2.1f, 1.15f);

    public static void Build(Scene scene)
    {
        WorldLayer.Open();
        TankWater.Fill(scene);
        var room = new EffectsRoom();
        scene.Add(room.BuildInterface());
        scene.Add(new SceneObject("Effects", room));
    }

    protected override (string, SceneObject?) Make(int item)
    {
        var (name, template, swims) = Effects[item];
        // The rings belong to a lure, so this entry gets a lure as its model; the others get a
        // fish.
        if (template == FishingEffects.LureRings)
        {
            var lure = LureTemplate.Make(GearModels.Lure("lure_classicdrifter"));
            lure.Transform.LocalRotation = Maths.Yaw(80);
            return (name, new SceneObject(name, new Repeating(template)) { lure });
        }
        var fish = FishTemplate.Make(FishModels.Get("largemouthbass"));
        fish.Transform.LocalRotation = Maths.Yaw(80);
        // Entries marked as swimming need a moving fish, so it gets a CircleSwimmer as well.
        if (swims)
            fish.Add(new CircleSwimmer());
        fish.Add(new Repeating(template));
        return (name, fish);
    }

    sealed class Repeating(SceneObject template) : Component
    {
        SceneObject? shown;
        float time;

        protected override void OnUpdate()
        {
            // The countdown starts at 0, so the first update already makes a clone.
            time -= Clock.DeltaTime;
            if (time <= 0)
            {
                time = 2.5f;
                shown.OrNull()?.Destroy();
                shown = template.Clone(Object);
            }
            // Only a clone with a LureGlow is driven from here. The rings count up from 0 to 5 and
            // the glow rises during the last second: with .25 seconds left, 2.25 * 2.4 = 5.4 gives
            // 5 rings and a glow of .75.
            if (shown?.Get<LureGlow>() is { } glow)
                (glow.Rings, glow.GlowPercent) = (MathF.Floor((2.5f - time) * 2.4f), Maths.Clamp01(1 - time));
        }
    }
}
