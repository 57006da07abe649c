using Vantor.Config.File;
using Vantor.Engine;

namespace Halvik;

/// <summary>
/// Objects by the name that code and catalogue load them with: "FishWalleye", "SchoolYellowPerch", "LureTinyDancer",
/// "RodReedmasterII", "FishingGuy". A template is shared and lies in no scene: clone it.
/// </summary>
public static class GameTemplates
{
    /// <summary>Models a thing on any thread; what it answers puts the template together on the main one.</summary>
    delegate Func<SceneObject> Modelling();

    static readonly Dictionary<string, SceneObject> Made = [];

    /// <summary>Names that stand for others.</summary>
    static readonly Dictionary<string, string> OtherNames = new()
    {
        ["TestLure2"] = "LureSuperReedMinnow",
        ["TestRod1"] = "RodReedmasterI",
    };

    static GameTemplates() => FreshStart.Add(Made.Clear);

    public static bool Exists(string name) => Made.ContainsKey(name) || Find(name) != null;

    /// <summary>The template of that name, built in this call when it is not there yet; null when nothing has the name.</summary>
    public static SceneObject? Get(string name) =>
        Made.GetValueOrDefault(name) ?? (Find(name) is { } modelling ? Keep(name, modelling()) : null);

    /// <summary>Builds a template on another thread.</summary>
    public static void Load(string name, Action<SceneObject?> callback)
    {
        if (Made.ContainsKey(name) || Find(name) is not { } modelling)
            callback(Get(name));
        else
            App.StartJob(() => modelling()).WhenDone(made => callback(made.Error == null ? Keep(name, made.Result) : null));
    }

    static SceneObject Keep(string name, Func<SceneObject> assemble) =>
        Made.TryGetValue(name, out var known) ? known : Made[name] = assemble();

    static Modelling? Find(string name)
    {
        name = OtherNames.GetValueOrDefault(name, name);
        if (FishBodies.FindTemplate(name) is { } fish)
            return () => Assemble(FishModels.Get(fish.Id), FishTemplate.Make);
        if (name.StartsWith("School") && FishBodies.FindTemplate("Fish" + name["School".Length..]) is { } small)
            return () => Assemble(FishModels.Get(small.Id), FishTemplate.MakeSchool);
        if (GearRecords.FindLure(name) is { } lure)
            return () => Assemble(GearModels.Lure(lure.Id), LureTemplate.Make);
        if (GearRecords.FindRod(name) is { } rod)
            return () =>
            {
                var (model, reel) = (GearModels.Rod(rod.Id), GearModels.Reel(GearRecords.ReelFor(rod).Id));
                return () => RodBehavior.Place(model, reel);
            };
        if (ItemPictures.Find(name) is { } icon)
            return () => () => new SceneObject(name, new ItemResources { Icon = icon });
        if (AnglerModel.Bodies.TryGetValue(name, out var person))
            return () =>
            {
                var (model, clothes) = (new AnglerModel(person), Wardrobe.Paint(person, 0, []));
                return () => model.Place(clothes);
            };
        return null;

        static Func<SceneObject> Assemble<T>(T model, Func<T, SceneObject> make) => () => make(model);
    }
}
