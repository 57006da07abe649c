using Vantor.Analytics;

namespace Halvik.Tools;

/// <summary>Prints the game's diary in the order in which it was written: service, name and parameters, one entry a line.</summary>
static class EventsCommand
{
    public static int Run(string[] args)
    {
        var session = new SaveSession(args, "service");
        if (session.Arguments.Count > 0)
            throw new UsageException("./tool events [--service engine|firebase|appsflyer|console] [--data-dir DIR]");
        session.ChooseDataFolder();
        foreach (var entry in EventDiary.Read().Where(entry => entry.Service == (session.Option("service") ?? entry.Service)))
        {
            var kind = entry.Kind == DiaryEntryKind.Event ? "" : $"{entry.Kind.ToString().ToLowerInvariant()}: ";
            Console.WriteLine($"{entry.Service, -10} {kind + entry.Name.ReplaceLineEndings("\\n"), -32} {entry.Parameters}");
        }
        return 0;
    }
}
