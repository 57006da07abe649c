using System.Text.RegularExpressions;
using Mono.Cecil;
using Mono.Cecil.Cil;
using Vantor.Engine;

namespace Halvik.Tests;

/// <summary>
/// Inside a project the folders call one way. ARCHITECTURE.md draws the order and names the exceptions; this reads both from there.
/// </summary>
public partial class FolderOrderTests
{
    static readonly string Root = Path.GetDirectoryName(ContentFolder.Path)!;
    static readonly string[] Guide = File.ReadAllLines(Path.Combine(Root, "ARCHITECTURE.md"));

    [GeneratedRegex(@"^    (\w+)\s+(.*→.*)$")]
    private static partial Regex Order { get; }

    [GeneratedRegex(@"^\| (`.*`) \| .* \|$")]
    private static partial Regex Exception { get; }

    [GeneratedRegex(@"`(\w+)`")]
    private static partial Regex Quoted { get; }

    [GeneratedRegex(@"^(?:\w+ )*(?:class|struct|record|enum|interface|delegate [\w<>?\[\]]+) (\w+)", RegexOptions.Multiline)]
    private static partial Regex Declaration { get; }

    [GeneratedRegex(@"^namespace ([\w.]+);", RegexOptions.Multiline)]
    private static partial Regex Namespace { get; }

    /// <summary>Folders from the caller to the called, by project. Those in one place do not know each other.</summary>
    static Dictionary<string, string[][]> ReadOrders() =>
        Section("### Folders")
            .Select(static line => Order.Match(line))
            .Where(static match => match.Success)
            .GroupBy(static match => match.Groups[1].Value)
            .ToDictionary(
                static room => room.Key,
                static room =>
                    room.SelectMany(static match => match.Groups[2].Value.Split('→'))
                        .Select(static place => place.Split(',', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries))
                        .Where(static place => place.Length > 0)
                        .ToArray()
            );

    static IEnumerable<string> Section(string title) =>
        Guide.SkipWhile(line => line != title).Skip(1).TakeWhile(static line => !line.StartsWith('#'));

    [Fact]
    public void Folders_call_only_those_to_their_right()
    {
        var known = Section("### Folders")
            .Select(static line => Exception.Match(line))
            .Where(static match => match.Success)
            .SelectMany(static match => Quoted.Matches(match.Groups[1].Value).Select(static name => name.Groups[1].Value))
            .ToHashSet();
        var orders = ReadOrders();
        Assert.NotEmpty(orders);
        var wrong = orders.SelectMany(room => Wrong(room.Key, room.Value, known)).Distinct().Order().ToArray();
        Assert.True(
            wrong.Length == 0,
            $"""
            These go against the order of the folders in ARCHITECTURE.md. Move the file, or hand the lower folder an interface, a delegate
            or a notification that is set at the start. An exception that must be stands in the table there.
            {string.Join('\n', wrong)}
            """
        );
    }

    static IEnumerable<string> Wrong(string room, string[][] order, HashSet<string> known)
    {
        var source = Path.Combine(Root, "src", room);
        var homes = new Dictionary<string, string>();
        foreach (var file in Directory.GetFiles(source, "*.cs", SearchOption.AllDirectories))
        {
            var text = File.ReadAllText(file);
            var space = Namespace.Match(text).Groups[1].Value;
            foreach (Match declaration in Declaration.Matches(text))
                homes.TryAdd($"{space}.{declaration.Groups[1].Value}", FolderOf(file, room));
        }
        var ranks = order.SelectMany(static (place, i) => place.Select(folder => (folder, i))).ToDictionary();
        using var module = ModuleDefinition.ReadModule(
            Directory
                .GetFiles(AppContext.BaseDirectory, $"*.{room}.dll")
                .Single(static file => !Path.GetFileName(file).StartsWith("Game.", StringComparison.Ordinal)),
            new() { ReadSymbols = true }
        );
        foreach (var type in module.GetTypes())
        {
            var owner = Outermost(type);
            foreach (var method in type.Methods.Where(static method => method.HasBody))
            {
                var point = method.DebugInformation.SequencePoints.FirstOrDefault(static point => !point.IsHidden);
                // Code that the compiler has generated lies elsewhere.
                if (point?.Document.Url.Replace('\\', '/').Contains($"/src/{room}/") != true)
                    continue;
                var from = FolderOf(point.Document.Url, room);
                foreach (var used in Uses(method))
                {
                    var target = Outermost(used.GetElementType());
                    if (target.Scope != module || known.Contains(PlainName(owner)) || known.Contains(PlainName(target)))
                        continue;
                    if (!homes.TryGetValue($"{target.Namespace}.{PlainName(target)}", out var to) || to == from)
                        continue;
                    if (!ranks.TryGetValue(from, out var high) || !ranks.TryGetValue(to, out var low))
                        yield return $"{room}/{(ranks.ContainsKey(from) ? to : from)} has no place in the order";
                    else if (high >= low)
                        yield return $"{from} → {to}: {Path.GetFileName(point.Document.Url)} names {PlainName(target)}";
                }
            }
        }
    }

    static IEnumerable<TypeReference> Uses(MethodDefinition method) =>
        method
            .Parameters.Select(static parameter => parameter.ParameterType)
            .Append(method.ReturnType)
            .Concat(method.DeclaringType.Fields.Select(static field => field.FieldType))
            .Concat(
                method.Body.Instructions.SelectMany(static instruction =>
                    instruction.Operand switch
                    {
                        TypeReference type => [type],
                        MemberReference { DeclaringType: { } owner } => [owner],
                        _ => Array.Empty<TypeReference>(),
                    }
                )
            );

    static TypeReference Outermost(TypeReference type) => type.DeclaringType is { } outer ? Outermost(outer) : type;

    static string PlainName(TypeReference type) => type.Name.Split('`')[0];

    static string FolderOf(string file, string room)
    {
        var parts = file.Replace('\\', '/').Split($"/src/{room}/")[^1].Split('/');
        return parts.Length > 1 ? parts[0] : room;
    }
}
