namespace Halvik.Tests.Promises;

/// <summary>A table of cases in a text, with a case in each line and " | " between its cells.</summary>
static class Table
{
    public static IEnumerable<object[]> Read(string text) =>
        text.Split('\n').Select(static line => Array.ConvertAll(line.Split('|'), static cell => (object)cell.Trim()));
}
