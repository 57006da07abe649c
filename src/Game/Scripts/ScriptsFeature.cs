/*
 * Registers the fishing steps with the script runner: steps that wait across frames go through
 * AddStep, while methods that finish within the call go through AddInstantStep.
 */
using Vantor.Engine;

namespace Halvik;

/// <summary>Script steps that fish like a player, or bring about a certain fish.</summary>
public static class ScriptsFeature
{
    public static void Register()
    {
        // One loaded lake is expected, so Skip(1) reports only the extras.
        Script.StrayFinders.Add(static () => Scenes.FindAll<LakeWorld>().Skip(1).Select(static lake => $"a second lake, {lake.Place.Id}"));
        Script.AddStep("angler", ScriptedAngler.Step);
        Script.AddInstantStep("put-out", StagedBite.PutOut);
        Script.AddStep("bite", StagedBite.Bite);
        Script.AddStep("hook", StagedBite.Hook);
        Script.AddStep("leap", StagedBite.Leap);
        Script.AddStep("land", StagedBite.Land);
        Script.AddInstantStep("catch", StagedBite.Catch);
    }
}
