using System.Collections;
using System.Numerics;
using Vantor.Engine;

namespace Halvik;

/// <summary>
/// Script steps for evenings that are played in real time:
/// <code>
/// expect-fish-upright · wait-for-place SPOT SECONDS
/// </code>
/// `expect-fish-upright` looks at the catch that is being shown: its back must be up, or a flatfish's upper side before the eye, and
/// it must lie in no ground. `wait-for-place` waits until the gear for this place can be chosen, whatever the screen still shows of
/// the one before.
/// </summary>
public static class EveningChecks
{
    /// <summary>The greatest lean of a catch in degrees, of which some is its swing on the line.</summary>
    const float GreatestLean = 45;

    /// <summary>Seconds in which a catch that the player has turned must have come to rest.</summary>
    const float Patience = 8;

    /// <summary>Metres that a fin may reach into the ground.</summary>
    const float InGround = .05f;

    public static void Register()
    {
        Script.AddStep("expect-fish-upright", ExpectFishUpright);
        Script.AddStep("wait-for-place", WaitForPlace);
    }

    static IEnumerator WaitForPlace(Script script, string[] arguments)
    {
        if (arguments is not [var spot, var seconds])
        {
            script.Fail("it takes the id of a spot, and a number of seconds");
            yield break;
        }
        var end = Clock.UnscaledTime + script.Number(seconds);
        while (
            Scenes.FindAll<LakeController>().ToArray() is not [{ Input.CurrentPhase: ChooseEquipmentPhase { Enabled: true } } lake]
            || lake.Game.Location.ID != spot
        )
        {
            if (Clock.UnscaledTime > end)
                script.Fail("it did not open in time");
            yield return null;
        }
    }

    static IEnumerator ExpectFishUpright(Script script, string[] arguments)
    {
        if (Scenes.FindAll<FishStaging>().FirstOrDefault(static fish => fish.Role == FishStaging.Part.Shown) is not { } shown)
        {
            script.Fail("no catch is shown");
            yield break;
        }
        var (fish, ground) = (shown.Object.Require<FishRenderer>(), Scenes.FindAll<LakeWorld>().Single().Ground);
        for (var end = Clock.UnscaledTime + Patience; fish.Exists(); )
        {
            var (lean, clearance) = (Lean(fish), Clearance(fish, ground));
            if (lean < GreatestLean && clearance > -InGround)
                yield break;
            if (Clock.UnscaledTime > end)
                script.Fail($"the {fish.Model.Body.Id} leans by {lean:0} degrees, {clearance:0.00} m above the ground");
            yield return null;
        }
        script.Fail("the catch has gone");
    }

    static float Lean(FishRenderer fish)
    {
        var upperSide = Vector3.Transform(Vector3.UnitY, fish.Turn * fish.Transform.Rotation);
        var wanted = fish.Model.Body.Flat ? Vector3.Normalize(Camera.Main!.Transform.Position - fish.Center) : Vector3.UnitY;
        return MathF.Acos(Math.Clamp(Vector3.Dot(upperSide, wanted), -1, 1)) * Maths.ToDegrees;
    }

    static float Clearance(FishRenderer fish, LakeGround ground) =>
        ((float[])[-1, 0, 1])
            .Select(along => fish.End(new(0, fish.Model.Body.Flat ? 0 : -1, along)))
            .Min(end => end.Y - ground.HeightAt(end.X, end.Z));
}
