namespace Vantor.Engine;

/// <summary>
/// One place to bring every process-wide service back to its first moment. Each service adds itself
/// where it is created; a test calls `Now` before it begins.
/// </summary>
public static class FreshStart
{
    static readonly List<Action> Services = [];

    public static void Add(Action reset)
    {
        lock (Services)
            Services.Add(reset);
    }

    public static void Now()
    {
        World.Reset();
        lock (Services)
            for (var i = Services.Count - 1; i >= 0; i--)
                Services[i]();
        Clock.Reset();
        Preferences.Reset();
        GlobalRandom.Reset();
        App.Reset();
        Window.Reset();
        FrameLayers.Reset();
        Pointer.Reset();
        Keys.Reset();
        EngineLog.Reset();
    }
}
