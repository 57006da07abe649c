using System.Numerics;
using Vantor.Engine;

namespace Halvik;

/// <summary>
/// The fishing with a fish on the hook from the start. Keys: Right another species · Up another size · L it gives up beside the boat.
/// </summary>
public sealed class FightRoom : Component
{
    readonly Fish[] species = [.. VeveduZoz.Instance.Fish];
    LakeController lake = null!;
    int chosen;
    FishSize.Level size;

    public static void Build(Scene scene)
    {
        HalvikSaveManager.Instance!.CurrentSaveGame.Tutorials.SkipTutorials();
        LakeController.Build(scene);
        scene.Add(new SceneObject("Fight", new FightRoom()));
    }

    protected override void OnStart()
    {
        lake = Scenes.FindAll<LakeController>().First();
        // Marks the challenge as seen, so that no dialog asks for gear first.
        (lake.Game as SoloGame)?.ChallengeSeen = true;
    }

    protected override void OnUpdate()
    {
        var (next, grow) = (Keys.WentDown(Key.Right), Keys.WentDown(Key.Up));
        if (next)
            chosen = (chosen + 1) % species.Length;
        if (grow)
            size = (FishSize.Level)(((int)size + 1) % 4);
        if (
            lake.Input?.CurrentPhase is CastLinePhase { Enabled: true }
                && lake.Fisherman.Rod != null
                && lake.WaterTransition.CenterAboveWater
            || (next || grow) && lake.Input?.CurrentPhase is FightingPhase
        )
            LakeDesignScreen.HookNow(lake, species[chosen], new FishSize(size, .9f), distance: 25);
        if (lake.Input?.Get<FightingPhase>() is not { Enabled: true, HookedFish: { } fish })
            return;
        if (Keys.WentDown(Key.L))
            fish.Transform.Position += lake.Boat.Transform.Position - new Vector3(0, 1.2f, 0) - fish.Nose;
    }
}
