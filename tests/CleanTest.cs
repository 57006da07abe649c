using System.Globalization;
using System.Runtime.CompilerServices;
using Vantor.Engine;

namespace Halvik.Tests;

/// <summary>Starts every test with a clean engine and a data folder of its own.</summary>
public abstract class CleanTest : IDisposable
{
    protected static readonly DateTime Noon = new(2026, 12, 24, 12, 0, 0, DateTimeKind.Utc);

    static readonly string? HomeZone = Environment.GetEnvironmentVariable("TZ");
    static int starts;
    readonly string folder = Directory.CreateTempSubdirectory("halvik").FullName;

    protected CleanTest()
    {
        starts = 0;
        StartAfresh();
        EngineLog.PrintFrom = LogLevel.Exception;
        DataFolder.Path = folder;
        DataFolder.Prepare();
        Clock.IsStepped = true;
    }

    /// <summary>Ends the running program and begins the next. Neither its date nor its chance depend on when the test runs.</summary>
    protected static void StartAfresh()
    {
        FreshStart.Now();
        Clock.StartAt(Noon);
        GlobalRandom.SeedEverything(++starts);
    }

    /// <summary>The player comes back to the game in another time zone.</summary>
    protected static void Travel(string zone)
    {
        Environment.SetEnvironmentVariable("TZ", zone);
        App.SetFocus(false);
        App.SetFocus(true);
    }

    /// <summary>Lets time pass, in steps of a quarter second.</summary>
    protected static void Pass(float seconds)
    {
        for (var step = 0; step < seconds * 4; step++)
            World.Step(.25f);
    }

    /// <summary>Steps frames until a condition holds, for so many seconds of game time at most.</summary>
    protected static bool Until(Func<bool> done, float seconds)
    {
        for (var frame = 0; frame < seconds * 60 && !done(); frame++)
            World.Step();
        return done();
    }

    /// <summary>
    /// How many bytes some frames allocate. It is the least of three rounds, because a single count is now and then too high.
    /// </summary>
    protected static long Garbage(int frames, Action runFrame)
    {
        var least = long.MaxValue;
        for (var round = 0; round < 3; round++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            for (var frame = 0; frame < frames; frame++)
                runFrame();
            least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);
        }
        return least;
    }

    public virtual void Dispose()
    {
        FreshStart.Now();
        if (Environment.GetEnvironmentVariable("TZ") != HomeZone)
        {
            Environment.SetEnvironmentVariable("TZ", HomeZone);
            TimeZoneInfo.ClearCachedData();
        }
        Directory.Delete(folder, recursive: true);
        GC.SuppressFinalize(this);
    }

    [ModuleInitializer]
    internal static void UseGameCulture() =>
        CultureInfo.DefaultThreadCurrentCulture = CultureInfo.CurrentCulture = CultureInfo.GetCultureInfo("en-US");
}
