using System.Globalization;
using System.Runtime.CompilerServices;
using Vantor.Engine;

// The engine's services are process-wide: tests take turns.
[assembly: CollectionBehavior(DisableTestParallelization = true)]

namespace Halvik.Tests;

/// Starts every test with a clean engine and a data folder of its own.
public abstract class CleanTest : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("halvik").FullName;

    protected CleanTest()
    {
        FreshStart.Now();
        EngineLog.PrintFrom = LogLevel.Exception;
        DataFolder.Path = folder;
        DataFolder.Prepare();
        Clock.IsStepped = true;
        GlobalRandom.SeedEverything(1);
    }

    public virtual void Dispose()
    {
        FreshStart.Now();
        Directory.Delete(folder, recursive: true);
        GC.SuppressFinalize(this);
    }

    [ModuleInitializer]
    internal static void UseGameCulture() =>
        CultureInfo.DefaultThreadCurrentCulture = CultureInfo.CurrentCulture = CultureInfo.GetCultureInfo("en-US");
}
