/*
 * Compares how the source folders of each project use one another with the order drawn in
 * ARCHITECTURE.md. ReadOrders turns the drawing into ranks, and Wrong goes through one project: it
 * maps each declared type to its file, collects uses from the built assembly with Mono.Cecil and
 * adds uses of constants found in the text. A use is reported when it does not lead to a folder
 * further right, unless the table of exceptions names the file or the type. The test joins the
 * reports of all projects into one message.
 */
using System.Text.RegularExpressions;
using Mono.Cecil;
using Vantor.Engine;

namespace Halvik.Tests;

/// <summary>
/// Inside a project the folders call one way. ARCHITECTURE.md draws the order and names the exceptions; this reads both from there.
/// </summary>
public partial class FolderOrderTests
{
    /// <summary>
    /// The folder above the content, which holds both ARCHITECTURE.md and src.
    /// </summary>
    static readonly string Root = Path.GetDirectoryName(ContentFolder.Path)!;
    static readonly string[] Guide = File.ReadAllLines(Path.Combine(Root, "ARCHITECTURE.md"));

    /// <summary>
    /// Four spaces, the project, then folders with at least one arrow. "    Shop  Screens → Prices,
    /// Goods → Util" gives Shop three places, the middle one shared. Several lines of one project
    /// are joined in turn, and a line may begin or end with an arrow, as empty places are dropped.
    /// </summary>
    [GeneratedRegex(@"^    (\w+)\s+(.*→.*)$")]
    private static partial Regex Order { get; }

    /// <summary>
    /// A table row whose first cell is in backquotes, which passes over the heading and the rule
    /// below it.
    /// </summary>
    [GeneratedRegex(@"^\| (`.*`) \| .* \|$")]
    private static partial Regex Exception { get; }

    /// <summary>
    /// One cell may name several exceptions.
    /// </summary>
    [GeneratedRegex(@"`(\w+)`")]
    private static partial Regex Quoted { get; }

    /// <summary>
    /// Must begin at the start of a line, so indented nested types are not found. The words before
    /// the keyword are taken greedily: "public record struct Leg" yields Leg, not struct.
    /// </summary>
    [GeneratedRegex(@"^(?:\w+ )*(?:class|struct|record|enum|interface|delegate [\w<>?\[\]]+) (\w+)", RegexOptions.Multiline)]
    private static partial Regex Declaration { get; }

    /// <summary>
    /// Finds file-scoped namespaces. Without one the name is empty, which gives ".Fish", the same
    /// as FullName makes for such a type.
    /// </summary>
    [GeneratedRegex(@"^namespace ([\w.]+);", RegexOptions.Multiline)]
    private static partial Regex Namespace { get; }

    /// <summary>
    /// The look behind keeps to the start of a chain: Lake.Fish.Size yields Lake.Fish but not
    /// Fish.Size.
    /// </summary>
    [GeneratedRegex(@"(?<![\w.])[A-Z]\w*\.\w+")]
    private static partial Regex Member { get; }

    [GeneratedRegex(@"//.*")]
    private static partial Regex Comment { get; }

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

