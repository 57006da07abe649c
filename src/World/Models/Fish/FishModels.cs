using Vantor.Engine;

namespace Halvik;

/// <summary>
/// The models of the species that are in use, each built once. Those that no fish has shown for longest are deleted by themselves.
/// </summary>
public static class FishModels
{
    const int MostKept = 24;

    /// <summary>The models that are there; the one that was asked for last is at the end.</summary>
    static readonly List<(string Id, Lazy<FishModel> Model)> Known = [];

    static FishModels() =>
        FreshStart.Add(static () =>
        {
            foreach (var (_, model) in Known)
                if (model.IsValueCreated)
                    model.Value.Dispose();
            Known.Clear();
        });

    /// <summary>Builds the species in this call unless it is there. Any thread.</summary>
    public static FishModel Get(string species)
    {
        Lazy<FishModel> model;
        lock (Known)
        {
            var at = Known.FindIndex(known => known.Id == species);
            var entry = at < 0 ? (species, new Lazy<FishModel>(() => new FishModel(FishBodies.Find(species)))) : Known[at];
            if (at >= 0)
                Known.RemoveAt(at);
            Known.Add(entry);
            model = entry.Item2;
        }
        return model.Value;
    }

    /// <summary>Builds the species on another thread. Its model remains of these: nobody who asks for it may dispose of it.</summary>
    public static Job<FishModel> Load(string species) => App.StartJob(() => Get(species));

    /// <summary>Deletes the models that no fish shows. Main thread only, since it makes GPU calls.</summary>
    internal static void GiveBackUnused()
    {
        lock (Known)
            for (var i = 0; i < Known.Count && Known.Count > MostKept; )
                if (Known[i].Model is { IsValueCreated: true, Value: { Users: 0 } unused })
                {
                    unused.Dispose();
                    Known.RemoveAt(i);
                }
                else
                {
                    i++;
                }
    }
}
