using Vantor.Config.File;
using Vantor.Engine;
using Vantor.Util;

public sealed class Rod : InventoryItem
{
    const float MaxDefaultHotspotRadiusMultiplier = 10;

    /// The name of its model.
    public string ResourceName { get; }

    /// How far the lure is drawn towards the target, 0..1.
    public float AccuracyModifier { get; }

    /// Degrees that a flick can go astray.
    public float AngleRange { get; }
    public float MaxDistance { get; }

    /// A cast that lands this near the target is on target.
    public float TargetRadius { get; }

    /// On the squared radius of hotspots.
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

    /// The callback receives the template of the model, null when there is none.
    public void LoadPrefab(Action<SceneObject?>? callback) => Resources.LoadResource(ResourceName, callback);

    public void UnloadPrefab() => Resources.UnloadResource(ResourceName);

    static Rod? defaultRod;

    /// Stands in where the catalogue has no rod.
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