    /// <summary>
    /// The title must match the whole line. The section runs to the next line that starts with #,
    /// and is empty when the title is not found.
    /// </summary>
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
        // Were the heading renamed or the drawing changed in form, there would be nothing to
        // compare and the test would pass without this.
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
        // Folders in one place share a rank. With "A → B, C" A is 0 and both others are 1, so A
        // may name C, but B may not. A folder listed twice in a project makes ToDictionary throw.
        var ranks = order.SelectMany(static (place, i) => place.Select(folder => (folder, i))).ToDictionary();
        var texts = Directory.GetFiles(source, "*.cs", SearchOption.AllDirectories).ToDictionary(static file => file, File.ReadAllText);
        var homes = new Dictionary<string, string>();
        foreach (var (file, text) in texts)
        foreach (Match declaration in Declaration.Matches(text))
        {
            var name = $"{Namespace.Match(text).Groups[1].Value}.{declaration.Groups[1].Value}";
            // The parts of a partial type may lie in several files of one folder. Across folders
            // its rank would be unclear, so that is reported, and the first file found stays its
            // home.
            if (!homes.TryAdd(name, file) && FolderOf(homes[name]) != FolderOf(file))
                yield return $"{room}: {declaration.Groups[1].Value} lies in both {FolderOf(homes[name])} and {FolderOf(file)}";
        }
        // Single makes the test fail when no assembly or more than one fits, rather than check the
        // wrong one.
        using var module = ModuleDefinition.ReadModule(
            Directory
                .GetFiles(AppContext.BaseDirectory, $"*.{room}.dll")
                .Single(static file => !Path.GetFileName(file).StartsWith("Game.", StringComparison.Ordinal))
        );
        // The scope test keeps types of this very project and drops those of libraries. A type
        // without a declaration in the sources, such as one the compiler makes, gets null as its
        // file and is skipped below.
        var compiled =
            from type in module.GetTypes()
            from used in Uses(type).SelectMany(Parts)
            where used.Scope == module
            select (From: homes.GetValueOrDefault(FullName(type)), To: FullName(used));
        // The compiler puts the value in place of a constant's name, so these are looked up in the text.
        var constants = module
            .Types.SelectMany(static type =>
                type.Fields.Where(static field => field.HasConstant)
                    .Select(static field => field.Name)
                    .Concat(type.NestedTypes.Select(static nested => nested.Name))
                    .Select(member => (Name: $"{PlainName(type)}.{member}", Type: FullName(type)))
            )
            .ToLookup(static constant => constant.Name, static constant => constant.Type);
        // Enum members are constants too. The lookup gives nothing for a name it does not hold, so
        // other Name.Member pairs drop out; if types in two namespaces share a name, both count.
        var written =
            from text in texts
            from Match name in Member.Matches(Comment.Replace(text.Value, ""))
            from type in constants[name.Value]
            select (From: text.Key, To: type);
        foreach (var (from, to) in compiled.Concat(written))
        {
            if (from == null || !homes.TryGetValue(to, out var home) || FolderOf(from) == FolderOf(home))
                continue;
            // An exception works from either side: as the file that calls, up to the first dot of
            // its name, or as the type that is called.
            if (known.Contains(Path.GetFileName(from).Split('.')[0]) || known.Contains(to.Split('.')[^1]))
                continue;
            // Names the folder that is missing from the drawing, the caller's first if both are.
            if (!ranks.TryGetValue(FolderOf(from), out var high) || !ranks.TryGetValue(FolderOf(home), out var low))
                yield return $"{room}/{FolderOf(ranks.ContainsKey(FolderOf(from)) ? home : from)} has no place in the order";
            else if (high >= low)
                yield return $"{FolderOf(from)} → {FolderOf(home)}: {Path.GetFileName(from)} names {to.Split('.')[^1]}";
        }

        // The topmost folder below the project: Fishing/Lures/Hook.cs lies in Fishing. A file
        // directly in the project counts under the project's own name.
        string FolderOf(string file) =>
            Path.GetRelativePath(source, file).Split(Path.DirectorySeparatorChar) is [var folder, _, ..] ? folder : room;
    }

    /// <summary>What a type's declaration, signatures and code name.</summary>
    static IEnumerable<TypeReference?> Uses(TypeDefinition type) =>
        [
            type.BaseType,
            .. type.Interfaces.Select(static used => used.InterfaceType),
            .. type.CustomAttributes.Select(static used => used.AttributeType),
            .. type.Fields.Select(static field => field.FieldType),
            .. type
                .GenericParameters.Concat(type.Methods.SelectMany(static method => method.GenericParameters))
                .SelectMany(static parameter => parameter.Constraints.Select(static constraint => constraint.ConstraintType)),
            .. type.Methods.SelectMany(static method =>
                method.Parameters.Select(static parameter => parameter.ParameterType).Append(method.ReturnType)
            ),
            .. type
                .Methods.Where(static method => method.HasBody)
                .SelectMany(static method =>
                    method
                        .Body.Instructions.SelectMany(static instruction =>
                            instruction.Operand switch
                            {
                                TypeReference used => [used],
                                GenericInstanceMethod used => used.GenericArguments.Append(used.DeclaringType),
                                MemberReference used => [used.DeclaringType],
                                _ => Array.Empty<TypeReference>(),
                            }
                        )
                        .Concat(method.Body.Variables.Select(static variable => variable.VariableType))
                ),
        ];

    /// <summary>The types that make up one such as `List&lt;Fish[]&gt;`.</summary>
    static IEnumerable<TypeReference> Parts(TypeReference? type) =>
        type switch
        {
            null or GenericParameter => [],
            GenericInstanceType generic => generic.GenericArguments.SelectMany(Parts).Append(generic.ElementType),
            TypeSpecification wrapped => Parts(wrapped.ElementType),
            _ => [type],
        };

    /// <summary>
    /// A nested type goes by its outermost one, since homes knows no others.
    /// </summary>
    static string FullName(TypeReference type) => type.DeclaringType is { } outer ? FullName(outer) : $"{type.Namespace}.{PlainName(type)}";

    /// <summary>
    /// Cecil writes Pool&lt;T&gt; as Pool`1; the source regex finds Pool.
    /// </summary>
    static string PlainName(TypeReference type) => type.Name.Split('`')[0];
}
