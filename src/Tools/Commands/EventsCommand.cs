using Halvik.Desktop;
using Vantor.Analytics;

namespace Halvik.Tools;

/// <summary>Prints the game's diary in the order in which it was written: service, name and parameters, one entry a line.</summary>
static class EventsCommand
{
    static readonly Option<string?> Service = Option.Text("--service", "NAME");

    public static int Run(string[] args)
    {
        var session = new SaveSession(args, Service);
        if (session.Arguments.Count > 0)
            throw new UsageException("./tool events [--service engine|firebase|appsflyer|console] [--data-dir DIR]");
        session.ChooseDataFolder();
        foreach (var entry in EventDiary.Read().Where(entry => entry.Service == (session.Get(Service) ?? entry.Service)))
        {
            var kind = entry.Kind == DiaryEntryKind.Event ? "" : $"{entry.Kind.ToString().ToLowerInvariant()}: ";
            Console.WriteLine($"{entry.Service, -10} {kind + entry.Name.ReplaceLineEndings("\\n"), -32} {entry.Parameters}");
        }
        return 0;
    }
}
