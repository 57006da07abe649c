using Vantor.Engine;

namespace Vantor.Util;

static class ExpressionLog
{
    public static void Warn(string text) => EngineLog.Write(LogLevel.Warning, "MVLog: " + text);

    public static void Warn(bool logErrors, string text)
    {
        if (logErrors)
            Warn(text);
    }
}
