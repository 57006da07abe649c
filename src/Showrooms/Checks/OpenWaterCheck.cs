/*
 * Fights a legendary fish at each chosen spot and measures in every frame whether the ground
 * covers the fish or the camera. Check goes through the spots and resets the counters, FightAt
 * stages cast, bite and fight, and Look adds to the counters after each step of the angler. Check
 * prints a line for each spot and fails at the end, so one bad spot does not keep the others from
 * being measured.
 */
using System.Collections;
using System.Numerics;
using Vantor.Config;
using Vantor.Engine;

namespace Halvik;

/// <summary>
/// The script step `open-water [SPOT …]`: fights a legend at each of these spots, or at all of them, and fails when the ground hides a
/// part of the fish or the camera is in it. `fish-in-ground.png` shows the last fault.
/// </summary>
public sealed class OpenWaterCheck
{
    const string Player = "average";

    /// <summary>How far the camera must be over the ground, in metres.</summary>
    const float EyeRoom = .1f;

    /// <summary>
    /// How many of each default lure and line the player owns at the start of every spot.
    /// </summary>
    const int Plenty = 50;

    readonly Script script;
    /// <summary>
    /// These and the depth belong to the current spot. A frame can be both buried and blind, and
    /// then counts as two faults.
    /// </summary>
    int frames,
        buried,
        blind;
    float deepest;

    OpenWaterCheck(Script script) => this.script = script;

    public static void Register() => Script.AddStep("open-water", static (script, spots) => new OpenWaterCheck(script).Check(spots));

    IEnumerator Check(string[] spots)
    {
        var faults = 0;
        foreach (var spot in VeveduZoz.Instance.LakeLocations.Where(spot => spot.Lake is { Inaccessible: false }))
        {
            // An empty list of spots means all of them.
            if (spots.Length > 0 && !spots.Contains(spot.ID))
                continue;
            frames = 0;
            buried = 0;
            blind = 0;
            deepest = 0;
            foreach (var _ in FightAt(spot))
                yield return null;
            Console.WriteLine(
                $"{spot.ID, -24}{frames, 6} frames, the fish in the ground in {buried} (up to {deepest:0.00} m), the camera in {blind}"
            );
            faults += buried + blind;
        }
        if (faults > 0)
            script.Fail("the ground was in the way");
    }

    IEnumerable FightAt(LakeLocation spot)
    {
        // Lost legends take lures and line with them.
        var (owned, sold) = (HalvikSaveManager.Instance!.CurrentSaveGame.Inventory, VeveduZoz.Instance.Inventory);
        foreach (var item in (IInventoryItem[])[sold.GetDefaultLure(), sold.GetDefaultLine(), sold.GetDefaultSaltwaterLine()])
            owned.ResetToValue(item.ID, Plenty);
        StagedBite.PutOut(script, [spot.ID]);
        foreach (var _ in Do(ScriptedAngler.Step(script, [Player, "120", "cast"])))
            yield return null;
        var lake = Scenes.FindAll<LakeController>().First();
        // The bite is staged only once the line is in the water and the jigging phase has begun.
        while (lake.Input.CurrentPhase is not JiggingPhase)
            yield return null;
        var species = spot.GetFishInLocation().First();
        foreach (var _ in Do(StagedBite.Bite(script, [species, nameof(FishSize.Level.Legendary)])))
            yield return null;
        // The fight is measured after each step of the angler, before the frame is handed back.
        foreach (var _ in Do(ScriptedAngler.Step(script, [Player, "400", "net"])))
        {
            Look(lake);
            yield return null;
        }
    }

    /// <summary>
    /// Makes a script step usable in foreach and passes on one empty frame for each of its steps,
    /// whatever the step yields.
    /// </summary>
    static IEnumerable Do(IEnumerator step)
    {
        while (step.MoveNext())
            yield return null;
    }

    void Look(LakeController lake)
    {
        // A jumping fish is left out, as is any frame without a fight or a known floor; such
        // frames are not counted at all.
        if (
            lake.Input.CurrentPhase is not FightingPhase { HookedFish: { Fight.Jumping: false } fish }
            || lake.LakeCastArea.Floor is not { } floor
        )
            return;
        frames++;
        var body = fish.Swimming.Body!;
        // The deepest of the middle and both ends counts. Over a floor at -3, an end at -3.2 gives
        // a depth of .2; a negative result means that all three are clear.
        var depth = new[] { body.Center, body.End(Vector3.UnitZ), body.End(-Vector3.UnitZ) }.Max(part => floor(part.X, part.Z) - part.Y);
        var eye = lake.Camera3D.Transform.Position;
        var isBlind = eye.Y < floor(eye.X, eye.Z) + EyeRoom;
        // This must come before the counters change: it compares with the old values to draw only
        // a new greatest depth or the spot's first blind frame.
        if (depth > deepest || isBlind && blind == 0)
            script.Draw("fish-in-ground.png");
        deepest = MathF.Max(deepest, depth);
        buried += depth > 0 ? 1 : 0;
        blind += isBlind ? 1 : 0;
    }
}
