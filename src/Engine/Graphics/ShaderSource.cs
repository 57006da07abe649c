using System.Reflection;
using System.Text;

namespace Vantor.Engine.Graphics;

/// <summary>
/// Shader text from the `.glsl` files that are built into the program's rooms; their names are unique. One file holds
/// both stages, told apart by `#ifdef VERTEX` and `#ifdef FRAGMENT`, and may take in others: `#include "world"`.
/// </summary>
public static class ShaderSource
{
    static readonly Dictionary<string, string> Files = [];
    static readonly HashSet<Assembly> Searched = [];

    /// <summary>All files, without `.glsl`.</summary>
    internal static string[] Names
    {
        get
        {
            lock (Files)
            {
                Search();
                return [.. Files.Keys.Order()];
            }
        }
    }

    /// <summary>The file of that name, without `.glsl`.</summary>
    public static string Get(string name)
    {
        lock (Files)
        {
            if (!Files.ContainsKey(name))
                Search();
            return Files.TryGetValue(name, out var text) ? text : throw new KeyNotFoundException($"There is no shader file {name}.glsl.");
        }
    }

    internal static string Expand(string name)
    {
        var done = new HashSet<string>();
        var result = new StringBuilder();
        Append(name);
        return result.ToString();

        void Append(string file)
        {
            if (!done.Add(file))
                return;
            foreach (var line in Get(file).Split('\n'))
                if (line.StartsWith("#include") && line.Split('"') is [_, var other, ..])
                    Append(other);
                else
                    result.Append(line).Append('\n');
        }
    }

    static void Search()
    {
        foreach (var assembly in AppDomain.CurrentDomain.GetAssemblies())
            if (!assembly.IsDynamic && Searched.Add(assembly))
                foreach (var resource in assembly.GetManifestResourceNames())
                    if (resource.EndsWith(".glsl"))
                    {
                        using var reader = new StreamReader(assembly.GetManifestResourceStream(resource)!);
                        Files[resource[..^5]] = reader.ReadToEnd();
                    }
    }
}
