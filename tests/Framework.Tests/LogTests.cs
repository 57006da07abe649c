/*
 * Checks how log lines are put together and how failures reach a crash reporter or the report
 * file. Lines are observed through EngineLog.LineLogged, which fires even though the tests raise
 * PrintFrom to keep them from being printed. Crash reports are observed through a recording
 * Reporter, or by reading the file at CrashReportFile.Path.
 */
using Vantor.Engine;
using Vantor.Util;

namespace Halvik.Tests;

public class LogTests : CleanTest
{
    /// <summary>
    /// Writes lines and reports into one list, so a test can check their order as well as their
    /// content.
    /// </summary>
    sealed class Reporter : ICrashReporter
    {
        public readonly List<string> Told = [];

        public void AddLine(string text) => Told.Add("- " + text);

        public void Report(Exception exception) => Told.Add("report " + exception.Message);

        public void SetKey(string key, string value) { }

        public void SetUser(string identifier) { }
    }

    [Fact]
    public void Lines_carry_prefix_and_tag_and_are_formatted_only_with_arguments()
    {
        EngineLog.PrintFrom = LogLevel.Exception + 1;
        var lines = new List<string>();
        EngineLog.LineLogged += line => lines.Add($"{line.Level} {line.Text}");
        Log.D("computed {text} with braces");
        Log.TagW("Net", "tried {0} of {1}", 2, 3);
        // There is no argument for {7}, so formatting fails; the raw text is logged and nothing is
        // thrown.
        Log.W("wrong {0} {7}", 1);
        // The exception is not a format argument: {0} takes 42. The exception follows as a line of
        // its own, without the tag, and is checked by its start because further text may follow.
        Log.TagE("Net", "failed {0}", new InvalidOperationException("cause"), 42);
        Assert.Equal(
            [
                "Info MVLog: computed {text} with braces",
                "Warning MVLog:Net: tried 2 of 3",
                "Warning MVLog: wrong {0} {7}",
                "Error MVLog:Net: failed 42",
            ],
            lines[..4]
        );
        Assert.StartsWith("Error MVLog: System.InvalidOperationException: cause", lines[4]);
    }

    [Fact]
    public void The_first_assertion_and_every_severe_one_are_reported()
    {
        EngineLog.PrintFrom = LogLevel.Exception + 1;
        var reporter = new Reporter();
        CrashReports.Reporter = reporter;
        CrashlyticsReporter.Initialize();
        // Both failed assertions leave a line, but just the first makes a report. A severe failure
        // is reported although an assertion was reported before it.
        EngineLog.Assert(false, "one");
        EngineLog.Assert(false, "two");
        CrashlyticsReporter.LogSevereFailure("three");
        Assert.Equal(["- one", "report one", "- two", "- [SEVERE] three", "report [SEVERE] three"], reporter.Told);
    }

    [Fact]
    public void Reports_begin_where_the_assertion_failed_and_are_never_empty()
    {
        // The two leading frames belong to the reporting itself and are cut. The EngineLog.Assert
        // frame further down stays, so the cut stops at the first frame outside the reporting.
        const string Trace =
            "   at System.Environment.get_StackTrace()\n   at Vantor.Util.CrashlyticsReporter.LogSevereFailure(String message)\n   at Lure.Sink()\n   at Vantor.Engine.EngineLog.Assert()";
        Assert.Equal("   at Lure.Sink()\n   at Vantor.Engine.EngineLog.Assert()", CrashlyticsReporter.GetUsefulStackTrace(Trace));
        // Empty strings are replaced by texts that say what is missing, with the type name in the
        // message.
        var empty = new AssertionFailureException("", "");
        Assert.Equal("Exception of type Vantor.Util.AssertionFailureException was thrown without a message assigned", empty.Message);
        Assert.Equal("No stack trace assigned", empty.StackTrace);
    }

    [Fact]
    public void Reports_are_kept_in_a_file_with_the_lines_before_them()
    {
        EngineLog.PrintFrom = LogLevel.Exception + 1;
        // A null value is written as an empty one, so the key still shows in the report.
        Log.CrashlyticsSetCustomKey("Lake", null);
        Log.CrashlyticsLog("entered the lake");
        Log.CrashlyticsLogThrownException(new AssertionFailureException("the boat sank", "at Boat.Float()"));
        var report = File.ReadAllText(CrashReportFile.Path);
        // The order is fixed: keys, then the lines logged before, then the exception with the
        // stack trace it was given.
        Assert.Contains("Lake = \n- entered the lake\nVantor.Util.AssertionFailureException: the boat sank\nat Boat.Float()", report);
    }
}
