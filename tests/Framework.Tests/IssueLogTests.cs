/*
 * Checks the ring file that keeps the last bytes written to it, and the issue logs that collect
 * game log lines for support. The ring tests go through Write and Read, which open the same file
 * anew at each call, so what is tested is the state on disk. The later tests go through
 * IssueManager: Initialize starts the capture, and CreateDeliverableFile makes the copy that is
 * then read back.
 */
using System.Text;
using Vantor.Engine;
using Vantor.Util;
using static Vantor.Util.IssueManager;

namespace Halvik.Tests;

public class IssueLogTests : CleanTest
{
    static string Ring => DataFolder.File("ring");

    /// <summary>
    /// A threshold above Exception keeps the test output free of printed log lines; capturing them
    /// is not affected.
    /// </summary>
    public IssueLogTests() => EngineLog.PrintFrom = LogLevel.Exception + 1;

    static void Write(params string[] pieces)
    {
        // The ring holds 10 bytes of content. Disposing the stream at the end of the call
        // completes the file before a test reads it.
        using var output = new CircularFileOutputStream(Ring, 10);
        foreach (var piece in pieces)
            output.Write(Encoding.ASCII.GetBytes(piece));
    }

    static string Read()
    {
        using var input = new CircularFileInputStream(Ring);
        var bytes = new byte[100];
        return Encoding.ASCII.GetString(bytes, 0, input.Read(bytes));
    }

    [Fact]
    public void A_ring_keeps_the_last_bytes_in_the_documented_form()
    {
        Write();
        // An empty ring is a header of 12 bytes. Byte 8 holds the file offset for the next write,
        // which is 12 at first, just behind the header.
        Assert.Equal([0, 0, 0, 0, 0x43, 0, 0x46, 0, 12, 0, 0, 0], File.ReadAllBytes(Ring));
        Write("12345678");
        Assert.Equal("12345678", Read());
        Write("abcde");
        // After 8 + 5 bytes the last three have wrapped to the front. The next offset is 12 + 13 %
        // 10 = 15, and reading starts there with the oldest byte, "4".
        Assert.Equal("cde45678ab", Encoding.ASCII.GetString(File.ReadAllBytes(Ring), 12, 10));
        Assert.Equal(15, File.ReadAllBytes(Ring)[8]);
        Assert.Equal("45678abcde", Read());
        Write("more than ten bytes");
        Assert.Equal(" ten bytes", Read());
        Write("x");
        Assert.Equal("ten bytesx", Read());
    }

    [Fact]
    public void What_a_kill_left_unfinished_is_dropped_and_damage_starts_anew()
    {
        Write("one\n");
        // Imitates a process killed after writing content but before updating the header. The
        // stored offset still points behind "one\n", so the next writer overwrites "tw".
        using (var file = File.Open(Ring, FileMode.Append))
            file.Write("tw"u8);
        Write("3\n");
        Assert.Equal("one\n3\n", Read());

        // Offset 3 lies inside the header and 200 lies beyond the end at 22. Reading refuses both,
        // while writing starts an empty ring.
        foreach (var position in new byte[] { 3, 200 })
        {
            var bytes = File.ReadAllBytes(Ring);
            bytes[8] = position;
            File.WriteAllBytes(Ring, bytes);
            Assert.Equal("File was not parsable as circular.", Assert.Throws<IOException>(Read).Message);
            Write("new");
            Assert.Equal("new", Read());
        }
    }

    [Fact]
    public void Log_lines_of_all_threads_are_captured_once_and_copied_for_support()
    {
        var issues = IssueManager.Instance;
        issues.Initialize();
        Log.D("first\nsecond");
        Worker.Run(() => Log.W("from a worker"));
        issues.DisableLogging();
        // Disabling twice is undone by one EnableLogging, so the switch is a flag and not a
        // counter.
        issues.DisableLogging();
        Log.D("not captured");
        issues.CreateDeliverableFile(IssueType.DebugLogs);
        issues.EnableLogging();
        Log.D("after");
        Assert.Equal([IssueType.DebugLogs, IssueType.SlowStartup, IssueType.Saving], issues.GetIssues());

        var lines = File.ReadAllLines(issues.GetDeliverableFilePath(IssueType.DebugLogs));
        Assert.EndsWith(" - MVLog: first", lines[0]);
        // A continuation line is indented by the width of the time stamp, which puts it under the
        // column where "MVLog" starts.
        Assert.Equal(new string(' ', lines[0].Length - "MVLog: first".Length) + "second", lines[1]);
        Assert.EndsWith(" - Warning: MVLog: from a worker", lines[2]);
        Assert.Equal(3, lines.Length);
        issues.CreateDeliverableFile(IssueType.DebugLogs);
        Assert.EndsWith(" - MVLog: after", File.ReadAllLines(issues.GetDeliverableFilePath(IssueType.DebugLogs))[^1]);
    }

    [Fact]
    public void The_support_copy_of_a_full_ring_is_its_last_hundred_kilobytes()
    {
        // Twelve entries of 10,000 letters exceed the 102,400 bytes by about 17,600, so the a's
        // and most of the b's fall out and the copy begins among the b's.
        for (var i = 0; i < 12; i++)
            LogIssue(IssueType.Ads, new string((char)('a' + i), 10_000));
        IssueManager.Instance.CreateDeliverableFile(IssueType.Ads);
        // Latin1 maps one byte to one character, so the string length is the size in bytes.
        var copy = File.ReadAllText(IssueManager.Instance.GetDeliverableFilePath(IssueType.Ads), Encoding.Latin1);
        Assert.Equal(102_400, copy.Length);
        Assert.EndsWith("lll\n", copy);
        Assert.StartsWith("bbb", copy);
    }

    [Fact]
    public void A_log_that_cannot_be_written_does_not_stop_the_game()
    {
        var warnings = new List<string>();
        // A directory at the path of the log file makes opening it fail. Two lines are then
        // logged, but the warning may come just once.
        Directory.CreateDirectory(MortvaleDebug.FilePathForCategory(IssueType.DebugLogs));
        EngineLog.LineLogged += line => warnings.Add(line.Text);
        IssueManager.Instance.Initialize();
        Log.D("one");
        Log.D("two");
        Assert.Single(warnings, line => line.StartsWith("The issue log DebugLogs cannot be written"));
    }
}
