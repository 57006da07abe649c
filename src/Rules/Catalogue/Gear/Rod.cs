using Vantor.Config.File;
using Vantor.Engine;
using Vantor.Util;

namespace Halvik;

public sealed class Rod : InventoryItem
{
    const float MaxDefaultHotspotRadiusMultiplier = 10;

    /// <summary>The name of the rod's model.</summary>
    public string ResourceName { get; }

    /// <summary>How far the lure is drawn towards the target, 0..1.</summary>
    public float AccuracyModifier { get; }

    /// <summary>Degrees that a flick can go astray.</summary>
    public float AngleRange { get; }
    public float MaxDistance { get; }

    /// <summary>How near the target a cast must land to count as on target, in metres.</summary>
    public float TargetRadius { get; }

    /// <summary>What the squared radius of hotspots is multiplied by.</summary>
    public float HotspotRadiusMultiplier { get; }
    public string Level { get; set; }

    public override bool UnlimitedUse => true;

    public Rod(ItemSource source, int sortOrder)
        : base(source, sortOrder)
    {
        ResourceName = source.GetText("gameResources") ?? throw new ArgumentException($"Rod {Name} ({ID}) has no resources");
        AccuracyModifier = source.Get("accuracyModifier", .1f);
        AngleRange = source.Get("angleRange", 15f);
        MaxDistance = source.Get("maxDistance", 35f);
        TargetRadius = source.Get("targetRadius", 2f);
        HotspotRadiusMultiplier = source.Get("hotspotMultiplier", Maths.Lerp(1, MaxDefaultHotspotRadiusMultiplier, AccuracyModifier));
        Level = source.GetText("Level", "") ?? "";
    }

    /// <summary>Loads the template of the model; null when there is none.</summary>
    public void LoadPrefab(Action<SceneObject?>? callback) => Resources.LoadResource(ResourceName, callback);

    public void UnloadPrefab() => Resources.UnloadResource(ResourceName);

    static Rod? defaultRod;

    /// <summary>The rod that stands in where the catalogue has none.</summary>
    public static Rod DefaultRod =>
        defaultRod ??= new(
            new ObjectDictionary
            {
                ["id"] = "defaultRod",
                ["gameResources"] = "TestRod1",
                ["icon"] = "loadout_imagerod_placeholder",
                ["name"] = "Concept Medium",
            },
            0
        );
}
