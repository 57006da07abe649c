using Vantor.Analytics;
using Vantor.Engine;

namespace Halvik;

/// <summary>Adds the script step that checks the analytics events.</summary>
public static class DiaryFeature
{
    public static void Register() => Script.AddInstantStep("expect-events", ExpectEvents);

    /// <summary>
    /// `expect-events SERVICE "NAME" "NAME" …`: the service's log holds these in this order, whatever lies between them.
    /// A name may go on with the beginning of a parameter: "Fishing Stopped gameOver:true". Without names the log must be empty.
    /// </summary>
    static void ExpectEvents(Script script, string[] arguments)
    {
        if (arguments is not [var service, .. var wanted])
        {
            script.Fail("it takes a service and the names of events");
            return;
        }
        var logged = EventDiary.Read().FindAll(entry => entry.Service == service);
        if (wanted is [] && logged is [var first, ..])
            script.Fail($"the log holds \"{first.Name}\"");
        var next = 0;
        foreach (var name in wanted)
            if ((next = logged.FindIndex(next, entry => Matches(entry, name)) + 1) == 0)
            {
                script.Fail($"\"{name}\" is missing, or out of order");
                return;
            }
    }

    static bool Matches(DiaryEntry entry, string wanted) =>
        wanted == entry.Name
        || (
            wanted.StartsWith(entry.Name + " ", StringComparison.Ordinal)
            && entry.Parameters.Replace("\"", "").Contains(wanted[(entry.Name.Length + 1)..])
        );
}
