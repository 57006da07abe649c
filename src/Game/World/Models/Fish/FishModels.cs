using Vantor.Engine;

/// The models of the species that are in use. They are built in the background, once each.
public static class FishModels
{
    static readonly Dictionary<string, Task<FishModel>> Known = [];

    static FishModels() => FreshStart.Add(static () =>
    {
        foreach (var model in Known.Values)
            if (model.IsCompletedSuccessfully)
                model.Result.Dispose();
        Known.Clear();
    });

    /// Begins to build a species, or finds what is there. Main thread only.
    public static Task<FishModel> Load(string species)
    {
        if (!Known.TryGetValue(species, out var model))
        {
            var body = FishBodies.Find(species);
            // Stepped runs repeat exactly: there, nothing arrives "some time later".
            Known[species] = model = Clock.IsStepped ? Task.FromResult(new FishModel(body)) : Task.Run(() => new FishModel(body));
        }
        return model;
    }

    /// Waits for the model if it must.
    public static FishModel Get(string species) => Load(species).Result;

    public static void Unload(string species)
    {
        // One that is still being built has not reached the graphics card: nothing to give back.
        if (Known.Remove(species, out var model) && model.IsCompletedSuccessfully)
            model.Result.Dispose();
    }
}
