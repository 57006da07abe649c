using System.Text.RegularExpressions;
using Vantor.Engine;
using Vantor.Engine.Audio;
using Vantor.Engine.Graphics;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>
/// What the tours of a script have seen: the words and pictures of each screen, the parts and sounds of each place. It is compared with a list in
/// `tests/shown`, in which a detail that has gone is missed. Nothing in it depends on chance, the machine or the time.
/// </summary>
public sealed partial class ShownList
{
    const string KeptFolder = "tests/shown",
        NewFolder = "artifacts/shown",
        Indent = "  ",
        EveryPlace = "Every place",
        Without = "without ";
    const int LeastShared = 3,
        MostTold = 40;

    /// <summary>Ground whose shape a place's seed decides.</summary>
    static readonly string[] Grounds = ["Land", "Cliffs", "Skyline", "Floor"];

    static readonly char[] Digits = [.. "0123456789"];

    readonly List<View> views = [];
    readonly List<Section> places = [];

    sealed record View(string Scene, string? Tab, List<(string Canvas, List<string> Lines)> Canvases);

    sealed record Section(string Title, List<string> Lines);

    /// <summary>Notes what the interface shows, and the models and sounds around it.</summary>
    public void AddScreen(string scene, string? tab = null)
    {
        var parts = new List<string>();
        foreach (var root in Scenes.Loaded.SelectMany(static loaded => loaded.Roots))
            if (root.GetBelow<LakeWorld>() == null)
                ReadParts(root, "", parts, static thing => thing.Get<Renderer>() != null || thing.Get<AudioSource>() != null);
        views.Add(
            new(
                scene,
                tab,
                [
                    .. ScreenReader.ReadCanvases().Select(static read => (read.Canvas, read.Lines.ConvertAll(Steady))),
                    ("Models", Count(parts)),
                ]
            )
        );
    }

    /// <summary>Notes the parts of a place, but not what chance puts there, such as splashes and hotspots.</summary>
    public void AddPlace(LakeWorld lake)
    {
        var parts = new List<string>(lake.Place.Things.Select(static thing => thing.Kind).Order(StringComparer.Ordinal));
        foreach (var part in lake.Object.Children)
            ReadParts(part, "", parts, static thing => thing.Components.Any());
        places.Add(new(lake.Place.Name, Count(parts)));
    }

    /// <summary>Fails on every difference from the kept list, and writes the new list for whoever wants the change.</summary>
    /// <param name="scenes">The screens that count; all when there are none.</param>
    public void Compare(Script script, string name, string[] scenes)
    {
        var kept = Read(Path.Combine(KeptFolder, name));
        var now = ShareCanvases(views.FindAll(view => scenes.Length == 0 || scenes.Contains(view.Scene)))
            .Concat(ShareParts(places, LinesOf(EveryPlace, kept)))
            .ToList();
        Directory.CreateDirectory(NewFolder);
        File.WriteAllLines(
            Path.Combine(NewFolder, name),
            now.SelectMany(static section => section.Lines.Select(static line => Indent + line).Prepend(section.Title))
        );
        var differences = new List<string>();
        foreach (var title in kept.Concat(now).Select(static section => section.Title).Distinct())
            Tell(title, LinesOf(title, kept), LinesOf(title, now), differences);
        if (differences.Count > 0)
            script.Fail(
                string.Join('\n', differences.Take(MostTold))
                    + (differences.Count > MostTold ? $"\n… and {differences.Count - MostTold} more lines" : "")
                    + $"\nIf all of this is wanted, type:  cp {NewFolder}/* {KeptFolder}/"
            );
    }

    static List<string> LinesOf(string title, List<Section> sections) => sections.Find(section => section.Title == title)?.Lines ?? [];

    static void Tell(string title, List<string> kept, List<string> now, List<string> differences)
    {
        var (lost, added) = (Except(kept, now).ToLookup(IsLack), Except(now, kept).ToLookup(IsLack));
        var gone = lost[false].Concat(added[true].Select(static line => line[Without.Length..])).ToList();
        var come = added[false].Concat(lost[true].Select(static line => line[Without.Length..])).ToList();
        if (gone.Count > 0)
            differences.AddRange(gone.Select(static line => Indent + line).Prepend($"{title} no longer shows"));
        if (come.Count > 0)
            differences.AddRange(come.Select(static line => Indent + line).Prepend($"{title} now shows"));
        if (
            gone.Count + come.Count == 0
            && kept.Zip(now).FirstOrDefault(static pair => pair.First != pair.Second) is (string before, string after)
        )
            differences.AddRange([$"{title} shows in another order", $"{Indent}{after}", $"{Indent}where there was {before}"]);
    }

