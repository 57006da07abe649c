namespace Vantor.Util;

/// Where the parser's warnings go: to the log, or to whoever checks a text.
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

    /// The warnings of what runs meanwhile; they are not logged.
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
