using System.Collections;
using System.Numerics;
using Vantor.Engine;
using Vantor.Util;

/// The script steps for looking at a certain fish. `put-out SPOT`: an outing at this place, whatever the player's level. `bite SPECIES medium|large|monster|legendary`: while a lure is worked, all
/// other fish leave and this one takes it. `leap`: the hooked fish jumps, and the step ends when it is in the air.
/// `land`: it is hauled to the boat, and the step ends when the netting begins.
/// `catch SPECIES SIZE`: in any phase, this fish is already aboard.
public static class StagedBite
{
    /// Seconds.
    const float Patience = 20;

    /// Times the usual.
    const float BiteTime = 12;

    /// Metres a second.
    const float HaulSpeed = 6;

    public static void PutOut(Script script, string[] arguments)
    {
        if (arguments is not [var id] || VeveduZoz.Instance.LakeLocations.Get(id) is not { Lake: { } lake } spot)
        {
            script.Fail("it takes the id of a spot");
            return;
        }
        if (!Scenes.Names.Contains(spot.LocationScene))
            LakePlaces.RegisterScenes([LakePlaces.All[spot.LocationScene]]);
        var save = HalvikSaveManager.Instance!.CurrentSaveGame;
        TackleBox.TakeFirstSaltwaterGear(lake, save);
        SceneLoadHelper.Load(LakeController.Request(new SoloGame(save, lake, spot, GameTime.Now)), save);
    }

    public static IEnumerator Bite(Script script, string[] arguments)
    {
        if (
            Read(arguments) is not var (species, level)
            || Scenes.FindAll<JiggingPhase>().FirstOrDefault() is not { Enabled: true, Lure: { } lure }
        )
        {
            script.Fail("it takes a species and a size, and a lure in the water");
            yield break;
        }
        var lake = Scenes.FindAll<LakeController>().First();
        foreach (var other in Scenes.FindAll<FishFightBehavior>().ToList())
            other.Object.Destroy();
        species.LoadPrefab(null, asynchronous: false);
        var fish = species.Prefab!.Clone();
        var swimming = fish.Require<FishSwimBehavior>();
        swimming.SetFishEntry(new FishEntry(species, new FishSize(level, .5f)));
        lake.LakeCastArea.PopulationArea!.Object.Add(fish);
        swimming.SetActiveLure(lure);
        swimming.SetLake(lake.LakeCastArea, lake.Game);
        fish.Transform.Position = lure.Transform.Position + new Vector3(3, -.3f, 1);
        swimming.Enabled = swimming.IsRavenous = true;
        // Time to look at it.
        swimming.WaitAtLureTimeModifier = BiteTime;
        for (var end = Clock.UnscaledTime + Patience; !swimming.IsBiting; )
        {
            if (Clock.UnscaledTime > end)
                script.Fail("the fish did not bite");
            yield return null;
        }
        swimming.IsRavenous = false;
    }

    public static IEnumerator Land(Script script, string[] arguments)
    {
        var lake = Scenes.FindAll<LakeController>().First();
        while (lake.Input.CurrentPhase is FightingPhase { HookedFish: { } fish })
        {
            if (!fish.Jumping)
            {
                var way = (lake.Boat.Transform.Position - fish.Nose) with { Y = 0 };
                fish.PositionLocked = true;
                fish.Transform.Position += Maths.MoveTowards(Vector3.Zero, way, HaulSpeed * Clock.DeltaTime);
            }
            yield return null;
        }
        if (lake.Input.CurrentPhase is not NetPhase)
            script.Fail("no fish came to the net");
    }

    public static IEnumerator Catch(Script script, string[] arguments)
    {
        if (Read(arguments) is not var (species, level))
        {
            script.Fail("it takes a species and a size");
            yield break;
        }
        Scenes.FindAll<LakeController>().First().CatchNow(species, new FishSize(level, .5f));
    }

    static (Fish Species, FishSize.Level Level)? Read(string[] arguments) =>
        arguments is [var id, var size]
        && VeveduZoz.Instance.Fish.Get(id) is { } species
        && Enum.TryParse<FishSize.Level>(size, ignoreCase: true, out var level)
            ? (species, level)
            : null;

    public static IEnumerator Leap(Script script, string[] arguments)
    {
        if (Scenes.FindAll<FightingPhase>().FirstOrDefault() is not { Enabled: true, HookedFish: { } fish })
        {
            script.Fail("no fish is hooked");
            yield break;
        }
        (fish.BigJump, fish.SqrJumpStartDistance) = (arguments is not ["little"], float.MaxValue);
        for (var end = Clock.UnscaledTime + Patience; fish.Exists() && fish.Transform.Position.Y <= 0; )
        {
            if (Clock.UnscaledTime > end)
                script.Fail("the fish did not leap");
            yield return null;
        }
    }
}
