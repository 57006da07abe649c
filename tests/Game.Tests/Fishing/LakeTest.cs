using System.Text.Json.Nodes;
using Halvik.Tests.Saving;
using Vantor.Engine;

namespace Halvik.Tests.Fishing;

/// <summary>The real game with its real catalogue, played by a hand but not drawn.</summary>
public abstract class LakeTest : DeviceTest
{
    protected LakeController lake = null!;

    protected GenericPhase? Phase => lake.Input.CurrentPhase is { Enabled: true } phase ? phase : null;

    protected void StartGame(int seed, Action<JsonNode>? changeCatalogue = null, string device = "phone")
    {
        Start(device);
        Clock.IsStepped = true;
        GlobalRandom.SeedEverything(seed);
        PrepareScreens();
        UseRealCatalogue(changeCatalogue);
    }

    /// <summary>Opens the fishing scene with the outing that the save calls for.</summary>
    protected void OpenLake()
    {
        Scenes.Load(LakeController.SceneName);
        FindLake();
    }

    protected void FindLake()
    {
        World.Step(10);
        lake = Scenes.FindAll<LakeController>().Single();
    }

    protected static void Play(params string[] steps) => Hand.Play(steps);
}
