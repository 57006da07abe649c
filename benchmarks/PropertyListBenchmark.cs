/*
 * Times the reading and writing of a property list. Fill builds the tree and writes it once into a
 * byte array, which Read parses in full on each call.
 */
using BenchmarkDotNet.Attributes;
using Vantor.Util;

namespace Halvik.Benchmarks;

/// <summary>A property list of 100,000 nodes.</summary>
[MemoryDiagnoser]
public class PropertyListBenchmark
{
    readonly List<object?> tree = [];
    byte[] file = [];

    [GlobalSetup]
    public void Fill()
    {
        // Each of the 20,000 dictionaries counts with its four values, which makes 100,000 nodes.
        for (long i = 0; i < 20_000; i++)
            tree.Add(
                new ObjectDictionary
                {
                    ["id"] = i,
                    ["name"] = $"fish {i}",
                    ["weight"] = i / 7.0,
                    ["caught"] = PropertyList.Epoch.AddMinutes(i),
                }
            );
        var output = new MemoryStream();
        PropertyListWriter.WriteObjectToStream(tree, output);
        file = output.ToArray();
    }

    [Benchmark]
    public object? Read() => new PropertyList(file, 0, file.Length).RootObject;

    /// <summary>
    /// The time includes the growth of a new stream.
    /// </summary>
    [Benchmark]
    public void Write() => PropertyListWriter.WriteObjectToStream(tree, new MemoryStream());
}
