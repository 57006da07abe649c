namespace Vantor.Util;

/// <summary>Where the parser's warnings go: to the log, or to whoever checks a text.</summary>
static class ExpressionLog
{
    [ThreadStatic]
    static List<string>? listener;

    public static void Warn(bool logErrors, string text)
    {
        if (!logErrors)
            return;
        if (listener != null)
            listener.Add(text);
        else
            Log.W(text);
    }

    /// <summary>Runs an action and returns the parser's warnings, which are not logged.</summary>
    public static List<string> Collect(Action action)
    {
        var outer = listener;
        var warnings = listener = [];
        try
        {
            action();
        }
        finally
        {
            listener = outer;
        }
        return warnings;
    }
}
