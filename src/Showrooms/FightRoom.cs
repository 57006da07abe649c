using System.Numerics;
using Vantor.Engine;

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
            Hook();
        if (lake.Input?.Get<FightingPhase>() is not { Enabled: true, HookedFish: { } fish })
            return;
        if (Keys.WentDown(Key.L))
            fish.Transform.Position += lake.Boat.Transform.Position - new Vector3(0, 1.2f, 0) - fish.Nose;
    }

    void Hook()
    {
        var (game, area) = (lake.Game, lake.LakeCastArea);
        lake.Input.Get<CastLinePhase>()!.DepopulateLake();
        SceneObject? thrown = null,
            fish = null;
        game.Player.SelectedLure!.LoadPrefab(template => thrown = template!.Clone());
        species[chosen].LoadPrefab(template => fish = template!.Clone(), asynchronous: false);
        if (thrown == null || fish == null)
            return;
        var cast = area.GetCastResult(0, 25, game.Player.SelectedRod!);
        var lure = thrown.Require<LureBehavior>();
        (lure.OriginalLure, lure.CurrentGame, lure.CastResult, lure.AttachedLine) = (
            game.Player.SelectedLure,
            game,
            cast,
            lake.FishingLine
        );
        thrown.Transform.Position = cast.Location with { Y = -1.5f };
        lake.GameplayContent.Add(thrown);
        lake.FishingLine.Cast(cast);
        lake.FishingLine.HitWater();
        lake.Input.LureCreated(lure);
        new FishPopulator(game).PopulateLake(area, lake.Boat.Transform.Position, lure);
        var swimming = fish.Require<FishSwimBehavior>();
        swimming.SetFishEntry(new FishEntry(species[chosen], new FishSize(size, .9f)));
        area.PopulationArea!.Object.Add(fish);
        swimming.SetActiveLure(lure);
        swimming.SetLake(area, game);
        game.StartFishing(cast);
        lake.Camera3D.Transform.Position = cast.Location with { Y = -1.2f } - Vector3.UnitZ * 3;
        lake.Camera3D.Transform.Rotation = Quaternion.Identity;
        lake.FishingLine.Hooked();
        lake.Input.SwitchToPhase<FightingPhase>(fight => fight.StartFight(swimming, goodHook: true), reset: true);
    }
}
