using Vantor.Engine;
using Vantor.Util;

namespace Halvik;

/// <summary>The guide's lines by their keys, read from a JSON text. What is wrong with it is logged and left out.</summary>
public class ZAZMessageCollection
{
    readonly Dictionary<ZAZMessageKey, ZAZMessage> lines = [];
    readonly List<string> mistakes = [];

    public ZAZMessageCollection(string resourceName)
        : this(resourceName, BuiltInResources.Load(resourceName, typeof(string)) as string) { }

    public ZAZMessageCollection(string name, string? text)
    {
        if (text == null || Json.ParseObject(text) is not { } entries)
        {
            Reject($"{name} is missing, or no JSON object");
            return;
        }
        foreach (var (key, entry) in entries)
            if (!Enum.IsDefined(typeof(ZAZMessageKey), key))
                Reject($"{name}: there is no line called \"{key}\"");
            else if (ZAZMessage.Parse(entry as ObjectDictionary) is not { Message: not "" } line)
                Reject($"{name}: {key} has no text");
            else
                lines[Enum.Parse<ZAZMessageKey>(key)] = line;
    }

    public IReadOnlyDictionary<ZAZMessageKey, ZAZMessage> Lines => lines;
    public IReadOnlyList<string> Mistakes => mistakes;

    /// <summary>The line of a key; null when it is missing, which stops nobody who asks for it.</summary>
    public ZAZMessage? this[ZAZMessageKey key]
    {
        get
        {
            if (!lines.TryGetValue(key, out var line))
                EngineLog.Write(LogLevel.Warning, $"The guide has no line {key}");
            return line;
        }
    }

    void Reject(string mistake)
    {
        mistakes.Add(mistake);
        EngineLog.Write(LogLevel.Warning, mistake);
    }
}

/// <summary>All that the guide says, from content/texts/TutorialScript.txt.</summary>
public sealed class TutorialScript : ZAZMessageCollection
{
    const string ResourceName = "TutorialScript";

    static TutorialScript? instance;

    static TutorialScript() => FreshStart.Add(static () => instance = null);

    public TutorialScript()
        : base(ResourceName) { }

    public TutorialScript(string? text)
        : base(ResourceName, text) { }

    public static TutorialScript Instance
    {
        get => instance ??= new();
        set => instance = value;
    }
}