    static bool IsLack(string line) => line.StartsWith(Without);

    static List<Section> Read(string file)
    {
        var sections = new List<Section>();
        foreach (var line in File.Exists(file) ? File.ReadAllLines(file) : [])
            if (line.StartsWith(Indent))
                sections[^1].Lines.Add(line[Indent.Length..]);
            else
                sections.Add(new(line, []));
        return sections;
    }

    /// <summary>The lines that the others lack. A line that stands there twice must stand there twice.</summary>
    static List<string> Except(List<string> lines, List<string> others)
    {
        var left = others.CountBy(static line => line).ToDictionary();
        return lines.FindAll(line => (left[line] = left.GetValueOrDefault(line) - 1) < 0);
    }

    /// <summary>Writes a canvas that several screens have only once, and of a tab what its screen has not shown before.</summary>
    static IEnumerable<Section> ShareCanvases(List<View> views)
    {
        var known = new Dictionary<string, string>();
        var whole = new List<string>();
        foreach (var (scene, tab, canvases) in views)
        {
            var lines = new List<string>();
            foreach (var (canvas, read) in canvases)
            {
                var text = string.Join('\n', read);
                if (read.Count >= LeastShared && !known.TryAdd(text, scene) && known[text] != scene)
                    lines.Add($"({canvas} as in {known[text]})");
                else
                    lines.AddRange(read);
            }
            if (tab == null)
                whole = lines;
            yield return tab == null ? new(scene, lines) : new($"{scene}, {tab}", Except(lines, whole));
        }
    }

    /// <summary>Writes what most places have only once. What was shared stays so, lest one place's change move the lines of others.</summary>
    static IEnumerable<Section> ShareParts(List<Section> places, List<string> sharedBefore)
    {
        if (places.Count == 0)
            return [];
        var shared = places
            .SelectMany(static place => place.Lines)
            .CountBy(static line => line)
            .Where(line => sharedBefore.Contains(line.Key) || line.Value > (sharedBefore.Count > 0 ? places.Count - 1 : places.Count / 2))
            .Select(static line => line.Key)
            .ToList();
        return places
            .Select(place => new Section(
                place.Title,
                [.. Except(place.Lines, shared), .. Except(shared, place.Lines).Select(static line => Without + line)]
            ))
            .Prepend(new(EveryPlace, shared));
    }

    static void ReadParts(SceneObject thing, string path, List<string> parts, Func<SceneObject, bool> counts)
    {
        if (thing.Get<Widget>() != null || thing.Name == "HotspotMarker")
            return;
        path += thing.Name.TrimEnd(Digits);
        if (counts(thing))
            parts.Add($"{path}: {string.Join(", ", thing.Components.Select(Describe).Distinct())}");
        foreach (var child in thing.Children)
            ReadParts(child, path + "/", parts, counts);
    }

    static string Describe(Component component) =>
        component switch
        {
            AudioSource source => $"sound {source.Clip?.Name}",
            RandomAudioEnvironmentEffect calls => $"sounds {string.Join(" ", calls.Clips.Select(static clip => clip.Name))}",
            Renderer { TriangleCount: > 0 } model when !Grounds.Contains(model.Name) =>
                $"{model.GetType().Name} of {model.TriangleCount} triangles",
            _ => component.GetType().Name,
        };

    static List<string> Count(List<string> parts) =>
        [.. parts.CountBy(static part => part).Select(static part => part.Value == 1 ? part.Key : $"{part.Key} × {part.Value}")];

    /// <summary>Leaves out times of day, countdowns, sizes of files, and the names of account and machine.</summary>
    static string Steady(string line) =>
        Identity
            .Replace(FileSize.Replace(Time.Replace(line, "(time)"), "(size)"), "(id)")
            .Replace($"\"{Environment.MachineName}\"", "(computer)")
            .Replace($", {Environment.MachineName}\"", ", (computer)\"");

    [GeneratedRegex(@"\d+:\d\d:\d\d(\s[AP]M)?")]
    private static partial Regex Time { get; }

    [GeneratedRegex(@"\d+(\.\d+)? [KM]B")]
    private static partial Regex FileSize { get; }

    [GeneratedRegex(@"[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}|\d+( {3}\d+)+")]
    private static partial Regex Identity { get; }
}
