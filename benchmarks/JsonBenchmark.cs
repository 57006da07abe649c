/*
 * Compares the game's JSON reader and writer with System.Text.Json on the same text. MakeText
 * builds a tree, writes it with ToJson and parses that text again for the platform, so both sides
 * work on equal content.
 */
using System.Text;
using System.Text.Json;
using BenchmarkDotNet.Attributes;
using Vantor.Util;

namespace Halvik.Benchmarks;

/// <summary>A catalogue-like text of 1 MB. Ours makes a tree of values; the platform's document only indexes the text.</summary>
[MemoryDiagnoser]
public class JsonBenchmark
{
    string text = "";
    ObjectDictionary tree = [];
    JsonDocument document = JsonDocument.Parse("{}");

    [GlobalSetup]
    public void MakeText()
    {
        var items = new List<object?>();
        // The items mix what a reader must tell apart: escaped quotes, whole and fractional
        // numbers, booleans, lists and nested objects.
        for (var i = 0; i < 4500; i++)
            items.Add(
                new ObjectDictionary
                {
                    ["ID"] = $"lure_{i}",
                    ["Name"] = $"Spinner \"No. {i}\"",
                    ["Description"] = "Runs shallow and flashes in clear water. Perch and trout love it.",
                    ["Price"] = i * 25L,
                    ["Weight"] = i / 8.0 + 0.3,
                    ["Tags"] = new List<object?> { "lure", "spinner", i % 2 == 0 },
                    ["Requirements"] = new ObjectDictionary { ["Level"] = (long)(i % 60), ["evaluator"] = "Level >= 5 && Lake == 2" },
                }
            );
        tree = new ObjectDictionary { ["Items"] = items };
        text = tree.ToJson();
        document = JsonDocument.Parse(text);
        Console.WriteLine($"// {text.Length} characters");
    }

    [Benchmark]
    public object? Read() => Json.Parse(text);

    [Benchmark]
    public JsonElement ReadPlatform()
    {
        using var read = JsonDocument.Parse(text);
        // The document is disposed on return, and only a clone of the element outlives it.
        return read.RootElement.GetProperty("Items")[0].Clone();
    }

    [Benchmark]
    public string Write() => tree.ToJson();

    [Benchmark]
    public string WritePlatform()
    {
        using var output = new MemoryStream();
        // Disposing the writer flushes it, which must happen before the buffer is read.
        using (var writer = new Utf8JsonWriter(output))
            document.WriteTo(writer);
        // The buffer is usually longer than what was written, hence the explicit length.
        return Encoding.UTF8.GetString(output.GetBuffer(), 0, (int)output.Length);
    }
}
