using Vantor.Engine;

/// What the game tells about how it is played. Nothing leaves this device: it goes to the log.
public static class AnalyticsEvents
{
    public static void LevelUp(int level) => EngineLog.Write(LogLevel.Info, $"Analytics: Level Up: {level}");
}
