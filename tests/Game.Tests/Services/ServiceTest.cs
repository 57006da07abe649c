/*
 * Base for tests of the services: it connects the desktop implementations and gathers the engine's
 * log in Logged. Derived tests start analytics when they need them, move time on with Frames and
 * read the event diary as plain lines.
 */
using Halvik.Desktop;
using Vantor;
using Vantor.Analytics;
using Vantor.Engine;

namespace Halvik.Tests;

/// <summary>A save game with this computer's stand-ins behind the doors.</summary>
public abstract class ServiceTest : SavedGameTest
{
    protected ServiceTest()
    {
        OutsideWorld.Connect(new Options());
        EngineLog.LineLogged += line => Logged.Add(line.Text);
    }

    protected List<string> Logged { get; } = [];

    protected static void StartAnalytics()
    {
        // Consent is fetched before analytics are created, so their start can take it into
        // account.
        ConsentManager.Instance.FetchConsentInfo();
        AnalyticsManager.AnalyticsInstance = new CompoundAnalytics();
    }

    /// <summary>The diary's lines whose name has that text in it.</summary>
    protected static string[] Diary(string name = "") =>
        [
            .. EventDiary
                .Read()
                .Where(entry => entry.Name.Contains(name, StringComparison.OrdinalIgnoreCase))
                .Select(entry => $"{entry.Service} {entry.Name} {entry.Parameters.Replace('"', '\'')}"),
        ];

    /// <summary>
    /// The default is five frames, about a twelfth of a second.
    /// </summary>
    protected static void Frames(int count = 5, float seconds = 1 / 60f)
    {
        for (var frame = 0; frame < count; frame++)
            World.Step(seconds);
    }
}
