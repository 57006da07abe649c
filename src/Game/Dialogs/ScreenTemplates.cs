using Vantor.Engine;
using Vantor.Util;

namespace Halvik;

/// <summary>
/// Every dialog and other part of a screen that is loaded by its name: `PrefabLoader.Load(name, …)`, `new PrefabDialogMessage(name)`.
/// Features add their own.
/// </summary>
public static class ScreenTemplates
{
    static readonly Dictionary<string, Action<SceneObject>> Samples = [];

    public static TemplateBundle Bundle { get; } = new("screens");

    /// <summary>
    /// The names of the templates that can be shown alone, which excludes the overlays of tutorials, as they point at parts of
    /// a screen.
    /// </summary>
    public static IEnumerable<string> Names =>
        Bundle.TemplateNames.Where(static name => !name.StartsWith(TutorialName.Prefix, StringComparison.Ordinal));

    public static void Add(string name, Func<SceneObject> build) => Bundle.Add(name, build);

    /// <summary>
    /// Adds a template that needs data. `sample` fills it in where it is shown alone, by `./play --open NAME` and by the checks.
    /// </summary>
    public static void Add<T>(string name, Func<SceneObject> build, Action<T> sample)
        where T : Component
    {
        Add(name, build);
        Samples[name] = made => sample(made.Require<T>());
    }

    public static void FillWithSample(string name, SceneObject made) => Samples.GetValueOrDefault(name)?.Invoke(made);
}
