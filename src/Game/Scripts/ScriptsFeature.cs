using Vantor.Engine;

/// <summary>Script steps that fish like a player, or bring about a certain fish.</summary>
public static class ScriptsFeature
{
    public static void Register()
    {
        Script.AddStep("angler", ScriptedAngler.Step);
        Script.AddInstantStep("put-out", StagedBite.PutOut);
        Script.AddStep("bite", StagedBite.Bite);
        Script.AddStep("leap", StagedBite.Leap);
        Script.AddStep("land", StagedBite.Land);
        Script.AddStep("catch", StagedBite.Catch);
    }
}
