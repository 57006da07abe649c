namespace Vantor.Engine;

public enum Reachability
{
    None = 0,
    Carrier = 1,
    LocalNetwork = 2,
}

/// <summary>The running program: what it is, and what happens to it. All events come on the main thread.</summary>
public static class App
{
    public const string Version = "1.7.0";
    public const int BuildNumber = 2262;
    static int mainThread = Environment.CurrentManagedThreadId;

    /// <summary>The thread of the game loop: all game code and all engine calls run on it.</summary>
    public static bool IsMainThread => Environment.CurrentManagedThreadId == mainThread;

    /// <summary>Throws on other threads, and in the work of a `Job`. `what` is the start of the message.</summary>
    public static void RequireMainThread(string what)
    {
        if (!IsMainThread || Job.IsWorking)
            throw new InvalidOperationException($"{what} belongs to the main thread.");
    }

    /// <summary>Does slow work on another thread (see `Job`) for a service that lasts as long as the program.</summary>
    public static Job<T> StartJob<T>(Func<T> work, Job? after = null) => new(work, after);

    public static Job StartJob(Action work, Job? after = null) =>
        StartJob(
            () =>
            {
                work();
                return true;
            },
            after
        );

    /// <summary>The window was minimised.</summary>
    public static event Action? Paused;
    public static event Action? Resumed;
    public static event Action<bool>? FocusChanged;

    /// <summary>The program is about to end: the last moment to save.</summary>
    public static event Action? Quitting;

    /// <summary>
    /// Something still has to finish after `Quitting`; frames go on until all of these are done or five seconds have passed.
    /// </summary>
    public static List<IWaitable> FinishBeforeQuit { get; } = [];

    public static bool IsPaused { get; private set; }
    public static bool HasFocus { get; private set; } = true;
    public static bool QuitRequested { get; private set; }
    public static string DeviceName => Environment.MachineName;
    public static string DeviceModel =>
        $"Desktop {(OperatingSystem.IsWindows() ? "Windows" : OperatingSystem.IsMacOS() ? "macOS" : "Linux")}";
    public static int TargetFrameRate { get; set; } = 60;

    public static Reachability Reachability =>
        System.Net.NetworkInformation.NetworkInterface.GetIsNetworkAvailable() ? Reachability.LocalNetwork : Reachability.None;

    public static void Quit() => QuitRequested = true;

    public static void SetPaused(bool paused)
    {
        if (IsPaused == paused)
            return;
        IsPaused = paused;
        EngineLog.Write(LogLevel.Info, paused ? "The application is paused." : "The application is resumed.");
        Raise(paused ? Paused : Resumed);
        if (paused)
            Preferences.Save();
    }

    public static void SetFocus(bool focus)
    {
        if (HasFocus == focus)
            return;
        HasFocus = focus;
        Raise(FocusChanged, focus);
    }

    /// <summary>Tells everybody that the program ends. The game loop calls it, and so does a run without a window.</summary>
    public static void RaiseQuitting()
    {
        Raise(Quitting);
        Preferences.Save();
    }

    static void Raise(Delegate? handlers, params object[] arguments)
    {
        foreach (var handler in handlers?.GetInvocationList() ?? [])
            try
            {
                handler.DynamicInvoke(arguments);
            }
            catch (Exception e)
            {
                World.Report(e, "A handler of an application event failed");
            }
    }

    internal static void Reset()
    {
        Paused = null;
        Resumed = null;
        FocusChanged = null;
        Quitting = null;
        IsPaused = false;
        HasFocus = true;
        QuitRequested = false;
        TargetFrameRate = 60;
        FinishBeforeQuit.Clear();
        RunHere();
    }

    internal static void RunHere() => mainThread = Environment.CurrentManagedThreadId;
}
