using System.Reflection;
using System.Text.RegularExpressions;

namespace Vantor.Engine.Graphics;

/// <summary>
/// Compiles every shader in all its variants. The game compiles one only when it is first drawn, which may be on the last lake,
/// in the rain.
/// </summary>
public static partial class ShaderCheck
{
    /// <summary>Compiles all programs, and returns what the compiler said about those that fail. This needs the window.</summary>
    public static List<string> CompileAll()
    {
        var declared = FindDeclared();
        var failures = new List<string>();
        Gpu.Begin();
        foreach (var program in declared.Concat(ShaderSource.Names.SelectMany(file => MakeUndeclared(file, declared))))
            try
            {
                program.CompileVariants();
            }
            catch (InvalidOperationException e)
            {
                failures.Add($"[{string.Join(' ', program.Defines)}] {e.Message}");
            }
        Gpu.End();
        return failures;
    }

    /// <summary>The programs in static fields: they have the combinations of defines that are really used.</summary>
    static List<ShaderProgram> FindDeclared() =>
        [
            .. AppDomain
                .CurrentDomain.GetAssemblies()
                .Where(static assembly =>
                    !assembly.IsDynamic && assembly.GetManifestResourceNames().Any(static name => name.EndsWith(".glsl"))
                )
                .SelectMany(static assembly => assembly.GetTypes())
                .SelectMany(static type => type.GetFields(BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic))
                .Where(static member => member.FieldType == typeof(ShaderProgram) || member.FieldType == typeof(ShaderProgram[]))
                .Select(static member => member.GetValue(null))
                .SelectMany(static value => value is ShaderProgram one ? [one] : value as ShaderProgram[] ?? []),
        ];

    /// <summary>
    /// The programs that may be made at run time: the file as it is, and with each of its defines that no declared program has.
    /// </summary>
    static IEnumerable<ShaderProgram> MakeUndeclared(string file, List<ShaderProgram> declared)
    {
        var text = ShaderSource.Get(file);
        if (ShaderSource.Names.Any(other => ShaderSource.Get(other).Contains($"#include \"{file}\"")))
            yield break;
        var programs = declared.FindAll(program => program.Name == file);
        if (programs.Count == 0)
            yield return new ShaderProgram(file);
        string[] covered = ["VERTEX", "FRAGMENT", .. ShaderProgram.KeywordNames, .. programs.SelectMany(static program => program.Defines)];
        foreach (var define in AskedDefine().Matches(text).Select(static match => match.Groups[1].Value).Except(covered))
            yield return new ShaderProgram(file, define);
    }

    [GeneratedRegex(@"(?:#ifn?def\s+|defined\()(\w+)")]
    private static partial Regex AskedDefine();
}
