using System.Collections;
using System.Globalization;
using System.Numerics;
using Vantor.Engine;
using Vantor.Util;

namespace Halvik;

/// <summary>
/// The script steps for looking at a certain fish. `put-out SPOT`: an outing at this place, whatever the player's level.
/// `bite SPECIES medium|large|monster|legendary`: while a lure is worked, all other fish leave and this one takes it. With `approach`
/// as a third word the step ends when the fish comes, for a look at what it does before the bite.
/// `hook SPECIES SIZE`: in any phase, this fish is on the hook.
/// `leap`: the hooked fish is hauled to where fish jump, and does it; the step ends when it is in the air.
/// `land`: it is hauled to the boat, and the step ends when the netting begins.
/// `catch SPECIES SIZE`: in any phase, this fish is already aboard.
/// After the size to `hook` or `catch` may stand how large it is for that size, from 0 to 1.
/// </summary>
public static class StagedBite
{
    /// <summary>The most seconds that a step waits.</summary>
    const float Patience = 20;

    /// <summary>How many times longer than usual the fish waits at the lure.</summary>
    const float BiteTime = 12;

    /// <summary>How many metres from the boat `hook` does it.</summary>
    const float HookDistance = 12;

    /// <summary>How fast the fish is hauled to the boat, in metres a second.</summary>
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
        var staysForBite = arguments is not [.., "approach"];
        if (Read(staysForBite ? arguments : arguments[..^1]) is not var (species, level))
        {
            script.Fail("it takes a species and a size");
            yield break;
        }
        LureBehavior? lure;
        for (var end = Clock.UnscaledTime + Patience; (lure = WorkedLure) == null; )
        {
            if (Clock.UnscaledTime > end)
                script.Fail("there is no lure in the water");
            yield return null;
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
        // The fish waits for long, so that there is time to look at it.
        swimming.WaitAtLureTimeModifier = BiteTime;
        for (var end = Clock.UnscaledTime + Patience; staysForBite && !swimming.IsBiting; )
        {
            if (Clock.UnscaledTime > end)
                script.Fail("the fish did not bite");
            yield return null;
        }
    }

    static LureBehavior? WorkedLure => Scenes.FindAll<JiggingPhase>().FirstOrDefault() is { Enabled: true, Lure: { } lure } ? lure : null;

    public static IEnumerator Hook(Script script, string[] arguments)
    {
        if (ReadCatch(arguments) is not var (species, size))
        {
            script.Fail("it takes a species and a size");
            yield break;
        }
        var lake = Scenes.FindAll<LakeController>().First();
        while (!LakeDesignScreen.HookNow(lake, species, size, HookDistance))
            yield return null;
        // No larger fish shall take it.
        var hooked = lake.Input.Get<FightingPhase>()!.HookedFish;
        foreach (var other in Scenes.FindAll<FishFightBehavior>().Where(other => other != hooked).ToList())
            other.Object.Destroy();
    }

    public static IEnumerator Land(Script script, string[] arguments)
    {
        var lake = Scenes.FindAll<LakeController>().First();
        while (lake.Input.CurrentPhase is FightingPhase { HookedFish: { } fish })
        {
            if (!fish.Fight.Jumping)
                Haul(fish, lake);
            yield return null;
        }
        if (lake.Input.CurrentPhase is not NetPhase)
            script.Fail("no fish came to the net");
    }

    static void Haul(FishFightBehavior fish, LakeController lake)
    {
        var way = (lake.Boat.Transform.Position - fish.Nose) with { Y = 0 };
        fish.PositionLocked = true;
        fish.Transform.Position += Maths.MoveTowards(Vector3.Zero, way, HaulSpeed * Clock.DeltaTime);
    }

    public static void Catch(Script script, string[] arguments)
    {
        if (ReadCatch(arguments) is var (species, size))
            LakeDesignScreen.CatchNow(Scenes.FindAll<LakeController>().First(), species, size);
        else
            script.Fail("it takes a species and a size");
    }

    static (Fish Species, FishSize Size)? ReadCatch(string[] arguments)
    {
        var scale = arguments is [_, _, var share] ? float.Parse(share, CultureInfo.InvariantCulture) : .5f;
        return Read(arguments.Length > 2 ? arguments[..2] : arguments) is var (species, level)
            ? (species, new FishSize(level, scale))
            : null;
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
        var lake = Scenes.FindAll<LakeController>().First();
        var water = lake.LakeCastArea;
        while (fish.Exists() && lake.DistanceFromBoat(fish.Transform.Position) > water.MaxDistance * water.MaxJumpDistance)
        {
            Haul(fish, lake);
            yield return null;
        }
        fish.PositionLocked = false;
        (fish.Fight.BigJump, fish.Fight.SqrJumpStartDistance) = (arguments is not ["little"], float.MaxValue);
        for (var end = Clock.UnscaledTime + Patience; fish.Exists() && fish.Transform.Position.Y <= 0; )
        {
            if (Clock.UnscaledTime > end)
                script.Fail("the fish did not leap");
            yield return null;
        }
    }
}
